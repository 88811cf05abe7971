/*
 * Puts skeleton figures on the screen, dresses them, fills their slots and builds frame animations
 * from numbered pictures. Most figures come from `game().getSkeleton`; `stand` gives standing ones
 * their pose and place, while `drawSkeletonAction` runs effects and arranges their end. Skins and
 * weapons are chosen by names formatted from levels, grades and ids. The animation builders share
 * `framesOf` and differ in how they look up a picture. A missing figure comes back as null, and
 * the dressing and slot functions accept that null and do nothing.
 */
#include "Classes/common/drawing/Figures.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/RenderTarget.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

// ---- On the screen

namespace {

// The bottom centre is the anchor, so the place is where the feet stand. A skew of 180 on the
// second axis mirrors the figure from left to right.
Skeleton* stand(Node* parent, const RefPtr<Skeleton>& figure, int x, int y, int z, int tag) {
    if (!parent || !figure) return nullptr;
    figure->setAnchor({0.5f, 0});
    figure->play(0, "stand", true);
    figure->setSkew({0, 180});
    figure->setPosition(placeOn(parent, x, y));
    parent->addChild(figure, z, tag);
    return figure;
}

}  // namespace

RefPtr<Skeleton> getSkeleton(std::string_view name) {
    RefPtr<Skeleton> figure = game().getSkeleton(name);
    if (figure) figure->setAnchor({0.5f, 0});
    return figure;
}

Skeleton* drawSkeleton(Node* parent, std::string_view name, int x, int y, int z, int tag) {
    return stand(parent, getSkeleton(name), x, y, z, tag);
}

Skeleton* drawSkeletonFile(Node* parent, std::string_view name, int x, int y, int z, int tag) {
    // Existence is checked before creating, so a missing figure is reported by name and nothing is
    // added to the parent.
    if (SkeletonData::exists(name)) return stand(parent, Skeleton::create(name), x, y, z, tag);
    reportMissing("skeleton", name);
    return nullptr;
}

void removeNode(Node* node) { node->removeFromParent(); }

Skeleton* drawSkeletonAction(Node* parent, Vec2 place, const FigureEffect& effect) {
    RefPtr<Skeleton> figure = parent ? game().getSkeleton(effect.figure) : nullptr;
    if (!figure) return nullptr;
    bool plays = figure->play(0, effect.animation, effect.loop == Loop::Yes);
    // A figure that cannot play the animation is still shown when a time is given. Without a time
    // its length would have to come from the animation, so it is reported and dropped.
    if (!plays && effect.seconds <= 0) {
        reportMissing("animation", formatted("%s of %s", effect.animation, effect.figure));
        return nullptr;
    }
    figure->setBlend(effect.blend);
    // `center` arrives here as a float inside the `Vec2`; `whole` makes it an integer again, so
    // that `placeOn` can recognise it.
    figure->setPosition(placeOn(parent, whole(place.x), whole(place.y)));
    figure->setScale(effect.scale);
    parent->addChild(figure, effect.z, effect.tag);
    if (effect.done) {
        // The end is timed by `seconds` if given, otherwise by the animation's length, even when
        // it loops. An effect with an empty `done` skips this block: it stays on its parent and is
        // not listed in `effectNodes`.
        callAfter(effect.seconds > 0 ? effect.seconds : figure->playingLength(), figure, effect.done);
        // Entries whose node is gone read as null. Clearing them before each addition keeps the
        // list from growing with finished effects.
        std::erase_if(game().effectNodes, [](Node* node) { return !node; });
        game().effectNodes.emplace_back(figure);
    }
    return figure;
}

void drawNextAction(Node* figure, float delay, std::string_view animation) {
    if (!figure) return;
    // The name is copied into the callback because the view's text may be gone by the time the
    // delay ends.
    callAfter(delay, figure,
              [name = std::string(animation)](Node* node) { game().drawNextSkeletonAction(node, name); });
}

void getSkeletonAnchorPointAndContentSize(Skeleton* figure, Vec2& anchor, Size& size) {
    anchor = {0.5f, 0};
    size = {};
    if (!figure) return;
    Vec2 position = figure->position(), scale = figure->scale();
    // Measured at scale 1, so the results do not depend on the figure's present scale, which is
    // put back along with its position after drawing.
    figure->setScale(1);
    Size box = figure->boundingBox().size();
    // The feet go to the middle of a target twice the box's size, leaving a full box of room on
    // every side. Parts that reach below or beside the feet are caught too.
    figure->setPosition(box.width, box.height);
    auto target = RenderTarget::create(static_cast<int>(box.width * 2), static_cast<int>(box.height * 2));
    target->begin(Color4(0, 0, 0, 0));
    target->add(figure);
    target->end();
    figure->setScale(scale.x, scale.y);
    figure->setPosition(position);

    Image image = target->read();
    // The limits start inside out, so the first visible pixel sets them all. If none is found,
    // `right` stays below `left` and the defaults from the top remain, which also avoids dividing
    // by an empty size.
    int left = image.width, right = 0, top = image.height, bottom = 0;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            if (image.at(x, y).a == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    }
    if (right < left) return;
    constexpr float margin = 4;
    size = {static_cast<float>(right - left) + 2 * margin, static_cast<float>(bottom - top) + 2 * margin};
    // Image rows count downwards, with the feet at column `box.width` and row `box.height`. For a
    // box of 100 by 80 with pixels in columns 60 to 140 and rows 10 to 90, the size is 88 by 88
    // and the anchor (44 / 88, 14 / 88), about (0.5, 0.16).
    anchor = {(box.width - static_cast<float>(left) + margin) / size.width,
              (static_cast<float>(bottom) - box.height + margin) / size.height};
}

