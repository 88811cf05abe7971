/*
 * Draws the name picture on a panel above a building and, when a level is given, moves the name
 * aside for a disc with the number.
 */
#include "Classes/village/buildings/NamePlate.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

static constexpr TextStyle levelStyle{.size = 20, .color = {255, 251, 88}, .outline = black, .kerning = 6};

NamePlate NamePlate::draw(Node* building, int objectId, std::optional<int> level, const Look& look) {
    Sprite* title =
        drawSprite(building, formatted("ui_title_%d.png", objectId), {.y = look.y, .z = 5004, .tag = titleTag});
    float middle = building->width() / 2;
    float width = title->width() + look.margin;
    drawPanel(building, "ui_title_panel.png", {35, 15, 1, 1}, {width, look.height}, {middle, look.y}, frontZ);
    if (!level) return {title, nullptr, width};

    title->setPosition(title->position() + Vec2{14, 0});
    // The disc starts at the panel's left edge: on a building 200 wide with a plate 130 wide, at
    // 100 - 65 = 35. The panel is no wider for it.
    Sprite* disc = drawSprite(
        building, "ui_title_lv_pan.png",
        {.name = "object_lvpan", .x = whole(middle - width / 2), .y = look.y, .z = 5004, .anchor = Anchor::left});
    Label* label = _putStrShadow(disc, center, center, std::to_string(*level), levelStyle, 2);
    label->setName("object_label");
    return {title, label, width};
}
