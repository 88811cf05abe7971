/*
 * Builds JSON directly as text. A `Member` becomes a finished key and value when it is
 * constructed, `add` joins members with commas, and the braces are put on only when the text is
 * asked for. Nothing is sorted or compared on the way, so a key added twice appears twice.
 */
#include "Classes/net/wire/RequestDocument.h"

#include "engine/data/Documents.h"

namespace {

std::string labelled(std::string_view key, const std::string& json) { return writeJson(key) + ':' + json; }

// The comma goes in front of every item but the first, so no list ends in one.
void append(std::string& list, const std::string& item) {
    if (!list.empty()) list += ',';
    list += item;
}

}  // namespace

RequestDocument::Member::Member(std::string_view key, const Value& value)
    : text(labelled(key, writeJson(value.kind() == Value::Kind::Bool ? Value(value.toInt()) : value))) {}

RequestDocument::Member::Member(std::string_view key, const std::vector<int64_t>& numbers)
    : Member(key, Value::listOf({numbers.begin(), numbers.end()})) {}

RequestDocument::Member::Member(std::string_view key, const RequestDocument& object)
    : text(labelled(key, object.text())) {}

// With no objects the result is an empty array, not a missing key.
RequestDocument::Member::Member(std::string_view key, std::span<const RequestDocument> objects) {
    std::string list;
    for (const RequestDocument& object : objects) append(list, object.text());
    text = labelled(key, '[' + list + ']');
}

// Returns the document itself so calls can be chained; `GetSendDoc` uses this to put its members
// after the session keys.
RequestDocument& RequestDocument::add(Members members) {
    for (const Member& member : members) append(members_, member.text);
    return *this;
}
