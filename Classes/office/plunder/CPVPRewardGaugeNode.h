#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class CMissionData;

namespace PVPLayer {

/// The quest that counts the day's victories over other players; none when the tables have none.
CMissionData* dailyPlunderMission();

/// How far that quest has come: a star for each step, and the button that claims a reward.
class CPVPRewardGaugeNode : public Node {
public:
    static RefPtr<CPVPRewardGaugeNode> create(CMissionData* mission);
    CPVPRewardGaugeNode();
    ~CPVPRewardGaugeNode() override;
    bool initWithMission(CMissionData* mission);

    void onEnter() override;

private:
    void updateViewState();
    void onTouchGetRewardButton();
    void onTouchRewardListButton();

    RefPtr<CMissionData> mission_;
    RefPtr<Node> rootNode_;
};

/// All its steps, with their rewards.
class CPVPRewardPopupLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CPVPRewardPopupLayer> create(int questId);
    bool initWithQuest(int questId);
    void didTouchCancelButton() override { close(); }  // silently

private:
    void drawRows(int questId);
};

}  // namespace PVPLayer
