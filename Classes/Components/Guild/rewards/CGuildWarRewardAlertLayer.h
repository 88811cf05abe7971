#pragma once

#include "Classes/Components/Guild/GuildPopup.h"
#include "Classes/Components/Guild/RewardBrackets.h"

#include <array>

namespace GuildLayer {

/// Tells what a finished ranking has paid. It only shows the rewards: the caller books them.
class CGuildWarRewardAlertLayer : public GuildPopup {
public:
    enum class EViewState : int { GuildWar = 0, PvpRanking = 1, TimeCrevice = 2 };
    using Rewards = std::vector<CGuildWarRewardData>;
    /// On the war office.
    static CGuildWarRewardAlertLayer* show(const Rewards& rewards, EViewState viewState);
    bool initWithRewards(const Rewards& rewards, EViewState viewState);

    /// For the guild war: the stage that was fought; the first until it is set.
    void setStageNumber(int stage);
    /// For the plunder: the season's points, and its four counts of battles.
    void setPVPRankingData(int points, const std::array<int, 4>& record);

    /// Its OK does the same.
    void didTouchCancelButton() override;

private:
    void drawRewards(const Rewards& rewards, const Node* box, float top);
};

}  // namespace GuildLayer
