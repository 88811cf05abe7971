#include "Classes/common/drawing/Touching.h"

#include "engine/draw/RenderTarget.h"

#include <cmath>
#include <cstdlib>

uint8_t getPixelColorAt(Node* node, Vec2 point) {
    // The node is drawn in its own space, moved so that the one pixel of the target is the one asked for.
    RefPtr<RenderTarget> pixel = RenderTarget::create(1, 1);
    Transform toPixel{.tx = -std::floor(point.x), .ty = -std::floor(point.y)};
    pixel->begin(Color4(0, 0, 0, 0));
    pixel->add(node, toPixel * node->localTransform().inverse());
    pixel->end();
    return pixel->read().at(0, 0).a;
}

bool isTouchPoint(const Node* node, Vec2 point) { return node && node->boundingBox().contains(point); }

int ScrollPoint(const std::vector<int>& moves) {
    int strength = 0;
    int last = 0;  // the last move that was one
    for (int move : moves) {
        if (move == 0) {
            strength = 0;
            continue;
        }
        if ((move < 0) != (last < 0) || last == 0) strength = last = 0;
        strength += std::abs(move) > std::abs(last) ? std::abs(move) : -std::abs(move);
        last = move;
    }
    return strength;
}
