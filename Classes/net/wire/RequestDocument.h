#pragma once

#include "engine/data/Value.h"

#include <span>

/// What the server is sent under a key that the game has no value for.
namespace Placeholder {
constexpr int64_t int64 = INT64_MAX;
constexpr int int32 = INT32_MAX;
constexpr int int16 = INT16_MAX;
constexpr int int8 = UINT8_MAX;
constexpr std::string_view text = "String";
constexpr std::string_view time = "1900-01-01 00:00:00";
}  // namespace Placeholder

/// The JSON object of a request. Unlike a `Value` it keeps its keys in the order given, as the server wants them.
///
///     SendJsonPacket(Command::SellObject, GetSendDoc({{"objectKey", key}, {"objectID", id}}));
class RequestDocument {
public:
    struct Member {
        /// A number, a text or a list of them. A `bool` travels as 0 or 1.
        Member(std::string_view key, const Value& value);
        template <class Choice>
        requires std::is_enum_v<Choice> Member(std::string_view key, Choice choice)
            : Member(key, static_cast<int>(choice)) {}
        Member(std::string_view key, const std::vector<int64_t>& numbers);
        Member(std::string_view key, const RequestDocument& object);
        Member(std::string_view key, std::span<const RequestDocument> objects);

        std::string text;
    };
    using Members = std::initializer_list<Member>;

    RequestDocument() = default;
    explicit RequestDocument(Members members) { add(members); }
    RequestDocument& add(Members members);

    /// Without blanks.
    std::string text() const { return '{' + members_ + '}'; }

private:
    std::string members_;
};
