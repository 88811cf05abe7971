/*
 * Tests what lies under a touch, and turns the last moves of a drag into a resting place for the
 * list.
 */
#include "Classes/common/drawing/Touching.h"

#include "engine/draw/RenderTarget.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

uint8_t getPixelColorAt(Node* node, Vec2 point) {
    // The node is drawn in its own space, moved so that the one pixel of the target is the one asked for.
    RefPtr<RenderTarget> pixel = RenderTarget::create(1, 1);
    // Rounding down picks the pixel that contains the point, for negative coordinates too.
    Transform toPixel{.tx = -std::floor(point.x), .ty = -std::floor(point.y)};
    pixel->begin(Color4(0, 0, 0, 0));
    pixel->add(node, toPixel * node->localTransform().inverse());
    pixel->end();
    return pixel->read().at(0, 0).a;
}

bool isTouchPoint(const Node* node, Vec2 point) { return node && node->boundingBox().contains(point); }

// Moves of 5, 8 and 12 give 25; a following 6 is slower and takes 6 off again. A pause or a turn
// starts from 0.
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

Glide glideAfter(const std::vector<int>& moves, int place, int cell, int end) {
    constexpr int strongFling = 100;
    int last = moves.empty() ? 0 : moves.back();
    int fling = ScrollPoint(moves);
    if (fling > strongFling) place += last < 0 ? fling : -fling;

    // The remainder keeps the sign of `place`, so this cuts towards 0; `cell` must not be 0. With
    // cells of 100 and an end of -500, -230 becomes -200, or -300 when the last move was positive.
    int beyondCell = place % cell;
    place -= beyondCell;
    bool wentTowardsEnd = last * end < 0;
    if (beyondCell != 0 && wentTowardsEnd) place += end < 0 ? -cell : cell;
    return {std::clamp(place, std::min(end, 0), std::max(end, 0)), std::abs(fling) < strongFling ? 2.0f : 1.0f};
}
