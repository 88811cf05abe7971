#pragma once

#include "engine/scene/Layer.h"

class RankingList;
struct CNetRetGetCrackOfTimeRankingList;
struct CNetRetGetMyCrackOfTimeRanking;

namespace PVPLayer {

/// The way into the time crevice, with the day's ranking. Who has scored must claim his reward on the next day before
/// he runs again.
class CCreviceReadyLayer : public Layer {
public:
    static RefPtr<CCreviceReadyLayer> create();
    CCreviceReadyLayer();
    ~CCreviceReadyLayer() override;
    bool init();

    void onEnter() override;

private:
    void didLoadRanking(int result, const CNetRetGetCrackOfTimeRankingList& reply);
    void didLoadOwnRank(int result, const CNetRetGetMyCrackOfTimeRanking& reply);
    void updateViewState();
    void setRewardButtonActive(bool isActive);

    void onTouchWarButton();
    void startTimeCreviceWar();
    void requestStart();
    void didAnswerStart(int result);

    void onTouchGetRewardButton();

    void onTouchMercManagerButton();
    void removeArmyEditView();

    int myScore_ = 0;
    int myRanking_ = 0;  // until the server has told it
    double myRankingPercent_ = 0;
    RefPtr<Node> root_;
    RefPtr<RankingList> list_;
};

}  // namespace PVPLayer
