#pragma once

#include "Classes/office/detail/LayoutLayer.h"

#include <array>
#include <optional>

class CArmyData;
class CEquipItem;
class CItemTableView;
enum class BackCode : int;
enum class ItemSelectState : int;

namespace DetailLayer {

class CArmyDetailLayer;

/// The tab with the player's free items of one kind, and all that is done with items while the army detail is open.
/// What it lists and picks is the office's: `office().items()`.
class CEquipLayer : public LayoutLayer {
public:
    explicit CEquipLayer(CArmyDetailLayer* host);
    ~CEquipLayer() override;
    /// The card's own weapons and armours come first.
    void resetState(CArmyData* army);
    /// It lists nothing until it is first shown.
    void setVisible(bool visible) override;
    void setInteractionEnable(bool enabled);

    /// Lists an `ItemKind`.
    void setTabState(int kind);
    void sortAndDrawList();

    // ---- For the office's `selectedItem` (CEquipLayer.Actions.cpp)

    void handleEquipMessage();
    void handleDisableMessage();
    void handleEnchantMessage();
    void handleComposeMessage();
    void handleSellMessage();

    /// Takes away the panel or the sale's question. What was picked stays, for the request that is on its way.
    void removeBottomPopup();
    /// The same when the player is done with it: a tap opens an item again.
    void closeItemEquip();

private:
    void drawEquipItemSortNode();
    void onTouchSortNodeButton(int filter, int sort);
    void drawEquipTableView();
    void onTouchBuySlotButton();
    void onTouchEnded(Touch& touch) override;
    void setEquipItemSelect(CEquipItem* item);

    void equipEquipmentItem(CEquipItem* item);
    void unequipEquipmentItem(CEquipItem* item);
    int getReleasePrice() const;
    void openPanel(ItemSelectState purpose, BackCode code);
    void drawPanelContent();

    WeakPtr<CArmyDetailLayer> host_;
    RefPtr<CArmyData> army_;
    std::optional<int> tabState_;
    int itemSortValue_ = 0;
    std::array<int, 3> itemFilterType_{0, 3, 6};

    WeakPtr<Node> sortNode_;
    WeakPtr<CItemTableView> itemTable_;
    WeakPtr<Node> bottomPopup_;
    BackCode panelCode_{};
};

}  // namespace DetailLayer
