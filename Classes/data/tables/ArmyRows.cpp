/*
 * Turns the loosely typed army and enchant tables into plain structs once, so that later lookups
 * need no parsing. The constructor walks both tables, readArmy and readEnchant build a row for
 * each entry, and the small helpers convert lists and texts. Texts are localised while reading, so
 * a row keeps the language it was built in. After construction the maps are only read, through
 * army and enchant.
 */
#include "Classes/data/tables/ArmyRows.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/RecordKey.h"

#include <algorithm>

namespace {

// Fills the three shared fields of ArmyStrength or of a type derived from it. The other members
// keep their defaults until the caller sets them.
template <class Strength>
Strength strengthOf(const Value& values) {
    Strength strength;
    strength.attack = values["Attack"].toInt();
    strength.armour = values["Armor"].toInt();
    strength.hp = values["Hp"].toInt();
    return strength;
}

std::vector<int32_t> numbersOf(const Value& list) {
    std::vector<int32_t> numbers;
    for (const Value& item : list.items()) numbers.push_back(item.toInt());
    return numbers;
}

std::vector<std::string> textsOf(const Value& list) {
    std::vector<std::string> texts;
    for (const Value& item : list.items()) texts.push_back(localizable(item.text()));
    return texts;
}

std::vector<ArmySkillRow> skillsOf(const Value& list) {
    std::vector<ArmySkillRow> skills;
    for (int position = 0; position < list.size(); ++position) {
        const Value& skill = list[position];
        // Gaps are dropped, but position keeps the original index: a list of skill, gap, skill
        // gives two rows with positions 0 and 2. An index into the result is therefore not a
        // position.
        if (skill.empty()) continue;
        skills.push_back({.position = position,
                          .id = skill["ID"].toInt(),
                          .activeChance = skill["Sk_ActiveChance"].toInt(),
                          .value = skill["Sk_Value"].toInt(),
                          .coolTime = skill["Sk_CoolTime"].toInt(),
                          .passive = skill["Sk_bPassive"].toInt(),
                          .name = localizable(skill["Sk_Name"].text()),
                          .contents = localizable(skill["Sk_Contents"].text())});
    }
    return skills;
}

/// The entry of a grade, else the first; one with nothing in it when there is neither.
template <class Entry>
const Entry& entryOf(const std::vector<Entry>& entries, int grade) {
    // Callers get a reference, so the empty entry must outlive the call. It is made once for each
    // type and never deleted, which keeps it valid even during shutdown.
    static const auto& nothing = *new Entry();
    if (entries.empty()) return nothing;
    // With three entries, grade 2 gives the last one, while grades 3 and -1 both give the first.
    return entries[grade >= 0 && grade < static_cast<int>(entries.size()) ? grade : 0];
}

}  // namespace

const std::string& ArmyRow::nameOf(int grade) const { return entryOf(names, grade); }
const ArmyStatus& ArmyRow::statusOf(int grade) const { return entryOf(status, grade); }

ArmyRow::Disassembly ArmyRow::disassemblyOf(int grade) const {
    // Searches by the stored grade, because these entries come from a keyed table and their index
    // says nothing about the grade. A missing grade gives an empty result, not the first entry as
    // in entryOf.
    auto found = std::ranges::find(disassembly, grade, &Disassembly::grade);
    return found == disassembly.end() ? Disassembly{} : *found;
}