// ---- What it wears

namespace {

constexpr std::string_view weaponSlot = "_swords";

void showWeapon(Skeleton* hero, const std::string& id) { hero->setSprite(weaponSlot, id + ".png", "swords/" + id); }

}  // namespace

// Each limit belongs to the higher skin: level 9 has skin 1, level 10 has 2, level 30 has 3 and
// level 50 has 4.
int getHeroSkin(int level) { return level < 10 ? 1 : level < 30 ? 2 : level < 50 ? 3 : 4; }

std::string heroFace(int heroId, int level) {
    // Hero 0 at level 30 gives "ui_face_01_03.png".
    return formatted("ui_face_%02d_%02d.png", std::max(heroId, 1), getHeroSkin(level));
}

void setHeroSkin(Skeleton* hero, int level) {
    if (!hero) return;
    hero->setSkin(formatted("%02d", getHeroSkin(level)));
    // Slots keep showing the old skin's attachments until they are reset. The reset covers all
    // slots, so changes made with `changeSlot` belong after this call.
    hero->setSlotsToSetupPose();
}

void setArmySkin(Skeleton* army, int grade) {
    // Grade 0 asks for skin "01". If the army lacks the wanted skin, "01" to "06" are tried in
    // order and the first accepted one stays.
    if (!army || army->setSkin(formatted("%02d", grade + 1))) return;
    for (int skin = 1; skin <= 6; ++skin)
        if (army->setSkin(formatted("%02d", skin))) return;
}

void setEquipBaseItem(Skeleton* hero, int heroId) {
    // By hero, from 1.
    constexpr const char* weapons[] = {"ID_13001", "ID_11001", "ID_11001", "ID_13001", "ID_12001",
                                       "ID_12001", "ID_13001", "ID_12001", "ID_11001"};
    // Hero 5 reads index 4 and gets "ID_12001". An id outside 1 to 9 leaves the weapon unchanged.
    if (hero && heroId >= 1 && heroId <= static_cast<int>(std::size(weapons))) showWeapon(hero, weapons[heroId - 1]);
}

bool setEquipItemView(const CEquipItem* item, Skeleton* hero, int heroId) {
    // Location 0 is the weapon's; items of other locations are refused. The hero's id matters only
    // in being other than 0.
    if (!item || !hero || heroId == 0 || item->location != 0) return false;
    showWeapon(hero, formatted("ID_%04d", item->itemId));
    return true;
}

void drawWeaponAura(Skeleton* army, int armyId) {
    std::string name = formatted("WarUnit%03d_aura", armyId);
    // `figure` is only a view of `name`, which therefore has to live until both calls are done.
    // The empty `done` keeps the aura on the army until someone removes it.
    FigureEffect aura{.figure = name, .animation = "aura", .loop = Loop::Yes, .z = -1, .done = {}};
    drawSkeletonAction(army, {center, 0}, aura);
    // The same figure is added a second time, now in front of the army and with additive blending,
    // so the glow also lies over it.
    aura.blend = Blend::additive();
    aura.z = frontZ;
    drawSkeletonAction(army, {center, 0}, aura);
}

// ---- Its slots

void changeSlot(Skeleton* figure, std::string_view slot, std::string_view attachment) {
    if (figure) figure->setAttachment(slot, attachment);
}

void addSlotSkeleton(Skeleton* figure, std::string_view slot, Skeleton* child) {
    if (figure) figure->addSkeleton(slot, child);
}

void addSlotAnimate(Skeleton* figure, std::string_view slot, std::string_view picture, int count) {
    RefPtr<EffSprite> light = figure ? GetSprite(picture) : nullptr;
    constexpr size_t numberAndEnding = std::string_view("00.png").size();
    // The length check protects `remove_suffix`, which must not cut more than there is.
    // "glow01.png" loses six characters and becomes the base "glow"; a count of 5 then runs
    // through 01 to 04.
    if (!light || !light->frame() || picture.size() < numberAndEnding) return;
    picture.remove_suffix(numberAndEnding);
    light->setBlend(Blend::additive());
    light->run(act::forever(getAnimateFile(picture, 1, count, 0.06f)));
    figure->addSprite(slot, light);
}

// ---- Pictures one after the other

namespace {

template <class Find>
RefPtr<TimedAction> framesOf(std::string_view base, const std::vector<int>& numbers, float secondsEach, Find find) {
    std::vector<RefPtr<SpriteFrame>> frames;
    // A picture that is not found enters the list as null; nothing is filtered here.
    for (int number : numbers) frames.push_back(find(formatted("%s%02d.png", base, number)));
    return act::frames(secondsEach, std::move(frames));
}

std::vector<int> numbersBetween(int first, int end) {
    std::vector<int> numbers;
    for (int number = first; number < end; ++number) numbers.push_back(number);
    return numbers;
}

}  // namespace

RefPtr<TimedAction> getAnimate(std::string_view base, int first, int end, float secondsEach) {
    return framesOf(base, numbersBetween(first, end), secondsEach, [](const std::string& name) {
        SpriteFrame* frame = Pictures::frame(name);
        if (!frame) reportMissing("frame", name);
        return frame;
    });
}

RefPtr<TimedAction> getAnimateFile(std::string_view base, int first, int end, float secondsEach) {
    return getAnimateVectorFile(base, numbersBetween(first, end), secondsEach);
}

RefPtr<TimedAction> getAnimateVectorFile(std::string_view base, const std::vector<int>& numbers, float secondsEach) {
    // Passing `GetPicture` makes this variant fall back to single files and register them. Unlike
    // `getAnimate`, it does not report a missing picture itself.
    return framesOf(base, numbers, secondsEach, GetPicture);
}
