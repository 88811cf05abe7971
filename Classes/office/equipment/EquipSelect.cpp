/*
 * Lets the player pick the base item of a new weapon from the hero manager's list. Opening hides
 * the weapon layers and shows the picker on the weapon tab; closing ends the picking, hides the
 * list and brings the layers back. The back-key code pushed at the end of opening is taken off at
 * the start of closing, so the two must be called in pairs.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/kelMorOfficeLayer.h"

namespace Office {

namespace {

constexpr TextStyle hintStyle{.size = 30, .color = {244, 203, 130}, .align = Align::Left};

/// Hidden, they take no touches either.
void showWeaponLayers(bool visible) {
    // Either layer may be absent at the time, so each is tested before use.
    for (Node* layer :
         {office().getBGLayer()->childByTag(OfficeTag::WeaponList), office().childByTag(OfficeTag::WeaponMaking)})
        if (layer) layer->setVisible(visible);
}

}  // namespace

void openViewEquipSelect() {
    showWeaponLayers(false);
    chooseHeroTab(ItemKind::Weapon);
    Node* frame = openItemPicker(ItemSelectState::WeaponBase, 200);
    drawSprite(frame, "08_specialitem_itemchoose_title.png", {.x = 45, .y = 170, .anchor = Anchor::left});
    _putStrRect(frame, 65, 90, localizable("kelMorOfficeLayer_127"), hintStyle, {930, 60});
    office().drawButton(frame, {"ui_btn_common_pop_bg03.png", "08_specialitem_itemcacelbtn.png"},
                        OfficeButton::CloseEquipSelect,
                        {.name = "CancelButton", .x = 1100, .y = 90, .z = OfficeZ::Popup});
    backKey().pushSubSeq(BackCode::EquipmentChoice);
}

void closeViewEquipSelect() {
    backKey().deleteSubSeq(BackCode::EquipmentChoice);
    game().PlayEffect(Effect::Close);
    // The picking ends before drawItemList is called, so that the redraw no longer happens in the
    // picking state.
    office().items().itemSelectState = ItemSelectState::None;
    office().getListLayer()->setVisible(false);
    drawItemList();
    office().closeViewPopup();
    showWeaponLayers(true);
}

}  // namespace Office
