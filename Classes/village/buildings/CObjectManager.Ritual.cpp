/*
 * Carries a mystery building through its ritual, from the thinking balloon to the claimed reward.
 * setOBJ_EVENT_ANI builds the running look, and drawEventTime keeps the gauge going until the time
 * is up, has the server confirm it and lets EndEvent offer the reward. RewardEvent and CancelEvent
 * both close the ritual through leaveRitual, but only after the server has agreed. The flags
 * checkPending_ and isEnding_ keep these requests from crossing each other.
 */
#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/VillageReplies.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingPictures.h"
#include "engine/scene/Actions.h"

// PlayTime is in minutes: 30 gives 1800 seconds.
int CObjectManager::ritualSeconds() const { return staticData["PlayTime"].toInt() * 60; }

// ---- Before it

/// The balloon thinks aloud, dot by dot, and then is gone for a while.
void CObjectManager::doCheckMYS() {
    // Every loop below lasts these 6 seconds, or dots and balloon would drift apart. The dots
    // appear after 1, 2 and 3 seconds, and the balloon hides from second 4 to 6.
    constexpr float round = 6;
    if (shown_.top == Top::RitualBalloon) return;
    Node* balloon = showTop(Top::RitualBalloon, {this, &CObjectManager::doPopupMYS});
    balloon->setOpacity(192);
    for (int i = 0; i < 3; ++i) {
        Node* dot = drawSprite(balloon, "ui_balloon_dot.png", {.x = whole(balloon->width() / 2 - 12) + 12 * i});
        auto hidden = static_cast<float>(i + 1);
        dot->run(act::forever(act::sequence({act::hide(), act::wait(hidden), act::show(), act::wait(round - hidden)})));
    }
    balloon->run(act::forever(act::sequence({act::wait(4), act::hide(), act::wait(round - 4), act::show()})));
}

void CObjectManager::doPopupMYS() {
    openPopup(VillageStatus::Ritual);
    game().PlayEffect(Effect::Button);
}

void CObjectManager::setOBJ_EVENT_Ready() {
    record.startTime = game().GetGameTime();
    objState = ObjectState::Idle;
}

void CObjectManager::doMYSHelped() {
    game().PlayEffect(Effect::Button);
    // The start time has to be renewed before the look is built, because setOBJ_EVENT_ANI ends in
    // drawEventTime, which could take an old start for a finished ritual.
    record.helpStarted = 1;
    setOBJ_EVENT_Ready();
    setOBJ_EVENT_ANI();
}

// ---- While it runs

void CObjectManager::setOBJ_EVENT_ANI() {
    // Empties shown_, so it must come before the figure and the gauge are stored there.
    // drawEventTime comes last because it returns without a gauge.
    clearLook();
    SetPlayANI();
    drawGauge(std::trunc(height() + 10));
    drawEventTime();
}

void CObjectManager::SetPlayANI() { shown_.ritual = addMovingPart(staticData["PlayANI"], 0); }

void CObjectManager::drawEventTime() {
    if (shown_.top == Top::RitualBalloon) removeTop();
    if (!shown_.gauge) return;
    updateGauge(ritualSeconds(), secondsPassed());
    // A ritual without a villager never falls due, however much time has passed.
    bool isDue = secondsPassed() >= ritualSeconds() && workerIndex >= 0;
    if (!isDue || checkPending_ || isEnding_ || game().tutorialInfo->isRunning) return;

    // The device's clock may have been put forward.
    checkPending_ = true;
    CWebClient::askQuietly(this, [this] {
        checkPending_ = false;
        // Checked again with the time as it stands after the answer; the ritual may also have been
        // ended for cash while the question was open.
        if (isRitualRunning() && secondsPassed() >= ritualSeconds()) EndEvent();
    })->GetServerTime();
}

void CObjectManager::EndEvent() {
    if (game().tutorialInfo->isRunning) return;
    releaseEVENT_ANI();
    // A visitor sees the ritual's look vanish but gets no reward to tap.
    if (game().isVisiting) return;
    Node* balloon = showTop(Top::RewardBalloon, {this, [this] { RewardEvent(); }});
    pulse(drawSprite(balloon, "ui_balloon_opacity_star.png",
                     {.x = whole(balloon->width() / 2 - 2), .y = whole(balloon->height() / 2 + 5)}));
}

void CObjectManager::releaseEVENT_ANI() {
    // The sprites that use the frames go first, and only then is their sheet removed.
    clearLook();
    if (const Value& frames = staticData["PlayANI"]; !frames.empty())
        Pictures::removeSheet(withEnding(frames[0].text(), ".plist"), true);
}

// ---- Its end

void CObjectManager::RewardEvent(int cashPrice) {
    constexpr int claimSound = 51;
    // Further taps are ignored until the answer is in. A failure clears the flag and leaves the
    // balloon, so the player can claim again.
    if (std::exchange(isEnding_, true)) return;
    game().PlayEffect(claimSound);
    CWebClient::ask(this, [this](int result, const RitualReply& reply) {
        isEnding_ = false;
        if (result != 0) return notice("kelMorInfoLayer_080");
        didClaimRitual(reply);
    })->CompleteMisteryRitual(record.objectKey, cashPrice > 0 ? Completion::Paid : Completion::TimeUp);
}

/// The client has booked gold, cash and the crests already.
void CObjectManager::didClaimRitual(const RitualReply& reply) {
    constexpr int stars = 0;
    leaveRitual();
    if (CGuildData* guild = game().GetPlayerGuildDataByGuildID()) guild->score += staticData["PlayTime"].toInt();

    // The reply holds the new total, not the gain: 1200 against 1150 gives 50. A total below the
    // present one gives 0, so experience never shrinks here.
    int gained = std::max(reply.exp, game().GetExp()) - game().GetExp();
    game().AddExpPoint(gained);
    doActionMoveProduct(this, stars);
    doActionProductNum(this, gained);
}

void CObjectManager::EndEventNow() {
    // Does nothing when the cash is too short. A price of 0 is sent as TimeUp, not as Paid.
    if (int price = getFinishPrice(); game().GetCash() >= price) RewardEvent(price);
}

void CObjectManager::CancelEvent() {
    // While the server is asked for the time, its reward is about to come.
    if (checkPending_ || std::exchange(isEnding_, true)) return;
    CWebClient::ask(this, [this](int result) {
        isEnding_ = false;
        // If the server refuses, the ritual simply runs on.
        if (result == 0) leaveRitual();
    })->CompleteMisteryRitual(record.objectKey, Completion::Cancelled);
}

void CObjectManager::leaveRitual() {
    releaseEVENT_ANI();
    record.helpKey = 0;
    record.helpStarted = 0;
    releaseWorker();
}
