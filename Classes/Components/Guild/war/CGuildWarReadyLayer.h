#pragma once

#include "Classes/Components/Guild/war/GuildBattleReadyLayer.h"

class GuildDailyDungeonReadyInfoNode;
class Value;
struct GuildWarRewardReply;

namespace GuildLayer {

class CAllRankingLayer;
class CMyRankingLayer;

/// Before a fight of the guild war. Who has scored must claim his reward on the next day before he fights again.
class CGuildWarReadyLayer : public GuildBattleReadyLayer {
public:
    static RefPtr<CGuildWarReadyLayer> create();
    CGuildWarReadyLayer();
    ~CGuildWarReadyLayer() override;
    bool init();

private:
    // One after the other, whatever the answers.
    void loadWarInfoFromServer();
    void didLoadWarInfo(int result, const Value& war);
    void didLoadGuilds(int result, const Value& document);
    void didLoadMembers(int result);
    void updateState() override;

    void didTouchWarButton() override;
    void requestStart() override;
    void didAnswerStart(int result);

    void didReceiveRewardGetCallback();
    void didAnswerClaim(int result, const GuildWarRewardReply& reward);

    int guildRank_ = 0;
    int guildCount_ = 0;
    int64_t guildScore_ = 0;
    RefPtr<GuildDailyDungeonReadyInfoNode> panel_;
    RefPtr<CAllRankingLayer> guildRanking_;
    RefPtr<CMyRankingLayer> memberRanking_;
};

}  // namespace GuildLayer
