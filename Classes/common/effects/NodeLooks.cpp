/*
 * Changes how nodes look by giving them another shader program, and makes new pictures out of
 * nodes. The setters all end in setProgram, which picks the node's kind by dynamic_cast, and a
 * null program brings back the usual look. The grey and rendered pictures go through paintedOnce,
 * which draws a node into a target of its own and makes a texture from the pixels read back. Such
 * a picture doesn't follow later changes to its source.
 */
#include "Classes/common/effects/NodeLooks.h"

#include "Classes/Shake/CBright.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

void setProgram(Node* node, ShaderProgram* program) {
    if (auto* sprite = dynamic_cast<Sprite*>(node))
        sprite->setProgram(program);
    else if (auto* panel = dynamic_cast<NineSlice*>(node))
        panel->setProgram(program);
    else if (auto* figure = dynamic_cast<Skeleton*>(node))
        figure->setProgram(program);
}

// Null comes back for a node of any other kind too, the same value that setProgram takes for the
// usual look.
ShaderProgram* programOf(const Node* node) {
    if (auto* sprite = dynamic_cast<const Sprite*>(node)) return sprite->program();
    if (auto* panel = dynamic_cast<const NineSlice*>(node)) return panel->program();
    if (auto* figure = dynamic_cast<const Skeleton*>(node)) return figure->program();
    return nullptr;
}

void setGray(Node* node) { setProgram(node, ShaderProgram::named("CSGray.fsh")); }

void setBright(Node* node) {
    // The program is built from its files on the first call and kept under its name, so later
    // calls find it there.
    if (!ShaderProgram::find("Bright"))
        ShaderProgram::keep("Bright", ShaderProgram::fromFiles("gray.vsh", "CSBrightness.fsh"));
    setProgram(node, ShaderProgram::find("Bright"));
}

void flashBright(Node* tree, float riseSeconds, float brightness, float fallSeconds) {
    tree->forEach([=](Node& node) {
        // Panels and figures are passed over here, although setBright could change them.
        if (!dynamic_cast<Sprite*>(&node)) return;
        setBright(&node);
        // The last step takes the program off whatever it was before, so a picture that was grey
        // before the flash is not grey after it.
        node.run(act::sequence(
            {CBright::create(riseSeconds, brightness), CBright::create(fallSeconds, 0), act::call(normalSprite)}));
    });
}

void setBlur(Node* node) { setProgram(node, ShaderProgram::fromFiles("Blur.vsh", "Blur.fsh")); }
void normalSprite(Node* node) { setProgram(node, nullptr); }

namespace {

/// Kept in memory: what was only drawn would be gone with a lost graphics context.
RefPtr<Sprite> paintedOnce(Node* node, int width, int height) {
    auto target = RenderTarget::create(width, height);
    target->begin(Color4(0, 0, 0, 0));
    target->add(node);
    target->end();
    return Sprite::withTexture(Texture::fromImage(target->read()));
}

}  // namespace

RefPtr<Sprite> getGraySprite(std::string_view picture) {
    RefPtr<EffSprite> sprite = GetSprite(picture);
    // A missing picture shows as a sprite without a frame, and has to be caught before its size is
    // used for the target.
    if (!sprite->frame()) return nullptr;
    sprite->setGray();
    // Moves the sprite's middle to the middle of the target, which is as large as the sprite, so
    // that nothing is cut off.
    sprite->setPosition(sprite->contentSize().middle());
    return paintedOnce(sprite, static_cast<int>(sprite->width()), static_cast<int>(sprite->height()));
}

RefPtr<Sprite> getRenderSprite(Node* node, int width, int height) {
    Vec2 position = node->position();
    // Brings the lower left corner of the node's box to the target's origin. A node at (100, 50)
    // whose box begins at (60, 20) moves to (40, 30) for the drawing, and is put back afterwards.
    node->setPosition(position - node->boundingBox().origin());
    RefPtr<Sprite> picture = paintedOnce(node, width, height);
    node->setPosition(position);
    return picture;
}

Sprite* drawGlowEffect(Node* parent, Vec2 position, Size size, Color3 tint, int z) {
    RefPtr<Sprite> glow = Sprite::withFrame(Pictures::picture("fire.png"));
    if (!parent || !glow) return nullptr;
    // Scales are relative to the picture's own size. For a width of 200 and a picture 100 wide, x
    // is 2.2, and the pulse goes between 2.2 and 1.65.
    float x = size.width / glow->width() * 1.1f, y = size.height / glow->height() * 1.1f;
    glow->setColor(tint);
    glow->setPosition(position);
    glow->run(act::forever(act::sequence({act::scaleTo(0.5f, x, y), act::scaleTo(0.5f, x * 0.75f, y * 0.75f)})));
    parent->addChild(glow, z);
    return glow;
}
