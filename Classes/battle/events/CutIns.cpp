/*
 * Builds the pictures of staged moments from clipped windows, sprites and skeletons, and gives
 * each a timed sequence that ends in its removal. Most cut-ins share one path: drawCutIn makes the
 * window, further figures are hung inside it, and passThrough brings it in, holds it and sends it
 * out. Children go with their parent, so only the outermost node needs a removal of its own. Times
 * are fixed here or passed in, and callers have to fit their own waits to them.
 */
#include "Classes/battle/events/CutIns.h"

#include "Classes/battle/BattleTypes.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

namespace {

/// A picture, and a window in its outline. Answers the window.
Node* drawCutIn(Node* parent, std::string_view picture, Vec2 position, float scale) {
    // Whatever is hung on the window is cut to the picture's outline and takes on its scale.
    Node* window =
        drawWindow(parent, picture, {.x = position.x, .y = position.y, .z = BattleZ::Effect, .scale = scale}, 0.1f);
    drawSprite(window, picture);
    return window;
}

void passThrough(Node* node, TimedAction* comingIn, float staySeconds, Vec2 exit) {
    // The exit is given in the parent's coordinates. The whole takes the way in, the stay and 0.1
    // seconds more.
    node->run(act::sequence({comingIn, act::wait(staySeconds), act::moveTo(0.1f, exit), act::removeSelf()}));
}

/// Looks to the right.
Skeleton* drawPortrait(Node* parent, int heroId, int x, int y) {
    // Two digits: hero 3 has hero_portrait03. It may come back empty, which callers have to check.
    Skeleton* portrait = drawSkeleton(parent, formatted("hero_portrait%02d", heroId), x, y, BattleZ::Effect, 0);
    if (portrait) portrait->play(0, "normal", true);
    return portrait;
}

const char* bandColorOf(int heroId) {
    constexpr std::array colors{"blue", "blue", "red", "green", "red", "green", "green", "blue", "red"};
    // Ids start at 1, so hero 4 takes the fourth colour, green. Ids outside the list get the
    // first, blue.
    return heroId >= 1 && heroId <= std::ssize(colors) ? colors[heroId - 1] : colors[0];
}

}  // namespace

Node* drawLetterbox(Node* scene, float seconds, Letterbox look) {
    auto layer = Layer::create();
    scene->addChild(layer, 0, "EventLayer");
    // Even at no opacity the colour counts: the gradient passes through red on its way from black.
    Color4 clear = look == Letterbox::Red ? Color4{255, 0, 0, 0} : Color4{0, 0, 0, 0};
    auto top = GradientLayer::create(black, clear, {0, -1}, {Width, 200});
    top->setPosition(0, Height - 200);
    // The upper band is black at the top and the lower one black at the bottom, so the middle of
    // the screen stays clear.
    for (Node* band : {top, GradientLayer::create(clear, black, {0, -1}, {Width, 240})}) {
        layer->addChild(band, BattleZ::Front);
        band->setOpacity(0);
        band->run(act::sequence({act::fadeIn(0.3f), act::wait(seconds), act::fadeOut(0.3f)}));
    }
    // The bands need 0.6 seconds for their two fades, and the layer goes 0.1 later: for 3 seconds
    // they are done at 3.6 and it is removed at 3.7.
    layer->run(act::sequence({act::wait(seconds + 0.7f), act::removeSelf()}));
    return layer;
}

void drawGateCutIn(Node* layer, std::string_view figure) {
    Node* window = drawCutIn(layer, "ui_gate_cutin_mask.png", {Width + 500, MidY + Height}, 2);
    // Half size inside a window of scale 2 shows the figure at its own size.
    drawSkeletonAction(window, {0, -Height / 4},
                       {.figure = figure, .animation = "cutin", .z = 0, .scale = 0.5f, .done = {}});
    // In from the upper right and out at the bottom right, 2 seconds in all.
    passThrough(window, act::moveTo(0.3f, {Width - 250, MidY}), 1.6f, {Width + 500, -(Height + MidY)});
}

void drawStripCutIn(Node* layer, float rushSeconds, float staySeconds) {
    constexpr Vec2 outside{-350, 540};
    Node* window = drawCutIn(layer, "ui_tree_stroc_back.png", outside, 1.5f);
    drawSprite(window, "ui_tree_stroc_usung.png", {.x = 0, .y = 0, .scale = 6})
        ->run(act::forever(act::sequence({act::moveTo(rushSeconds, {Width, 0}), act::place({})})));
    SetAllFadeIn(window, 0.5f, 0, FadeFrom::Nothing);
    passThrough(window, act::moveTo(0.3f, {250, 270}), staySeconds, outside);
}

