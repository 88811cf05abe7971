/*
 * Finishes or cancels the work on the shown building, a rise in level or a ritual, after asking
 * the player. Time runs on while a question is open, so each step starts with buildingAtWork,
 * which closes the bar once the work is over, and closeAfterWork takes the question away.
 * Finishing goes from doCheckComplete to upGradeComplete or upGradeCompleteMYS, where the price is
 * read again. Cancelling goes from AskCancelPopup to BuildCancel, where the refund is worked out
 * again.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/data/Format.h"
#include "engine/text/RichText.h"

namespace {

/// One whose reward waits is over.
bool holdsRitual(const CObjectManager& building) {
    // A rising building is ruled out, so its building work goes first: a mystery that rises is
    // finished and refunded as a building, not as a ritual.
    return building.isMystery && !building.isRising() && building.isRitualRunning() && !building.hasRitualReward();
}

bool isAtWork(const CObjectManager& building) { return building.isRising() || holdsRitual(building); }

/// Half of what was paid.
struct Refund {
    RESOURCE_TYPE type;
    int amount;
};
// A ritual gives back gold, half of PlayNeedRes: 1000 gives 500. For building work upgradeResID
// decides, and whatever is not food counts as gold. An odd price is rounded down: 301 gives 150.
Refund refundOf(const CObjectManager& building) {
    if (holdsRitual(building)) return {RESOURCE_TYPE::Gold, _section(building.staticData["PlayNeedRes"].toInt(), 50)};
    bool isFood = building.staticData["upgradeResID"].toInt() == Resource::Food;
    return {isFood ? RESOURCE_TYPE::Food : RESOURCE_TYPE::Gold, building.upgradePrice() / 2};
}

void drawFinishQuestion(Node* box, std::string_view question, int price) {
    Label* heading =
        _putStr(box, center, whole(box->height() + 36.5f), localizable("CGameUtil_034"), Style::onPaper.sized(43));
    if (CLocalizable::getInstance()->language() == Language::French) {
        heading->setLineHeight(43);
        heading->setPosition(heading->position() + Vec2{0, 20});
        heading->setScale(0.9f);
    }
    // The question is filled with the price first and the phrase second, so its translations have
    // to take them in this order.
    RichText* text = _putStrRich(box, box->width() / 2, box->height() / 2,
                                 formatted(localizable(question), price, localizable("LordQuestInfoNode_010")),
                                 Style::onPaper.sized(34), {.width = box->width(), .height = box->height()});
    text->setAlign(Align::Center, AlignV::Center);
    text->setLineSpacing(4);
}

void drawRefund(Node* box, std::string_view explanation, int refund) {
    Node* price = drawPanel(box, "ui_pricebox.png", {}, {226, 47}, {box->width() / 2, 60});
    drawSprite(price, GetBuyIcon(Currency::Gold), {.x = 2, .anchor = Anchor::left});
    _putStr(price, price->width() - 20, center, CommaNumber(refund), {.size = 30, .align = Align::Right});

    bool isRoomy = !hasLongWords();
    int size = isRoomy ? 35 : 29;
    // The height follows the letters' size: at 35 the text stands 97 above the middle of the box,
    // at 29 it stands 94 above.
    RichText* text = _putStrRich(box, box->width() / 2, whole(box->height() / 2) + size / 2 + 80,
                                 localizable(explanation), Style::onPaper.sized(size), {.width = 700});
    if (isRoomy) text->setLineSpacing(4);
}

}  // namespace

/// The work may have ended by itself while the bar or a question was open: the bar then closes, and there is none.
CObjectManager* kelMorInfoLayer::buildingAtWork() {
    // Null has two causes: no building is shown, or the work is over and the bar has just been
    // closed. Callers have to return at once in both cases.
    CObjectManager* shown = building();
    if (!shown || isAtWork(*shown)) return shown;
    closeAction();
    return nullptr;
}

/// The question goes when the work has ended by itself, or a second finger has chosen another building.
void kelMorInfoLayer::closeAfterWork(AlertPopupLayer* question) {
    // The key is taken now, to notice later that another building is shown. building() is used
    // without a test here, so callers must have one; both get it from buildingAtWork first.
    auto check = [this, question, asked = building()->listKey()](float) {
        CObjectManager* shown = building();
        if (!shown || shown->listKey() != asked || !isAtWork(*shown)) question->close();
    };
    // Scheduled on the question itself, so the check goes when the question goes and does not
    // outlive the pointer it uses.
    question->schedule("CheckWork", 0, {this, check});
}

/// A question above the bar, and a lesson, look for themselves.
void kelMorInfoLayer::checkWork(float) {
    // The answer is not needed: the call is made because it closes the bar when the work is over.
    if (backKey().checkSubSeq() == BackCode::BuildingWork && !game().tutorialInfo->isRunning) buildingAtWork();
}

// ---- Finishing now

void kelMorInfoLayer::doCheckComplete() {
    CObjectManager* shown = buildingAtWork();
    if (!shown) return;
    // Decides both the wording and which of the two finishing methods the button calls.
    bool isRitual = holdsRitual(*shown);
    int price = shown->getFinishPrice();

    RefPtr<AlertPopupLayer> alert = AlertPopupLayer::create({772, 524}, "", "", CloseButton::Yes);
    // Takes a bare pointer, since the button that keeps this function belongs to the alert; a
    // RefPtr in it would make the alert hold on to itself.
    auto confirm = [this, isRitual, alert = alert.get()] {
        game().PlayEffect(Effect::Button);
        // Closing may come first here, as this alert's closeCallback only plays a sound and leaves
        // the shown building alone.
        alert->close();
        isRitual ? upGradeCompleteMYS() : upGradeComplete();
    };
    drawBuyBtnIMG(SetButton(alert->frameNode(), "ui_buy_btn.png", {this, confirm},
                            {.name = "FinishNowButton", .y = -55, .z = frontZ}),
                  Currency::Cash, price);
    drawFinishQuestion(alert->frameNode(), isRitual ? "kelMorPopViewLayer_288" : "kelMorPopViewLayer_287", price);

    alert->closeCallback = [] { game().PlayEffect(Effect::Close); };
    closeAfterWork(alert);
    alert->show(BackCode::Confirmation);
}

void kelMorInfoLayer::upGradeComplete() {
    constexpr int finishSound = 59;
    game().PlayEffect(finishSound);
    CObjectManager* shown = buildingAtWork();
    if (!shown) return;
    // Read anew, as the price in the question may be out of date. If it has come down to 0, the
    // work ends as TimeUp and not as Paid.
    int price = shown->getFinishPrice();
    if (!hasEnough(Lack::Cash, price)) return;
    shown->EndBuild(price > 0 ? Completion::Paid : Completion::TimeUp);
    game().selectedObject = -1;
    // A new age may begin at once.
    shown->objectId() == Building::Temple ? ReleaseBG() : closeAction();
}

void kelMorInfoLayer::upGradeCompleteMYS() {
    CObjectManager* shown = buildingAtWork();
    if (!shown || !hasEnough(Lack::Cash, shown->getFinishPrice())) return;
    shown->EndEventNow();
    game().selectedObject = -1;
    closeActionBuildInfo();
}

// ---- Cancelling

void kelMorInfoLayer::AskCancelPopup() {
    CObjectManager* shown = buildingAtWork();
    if (!shown) return;
    // Level 0 is a first construction, with no earlier level to go back to. The test comes before
    // the children are removed, so the bar stays whole when the cancel is refused.
    if (shown->getOBJ_Level() < 1) return notice("kelMorInfoLayer_084");
    // The bar's buttons are gone from here on, so when the question closes, the layer has to close
    // too; closeCallback sees to that.
    removeAllChildren();

    RefPtr<AlertPopupLayer> alert = AlertPopupLayer::create(
        {773, 524}, "", localizable(shown->isMystery ? "kelMorInfoLayer_085" : "kelMorInfoLayer_075"),
        CloseButton::Yes);
    alert->setName("AskCancelPopup");
    const Refund refund = refundOf(*shown);
    drawRefund(alert->frameNode(), shown->isMystery ? "kelMorInfoLayer_086" : "kelMorInfoLayer_076", refund.amount);

    auto cancel = [this, alert = alert.get()] {
        // Has to come before the close, whose callback ends in closeAction, while BuildCancel
        // still needs the shown building.
        BuildCancel();
        alert->close();
    };
    auto confirm = [refund, alert = alert.get(), cancel](Node* yes) {
        // Nothing is cancelled here directly: checkAddOverResource gets the refund to look at, and
        // the cancel as the step that follows.
        game().checkAddOverResource(refund.type, refund.amount, {alert, cancel}, yes);
    };
    Node* yes = SetButton(alert->frameNode(), {"ui_buy_btn02.png", "popup-txt-yes.png"}, {this, confirm},
                          {.name = "CancelYesButton", .y = -17, .z = frontZ});
    // Replaces the y given above, since the height is known only once the button exists: 80 high
    // gives -40.
    yes->setPosition(0, -yes->height() / 2);

    alert->closeCallback = {this, [this] {
                                game().worldLayer->setTouch(true);
                                closeAction();
                            }};
    closeAfterWork(alert);
    alert->show(BackCode::CancelWork);
}

/// Gold comes back with the server's total; food is in no reply.
void kelMorInfoLayer::BuildCancel() {
    CObjectManager* shown = buildingAtWork();
    if (!shown) return;
    if (holdsRitual(*shown)) return shown->CancelEvent();
    // Worked out before cancelUpgrade, while the price is still that of the work being cancelled.
    if (Refund refund = refundOf(*shown); refund.type == RESOURCE_TYPE::Food) game().AddFood(refund.amount);
    shown->cancelUpgrade();
}
