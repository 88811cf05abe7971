/*
 * Answers what a skill level looks like to this player and carries out the purchase of the next
 * one. A purchase goes to the server first, and bookSkillLevel() then repeats it in the local
 * guild and player data that the other functions read.
 */
#include "Classes/Components/Guild/skills/GuildSkills.h"

#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"

namespace GuildLayer {

namespace {

CGuildDataManager& rules() { return *CGuildDataManager::getInstance(); }

void bookSkillLevel(int skillType, ECostType priceType) {
    // Read before the level goes up: the call takes no level, so a later read could answer for the
    // following one.
    CGuildDataManager::SkillPrice price = rules().getGuildSkillNeedPrice(skillType);
    if (priceType == ECostType::Cash) game().UseCash(price.cash);
    CGuildData* guild = game().GetPlayerGuildData();
    if (!guild) return;

    // A skill's first level finds no record, so one is added for the increment below to count on.
    if (!guild->getGuildSkillData(skillType)) {
        auto skill = make<CGuildSkillData>();
        skill->skillType = skillType;
        guild->addGuildSkillData(skill);
    }
    ++guild->getGuildSkillData(skillType)->level;
    if (priceType != ECostType::GuildScore) return;
    guild->score -= price.score;
    announceGuildState();
}

}  // namespace

SkillLevelState stateOfSkillLevel(int skillType, int level) {
    int bought = rules().getGuildSkillLevel(skillType);
    if (level <= bought) return SkillLevelState::Bought;
    bool isOfficer = playerMemberType() != CGuildMemberData::EType::Member;
    // With two levels bought, an officer sees 1 and 2 as Bought, 3 as ForSale and 4 as Locked; a
    // plain member sees 3 as Locked too.
    return isOfficer && level == bought + 1 ? SkillLevelState::ForSale : SkillLevelState::Locked;
}

std::string skillBonusText(int skillType, int level) {
    const Value& skill = tables().getGuildSkillInfo(skillType);
    // The values are indexed from 0, so level 3 reads index 2. Level 0 would read index -1 and is
    // answered with 0 instead.
    return formatted("%s %d%%", localizable(skill["Contents"].text()),
                     level < 1 ? 0 : rules().getGuildSkillValue(skillType, level - 1));
}

std::string skillPicture(std::string_view name) { return formatted("Images/GuildLayer/GuildSkillLayer/%s", name); }
std::string skillIcon(int skillType) { return skillPicture(formatted("guild_skill_img%02d.png", skillType)); }

void requestBuySkillToServer(int skillType, ECostType priceType, Callback<void()> done) {
    askForChange(unowned([=] { bookSkillLevel(skillType, priceType); }), std::move(done))
        ->requestGuildSkillLevelUp(game().m_hGuildID, priceType, skillType);
}

}  // namespace GuildLayer
