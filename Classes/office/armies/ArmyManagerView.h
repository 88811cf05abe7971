#pragma once

#include "Classes/office/OfficeScreen.h"

class Button;
class CArmyData;
class CArmyTableView;
class Label;

/// The player's army cards: the attack team's slots, and above them the list of all others, from which the panels take
/// their materials.
class ArmyManagerView : public OfficeScreen {
public:
    ArmyManagerView();
    ~ArmyManagerView() override;

    void drawView() override;
    void didTap(Vec2 point) override;

    void drawArmySlot();
    /// For a panel too low to cover the slots.
    void slideSlotBox(bool away);

    // ---- The list (ArmyManagerView.List.cpp)

    /// Those of the sorted cards that the office's mode offers.
    void drawArmyList();
    CArmyTableView* table() const { return table_; }

private:
    void drawArmyManager();
    void drawSlotBox();
    void drawCostBox();
    void drawListFrame();
    void drawButtons();
    std::vector<Node*> slots() const;
    void swapArmyMangerArmySlots();

    void drawCountButton();
    void drawSelectAllBox();

    RefPtr<Node> slotBox_;
    WeakPtr<Node> sellButton_;
    WeakPtr<Button> moreSlotsButton_;
    WeakPtr<Label> countLabel_;
    WeakPtr<CArmyTableView> table_;
};

namespace Office {

/// None while the office shows another view.
ArmyManagerView* armyManager();

}  // namespace Office
