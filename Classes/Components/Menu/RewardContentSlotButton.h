#pragma once

#include "Classes/Components/Menu/RewardSlotButton.h"

/// The "Type" of a reward in the tables of stages and hunts.
enum class StageRewardType : int { ResourceItem = 0, Equipment = 1, Army = 2, Gold = 3, Experience = 4 };

/// One reward that a stage promises, from its "Type", "ID" and "Rank". Scripts press it as "RewardSlot_0" and so on.
class RewardContentSlotButton : public RewardSlotButton {
public:
    static constexpr Size size{111, 117};
    static constexpr std::string_view sheet = "UI_Hunt_Common.plist";
    static constexpr std::string_view box = "06_c-1_stage_itembox.png";

    static RefPtr<RewardContentSlotButton> createWithDictionary(const Value& reward, int index);
    bool initWithDictionary(const Value& reward, int index);

    int getIndex() const override { return index_; }

private:
    // Each answers the key of the reward's name.
    std::string drawReward(const Value& reward);
    std::string drawResourceItem(int id);
    std::string drawEquipment(int id, int rank);
    std::string drawArmy(int id, int rank);

    void drawBadge(std::string_view picture);
    void sweepLightOver(Node* picture);

    int index_ = 0;
};
