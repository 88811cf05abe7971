/*
 * Reads which keys each table may hold and turns parsed tables into what the game loads. The
 * constructor builds a tree of shapes and fields from the list of keys; checked and packed then
 * walk a table's content along the shape of its file. checked gives a tree of values and moves
 * readable texts out into a list of keys and texts, while packed writes plain bytes in the order
 * of the fields. Both report a problem as a SourceError with the source and line that the item
 * came from.
 */
#include "resources/builder/TableKeys.h"

#include "engine/data/Bytes.h"
#include "engine/data/Format.h"
#include "resources/builder/Builder.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

using Kind = TableItem::Kind;

// What one line of the list says about a key. A field may have both a kind and a map; then the
// item itself decides which one applies.
struct TableKeys::Field {
    std::string key;
    bool optional = false;
    int lists = 0;        // lists around the value
    bool single = false;  // instead of a list of one
    std::string kind;     // "" for a map
    int bytes = 0;        // of "chars" and "zeros"
    std::shared_ptr<Shape> map;
};

struct TableKeys::Shape {
    std::vector<Field> fields;
};

TableKeys::TableKeys(const std::string& file) : file_(file) {
    std::vector<SourceLine> lines = readSourceLines(file);
    // Shapes may be used before they stand in the list, and hold themselves.
    for (const SourceLine& line : lines) shapes_.emplace_back(line.text, std::make_shared<Shape>());
    // Fills the shapes in place instead of replacing the pointers, because fields read earlier may
    // already point to them. That is how "@Reward" can hold a list of "@Reward".
    for (size_t i = 0; i < lines.size(); ++i) *shapes_[i].second = *readShape(lines[i].below);
}

TableKeys::~TableKeys() = default;

std::vector<std::string> TableKeys::files() const {
    std::vector<std::string> names;
    for (const auto& [name, shape] : shapes_)
        if (!name.starts_with('@')) names.push_back(name);
    return names;
}

// The file has to be in the list of keys, as the names from files() are.
const TableKeys::Shape& TableKeys::shapeOf(const std::string& file) const {
    return *std::ranges::find(shapes_, file, &std::pair<std::string, std::shared_ptr<Shape>>::first)->second;
}

std::shared_ptr<TableKeys::Shape> TableKeys::readShape(const std::vector<SourceLine>& lines) {
    auto shape = std::make_shared<Shape>();
    for (const SourceLine& line : lines) shape->fields.push_back(readField(line));
    return shape;
}

// "Pages [] text @Page" gives the key Pages, one list, the kind text and the map of "@Page". "Hp
// [int]" gives one list of the kind int, and "[[int]]" would give two.
TableKeys::Field TableKeys::readField(const SourceLine& line) {
    Field field;
    std::istringstream words(line.text);
    words >> field.key;
    if (field.key.ends_with('?')) {
        field.optional = true;
        field.key.pop_back();
    }
    for (std::string word; words >> word;) {
        if (word == "[]?") {
            field.single = true;
            word = "[]";
        }
        // What is left of "[]" is an empty word, which ends in the last branch and clears the
        // kind. So the brackets have to stand before the kind.
        while (word.starts_with('[') && word.ends_with(']')) {
            ++field.lists;
            word = word.substr(1, word.size() - 2);
        }
        if (word.starts_with('@')) {
            // The shape found may still be empty at this time; only its pointer is kept.
            auto shape = std::ranges::find(shapes_, word, &std::pair<std::string, std::shared_ptr<Shape>>::first);
            if (shape == shapes_.end()) throw SourceError(file_, line.number, "there is no " + word);
            field.map = shape->second;
        } else if (!word.empty() && std::ranges::all_of(word, [](char c) { return c >= '0' && c <= '9'; })) {
            field.bytes = std::stoi(word);
        } else {
            field.kind = word;
        }
    }
    constexpr std::string_view kinds[] = {"",     "int",   "real",  "bool",   "text",  "name",
                                          "byte", "int16", "int64", "double", "chars", "zeros"};
    if (std::ranges::count(kinds, field.kind) == 0)
        throw SourceError(file_, line.number, "there is no kind '" + field.kind + "'");
    // A key with neither a kind nor a shared shape is a map of the lines below it. With no lines
    // below, it allows no keys at all.
    if (field.kind.empty() && !field.map) field.map = readShape(line.below);
    return field;
}

