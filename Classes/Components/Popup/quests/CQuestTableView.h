#pragma once

#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/data/quests/CMissionData.h"

/// The missions of one period: those to claim first, then the running ones, and last those that are done.
class CQuestTableView : public CMyTableView {
public:
    template <class List = CQuestTableView>
    static RefPtr<CQuestTableView> createWithPeriodType(PERIOD_TYPE period) {
        RefPtr<CQuestTableView> list = make<List>();
        list->initWithPeriodType(period);
        return list;
    }

    PERIOD_TYPE period() const { return period_; }
    const std::vector<RefPtr<CMissionData>>& missions() const { return missions_; }
    /// Reads and sorts the missions anew, and stays where it is scrolled to.
    void refresh();

    /// After every claim, also a refused one.
    Callback<void()> rewardedCallback;

    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void onExit() override;

protected:
    /// Claims the reward of a row.
    virtual void doOnReward(int questId, int index);
    void didFinishClaim();

private:
    void initWithPeriodType(PERIOD_TYPE period);
    void setDatas();
    void drawClaimButton(Node* row, Vec2 place, int index);
    void onReward(Node* button, int index);

    PERIOD_TYPE period_{};
    std::vector<RefPtr<CMissionData>> missions_;
};

/// Of a level-up package.
class CDevelopmentQuestTableView : public CQuestTableView {
    void doOnReward(int questId, int index) override;
};

/// Of the rewards for the player's levels.
class CLevelUpRewardTableView : public CQuestTableView {
    void doOnReward(int questId, int index) override;
};
