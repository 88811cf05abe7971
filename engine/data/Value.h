#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// A piece of data of any kind: what property lists, JSON replies and the game's tables are made of.
///
/// Reading never changes a value and never fails: a missing key or index gives an empty value, and numbers and
/// texts convert into each other. Copies are independent and cost next to nothing, whole tables included.
///
///     const Value& hero = heroes["ID_012"];
///     int rank = hero["Rank"].toInt();          // 0 when missing; 12 also when the file says "12"
///     table.set({"ID_012", "Name"}, "Arthur");  // one call from the top, at any depth
class Value {
public:
    enum class Kind : uint8_t { None, Bool, Byte, Int, Int64, UInt64, Float, Double, Text, List, Map, IntMap };

    /// One step into a value: a map's key or a list's index.
    using Step = std::variant<std::string_view, int>;
    struct StepArgument : Step {
        StepArgument(int index) : Step(index) {}
        StepArgument(std::string_view key) : Step(key) {}
        StepArgument(const std::string& key) : Step(std::string_view(key)) {}
        StepArgument(const char* key) : Step(std::string_view(key)) {}
    };
    using Path = std::initializer_list<StepArgument>;

    Value() = default;
    Value(bool value);
    Value(uint8_t value);
    Value(int32_t value);
    Value(uint32_t value);
    Value(int64_t value);
    Value(uint64_t value);
    Value(float value);
    Value(double value);
    Value(const char* text);
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(const void*) = delete;  // a pointer is no boolean

    static Value list(std::initializer_list<Value> items = {});
    static Value map(std::initializer_list<std::pair<std::string_view, Value>> entries = {});
    /// A map whose keys are whole numbers.
    static Value intMap(std::initializer_list<std::pair<int, Value>> entries = {});
    struct Entry;
    struct IntEntry;
    /// A large list or map in one go. Entries may come in any order; of equal keys the last one counts.
    static Value listOf(std::vector<Value> items);
    static Value mapOf(std::vector<Entry> entries);
    /// The number that a text begins with, or 0. A whole one gets the smallest kind from `Int` up that holds it.
    static Value wholeNumber(std::string_view text);
    static Value realNumber(std::string_view text);

    Value(const Value& other) : kind_(other.kind_), content_(other.content_) {
        if (isStored()) retain();
    }
    Value(Value&& other) noexcept : kind_(std::exchange(other.kind_, Kind::None)), content_(other.content_) {}
    Value& operator=(Value other) noexcept {
        std::swap(kind_, other.kind_);
        std::swap(content_, other.content_);
        return *this;
    }
    ~Value() {
        if (isStored()) release();
    }

    Kind kind() const { return kind_; }
    bool isNone() const { return kind_ == Kind::None; }
    bool isNumber() const { return kind_ >= Kind::Byte && kind_ <= Kind::Double; }
    bool isText() const { return kind_ == Kind::Text; }
    bool isList() const { return kind_ == Kind::List; }
    bool isMap() const { return kind_ == Kind::Map; }

    /// Conversions. What does not convert gives false, 0 or ""; numbers out of range give the nearest one. A text
    /// counts as the number that it begins with, and as true when that is not 0 or when it says "true".
    bool toBool() const;
    int32_t toInt() const;
    int64_t toInt64() const;
    float toFloat() const;
    double toDouble() const;
    std::string toText() const;
    /// The text itself, without a copy; "" for any other kind.
    const std::string& text() const;

    /// The value under a key or index; an empty value when there is none. The reference is good until this value
    /// changes.
    const Value& operator[](std::string_view key) const;
    const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Value& operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }
    const Value& operator[](int index) const;
    bool has(std::string_view key) const { return find(key) != nullptr; }
    /// None when there is no such key.
    const Value* find(std::string_view key) const;

    /// How many items or entries; 0 for anything that is neither list nor map.
    int size() const;
    bool empty() const { return size() == 0; }

    /// Walk a list in order. Anything else is an empty list.
    const std::vector<Value>& items() const;
    /// Walk a map, its keys sorted as text. Anything else is an empty map.
    const std::vector<Entry>& entries() const;
    const std::vector<IntEntry>& intEntries() const;

    /// Writing. What is not there yet, or is no container, is made on the way: a key makes a map, an index a list
    /// filled up with empty values. In a map with whole numbers as keys, an index is such a key. `set("a", x)` is
    /// `set({"a"}, x)`.
    void set(Path path, Value value);
    void set(std::string_view key, Value value);
    void set(int index, Value value);
    /// Appends to the list here or at the path.
    void add(Value item);
    void add(Path path, Value item);
    /// Removes an entry or item; nothing happens when it is missing.
    void erase(std::string_view key);
    void erase(int index);
    void clear() { *this = Value(); }

    /// Puts every text in here, at any depth, through a function that is also told whether the text stands in a list.
    void changeTexts(const std::function<std::string(const std::string& text, bool inList)>& function);

    /// Equal when kind and content are equal.
    bool operator==(const Value& other) const;

private:
    struct Shared;
    struct TextData;
    struct ListData;
    struct MapData;
    struct IntMapData;
    union Content {
        int64_t integer;
        uint64_t natural;
        float real32;
        double real64;
        Shared* shared;
    };

    Value(Kind kind, Shared* shared) : kind_(kind), content_{.shared = shared} {}
    bool isStored() const { return kind_ >= Kind::Text; }
    void retain() const;
    void release();

    template <class Data>
    const Data& stored() const;
    template <class Data>
    Data& own();
    Value* ownChild(const Step& step);
    void put(const Step& step, Value value);
    template <class Change>
    void changeAt(const StepArgument* step, const StepArgument* end, const Change& change);
    void changeTexts(const std::function<std::string(const std::string&, bool)>& function, bool inList);

    Kind kind_ = Kind::None;
    Content content_{.integer = 0};
};

struct Value::Entry {
    std::string key;
    Value value;
};

struct Value::IntEntry {
    int key;
    Value value;
};
