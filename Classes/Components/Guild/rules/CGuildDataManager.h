#pragma once

#include "engine/base/Callback.h"

#include <cstdint>
#include <vector>

class CArmyData;
class CArmyRegisterData;
class CGuildArmyData;
class CGuildData;
class CGuildMemberData;
class CGuildMemberRaidData;
class CGuildRaidData;

namespace GuildLayer {

/// The rules of guilds: prices, limits and permissions, from the game state and the tables. What rankings pay is in
/// RewardBrackets.h.
class CGuildDataManager {
public:
    static CGuildDataManager* getInstance();

    // ---- Known guilds
    /// A guild that is known by its id keeps its record, which takes the new values.
    void addGuildData(CGuildData* guild);
    /// Nothing happens when it is not known.
    void updateGuildData(const CGuildData* guild);
    /// From a row of the ranking, which says less: the rest stays as it is known. Of the player's guild only the rank
    /// is taken.
    void addRankedGuild(CGuildData* row);

    // ---- Prices
    struct MakePrice {
        int cash = 0;
        int gold = 0;
    };
    /// Founding costs one of the two.
    MakePrice getGuildMakeNeedPrice() const;
    /// In cash.
    int getGuildNameEditNeedPrice() const;
    int getGuildWarNeedPrice() const;
    int getMaxGuildLevel() const;
    /// The score that the next level costs; -1 when there is no price for it.
    int getGuildLevelNeedPrice(const CGuildData* guild) const;

    // ---- Skills of the player's guild
    struct SkillPrice {
        int cash = 0;
        int score = 0;
    };
    /// 0 for a skill that the guild lacks.
    int getGuildSkillLevel(int skillType) const;
    /// Of the next level; nothing at the last one.
    SkillPrice getGuildSkillNeedPrice(int skillType) const;
    /// Index 0 is level 1. Outside the table, the nearest row holds.
    int getGuildSkillValue(int skillType, int index) const;
    /// That of level 1 for a skill that the guild lacks.
    int getGuildSkillCurrentValue(int skillType) const;
    /// What a skill adds, in percent: nothing for one that the guild lacks.
    int getGuildSkillBonus(int skillType) const;

    // ---- Members
    static constexpr int maxSubMasters = 3;
    int getSubMasterCount() const;
    /// The master is alone.
    bool isGuildBreakupEnable() const;
    /// Today's reward still waits.
    bool isGuildRewardEnable() const;
    int getJoinWarGuildMemberCount() const;

    // ---- Cards that the player lends
    struct RankCoin {
        int perHire = 0;
        int perHalfHour = 0;
    };
    RankCoin getGuildArmyRankCoin(const CArmyRegisterData* lent) const;
    /// What taking it back would pay now.
    int getGuildArmySaveCoin(const CArmyRegisterData* lent) const;
    /// No card is lent any more.
    void resetArmyRegisterInfo();

    // ---- Mercenaries
    /// The mercenary whose card this is, or none when it is the player's own.
    CGuildArmyData* findGuildArmyData(const CArmyData* army) const;
    /// The first mercenary in the attack team, or none.
    CGuildArmyData* findEquipGuildArmyData() const;
    /// He leaves the team, as after each battle.
    CGuildArmyData* unequipGuildArmyFromArmySlot();
    /// And is no longer for hire.
    void removeEquipGuildArmy();
    /// None of this member's cards is for hire any more.
    void removeGuildArmyData(const CGuildMemberData* member);

    // ---- The war
    int getArmyWarPoint(const CArmyData* army) const;
    /// Of any list of cards, which may have empty places.
    int getArmyTeamWarPoint(const auto& team) const {
        int points = 0;
        for (const CArmyData* army : team) points += army ? getArmyWarPoint(army) : 0;
        return points;
    }
    int64_t getGuildWarTotalScore() const;
    struct WarShare {
        int64_t total = 0;
        double share = 0;  // 0 to 1
    };
    WarShare getGuildWarIndividualPercentValue(const CGuildMemberData* member) const;

    // ---- Raids
    CGuildMemberRaidData* findGuildMemberRaidInfo(const CGuildMemberData* member, int64_t raidKey) const;
    CGuildMemberRaidData* findGuildMemberRaidInfo(const std::vector<RefPtr<CGuildMemberRaidData>>& raids,
                                                  int64_t raidKey) const;
    /// The raid that is open, or none. A stage type is one more than the index of its stage.
    CGuildRaidData* getGuildRaidInfoByStageType(int stageType) const;
    CGuildRaidData* getGuildRaidInfoByRaidKey(int64_t raidKey) const;
    /// The player's guild has the level for it.
    bool isGuildRaidCreateEnable(int stageIndex) const;
};

/// Loads all about the player's guild anew: members, record, mercenaries, ranking and bought skills. `done` hears the
/// result of the last of these, and nothing when one before it is refused.
void requestGuildInfoFromServer(Callback<void(int result)> done);

}  // namespace GuildLayer
