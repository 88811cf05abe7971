#pragma once

#include "Classes/office/crafting/weapons/WeaponPopup.h"

class CArmyData;
class CEquipItem;

namespace WeaponLayer {

/// Rolls one option of an item anew, for gold and crests.
class CCustomizeLayer : public WeaponPopup {
public:
    /// With an army card it shows the values that this card gets. None for an item without options or without a price.
    static RefPtr<CCustomizeLayer> create(CEquipItem* item, CArmyData* army);
    CCustomizeLayer();
    ~CCustomizeLayer() override;
    bool initWithItem(CEquipItem* item, CArmyData* army);

    /// For the screen below, with the option's index.
    Callback<void(int index)> optionChanged;

private:
    struct Row {
        int index;  // of its option
        RefPtr<Node> node;
    };

    const Value& tier() const;
    ResourceAmount crestCost() const;
    void updateState();
    void showRow(const Row& row, bool isSelected);

    void didTouchOptionButton(size_t row);
    void didTouchCustomizeButton();
    void setButtonTouchEnable(bool enabled);
    void startCustomizeAction();
    void revealOption();

    RefPtr<CEquipItem> equipItem_;
    RefPtr<CArmyData> armyData_;
    std::vector<Row> rows_;
    size_t selectedRow_ = 0;
};

}  // namespace WeaponLayer
