#include "Classes/battle/BattleState.h"

#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/skills/SkillData.h"
#include "Classes/data/state/CGlobalData.h"

#include <algorithm>

namespace {

template <class T>
T* itemOf(std::vector<T>& list, int index) {
    return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

}  // namespace

void CreviceScore::addSector(float secondsLeft, float costLeft) {
    timeBonus += 30 * std::max(static_cast<int>(secondsLeft), 0);
    gaugeBonus += static_cast<int>(costLeft);
    clearBonus += 3000;
}

_WAR_UNIT_INFO* BattleState::cardOf(Side side, int deckIndex) { return itemOf(decks[side], deckIndex); }
_META_INFO* BattleState::statsOf(Side side, int deckIndex) { return itemOf(cardStats[side], deckIndex); }

CArmySkillData* BattleState::getArmySKDat(int skillId) {
    auto known = std::ranges::find_if(armySkills, [=](const CArmySkillData* skill) { return skill->id == skillId; });
    if (known != armySkills.end()) return *known;
    _ARMY_SKILL_INFO row = game().GetArmySkillInfo(skillId);
    return armySkills.emplace_back(make<CArmySkillData>(ArmySkillRules{.id = skillId,
                                                                       .applyType = row.applyType,
                                                                       .conditionKind = row.condition,
                                                                       .durationTime = row.durationTime,
                                                                       .desireTime = row.desireTime,
                                                                       .precede = row.precede,
                                                                       .rangeType = SkillRange{row.rangeType},
                                                                       .rangeValue = row.rangeValue,
                                                                       .target = SkillTarget{row.target},
                                                                       .trigger = SkillTrigger{row.trigger},
                                                                       .bObject = SkillForm{row.bObject}}));
}

Node* BattleState::fieldNode() const { return mapLayer->fieldNode; }
