/*
 * Short announcements are built here from sprites with timed actions, and nothing has to be kept
 * or called afterwards. Each one hangs its parts on a single root, whose last action removes it
 * together with its children. The timings of the parts therefore have to fit the life of that
 * root. The wave and boss announcements share the banner with the swords, while the warning, the
 * red flash and the gate sign have pictures of their own.
 */
#include "Classes/battle/hud/Banners.h"

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"

#include <cmath>
#include <numbers>

namespace {

// Each sword's resting place is read after drawing. It then starts 392 to its own side and 329
// lower, and slides back. The wait of 0.5 seconds lets the banner reach its size first, so the
// swords meet at 0.7, just before the banner shakes at 0.8.
void crossSwords(Node* banner) {
    for (float side : {-1.0f, 1.0f}) {
        Sprite* sword = drawSprite(banner, "ui_battle_wave_sword.png", {.z = -1});
        Vec2 place = sword->position();
        sword->setFlipX(side > 0);
        sword->setOpacity(0);
        sword->setPosition(place + Vec2{392.2f * side, -329.1f});
        sword->run(act::sequence(
            {act::wait(0.5f), act::together({act::fadeIn(0.2f), act::ease(Ease::SineOut, act::moveTo(0.2f, place))})}));
    }
}

// The star stays hidden until 0.3 seconds, the moment at which the banner has settled at its
// normal size. The circles run from the start, one fading in place and one growing from nothing.
// All are children of the banner, so its growth from scale 0 acts on them too.
void burst(Node* banner) {
    Sprite* star = drawSprite(banner, "ui_battle_wave_effect.png");
    star->setVisible(false);
    star->run(act::sequence({act::wait(0.3f), act::show(), act::scaleTo(0.1f, 3), act::fadeOut(0.1f)}));

    Sprite* inner = drawSprite(banner, "ui_battle_wave_effect_circle.png", {.scale = 1.5f});
    inner->setBlend(Blend::additive());
    inner->run(act::sequence({act::wait(0.25f), act::fadeOut(0.1f)}));
    Sprite* outer = drawSprite(banner, "ui_battle_wave_effect_circle.png", {.scale = 0});
    outer->setBlend(Blend::additive());
    outer->setOpacity(128);
    outer->run(act::sequence({act::scaleTo(0.35f, 2), act::fadeOut(0.1f)}));
}

/// Without its words.
Sprite* drawSwordBanner(Node* parent) {
    Sprite* banner =
        drawSprite(parent, "ui_battle_wave_bg.png", {.x = MidX, .y = MidY + 40, .z = BattleZ::Effect, .scale = 0});
    crossSwords(banner);
    burst(banner);
    // Growing takes 0.3 seconds, with an overshoot to 1.3. After a pause the banner shakes, rests
    // and shrinks, and it is gone after about 1.7 seconds.
    banner->run(
        act::sequence({act::scaleTo(0.2f, 1.3f), act::scaleTo(0.1f, 1), act::wait(0.5f), act::rotateTo(0.05f, 8),
                       act::rotateTo(0.05f, -8), act::rotateTo(0.05f, 4), act::rotateTo(0.05f, -4),
                       act::rotateTo(0.01f, 0), act::wait(0.5f), act::scaleTo(0.2f, 0), act::removeSelf()}));
    return banner;
}

// The place is where the line comes to rest, counted from the left and from the upper edge, so -10
// lies just above the screen. The rotation is in degrees, clockwise from upright.
struct SpeedLine {
    int picture;
    float x, belowTop, rotation, scale;
    bool mirrored = false;
};
constexpr SpeedLine speedLines[] = {
    {2, 99, 146, 111, 1.95f, true},  {1, 212, 92, 128, 2.24f},     {1, 293, -10, 136, 1.63f},
    {2, 929, 42, -132, 1.68f, true}, {1, 1012, 59, -126, 1, true}, {2, 1143, 219, -103, 2.6f},
    {1, 1090, 575, -55, 1.68f},      {1, 789, 583, -24, 1.17f},    {2, 629, 637, 0, 1},
    {1, 445, 569, 34, 1.36f, true},  {2, 101, 538, 68, 1.45f},     {1, 171, 412, 72, 1.77f, true},
};

/// The picture points upwards, and is turned towards the middle of the screen.
void drawSpeedLine(Node* parent, const SpeedLine& line) {
    float radians = line.rotation * std::numbers::pi_v<float> / 180;
    // The direction is the opposite of where the picture points. At rotation 0 it is straight
    // down, so the line at the lower edge comes in from below and points up.
    Vec2 place{line.x, Height - line.belowTop}, outwards{-std::sin(radians), -std::cos(radians)};
    Vec2 start = place + outwards * 512, near = place + outwards * 100;
    Sprite* picture = drawSprite(parent, formatted("ui_battle_line%02d.png", line.picture), {.scale = line.scale});
    picture->setPosition(start);
    picture->setRotation(line.rotation);
    picture->setFlipX(line.mirrored);
    // The line shoots in to 100 short of its place, jabs between there and the place five times,
    // and leaves the way it came: 0.3, 1 and 0.3 seconds. Each jab ends at the near point, where
    // the way out begins.
    picture->run(act::sequence({act::ease(Ease::SineOut, act::moveTo(0.3f, near)),
                                act::repeat(5, act::sequence({act::moveTo(0.1f, place), act::moveTo(0.1f, near)})),
                                act::ease(Ease::SineIn, act::moveTo(0.3f, start))}));
}

// The strips on one edge all stop at the banner's middle, so their different anchors are what sets
// them apart.
struct WarningStrip {
    const char* picture;
    Vec2 anchor;
    float from;  // 1 for the right, -1 for the left
};
constexpr WarningStrip warningStrips[] = {
    {"ui_wb_deco01.png", {0.3f, 0.5f}, 1},
    {"ui_wb_deco02.png", {0.2f, 1}, 1},
    {"ui_wb_deco01.png", {0.6f, 0.5f}, -1},
    {"ui_wb_deco02.png", {0.7f, 0}, -1},
};

/// Those from the right run along the banner's upper edge, the others along its lower one.
void drawWarningStrip(Node* banner, const WarningStrip& strip) {
    float y = strip.from > 0 ? banner->height() : 0;
    // A strip starts two screen widths out on its own side, stops at the middle, and then runs on
    // and out at the opposite side. This takes 1.7 seconds, within the banner's 2.
    Sprite* picture = drawSprite(banner, strip.picture, {.x = 2 * Width * strip.from, .y = y, .anchor = strip.anchor});
    picture->setFlipX(strip.from < 0);
    picture->setFlipY(strip.from < 0);
    picture->run(act::sequence({act::ease(Ease::Out, act::moveTo(0.6f, {banner->width() / 2, y}), 0.2f),
                                act::wait(0.8f), act::moveTo(0.3f, {-2.5f * Width * strip.from, y})}));
}

// With the times of the warning, the banner has faded after 1.7 seconds and its text after 1.8,
// both before the banner is removed at 2.
void glow(Node* node, float delay, float stay) {
    node->setOpacity(0);
    node->run(act::sequence({act::wait(delay), act::fadeIn(0.2f), act::wait(stay), act::fadeOut(0.1f)}));
}

}  // namespace

