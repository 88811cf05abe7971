#pragma once

#include "Classes/common/drawing/Place.h"

#include <vector>

class Node;
class Sprite;

/// What glows behind a rare card, in the colour of its grade. The pictures are those of "gacha_imgs.plist", and fit a
/// card of 140 by 197 points.
struct RareCardLights {
    static constexpr int firstGrade = 3;
    static constexpr int z = 4;
    /// The scale for a card of which there is only one on the screen.
    static constexpr float largeCard = 1.8679245f;

    int grade;
    Vec2 middle = {center, center};
    float scale = 1;

    /// Rays that pulse; they have a scale of their own.
    void drawRareLight(Node* parent, float largest) const;
    /// Pictures of these numbers light up one after the other, and sparks rise from a height in the first. That one
    /// carries the others, and is the answer.
    Sprite* drawAura(Node* parent, const std::vector<int>& pictures, float sparkHeight = 265) const;
    Sprite* drawCardLight(Node* parent) const;
};

/// The aura's seven pictures. Cards side by side begin with different ones.
std::vector<int> auraPictures(int first);
