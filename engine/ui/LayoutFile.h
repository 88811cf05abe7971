#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// One word of a layout file: a number, a percentage or a text.
struct LayoutValue {
    std::string text;
    float number = 0;
    bool isNumber = false;
    bool isPercentage = false;

    Color4 color() const;
};

/// What a property gets to see when a node is made.
struct LayoutValues {
    const std::vector<LayoutValue>& list;
    Size around;  // what percentages refer to

    int count() const { return static_cast<int>(list.size()); }
    const std::string& text(int index = 0) const { return list[index].text; }
    float number(int index = 0) const { return list[index].number; }
    int whole(int index = 0) const { return static_cast<int>(number(index)); }
    Color4 color(int index = 0) const { return list[index].color(); }
    /// Two numbers or percentages.
    Vec2 place() const;
    Rect rect() const { return {number(0), number(1), number(2), number(3)}; }
};

/// A kind of node that layout files can hold.
struct LayoutKind {
    std::string_view word;
    unsigned bit;
    RefPtr<Node> (*make)();

    static const LayoutKind* find(std::string_view word);
    static const LayoutKind root;
};

/// Something that can be said of a node.
struct LayoutProperty {
    std::string_view word;
    unsigned kinds;  // the bits of those that have it
    /// One letter a value: n number, l length or percentage, c colour, t text. What follows a ? may be left out.
    std::string_view values;
    void (*apply)(Node& node, const LayoutValues& values);

    static const LayoutProperty* find(std::string_view word);
};

/// A layout file after reading: checked, and ready to make nodes from.
struct LayoutFile {
    struct Setting {
        const LayoutProperty* property;
        std::vector<LayoutValue> values;
    };
    struct Item {
        const LayoutKind* kind = nullptr;
        std::string name;
        std::vector<Setting> settings;  // in the order of the properties' table
        std::vector<Item> children;

        const Setting* setting(std::string_view word) const;
    };

    Item root;
    std::shared_ptr<Timeline::Data> timeline;

    /// None when there is a mistake; `problem` then says where and which.
    static std::shared_ptr<const LayoutFile> read(std::string_view text, std::string& problem);
};

/// Something of a node that a timeline can move.
struct TimelineProperty {
    std::string_view word;
    enum class Kind : uint8_t { Numbers, Color, Steps } kind;  // steps: changes only at its keys
    int count;                                                 // of numbers; a colour is three
    void (*set)(Node& node, const std::array<float, 3>& values);

    static const TimelineProperty* find(std::string_view word);
};

struct Timeline::Data {
    struct Key {
        float time = 0;
        std::array<float, 3> values{};
        std::optional<Ease> ease;  // on the way here; none is evenly
    };
    struct Track {
        std::string node;
        const TimelineProperty* property = nullptr;
        std::vector<Key> keys;
    };
    struct Part {
        std::string name;
        float length = 0;
        std::vector<Track> tracks;
    };
    std::vector<Part> parts;

    const Part* find(std::string_view name) const;
};
