#pragma once

#include "Classes/Components/Guild/war/GuildBattleReadyLayer.h"

class CGuildRaidData;
class Value;

namespace GuildLayer {

class CGuildRaidAwardLayer;
class CGuildRaidInfoNode;
class CMyRankingLayer;

/// Before a fight against the boss of the chosen raid, whom only one member fights at a time.
class CGuildRaidReadyLayer : public GuildBattleReadyLayer {
public:
    static RefPtr<CGuildRaidReadyLayer> create();
    CGuildRaidReadyLayer();
    ~CGuildRaidReadyLayer() override;
    bool init();

private:
    /// None when the boss has fallen or left.
    const CGuildRaidData* raid() const;

    // One after the other, whatever the answers.
    void loadWarInfoFromServer();
    void didLoadRaids(int result);
    void didLoadMembers(int result);
    void didLoadHallOfFame(int result, const Value& document);
    void updateRanking();
    void updateState() override;
    void showFighter(int64_t accountId);

    void didTouchWarButton() override;
    void requestStart() override;
    void didAnswerStart(int result);

    int stageType_ = 0;
    RefPtr<CGuildRaidInfoNode> panel_;
    RefPtr<CMyRankingLayer> ranking_;
    RefPtr<CGuildRaidAwardLayer> hallOfFame_;
};

}  // namespace GuildLayer
