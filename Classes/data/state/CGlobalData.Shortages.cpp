/*
 * Asks the player what to do when a stock would overflow or doesn't suffice. checkAddOverResource
 * warns before a gain that the storage can't hold. canPay compares a price with the stock and
 * opens drawNeedBuyPopup for the difference, where the player can buy what is missing or go to the
 * place that helps. A Shortage carries the amount and the callbacks into the buttons, while the
 * table of Advice gives the words and the destination. The tag needBuyTag keeps a second shortage
 * pop-up out of the scene.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "engine/text/RichText.h"

#include <algorithm>

using Utility::CStringFormatter::getCommaString;

namespace {

constexpr Size alertSize{773, 524};

RefPtr<RichText> textOf(std::string_view text, float fontSize, Size box, float lineSpacing) {
    auto label = RichText::create(text, CLocalizable::getInstance()->font(), fontSize, {70, 39, 13}, box, Align::Center,
                                  AlignV::Center);
    label->setLineSpacing(lineSpacing);
    return label;
}

}  // namespace

// ---- More than the storage can hold

void CGlobalData::checkAddOverResource(RESOURCE_TYPE type, int64_t amount, Callback<void(Node*)> goOn, Node* sender) {
    // Whatever isn't gold is treated as food from here on.
    bool isGold = type == RESOURCE_TYPE::Gold;
    // Never below zero, even if the stock should exceed the maximum.
    int64_t room = std::max<int64_t>(isGold ? getMaxGold() - GetGold() : getMaxFood() - GetFood(), 0);
    if (amount <= room) {
        // If everything fits, the action goes on at once without a question. Without a sender
        // there is nothing to pass to it, and it isn't called.
        if (sender) goOn(sender);
        return;
    }
    int resource = isGold ? Resource::Gold : Resource::Food;
    std::string name = localizable(tables().getResourceData(resource)["name"].toText());

    RefPtr<AlertPopupLayer> alert =
        AlertPopupLayer::create(alertSize, "", localizable("CGlobalData_000"), CloseButton::Yes);
    Node* box = alert->frameNode();
    // goOn receives this button instead of the first sender. The button therefore takes over the
    // sender's tag, so that goOn can still read from it what was chosen.
    MenuItemSprite* yes = drawAnswer(box, "OKButton", "ui_buy_btn02.png", center,
                                     {alert,
                                      [alert = alert.get(), goOn](Node* button) {
                                          goOn(button);
                                          alert->close();
                                      }},
                                     sender ? sender->tag() : 0);
    drawSprite(yes, "popup-txt-yes.png");

    // The box has no height of its own, so layOut must run before the size is read for the paper
    // behind the text.
    auto text = textOf(formatted(localizable("CGlobalData_034"), name, getCommaString(room)), 30, {700, 0}, -3);
    text->layOut();
    auto paper = ColorLayer::create({255, 255, 255, 170});
    paper->setContentSize(text->contentSize());
    paper->setPosition((box->width() - text->width()) / 2, box->height() - 22 - text->height());
    text->setPosition(text->contentSize().middle());
    paper->addChild(text);
    box->addChild(paper);

    // Shows the room that is left, not the amount offered, because that is all the storage can
    // still take.
    NineSlice* price = drawPanel(box, "ui_pricebox.png", {}, {226, 47}, {box->width() / 2, 57});
    drawSprite(price, GetBuyIcon(isGold ? Currency::Gold : Currency::Food), {.x = 30});
    _putStr(price, 206, center, getCommaString(room), {.size = 30, .align = Align::Right});

    // The screen that asks may close by itself.
    if (goOn)
        alert->schedule("CheckAsker", 0, [alert = alert.get(), goOn](float) {
            // The check is set up only if goOn was callable at the start. Once it no longer is,
            // nobody is left to receive an answer.
            if (!goOn) alert->close();
        });
    alert->show(BackCode::Confirmation);
}

// ---- Less than something costs

namespace {

constexpr int needBuyTag = 20006;  // screens look for it

// Copied into the buttons' functions, so it outlives drawNeedBuyPopup. The job is held weakly, so
// a building may vanish while the pop-up is open.
struct Shortage {
    Lack lack;
    // What is missing, not the price: with 300 in hand and a price of 500 it is 200.
    int64_t amount;
    // Runs once the server has confirmed an exchange for gold. Ending a villager's job doesn't
    // call it.
    Callback<void()> bought;
    // Runs when the player takes the button that leads away. It also goes along when cash is short
    // for the purchase itself.
    Callback<void()> other;
    WeakPtr<CObjectManager> job;  // whose end gives a villager back
};

/// What the pop-up says about a shortage, and where it sends the player.
struct Advice {
    Lack lack;
    const char* title;
    const char* text;
    int fontSize;
    int lower;              // how far the text stands below its usual place
    const char* line;       // at the bottom, or ""
    const char* otherFace;  // what the button that leads away shows: a picture, or a text's key
    // Counts only for rows without a building to enlarge, because goThere otherwise leaves the way
    // to openUpgrade.
    VillageStatus screen;
    int upgrade = 0;  // the building to enlarge
};
// Every shortage that reaches drawNeedBuyPopup needs a row here, since the search there is read
// without a check for the end.
constexpr Advice advices[] = {
    {Lack::Gold, "CGlobalData_004", "CGlobalData_005", 32, 0, "CGlobalData_006", "ui_btn_txt_go_atk.png",
     VillageStatus::FindOpponent},
    {Lack::Food, "Need_Food_Title", "Need_Food_Notice", 32, 0, "Need_Food_Line", "Need_Food_Farm",
     VillageStatus::BuildingUpgrade, Building::FoodProduction},
    {Lack::Villager, "CGlobalData_022", "CGlobalData_023", 32, 0, "CGlobalData_024", "ui_btn_txt_up_house.png",
     VillageStatus::BuildingUpgrade, Building::WorkerHouse},
    {Lack::Cash, "CGlobalData_014", "CGlobalData_015", 35, 25, "", "CGlobalData_028", VillageStatus::ShopCash},
    {Lack::GoldStorage, "CGlobalData_000", "CGlobalData_001", 32, 30, "", "ui_btn_txt_up_save_gold.png",
     VillageStatus::BuildingUpgrade, Building::GoldStorage},
    {Lack::FoodStorage, "CGlobalData_000", "Need_FoodStorage_Notice", 32, 30, "", "ui_btn_txt_up_savefood.png",
     VillageStatus::BuildingUpgrade, Building::FoodStorage},
    {Lack::Crests, "CivilAlertLayer_000", "Need_Crest_Notice", 32, 20, "", "OBJDAT_269",
     VillageStatus::ResourceItemManager},
};

/// Cash buys gold and the end of a villager's work, but brings nobody back from an exploration. Everything else the
/// player has to get for himself.
bool isForSale(const Shortage& shortage) { return shortage.lack == Lack::Gold || shortage.job; }

int priceOf(const Shortage& shortage) {
    if (shortage.lack == Lack::Gold) return doCalcResToSsen(static_cast<int>(shortage.amount));
    // Asked anew at each call, so the price at the moment of the click counts, not the one drawn
    // on the button.
    return shortage.job ? shortage.job->getFinishPrice() : 0;
}

void buyGold(const Shortage& shortage, int price) {
    // The answer comes after this function has returned, so the callback is captured by value. A
    // result of 0 means success, and others are shown as an error message.
    auto answered = [bought = shortage.bought](int result) {
        result == 0 ? bought() : game().NoticeMessage(getErrorCodeMsg(result));
    };
    CWebClient::ask(&game(), answered)->ExchangeGold(price, static_cast<int>(shortage.amount));
}

void buy(const Shortage& shortage) {
    CObjectManager* job = shortage.job;
    if (job && job->workerIndex < 0) return;  // it has ended while the player was thinking
    int price = priceOf(shortage);
    // If cash is short as well, canPay opens the pop-up for cash. That works only because the
    // first one was closed before: with needBuyTag still in the scene, drawNeedBuyPopup would do
    // nothing.
    if (!game().canPay(Lack::Cash, price, shortage.other, shortage.other)) return;
    if (shortage.lack == Lack::Gold) return buyGold(shortage, price);
    // Construction and other work end in different ways. A building that costs nothing any more
    // ends as if its time were up, not as paid.
    if (job) job->isRising() ? job->EndBuild(price > 0 ? Completion::Paid : Completion::TimeUp) : job->EndEventNow();
}

/// None when the player has no such building.
CObjectManager* firstBuilding(int buildingId) {
    auto building = std::ranges::find(game().buildings, buildingId, &CObjectManager::objectId);
    return building == game().buildings.end() ? nullptr : building->get();
}

/// The building that would help, if it can't get any better.
const CObjectManager* fullyUpgraded(const Advice& advice) {
    // Only the first building of the kind is examined, the same one that openUpgrade would select.
    const CObjectManager* building = firstBuilding(advice.upgrade);
    return building && isAtHighestLevel(*building) ? building : nullptr;
}

/// Of the player's first building of this kind, or a notice why not.
void openUpgrade(int buildingId) {
    int level = tables().GameDataByName(buildingId)["ActiveLevel"].toInt();
    // Only these two have a notice for a level that is too low. For others, a missing building
    // simply ends the method below.
    bool waitsForLevel = buildingId == Building::GoldStorage || buildingId == Building::FoodProduction;
    if (waitsForLevel && game().GetLevel() < level)
        return game().NoticeMessage(formatted(localizable("CGlobalData_030"), level));
    const CObjectManager* building = firstBuilding(buildingId);
    if (!building) return;
    if (building->isRising()) return notice("CGlobalData_031");
    // Set before the status is pushed, so the selection is already right when the upgrade screen
    // is asked for.
    game().selectedObject = game().buildings.positionOf(building);
    game().PushStatus(VillageStatus::BuildingUpgrade);
}

void goThere(const Shortage& shortage, const Advice& advice) {
    // For full storages and crests the caller's own action comes after the new screen was
    // requested, for the rest before it.
    bool tellsLast =
        shortage.lack == Lack::GoldStorage || shortage.lack == Lack::FoodStorage || shortage.lack == Lack::Crests;
    if (!tellsLast) shortage.other();
    if (advice.upgrade)
        openUpgrade(advice.upgrade);
    else
        game().PushStatus(advice.screen);
    if (tellsLast) shortage.other();
}

std::string_view textWithoutUpgrade(const Shortage& shortage, const Advice& advice) {
    switch (shortage.lack) {
        case Lack::Villager:
            return "Need_Villager_Notice";
        case Lack::GoldStorage:
        case Lack::FoodStorage:
            // An amount of 0 means that the storage is simply full, while a positive one is
            // something that wouldn't fit.
            return shortage.amount > 0 ? "CGameUtil_030" : "Full_Storage_Notice";
        default:
            return advice.text;
    }
}

void drawWords(Node* box, const Shortage& shortage, const Advice& advice) {
    const CObjectManager* upgraded = fullyUpgraded(advice);
    // When the helpful building is at its highest level, the advice to enlarge it would be
    // pointless, so another text and a line with the building's title take its place.
    std::string_view key = upgraded ? textWithoutUpgrade(shortage, advice) : advice.text;
    std::string line =
        upgraded ? formatted(localizable("Highest_Level_Line"), titleOf(*upgraded)) : localizable(advice.line);
    // Both numbers are offered to every text, the missing amount first and the price second, so
    // translations have to keep this order.
    auto text = textOf(formatted(localizable(key), shortage.amount, priceOf(shortage)),
                       static_cast<float>(advice.fontSize), box->contentSize(), 4);
    // The usual place is 25 above the middle. A lower value of 25 puts the text right in the
    // middle, and 30 puts it 5 below.
    text->setPosition(box->contentSize().middle() + Vec2{0, static_cast<float>(25 - advice.lower)});
    box->addChild(text);
    if (!line.empty())
        _putText(box, center, 44, line, {.size = 25, .color = {116, 66, 0}}, {.width = 710, .height = 30, .shrink = 2});
}

void drawFace(MenuItemSprite* button, std::string_view face) {
    // The ending tells the two kinds apart: ui_btn_txt_go_atk.png is drawn as a picture,
    // OBJDAT_269 is looked up as a text.
    if (face.ends_with(".png")) {
        drawSprite(button, face);
        return;
    }
    Label* words =
        _putStrShadow(button, center, center, localizable(face), {.size = 30, .outline = {102, 47, 23}, .kerning = 4});
    // Long translations are made to fit the button, less 20 for the margins.
    scaleToFont(words, button->width() - 20);
}

}  // namespace

void CGlobalData::drawNeedBuyPopup(Callback<void()> bought, Callback<void()> other, Lack lack, int64_t amount) {
    Node* scene = Director::runningScene();
    // Without a scene, or while such a pop-up is open, the request is dropped and neither callback
    // runs.
    if (!scene || scene->childByTag(needBuyTag)) return;
    // Buying wouldn't help if the storage can't hold the result: with 900 in hand, 300 missing and
    // a maximum of 1000, the pop-up speaks of the storage instead. This has to happen before the
    // Shortage is built, as everything after it depends on the kind.
    if (lack == Lack::Gold && GetGold() + amount > getMaxGold()) lack = Lack::GoldStorage;
    if (lack == Lack::Food && GetFood() + amount > getMaxFood()) lack = Lack::FoodStorage;
    Shortage shortage{.lack = lack,
                      .amount = std::max<int64_t>(amount, 0),
                      .bought = std::move(bought),
                      .other = std::move(other),
                      .job = lack == Lack::Villager ? GetFindObjectWorker() : nullptr};
    // The table lives as long as the program, so the button below may keep a reference to its row.
    const Advice& advice = *std::ranges::find(advices, lack, &Advice::lack);

    RefPtr<AlertPopupLayer> alert = AlertPopupLayer::create(alertSize, "", localizable(advice.title), CloseButton::Yes);
    // Belongs to the closing itself, so it isn't tied to one of the two answers.
    alert->closeCallback = [] {
        getInstance()->PlayEffect(Effect::Close);
        Events::send("UpdateLimitBreak");
    };
    // The alert is captured as a plain pointer, since a counted one inside its own buttons would
    // keep it alive. It is closed before the action runs, because the action may want to open the
    // next pop-up.
    auto closeAndThen = [alert = alert.get()](auto action) {
        return MenuItem::Function(alert, [alert, action] {
            getInstance()->PlayEffect(Effect::Button);
            alert->close();
            action();
        });
    };
    Node* box = alert->frameNode();
    drawWords(box, shortage, advice);
    float x = box->width() / 2;
    // With something for sale the two buttons stand 140 to the right and left of the middle.
    // Otherwise the second one stays in the middle alone.
    if (isForSale(shortage)) {
        MenuItemSprite* buyButton =
            drawAnswer(box, "BuyButton", "ui_buy_btn.png", x + 140, closeAndThen([shortage] { buy(shortage); }));
        drawBuyBtnIMG(buyButton, Currency::Cash, priceOf(shortage));
        if (lack == Lack::Villager)
            _putStrShadow(buyButton, center, 70, localizable("CGameUtil_034"),
                          {.size = 18, .outline = {76, 38, 24}, .kerning = 4});
        x -= 140;
    }
    MenuItemSprite* otherButton =
        drawAnswer(box, "OtherButton", lack == Lack::Cash ? "ui_buy_btn.png" : "ui_buy_btn02.png", x,
                   closeAndThen([shortage, &advice] { goThere(shortage, advice); }), 1);
    drawFace(otherButton, advice.otherFace);
    // For gold the button leads to battle, which is closed below firstBattleLevel. For the others
    // it leads nowhere once the building has reached its highest level.
    bool leadsNowhere = lack == Lack::Gold ? GetLevel() < firstBattleLevel : fullyUpgraded(advice) != nullptr;
    if (leadsNowhere) disable(otherButton, {96, 96, 96});

    if (shortage.job) {
        constexpr float checkSeconds = 0.5f;
        // The work may end while the player is still reading. Then there is nothing left to pay
        // for, and the alert closes without running either callback.
        alert->schedule("CheckJob", checkSeconds, [alert = alert.get(), job = shortage.job](float) {
            if (!job || job->workerIndex < 0) alert->close();  // he is free by himself
        });
    }
    alert->show(scene, popupZ, BackCode::NeedToBuy);  // notices and the tutorial lie above it
    // This tag is what the check at the start and NeedPopupClose look for.
    alert->setTag(needBuyTag);
}

bool CGlobalData::canPay(Lack lack, int64_t price, Callback<void()> other, Callback<void()> bought) {
    // Whatever is neither gold nor food is compared with the player's cash.
    int64_t held = lack == Lack::Gold ? GetGold() : lack == Lack::Food ? GetFood() : GetCash();
    if (held >= price) return true;
    // The two callbacks change places here: canPay takes other first, drawNeedBuyPopup takes
    // bought first. Both have the same type, so the compiler wouldn't notice a mix-up.
    drawNeedBuyPopup(std::move(bought), std::move(other), lack, price - held);
    return false;
}

void CGlobalData::NeedPopupClose() {
    Node* scene = Director::runningScene();
    // Does nothing if no shortage pop-up is open. Closing it this way runs neither bought nor
    // other.
    if (auto* popup = scene ? scene->child<Popup>(needBuyTag) : nullptr) popup->close();
}