void doActionWave(Node* hudLayer, int wave, int waveCount) {
    Sprite* banner = drawSwordBanner(hudLayer);
    float middle = banner->width() / 2;
    drawSprite(banner, "ui_battle_wave_txt.png", {.x = middle - 70});
    _putStrShadow(banner, middle + 105, center, formatted("%d/%d", wave, waveCount), {.size = 42, .kerning = 4});
}

void doActionBoss(Node* hudLayer) {
    // The red layer is the root here: the banner and the lines are its children, so its 1.4
    // seconds limit them all.
    auto alarm = ColorLayer::create({255, 0, 0, 32});
    hudLayer->addChild(alarm, BattleZ::Effect);
    _putStrShadow(drawSwordBanner(alarm), center, center, "BOSS", {.size = 100});
    for (const SpeedLine& line : speedLines) drawSpeedLine(alarm, line);
    alarm->run(act::sequence({act::repeat(6, act::sequence({act::fadeOut(0.1f), act::fadeTo(0.1f, 128)})),
                              act::fadeOut(0.2f), act::removeSelf()}));
}

void doActionWarning(Node* hudLayer) {
    Sprite* banner = drawSprite(hudLayer, "ui_wb_bg.png", {.x = MidX, .y = MidY + 70, .z = BattleZ::Effect});
    glow(banner, 0.4f, 1);
    glow(drawSprite(banner, "ui_wb_txt01.png"), 0.6f, 0.9f);
    for (const WarningStrip& strip : warningStrips) drawWarningStrip(banner, strip);
    banner->run(act::sequence({act::wait(2), act::removeSelf()}));
}

void doActionDanger(Node* hudLayer) {
    Sprite* flash = drawSprite(hudLayer, "ui_damage_red.png", {.z = BattleZ::Front});
    stretchTo(flash, Width, Height);
    flash->setOpacity(0);
    flash->run(act::sequence({act::fadeIn(0.1f), act::fadeOut(0.5f), act::removeSelf()}));
}

void doActionHitWall(kelMorBattleScene& scene) {
    constexpr int cautionTag = 2003;
    const Node& field = *scene.fieldNode();
    // The field moves left as the camera moves right. At scale 1 nothing is shown until it has
    // moved 310, so -200 gives no sign and -400 does. The tag keeps repeated hits from stacking
    // signs while one is up.
    if (-field.position().x < std::trunc(field.scale().x * 310) || scene.hudLayer->childByTag(cautionTag)) return;
    Sprite* caution = drawSprite(scene.hudLayer, "ui_caution_gate_attack.png",
                                 {.name = "GateCaution", .x = 50, .y = MidY, .z = BattleZ::Effect, .tag = cautionTag});
    caution->run(act::forever(act::sequence({act::ease(Ease::In, act::moveTo(0.3f, {75, MidY}), 0.1f),
                                             act::ease(Ease::Out, act::moveTo(0.3f, {50, MidY}), 0.1f)})));
    // The swaying never ends, so the removal has to run beside it as an action of its own.
    caution->run(act::sequence({act::wait(3), act::removeSelf()}));
}
