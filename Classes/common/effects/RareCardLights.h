#pragma once

#include "engine/base/Geometry.h"

class Node;
class Sprite;

/// What glows behind a rare card, in the colour of its grade. The pictures are those of "gacha_imgs.plist", and fit a
/// card of 140 by 197 points.
struct RareCardLights {
    static constexpr int firstGrade = 3;
    static constexpr int auraPictures = 7;
    static constexpr int z = 4;

    int grade;
    Vec2 middle;
    float scale;

    /// Rays that pulse; they have a scale of their own.
    void drawRareLight(Node* parent, float largest) const;
    /// So many of its pictures light up one after the other, and sparks rise from a height in the first. That one
    /// carries the others, and is the answer.
    Sprite* drawAura(Node* parent, int firstPicture, int pictures, float sparkHeight) const;
    Sprite* drawCardLight(Node* parent) const;
};