/// Whether a key has the form of "ID_%03d", which any number of at least three digits fits.
static bool fits(std::string_view key, std::string_view form) {
    size_t percent = form.find('%');
    if (percent == form.npos) return key == form;
    // "ID_%03d" takes ID_007 and ID_1234 but not ID_07; a plain "%d" takes one digit or more.
    // Whatever a form has after its number isn't compared, so the number should end it.
    size_t digits = form[percent + 1] == '0' ? static_cast<size_t>(form[percent + 2] - '0') : 1;
    if (!key.starts_with(form.substr(0, percent))) return false;
    key.remove_prefix(percent);
    return key.size() >= digits && std::ranges::all_of(key, [](char c) { return c >= '0' && c <= '9'; });
}

class TableKeys::Checking {
public:
    // Sources and texts are kept as references and must outlive this object. The known texts and
    // used keys belong to it alone, so one object serves one file.
    Checking(const std::vector<std::string>& sources, std::string prefix, Texts& texts)
        : sources_(sources), path_(std::move(prefix)), texts_(texts) {}

    Value map(const Shape& shape, const TableItem& item) {
        if (item.kind != Kind::Map) fail(item, "keys and values are needed here");
        std::vector<Value::Entry> entries;
        for (const auto& [key, value] : item.entries) {
            // ID_512 fits both "ID_%03d" and "ID_5%02d", so the narrower form has to be listed
            // first.
            auto field = std::ranges::find_if(shape.fields, [&](const Field& f) { return fits(key, f.key); });
            if (field == shape.fields.end()) fail(value, "nobody reads '" + key + "' here");
            size_t outer = path_.size();
            // The path names the place of a text, such as HERO_INFO_heroID_ID_001_counts_Name. It
            // is one string for the whole walk and has to be cut back before the next key.
            path_ += '_' + key;
            entries.push_back({key, this->value(*field, field->lists, value)});
            path_.resize(outer);
        }
        // Needs its own pass, since the first one sees only keys that are there. A form counts as
        // present when at least one key fits it.
        for (const Field& field : shape.fields) {
            bool isThere =
                std::ranges::any_of(item.entries, [&](const auto& entry) { return fits(entry.first, field.key); });
            if (!isThere && !field.optional) fail(item, "'" + field.key + "' is missing");
        }
        return Value::mapOf(std::move(entries));
    }

private:
    [[noreturn]] void fail(const TableItem& item, const std::string& message) const {
        throw SourceError(sources_[static_cast<size_t>(item.file)], item.line, message);
    }

