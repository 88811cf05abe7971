/*
 * Converts between JSON text and `Value` trees. For reading, the RapidJSON parser calls
 * `JsonBuilder` for each piece of the document; the builder stacks finished values and keys, and
 * folds the topmost ones into one container whenever a container ends. A whole document thus
 * leaves a single value on the stack, which `readJson` takes out. Writing walks the tree
 * recursively and hands each value to the RapidJSON writer. Malformed input is logged under the
 * name of its source and gives an empty value.
 */
#include "engine/data/Documents.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

/// Builds a value while the parser walks over the document. Answering false stops the parser.
class JsonBuilder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, JsonBuilder> {
public:
    bool Null() { return add({}); }
    bool Bool(bool value) { return add(value); }
    // The parser hands over numbers as text, so their digits arrive unrounded. A point or an
    // exponent decides the kind: "12" is whole, while "12.0" and "1e3" are real.
    bool RawNumber(const char* text, uint32_t length, bool) {
        std::string_view number(text, length);
        bool isWhole = std::ranges::none_of(number, [](char c) { return c == '.' || c == 'e' || c == 'E'; });
        return add(isWhole ? Value::wholeNumber(number) : Value::realNumber(number));
    }
    bool String(const char* text, uint32_t length, bool) { return add(std::string_view(text, length)); }
    bool Key(const char* text, uint32_t length, bool) {
        keys_.emplace_back(text, length);
        return true;
    }

    bool StartArray() { return open(); }
    bool EndArray(uint32_t count) {
        std::vector<Value> items;
        items.reserve(count);
        // Inner containers have already shrunk to one value each, so the last `count` values are
        // exactly the items of this array, in order.
        std::move(values_.end() - count, values_.end(), std::back_inserter(items));
        return close(count, Value::listOf(std::move(items)));
    }
    bool StartObject() { return open(); }
    bool EndObject(uint32_t count) {
        std::vector<Value::Entry> entries;
        entries.reserve(count);
        // Keys and values lie on separate stacks but in the same order. For {"a":1,"b":[2,3]} the
        // array has become one value, so the last 2 keys pair with the last 2 values.
        for (size_t key = keys_.size() - count, value = values_.size() - count; key < keys_.size(); ++key, ++value)
            entries.push_back({std::move(keys_[key]), std::move(values_[value])});
        keys_.resize(keys_.size() - count);
        return close(count, Value::mapOf(std::move(entries)));
    }

    /// After a whole document.
    Value take() { return std::move(values_.front()); }

private:
    bool add(Value value) {
        values_.push_back(std::move(value));
        return true;
    }
    bool open() {
        constexpr int deepest = 200;
        // The 201st nested container answers false and stops the parser, which `readJson` treats
        // like malformed input. This also bounds the depth of the tree that it returns.
        return ++depth_ <= deepest;
    }
    bool close(uint32_t count, Value container) {
        --depth_;
        // The children were moved out into `container`, so their emptied places must go before it
        // is pushed as one value of the enclosing container.
        values_.resize(values_.size() - count);
        return add(std::move(container));
    }

    // Of the containers that are open.
    std::vector<Value> values_;
    std::vector<std::string> keys_;
    int depth_ = 0;
};

using JsonWriter = rapidjson::Writer<rapidjson::StringBuffer>;

void writeText(JsonWriter& writer, std::string_view text) {
    writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
}

void write(JsonWriter& writer, const Value& value) {
    switch (value.kind()) {
        case Value::Kind::None:
            writer.Null();
            break;
        case Value::Kind::Bool:
            writer.Bool(value.toBool());
            break;
        case Value::Kind::Byte:
        case Value::Kind::Int:
        case Value::Kind::Int64:
            writer.Int64(value.toInt64());
            break;
        // Numbers above 2^63 - 1 do not fit `Int64`, so the digits go out as they are, without
        // quotes.
        case Value::Kind::UInt64: {
            std::string digits = value.toText();
            writer.RawValue(digits.data(), digits.size(), rapidjson::kNumberType);
            break;
        }
        case Value::Kind::Float:
        case Value::Kind::Double: {
            // Through its text, so that a float gets no more digits than it has.
            double number = Value(value.toText()).toDouble();
            // JSON has no infinity or NaN. The writer would refuse them and write nothing, leaving
            // a key without its value, so null takes the place.
            std::isfinite(value.toDouble()) ? writer.Double(number) : writer.Null();
            break;
        }
        case Value::Kind::Text:
            writeText(writer, value.text());
            break;
        case Value::Kind::List:
            writer.StartArray();
            for (const Value& item : value.items()) write(writer, item);
            writer.EndArray();
            break;
        case Value::Kind::Map:
        case Value::Kind::IntMap:
            writer.StartObject();
            for (const auto& [key, entry] : value.entries()) {
                writeText(writer, key);
                write(writer, entry);
            }
            // JSON keys are texts, so the number 7 becomes the key "7".
            for (const auto& [key, entry] : value.intEntries()) {
                writeText(writer, std::to_string(key));
                write(writer, entry);
            }
            writer.EndObject();
            break;
    }
}

}  // namespace

Value readJson(std::string_view document, std::string_view source) {
    if (document.starts_with("\xEF\xBB\xBF")) document.remove_prefix(3);
    // The parser writes the texts into its input, which saves it some copies.
    std::string text(document);
    // The stream writes into `text` and stops at its closing zero, so `text` must be a private
    // copy that lives until the parse is over.
    rapidjson::InsituStringStream stream(text.data());
    rapidjson::Reader reader;
    JsonBuilder builder;
    // The parser's own way to exact numbers stumbles over some zeros.
    if (reader.Parse<rapidjson::kParseNumbersAsStringsFlag | rapidjson::kParseInsituFlag>(stream, builder))
        return builder.take();
    logLine("%s: malformed JSON at byte %d", source, reader.GetErrorOffset());
    return {};
}

std::string writeJson(const Value& value) {
    rapidjson::StringBuffer buffer;
    JsonWriter writer(buffer);
    write(writer, value);
    return {buffer.GetString(), buffer.GetSize()};
}
