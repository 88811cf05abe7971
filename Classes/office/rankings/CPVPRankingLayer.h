#pragma once

#include "engine/scene/Layer.h"

class RankingList;
struct CNetRetGetRangeRankList;
struct CNetRetGetRankReward;
struct CNetRetMyRank;

namespace PVPLayer {

/// The season of the plunder: where the player stands, who is best, and the reward of the last one.
class CPVPRankingLayer : public Layer {
public:
    static RefPtr<CPVPRankingLayer> create();
    CPVPRankingLayer();
    ~CPVPRankingLayer() override;
    bool init();

    void onEnter() override;

private:
    void didLoadRanking(int result, const CNetRetGetRangeRankList& reply);
    void didLoadOwnRank(int result, const CNetRetMyRank& reply);
    void onTouchGetRewardButton();

    void updateViewState();
    void updateOwnRank();

    int64_t myRanking_ = 0;  // until the server has told it
    RefPtr<Node> root_;
    RefPtr<RankingList> list_;
};

}  // namespace PVPLayer