static ArmyRow readArmy(const Value& army) {
    ArmyRow row;
    row.activeCivil = army["ActiveCivil"].toInt();
    row.soldierType = army["SoldierType"].toInt();
    row.soldierType2 = army["SoldierType2"].toInt();
    row.objectType = army["ObjectType"].toInt();
    row.pvpType = army["PvPType"].toInt();
    row.getType = army["GetType"].toInt();
    row.needCrest = army["needCrest"].toInt();
    row.summonType = army["SummonType"].toInt();
    row.summonPosition = army["SummonPosition"].toInt();
    row.aiType = army["AiType"].toInt();
    row.actionType = army["ActionType"].toInt();
    row.critical = army["Critical"].toInt();
    row.moveSpeed = army["MoveSpeed"].toInt();
    row.attRange = army["AttRange"].toInt();
    row.multiRange = army["MultiRange"].toInt();
    row.attSpeed = army["AttSpeed"].toFloat();
    row.attTime = army["AttTime"].toFloat();
    // A list with fewer than two numbers leaves both width and height at 0.
    if (const Value& size = army["UnitSize"]; size.size() >= 2) {
        row.unitWidth = size[0].toInt();
        row.unitHeight = size[1].toInt();
    }
    row.attackInfo = army["AttackInfo"];

    row.names = textsOf(army["Name"]);
    row.secondNames = textsOf(army["Name2"]);
    row.contents = localizable(army["Contents"].text());
    row.secondContents = localizable(army["Contents2"].text());
    row.skills = skillsOf(army["SkInfo"]);

    // Status decides how many grades there are. Levelup is read at the same index, so any entries
    // it has beyond that are ignored.
    for (int grade = 0; grade < army["Status"].size(); ++grade) {
        const Value& status = army["Status"][grade];
        auto& added = row.status.emplace_back(strengthOf<ArmyStatus>(status));
        added.perLevel = strengthOf<ArmyStrength>(army["Levelup"][grade]);
        added.coolTime = status["CoolTime"].toFloat();
        added.summonCost = Value(status["SummonCost"].toFloat()).toInt();
    }

    const Value& combine = army["Combine"];
    row.hasCombine = !combine.empty();
    // The values are matched by order, not by name, and must follow the declaration of Combine.
    // Swapped numbers would still compile.
    row.combine = {combine["Civil"].toInt(), combine["Type"].toInt(), combine["Value"].toInt(),
                   localizable(combine["Contents"].text())};

    const Value& transcendence = army["Transcendence"];
    row.transcendence = strengthOf<ArmyRow::Transcendence>(transcendence);
    row.transcendence.limitLevel = transcendence["LimitLevel"].toInt();
    row.transcendence.crest = transcendence["Crest"].toInt();
    row.transcendence.gold = transcendence["Gold"].toInt();

    // The key of each entry is the grade that disassemblyOf looks for later.
    for (const auto& [key, gain] : army["Disassemble"].entries())
        row.disassembly.push_back({RecordKey::numberOf(key), gain["ID"].toInt(), gain["Value"].toInt()});

    row.eventType = army["EventType"].toInt();
    row.eventInfo = numbersOf(army["EventInfo"]);
    return row;
}

static ArmyEnchantRow readEnchant(const Value& enchant) {
    return {.maxLevel = enchant["MaxLevel"].toInt(),
            .expCost = enchant["ExpCost"].toInt(),
            .advenCrest = enchant["AdvenCrest"].toInt(),
            .advenCost = enchant["AdvenCost"].toInt(),
            .advenCrestRank = enchant["AdvenCrestRank"].toInt(),
            .againAdvenCost = enchant["AgainAdvenCost"].toInt(),
            .exp = numbersOf(enchant["Exp"]),
            .expPoint = numbersOf(enchant["ExpPoint"]),
            .sellCost = numbersOf(enchant["SellCost"])};
}

ArmyRows::ArmyRows(const Value& armies, const Value& enchants) {
    // The text keys become numbers here. If two keys give the same number, emplace keeps the row
    // that was read first.
    for (const auto& [key, army] : armies.entries()) armies_.emplace(RecordKey::numberOf(key), readArmy(army));
    for (const auto& [key, enchant] : enchants.entries())
        enchants_.emplace(RecordKey::numberOf(key), readEnchant(enchant));
}

// The pointer leads into the map and is valid only while this ArmyRows exists. Callers must check
// for null.
const ArmyRow* ArmyRows::army(int id) const {
    auto found = armies_.find(id);
    return found == armies_.end() ? nullptr : &found->second;
}

const ArmyEnchantRow* ArmyRows::enchant(int grade) const {
    auto found = enchants_.find(grade);
    return found == enchants_.end() ? nullptr : &found->second;
}
