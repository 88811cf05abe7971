/*
 * Reads the gate's and its skills' values from the tables and carries out the changes to them. A
 * change is made in the game state first, its price is taken, and then the request goes out with
 * an undo function. If the server refuses, takeBackIfRefused runs the undo, returns the gold and
 * redraws what is open. Whether the player can pay is up to the callers, who ask before they raise
 * anything.
 */
#include "Classes/office/gate/Gate.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace Office {

namespace {

const Value& gateRow() { return tables().GameDataByName(Building::CastleGate); }

// The list starts with level 1 at index 0, and its last entry is the top. With 60 entries, level
// 60 reads index 59, while level 61 gives the value 0 and the usual top, so that a gauge still has
// a scale.
GateLevel::Stat statOf(std::string_view name, int level, int usualTop) {
    const Value& list = gateRow()[name];
    if (level > list.size()) return {0, usualTop};
    return {list[level - 1].toInt(), list[list.size() - 1].toInt()};
}

/// For a change that counts already. The tutorial's account is made up, so what the server thinks of it doesn't matter.
template <class Undo>
auto takeBackIfRefused(int paidGold, Undo undo) {
    // Whether a lesson is running is noted when the request is made, since the tutorial may be
    // over when the reply comes. The undo has to precede the drawing, which reads the game state,
    // and the office may be closed by then.
    return [paidGold, undo, isLesson = game().tutorialInfo->isRunning](int result) {
        if (result == 0 || isLesson) return;
        undo();
        game().SetGold(game().GetGold() + paidGold);
        if (game().officeLayer) drawWallManager(GateGauges::Full);
        // While the key is locked, the pop-up's animation runs, and its end draws it anew.
        if (backKey().checkSubSeq() == BackCode::WallUpgrade && !backKey().ignoresKey()) openViewWallUpgrade();
        GuildLayer::showServerErrorCodeMessage(result);
    };
}

template <class Undo>
Asking report(int paidGold, Undo undo) {
    return CWebClient::askQuietly(&game(), takeBackIfRefused(paidGold, undo));
}

// Sets the quest's progress instead of adding to it, because the undo comes through here as well:
// back from 8 to 7, the progress is 7 again.
void setGateLevel(int level) {
    game().SetObjectWall(level);
    QuestDataManager::getInstance()->setProgressValueWithType(QUEST_TYPE::CastleGateLevel, level,
                                                              QuestDataManager::Progress::Set);
}

void setUsed(int skillId, bool isUsed) {
    if (CGateSkill* skill = findGateSkill(skillId)) skill->useFlag = isUsed;
}

}  // namespace

GateLevel::GateLevel(int level)
    : hp(statOf("Hp", level, 4'500)),
      attack(statOf("attack", level, 25'100)),
      upgradeCost(gateRow()["UpgradeCost"][level - 1].toInt()) {
    const std::string& key = gateRow()["Contents"][level - 1].text();
    if (!key.empty()) description = localizable(key);
}

std::string gatePicture() { return formatted("UI_Wall_%02d.png", game().GetWallLevelToImage(game().GetWallLevel())); }

// Up to level 30 the look changes at 1, 6, 11, 16, 21 and 26, after that at 31, 41 and 51. Level
// 36 is no such step, since 36 % 10 is 6.
bool isGateEvolution(int level) { return level % (level <= 30 ? 5 : 10) == 1; }

const Value& gateSkillTable() { return gateRow()["SKInfo"]; }
const Value& gateSkillRow(int skillId) { return gateSkillTable()[formatted("%02d", skillId)]; }

CGateSkill* findGateSkill(int skillId) {
    const auto& skills = game().gateData->gateSkills;
    auto found = std::ranges::find(skills, skillId, &CGateSkill::skillId);
    return found == skills.end() ? nullptr : found->get();
}

int gateSkillUpgradeCost(int skillId, int level) { return gateSkillRow(skillId)["SkUpCost"][level - 1].toInt(); }

// The price is that of the level being left, so it is read before the level rises: from 7 to 8 it
// is the entry at index 6. The caller makes sure that the gate is below its highest level.
void raiseGate() {
    int level = game().GetWallLevel(), price = GateLevel(level).upgradeCost;
    setGateLevel(level + 1);
    game().UseGold(price);
    report(price, [] { setGateLevel(game().GetWallLevel() - 1); })->EnchantGateLevel(level + 1);
}

void raiseGateSkill(CGateSkill& skill) {
    // The increment yields the old level, so a skill going from 3 to 4 pays the price of level 3,
    // and the request already sees it at 4.
    int price = gateSkillUpgradeCost(skill.skillId, skill.skillLevel++);
    game().UseGold(price);
    auto undo = [raised = RefPtr<CGateSkill>(&skill)] { --raised->skillLevel; };
    // Its button is still there, with the next price, and a double tap must not pay that too.
    CWebClient::ask(&game(), takeBackIfRefused(price, undo))->EnchantGateSkill(&skill);
}

// UseGateSkill takes the skill to put in and the skill to take out, with 0 for none. Neither costs
// gold, so a refusal just flips the flag back.
bool useGateSkill(int skillId) {
    if (std::ranges::count(game().gateData->gateSkills, true, &CGateSkill::useFlag) >= gateSkillSlots) return false;
    setUsed(skillId, true);
    report(0, [skillId] { setUsed(skillId, false); })->UseGateSkill(skillId, 0);
    return true;
}

void removeGateSkill(int skillId) {
    setUsed(skillId, false);
    report(0, [skillId] { setUsed(skillId, true); })->UseGateSkill(0, skillId);
}

}  // namespace Office
