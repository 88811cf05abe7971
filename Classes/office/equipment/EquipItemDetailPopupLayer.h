#pragma once

#include "Classes/common/popups/BrownAlertPopupLayer.h"
#include "engine/ui/Menu.h"

class CArmyData;
class CEquipItem;

/// All about one piece of equipment, and what can be done with it. Whoever opens it shows it, and gives it a code for
/// the back key.
class EquipItemDetailPopupLayer : public BrownAlertPopupLayer {
public:
    enum class ViewType : int { Everything = 0, WithoutLock = 1, Received = 2, OnlyLook = 3 };

    /// None without an item. With an army, it shows the values that this card gets, and follows its rules.
    static RefPtr<EquipItemDetailPopupLayer> create(CEquipItem* item, ViewType type, CArmyData* army = nullptr);
    EquipItemDetailPopupLayer();
    ~EquipItemDetailPopupLayer() override;

    /// What its buttons do. It stays open unless they close it.
    MenuItem::Function upgradeCallback, composeCallback, sellCallback, equipCallback, unequipCallback;
    /// After it has opened the pop-up of that button.
    MenuItem::Function customizeCallback, optionListCallback;

    /// Shows an option anew, 0 to 2.
    void updateEquipOptionState(int index);
    void didTouchCancelButton() override;

protected:
    bool initWithEquipItem(CEquipItem* item, ViewType type, CArmyData* army);

private:
    std::string ownerText() const;
    void drawFacts();
    void drawOptions();
    void drawOptionButtons();
    void drawDescription();
    void drawActionButtons();
    void drawLock();
    void toggleLock();

    RefPtr<CEquipItem> equipItem_;
    RefPtr<CArmyData> armyData_;
    /// Everything but the action buttons hangs from the frame's upper edge, and lies on this.
    RefPtr<Node> sheet_;
};
