/*
 * Holds a value of one of several kinds: numbers sit in the object itself, while texts, lists and
 * maps lie in counted data that copies share. Readers check the kind, go through stored() and give
 * an empty result where nothing fits, so lookups can be chained. Writers go through own(), which
 * first makes a private copy of shared data. Changes along a path descend with ownChild(), or
 * build the missing part and put() it in. Map entries stay sorted by key, and the hash index on
 * top must be dropped with changed() when their positions move.
 */
#include "engine/data/Value.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/RealNumbers.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <memory>
#include <optional>

// Lists and map entries hold Values directly, so a larger Value would cost memory for each item.
static_assert(sizeof(Value) <= 16);

// Values that were copied from each other share their text, list or map until one of them changes it. They may lie on
// different threads.
struct Value::Shared {
    std::atomic<uint32_t> owners = 1;

    Shared() = default;
    // A copy of the data is a new object with one owner, whatever the count of the original.
    Shared(const Shared&) {}
    Shared& operator=(const Shared&) = delete;
};

struct Value::TextData : Shared {
    explicit TextData(std::string_view text) : text(text) {}

    std::string text;
};

struct Value::ListData : Shared {
    std::vector<Value> items;
};

/// Where a key stands among sorted entries, or belongs.
template <class Entries, class Key>
static size_t placeOf(const Entries& entries, const Key& key) {
    // This is the first entry whose key is not less. Among the keys 2, 5 and 9, key 5 gives 1, key
    // 6 gives 2 and key 10 gives 3, which is the size, so ask holds() before reading there.
    auto at = std::ranges::lower_bound(entries, key, {}, &Entries::value_type::key);
    return static_cast<size_t>(at - entries.begin());
}

template <class Entries, class Key>
static bool holds(const Entries& entries, size_t place, const Key& key) {
    return place < entries.size() && entries[place].key == key;
}

struct Value::IntMapData : Shared {
    std::vector<IntEntry> entries;

    const Value* find(int key) const {
        size_t at = placeOf(entries, key);
        return holds(entries, at, key) ? &entries[at].value : nullptr;
    }
};

struct Value::MapData : Shared {
    MapData() = default;
    // The index is not copied: each map deletes its own, and own() makes this copy for a change
    // that may outdate it anyway.
    MapData(const MapData& other) : Shared(other), entries(other.entries) {}
    ~MapData() { delete index.load(); }

    std::vector<Entry> entries;

    const Value* find(std::string_view key) const;
    void put(std::string_view key, Value value);
    void changed() {
        // Slots name entries by position, so an insertion or removal makes them stale. Deleting
        // the index needs a map that nobody else is searching, which callers get from own().
        delete index.exchange(nullptr);
        searches = 0;
    }

private:
    // The sorted entries are the truth. A map that is searched often and not changed meanwhile gets an index by hash
    // on top; whoever searches may build it, on any thread.
    struct Index {
        struct Slot {
            uint32_t hash = 0;
            uint32_t entry = none;
        };
        static constexpr uint32_t none = ~0u;
        std::vector<Slot> slots;
    };
    const Index* buildIndex() const;

    // Mutable, because find() fills both on a constant map that several values may share.
    mutable std::atomic<Index*> index = nullptr;
    mutable std::atomic<uint32_t> searches = 0;
};

