#include "engine/data/Documents.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <cmath>

namespace {

/// Builds a value while the parser walks over the document. Answering false stops the parser.
class JsonBuilder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, JsonBuilder> {
public:
    Value root;

    bool Null() { return add({}); }
    bool Bool(bool value) { return add(value); }
    bool RawNumber(const char* text, uint32_t length, bool) {
        std::string_view number(text, length);
        return add(number.find_first_of(".eE") == number.npos ? Value::wholeNumber(number) : Value::realNumber(number));
    }
    bool String(const char* text, uint32_t length, bool) { return add(std::string_view(text, length)); }

    bool StartArray() { return open(); }
    bool EndArray(uint32_t) { return close(Value::listOf(std::move(open_.back().items))); }
    bool StartObject() { return open(); }
    bool Key(const char* text, uint32_t length, bool) {
        open_.back().entries.push_back({std::string(text, length), Value()});
        return true;
    }
    bool EndObject(uint32_t) { return close(Value::mapOf(std::move(open_.back().entries))); }

private:
    struct Container {
        std::vector<Value> items;
        std::vector<Value::Entry> entries;
    };

    bool add(Value value) {
        if (open_.empty())
            root = std::move(value);
        else if (!open_.back().entries.empty())
            open_.back().entries.back().value = std::move(value);
        else
            open_.back().items.push_back(std::move(value));
        return true;
    }
    bool open() {
        constexpr size_t deepest = 200;
        open_.emplace_back();
        return open_.size() <= deepest;
    }
    bool close(Value container) {
        open_.pop_back();
        return add(std::move(container));
    }

    std::vector<Container> open_;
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
        case Value::Kind::UInt64: {
            std::string digits = value.toText();
            writer.RawValue(digits.data(), digits.size(), rapidjson::kNumberType);
            break;
        }
        case Value::Kind::Float:
        case Value::Kind::Double: {
            // Through its text, so that a float gets no more digits than it has.
            double number = Value(value.toText()).toDouble();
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
    rapidjson::MemoryStream stream(document.data(), document.size());
    rapidjson::Reader reader;
    JsonBuilder builder;
    // The parser's own way to exact numbers stumbles over some zeros.
    if (reader.Parse<rapidjson::kParseNumbersAsStringsFlag>(stream, builder)) return std::move(builder.root);
    logLine("%s: malformed JSON at byte %d", source, reader.GetErrorOffset());
    return {};
}

std::string writeJson(const Value& value) {
    rapidjson::StringBuffer buffer;
    JsonWriter writer(buffer);
    write(writer, value);
    return {buffer.GetString(), buffer.GetSize()};
}
