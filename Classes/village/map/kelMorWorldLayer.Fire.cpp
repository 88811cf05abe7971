/*
 * Shows the village burnt down and lets the player restore it. SetFireEffect(true) hides the
 * interface, lays a picture of broken ground over the map and adds smoke and a recovery button to
 * the scene. The button calls RecoveryMap, which widens a hole in that cover until the village
 * shows through; removeBrokenMap then clears up and calls SetFireEffect(false). burnt_ holds which
 * of the two states the map is in, and the tags are how the later steps find what the first one
 * drew.
 */
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/Landscape.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Actions.h"

namespace {

constexpr int brokenGroundTag = 504;
constexpr int recoverySound = 13;
constexpr float recoverySeconds = 2;
constexpr std::string_view holePicture = "ui_broken_hole.png";
constexpr std::string_view rimPicture = "ui_broken_hole2.png";

struct Smoke {
    int tag;
    Vec2 place;
    float rotation;
    float wayOut;
};
// The last number is how far a cloud drifts sideways in RecoveryMap: the left one goes left by
// half a screen, the right one goes right by one and a half.
constexpr Smoke smokes[] = {
    {506, {MidX / 2 - 45, -MidY / 2}, 310, -MidX},
    {507, {MidX + MidX / 2, -MidY / 2}, 0, Width + MidX},
};

act::TimedPtr thenGone(TimedAction* action) { return act::sequence({action, act::removeSelf()}); }

/// Tiles, fences, trees and statues leave none.
bool leavesRubble(const CObjectManager& building) { return building.type().belongsToVillage() || building.isMystery; }

}  // namespace

void kelMorWorldLayer::SetFireEffect(bool burning) {
    // A repeated call with the same state ends here; otherwise a second cover, more smoke and
    // another button would be drawn over the first.
    if (std::exchange(burnt_, burning) == burning) return;
    _enableButtons(this, !burning);
    if (!burning) {
        // The depths are reckoned anew from where the buildings stand.
        for (const auto& building : game_->buildings) building->setZOrder(depthOf(*building));
        return;
    }
    game_->PushStatus(VillageStatus::Fire);
    game_->uiLayer->setVisible(false);
    drawBrokenGround();

    Node* scene = game_->gameScene;
    for (const Smoke& smoke : smokes)
        if (auto cloud = Particles::fromFile("pt_smoke.plist")) {
            cloud->setRotation(smoke.rotation);
            drawSprite(scene, cloud,
                       {.x = smoke.place.x, .y = smoke.place.y, .z = frontZ, .scale = 4, .tag = smoke.tag});
        }
    SetButton(scene, {"ui_buy_btn02.png", "ui_txt_recoverymap.png"}, {this, &kelMorWorldLayer::RecoveryMap},
              {.name = "RecoveryButton",
               .x = Width - 135,
               .y = 69,
               .z = 5003,
               .tag = recoveryButtonTag,
               .press = Press::Grow});
}

/// It covers the whole village, but for a hole that is closed until the recovery.
void kelMorWorldLayer::drawBrokenGround() {
    float scale = CWorldMap::getInstance()->sizeScale();
    RefPtr<Sprite> hole = GetSprite(holePicture);
    auto cover = ClippingNode::create(hole);
    // Inverted, the cover is drawn everywhere except where the hole's picture is. At scale 0 that
    // picture covers nothing, so the ground is whole; the larger it grows, the more of the village
    // appears.
    cover->setInverted(true);
    cover->setAlphaThreshold(0.5f);
    addChild(cover, MapZ::Wall, brokenGroundTag);

    Sprite* ground = drawSprite(cover, Landscape(*game_).brokenGround(),
                                {.x = 0, .y = 0, .scale = scale, .tag = 1, .anchor = Anchor::bottomLeft});
    // The ground's size is in its own points, while the hole is placed in those of the cover,
    // hence the factor.
    hole->setPosition(ground->contentSize().middle() * scale);
    hole->setScale(0);
    for (const auto& building : game_->buildings) {
        if (!leavesRubble(*building)) continue;
        Vec2 place = building->position() * 0.76f;  // the ground is drawn larger by as much
        // The rubble is chosen by footprint: a building of footprint 3 gets ui_broken_03.png.
        drawSprite(ground, formatted("ui_broken_%02d.png", building->footprint),
                   {.x = whole(place.x), .y = whole(place.y), .z = 99'999, .anchor = Anchor::bottomLeft});
    }
}

void kelMorWorldLayer::RecoveryMap(Node* button) {
    kelMorGameScene* scene = game_->gameScene;
    game_->PlayEffect(recoverySound);
    // Hidden at once, so it cannot be pressed again; its parent is removed only after the two
    // seconds.
    button->setVisible(false);
    button->parent()->run(thenGone(act::wait(recoverySeconds)));
    for (const Smoke& smoke : smokes)
        if (Node* cloud = scene->childByTag(smoke.tag)) cloud->run(thenGone(act::moveBy(1, {smoke.wayOut, 0})));
    scene->SetFireFinsish();

    auto* cover = child<ClippingNode>(brokenGroundTag);
    if (!cover) return;
    Vec2 middle = cover->stencil()->position();
    // The rim starts at the hole's place and scale and grows to 10 in the same time, which keeps
    // it on the edge of the opening.
    Place inMiddle{.x = whole(middle.x), .y = whole(middle.y), .z = MapZ::Wall, .scale = 0};
    cover->stencil()->run(act::scaleTo(recoverySeconds, 10));
    drawSprite(this, rimPicture, inMiddle)->run(thenGone(act::scaleTo(recoverySeconds, 10)));
    if (auto ring = Particles::fromFile("pt_ring.plist")) {
        inMiddle.scale = 0.1f;
        drawSprite(this, ring, inMiddle);
        // scaleBy multiplies, so the ring grows from 0.1 to 8.
        ring->run(thenGone(act::scaleBy(recoverySeconds, 80)));
    }
    // Slightly later than the two seconds of widening, so that the cover goes when the opening has
    // reached its full size.
    callAfter(2.2f, cover, {this, &kelMorWorldLayer::removeBrokenMap});
}

void kelMorWorldLayer::removeBrokenMap() {
    // The cover goes first, since it still shows the pictures that are then dropped from the
    // cache.
    removeChildByTag(brokenGroundTag);
    removeSpriteCache(Landscape(*game_).brokenGround());
    removeSpriteCache(holePicture);
    removeSpriteCache(rimPicture);
    // Comes before the next status, so the map no longer counts as burnt when that is pushed.
    SetFireEffect(false);
    // An event that waits to be shown in the shop takes the place of the report.
    game_->PushStatus(game_->shopNoticePending ? VillageStatus::BackToVillage : VillageStatus::AttackReport);
    game_->gameScene->allowNotices();
}
