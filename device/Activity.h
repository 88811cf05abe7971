#pragma once

#include "engine/data/Value.h"

#include <initializer_list>
#include <memory>
#include <string_view>

/// The Android activity that the game lives in, as methods found by their names. The game calls them through
/// ActivityCalls.h. This is the one place that a test replaces to see what the phone is asked, and to answer it.
class Activity {
public:
    using Arguments = std::initializer_list<Value>;

    virtual ~Activity() = default;

    /// Calls a method with texts and whole numbers. `result` is the kind of its answer: None, Bool, Int, Int64 or
    /// Text. Without such a method the answer is an empty value, which reads as false, 0 and "".
    virtual Value call(std::string_view method, Arguments arguments, Value::Kind result) = 0;

    /// A request to the device itself: notifications, vibration. A missing one is dropped in silence.
    virtual void sendMessage(std::string_view name, std::string_view payload) = 0;

    /// What the busy indicator says when it is opened next. The phone's own one has no text.
    virtual void setBusyText(std::string_view) {}

    /// The real one once Java has loaded the game, else the desktop's.
    static Activity& current();
    /// Engine thread only. None puts the desktop's back.
    static void use(std::unique_ptr<Activity> activity);
};
