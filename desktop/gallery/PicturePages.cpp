/*
 * Builds three gallery pages: sprites, slices and shapes; masks and drawing into a picture;
 * particles, streaks, shaders and actions. A page function makes a layer, hangs captions and
 * sample nodes on it at fixed positions and returns it finished, with no state passed from one
 * page to another. Nodes given to a parent live through it, so bare pointers are enough for
 * changing a sprite after it was added. What hangs on no parent has to be tied to the page in
 * another way.
 */
#include "desktop/gallery/Pages.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Particles.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/text/Label.h"

namespace {

// The parent holds the sprite once the local reference is gone, so the returned pointer is good
// for as long as the sprite stays in the tree.
Sprite* addSprite(Node* parent, std::string_view frame, Vec2 position) {
    auto sprite = Sprite::fromFrame(frame);
    sprite->setPosition(position);
    parent->addChild(sprite);
    return sprite;
}

}  // namespace

RefPtr<Layer> picturesPage() {
    auto page = Layer::create();

    addCaption(page, "plain, mirrored, turned, tinted, half seen, larger", {280, 520});
    addSprite(page, "shield.png", {60, 590});
    addSprite(page, "shield.png", {150, 590})->setFlipX(true);
    addSprite(page, "shield.png", {240, 590})->setRotation(30);
    addSprite(page, "shield.png", {330, 590})->setColor({110, 110, 255});
    addSprite(page, "shield.png", {420, 590})->setOpacity(110);
    addSprite(page, "shield.png", {530, 590})->setScale(1.4f);

    addCaption(page, "nine-slices: one picture, any size", {960, 520});
    float x = 650;
    // With the anchor on the left edge, x is where a panel begins, and the next begins 20 after
    // its end: 650, 730, 870 and 950, the last one ending at 1210.
    for (Size size : {Size{60, 60}, Size{120, 60}, Size{60, 120}, Size{260, 120}}) {
        auto panel = NineSlice::create("panel.png", {20, 20, 20, 20});
        panel->setContentSize(size);
        panel->setAnchor({0, 0.5f});
        panel->setPosition(x, 600);
        page->addChild(panel);
        x += size.width + 20;
    }

    addCaption(page, "gauges: texture part, bar, pie", {280, 380});
    auto gauge = addSprite(page, "bar.png", {40, 440});
    gauge->setAnchor({0, 0.5f});
    // Cuts the picture to a part 150 wide; the anchor on the left edge keeps that end in place
    // whatever the width.
    gauge->setTextureRect({0, 0, 150, 24});
    auto bar = ProgressPicture::create(Sprite::fromFrame("bar.png"), ProgressPicture::Kind::Bar);
    // Filling starts at the left edge and changes along x alone, so 60 percent shows the left part
    // at full height.
    bar->setMidpoint({0, 0.5f});
    bar->setChangeRate({1, 0});
    bar->setPercent(60);
    bar->setPosition(350, 440);
    page->addChild(bar);
    auto pie = ProgressPicture::create(Sprite::fromFrame("coin.png"));
    pie->setPercent(70);
    pie->setPosition(530, 440);
    pie->setScale(1.5f);
    page->addChild(pie);

    addCaption(page, "layers of one colour and of two", {790, 380});
    auto plain = ColorLayer::create({200, 80, 60, 160}, {120, 80});
    plain->setPosition(650, 400);
    page->addChild(plain);
    // The second colour has an alpha of 0 and the direction points down, so the layer fades out
    // towards its lower edge.
    auto gradient = GradientLayer::create({255, 220, 120}, {120, 40, 120, 0}, {0, -1}, {120, 80});
    gradient->setPosition(800, 400);
    page->addChild(gradient);

    addCaption(page, "figures", {1100, 380});
    auto shapes = Shapes::create();
    shapes->polygon({{0, 0}, {80, 0}, {100, 50}, {40, 80}, {0, 50}}, {90, 160, 90}, 4, {240, 240, 200});
    shapes->circle({160, 40}, 40, 48, {220, 160, 60}, 1, 0.6f);
    shapes->line({210, 0}, {270, 80}, 6, {120, 200, 255});
    shapes->setPosition(970, 400);
    page->addChild(shapes);

    addCaption(page, "a map is many sprites, ordered by z", {280, 60});
    auto map = Node::create();
    // Turns the grid into a diamond: a column goes 62 right and 31 down, a row 62 left and 31
    // down. Tile (0, 0) lies at the top, (4, 0) at {248, -124} and (4, 4) at {0, -248}. Tiles
    // further down are added later and so cover the ones behind them.
    for (int row = 0; row < 5; ++row)
        for (int column = 0; column < 5; ++column)
            addSprite(map, "grass.png",
                      {static_cast<float>(column - row) * 62, static_cast<float>(column + row) * -31});
    // Added before the coin but drawn over it, because z 2 beats z 1; the tiles stay at 0, below
    // both.
    addSprite(map, "shield.png", {0, -90})->setZOrder(2);
    addSprite(map, "coin.png", {20, -60})->setZOrder(1);
    map->setPosition(280, 340);
    map->setScale(0.8f);
    page->addChild(map);

    addCaption(page, "light adds to what lies behind", {900, 60});
    // The coins stand 60 apart and are three times their size, so that they can overlap and their
    // light can add up.
    for (int i = 0; i < 3; ++i) {
        auto light = addSprite(page, "coin.png", {840.0f + 60 * static_cast<float>(i), 200});
        light->setScale(3);
        light->setOpacity(130);
        light->setBlend(Blend::additive());
    }
    return page;
}

