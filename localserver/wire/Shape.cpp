/*
 * Checks a request against its shape, a small grammar in a text, and turns it into a Value. Both
 * readers split the shape with fieldsOf and walk its fields and the input side by side, so order
 * counts as much as names. A document is first judged by its RapidJSON members and only then read
 * again by the engine. A record is read straight into the answer, which is thrown away if the
 * reader has failed or bytes are left.
 */
#include "localserver/wire/Shape.h"

#include "engine/data/Bytes.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "localserver/world/Time.h"

#include <rapidjson/document.h>

namespace Server {

namespace {

// Its views point into the shape's own characters, which must outlive it.
struct Field {
    std::string_view name;
    char sign = 0;            // what follows the name: one of ":{[", or nothing
    std::string_view detail;  // the type, or what stands in the brackets
};

// Splits at the spaces outside brackets: "id sold[key gold]" gives id without a sign, and sold
// with '[' and "key gold". The inner shape stays whole until misfitOfObject splits it in turn.
std::vector<Field> fieldsOf(std::string_view shape) {
    std::vector<Field> fields;
    while (!shape.empty()) {
        size_t end = 0;
        for (int depth = 0; end < shape.size() && (depth > 0 || shape[end] != ' '); ++end)
            depth += (shape[end] == '{' || shape[end] == '[') - (shape[end] == '}' || shape[end] == ']');
        std::string_view word = shape.substr(0, end);
        // The last word has no space behind it, and remove_prefix must not go beyond the end.
        shape.remove_prefix(std::min(end + 1, shape.size()));

        size_t sign = word.find_first_of(":{[");
        if (sign == word.npos)
            fields.push_back({word, 0, ""});
        else
            fields.push_back({word.substr(0, sign), word[sign],
                              word.substr(sign + 1, word.size() - sign - (word[sign] == ':' ? 1 : 2))});
    }
    return fields;
}

// ---- Documents. The engine's reader sorts keys, and here their order counts.

std::string misfitOfObject(const rapidjson::Value& object, std::string_view shape);

/// What is wrong with it; empty when it fits.
std::string misfitOf(const rapidjson::Value& value, const Field& field) {
    auto unless = [&](bool fits, std::string_view kind) {
        return fits ? "" : formatted("\"%s\" is no %s", field.name, kind);
    };
    if (field.sign == 0) return unless(value.IsInt64(), "whole number");
    if (field.sign == '{') return misfitOfObject(value, field.detail);
    if (field.sign == ':')
        return unless(value.IsString() && (field.detail == "text" || Time::read(value.GetString())), field.detail);
    if (!value.IsArray()) return unless(false, "list");
    for (const rapidjson::Value& item : value.GetArray()) {
        // Without a detail, as in `keys[]`, the items are checked as whole numbers, otherwise as
        // objects of the inner shape.
        std::string misfit = misfitOf(item, {field.name, field.detail.empty() ? '\0' : '{', field.detail});
        if (!misfit.empty()) return misfit;
    }
    return "";
}

std::string misfitOfObject(const rapidjson::Value& object, std::string_view shape) {
    if (!object.IsObject()) return formatted("no object stands for {%s}", shape);
    // RapidJSON keeps the members in the order of the text, duplicates too. For the shape "a b", a
    // document that begins with "b" fails at "a"; for the shape "a", a second "a" is too much.
    auto member = object.MemberBegin();
    for (const Field& field : fieldsOf(shape)) {
        if (member == object.MemberEnd() || member->name.GetString() != field.name)
            return formatted("\"%s\" is not in its place", field.name);
        if (std::string misfit = misfitOf(member->value, field); !misfit.empty()) return misfit;
        ++member;
    }
    return member == object.MemberEnd() ? "" : formatted("\"%s\" is too much", member->name.GetString());
}

// ---- Packed records

Value readPacked(ByteReader& reader, std::string_view type) {
    if (type == "u8") return int{reader.read<uint8_t>()};
    if (type == "i16") return int{reader.read<int16_t>()};
    if (type == "i32") return reader.read<int32_t>();
    if (type == "i64") return reader.read<int64_t>();
    if (type.starts_with("text")) return reader.text16(Value::wholeNumber(type.substr(4)).toInt());
    if (type != "0" || reader.read<uint8_t>() != 0) reader.fail();
    return {};
}

}  // namespace

std::optional<Value> readDocument(std::string_view json, std::string_view shape, std::string& complaint) {
    rapidjson::Document document;
    // The iterative parser doesn't recurse, so deep nesting can't exhaust the stack. readJson runs
    // only when the shape has fitted, which also limits the depth.
    document.Parse<rapidjson::kParseIterativeFlag>(json.data(), json.size());
    complaint = document.HasParseError() ? "its document is no JSON" : misfitOfObject(document, shape);
    return complaint.empty() ? std::optional(readJson(json, "a command's document")) : std::nullopt;
}

std::optional<Value> readRecord(std::string_view bytes, std::string_view shape, std::string& complaint) {
    ByteReader reader(bytes);
    Value fields = Value::map();
    for (const Field& field : fieldsOf(shape)) {
        // A word without a sign, such as `0*8`, is itself the type. It is read and checked like
        // the others, but not kept.
        std::string_view type = field.sign ? field.detail : field.name;
        size_t star = type.find('*');
        Value value = star == type.npos ? readPacked(reader, type) : Value::list();
        if (star != type.npos) {
            std::string_view times = type.substr(star + 1);
            // For `keys:i64*count` the field "count" must already have been read; for
            // `keys:i64*10` no field is called "10", so the text is the number. A count of 0 or
            // less gives an empty list.
            int count = (fields.has(times) ? fields[times] : Value::wholeNumber(times)).toInt();
            for (int i = 0; i < count; ++i) value.add(readPacked(reader, type.substr(0, star)));
        }
        if (field.sign) fields.set(field.name, value);
    }
    if (reader.ok() && reader.remaining() == 0) return fields;
    complaint = formatted("its record of %d bytes is not \"%s\"", bytes.size(), shape);
    return std::nullopt;
}

}  // namespace Server
