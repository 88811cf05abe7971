#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

namespace GuildLayer {

/// What a ranking pays for each bracket: one table, or two behind tabs.
class CGuildWarRewardPopupLayer : public GuildPopup {
public:
    enum class EViewType : int { GuildWar = 1, PvpRanking = 2, TimeCrevice = 4 };
    /// On the war office.
    static CGuildWarRewardPopupLayer* show(EViewType viewType);
    bool initWithViewType(EViewType viewType);
};

}  // namespace GuildLayer
