/*
 * Builds one card for each key building, with its picture and its highest level at the given level
 * of the wonder. The strip starts hidden and out to the side, then shows itself and glides to
 * rest. A touch stops it, moves shift it and are recorded, and the release turns the recorded
 * steps into the next glide.
 */
#include "Classes/village/panels/LevelCapStrip.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Touching.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

constexpr int keyBuildings[] = {Building::GoldProduction, Building::GoldStorage, Building::HeroOffice,
                                Building::ArmyOffice};
// Counted from the list, so the row of cards and the far end of the glide both follow when a
// building is added.
constexpr int cardCount = std::size(keyBuildings);
constexpr int cardStep = 165;
constexpr Size iconRoom{140, 106};

/// "icon_1001_02.png" for "obj_1001_02.png"; "" for a picture that is no building's.
std::string iconOf(std::string_view picture) {
    for (std::string_view prefix : {"obj_", "mys_", "sta_", "dec_"})
        if (picture.starts_with(prefix)) return StringReplace(picture, prefix, "icon_");
    return "";
}

}  // namespace

LevelCapStrip::LevelCapStrip(int wonderLevel) {
    setName("LevelCapStrip");
    RefPtr<CActiveObject> caps = game().GetActiveData(wonderLevel);
    for (int i = 0; i < cardCount; ++i) ADD_NewObject(i, keyBuildings[i], levelCapOf(keyBuildings[i], *caps));

    // It follows a finger anywhere on the panel, whose buttons lie below it.
    touchListener()->swallows = false;
    // Its window doesn't grow with the pop-up, so it waits for that.
    setVisible(false);
    // The first glide sets out from here, with no steps recorded yet.
    setPosition(480, 0);
    scheduleOnce("show", 0.3f, [this] {
        setVisible(true);
        setTouch(true);
        RevisionViewLayer();
    });
}

// Cards are 162 wide and stand 165 apart, which leaves gaps of 3; their x runs from 120 to 615.
// The picture is the look that the building has at its cap, not at its present level.
void LevelCapStrip::ADD_NewObject(int index, int objectId, int cap) {
    Node* card =
        drawPanel(this, "ui_build_sc_box2.png", {}, {162, 180}, {static_cast<float>(index * cardStep + 120), 148});
    const Value& row = tables().GameDataByName(objectId);
    std::string iconName = iconOf(game().GetObjectName(objectId, lookOf(row, cap)));
    Sprite* icon = drawSprite(card, iconName, {.y = 35, .anchor = Anchor::bottom});
    // Without a frame the card ends here, with neither name nor level, and the size of the icon
    // isn't divided by.
    if (!icon->frame()) return logLine("ERROR falseT IMAGE = %s", iconName);
    // The tighter side decides, and 1 keeps small icons from being enlarged: 280 by 106 gives 0.5,
    // 1 and 1, so 0.5.
    icon->setScale(std::min({iconRoom.width / icon->width(), iconRoom.height / icon->height(), 1.0f}));

    _putTextScale(card, center, 24, localizable(row["name"].text()), Style::plain.sized(22), card->width() - 16);
    _putStrShadow(card, center, card->height() - 25, formatted("Max Lv:%d", cap), Style::outlined);
}

// A new finger takes over from the one before. The running glide has to stop, or it would go on
// moving the strip under the finger; old steps are dropped so that only this drag counts.
bool LevelCapStrip::onTouchBegan(Touch& touch) {
    finger_ = touch.id();
    steps_.clear();
    stopAllActions();
    return true;
}

// Only the sideways part counts. Steps are kept with their sign turned: 12 to the left is stored
// as 12.
void LevelCapStrip::onTouchMoved(Touch& touch) {
    if (touch.id() != finger_) return;
    setPosition(position() + Vec2{touch.moved().x, 0});
    steps_.push_back(whole(-touch.moved().x));
}

void LevelCapStrip::onTouchEnded(Touch& touch) {
    if (touch.id() == finger_) RevisionViewLayer();
}

// With four cards the end is 210 - 165 * 4 = -450. The glide starts fast and slows down towards
// its target, and y stays as it is.
void LevelCapStrip::RevisionViewLayer() {
    constexpr int end = 210 - cardStep * cardCount;
    Glide glide = glideAfter(steps_, whole(position().x), cardStep, end);
    run(act::ease(Ease::ExponentialOut, act::moveTo(glide.seconds, {static_cast<float>(glide.target), position().y})));
}