void drawHeroPortrait(Node* hudLayer, int heroId) {
    // The figure stands on its middle, and its left edge is to be cut off by the screen.
    constexpr int halfWidth = 330;
    // At rest the middle is at 330 - 150 = 180, so the left edge lies at -150 and that much of the
    // figure is cut off.
    if (Skeleton* portrait = drawPortrait(hudLayer, heroId, -MidX, 0))
        passThrough(portrait, act::ease(Ease::Out, act::moveTo(0.3f, {halfWidth - 150, 0}), 0.3f), 2.3f, {-MidX, 0});
}

void drawHeroBand(Node* hudLayer, int heroId) {
    Node* window = drawCutIn(hudLayer, "ui_h_cut_in_line.png", {MidX, MidY}, 1);
    drawSprite(window, formatted("ui_h_line_%s.png", bandColorOf(heroId)), {.x = 0, .y = 0});
    if (Skeleton* portrait = drawPortrait(window, heroId, 0, -150)) portrait->setScale(0.4f);
    // Starts flat, so that the band opens from its middle line and later closes to it again.
    window->setScale(1, 0);
    window->run(act::sequence({act::scaleTo(0.1f, 1), act::wait(1.5f), act::scaleTo(0.1f, 1, 0), act::removeSelf()}));
    if (Skeleton* lines =
            drawSkeletonAction(hudLayer, {MidX, MidY},
                               {.figure = "hero_cut_in_effect", .animation = "loop", .loop = Loop::Yes, .done = {}}))
        passThrough(lines, act::wait(0), 1.7f, {-MidX, 0});
}

void drawDangerZone(Node* field, float x) {
    auto zone = Shapes::create();
    zone->circle({x, 165}, 320, 60, {255, 0, 0, 77}, 1, 0.1f);
    field->addChild(zone, BattleZ::Ground, "DangerZone");
    // Five blinks a second for 3 seconds.
    zone->run(act::sequence({act::blink(3, 15), act::removeSelf()}));
}

void drawEntryLight(Node* field, float x) {
    Skeleton* light = drawSkeletonAction(
        field, {x, 205}, {.figure = "noblesse_effcet_ver07", .animation = "animation", .seconds = 3.5f});
    if (!light) return;
    light->setSpeed(2);
    // The light holds its place for 1.6 seconds, then moves in a tenth of a second.
    light->run(act::sequence({act::wait(1.6f), act::moveTo(0.1f, {x, MidY + 100})}));
}

void doActionAreaZone(Node* field, int x, float seconds) {
    // An empty node holds all the parts, so that one fade and one removal are enough for them.
    auto zone = Node::create();
    drawSprite(field, zone, {.name = "AreaZone", .x = x, .y = Lane::middle, .z = zOnLane(Lane::middle)});
    Sprite* totem = drawSprite(zone, "h01_e_s2_01.png", {.x = 0, .y = 0, .z = 1, .anchor = Anchor::bottom});
    // Flat at first and anchored at its foot, it grows up out of the ground.
    totem->setScale(1, 0);
    totem->run(act::scaleTo(0.3f, 1));
    for (int number : {1, 2}) {
        Sprite* ground = drawSprite(zone, formatted("h01_e_s2_b%02d.png", number), {.x = 0, .y = 0});
        ground->setBlend(Blend::additive());
        ground->setOpacity(0);
        ground->run(act::sequence(
            {act::wait(0.4f), act::together({act::fadeIn(0.1f), act::scaleTo(0.3f, number == 2 ? 1.4f : 1)})}));
    }
    for (const char* sparks : {"h01_e_s2_c", "h01_e_s2_d"}) {
        drawSprite(zone, formatted("%s01.png", sparks), {.x = 0, .y = 0, .z = 2, .anchor = Anchor::bottom})
            ->run(act::forever(getAnimate(sparks, 1, 11, 0.06f)));
    }
    // With 5 seconds, the fade begins at 5.5 and is over at 6, just when the zone is removed.
    SetAllFadeOut(zone, 0.5f, seconds + 0.5f);
    zone->run(act::sequence({act::wait(seconds + 1), act::removeSelf()}));
}
