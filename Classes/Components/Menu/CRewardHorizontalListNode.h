#pragma once

#include "Classes/Components/Menu/AbstractionHorizontalListNode.h"
#include "engine/ui/ScrollView.h"

/// The rewards that a stage or a hunt promises, each in a `RewardContentSlotButton`.
class CRewardHorizontalListNode : public AbstractionHorizontalListNode {
public:
    enum class Kind : int {
        Scrolling = 0,    // a tap opens the details of equipment and armies
        FixedNarrow = 1,  // in these two, a held slot shows its name
        Fixed = 2,
    };
    static RefPtr<CRewardHorizontalListNode> createWithValueVector(const Value& rewards, int rows, int columns,
                                                                   Kind kind);
    bool initWithValueVector(const Value& rewards, int rows, int columns, Kind kind);

    /// On the running scene; rewards that have no details open nothing.
    virtual void viewItemDetailInfo(int index);

private:
    void drawIcon(int index, Vec2 position) override;
    void drawEmptyIcon(Vec2 position) override;
    int getDataSize() const override { return rewards_.size(); }

    void drawScrollView(int columns);
    void ButtonTouch(ScrollView::Phase phase, Vec2 start, Vec2 now);

    Value rewards_;
    RefPtr<ScrollView> scrollView_;  // none in a fixed list
};
