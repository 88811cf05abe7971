#include "engine/scene/Node.h"
#include "engine/scene/Stage.h"

void Timers::add(RefPtr<Timer> timer) {
    timers_.push_back(timer);
    if (!timer->node) ownersTimers_.push_back(timer);
}

Timer* Timers::find(const Ref* owner, std::string_view key) const {
    for (Timer* timer : ownersTimers_)
        if (!timer->over && timer->owner.get() == owner && timer->key == key) return timer;
    return nullptr;
}

void Timers::removeAll(const Ref* owner) {
    for (Timer* timer : ownersTimers_)
        if (timer->owner.get() == owner) timer->over = true;
}

void Timers::call(Timer& timer, float seconds) {
    if (timer.once) {
        if (timer.node)
            timer.node->unschedule(timer.key);
        else
            timer.over = true;
    }
    timer.function(seconds);
}

void Timers::step(float seconds) {
    // What is scheduled during this step starts to wait with the next one.
    size_t count = timers_.size();
    for (size_t i = 0; i < count; ++i) {
        RefPtr<Timer> timer = timers_[i];
        if (timer->over) continue;
        auto rests = [&] { return timer->node ? !timer->node->acts() : !timer->owner.get(); };
        if (rests()) continue;
        if (timer->seconds <= 0) {
            call(*timer, seconds);
            continue;
        }
        // The time left over counts for the next call, and an interval shorter than the frame fires as often as due.
        timer->waited += seconds;
        while (!timer->over && timer->seconds > 0 && timer->waited >= timer->seconds) {
            timer->waited -= timer->seconds;
            call(*timer, timer->seconds);
            // The function may have put it to rest, for which nothing is made up afterwards.
            if (rests()) timer->waited = 0;
        }
    }

    auto over = [](const RefPtr<Timer>& timer) { return timer->over || (!timer->node && !timer->owner.get()); };
    std::erase_if(timers_, over);
    std::erase_if(ownersTimers_, over);
}
