#pragma once

#include "Classes/office/teams/Teams.h"
#include "engine/scene/Node.h"

class CMatchData;
class MenuItemToggle;

/// A team in the lower corner of the screen: two rows of five slots, one behind the other, and the button that swaps
/// them. The slots have the tags 53 to 62.
class TeamFrame : public Node {
public:
    static constexpr float usualY = 115;
    /// Where the team's hero stands: with his level just above the frame.
    static constexpr float heroY = 322;
    static constexpr int firstSlotTag = 53;

    /// On the left, tagged `OfficeTag::TeamFrame`, with the team that the view is about.
    static TeamFrame* drawOwn(Node* parent, int z);
    /// Mirrored, on the right.
    static TeamFrame* drawOpponent(Node* parent, const CMatchData& match, float y = usualY);

    /// The player's team as it is now, the ordinary row in front.
    void drawAttackSlot();
    void setSwapping(bool swaps);
    std::vector<Node*> slots() const;

private:
    void drawFrame(Node* parent, Vec2 place, int z);
    void drawSlots(const CGlobalData::Team& team, const CGlobalData::OpenSlots& open);
    Vec2 firstPlace() const;
    void swapRows();

    float direction_ = 1;  // in which the slots follow each other
    WeakPtr<MenuItemToggle> toggle_;
};

namespace Office {

/// The one on the office's content layer, or none.
TeamFrame* teamFrame();

/// The plate that a row of slots stands on; its lower left corner stands at the place.
Node* drawTeamPlate(Node* parent, float height, Vec2 place);
/// One slot of a team: closed, empty or with its card.
Node* drawTeamSlot(Node* parent, const CArmyData* card, bool isOpen, Vec2 place, int z, int tag);
/// The "RowToggleButton", which says which row is in front. The caller places it and gives it its function.
MenuItemToggle* createArmySlotTitleButton(Node* parent);

}  // namespace Office
