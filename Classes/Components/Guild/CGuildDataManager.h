#pragma once

#include "engine/base/Callback.h"

class CArmyData;
class CGuildArmyData;

namespace GuildLayer {

/// The rules of guilds.
class CGuildDataManager {
public:
    static CGuildDataManager* getInstance();

    /// The mercenary whose card this is, or none when it is the player's own.
    CGuildArmyData* findGuildArmyData(const CArmyData* army) const;
};

/// Tells the player why the server has refused.
void showServerErrorCodeMessage(int resultCode, Callback<void()> onClosed = {});

}  // namespace GuildLayer
