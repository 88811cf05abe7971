/*
 * Handles what the player decides once a result is seen: to pay for a second one, or which to
 * keep. Buttons lead to a question or straight to a request, and `didRetry` or `didChoose` takes
 * the answer. An error brings a notice and leaves the show standing, while success ends it and
 * hands over to the office. Items and the tutorial go to the office without a request.
 */
#include "Classes/shop/effects/CompoundShow.h"

#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"

void CompoundShow::drawButtonsOfOneResult() {
    // The second result is first shown alone, and its button leads on to both, where the choice is
    // made.
    if (scene().retryChoiceMode) {
        drawYesButton(this, "OKButton", {this, [this] { explosionArmyCompound(EffectScene::Results::Both); }});
        return;
    }
    drawYesButton(this, "OKButton", {this, &CompoundShow::selectArmyCompound});
    // A retry is for armies outside the tutorial, and a price below zero means that none is
    // offered.
    int price = scene().retryPrice;
    if (showsArmies() && !game().tutorialInfo->isRunning && price >= 0 && price < game().GetCash())
        callAfter(2, this, &CompoundShow::showReCompoundBtn);
}

void CompoundShow::askPlayer(std::string_view question, Callback<void()> yes) {
    auto* alert = Utility::CAlertPopupLayer::show(Utility::EAlertType::Question, "", &scene(), 9'000'000);
    alert->setName("popup");
    alert->setRichMessage(question);
    alert->setOKCallback(std::move(yes));
    // Remembered so that the back key can close it.
    question_ = alert;
}

// The buttons rest as soon as this is called, which is before the request goes out, and the
// returned callback wakes them. Until then a second press cannot send the request again.
Callback<void()> CompoundShow::restButtons() {
    _enableButtons(this, false);
    return {this, [this] { _enableButtons(this, true); }};
}

// ---- Paying for the second result

void CompoundShow::showReCompoundBtn() {
    drawRetryButton(this, "RetryButton", {this, &CompoundShow::showReCompoundConfirmPopup}, 985, scene().retryPrice,
                    scene().retryCostType)
        ->setScale(0.7f);
}

void CompoundShow::showReCompoundConfirmPopup() {
    askPlayer(formatted(localizable("kelMorPopViewLayer_293"), scene().retryPrice),
              {this, &CompoundShow::retryArmyCompound});
}

void CompoundShow::retryArmyCompound() {
    CWebClient::ask(this, &CompoundShow::didRetry).whenAnswered(restButtons())->requestArmyGradeUpRetry();
}

void CompoundShow::didRetry(int result) {
    if (result != 0) return void(showNoticeAlert(getErrorCodeMsg(result)));
    leave();
    Office::setArmyCompound(Office::Compound::Retry);
}

// ---- Keeping one

void CompoundShow::selectArmyCompound() {
    playSound(Effect::Button);
    if (showsArmies() && !game().tutorialInfo->isRunning) return reqSelectArmyCompound(KeptResult::First);
    // The show is still asked things below, so `leave` must not destroy it at once.
    leave();
    if (!showsArmies()) return Office::itemRankUpEnd();
    // The tutorial makes its result up by itself, and adds one more card behind it.
    const auto& armies = game().armyList;
    // Of three cards this takes index 1. With fewer than two there is no last but one, and the
    // first result serves.
    Office::setArmyCardRankUp(armies.size() < 2 ? armyAt(0) : armies[armies.size() - 2]);
}

void CompoundShow::drawChoiceButton(KeptResult kept, float x) {
    auto confirm = [this, kept] {
        playSound(Effect::Button);
        // Looked up at the press, not when the button is drawn. The number of `kept` doubles as
        // the card's index, so the enum and `armyAt` have to keep the same order.
        const CArmyData* army = armyAt(static_cast<int>(kept));
        if (!army) return;
        std::string_view name = game().GetArmyInfo(army->armyId, army->grade, army->level, army->titleAwarded).armyName;
        askPlayer(formatted(localizable("kelMorPopViewLayer_295"), name),
                  {this, [this, kept] { reqSelectArmyCompound(kept); }});
    };
    drawYesButton(this, kept == KeptResult::First ? "KeepFirstButton" : "KeepSecondButton", {this, confirm}, x);
}

void CompoundShow::reqSelectArmyCompound(KeptResult kept) {
    CWebClient::ask(this, &CompoundShow::didChoose)
        .whenAnswered(restButtons())
        ->requestChooseArmyGradeUpRetryInfo(kept);
}

void CompoundShow::didChoose(int result, const GradeUpChoiceReply& reply) {
    if (result != 0) return void(showNoticeAlert(getErrorCodeMsg(result)));
    leave();
    // The office gets the card from the player's own list, found by the key in the reply, so the
    // list must hold it by now.
    Office::setArmyCardRankUp(game().armyList.find(reply.kept->armyKey));
}
