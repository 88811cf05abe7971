/*
 * Maps the office's equipment buttons to what they do, for one item and for many. A first press
 * opens a panel, and its confirm button sends the request, or first shows a warning when
 * high-grade material is at stake. What was picked is shared through office().items(), which the
 * handlers read when they run.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"

namespace Office {

namespace {

/// For buttons of the item's detail pop-up, which is left with them.
template <void (*Act)()>
void fromDetail(Node*) {
    // The detail's code goes before Act runs, since Act may push its own: putting on an accessory
    // pushes the slot choice.
    backKey().deleteSubSeq(BackCode::ItemInfo);
    Act();
}

void equipTouchedItem() { setEquipItem(office().items().getItemToIndex(office().items().itemIndex)); }

void endPicking() { office().items().itemSelectState = ItemSelectState::None; }

void confirmSale(Node* sender) {
    // With the warning nothing is sold yet; the sale then depends on the player's answer.
    if (checkHighGradeMaterial(Material::ItemSale)) return showHighGradeMaterialAlert("CGlobalData_043", sender);
    setItemSell();
}

void confirmLevelUp(Node* sender) {
    if (checkHighGradeMaterial(Material::ItemLevelUp))
        showHighGradeMaterialAlert("CGlobalData_042", sender);
    else
        setItemUpgrade();
    // Reached on both paths, so the button works again whether the warning was shown or the
    // request made.
    _enableButtons(sender, true);
}

void confirmRankUp(Node* sender) {
    _enableButtons(sender, true);
    const ItemListState& items = office().items();
    // setItemRankUp is handed over instead of called, so the question about either item comes
    // first.
    askAboutHeroWeapon({items.selectedItem, items.materialItem}, setItemRankUp);
}

void openMultiSale(Node*) {
    game().PlayEffect(Effect::MultiSale);
    openViewItemMultiSell();
}

void sellPickedItems(Node*) {
    // The picking state ends before the sale begins, whether it was confirmed directly or after
    // the warning.
    endPicking();
    setItemMultiSell();
}

void confirmMultiSale(Node* sender) {
    if (checkHighGradeMaterial(Material::ItemMultiSale))
        return showHighGradeMaterialAlert("CGlobalData_043", sender, 1);
    sellPickedItems(sender);
}

void closePanel(Node*) {
    game().PlayEffect(Effect::Close);
    // Must come before drawItemList, so that the list isn't redrawn while still picking.
    endPicking();
    drawItemList();
    office().closeViewPopup();
}

}  // namespace

ButtonTable equipmentButtons() {
    using enum OfficeButton;
    // Static, so the actions still exist after the return, even if the table merely refers to
    // them.
    static constexpr ButtonAction actions[] = {
        {EquipItem, fromDetail<equipTouchedItem>},
        {UnequipItem, [](Node*) { setUnEquipItemSlot(office().items().selectedItem); }},
        {ItemSale, fromDetail<openViewItemSell>},
        {ConfirmItemSale, confirmSale},
        {ItemMultiSale, openMultiSale},
        {ConfirmItemMultiSale, confirmMultiSale},
        {SellItemsAnyway, sellPickedItems},
        {ItemLevelUp, fromDetail<openViewItemLevelUp>},
        {ConfirmItemLevelUp, confirmLevelUp},
        {ItemRankUp, fromDetail<openViewItemRankUp>},
        {ConfirmItemRankUp, confirmRankUp},
        {CloseItemPanel, closePanel},
        {OpenEquipSelect, [](Node*) { openViewEquipSelect(); }},
        {CloseEquipSelect, [](Node*) { closeViewEquipSelect(); }},
    };
    return actions;
}

}  // namespace Office
