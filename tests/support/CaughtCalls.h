#pragma once

#include "device/Activity.h"

#include <memory>
#include <string>
#include <vector>

/// Keeps what the game asks of the phone while it lives: calls like "sendEvent SHOP OPEN 1", and
/// messages like "requestRemoveBannerNotification Enc_1003".
class CaughtCalls {
public:
    CaughtCalls() { Activity::use(std::make_unique<Phone>(*this)); }
    ~CaughtCalls() { Activity::use(nullptr); }
    CaughtCalls(const CaughtCalls&) = delete;
    CaughtCalls& operator=(const CaughtCalls&) = delete;

    std::vector<std::string> calls;
    std::vector<std::string> messages;
    /// By the name of a method; all others answer nothing.
    Value answers;

private:
    struct Phone : Activity {
        explicit Phone(CaughtCalls& caught) : caught(caught) {}
        Value call(std::string_view method, Arguments arguments, Value::Kind) override {
            std::string& call = caught.calls.emplace_back(method);
            for (const Value& argument : arguments) call += " " + argument.toText();
            return caught.answers[method];
        }
        void sendMessage(std::string_view name, std::string_view payload) override {
            caught.messages.push_back(std::string(name) + " " + std::string(payload));
        }

        CaughtCalls& caught;
    };
};
