/*
 * Turns table rows into the values of armies, heroes, skills and the castle gate. For armies, the
 * card view and the battle share strengthOf but split the level into its ordinary and further part
 * in different ways; for heroes, both share heroValues. The methods leave the global data alone
 * and put their results into the return value or the object passed in. An army or hero id that the
 * tables lack gives default values or leaves the passed unit as it was.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/battles/WarCards.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/data/tables/TableIds.h"

#include <algorithm>

namespace {

/// Cards of these grades can be levelled beyond the highest ordinary level, noble ones at a rate of their own.
constexpr int transcendingGrade = 5;
// This grade and those above it count as noble. Grade 6 lies between the two and gains nothing
// from levels beyond.
constexpr int transcendingNobleGrade = 7;

// Taken off the summoning cost of a noble army with a title.
constexpr int titleDiscount = 25;

/// How far a card has come, up to the highest ordinary level of its grade and beyond.
struct Levels {
    // Counts from 1, as the table values hold for level 1, while the levels beyond count from 0.
    int ordinary = 0;
    int beyond = 0;
};

// The 64-bit level count makes the product 64 bits wide too, so it cannot overflow before
// saturated brings the sum back to an int.
int grown(int value, int perLevel, int64_t levels) { return saturated(value + perLevel * levels); }

// A count of 0 or less leaves the strength alone, so a level below 1 is never weaker than level 1.
ArmyStrength grown(const ArmyStrength& strength, const ArmyStrength& perLevel, int levels) {
    if (levels <= 0) return strength;
    return {.attack = grown(strength.attack, perLevel.attack, levels),
            .armour = grown(strength.armour, perLevel.armour, levels),
            .hp = grown(strength.hp, perLevel.hp, levels)};
}

// With an attack of 100 and 5 per level, 30 ordinary levels give 100 + 29 * 5 = 245. Four levels
// beyond add 20 at grade 5, which keeps its rate, or 32 at grade 7 if the army's own rate there is
// 8. Grade 6 stays at 245.
ArmyStrength strengthOf(const ArmyRow& row, int grade, Levels levels) {
    const ArmyStatus& status = row.statusOf(grade);
    ArmyStrength strength = grown(status, status.perLevel, levels.ordinary - 1);
    if (grade == transcendingGrade) return grown(strength, status.perLevel, levels.beyond);
    if (grade >= transcendingNobleGrade) return grown(strength, row.transcendence, levels.beyond);
    return strength;
}

// 0 for a grade without a row, which makes callers count the whole level as beyond.
int highestLevel(const ArmyRows& rows, int grade) {
    const ArmyEnchantRow* enchant = rows.enchant(grade);
    return enchant ? enchant->maxLevel : 0;
}

/// The entry of a step that counts from 0, or 0 beyond the list.
int entryOf(const std::vector<int32_t>& list, int step) {
    return step >= 0 && step < static_cast<int>(list.size()) ? list[step] : 0;
}

}  // namespace

_AMRY_DATA_INFO CGlobalData::GetArmyInfo(int armyId, int grade, int level, bool titleAwarded) const {
    _AMRY_DATA_INFO info;
    info.rows = tables().armyRows();
    const ArmyRow* row = info.rows->army(armyId);
    // Returns a fresh result, so that an unknown army does not carry the rows set above.
    if (!row) return {};

    // Copies the shared traits in one go; a field added to ArmyTraits gets here, and into battle
    // units, without further code.
    static_cast<ArmyTraits&>(info) = *row;
    info.armyName = row->nameOf(grade);
    info.contents = row->contents;
    info.secondContents = row->secondContents;
    info.skills = row->skills;

    int highest = highestLevel(*info.rows, grade);
    // Level 34 with a highest level of 30 is split into 30 ordinary levels and 4 beyond.
    ArmyStrength strength = strengthOf(*row, grade, {std::min(level, highest), std::max(level - highest, 0)});
    info.attack = strength.attack;
    info.hp = strength.hp;
    info.armor = strength.armour;
    info.attTime = row->attTime;
    info.coolTime = row->statusOf(grade).coolTime;
    info.summonCost = row->statusOf(grade).summonCost;
    info.eventType = row->eventType;
    info.getType = row->getType;
    info.needCrest = row->needCrest;

    info.combineCivil = row->combine.civil;
    info.combineType = row->combine.type;
    info.combineValue = row->combine.value;
    info.combineContents = row->combine.contents;

    auto disassembly = row->disassemblyOf(grade);
    info.disassemblyItem = disassembly.item;
    info.disassemblyCount = disassembly.count;

    if (!row->secondNames.empty()) {
        bool hasTitle = titleAwarded && grade >= transcendingNobleGrade;
        // The second entry is the name with a title. An army with a single entry uses it either
        // way.
        info.secondName = row->secondNames[hasTitle && row->secondNames.size() > 1 ? 1 : 0];
        if (hasTitle) info.summonCost -= titleDiscount;
    }
    // Grade 5 has one limit for all armies, while the noble grades bring their own limit and price
    // per army. Other grades leave these fields at their defaults.
    if (grade == transcendingGrade) {
        info.maxLevel = highest;
        info.limitLevel = tables().getArmyTranscendenceLimitLevel();
    }
    if (grade >= transcendingNobleGrade) {
        info.maxLevel = highest;
        info.limitLevel = row->transcendence.limitLevel;
        info.transcendenceCrests = row->transcendence.crest;
        info.transcendenceGold = row->transcendence.gold;
    }
    return info;
}

// Combines what the grade's row says with the exceptions for event cards, which are applied last
// and replace the ordinary value.
_ARMY_ENCHANT_INFO CGlobalData::GetArmyEnchantInfo(int armyId, int grade, int level) const {
    _ARMY_ENCHANT_INFO info;
    const ArmyRows& rows = *tables().armyRows();
    if (const ArmyEnchantRow* enchant = rows.enchant(grade)) {
        // Levels count from 1, the lists from 0.
        int step = std::max(level, 1) - 1;
        // Selling price and experience value stay at those of the highest ordinary level: at level
        // 34 of 30 they come from entry 29, but the experience needed comes from entry 33, or is 0
        // if that list is shorter.
        int lastStep = std::min(step, enchant->maxLevel - 1);
        info = {.exp = entryOf(enchant->exp, step),
                .expPoint = entryOf(enchant->expPoint, lastStep),
                .expCost = enchant->expCost,
                .advenCrest = enchant->advenCrest,
                .advenCost = enchant->advenCost,
                .sellCost = entryOf(enchant->sellCost, lastStep),
                .maxLevel = enchant->maxLevel,
                .advenCrestRank = enchant->advenCrestRank,
                .againAdvenCost = enchant->againAdvenCost};
    }

    // Event cards are there to be sold, or to be taken in by another card.
    constexpr int forSelling = 1, forLevelling = 2;
    if (const ArmyRow* army = rows.army(armyId)) {
        // This list is read by the grade itself, without subtracting 1. A grade beyond it gives 0,
        // which replaces the ordinary price.
        if (army->eventType == forSelling) info.sellCost = entryOf(army->eventInfo, grade);
        if (army->eventType == forLevelling) info.expPoint = entryOf(army->eventInfo, grade);
    }
    return info;
}

_ARMY_SKILL_INFO CGlobalData::GetArmySkillInfo(int skillId) const {
    const Value& skill = tables().getArmySkillData(skillId);
    return {.applyType = skill["Sk_ApplyType"].toInt(),
            .condition = skill["Sk_Condition"].toInt(),
            .durationTime = skill["Sk_DurationTime"].toFloat(),
            .desireTime = skill["Sk_DesireTime"].toFloat(),
            .precede = skill["Sk_Precede"].toInt(),
            .rangeType = skill["Sk_RangeType"].toInt(),
            .rangeValue = skill["Sk_RangeValue"].toInt(),
            .bObject = skill["Sk_bObject"].toInt(),
            .trigger = skill["Sk_Trigger"].toInt(),
            .target = skill["Sk_Target"].toInt()};
}

// ---- Armies in a battle

namespace {

/// Armies from here on are bosses and special units. They have no highest level.
constexpr int firstBossId = 1000;
constexpr int highestBattleLevel = 60;

/// Some passive skills of a noble army must be earned: by the highest level, a title, and the item made for it.
constexpr int skillOfHighestLevel = 2, skillOfTitle = 3, skillOfUniqueItem = 4;

// Each level of the item above its maxLevel adds a fifth of the basic value: 50 becomes 50 + 50 *
// 0.2 * 2 = 70 for an item of level 12 with a maxLevel of 10. Other skills, and items up to that
// level, keep the basic value.
int skillValue(const ArmySkillRow& skill, const CEquipItem* uniqueItem) {
    if (!uniqueItem || skill.position != skillOfUniqueItem) return skill.value;
    int levelsAbove = uniqueItem->level - uniqueItem->maxLevel;
    if (levelsAbove <= 0) return skill.value;
    return Value(skill.value + skill.value * 0.2 * levelsAbove).toInt();
}

}  // namespace

// The unit must already have its army id, grade and level. An unknown army leaves it untouched,
// and uniqueItem may be null. Link to the card, item keys and options are not set here; the
// callers add them.
void CGlobalData::SetArmyBattleInfo(_WAR_UNIT_INFO& unit, bool titleAwarded, const CEquipItem* uniqueItem) const {
    const ArmyRows& rows = *tables().armyRows();
    const ArmyRow* row = rows.army(unit.armyId);
    if (!row) return;

    const ArmyStatus& status = row->statusOf(unit.grade);
    bool isBoss = unit.armyId >= firstBossId;
    int level = isBoss ? unit.level : std::min(unit.level, highestBattleLevel);
    // With a highest level of 60, a unit of level 65 is first cut to 60, which is not above it, so
    // it gets no levels beyond. With a highest level of 50 it gets the full 15.
    int highest = highestLevel(rows, unit.grade);
    // The highest level in battle only decides whether there are levels beyond, not how many.
    ArmyStrength strength = strengthOf(*row, unit.grade,
                                       {.ordinary = isBoss ? unit.level : std::min(unit.level, highest),
                                        .beyond = level > highest ? unit.level - highest : 0});
    unit.hp = strength.hp;
    unit.attack = strength.attack;
    unit.armor = strength.armour;
    static_cast<ArmyTraits&>(unit) = *row;
    unit.multiRange = row->multiRange;
    unit.objectType = row->objectType;
    unit.attackInfo = row->attackInfo;

    // An army without a combination needs this mark, as type and value are copied in either case.
    unit.combineCivil = row->hasCombine ? row->combine.civil : _WAR_UNIT_INFO::combinesWithNobody;
    unit.combineType = row->combine.type;
    unit.combineValue = row->combine.value;

    unit.summonCost = status.summonCost;
    if (titleAwarded && unit.grade >= transcendingNobleGrade) unit.summonCost -= titleDiscount;
    unit.coolTime = status.coolTime;
    // The unit starts its battle from a clean state, even if it was filled before.
    unit.coolClock = 0;
    unit.used = false;
    unit.ready = false;

    // Holds back passive skills of grade 7 alone; other grades and active skills pass at once.
    auto isEarned = [&](const ArmySkillRow& skill) {
        if (unit.grade != transcendingNobleGrade || !skill.passive) return true;
        if (skill.position == skillOfHighestLevel) return level >= highest;
        if (skill.position == skillOfTitle) return titleAwarded;
        // armiesOf passes on whatever item lies in the first slot, so the item must be matched
        // with this army here.
        if (skill.position == skillOfUniqueItem) return uniqueItem && uniqueItem->uniqueArmyId == unit.armyId;
        return true;
    };
    // Skills are appended below, so a second call for the same unit would double them without
    // this.
    unit.skills.clear();
    for (const ArmySkillRow& skill : row->skills)
        if (isEarned(skill))
            unit.skills.push_back({.id = skill.id,
                                   .passive = skill.passive,
                                   .activeChance = skill.activeChance,
                                   .coolTime = skill.coolTime,
                                   .value = skillValue(skill, uniqueItem)});
}

// ---- Heroes

namespace {

// Empty entries are left out, so a skill's place in the result says nothing about its slot; use
// the slot field for that.
std::vector<HeroSkill> heroSkills(const Value& list) {
    std::vector<HeroSkill> skills;
    for (const Value& skill : list.items())
        if (!skill.empty())
            skills.push_back({.id = skill["ID"].toInt(),
                              .slot = skill["Sk_Slot"].toInt(),
                              .coolTime = static_cast<float>(skill["Sk_CoolTime"].toInt()),
                              .upgrade = skill["Sk_Upgrade"][0].toInt(),
                              .name = localizable(skill["Sk_Name"].text()),
                              .contents = localizable(skill["Sk_Contents"].text())});
    return skills;
}

// For an unknown hero, the level is set and heroId stays at its default, by which callers can
// tell.
HeroValues heroValues(int heroId, int level) {
    HeroValues info;
    info.level = level;
    const Value& hero = tables().getHeroData(heroId);
    if (hero.empty()) return info;
    info.heroId = heroId;

    // Ten levels share their values, and all above 50.
    int band = (std::clamp(level, 1, 51) - 1) / 10;
    // Levels 1 to 10 are band 0, 41 to 50 band 4, and 51 and above band 5. The growth of a band is
    // stored under a key that counts from 1, so band 2 reads entry "3".
    const Value& status = hero["Status"];
    const Value& perLevel = hero["LevelUP"][RecordKey("%d", band + 1)];
    // Growth counts from level 1, not from the start of the band. Level 23 takes the basic value
    // of band 2 plus 22 times its rate: 200 with 4 per level gives 288.
    int levels = std::max(level, 1) - 1;
    info.attack = grown(status["Attack"][band].toInt(), perLevel["Attack"].toInt(), levels);
    info.hp = grown(status["Hp"][band].toInt(), perLevel["HP"].toInt(), levels);
    info.armor = grown(status["Armor"][band].toInt(), perLevel["Amror"].toInt(), levels);
    info.critical = status["Critical"].toInt();
    info.moveSpeed = status["MoveSpeed"].toInt();
    info.attRange = status["AttRange"].toInt();
    info.attSpeed = status["AttSpeed"].toFloat();

    info.heroType = hero["HeroType"].toInt();
    info.activeCivil = hero["ActiveCivil"].toInt();
    info.feverPoint = hero["FeverPoint"].toInt();
    info.attackInfo = hero["AttackInfo"];
    // Taken only if both numbers are there, so width and height never come from different sources.
    if (const Value& size = hero["UnitSize"]; size.size() >= 2) {
        info.unitWidth = size[0].toInt();
        info.unitHeight = size[1].toInt();
    }
    info.skills = heroSkills(hero["Skills"]["Sk_ID"]);
    return info;
}

}  // namespace

_CARD_DATA_INFO CGlobalData::GetHeroInfo(int heroId, int level) const {
    _CARD_DATA_INFO info;
    // Fills the part shared with the battle; the lines below add what only the card shows.
    static_cast<HeroValues&>(info) = heroValues(heroId, level);
    const Value& hero = tables().getHeroData(heroId);
    info.name = localizable(hero["Name"].text());
    info.contents = localizable(hero["Contents"].text());
    info.weaponType = hero["EquipType"]["WeaponType"].toInt();
    info.armorType = hero["EquipType"]["ArmorType"].toInt();
    info.buyPrice = hero["BuyResID"]["1"].toInt();
    info.buyCashPrice = hero["BuyResID"]["3"].toInt();
    info.buyLevel = hero["BuyCondition"]["UserLv"].toInt();
    return info;
}

// Uses the same values as the card, so a hero fights with what the player was shown.
_WAR_HERO_INFO CGlobalData::GetBattleHeroInfo(int heroId, int level) const { return {heroValues(heroId, level)}; }

_HERO_ENCHANT_INFO CGlobalData::GetHeroEnchantInfo(int step) const {
    const Value& enchant = tables().getHeroEnchantData();
    // Steps count from 0, and a negative one is read as the first.
    step = std::max(step, 0);
    const Value& crests = enchant["ExpCrest"][step];
    return {.maxLevel = enchant["MaxLevel"].toInt(),
            .expCost = enchant["ExpCost"][step].toInt(),
            .crestRank = crests["CrestRank"].toInt(),
            .crestCount = crests["resourceCount"].toInt()};
}

// Writes the value into the skill passed in, which must not be null. Skill 7 is looked up as "07".
// Levels count from 1, and one outside the list leaves the value as it was.
void CGlobalData::SetGateBattleInfo(CGateSkill* skill) const {
    const Value& gate = tables().GameDataByName(Building::CastleGate);
    const Value& values = gate["SKInfo"][RecordKey("%02d", skill->skillId)]["SkUpValue"];
    if (skill->skillLevel >= 1 && skill->skillLevel <= values.size())
        skill->value = values[skill->skillLevel - 1].toInt();
}
