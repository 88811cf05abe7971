/*
 * Loads building pictures on demand and plays the short effects on top of a building. Each effect
 * hangs its sprites into the building as children and lets a sequence end with their removal, so
 * callers have nothing to clean up. Only the loops of `playFrames` and `pulse` go on until
 * something stops them.
 */
#include "Classes/village/buildings/BuildingPictures.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"

#include <numbers>

std::string withEnding(std::string_view picture, std::string_view ending) {
    // Only the last dot counts. A name without one is kept whole, and the ending is added to it.
    return std::string(picture.substr(0, picture.rfind('.'))).append(ending);
}

SpriteFrame* loadFrame(std::string_view picture) {
    // A frame that is already there saves the sheet. Otherwise "a.png" loads "a.plist" and is
    // looked up a second time.
    if (SpriteFrame* loaded = Pictures::frame(picture)) return loaded;
    std::string sheet = withEnding(picture, ".plist");
    Pictures::addSheet(sheet);
    SpriteFrame* frame = Pictures::frame(picture);
    if (!frame) logLine("ERROR: %s", sheet);
    return frame;
}

void playFrames(Sprite* sprite, const Value& pictures) {
    constexpr float secondsEach = 0.2f;
    std::vector<RefPtr<SpriteFrame>> frames;
    for (const Value& picture : pictures.items())
        if (SpriteFrame* frame = Pictures::frame(picture.text())) frames.emplace_back(frame);
    // This also happens when no picture of the list is loaded; the sprite then stands still.
    sprite->stopAllActions();
    if (!frames.empty()) sprite->run(act::forever(act::frames(secondsEach, std::move(frames))));
}

void pulse(Node* icon) {
    // Two beats of 0.4 seconds and the wait make a round of 3.3 seconds.
    auto beat = act::sequence({act::scaleTo(0.3f, 1.2f), act::scaleTo(0.1f, 1)});
    icon->run(act::forever(act::sequence({act::repeat(2, beat), act::wait(2.5f)})));
}

// ---- Gains

static float randomBelow(int count) { return static_cast<float>(Random::below(count)); }

static RefPtr<Sprite> iconOf(int product) {
    if (product != 0) return GetSprite(productOf(product).icon);
    return GetSprite(formatted("UI_star%02d.png", 1 + Random::below(2)));
}

void doActionMoveProduct(Sprite* building, int product) {
    constexpr int icons = 9, iconZ = 99'997;
    const Vec2 from{std::trunc(building->width() / 2), std::trunc(building->height() + 5)};
    for (int i = 0; i < icons; ++i) {
        RefPtr<Sprite> icon = iconOf(product);
        if (!icon) continue;
        drawSprite(building, icon, {.x = from.x, .y = from.y, .z = iconZ, .scale = 0.7f + randomBelow(40) / 100});
        // Each icon has its own slice of ten degrees, so they spread evenly: number 3 flies at 30
        // to under 40 degrees, and to the left, because it is odd.
        float angle = (static_cast<float>(i * 10) + randomBelow(10)) * std::numbers::pi_v<float> / 180;
        float radius = 80 + randomBelow(25);
        Vec2 top = from + Vec2{i % 2 == 0 ? std::cos(angle) : -std::cos(angle), std::sin(angle)} * radius;
        icon->setRotation(randomBelow(360));
        icon->run(act::curveTo(0.6f, top, top, top - Vec2{0, 25}));
        icon->run(act::rotateBy(0.6f, -randomBelow(360)));
        // Wait and fade add up to the 0.6 seconds of the flight, so the icon vanishes as it lands.
        icon->run(act::sequence({act::wait(0.2f), act::fadeOut(0.4f), act::removeSelf()}));
    }

    RefPtr<Sprite> echo = Sprite::withFrame(building->frame());
    if (!echo) return;
    drawSprite(building, echo, {.z = -1});
    echo->setFlipX(building->isFlippedX());
    auto swell = act::together({act::scaleTo(0.3f, building->scale().x * 1.15f), act::fadeTo(0.3f, 128)});
    echo->run(act::sequence({swell, act::removeSelf()}));
}

void doActionProductNum(Node* building, int amount) {
    constexpr int firstTag = 33'000, mostDigits = 10, digitWidth = 20;
    // Digits of an earlier amount may still be hopping under the same tags, and the loop below
    // would animate them again. Ten places are enough for the largest `int`.
    for (int place = 0; place < mostDigits; ++place) building->removeChildByTag(firstTag + place);
    _putImgNumSize(building, whole(building->width() / 2 - 20), whole(building->height() + 20), Align::Center, amount,
                   "_number_", digitWidth, firstTag);
    // The tags must follow each other without a gap, as the first missing one ends the loop. The
    // place also sets the delay: the third digit waits 0.4 seconds.
    for (int place = 0; Node* digit = building->childByTag(firstTag + place); ++place) {
        float scale = digit->scale().x;
        auto hop = act::sequence({act::moveBy(0.3f, {0, 5}), act::moveBy(0.3f, {0, -5})});
        auto swell = act::sequence({act::scaleTo(0.3f, scale * 2), act::scaleTo(0.3f, scale * 1.2f)});
        digit->run(act::sequence({act::wait(0.2f * static_cast<float>(place)),
                                  act::together({hop, swell, act::fadeTo(0.8f, 0)}), act::removeSelf()}));
    }
}

void doActionXp(Node* building, int amount) {
    constexpr int aboveNamePlate = 5005;
    Sprite* sign = drawSprite(building, "MainUI_level_sim.png",
                              {.name = "ExperienceSign", .y = building->height() - 5, .z = aboveNamePlate});
    // The number is a child of the sign, and so rises and disappears with it.
    _putStrImg(sign, center, center, Align::Center, formatted("+%d", amount), "_num_ex", 0);
    sign->run(act::sequence({act::moveBy(1, {0, sign->height()}), act::wait(1), act::removeSelf()}));
}
