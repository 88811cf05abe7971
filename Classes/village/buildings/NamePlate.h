#pragma once

#include <optional>

class Label;
class Node;
class Sprite;

/// The name above a building or the gate, with its level before it.
struct NamePlate {
    static constexpr int titleTag = 2117;

    struct Look {
        float y;  // of its middle, on the building
        float height = 30;
        float margin = 30;  // by which it is wider than its name
    };
    static NamePlate draw(Node* building, int objectId, std::optional<int> level, const Look& look);

    Sprite* title;
    Label* level;  // none without one
    float width;
};
