/*
 * Draws the pieces that the pop-ups of buildings share: a holder for the picture, the picture
 * itself, the time below it and the box with the buy button. The picture functions build on each
 * other: the one with the time calls drawBuildObject, which calls drawObjectPicture and then fits
 * the result into its room.
 */
#include "Classes/village/panels/PanelParts.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/village/buildings/BuildingPictures.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "engine/scene/Actions.h"

#include <algorithm>

// It draws nothing itself, but its size matters: drawBuildObject places the picture by the panel's
// width, here at 296 / 2 - 5 = 143.
Node* drawPictureHolder(Node* parent, Vec2 position) {
    auto holder = Node::create();
    holder->setContentSize({296, 320});
    drawSprite(parent, holder, {.x = position.x, .y = position.y});
    return holder;
}

/// Buildings and their additions each have a sheet of their own.
static Sprite* drawFromOwnSheet(Node* parent, const std::string& picture, const Place& place) {
    // Has to come before drawSprite, which looks for the picture by its name.
    loadFrame(picture);
    return drawSprite(parent, picture, place);
}

// Additions are listed under the look's number as text, so look 3 reads the key "3". Only the
// first frame is drawn, which is why nothing moves. They are children of the picture and so share
// its scale.
Sprite* drawObjectPicture(Node* parent, int objectId, const Value& row, int look, const Place& place) {
    Sprite* picture = drawFromOwnSheet(parent, game().GetObjectName(objectId, look), place);
    for (const char* addition : {"AddonAni", "FarmANI"})
        if (const Value& frames = row[addition][std::to_string(look)]; !frames.empty())
            drawFromOwnSheet(picture, frames[0].text(), {.y = 0, .anchor = Anchor::bottom});
    return picture;
}

Sprite* drawBuildObject(Node* panel, const CObjectManager& building) {
    Sprite* picture = drawObjectPicture(panel, building.objectId(), building.staticData,
                                        lookOf(building.staticData, building.record.level),
                                        {.x = panel->width() / 2 - 5, .y = building.isMystery ? 130 : 165});
    // The inner max keeps each ratio at 1 or less, so a picture is shrunk but never enlarged: 410
    // by 220 gives 0.5 and 1, so 0.5.
    picture->setScale(std::min(205 / std::max(picture->width(), 205.0f), 220 / std::max(picture->height(), 220.0f)));
    return picture;
}

// A mystery building takes its PlayTime. Any other gets a pulsing glow, and the time that
// Upgrade_time has for its present level: level 3 reads index 2. Both are in minutes and the timer
// is given seconds, so 1.5 becomes 90.
Node* drawBuildObjectWithTime(Node* panel, const CObjectManager& building) {
    Sprite* picture = drawBuildObject(panel, building);
    float minutes = building.staticData["PlayTime"].toFloat();
    if (!building.isMystery) {
        drawSprite(picture, "ui_upgrade_ef01.png", {.y = -15, .z = frontZ, .anchor = Anchor::bottom})
            ->run(act::forever(act::sequence({act::fadeTo(1, 128), act::fadeTo(0.5f, 255)})));
        minutes = nearestEntry(building.staticData["Upgrade_time"], building.getOBJ_Level() - 1).toFloat();
    }
    Node* plate = drawPanel(panel, "ui_build_time_bg.png", {}, {260, 48}, {panel->width() / 2 - 2.5f, -5});
    drawTimerIMG(plate, static_cast<int>(minutes * 60));
    return plate;
}

void drawOffer(Node* panel, const Offer& offer, MenuItem::Function accept) {
    constexpr Color4 usual{218, 201, 168}, greyed{133, 104, 81};
    // The box and the button are both placed from this edge. In a panel 600 wide with a margin of
    // 18 it is 582, and the button stands at 456.
    int right = whole(panel->width()) - offer.margin, y = whole(panel->height() / 2);
    Node* box = drawPanel(panel, "ui_pop_payinfo_box.png", {}, {384, 90}, placeOn(panel, right, y));
    // Makes the box end at that edge and reach to the left from it.
    box->setAnchor(Anchor::right);
    _putTextScale(box, 72, center, localizable(offer.caption),
                  {.size = offer.captionSize,
                   .color = offer.canBuy == CanBuy::Yes ? usual : greyed,
                   .outline = {46, 35, 26},
                   .kerning = 5},
                  135);
    drawBuyBtnIMG(SetButton(panel, "ui_buy_btn.png", std::move(accept),
                            {.name = offer.buttonName, .x = right - 126, .y = y, .z = frontZ}),
                  offer.currency, offer.price, offer.canBuy);
}
