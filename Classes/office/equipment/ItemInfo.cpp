/*
 * Opens the detail popup of one item and connects its five buttons. Presses go through handOver,
 * which sends the message to the army detail as an event if that is open, and otherwise calls the
 * hero manager's function. The item travels through the office's selectedItem: openViewItemInfo
 * sets it, and the lock check and the equip actions read it again at the time of the press.
 */
#include "Classes/app/BackCode.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Events.h"

namespace Office {

namespace {

using Message = ArmyEquipView::Message;

/// The hero manager does it itself; the army detail is told of it.
void handOver(Popup& popup, Message message, void (*inHeroManager)()) {
    bool usesItUp = message == Message::RankUp || message == Message::Sale;
    if (usesItUp && office().items().selectedItem->locked) return notice("kelMorOfficeLayer_230");
    // Closing comes after the lock check, so a refused press leaves the popup open. The message
    // and the function are plain values and outlast the popup with its callbacks.
    popup.close();
    if (findArmyDetailLayer()) return Events::send(ArmyEquipView::messageEvent, static_cast<int>(message));
    inHeroManager();
}

}  // namespace

ArmyEquipView* findArmyDetailLayer() {
    return office().popup() ? office().popup()->child<ArmyEquipView>("ArmyDetailLayer") : nullptr;
}

void openViewItemInfo(CEquipItem* item, ItemDetail detail, CArmyData* army) {
    using enum EquipItemDetailPopupLayer::ViewType;
    if (!item) return;
    // Set before the hero check, so the selection changes even when no popup follows.
    office().items().selectedItem = item;
    if (!game().getHeroDataWithHeroId(office().heroId)) return;

    EquipItemDetailPopupLayer* popup =
        EquipItemDetailPopupLayer::create(item, detail == ItemDetail::OnlyLook ? OnlyLook : Everything, army);
    auto action = [popup](Message message, void (*inHeroManager)()) -> MenuItem::Function {
        return {popup, [=] { handOver(*popup, message, inHeroManager); }};
    };
    popup->upgradeCallback = action(Message::LevelUp, openViewItemLevelUp);
    popup->composeCallback = action(Message::RankUp, openViewItemRankUp);
    popup->sellCallback = action(Message::Sale, openViewItemSell);
    popup->equipCallback = action(Message::Equip, [] { setEquipItem(office().items().selectedItem); });
    popup->unequipCallback = action(Message::Unequip, [] { setUnEquipItemSlot(office().items().selectedItem); });

    popup->show(&office(), OfficeZ::Popup, BackCode::ItemInfo, SPopupLayer::Entrance::AtOnce);
    popup->setName("itemInfo");
}

}  // namespace Office
