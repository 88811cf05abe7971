#pragma once

#include "engine/base/Callback.h"

class CArmyData;
class CGuildArmyData;
class CGuildData;
class CGuildRaidData;

namespace GuildLayer {

/// The rules of guilds.
class CGuildDataManager {
public:
    static CGuildDataManager* getInstance();

    /// A guild that is known by its id keeps its record, which takes the new values.
    void addGuildData(CGuildData* guild);
    /// Nothing happens when it is not known.
    void updateGuildData(const CGuildData* guild);
    /// From a row of the ranking, which says less: the rest stays as it is known.
    void addRankedGuild(CGuildData* row);

    /// The mercenary whose card this is, or none when it is the player's own.
    CGuildArmyData* findGuildArmyData(const CArmyData* army) const;
    /// The first mercenary in the attack team, or none.
    CGuildArmyData* findEquipGuildArmyData() const;
    /// He leaves the team, as after each battle.
    CGuildArmyData* unequipGuildArmyFromArmySlot();
    /// And is no longer for hire.
    void removeEquipGuildArmy();

    /// The raid that is open, or none. A stage type is one more than the index of its stage.
    CGuildRaidData* getGuildRaidInfoByStageType(int stageType) const;
    /// The player's guild has the level for it.
    bool isGuildRaidCreateEnable(int stageIndex) const;
};

/// Loads all about the player's guild anew.
void requestGuildInfoFromServer(Callback<void(int result)> done);

/// Tells the player why the server has refused.
void showServerErrorCodeMessage(int resultCode, Callback<void()> onClosed = {});

}  // namespace GuildLayer
