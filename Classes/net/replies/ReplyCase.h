#pragma once

#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/wire/Command.h"

#include <span>

/// What a command's reply does to the game, before the waiting screen hears of it. It is a function of one of the forms
///
///     void takeServerTime(ServerReply& reply);
///     void takeUserPoints(ServerReply& reply, const UserPointRecord& points);
///
/// and a line in the table of its subject's file. The record is read whole before the function runs: a success whose
/// record is missing or too short changes nothing and ends like a lost connection. But a server may leave out an empty
/// `ListReply`, and the records that `Dispatch.cpp` can spare.
struct ReplyCase {
    Command command;
    /// False for such a success.
    bool (*apply)(ServerReply& reply);

    /// Refusals change nothing.
    template <auto function>
    static constexpr ReplyCase onSuccess(Command command) {
        return {command, [](ServerReply& reply) { return reply.result != 0 || run(function, reply); }};
    }
    /// The function looks at the result itself. A refusal without its record comes with an empty struct.
    template <auto function>
    static constexpr ReplyCase always(Command command) {
        return {command, [](ServerReply& reply) { return run(function, reply); }};
    }

private:
    static bool run(void (*function)(ServerReply&), ServerReply& reply) {
        function(reply);
        return true;
    }
    template <class Content>
    static bool run(void (*function)(ServerReply&, const Content&), ServerReply& reply) {
        std::optional<Content> content = reply.read<Content>();
        if (!content && reply.result == 0) return false;
        function(reply, content ? *std::move(content) : Content());
        return true;
    }
};

using ReplyCases = std::span<const ReplyCase>;

/// None for a command whose reply only its handler reads.
const ReplyCase* findReplyCase(Command command);