RefPtr<Layer> clippingPage() {
    auto page = Layer::create();
    // Makes a new carpet on each call, since a node can have only one parent. The 48 pictures form
    // 8 columns and 6 rows around the node's origin, from {-210, -125} to {210, 125}.
    auto carpet = [] {
        auto node = Node::create();
        for (int i = 0; i < 48; ++i)
            addSprite(node, i % 3 ? "grass.png" : "panel.png",
                      {static_cast<float>(i % 8) * 60 - 210, static_cast<float>(i / 8) * 50 - 125});
        return node;
    };

    addCaption(page, "by a picture's alpha", {220, 380});
    auto shield = Sprite::fromFrame("shield.png");
    shield->setScale(2.5f);
    // The shield is handed over as the mask, not as a child: its alpha decides where the children
    // show, and the threshold draws the border at half opacity.
    auto inside = ClippingNode::create(shield);
    inside->setAlphaThreshold(0.5f);
    inside->addChild(carpet());
    inside->setPosition(220, 530);
    page->addChild(inside);

    addCaption(page, "inverted: only elsewhere", {640, 380});
    auto hole = Sprite::fromFrame("coin.png");
    hole->setScale(3);
    auto outside = ClippingNode::create(hole);
    outside->setAlphaThreshold(0.5f);
    outside->setInverted(true);
    auto panel = NineSlice::create("panel.png", {20, 20, 20, 20});
    panel->setContentSize({360, 220});
    outside->addChild(panel);
    outside->setPosition(640, 530);
    page->addChild(outside);

    addCaption(page, "by a shape, turned with its node", {1060, 380});
    auto star = Shapes::create();
    // Builds the star from five kites, since its whole outline is not convex. Sine gives x and
    // cosine y, so an angle of 0 points straight up. A kite spans 36 degrees to either side of its
    // tip, and the next is turned by 72, so neighbours share an inner corner.
    for (int i = 0; i < 5; ++i) {
        float angle = static_cast<float>(i) * 2 * pi / 5;
        auto point = [&](float turn, float length) {
            return Vec2{std::sin(angle + turn) * length, std::cos(angle + turn) * length};
        };
        star->polygon({{0, 0}, point(-pi / 5, 50), point(0, 120), point(pi / 5, 50)}, {255, 255, 255});
    }
    auto turned = ClippingNode::create(star);
    turned->addChild(carpet());
    turned->setPosition(1060, 530);
    turned->setRotation(15);
    page->addChild(turned);

    addCaption(page, "drawn once into a picture, then shown as often as wanted", {640, 80});
    auto target = RenderTarget::create(200, 200);
    // What is added up to end() goes into the picture instead of onto the page. Clearing with
    // alpha 0 leaves uncovered places transparent.
    target->begin(Color4(0, 0, 0, 0));
    auto scene = carpet();
    scene->setPosition(100, 100);
    target->add(scene);
    auto text = Label::create("Stamp", "", 50);
    text->setOutline({0, 0, 0}, 3);
    text->setPosition(100, 100);
    target->add(text);
    target->end();
    // The target is no child of the page, so without this nothing here would hold it after the
    // function returns.
    page->keep(target);
    for (int i = 0; i < 4; ++i) {
        auto copy = Sprite::withTexture(target->texture());
        copy->setFlipY(true);  // the picture stands upside down
        copy->setPosition(340 + 200 * static_cast<float>(i), 220);
        copy->setScale(0.9f - 0.15f * static_cast<float>(i));
        page->addChild(copy);
    }
    return page;
}

