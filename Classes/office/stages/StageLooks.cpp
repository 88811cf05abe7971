/*
 * Draws what the panels of stages and hunts share: background, ornaments, battlefield, reward
 * title and enemy figures. A caller usually makes the battlefield first and passes the node it
 * gets back to drawEnemies, so that the figures are cut off at the window's edge. The functions
 * keep no state; places follow from the panel's size and the arguments, so a panel needs its size
 * before it is drawn.
 */
#include "Classes/office/stages/StageLooks.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/skeleton/Skeleton.h"

namespace Office {

void drawStagePanel(Node* panel, std::string_view picture) {
    drawPanel(panel, picture, {}, panel->contentSize(), panel->contentSize().middle())->setColor({147, 134, 124});
    drawOrnaments(panel, Side::Left);
}

// Both strips start at a corner 5 units outside the panel, one running along the top and one down
// the side. For a panel of 642 by 600 and Side::Left the corner is (-5, 605), the top strip 647
// wide and the side strip 605 high. On the right the corner piece is mirrored.
void drawOrnaments(Node* panel, Side side) {
    constexpr int z = 2;
    constexpr float beyond = 5;
    bool isLeft = side == Side::Left;
    Vec2 corner{isLeft ? -beyond : panel->width() + beyond, panel->height() + beyond};
    Vec2 anchor = isLeft ? Anchor::topLeft : Anchor::topRight;
    drawPanel(panel, "ui_army_deco02.png", {}, {panel->width() + beyond, 0}, corner, z)->setAnchor(anchor);
    drawPanel(panel, "ui_army_deco03.png", {}, {0, panel->height() + beyond}, corner, z)->setAnchor(anchor);
    drawSprite(panel, "ui_army_deco01.png", {.x = corner.x, .y = corner.y, .z = z, .anchor = anchor})
        ->setFlipX(!isLeft);
}

// The colour layer serves as the stencil, so whatever is added to the returned node shows only
// inside the window, with places counted from its lower left corner. The picture starts 65 below
// that corner and loses its lowest strip.
Node* drawBattlefield(Node* panel, int picture, Rect window) {
    auto field = ClippingNode::create(ColorLayer::create(white, window.size()));
    field->setPosition(window.x, window.y);
    panel->addChild(field, 1);
    drawSprite(field, formatted("il_warbg%02d.png", picture), {.x = 0, .y = -65, .anchor = Anchor::bottomLeft});
    return field;
}

void drawRewardTitle(Node* panel, float width, float top) {
    Node* bar = drawPanel(panel, "hunt_tit_bg_indemnification.png", {}, {width, 0}, {panel->width() / 2, top}, 3);
    bar->setAnchor(Anchor::top);
    drawSprite(bar, "06_c-1_stage_itemlist_title.png");
}

std::vector<ShownEnemy> enemiesOf(const Value& stage) {
    std::vector<ShownEnemy> enemies;
    for (const Value& enemy : stage["Enemy"].items()) enemies.push_back({enemy["ID"].toInt(), enemy["Rank"].toInt()});
    return enemies;
}

void drawEnemies(Node* battlefield, const std::vector<ShownEnemy>& enemies, float right, float stretch, float tallest) {
    constexpr int ground = 50, lastOrdinaryId = 1500;
    constexpr float highestMark = 168;  // the title lies above
    // Each enemy gets an equal share and stands in its middle. With right 614, stretch 594 and two
    // enemies the step is 297, giving x 465.5 and then 168.5. The minimum of 1 avoids dividing by
    // zero for an empty list.
    float step = stretch / static_cast<float>(std::max<size_t>(enemies.size(), 1));
    float x = right + step / 2;
    int z = whole(step) + 1;
    for (const ShownEnemy& enemy : enemies) {
        x -= step;
        // z falls with each enemy, so those further right stand in front.
        Skeleton* figure = drawSkeleton(battlefield, formatted("WarUnit%03d", enemy.id), whole(x), ground, --z, 0);
        // x and z have already moved on, so a figure that can't be drawn leaves its place empty.
        if (!figure) continue;
        setArmySkin(figure, enemy.rank);
        float height = figure->boundingBox().height;
        // Shrinks tall figures and never enlarges small ones.
        if (height > tallest) figure->setScale(tallest / height);
        if (enemy.id <= lastOrdinaryId) continue;
        // height was measured before scaling, hence the inner minimum. A figure shown 120 high has
        // its mark at 50 + 96 = 146; one of 177 would reach 191.6 and is held at 168.
        float markY = std::min(ground + 0.8f * std::min(height, tallest), highestMark);
        drawSprite(battlefield, "hunt_tit_boss.png", {.x = x, .y = markY, .z = z, .anchor = Anchor::bottom});
    }
}

}  // namespace Office
