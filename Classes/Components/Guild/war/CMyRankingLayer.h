#pragma once

#include "Classes/office/rankings/RankingList.h"

namespace GuildLayer {

/// The members of the player's guild who have scored in the war, or in one raid. Their places are only this list's.
class CMyRankingLayer : public RankingList {
public:
    enum class EViewState : int { GuildWar = 0, GuildRaid = 1 };
    static RefPtr<CMyRankingLayer> create(EViewState viewState) { return make<CMyRankingLayer>(viewState); }
    explicit CMyRankingLayer(EViewState viewState);

    void setRaidID(int64_t raidId) { raidId_ = raidId; }
    /// From the members as they are known now.
    void updateState();

private:
    int64_t scoreOf(const Entry& entry) const;

    const EViewState viewState_;
    int64_t raidId_ = 0;
};

}  // namespace GuildLayer
