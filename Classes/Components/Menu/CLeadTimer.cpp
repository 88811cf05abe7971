#include "Classes/Components/Menu/CLeadTimer.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/state/CGlobalData.h"

#include <algorithm>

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
    int64_t left = epochSeconds(startTime_) + leadTime_ - epochSeconds(game().GetGameTime());
    return static_cast<int>(std::clamp<int64_t>(left, INT_MIN, INT_MAX));
}

void CLeadTimer::update(float) {
    remainingTime_ = calculateElapsedTime();
    tickCallback(remainingTime_);
    if (remainingTime_ >= 0) return;
    stopTimer();
    finished_ = true;
    finishCallback();
}
