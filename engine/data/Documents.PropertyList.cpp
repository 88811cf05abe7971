/*
 * Converts between XML property lists and `Value` trees. The reader moves one position forward
 * through the document: `nextTag` finds a tag, `readValue` chooses by its name, and `readMap` and
 * `readList` call it again for what they contain. A false answer from any step ends the whole
 * read, and the position reached then goes into the log. Writing builds the text recursively in
 * one string, with `appendValue` for the values and `appendEntry` for the pairs of a map.
 */
#include "engine/data/Documents.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Utf.h"

#include <array>
#include <charconv>

namespace {

/// Reads a property list in one pass over its text.
class PropertyListReader {
public:
    // Only a view is kept, and tag names and plain texts point into it, so the document must
    // outlive the reader.
    explicit PropertyListReader(std::string_view document) : text_(document) {}

    /// False when the document is malformed; `position` then tells where.
    bool read(Value& root) {
        if (text_.starts_with("\xEF\xBB\xBF")) at_ = 3;
        Tag tag;
        // The steps run from left to right and stop at the first failure, which leaves the
        // position near the trouble. Exactly one value stands inside `plist`, and after its
        // closing tag only blanks, comments and declarations may follow up to the end.
        return nextTag(tag) && tag.isOpening("plist") && !tag.empty && nextTag(tag) && readValue(tag, root) &&
               nextTag(tag) && tag.isClosing("plist") && skipToTag() && at_ == text_.size();
    }
    size_t position() const { return at_; }

private:
    struct Tag {
        std::string_view name;
        bool closing = false;
        bool empty = false;  // opened and closed at once

        bool isOpening(std::string_view n) const { return !closing && name == n; }
        bool isClosing(std::string_view n) const { return closing && name == n; }
    };

    bool startsWith(std::string_view text) const { return text_.substr(at_, text.size()) == text; }
    bool skipPast(std::string_view end) {
        // When the end is not found the position stays put, so the error points at what was left
        // open.
        size_t found = text_.find(end, at_);
        if (found == text_.npos) return false;
        at_ = found + end.size();
        return true;
    }

    /// Skips blanks, comments and declarations. False when one of them has no end.
    bool skipToTag() {
        while (true) {
            while (at_ < text_.size() && isBlank(text_[at_])) ++at_;
            // Comments are tested before declarations, since "<!--" begins with "<!" too and may
            // hold quotes or brackets that mean nothing.
            if (startsWith("<!--")) {
                if (!skipPast("-->")) return false;
            } else if (startsWith("<?")) {
                if (!skipPast("?>")) return false;
            } else if (startsWith("<!")) {
                if (!skipDeclaration()) return false;
            } else {
                return true;
            }
        }
    }

    /// A document type, which may hold quoted texts and, in brackets, declarations of its own.
    bool skipDeclaration() {
        for (bool inBrackets = false; at_ < text_.size();) {
            char c = text_[at_++];
            // In `<!DOCTYPE plist [<!ENTITY a "b">]>` the first '>' stands in brackets and does
            // not end the declaration; the last one does. Quoted texts are skipped whole, so a '>'
            // or a bracket in them does not count.
            if (c == '[' || c == ']') inBrackets = c == '[';
            if ((c == '"' || c == '\'') && !skipPast(std::string_view(&c, 1))) return false;
            if (c == '>' && !inBrackets) return true;
        }
        return false;
    }

    bool nextTag(Tag& tag) {
        if (!skipToTag() || at_ >= text_.size() || text_[at_] != '<') return false;
        ++at_;
        tag.closing = at_ < text_.size() && text_[at_] == '/';
        if (tag.closing) ++at_;

        size_t start = at_;
        while (at_ < text_.size() && text_[at_] != '>' && text_[at_] != '/' && !isBlank(text_[at_])) ++at_;
        tag.name = text_.substr(start, at_ - start);
        // Attributes are passed over without being kept. Their quoted values are skipped whole, so
        // that a '>' inside one does not end the tag.
        while (at_ < text_.size() && text_[at_] != '>') {
            char c = text_[at_++];
            if ((c == '"' || c == '\'') && !skipPast(std::string_view(&c, 1))) return false;
        }
        if (at_ >= text_.size()) return false;
        // The position is at the '>', so the character before it decides: `<dict/>` and `<dict />`
        // are both empty.
        tag.empty = text_[at_ - 1] == '/' && !tag.closing;
        ++at_;
        return true;
    }

