#pragma once

#include "engine/base/Geometry.h"

#include <vector>

class Node;

/// Alpha of what a node shows at a point of its own space, 0 to 255, everything below it included. It draws the node
/// for that, so ask when a touch begins and not in every frame; `Sprite::alphaAt` does for a plain picture.
uint8_t getPixelColorAt(Node* node, Vec2 point);
/// Whether a point of the parent's space lies in the node's box; false without a node.
bool isTouchPoint(const Node* node, Vec2 point);
/// How hard a list was flung, from the distances of the last moves: growing moves in one direction add up.
int ScrollPoint(const std::vector<int>& moves);

struct Glide {
    int target;
    float seconds;
};
/// How a list that is let go at a place runs out, and comes to rest on a whole cell between 0 and its end. Moves to the
/// right or up are negative.
Glide glideAfter(const std::vector<int>& moves, int place, int cell, int end);
