/*
 * Covers the screen with a tip and holds the back key until the layer is cleaned up. The number
 * chosen in `showLoading` names both picture and text, and `cleanup` needs it again to release the
 * picture. Fading works on the children, while the layer itself stays to catch touches until it is
 * removed.
 */
#include "Classes/app/LoadingLayer.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

/// One or two lines.
static std::string tipText(int tip) {
    struct Keys {
        std::string_view first, second;
    };
    static constexpr Keys keys[LoadingLayer::tipCount] = {
        {"029", ""}, {"030", ""}, {"031", "032"}, {"033", "034"}, {"035", "036"}, {"037", ""}, {"038", ""},
        {"039", ""}, {"040", ""}, {"041", ""},    {"042", ""},    {"043", ""},    {"044", ""}, {"045", "046"},
    };
    auto line = [](std::string_view key) { return localizable(formatted("LoadingLayer_%s", key)); };
    const Keys& shown = keys[tip >= 1 && tip <= LoadingLayer::tipCount ? tip - 1 : 0];
    return shown.second.empty() ? line(shown.first) : line(shown.first) + "\n" + line(shown.second);
}

static std::string tipPicture(int tip) { return formatted("loading_tip%02d.png", tip); }

RefPtr<LoadingLayer> LoadingLayer::create() { return makeWith<LoadingLayer>(&LoadingLayer::init); }

bool LoadingLayer::init() {
    setTouchEnabled(true);
    return true;
}

void LoadingLayer::showLoading(int tip) {
    backKey().lockFor(this);
    // The random number runs from 0 to 13, so one is added to reach tips 1 to 14.
    tip_ = tip == randomTip ? Random::below(tipCount) + 1 : tip;
    logLine("idx : %d", tip_);

    // Without its picture the tip gets no heading and no text either, but the lock on the key
    // holds.
    if (!drawSprite(this, tipPicture(tip_))->frame()) return;
    drawSprite(this, "loading_tip_text.png", {.x = 180, .y = 198});
    Label* label = _putStrShadow(this, 640, 108, tipText(tip_),
                                 {.size = 25, .outline = black, .kerning = 5, .align = Align::Left}, 2);
    label->setAnchor({0.5f, 0.5f});
    label->setAlign(Align::Center, AlignV::Center);
}

void LoadingLayer::fadeLoading() {
    for (Node* part : children()) part->run(act::sequence({act::fadeOut(0.3f), act::removeSelf()}));
    // Leaves the fades of 0.3 seconds time to finish before everything is removed.
    callAfter(0.5f, this, &LoadingLayer::removeLoading);
}

void LoadingLayer::removeLoading() {
    removeAllChildren();
    removeFromParent();
}

void LoadingLayer::cleanup() {
    // Zero means that `showLoading` never ran, so there is no picture to release.
    if (tip_ > 0) removeSpriteCache(tipPicture(tip_));
    backKey().unlock(this);
    Layer::cleanup();
}
