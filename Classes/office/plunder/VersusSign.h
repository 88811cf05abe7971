#pragma once

#include "engine/scene/Node.h"

/// The "VS" between the two sides of a plunder. It crashes in when it is drawn, with a flash over the whole office.
class VersusSign : public Node {
public:
    static constexpr std::string_view nodeName = "VersusSign";
    static void reveal(Node* parent);

    /// The battle begins: its letters fly apart, and the office turns white within a second.
    void burst();

private:
    void drawFire();
    void drawLightning();

    RefPtr<Node> fire_;
    RefPtr<Node> v_;
    RefPtr<Node> s_;
};
