/*
 * Plays the change of age in two halves, with the rebuilding of the village between them. The
 * first shakes the scene, grows a ring, turns the screen white and pushes NewAge. The second
 * starts with closeWorldUpgrade, shows title, line and stars, then clears the layer and pushes
 * BackToVillage. Each step starts the next by a timer or at the end of an action, so stopping this
 * layer's actions early would break the chain.
 */
#include "Classes/village/scene/kelMorEffectLayer.h"

#include "Classes/Shake/Shake.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Shapes.h"

#include <algorithm>

static constexpr std::string_view sheet = "UI_CivilUpgrade.plist";

namespace Tag {
enum : int { Ring = 100, Flash = 101, Title = 102, Line = 103, TitleStar = 104 };
}

// A picture half as wide as the screen gets 2. The minimum of 1 keeps a picture without width from
// dividing by zero.
static float toScreenWidth(const Node* picture) { return Width / std::max(picture->width(), 1.0f); }

void kelMorEffectLayer::initWorldUpgrade() {
    logLine("init World Upgrade start");
    addPlistCache(sheet);
    game().StopBGM();
    game().PlayBGM(Music::AgeUp);
    drawWorldUpgrade();
}

void kelMorEffectLayer::drawWorldUpgrade() {
    if (auto particles = Particles::fromFile("eff_upgrade.plist")) {
        drawSprite(this, particles, {.z = 99'000, .scale = 2.5f});
        particles_ = particles;
    }
    if (auto* ground = game().worldLayer->child<EffSprite>(kelMorWorldLayer::groundTag)) ground->setFlap();
    game().gameScene->run(doScaleRepeat(1.05f, 0.95f, 0.1f));
    // The shake lasts 5 seconds, but the ring starts after 3 and needs 0.5, so drawFlash cuts the
    // shake short.
    game().gameScene->run(Shake::actionWithDuration(5, 10, 10));
    callAfter(3, this, &kelMorEffectLayer::drawRing);
}

void kelMorEffectLayer::drawRing() {
    Sprite* ring = drawSprite(this, "ring.png", {.tag = Tag::Ring});
    ring->run(act::sequence({act::scaleTo(0.5f, toScreenWidth(ring)), act::call(this, &kelMorEffectLayer::drawFlash)}));
}

void kelMorEffectLayer::drawFlash() {
    Node* village = game().gameScene;
    // The scene may be stopped in mid-shake, off its place and scaled; without the two lines below
    // it would stay so.
    village->stopAllActions();
    village->setPosition(0, 0);
    village->setScale(1);
    auto flash = ColorLayer::create(white);
    addChild(flash, 1, Tag::Flash);
    // The white stays up after this call. closeWorldUpgrade takes it away once the new village
    // stands behind it.
    callAfter(1, flash, [] { game().PushStatus(VillageStatus::NewAge); });
}

void kelMorEffectLayer::closeWorldUpgrade() {
    removeChildByTag(Tag::Ring);
    removeChildByTag(Tag::Flash);
    addPlistCache(sheet);
    drawSprite(this, "title_01.png", {.name = "NewAgeTitle", .scale = 2, .tag = Tag::Title});
    Sprite* line = drawSprite(this, "line_01.png", {.tag = Tag::Line});
    line->setScale(toScreenWidth(line), 2);
    line->run(act::sequence({getAnimate("line_", 1, 6, 0.1f), act::call(this, &kelMorEffectLayer::drawStars)}));
}

void kelMorEffectLayer::drawStars() {
    removeChildByTag(Tag::Line);
    // The particles have been there since the first half; the pointer is null if their file gave
    // none.
    if (particles_) particles_->run(act::moveBy(1, {MidX, 2 * Height}));
    childByTag(Tag::Title)
        ->run(act::sequence({act::fadeOut(2), act::call(this, &kelMorEffectLayer::releaseWorldUpgrade)}));
    drawSprite(this, "title_star_01.png", {.tag = Tag::TitleStar})->run(getAnimate("title_star_", 1, 6, 0.2f));

    for (int i = 0; i < 10; ++i) {
        Sprite* star =
            drawSprite(this, "building_star_01.png", {.x = Random::below(Width) - 50, .y = Random::below(Height)});
        // 10 of 60 values, so about one star in six waits a second. Its eight pictures of 0.15
        // seconds then end at 2.2, after the title's fade of 2 has already cleared the layer.
        bool comesLate = Random::below(60) >= 50;
        star->run(act::sequence(
            {act::wait(comesLate ? 1 : 0), getAnimate("building_star_", 1, 8, 0.15f), act::removeSelf()}));
    }
}

void kelMorEffectLayer::releaseWorldUpgrade() {
    stopAllActions();
    removeAllChildren();
    // Comes after the children are gone, as they show pictures of this sheet.
    removePlistCache(sheet);
    // Gives back the touches and buttons that beginAgeUp took away.
    game().PushStatus(VillageStatus::BackToVillage);
}
