/*
 * Shows one animated skeleton in many states on a single page. A helper creates a knight, starts a
 * looping animation and puts it on the page; the caller then changes the returned knight, for
 * example its time, skin, colour or scale.
 */
#include "desktop/gallery/Pages.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

static Skeleton* addKnight(Node* page, std::string_view animation, Vec2 position) {
    auto knight = Skeleton::create("Knight");
    // The animation has to be playing before a caller can advance it.
    knight->play(0, animation, true);
    knight->setPosition(position);
    page->addChild(knight);
    return knight;
}

RefPtr<Layer> skeletonPage() {
    auto page = Layer::create();

    addCaption(page, "one animation at different moments", {400, 430});
    // The offsets run from 0 to 0.7 seconds, so the row shows eight phases of the same walk side
    // by side.
    for (int i = 0; i < 8; ++i)
        addKnight(page, "walk", {80 + 90 * static_cast<float>(i), 460})->advance(0.1f * static_cast<float>(i));

    addCaption(page, "striking", {1000, 430});
    for (int i = 0; i < 4; ++i)
        addKnight(page, "attk", {860 + 110 * static_cast<float>(i), 460})->advance(0.2f * static_cast<float>(i));

    addCaption(page, "another skin, mirrored, tinted, half seen, larger", {400, 130});
    addKnight(page, "walk", {100, 160})->setSkin("02");
    addKnight(page, "walk", {220, 160})->setScale(-1, 1);
    addKnight(page, "walk", {340, 160})->setColor({120, 255, 120});
    addKnight(page, "walk", {460, 160})->setOpacity(120);
    addKnight(page, "walk", {620, 160})->setScale(2);

    addCaption(page, "with something on its head", {860, 130});
    auto coin = Sprite::fromFrame("coin.png");
    coin->setPosition(0, 60);
    // The coin is given to the skeleton and not to the page, so that it goes along with the head.
    addKnight(page, "walk", {860, 160})->addSprite("head", coin);

    addCaption(page, "on its way", {1100, 130});
    // The move ends after two seconds but the animation loops, so the knight then walks on the
    // spot.
    addKnight(page, "walk", {1000, 160})->run(act::moveTo(2, {1200, 160}));
    return page;
}
