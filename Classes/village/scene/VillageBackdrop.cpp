/*
 * Stacks the far scenery in one layer and shifts its parts by different shares of the map's
 * movement, which gives depth. The constructor builds sky, hills, clouds and far land from a
 * Landscape; follow then places all but the sky from the map's position and zoom. The sky stays
 * where it was drawn.
 */
#include "Classes/village/scene/VillageBackdrop.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/Landscape.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

static constexpr Vec2 hillsHome{MidX, Height - 430};

VillageBackdrop::VillageBackdrop(const Landscape& land) : skyPicture_(land.sky()), landPicture_(land.groundBack()) {
    sky_ = drawSprite(this, skyPicture_);
    constexpr float overhang = 1.12f;  // the village quakes and shrinks at the end of an age
    // A picture half as wide as the screen is stretched 2.24 times across. The test avoids
    // dividing by a width of zero.
    if (sky_->width() > 0) sky_->setScale(overhang * Width / sky_->width(), overhang);

    auto horizon = Node::create();
    addChild(horizon);
    horizon_ = horizon;
    hills_ = drawSprite(horizon, land.hills(), {.name = "back_img", .z = 2, .scale = 2, .anchor = Anchor::bottom});
    drawClouds(land);
    farLand_ = drawSprite(this, landPicture_, {.x = 0, .y = 0, .anchor = Anchor::bottomLeft});
}

void VillageBackdrop::drawClouds(const Landscape& land) {
    // The hills have z 2 and were added before, so clouds with z 2 lie over them and clouds with z
    // 1 behind.
    Sprite* clouds = drawSprite(horizon_, land.clouds(),
                                {.x = 350, .y = Height - 100, .z = land.cloudsPassBeforeHills() ? 2 : 1, .scale = 2});
    if (!land.cloudsDrift()) return;
    auto atLeftEdge = [] { return Vec2{0, static_cast<float>(Height - 300 + Random::below(150))}; };
    clouds->setPosition(atLeftEdge());
    // The return height is drawn once, when the action is built, so later crossings share it; the
    // first has its own.
    clouds->run(act::forever(act::sequence({act::moveBy(90, {Width, 0}), act::place(atLeftEdge())})));
}

void VillageBackdrop::follow(Vec2 mapPosition, float zoom) {
    const CWorldMap& grid = *CWorldMap::getInstance();
    float widestZoom = (Width + 20.0f) / static_cast<float>(grid.mapWidth());
    // At the zoom where the map is 20 wider than the screen the second term is zero. With a map
    // 1000 high, zooming in by 0.1 more lowers the horizon by 100.
    horizon_->setPosition(0, mapPosition.y / 2 - (zoom - widestZoom) * static_cast<float>(grid.mapHeight()));
    // Counts on top of the horizon's own shift, as the hills are its child.
    hills_->setPosition(hillsHome + mapPosition / 30);
    farLand_->setScale(2 * grid.sizeScale() * zoom);
    farLand_->setPosition(mapPosition.x, MidY / 2 + mapPosition.y / 2 + 100);
}

void VillageBackdrop::darken() {
    setGray(sky_);
    hills_->setColor({128, 128, 128});
}

void VillageBackdrop::brighten() {
    normalSprite(sky_);
    // The hills recover over two seconds, while the sky changes at once.
    hills_->run(act::tintTo(2, {}));
}

void VillageBackdrop::unload() {
    removeFromParent();
    removeSpriteCache(skyPicture_);
    removeSpriteCache(landPicture_);
}
