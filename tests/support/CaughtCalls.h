#pragma once

#include "device/Activity.h"

#include <memory>
#include <string>
#include <vector>

/// Keeps what the game asks of the phone while it lives, and answers nothing: {"sendEvent SHOP OPEN 1"}.
class CaughtCalls {
public:
    CaughtCalls() { Activity::use(std::make_unique<Phone>(calls)); }
    ~CaughtCalls() { Activity::use(nullptr); }
    CaughtCalls(const CaughtCalls&) = delete;
    CaughtCalls& operator=(const CaughtCalls&) = delete;

    std::vector<std::string> calls;

private:
    struct Phone : Activity {
        explicit Phone(std::vector<std::string>& all) : calls(all) {}
        Value call(std::string_view method, Arguments arguments, Value::Kind) override {
            calls.emplace_back(method);
            for (const Value& argument : arguments) calls.back() += " " + argument.toText();
            return {};
        }
        void sendMessage(std::string_view, std::string_view) override {}

        std::vector<std::string>& calls;
    };
};