    Value value(const Field& field, int lists, const TableItem& item) {
        // Where "[]?" allows it, a lone map is given on as a map, not as a list of one.
        if (lists > 0 && !(field.single && item.kind == Kind::Map)) {
            // A block without lines can't tell what it is.
            bool isEmpty = item.kind == Kind::Map && item.entries.empty();
            if (item.kind != Kind::List && !isEmpty) fail(item, "'" + field.key + "' needs a list");
            std::vector<Value> items;
            // The place in the list doesn't become part of the path, so different texts in one
            // list are told apart only by the numbers that text() appends.
            for (const TableItem& part : item.items) items.push_back(value(field, lists - 1, part));
            return Value::listOf(std::move(items));
        }
        // Without a kind the item has to be a map, and map() refuses others. With "text @Page" a
        // map goes there and the rest is read as a text.
        if (field.map && (field.kind.empty() || item.kind == Kind::Map)) return map(*field.map, item);
        if (field.kind == "text") return text(field, item);
        if (field.kind == "name") {
            if (item.kind != Kind::Name) fail(item, "'" + field.key + "' needs a name: '...'");
            return item.text;
        }
        if (item.kind != Kind::Number || !std::isfinite(item.number)) fail(item, "'" + field.key + "' needs a number");
        if (field.kind == "real") return item.number;
        if (field.kind == "bool") return item.number != 0;
        // Rounds to the nearest whole number, so 2.7 becomes 3. The limit lies within what 32 bits
        // hold, so the cast below can't overflow.
        double whole = std::round(item.number);
        if (std::abs(whole) > 2'000'000'000) fail(item, "'" + field.key + "' is too large");
        return static_cast<int32_t>(whole);
    }

    /// The same text has the same key everywhere in a file.
    Value text(const Field& field, const TableItem& item) {
        if (item.kind != Kind::Text) fail(item, "'" + field.key + "' needs a text: \"...\"");
        // An empty text gets no key and isn't added to the texts.
        if (item.text.empty()) return "";
        auto known = keys_.find(item.text);
        if (known == keys_.end()) {
            std::string key = path_;
            // emplace tests a key and takes it in one step. If two different texts stand at the
            // path A_Name, the first gets A_Name and the second A_Name_2.
            for (int number = 2; !used_.emplace(key, 0).second; ++number) key = path_ + '_' + std::to_string(number);
            texts_.emplace_back(key, item.text);
            known = keys_.emplace(item.text, key).first;
        }
        return known->second;
    }

    const std::vector<std::string>& sources_;
    std::string path_;
    Texts& texts_;
    std::map<std::string, std::string> keys_;
    std::map<std::string, int> used_;
};

Value TableKeys::checked(const std::string& file, const TableItem& content, const std::vector<std::string>& sources,
                         Texts& texts) {
    // "HERO_INFO.DAT" starts its keys with "HERO_INFO".
    return Checking(sources, file.substr(0, file.find('.')), texts).map(shapeOf(file), content);
}

std::string TableKeys::packed(const std::string& file, const TableItem& content,
                              const std::vector<std::string>& sources) {
    ByteWriter writer;
    auto fail = [&](const TableItem& item, const std::string& message) {
        throw SourceError(sources[static_cast<size_t>(item.file)], item.line, message);
    };
    // Gets itself as an argument, since a lambda can't call itself by name. Keys are compared
    // exactly here, so forms with a number don't work in packed files.
    auto write = [&](auto& self, const Shape& shape, const TableItem& item) -> void {
        for (const auto& [key, value] : item.entries)
            if (std::ranges::find(shape.fields, key, &Field::key) == shape.fields.end())
                fail(value, "nobody reads '" + key + "' here");
        for (const Field& field : shape.fields) {
            const TableItem* value = item.find(field.key);
            // Comes first because the source needs no key for zeros.
            if (field.kind == "zeros") {
                for (int i = 0; i < field.bytes; ++i) writer.write<uint8_t>(0);
            } else if (!value && !field.optional) {
                fail(item, "'" + field.key + "' is missing");
            } else if (field.lists > 0) {
                // The maps of a list follow each other without a count, and a missing optional
                // list writes nothing.
                for (const TableItem& part : value ? value->items : std::vector<TableItem>())
                    self(self, *field.map, part);
            } else if (field.map) {
                // A missing optional map is written as an empty one, so its own fields must be
                // optional or zeros too.
                self(self, *field.map, value ? *value : TableItem());
            } else if (field.kind == "chars") {
                writer.text(value ? value->text : "", static_cast<size_t>(field.bytes));
            } else {
                // A missing optional number is written as 0, so that the fields after it keep
                // their places. The casts below cut off fractions, where checked() rounds: 2.7
                // becomes 2.
                double number = value ? value->number : 0;
                if (field.kind == "byte") writer.write(static_cast<uint8_t>(number));
                if (field.kind == "int16") writer.write(static_cast<int16_t>(number));
                if (field.kind == "int") writer.write(static_cast<int32_t>(number));
                if (field.kind == "int64") writer.write(static_cast<int64_t>(number));
                if (field.kind == "double") writer.write(number);
            }
        }
    };
    write(write, shapeOf(file), content);
    // The size is given because the bytes may contain zeros, which would otherwise end the string.
    return {reinterpret_cast<const char*>(writer.data().data()), writer.size()};
}
