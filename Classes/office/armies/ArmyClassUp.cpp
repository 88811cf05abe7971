/*
 * Turns an army card into a noble, or gives it its title. The player picks materials on a panel,
 * the gate animation covers the change to the choice of nobles, and a question confirms it.
 * NoblePopupOK then takes one of three ways: a noble from a mail and a bought one are asked of the
 * server and finished in recvNoblessPacket, while the guide's noble is made here. The steps share
 * the target and materials in armies(), which must stay as they are until the answer has come.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/armies/NobleChoiceLayer.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/shop/effects/EffectScene.h"
#include "Classes/social/mail/MailRules.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace Office {

namespace {

constexpr std::string_view choiceName = "NobleChoiceLayer";
constexpr std::string_view doors[] = {"ui_nb_door.png", "ui_nb_door2.png"};
constexpr TextStyle questionStyle{.size = 35, .color = {209, 158, 98}};
constexpr Color4 warningRed{213, 24, 24};

CArmyData* target() { return armies().selectedArmy; }
bool isFromMail() { return office().viewId == OfficeView::NobleArmyChoice; }
// At this grade the card itself stays and gains a title; at others it is used up for a new card.
bool awardsTitle() { return target() && target()->grade == titleGrade; }
// Null when there is no pop-up or when it holds something else, so it also tells whether the
// choice is still open.
NobleChoiceLayer* choice() {
    return office().popup() ? office().popup()->child<NobleChoiceLayer>(choiceName) : nullptr;
}

class ClassUpPanel : public ArmyPanel {
    void drawFixedParts() override {
        drawCard(this, targetX, target());
        drawSprite(this, "ui_pop_plus_icon.png", {.x = targetX + 120, .y = rowY});
    }

    void drawState(Node* parent) override {
        const Armies& picked = armies().selectedArmies;
        // The target decides how many slots there are. Slots without a card yet are drawn empty,
        // the third one at targetX + 560.
        int slots = nobleMaterialCount(*target());
        for (int i = 0; i < slots; ++i)
            drawCard(parent, targetX + 240 + 160 * i, i < std::ssize(picked) ? picked[i].get() : nullptr);
        MenuItemSprite* button =
            office().drawButton(parent, {"ui_buy_btn02.png", "ui_txt_btn_noblesse.png"}, OfficeButton::ChooseNobleClass,
                                {.name = "NoblesseButton", .x = width() - 170, .y = rowY, .z = OfficeZ::Panel});
        // The button stays usable only when the slots are full: with two slots and one card it is
        // disabled.
        if (std::ssize(picked) >= slots) return;
        disable(button);
    }
};

// ---- The gate

act::TimedPtr burst(TimedAction* action) { return act::ease(Ease::Out, action, 0.2f); }

void drawDoors() {
    // The comparison serves as the index. A target at lastNormalGrade, or no target, gives the
    // first picture; another grade gives the second.
    std::string_view picture = doors[target() && target()->grade != lastNormalGrade];
    // One picture makes both doors. The left one is mirrored and held by its right edge, so it is
    // off the screen once that edge reaches 0; the right one is held by its left edge and goes to
    // Width.
    for (bool isLeft : {false, true}) {
        Sprite* door = drawSprite(&office(), picture,
                                  {.x = MidX, .y = MidY, .z = 99'999, .anchor = isLeft ? Anchor::right : Anchor::left});
        door->setFlipX(isLeft);
        door->run(act::sequence({burst(act::moveTo(1.5f, {isLeft ? 0.0f : Width, MidY})), act::removeSelf()}));
    }
}

void drawGateLight() {
    Sprite* light = drawSprite(&office(), "fire.png", {.x = MidX, .y = MidY, .z = 100'000, .scale = 0});
    light->setBlend(Blend::additive());
    // Grows the light to about ten screen widths: a picture 100 wide on a screen of 960 gets 9600
    // / 100 = 96. The lower bound of 1 keeps a picture without width from dividing by zero.
    float scale = std::floor(Width * 10 / std::max(light->width(), 1.0f));
    light->run(act::sequence({burst(act::scaleTo(1.5f, scale)), act::fadeOut(1), act::removeSelf()}));
    // The inner light waits 2 seconds and fades for 0.5, so it ends together with the outer one
    // after 1.5 + 1.
    drawSprite(light, "fire.png")->run(act::sequence({act::wait(2), act::fadeOut(0.5f)}));
}

// The notice is for a choice that is still open and makes a new noble; a title needs none. The
// door pictures leave the cache in either case.
void ReleaseActionNoble() {
    if (choice() && !awardsTitle()) notice("kelMorOfficeLayer_112");
    for (std::string_view picture : doors) removeSpriteCache(picture);
}

// ---- Making the noble

/// The guide's two cards stand first.
bool isGuidesNoble() {
    const auto& cards = game().armyList;
    return isGuideAt(nobleGuide) && cards.size() >= 2 && cards[0]->armyId == 23 && cards[1]->armyId == 24;
}

/// The office rests below the effect, with the noble's detail screen open.
void showMakeNoblesEffect(CArmyData* noble) {
    returnToArmyManager();
    openViewArmyInfo(noble);
    EffectScene::push()->drawMakeNoblesEffect(noble);
}

void makeNobleInGuide(int nobleId) {
    auto noble = make<CArmyData>();
    // The target's grade is read before useUp takes the target away.
    noble->initData(nobleId, target()->grade + 1);
    // The server is not asked on this way, so there is no key from it to use.
    noble->armyKey = CArmyData::placeholderKey;
    useUp({target()});
    useUp(armies().selectedArmies);
    game().AddArmyCard(noble);
    showMakeNoblesEffect(noble);
}

void claimNobleOfMail(int nobleId) {
    // Taking the mail out of the shared state makes the claim single: a second call finds null and
    // returns.
    RefPtr<CPostData> mail = std::exchange(game().claimingPost, nullptr);
    if (!mail) return;
    CWebClient::ask()->MakeNoblesseArmy(nobleId, firstNobleGrade, {}, mail->mailKey);
    MailBox::remove({mail});
}

void buyNoble(int nobleId) {
    int price = noblePrice(*target());
    if (!office().canPay(Lack::Gold, price, NoblePopupOK)) return;
    Keys keys = keysOf(armies().selectedArmies);
    // For a title the target's key goes apart from the materials, because that card stays. For a
    // new noble it joins them below: two materials then make three keys.
    if (awardsTitle()) return CWebClient::ask()->ArmyAwardTiele(target()->armyKey, keys);
    game().UseGold(price);
    keys.push_back(target()->armyKey);
    CWebClient::ask()->MakeNoblesseArmy(nobleId, target()->grade + 1, keys);
}

}  // namespace

void openViewArmyClassUp() {
    if (!target()) return;
    // Without a noble to choose, no materials are asked for.
    if (nobleCandidates(target()).empty()) {
        returnToArmyManager();
        return notice("Add_Cannotselect_army");
    }
    make<ClassUpPanel>()->open(
        {ArmySelectMode::ClassUp, BackCode::ArmyClassUp, "ui_title_noble_popup.png", "kelMorOfficeLayer_043"});
}

void ActionOpenNoble() {
    constexpr int gateSound = 30;
    game().PlayEffect(gateSound);
    drawDoors();
    drawGateLight();
    // By 2.2 seconds the doors, which take 1.5, have removed themselves, so their pictures can be
    // released.
    office().screen()->scheduleOnce("ReleaseActionNoble", 2.2f, ReleaseActionNoble);
}

void openViewArmyClassChoice() {
    std::vector<int> candidates = nobleCandidates(target());
    if (candidates.empty()) return;
    // The code of the class-up panel goes, and addWaysOut enters that of the choice at the end.
    backKey().deleteSubSeq(BackCode::ArmyClassUp);
    // The frame drawn by this call is not wanted; the choice and its title are put on
    // office().popup() directly.
    office().getPopupBG(PopupStyle::Office, {})->removeFromParent();
    office().getBGLayer()->setVisible(false);
    office().getListLayer()->removeAllChildren();

    std::optional<int> price;
    // No target leaves the price empty, which differs from the guide's price of 0.
    if (target()) price = isGuidesNoble() ? 0 : noblePrice(*target());
    office().popup()->addChild(make<NobleChoiceLayer>(candidates, price), 0, std::string(choiceName));
    drawSprite(office().popup(), "ui_title_noblesse.png",
               {.x = 84, .y = Height - 38, .z = OfficeZ::Title, .tag = 2, .anchor = Anchor::left});
    addWaysOut(BackCode::ArmyClassChoice, OfficeButton::CloseArmyPanel);
}

void openNoblePopup() {
    constexpr int firstVoice = 200;
    // One question at a time: the tag shows that it is already open.
    if (!choice() || office().popup()->childByTag(popupTag)) return;
    int nobleId = choice()->nobleChoiceId();
    // Noted before the question's own buttons exist, so that NoblePopupNO gives back just the ones
    // that were usable under it.
    _getEnableButtons(&office(), game().savedEnabledButtons);
    Node* layer = getMakePopup(office().popup(), 740, 478, "", popupTag, 0, 30, {}, 192);
    layer->removeChildByTag(PopupPart::Panel);
    Node* frame = layer->childByTag(PopupPart::Frame);
    float middle = frame->width() / 2;
    _putStr(frame, center, 428, localizable("ChatManager_007"), {.size = 45, .color = {240, 219, 195}});

    Node* box = drawPanel(frame, "ui_hero_markcount_box.png", {}, {frame->width() - 70, 246}, {middle, 260});
    box->setColor({180, 180, 180});
    // A noble from a mail lacks the fourth text, so its three lines stand 35 lower. In a box 246
    // high they are at 156, 121 and 86, otherwise at 191, 156 and 121 with the fourth at 31.
    float nameY = box->height() - (isFromMail() ? 90 : 55);
    _putStr(box, center, nameY, formatted("'%s'", game().GetArmyInfo(nobleId, 1, 1).armyName),
            questionStyle.colored(warningRed));
    _putStr(box, center, nameY - 35, localizable("kelMorOfficeLayer_114"), questionStyle);
    _putStr(box, center, nameY - 70, localizable("kelMorOfficeLayer_115"), questionStyle);
    if (!isFromMail())
        _putText(box, center, nameY - 160, localizable("kelMorOfficeLayer_116"), {.size = 25, .color = warningRed},
                 {.width = 682, .height = 60});

    SetButton(frame, {"ui_buy_btn02.png", "popup-txt-yes.png"}, NoblePopupOK,
              {.name = "OKButton", .x = middle + 130, .y = 75});
    SetButton(frame, {"ui_buy_btn03.png", "popup-txt-cancel.png"}, NoblePopupNO,
              {.name = "CancelButton", .x = middle - 130, .y = 75});
    backKey().pushSubSeq(BackCode::NobleArmyQuestion);
    game().PlayVocTalk(firstVoice + nobleId);
}

// Also the first step of a yes, so both answers close the question and restore the buttons in one
// way.
void NoblePopupNO() {
    backKey().deleteSubSeq(BackCode::NobleArmyQuestion);
    if (office().popup()) office().popup()->removeChildByTag(popupTag);
    _EnableButtonsArray(game().savedEnabledButtons);
}

/// The choice stays usable until the noble is there: the player may lack the gold.
void NoblePopupOK() {
    NoblePopupNO();
    // Looked up again because buyNoble hands this function to canPay, and the choice may have been
    // left by the time it is called.
    if (!choice()) return;
    int nobleId = choice()->nobleChoiceId();
    if (isFromMail()) return claimNobleOfMail(nobleId);
    isGuideAt(nobleGuide) ? makeNobleInGuide(nobleId) : buyNoble(nobleId);
}

// An error ends here with the cards untouched. A success without a noble counts as the end of the
// session. Otherwise a titled card leaves the attack team and counts for the quest, while a new
// noble costs the target; the materials are used up in both cases.
void recvNoblessPacket(int result) {
    if (result != 0) return GuildLayer::showServerErrorCodeMessage(result, &SnsLoginLayer::restartGame);
    RefPtr<CArmyData> noble = game().lastNobleArmy;
    if (!noble) return showSessionEnd(result);

    if (noble->titleAwarded) {
        setUnEquipArmySlot(noble, TeamKind::Attack);
        QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ArmyClassedUp, 1);
    } else {
        useUp({target()});
    }
    useUp(armies().selectedArmies);
    doSortArmy();
    // The cards are settled even if the player has left the office; only the effect needs it open.
    if (office().isOpen()) showMakeNoblesEffect(noble);
}

}  // namespace Office
