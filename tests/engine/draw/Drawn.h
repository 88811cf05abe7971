/*
 * Renders a node or a drawing function into an off-screen target and keeps the pixels read back,
 * so that a test can ask for single colours. Both public constructors pass a small lambda to the
 * private one, which begins on a transparent ground, draws, ends and reads. The helpers beside it
 * make one-coloured textures and sprites for such drawings.
 */
#pragma once

#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Sprite.h"

#include <gtest/gtest.h>

#include <functional>
#include <ostream>

/// What a drawing looks like: pixels are asked with y up, as the nodes stand.
class Drawn {
public:
    /// Draws on a transparent ground.
    Drawn(int width, int height, const std::function<void(Renderer&)>& draw)
        : Drawn(width, height, draw, [](RenderTarget& target, auto& function) { function(target.renderer()); }) {}
    Drawn(int width, int height, Node* node)
        : Drawn(width, height, node, [](RenderTarget& target, Node* drawn) { target.add(drawn); }) {}

    // Rows of an image run from the top, so y is turned round: in a picture 4 high, y 0 reads row
    // 3.
    Color4 at(int x, int y) const { return image.at(x, image.height - 1 - y); }

    Image image;

private:
    template <class Subject, class Draw>
    Drawn(int width, int height, const Subject& subject, Draw draw) {
        auto target = RenderTarget::create(width, height);
        target->begin(Color4(0, 0, 0, 0));
        draw(*target, subject);
        target->end();
        image = target->read();
    }
};

// Lets a failed expectation print its colours. The channels become ints first, since bytes would
// come out as characters.
inline std::ostream& operator<<(std::ostream& out, Color4 c) {
    return out << '(' << int{c.r} << ", " << int{c.g} << ", " << int{c.b} << ", " << int{c.a} << ')';
}

inline const Color4 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, white{255, 255, 255}, nothing{0, 0, 0, 0};

inline RefPtr<Texture> plain(Color4 color, int width = 4, int height = 4) {
    return Texture::fromImage(Image::filled(width, height, color));
}

/// A sprite with its lower left corner at a place.
inline RefPtr<Sprite> spriteAt(Texture* texture, Vec2 place) {
    auto sprite = Sprite::withTexture(texture);
    sprite->setAnchor({0, 0});
    sprite->setPosition(place);
    return sprite;
}
