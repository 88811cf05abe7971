/*
 * Turns an empty unit into an army, a hero, a gate or a block. Each public method copies the raw
 * numbers of its card or table; those for armies and heroes then add bonuses. After that comes the
 * skeleton, and last the gauge. The order matters: percentage bonuses count from the card's
 * numbers, equipment is added on top of them, and a fighter's `hp` is copied from `maxHp` only
 * when nothing will raise it any more. An army's equipment must also be known before its body is
 * drawn, because it decides about the weapon's aura.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/Percentages.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/equipment/ItemRules.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

using Items = std::vector<RefPtr<CEquipItem>>;

Size sizeOf(int width, int height) { return {static_cast<float>(width), static_cast<float>(height)}; }

std::vector<CBattleUnit::AttackStep> readAttacks(const Value& attackInfo) {
    std::vector<CBattleUnit::AttackStep> steps;
    for (const Value& step : attackInfo.items()) steps.push_back({step["action"].toText(), step["value"].toInt()});
    return steps;
}

/// A battle takes its timing from figures, so a missing one has a stand-in.
RefPtr<Skeleton> figureOf(std::string_view name) {
    // `setBody` uses the result at once, without a check for null.
    RefPtr<Skeleton> figure = getSkeleton(name);
    return figure ? figure : Skeleton::create(name);
}

// A key that yields no item is passed over, so the list never holds a null.
void addOpponentsItem(Items& items, int64_t key) {
    if (RefPtr<CEquipItem> item = game().matchData->makeItem(key)) items.push_back(item);
}

// Without a card object of its own the unit has only item keys, and its items are made from the
// match data. Otherwise the worn items are taken, and empty places are left out.
Items itemsOfArmy(const _WAR_UNIT_INFO& card) {
    Items items;
    if (!card.card) {
        for (int64_t key : card.itemKeys) addOpponentsItem(items, key);
        return items;
    }
    for (CEquipItem* item : card.card->wornItems)
        if (item) items.emplace_back(item);
    return items;
}

// For the enemy the hero's id plays no part, since the match data list only one set of hero
// equipment. The player's items are searched for those that this hero wears.
Items itemsOfHero(int heroId, Side side) {
    Items items;
    if (side == Side::Enemy) {
        for (const _stEquipmentItemInfo& worn : game().matchData->heroEquips) addOpponentsItem(items, worn.itemKey);
        return items;
    }
    for (CEquipItem* item : game().equipItems)
        if (item->wearerHeroId == heroId) items.emplace_back(item);
    return items;
}

AnimationVariant variantOf(int armyId) {
    using enum AnimationVariant;
    constexpr std::pair<int, AnimationVariant> variants[] = {
        {105, ArmyAura}, {507, NobleAura}, {1507, BossAura}, {1515, BossMist}};
    for (auto [id, variant] : variants)
        if (id == armyId) return variant;
    return Plain;
}

}  // namespace

// ---- The four kinds

void CBattleUnit::initArmyUnit(const _WAR_UNIT_INFO& card, Side ownSide, int ownDeckIndex) {
    // With an id below 1 the unit stays as it was constructed: not alive, and without skeleton or
    // gauge.
    if (card.armyId < 1) return;
    kind = UnitKind::Army;
    side = ownSide;
    deckIndex = ownDeckIndex;
    // Sets `maxHp`, `attack` and `defence`, from which the bonuses below are reckoned, so it has
    // to come first.
    takeCard(card);
    rank = card.grade;
    civil = card.activeCivil;
    armyType = ArmyType{card.soldierType};
    armyClass = SoldierClass{card.soldierType2};
    behaviour = Behaviour{card.aiType};
    actionType = ActionType{card.actionType};
    attackList = readAttacks(card.attackInfo);
    attackInterval = card.attSpeed;
    // Starts half a second short of a full interval: with an interval of 2 the timer begins at
    // 1.5.
    attackTimer = card.attSpeed - 0.5f;
    moveSpeed = static_cast<float>(card.moveSpeed);
    // So that the units of one card don't all stop on the same spot.
    attackRange = static_cast<float>(card.attRange + Random::below(50));
    multiHitRange = card.multiRange;

    addStoreSkills();
    // Option types count from 1 and abilities from 0, so type 3 goes to index 2. Type 0 becomes
    // -1, which `SetAbilityData` ignores.
    for (const _stArmyOption& option : card.options)
        SetAbilityData(option.optionType - 1, static_cast<float>(option.optionValue));
    addCombineBonus(card);
    // Needs `armyClass` and `attackInterval`, which the value of an item for an army depends on.
    // Coming after the percentages, the items aren't raised by them.
    for (const CEquipItem* item : itemsOfArmy(card)) SetEquipItemData(*item);
    // In a guild war enemy armies count as bearers of an exclusive weapon whatever they wear.
    // `setAniUnit` reads the flag, so it is settled before.
    hasExclusiveWeapon_ |= scene->battleMode == BattleMode::GuildWar && side == Side::Enemy;
    // The bonuses raised `maxHp` alone; without this the unit would start wounded.
    hp = maxHp;
    setAniUnit();
    gauge = make<UnitGauge>(this);
}

void CBattleUnit::initHeroUnit(const _WAR_HERO_INFO& card, Side ownSide) {
    // A hero can't be picked as a target until `keepOnField` sees him past the margin at his own
    // end.
    alive = untargetable = true;
    kind = UnitKind::Hero;
    side = ownSide;
    id = card.heroId;
    level = card.level;
    armyType = ArmyType{card.heroType};
    bodySize = sizeOf(card.unitWidth, card.unitHeight);
    maxHp = card.hp;
    attack = card.attack;
    defence = card.armor;
    critical = card.critical;
    dodge = card.dodge;
    attackList = readAttacks(card.attackInfo);
    attackInterval = card.attSpeed;
    moveSpeed = static_cast<float>(card.moveSpeed);
    attackRange = baseRange = static_cast<float>(card.attRange);
    marchPoint = {0, MidY / 2 + 60};
    // A fourth skill changes his stance, and he begins with the sword.
    if (card.skills.size() >= 4) {
        // Only 15 percent of the range remains for the sword, 60 of 400 for example, while
        // `baseRange` keeps the full figure.
        attackRange = static_cast<float>(_section(card.attRange, 15));
        armyType = ArmyType::Melee;
    }

    // Guild skills come first and the store's percentages build on them: 1000 hit points with 20
    // and then 10 percent become 1200 and then 1320.
    addGuildSkills();
    addStoreSkills();
    // Also puts on his equipment, which can raise `maxHp`. That is why `hp` is filled only
    // afterwards.
    setAniHero();
    hp = maxHp;
    gauge = make<UnitGauge>(this);
}

void CBattleUnit::initMission(int wallLevel, Side ownSide, int ownHp) {
    constexpr int gateObject = 5004;
    alive = true;
    action = ActionCode::Structure;
    kind = UnitKind::Gate;
    side = ownSide;
    armyType = ArmyType::Ranged;
    level = wallLevel;
    // At least 1, because the id picks both the figure and the hit points of the gate.
    id = std::max(game().GetWallLevelToImage(level), 1);
    bodySize = {160, 280};

    const Value& gate = tables().GameDataByName(gateObject);
    // A gate fights with the strength that the war office shows for the next level.
    hp = maxHp = ownHp != 0 ? ownHp : nearestEntry(gate["Hp"], level, id * 1600).toInt64();
    // Always taken from the table by level, even when the hit points were handed in.
    attack = nearestEntry(gate["attack"], level).toInt64();
    attackRange = gate["AttRange"].toFloat();
    attackInterval = gate["AttSpeed"].toFloat();
    setAniMission();
    gauge = make<UnitGauge>(this);
}

// Blocks always belong to the enemy. The position is only noted as the march point; the sprite
// isn't moved here. An id of 0 is allowed, unlike for an army.
void CBattleUnit::initBlockObject(const _WAR_UNIT_INFO& card, Vec2 position) {
    action = ActionCode::Structure;
    kind = UnitKind::Block;
    side = Side::Enemy;
    takeCard(card);
    objectType = BlockType{card.objectType};
    marchPoint = position;
    // Scenery and traps can't be picked as targets.
    untargetable = objectType == BlockType::Scenery || objectType == BlockType::Trap;
    // An unbreakable block of another type than these can still be attacked, but loses nothing.
    godTime = objectType == BlockType::Scenery || id == ArmyId::UnbreakableBlock;
    setAniBlock();
    gauge = make<UnitGauge>(this);
}

// The part that armies and blocks have in common. Dodge isn't on this card and stays 0.
void CBattleUnit::takeCard(const _WAR_UNIT_INFO& card) {
    alive = true;
    id = card.armyId;
    bodySize = sizeOf(card.unitWidth, card.unitHeight);
    hp = maxHp = card.hp;
    attack = card.attack;
    defence = card.armor;
    critical = card.critical;
    // Skills are appended, so a second call would give the unit each of them twice.
    for (const WarSkill& skill : card.skills) skills.push_back({skill, scene->getArmySKDat(skill.id)});
}

// ---- Bonuses

void CBattleUnit::addStoreSkills() {
    constexpr int percent = 10;
    if (side != Side::Player) return;
    // Every entry counts by itself, and equal ones compound: an attack of 100 becomes 110 with one
    // and 121 with two.
    for (const CGuildStoreSkillData* skill : game().guildStoreSkills) {
        StoreSkill type{skill->skillType};
        if (type == StoreSkill::Attack) attack = raisedBy(attack, percent);
        if (type == StoreSkill::Defence) defence += _section(defence, percent);
        // `hp` is left alone here, as the callers copy it from `maxHp` later.
        if (type == StoreSkill::Hp) maxHp = raisedBy(maxHp, percent);
    }
}

void CBattleUnit::addGuildSkills() {
    enum { HeroHp = 1, HeroAttack = 2, HeroDefence = 3 };
    if (side != Side::Player) return;
    const auto& rules = *GuildLayer::CGuildDataManager::getInstance();
    maxHp = raisedBy(maxHp, rules.getGuildSkillBonus(HeroHp));
    attack = raisedBy(attack, rules.getGuildSkillBonus(HeroAttack));
    defence += _section(defence, rules.getGuildSkillBonus(HeroDefence));
}

void CBattleUnit::addCombineBonus(const _WAR_UNIT_INFO& card) {
    // The player's units get the bonus for his own civil in every mode but the time crevice. The
    // enemy's get it only in a battle against a player, and by the opponent's civil.
    bool fightsForItsOwn =
        side == Side::Player ? scene->battleMode != BattleMode::TimeCrevice && card.combineCivil == game().civil
                             : scene->battleMode == BattleMode::Player && card.combineCivil == game().matchData->civil;
    if (!fightsForItsOwn) return;
    CombineBonus bonus{card.combineType};
    if (bonus == CombineBonus::Attack) attack = raisedBy(attack, card.combineValue);
    if (bonus == CombineBonus::DamageReduction)
        SetAbilityData(static_cast<int>(Ability::DamageReduction), static_cast<float>(card.combineValue));
}

// Adds instead of replacing, so card options, combine bonus and items sum up: 5 and 3 give 8. An
// index outside the array is ignored.
void CBattleUnit::SetAbilityData(int index, float value) {
    if (index >= 0 && index < abilityCount) abilities[index] += value;
}

void CBattleUnit::SetEquipItemData(const CEquipItem& item) {
    // In this mode no item has any effect, and none can set the exclusive weapon flag through
    // here.
    if (scene->battleMode == BattleMode::PlayerWithoutReport) return;
    int amount = item.value();
    float optionShare = 1;
    // Heroes get an item's full value. Armies get a value for their class and attack interval, and
    // only a share of its options.
    if (kind == UnitKind::Army) {
        ArmyClass wearer = isNoble() ? ArmyClass::Noble : ArmyClass::Normal;
        amount = Office::valueForArmy(item, wearer, attackInterval);
        optionShare = tables().getArmyEquipPlusValue(wearer, "Option");
    }
    if (item.location == ItemKind::Weapon) attack += amount;
    if (item.location == ItemKind::Armour) defence += amount;
    if (item.location == ItemKind::Accessory) maxHp += amount;
    // An option of 10 with a share of 0.5 adds 5.
    for (const _stItem_option& option : item.options)
        SetAbilityData(option.optionType - 1, static_cast<float>(option.minValue) * optionShare);
    // Only a noble whose id the item names qualifies. Collecting with "or" keeps a later item from
    // clearing the flag.
    hasExclusiveWeapon_ |= isNoble() && item.uniqueArmyId == id;
}

// ---- Bodies

void CBattleUnit::setBody(std::string_view figure) {
    // The unit's own sprite is just the shadow. The skeleton hangs on it as a child, so moving the
    // unit moves both.
    showFrame("war_shadow.png");
    skeleton = figureOf(figure);
    skeleton->setPosition(width() / 2, 0);
    addChild(skeleton, 1);
}

void CBattleUnit::setAniUnit() {
    setBody(formatted("WarUnit%03d", id));
    setArmySkin(skeleton, rank);
    skeleton->play(0, "stand", true);
    skeleton->setSlotsToSetupPose();
    setFlipY(side == Side::Player);
    faceRight(skeleton, side == Side::Player);
    variant = variantOf(id);
    if (hasExclusiveWeapon_) drawWeaponAura(skeleton, id);
}

// Does more than draw: it also adds the numbers of the hero's equipment.
void CBattleUnit::setAniHero() {
    setBody(formatted("HeroUnit%02d", id));
    // Blends over a tenth of a second between standing and walking, and from both into the attack.
    // No blend is set for the way out of the attack.
    for (auto [from, to] : {std::pair{"stand", "walk"}, {"walk", "stand"}, {"stand", "attk"}, {"walk", "attk"}})
        skeleton->setMix(from, to, 0.1f);
    skeleton->play(0, "walk", true);
    setHeroSkin(skeleton, level);
    faceAhead(*this);

    bool holdsWeapon = false;
    for (const CEquipItem* item : itemsOfHero(id, side)) {
        holdsWeapon = holdsWeapon || setEquipItemView(item, skeleton, id);
        SetEquipItemData(*item);
    }
    // If no item was shown as a weapon, he gets the basic one of his id.
    if (!holdsWeapon) setEquipBaseItem(skeleton, id);
}

void CBattleUnit::setAniMission() {
    std::string figure = formatted("WarWallAni%02d", id);
    setBody(figure);
    // A gate consists of two skeletons of the same figure. The first is a child of the shadow and
    // slightly transparent; this one isn't attached here.
    secondSkeleton = figureOf(figure);
    skeleton->setOpacity(192);
    skeleton->play(0, "stand_b", false);
    secondSkeleton->play(0, "stand_a", false);
    for (Skeleton* half : {skeleton, secondSkeleton}) {
        half->setSkin("typeA");
        half->setSlotsToSetupPose();
        // Unlike the fighters, it is drawn for the player's side.
        if (side == Side::Enemy) half->setSkew({0, 180});
    }
}

void CBattleUnit::setAniBlock() {
    // Without an id it is the barrier that a gate's skill calls up.
    if (id == 0) {
        setBody("castle_effect03");
        skeleton->play(0, "start", false);
        // The barrier is there from the beginning but stays invisible until something raises its
        // opacity.
        skeleton->setOpacity(0);
        return;
    }
    setBody(formatted("warObject%d", id));
    setOpacity(0);
    skeleton->play(0, "ani", true);
    // Other blocks have no second skeleton, so code that uses it must allow for null.
    if (id == ArmyId::ShieldedBlock) secondSkeleton = figureOf("warObject5003_shield");
}
