/*
 * Counts down to a start time plus a lead time, measured afresh against the game's clock at each
 * update.
 */
#include "Classes/Components/Menu/CLeadTimer.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"

RefPtr<CLeadTimer> CLeadTimer::createWithLeadTimeSec(int seconds) {
    return makeWith<CLeadTimer>(&CLeadTimer::initWithLeadTimeSec, seconds);
}

bool CLeadTimer::initWithLeadTimeSec(int seconds) {
    leadTime_ = seconds;
    return true;
}

void CLeadTimer::startTimer(_GAME_TIME start) {
    if (leadTime_ < 1) return;
    startTime_ = start;
    remainingTime_ = calculateElapsedTime();
    scheduleUpdate();
}

int CLeadTimer::calculateElapsedTime() const {
    // A start at 1000 with a lead of 60 gives 50 when the clock reads 1010.
    return saturated(epochSeconds(startTime_) + leadTime_ - epochSeconds(game().GetGameTime()));
}

void CLeadTimer::update(float) {
    remainingTime_ = calculateElapsedTime();
    tickCallback(remainingTime_);
    if (remainingTime_ >= 0) return;
    // Stopping comes before finishCallback, so a callback that starts the timer again is not
    // undone.
    stopTimer();
    finished_ = true;
    finishCallback();
}
