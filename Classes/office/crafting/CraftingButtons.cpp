/*
 * Handles presses on the workshop and weapon buttons, and gives the office the table that pairs
 * each of these buttons with its handler. The handlers keep nothing themselves: they work on the
 * office, its current pop-up and its item list state, and leave the building of lists and options
 * to the crafting operations.
 */
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"

namespace Office {

namespace {

void closeWorkshopPanel(Node*) {
    game().PlayEffect(Effect::Close);
    // The pick state is cleared first, so that neither the closing pop-up nor the front view finds
    // a selection still under way.
    office().items().itemSelectState = ItemSelectState::None;
    office().closeViewPopup();
    office().showView(OfficeView::ResourceItemManager, OfficeContent::Front);
}

void openWeaponList(Node*) {
    game().PlayEffect(Effect::Button);
    drawWeaponListLayer(game().currentHero);
}

/// Gives the hero manager back what the weapon list has hidden.
void closeWeaponList(Node*) {
    _enableButtons(&office(), true);
    if (Node* buttons = office().getBGLayer()->childByName(itemButtonsName)) buttons->setVisible(true);
    office().drawTitle("ui_title_hero2.png");
    dimEquipItemSlot(SlotLook::Usual);
    if (Node* shade = office().childByTag(OfficeTag::ScrollShade)) shade->setVisible(true);
    office().items().weaponListReturn = false;
    office().closeButton->setVisible(true);
    office().getListLayer()->setVisible(true);
}

void customise(Node*) {
    // Without a pop-up there is nothing to draw on, and the press does nothing.
    if (Node* popup = office().popup()) openCustomize(popup, office().items().selectedItem);
}

void listOptions(Node*) {
    if (Node* popup = office().popup()) openCustomizeList(popup);
}

// Takes away only the child with popupTag. The office's own pop-up stays, and its buttons work
// again.
void closeCustomise(Node*) {
    Node* popup = office().popup();
    if (!popup) return;
    _enableButtons(popup, true);
    popup->removeChildByTag(popupTag);
}

}  // namespace

ButtonTable craftingButtons() {
    using enum OfficeButton;
    // Static, so that the rows outlive the call, whether or not ButtonTable copies them.
    static constexpr ButtonAction actions[] = {
        {CloseWorkshopPanel, closeWorkshopPanel},
        {WeaponList, openWeaponList},
        {CloseWeaponList, closeWeaponList},
        {Customise, customise},
        {CustomiseList, listOptions},
        {CloseCustomise, closeCustomise},
    };
    return actions;
}

}  // namespace Office
