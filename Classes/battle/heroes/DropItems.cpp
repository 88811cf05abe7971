/*
 * Potions pass through two lists here: pictures that lie on the field, then sprites that fly to
 * the hero. `doCollisionItem` takes an item from the first to the second once the player's hero is
 * near, and `doMoveGetItem` carries it to him and applies its effect. Both lists hold weak
 * pointers, because a picture can leave the field by itself when its time runs out, so both passes
 * end by dropping the dead entries.
 */
#include "Classes/battle/heroes/DropItems.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float pickUpReach = 150;
constexpr float arrivalDistance = 20;
constexpr int topSpeed = 16;

void showPotionEffect(CBattleUnit& hero) {
    Sprite* light = drawSprite(&hero, "ui_potion_ef.png", {.y = -50, .z = BattleZ::Effect, .anchor = Anchor::bottom});
    light->setColor({0, 212, 0});
    light->run(act::sequence({act::together({act::fadeOut(1), act::moveBy(0.7f, {0, 100})}), act::removeSelf()}));
}

}  // namespace

void DropItems::onDropItem(Node* item) {
    item->run(act::sequence({act::wait(8), act::fadeOut(2), act::removeSelf()}));
    lying_.emplace_back(item);
}

void DropItems::clear() {
    // The list is emptied before the pictures go. Items that already fly to the hero are in the
    // other list and stay.
    for (Node* item : std::exchange(lying_, {}))
        if (item) item->removeFromParent();
}

void DropItems::doCollisionItem() {
    const CBattleUnit* hero = scene->heroes->steeredHero();
    if (!hero) return;
    // Only the horizontal distance counts. `pickUp` takes the picture off the field but leaves
    // this list alone, so the loop stays valid and the entry goes in the line below.
    for (Node* item : lying_)
        if (item && item->parent() && std::abs(item->position().x - hero->position().x) < pickUpReach) pickUp(*item);
    std::erase_if(lying_, [](const Node* item) { return !item || !item->parent(); });
}

// A new sprite takes the place of the lying picture, whose own fading would otherwise go on during
// the flight. The item is removed last, after its tag and position have been read, since removal
// may destroy it.
void DropItems::pickUp(Node& item) {
    auto kind = DropKind{item.tag()};
    float scale = kind == DropKind::SmallFever ? 0.5f : 1;
    Sprite* sprite = drawSprite(scene->fieldNode(), "ui_war_item_01.png",
                                {.z = BattleZ::Front, .scale = scale, .anchor = Anchor::bottom});
    sprite->setPosition(item.position());
    setBright(sprite);
    sprite->run(act::forever(getAnimate("ui_war_item_", 1, 4, 0.06f)));
    sprite->run(doScaleRepeat(scale * 1.1f, scale, 0.2f));
    items_.push_back({.kind = kind, .sprite = sprite});
    item.removeFromParent();
}

void DropItems::doMoveGetItem(CBattleUnit& hero) {
    for (CItemDat& item : items_) {
        if (!item.sprite) continue;
        Vec2 way = hero.position() - item.sprite->position();
        // The limit of 20 is wider than the longest step of 16, so an item cannot swing to and fro
        // over a standing hero, and the direction below is never taken from a zero vector.
        if (way.length() < arrivalDistance) {
            use(item.kind, hero);
            std::exchange(item.sprite, nullptr)->removeFromParent();
            continue;
        }
        // From its first value of 1 the speed goes 5, 9, 13 and then stays at 16.
        item.speed = std::min(item.speed + 4, topSpeed);
        item.sprite->setPosition(item.sprite->position() + way.normalized() * static_cast<float>(item.speed));
    }
    std::erase_if(items_, [](const CItemDat& item) { return !item.sprite; });
}

void DropItems::use(DropKind kind, CBattleUnit& hero) {
    using enum DropKind;
    game().PlayEffect(BattleSound::ItemTaken);
    if (kind == SmallHeal || kind == LargeHeal) {
        hero.hp = std::min(hero.hp + _sectioni64(hero.maxHp, kind == SmallHeal ? 5 : 20), hero.maxHp);
        hero.gauge->setHpGage();
    } else if (kind == SmallFever || kind == LargeFever) {
        scene->fever->doActionFeverPoint(kind == SmallFever ? 5 : 10);
        showPotionEffect(hero);
    }
    BattleSide& gauge = scene->sides.player;
    gauge.cost = std::min(gauge.cost, gauge.maxCost);
}