namespace {

// Constant initialisation makes it ready before static objects of other files are built, even if
// these already look something up.
constinit const Value emptyValue;

uint32_t hashOf(std::string_view key) { return static_cast<uint32_t>(std::hash<std::string_view>()(key)); }

/// What may stand before a number.
std::string_view withoutStart(std::string_view text) {
    // A text of nothing but white space gives npos, which min() turns into the size, so the result
    // is empty.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    // std::from_chars does not accept a plus sign.
    if (text.starts_with('+')) text.remove_prefix(1);
    return text;
}

template <class Whole>
std::from_chars_result read(std::string_view text, Whole& number) {
    return std::from_chars(text.data(), text.data() + text.size(), number);
}

int64_t readInt64(std::string_view text) {
    text = withoutStart(text);
    int64_t number = 0;
    // Reading stops at the first character that does not fit, so "12px" gives 12. Without digits
    // at the start the number stays 0.
    if (read(text, number).ec != std::errc::result_out_of_range) return number;
    // Out of range means that digits were read, so text[0] exists.
    return text[0] == '-' ? std::numeric_limits<int64_t>::min() : std::numeric_limits<int64_t>::max();
}

double readDouble(std::string_view text) {
    text = withoutStart(text);
    // Words like "infinite" are no numbers.
    size_t first = text.starts_with('-') ? 1 : 0;
    if (first >= text.size() || !(text[first] == '.' || (text[first] >= '0' && text[first] <= '9'))) return 0;
    double number = 0;
    if (readReal(text, number).ec != std::errc::result_out_of_range) return number;
    constexpr double largest = std::numeric_limits<double>::max();
    // Too large and too small are reported alike, and strtod tells them apart: 1e999 comes back
    // infinite and is clamped to the largest double, while 1e-999 comes back as zero or next to
    // it. The copy supplies the closing zero byte that strtod needs.
    return std::clamp(std::strtod(std::string(text).c_str(), nullptr), -largest, largest);
}

template <class Whole>
Whole nearest(double number) {
    using Limits = std::numeric_limits<Whole>;
    if (std::isnan(number)) return 0;
    if (number <= static_cast<double>(Limits::min())) return Limits::min();
    // As a double, the largest int64_t rounds up to 2^63, which the cast below could not take, so
    // the equal case must end here too.
    if (number >= static_cast<double>(Limits::max())) return Limits::max();
    // The cast cuts the fraction off: 2.9 gives 2 and -2.9 gives -2.
    return static_cast<Whole>(number);
}

}  // namespace

const Value* Value::MapData::find(std::string_view key) const {
    // Acquire pairs with the exchange in buildIndex(), so slots filled by another thread are
    // completely visible here.
    const Index* ready = index.load(std::memory_order_acquire);
    if (!ready) ready = buildIndex();
    if (!ready) {
        size_t at = placeOf(entries, key);
        return holds(entries, at, key) ? &entries[at].value : nullptr;
    }
    uint32_t hash = hashOf(key);
    size_t last = ready->slots.size() - 1;
    // Starts at the slot of the hash and wraps round at the end. At least half of the slots are
    // empty, so the loop ends, and reaching an empty one proves that the key is missing.
    for (size_t i = hash & last;; i = (i + 1) & last) {
        const Index::Slot& slot = ready->slots[i];
        if (slot.entry == Index::none) return nullptr;
        if (slot.hash == hash && entries[slot.entry].key == key) return &entries[slot.entry].value;
    }
}

const Value::MapData::Index* Value::MapData::buildIndex() const {
    constexpr size_t fewEntries = 8;
    if (entries.size() <= fewEntries) return nullptr;
    // Lost counts of other threads don't matter.
    uint32_t count = searches.load(std::memory_order_relaxed) + 1;
    searches.store(count, std::memory_order_relaxed);
    // Building visits all entries, so it waits until searches have added up: with 100 entries the
    // first 24 use binary search and the 25th builds the index.
    if (count < entries.size() / 4) return nullptr;

    auto built = std::make_unique<Index>();
    // A power of two lets `& last` stand in for a remainder, and doubling keeps the probes short.
    // 9 entries get 32 slots.
    built->slots.resize(std::bit_ceil(entries.size() * 2));
    size_t last = built->slots.size() - 1;
    for (uint32_t entry = 0; entry < entries.size(); ++entry) {
        uint32_t hash = hashOf(entries[entry].key);
        size_t i = hash & last;
        while (built->slots[i].entry != Index::none) i = (i + 1) & last;
        built->slots[i] = {hash, entry};
    }
    Index* expected = nullptr;
    // If another thread was faster, expected now holds its index, which is used instead, and the
    // one built here is deleted.
    return index.compare_exchange_strong(expected, built.get()) ? built.release() : expected;
}