    bool readValue(const Tag& tag, Value& value) {
        if (tag.closing) return false;
        // An empty tag has no closing tag to wait for. The comma expression stores the empty
        // container and answers true.
        if (tag.name == "dict") return tag.empty ? (value = Value::map(), true) : readMap(value);
        if (tag.name == "array") return tag.empty ? (value = Value::list(), true) : readList(value);

        std::string_view text;
        // An empty element such as `<string/>` or `<true/>` has no content to read and leaves
        // `text` empty.
        if (!tag.empty && !readText(tag.name, text)) return false;
        // Dates and data stay as the text that the document holds; nothing is decoded here.
        if (tag.name == "string" || tag.name == "date" || tag.name == "data")
            value = text;
        else if (tag.name == "integer")
            value = Value::wholeNumber(text);
        else if (tag.name == "real")
            value = Value::realNumber(text);
        else if (tag.name == "true" || tag.name == "false")
            value = tag.name == "true";
        else
            return false;
        return true;
    }

    bool readMap(Value& value) {
        // Maps and lists count towards the same depth. The test also keeps the index below in
        // range: the highest is 199.
        if (depth_ == deepest) return false;
        // Remembers how many entries the last map at this depth had. After a record with 12 keys
        // the next one reserves 12 places at once. The reference points into a fixed array, so
        // reading inner maps does not move it.
        size_t& usualSize = usualSizes_[depth_];
        ++depth_;
        std::vector<Value::Entry> entries;
        entries.reserve(usualSize);
        Tag tag;
        while (nextTag(tag) && tag.isOpening("key")) {
            std::string_view key;
            if (!tag.empty && !readText("key", key)) return false;
            // The key is copied before the value is read, because both may use `unescaped_`. The
            // value is then read straight into the new entry, whose place holds, since inner maps
            // fill vectors of their own.
            entries.push_back({std::string(key), Value()});
            if (!nextTag(tag) || !readValue(tag, entries.back().value)) return false;
        }
        // A value without a key, or the closing tag of another element, also ends the loop and
        // makes the document malformed.
        if (!tag.isClosing("dict")) return false;
        // A failure leaves the depth raised, which does not matter because it ends the whole read.
        --depth_;
        usualSize = entries.size();
        value = Value::mapOf(std::move(entries));
        return true;
    }

    bool readList(Value& value) {
        if (depth_ == deepest) return false;
        ++depth_;
        std::vector<Value> items;
        Tag tag;
        while (nextTag(tag) && !tag.closing)
            if (!readValue(tag, items.emplace_back())) return false;
        if (!tag.isClosing("array")) return false;
        --depth_;
        value = Value::listOf(std::move(items));
        return true;
    }

    /// The text up to the closing tag. It is good until the next text is read.
    bool readText(std::string_view element, std::string_view& text) {
        size_t end = text_.find('<', at_);
        if (end == text_.npos) return false;
        text = text_.substr(at_, end - at_);
        at_ = end;
        // The common case needs no copy: without entities, carriage returns, comments or CDATA,
        // the text is a view into the document.
        if (startsWith("</") && text.find('&') == text.npos && text.find('\r') == text.npos) return closeText(element);

        // Otherwise the text is put together piece by piece: `a&amp;<![CDATA[<b>]]>c` adds "a&",
        // then "<b>", then "c", which makes "a&<b>c".
        unescaped_.clear();
        while (true) {
            if (!unescape(text)) return false;
            if (startsWith("</")) break;
            size_t start = at_;
            if (startsWith("<![CDATA[")) {
                if (!skipPast("]]>")) return false;
                // The opening mark has 9 characters and the closing one 3. For `<![CDATA[a&b]]>`,
                // 15 long, that leaves the 3 characters "a&b", taken as they are without resolving
                // entities.
                unescaped_ += text_.substr(start + 9, at_ - start - 12);
            } else if (!startsWith("<!--") || !skipPast("-->")) {
                // Only CDATA and comments may interrupt a text; another element inside it is
                // malformed.
                return false;
            }
            end = text_.find('<', at_);
            if (end == text_.npos) return false;
            text = text_.substr(at_, end - at_);
            at_ = end;
        }
        text = unescaped_;
        return closeText(element);
    }

    bool closeText(std::string_view element) {
        Tag tag;
        // The names must match, so `<string>a</key>` is refused.
        return nextTag(tag) && tag.isClosing(element);
    }

    /// Appends a text with its entities resolved and its line ends made one character.
    bool unescape(std::string_view text) {
        while (true) {
            size_t special = text.find_first_of("&\r");
            unescaped_ += text.substr(0, special);
            if (special == text.npos) return true;
            text.remove_prefix(special);
            if (text[0] == '\r') {
                unescaped_ += '\n';
                // A pair counts as one line end: "a\r\nb\rc" becomes "a\nb\nc".
                text.remove_prefix(text.starts_with("\r\n") ? 2 : 1);
                continue;
            }
            size_t end = text.find(';');
            // For "&lt;" the semicolon is at 3, so the name is the 2 characters "lt". An ampersand
            // without a semicolon after it is malformed.
            if (end == text.npos || !appendEntity(text.substr(1, end - 1))) return false;
            text.remove_prefix(end + 1);
        }
    }