RefPtr<Layer> effectsPage() {
    auto page = Layer::create();

    addCaption(page, "particles: a fire, a fountain", {260, 380});
    // The fire changes nothing but its position, so it shows the settings that withTotal() gives;
    // the fountain below replaces them.
    auto fire = Particles::withTotal(200);
    fire->setPosition(150, 450);
    page->addChild(fire);
    auto fountain = Particles::withTotal(150);
    // The sprite is made just to look up the frame and is dropped at once.
    fountain->setFrame(Sprite::fromFrame("coin.png")->frame());
    fountain->blend = Blend::normal();
    fountain->life = {1.2f, 0.2f};
    fountain->angle = {90, 15};
    // Particles start upwards at about 300, and a gravity of -500 stops them after 0.6 seconds,
    // some 90 higher. They are back at their starting height after 1.2 seconds, which is also
    // their usual life.
    fountain->speed = {300, 40};
    fountain->gravity = {0, -500};
    fountain->startSize = {18, 4};
    fountain->endSize = {10, 0};
    fountain->startColor = {{1, 1, 1, 1}, {}};
    fountain->endColor = {{1, 0.8f, 0.4f, 0}, {}};
    fountain->setPosition(380, 450);
    page->addChild(fountain);

    addCaption(page, "a streak behind what moves", {860, 380});
    auto star = addSprite(page, "coin.png", {660, 480});
    auto streak = Streak::create(0.8f, 4, 30, {255, 200, 80}, "bar.png");
    streak->setBlend(Blend::additive());
    page->addChild(streak, -1);
    // Both jumps name fixed places and the second ends where the coin started, so the loop neither
    // drifts nor skips.
    star->run(
        act::forever(act::sequence({act::jumpTo(0.9f, {1060, 480}, 150, 1), act::jumpTo(0.9f, {660, 480}, 150, 1)})));
    // An interval of 0 runs this on every frame. The streak does not move by itself; it has to be
    // given the coin's position to leave a trail. The bare pointers rely on both nodes staying on
    // the page.
    star->schedule("trace", 0, {star, [star, streak = streak.get()] { streak->setPosition(star->position()); }});

    addCaption(page, "programs: grey, brighter", {260, 80});
    // The weights add up to 1, so white stays white, while pure green becomes a grey of 0.6.
    auto grey = ShaderProgram::fromFragment(R"(
        precision mediump float;
        varying vec4 v_color;
        varying vec2 v_texCoord;
        uniform sampler2D u_texture;
        void main() {
            vec4 color = texture2D(u_texture, v_texCoord) * v_color;
            gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.3, 0.6, 0.1))), color.a);
        })");
    // Colours come multiplied by their alpha, so no channel may exceed it. In an opaque pixel, 0.5
    // becomes 0.9, but 0.7 would become 1.26 and is held at 1.
    auto bright = ShaderProgram::fromFragment(R"(
        precision mediump float;
        varying vec4 v_color;
        varying vec2 v_texCoord;
        uniform sampler2D u_texture;
        uniform float u_light;
        void main() {
            vec4 color = texture2D(u_texture, v_texCoord) * v_color;
            gl_FragColor = vec4(min(color.rgb * u_light, color.a), color.a);
        })");
    // A uniform that is never set is 0, which would turn the picture black.
    bright->set("u_light", 1.8f);
    addSprite(page, "shield.png", {150, 200});
    addSprite(page, "shield.png", {260, 200})->setProgram(grey);
    addSprite(page, "shield.png", {370, 200})->setProgram(bright);

    addCaption(page, "actions", {860, 80});
    float x = 660;
    // The actions run once, for one second, and are not repeated, so the shields then keep their
    // final look.
    for (const act::TimedPtr& action : {act::moveBy(1, {0, 60}), act::rotateBy(1, 90), act::scaleBy(1, 0.5f),
                                        act::fadeTo(1, 60), act::tintTo(1, {80, 255, 80}), act::turnBy(1, {0, 60})}) {
        addSprite(page, "shield.png", {x, 180})->run(action);
        x += 90;
    }
    return page;
}