void Value::MapData::put(std::string_view key, Value value) {
    // Tables are mostly written in order.
    size_t at = entries.empty() || entries.back().key < key ? entries.size() : placeOf(entries, key);
    if (holds(entries, at, key)) {
        // No position moves when only the value is replaced, so the index stays valid.
        entries[at].value = std::move(value);
        return;
    }
    changed();
    entries.insert(entries.begin() + static_cast<ptrdiff_t>(at), Entry{std::string(key), std::move(value)});
}

Value::Value(bool value) : kind_(Kind::Bool), content_{.integer = value} {}
Value::Value(uint8_t value) : kind_(Kind::Byte), content_{.integer = value} {}
Value::Value(int32_t value) : kind_(Kind::Int), content_{.integer = value} {}
// 3000000000 does not fit into Int and becomes Int64 instead of turning negative.
Value::Value(uint32_t value)
    : kind_(value <= std::numeric_limits<int32_t>::max() ? Kind::Int : Kind::Int64), content_{.integer = value} {}
Value::Value(int64_t value) : kind_(Kind::Int64), content_{.integer = value} {}
Value::Value(uint64_t value) : kind_(Kind::UInt64), content_{.natural = value} {}
Value::Value(float value) : kind_(Kind::Float), content_{.real32 = value} {}
Value::Value(double value) : kind_(Kind::Double), content_{.real64 = value} {}
// A null pointer gives an empty value of kind Text, not None.
Value::Value(const char* text) : Value(std::string_view(text ? text : "")) {}
Value::Value(std::string_view text) : Value(Kind::Text, new TextData(text)) {}

Value Value::list(std::initializer_list<Value> items) { return listOf(items); }

Value Value::map(std::initializer_list<std::pair<std::string_view, Value>> entries) {
    Value map(Kind::Map, new MapData());
    for (const auto& [key, value] : entries) map.set(key, value);
    return map;
}

Value Value::intMap(std::initializer_list<std::pair<int, Value>> entries) {
    Value map(Kind::IntMap, new IntMapData());
    for (const auto& [key, value] : entries) map.set(key, value);
    return map;
}

Value Value::listOf(std::vector<Value> items) {
    auto data = std::make_unique<ListData>();
    data->items = std::move(items);
    return Value(Kind::List, data.release());
}

Value Value::mapOf(std::vector<Entry> entries) {
    auto inOrder = [](const Entry& a, const Entry& b) { return a.key >= b.key; };
    // Finds the first neighbours that are equal or out of order. Without such a pair the entries
    // are already sorted and unique, and the sort is skipped.
    if (std::ranges::adjacent_find(entries, inOrder) != entries.end()) {
        // Stable, so the last given of equal keys stays last: b=1, a=2, b=3 becomes a=2, b=1, b=3.
        // Walking backwards, unique() then gathers b=3 and a=2 at the end, and the erase removes
        // what is left in front.
        std::ranges::stable_sort(entries, {}, &Entry::key);
        // Only the last one of equal keys stays.
        auto kept = std::unique(entries.rbegin(), entries.rend(), [](auto& a, auto& b) { return a.key == b.key; });
        entries.erase(entries.begin(), kept.base());
    }
    auto data = std::make_unique<MapData>();
    data->entries = std::move(entries);
    return Value(Kind::Map, data.release());
}

Value Value::wholeNumber(std::string_view text) {
    text = withoutStart(text);
    int64_t number = 0;
    if (read(text, number).ec == std::errc::result_out_of_range) {
        // 9223372036854775808 fits only here and becomes UInt64. A minus sign is refused for an
        // unsigned type, so numbers that are too negative go on to be clamped.
        if (uint64_t natural = 0; read(text, natural).ec == std::errc()) return natural;
        number = readInt64(text);
    }
    // Takes the narrower kind if nothing is lost: 5 becomes Int, while 3000000000 wraps to
    // -1294967296, differs from the number and becomes Int64.
    auto small = static_cast<int32_t>(number);
    return small == number ? Value(small) : Value(number);
}