    bool appendEntity(std::string_view name) {
        constexpr std::pair<std::string_view, char> entities[] = {
            {"amp", '&'}, {"lt", '<'}, {"gt", '>'}, {"quot", '"'}, {"apos", '\''}};
        for (auto [known, character] : entities)
            if (name == known) {
                unescaped_ += character;
                return true;
            }
        if (!name.starts_with('#')) return false;
        // Both "#x41" and "#65" give 65, the letter A.
        bool hexadecimal = name.starts_with("#x");
        name.remove_prefix(hexadecimal ? 2 : 1);
        uint32_t character = 0;
        auto result = std::from_chars(name.data(), name.data() + name.size(), character, hexadecimal ? 16 : 10);
        // All of the digits must be used up: "#12z" is refused, and so are "#" alone and a number
        // beyond 32 bits.
        if (result.ec != std::errc() || result.ptr != name.data() + name.size()) return false;
        Utf::append(unescaped_, character);
        return true;
    }

    static bool isBlank(char c) { return c == ' ' || c == '\n' || c == '\t' || c == '\r'; }

    // Bounds the recursion of `readValue` as well as the size of `usualSizes_`.
    static constexpr size_t deepest = 200;

    std::string_view text_;
    size_t at_ = 0;
    // Serves one text after another, so that its memory is reused.
    std::string unescaped_;
    size_t depth_ = 0;
    std::array<size_t, deepest> usualSizes_{};  // the records of a table are alike
};

// Quotes stay as they are, because these texts stand between tags and not in attributes. A
// carriage return must become a reference: written raw, it would be read back as a line feed.
void appendEscaped(std::string& out, std::string_view text) {
    for (char c : text) {
        switch (c) {
            case '&':
                out += "&amp;";
                break;
            case '<':
                out += "&lt;";
                break;
            case '>':
                out += "&gt;";
                break;
            case '\r':
                out += "&#13;";
                break;
            default:
                out += c;
        }
    }
}

void appendElement(std::string& out, std::string_view name, std::string_view text) {
    out += formatted("<%s>", name);
    appendEscaped(out, text);
    out += formatted("</%s>\n", name);
}

void appendValue(std::string& out, const Value& value);

void appendEntry(std::string& out, std::string_view key, const Value& value) {
    // An entry without a value is left out together with its key, whereas in a list such an item
    // is written as a string element.
    if (value.isNone()) return;
    appendElement(out, "key", key);
    appendValue(out, value);
}

void appendValue(std::string& out, const Value& value) {
    switch (value.kind()) {
        case Value::Kind::Bool:
            out += value.toBool() ? "<true/>\n" : "<false/>\n";
            break;
        case Value::Kind::Byte:
        case Value::Kind::Int:
        case Value::Kind::Int64:
        case Value::Kind::UInt64:
            appendElement(out, "integer", value.toText());
            break;
        case Value::Kind::Float:
        case Value::Kind::Double:
            appendElement(out, "real", value.toText());
            break;
        // A property list knows no empty value, but the items after one keep their places.
        case Value::Kind::None:
        case Value::Kind::Text:
            appendElement(out, "string", value.text());
            break;
        case Value::Kind::List:
            out += "<array>\n";
            for (const Value& item : value.items()) appendValue(out, item);
            out += "</array>\n";
            break;
        case Value::Kind::Map:
        case Value::Kind::IntMap:
            out += "<dict>\n";
            for (const auto& [key, entry] : value.entries()) appendEntry(out, key, entry);
            // Number keys are written as text, so 7 becomes `<key>7</key>` and is read back as a
            // text key.
            for (const auto& [key, entry] : value.intEntries()) appendEntry(out, std::to_string(key), entry);
            out += "</dict>\n";
            break;
    }
}

}  // namespace

Value readPropertyList(std::string_view document, std::string_view source) {
    PropertyListReader reader(document);
    Value root;
    if (reader.read(root)) return root;
    logLine("%s: malformed property list at byte %d", source, reader.position());
    // What was read before the error is dropped, so the caller gets either the whole tree or an
    // empty value.
    return {};
}

std::string writePropertyList(const Value& value) {
    std::string out = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n";
    appendValue(out, value);
    return out += "</plist>\n";
}
