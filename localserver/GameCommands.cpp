/*
 * Finds the command for a request's path in a fixed table, whose rows name the wrapping and the
 * function that answers. Neither function here touches the account.
 */
#include "localserver/GameCommands.h"

#include "engine/base/Clock.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <iterator>

namespace {

using enum Command::Family;
using enum Wrapping;

constexpr int versionBytes = 3;
constexpr int malformed = 1;

/// Every version may play.
Answer checkVersion(const Question& question, Value&) {
    // An empty record still counts as set, so writeAnswer sends a record and not a document.
    return {.result = question.record.size() == versionBytes ? 0 : malformed, .record = std::vector<uint8_t>()};
}

Answer tellTime(const Question&, Value&) {
    CalendarTime now = Clock::utcTime(Clock::seconds());
    std::string text =
        formatted("%04d-%02d-%02d %02d:%02d:%02d", now.year, now.month, now.day, now.hour, now.minute, now.second);
    return {.document = Value::map({{"ServerTime", text}})};
}

/// A new command is a row here and a function above.
constexpr Command commands[] = {
    {Login, "VersionCheck", BareRecord, checkVersion},
    {Game, "GetServerTime", Document, tellTime},
};

}  // namespace

const Command* findCommand(std::string_view path) {
    auto found = std::ranges::find_if(commands, [&](const Command& command) {
        // The whole path must match, capitals included; with a query behind it nothing is found.
        return path == formatted("/%s/kelmoor/%s", command.family == Login ? "Login" : "Game", command.name);
    });
    // Points into the static table, so the caller never frees it.
    return found == std::end(commands) ? nullptr : found;
}