Value Value::realNumber(std::string_view text) { return readDouble(text); }

// Relaxed is enough, since the caller already has an owner that keeps the data alive.
void Value::retain() const { content_.shared->owners.fetch_add(1, std::memory_order_relaxed); }

void Value::release() {
    Shared* shared = content_.shared;
    // The release half publishes what this owner did; the acquire half lets the last owner see the
    // work of the others before it deletes the data.
    if (shared->owners.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    // Shared has no virtual destructor, so the data must be deleted as the type it was made with.
    // A new stored kind needs its own case, or it would be deleted as an IntMapData.
    switch (kind_) {
        case Kind::Text:
            delete static_cast<TextData*>(shared);
            break;
        case Kind::List:
            delete static_cast<ListData*>(shared);
            break;
        case Kind::Map:
            delete static_cast<MapData*>(shared);
            break;
        default:
            delete static_cast<IntMapData*>(shared);
            break;
    }
}

template <class Data>
const Data& Value::stored() const {
    // The cast is unchecked, so kind_ must match Data before the call.
    return static_cast<const Data&>(*content_.shared);
}

/// The data for writing: nobody else sees it from now on.
template <class Data>
Data& Value::own() {
    // Copies one level only: the items of a copied list go on sharing their own data. References
    // taken before may afterwards lead into data that this value no longer holds.
    if (content_.shared->owners.load(std::memory_order_acquire) != 1) *this = Value(kind_, new Data(stored<Data>()));
    return static_cast<Data&>(*content_.shared);
}

bool Value::toBool() const {
    switch (kind_) {
        case Kind::None:
            return false;
        case Kind::Float:
        case Kind::Double:
            return toDouble() != 0;
        case Kind::Text:
            // "0.5" and "true" are true; "0", "false" and "" are not.
            return readDouble(text()) != 0 || text() == "true";
        default:
            return !isStored() && content_.integer != 0;
    }
}

int32_t Value::toInt() const {
    using Limits = std::numeric_limits<int32_t>;
    return static_cast<int32_t>(std::clamp<int64_t>(toInt64(), Limits::min(), Limits::max()));
}

int64_t Value::toInt64() const {
    switch (kind_) {
        case Kind::None:
            return 0;
        case Kind::UInt64:
            return static_cast<int64_t>(std::min<uint64_t>(content_.natural, std::numeric_limits<int64_t>::max()));
        case Kind::Float:
        case Kind::Double:
            return nearest<int64_t>(toDouble());
        case Kind::Text:
            return readInt64(text());
        default:
            return isStored() ? 0 : content_.integer;
    }
}

float Value::toFloat() const {
    if (kind_ == Kind::Float) return content_.real32;
    double number = toDouble();
    constexpr double largest = std::numeric_limits<float>::max();
    // Casting a finite double beyond the float range is undefined, so 1e300 becomes the largest
    // float. Infinity and NaN pass as they are.
    return static_cast<float>(std::isfinite(number) ? std::clamp(number, -largest, largest) : number);
}

double Value::toDouble() const {
    switch (kind_) {
        case Kind::None:
            return 0;
        case Kind::UInt64:
            return static_cast<double>(content_.natural);
        case Kind::Float:
            return content_.real32;
        case Kind::Double:
            return content_.real64;
        case Kind::Text:
            return readDouble(text());
        default:
            return isStored() ? 0 : static_cast<double>(content_.integer);
    }
}

std::string Value::toText() const {
    switch (kind_) {
        case Kind::None:
            return "";
        case Kind::Bool:
            return content_.integer ? "true" : "false";
        case Kind::UInt64:
            return std::to_string(content_.natural);
        case Kind::Float:
            return decimalText(content_.real32);
        case Kind::Double:
            return decimalText(content_.real64);
        case Kind::Text:
            return text();
        default:
            return isStored() ? "" : std::to_string(content_.integer);
    }
}

const std::string& Value::text() const {
    static const auto& none = *new std::string();
    return kind_ == Kind::Text ? stored<TextData>().text : none;
}

const Value& Value::operator[](std::string_view key) const {
    const Value* found = find(key);
    // A missing key gives the common empty value, so value["a"]["b"] needs no check in between.
    return found ? *found : emptyValue;
}

const Value& Value::operator[](int index) const {
    if (isList()) {
        const auto& items = stored<ListData>().items;
        return index >= 0 && static_cast<size_t>(index) < items.size() ? items[static_cast<size_t>(index)] : emptyValue;
    }
    const Value* found = kind_ == Kind::IntMap ? stored<IntMapData>().find(index) : nullptr;
    return found ? *found : emptyValue;
}

const Value* Value::find(std::string_view key) const { return isMap() ? stored<MapData>().find(key) : nullptr; }

int Value::size() const {
    switch (kind_) {
        case Kind::List:
            return static_cast<int>(stored<ListData>().items.size());
        case Kind::Map:
            return static_cast<int>(stored<MapData>().entries.size());
        case Kind::IntMap:
            return static_cast<int>(stored<IntMapData>().entries.size());
        default:
            return 0;
    }
}

const std::vector<Value>& Value::items() const {
    static const auto& none = *new std::vector<Value>();
    return isList() ? stored<ListData>().items : none;
}

const std::vector<Value::Entry>& Value::entries() const {
    static const auto& none = *new std::vector<Entry>();
    return isMap() ? stored<MapData>().entries : none;
}

const std::vector<Value::IntEntry>& Value::intEntries() const {
    static const auto& none = *new std::vector<IntEntry>();
    return kind_ == Kind::IntMap ? stored<IntMapData>().entries : none;
}

/// The child there for writing, or none.
Value* Value::ownChild(const Step& step) {
    const Value* child = nullptr;
    if (auto* key = std::get_if<std::string_view>(&step)) {
        // The data is made private before the search, so the pointer leads to a child that may be
        // written. A pointer found earlier could lead into data that copies still share.
        if (isMap()) child = own<MapData>().find(*key);
    } else {
        int index = std::get<int>(step);
        if (kind_ == Kind::IntMap) child = own<IntMapData>().find(index);
        if (isList() && index >= 0 && index < size()) child = &own<ListData>().items[static_cast<size_t>(index)];
    }
    return const_cast<Value*>(child);
}

void Value::put(const Step& step, Value value) {
    if (auto* key = std::get_if<std::string_view>(&step)) {
        // Any other kind, a list or an IntMap included, is replaced below by a map with this one
        // entry.
        if (isMap()) return own<MapData>().put(*key, std::move(value));
        // The key may be a part of the text that stood here, so that has to outlive it.
        Value map(Kind::Map, new MapData());
        map.own<MapData>().put(*key, std::move(value));
        *this = std::move(map);
        return;
    }

    int index = std::get<int>(step);
    if (kind_ == Kind::IntMap) {
        auto& entries = own<IntMapData>().entries;
        size_t at = placeOf(entries, index);
        if (holds(entries, at, index))
            entries[at].value = std::move(value);
        else
            entries.insert(entries.begin() + static_cast<ptrdiff_t>(at), IntEntry{index, std::move(value)});
        return;
    }
    if (!expect(index >= 0, "a list has no items before the first")) return;
    // What stood here, even a map with text keys, gives way to an empty list.
    if (!isList()) *this = list();
    auto& items = own<ListData>().items;
    // Gaps are filled with empty values: index 5 on a list of two gives six items, of which 2 to 4
    // are empty.
    if (static_cast<size_t>(index) >= items.size()) items.resize(static_cast<size_t>(index) + 1);
    items[static_cast<size_t>(index)] = std::move(value);
}

/// Changes the value at the end of a path. What is missing on the way is built first and then put in as a whole,
/// because the keys of the path may belong to this very value.
template <class Change>
void Value::changeAt(const StepArgument* step, const StepArgument* end, const Change& change) {
    // An empty path changes this value itself.
    if (step == end) return change(*this);
    if (Value* child = ownChild(*step)) return child->changeAt(step + 1, end, change);
    // Setting the path "a", "b" to 1 on an empty value first makes a map with b=1 out of this one,
    // and then puts it under "a".
    Value made;
    made.changeAt(step + 1, end, change);
    put(*step, std::move(made));
}

void Value::set(Path path, Value value) {
    // The value can be moved out because changeAt() runs the change only once.
    changeAt(path.begin(), path.end(), [&](Value& target) { target = std::move(value); });
}

void Value::set(std::string_view key, Value value) { put(Step(key), std::move(value)); }
void Value::set(int index, Value value) { put(Step(index), std::move(value)); }

void Value::add(Value item) {
    if (!isList()) *this = list();
    own<ListData>().items.push_back(std::move(item));
}

void Value::add(Path path, Value item) {
    changeAt(path.begin(), path.end(), [&](Value& target) { target.add(std::move(item)); });
}

void Value::erase(std::string_view key) {
    // Asked first, so a missing key does not cause a copy of shared data.
    if (!find(key)) return;
    auto& data = own<MapData>();
    data.changed();
    data.entries.erase(data.entries.begin() + static_cast<ptrdiff_t>(placeOf(data.entries, key)));
}

void Value::erase(int index) {
    if (kind_ == Kind::IntMap && stored<IntMapData>().find(index)) {
        auto& entries = own<IntMapData>().entries;
        entries.erase(entries.begin() + static_cast<ptrdiff_t>(placeOf(entries, index)));
    }
    if (isList() && index >= 0 && index < size()) {
        auto& items = own<ListData>().items;
        // Later items move down by one, unlike in an IntMap, where the other keys stay as they
        // are.
        items.erase(items.begin() + index);
    }
}

void Value::changeTexts(const std::function<std::string(const std::string& text, bool inList)>& function) {
    changeTexts(function, false);
}

void Value::changeTexts(const std::function<std::string(const std::string&, bool)>& function, bool inList) {
    // What has no text that changes stays shared with its copies.
    auto changed = [&](const Value& part, bool isItem) -> std::optional<Value> {
        if (part.kind_ != Kind::Text && part.empty()) return std::nullopt;
        Value copy = part;
        copy.changeTexts(function, isItem);
        // The part is still an owner beside its copy, so a changed text below must have moved the
        // copy to new data through own(). The same pointer means that nothing changed.
        if (copy.content_.shared == part.content_.shared) return std::nullopt;
        return copy;
    };
    // An equal result is not stored, since new data would look like a change to the levels above
    // and cost them their sharing.
    if (kind_ == Kind::Text)
        if (std::string other = function(text(), inList); other != text()) *this = Value(std::move(other));
    // items() is asked anew each round, because own() may just have given this value another
    // vector.
    for (size_t i = 0; i < items().size(); ++i)
        if (auto item = changed(items()[i], true)) own<ListData>().items[i] = std::move(*item);
    for (size_t i = 0; i < entries().size(); ++i)
        if (auto value = changed(entries()[i].value, false)) own<MapData>().entries[i].value = std::move(*value);
    for (size_t i = 0; i < intEntries().size(); ++i)
        if (auto value = changed(intEntries()[i].value, false)) own<IntMapData>().entries[i].value = std::move(*value);
}

bool Value::operator==(const Value& other) const {
    // The kind counts as well: an Int 5 and a Double 5 are not equal.
    if (kind_ != other.kind_) return false;
    auto equal = [](const auto& a, const auto& b) { return a.key == b.key && a.value == b.value; };
    switch (kind_) {
        case Kind::Float:
            return content_.real32 == other.content_.real32;
        case Kind::Double:
            return content_.real64 == other.content_.real64;
        case Kind::Text:
            return text() == other.text();
        case Kind::List:
            return items() == other.items();
        case Kind::Map:
            // Both sides are sorted by key, so comparing them entry by entry is enough, whatever
            // the order they were filled in.
            return std::ranges::equal(entries(), other.entries(), equal);
        case Kind::IntMap:
            return std::ranges::equal(intEntries(), other.intEntries(), equal);
        default:
            return content_.integer == other.content_.integer;
    }
}
