#pragma once

#include "Classes/data/records/GameTime.h"
#include "engine/scene/Node.h"

/// Counts down a job that takes a known time. It shows nothing, and reads the game's clock in every frame, so it stays
/// right through pauses and corrections of the clock.
class CLeadTimer : public Node {
public:
    static RefPtr<CLeadTimer> createWithLeadTimeSec(int seconds);
    virtual bool initWithLeadTimeSec(int seconds);

    /// In every frame, the last time with less than 0.
    Callback<void(int secondsLeft)> tickCallback;
    Callback<void()> finishCallback;

    /// A job of less than a second never starts.
    void startTimer(_GAME_TIME start);
    void stopTimer() { unscheduleUpdate(); }
    /// The whole seconds until the job's end; less than 0 after it.
    int calculateElapsedTime() const;

    void update(float seconds) override;

protected:
    _GAME_TIME startTime_;
    int leadTime_ = 0;
    int remainingTime_ = 0;
    bool finished_ = false;  // stays through another start
};
