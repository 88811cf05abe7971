#pragma once

#include "engine/data/Bytes.h"
#include "engine/data/Value.h"

#include <optional>

class CGlobalData;
enum class Command : int;

/// The base of a packed reply that is a list: a server may leave out an empty one.
struct ListReply {};

/// What the server has answered to a request, while it is applied.
///
/// Its content is read as a struct that has one of these, which change nothing but the struct:
///
///     void read(ByteReader& record);
///     void read(const Value& document);
///
/// A struct that screens take in their handlers also says whose reply it is:
///
///     static constexpr Command commands[] = {Command::CompleteEnchantObject};
struct ServerReply {
    Command command;
    /// 0 is success. The handler sees it as the reply's case leaves it.
    int result;
    /// The state that it is written into: the player's own, or for the requests of a visit that of his friend.
    CGlobalData& game;
    Value document = {};
    std::optional<std::string> record = {};
    bool lacksRecord() const { return !record || record->empty(); }

    /// None when the record is missing or too short.
    template <class Content>
    std::optional<Content> read() const {
        Content content;
        if constexpr (std::is_same_v<Content, Value>) {
            content = document;
        } else if constexpr (requires { content.read(document); }) {
            content.read(document);
        } else {
            if (std::is_base_of_v<ListReply, Content> && lacksRecord()) return content;
            if (!record) return std::nullopt;
            ByteReader reader(*record);
            content.read(reader);
            if (!reader.ok()) return std::nullopt;
        }
        return content;
    }
};
