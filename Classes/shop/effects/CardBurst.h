#pragma once

#include "Classes/common/effects/Lights.h"

#include <array>

/// A card of light that cracks, bursts, and leaves something better: the middle of a rank-up, and of making a weapon.
namespace CardBurst {

inline constexpr Vec2 middle{640, 383};
/// Where lights and bubbles come from.
inline constexpr float groundY = 103;

/// Where its five cracks open, each with a beam of light.
struct Cracks {
    /// Before "beam01.png" and "crack01.png" in their pictures' names.
    std::string_view picturePrefix;
    std::array<Vec2, 5> beams;
    std::array<Vec2, 5> cracks;
    /// The third crack has one more.
    Vec2 furtherBeam;
};
/// From `start` on, one after the other, and each shakes the stage. Answers when it is time to burst.
float drawCracks(Node* stage, const Cracks& places, Color3 color, float start);

/// The screen turns white, and `atItsHeight` happens.
void drawFlash(Node* stage, Callback<void(Node*)> atItsHeight = {});
/// Four pieces fly at the player. The prefix stands before "card_piece01.png".
void drawPieces(Node* stage, std::string_view picturePrefix, Color3 color);
/// Grows out of nothing at a place.
Sprite* drawGrowingLight(Node* stage, std::string_view picture, Vec2 place, float scale,
                         Color3 color = {255, 255, 255});
/// Two cones of light from the ground.
void drawSpotlights(Node* stage, std::string_view picture, float x, float scale);
/// What comes out of it floats for ever.
act::ActionPtr floating();

struct Bubbles {
    std::string_view picture;
    float x;
    float extraScale = 0;
    /// Every other one, by chance, has this z in place of 6.
    int otherZ = 4;
};
/// One rises from the ground, and after a moment the next, until the stage's actions are stopped.
void drawPongPong(Node* stage, const Bubbles& bubbles);

}  // namespace CardBurst
