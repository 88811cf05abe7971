/*
 * Tells how much room a kind of item has and sells more of it. The player agrees in a popup, the
 * request goes out, and the reply updates the cash and the extra slots before the items are
 * redrawn with the new size.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/replies/ItemReplies.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CInventorySlotBuyPopupLayer.h"

namespace Office {

namespace {

struct BoughtRoom {
    int (CGlobalData::*purchases)() const;
    void (CGlobalData::*setSlots)(int);
};
// Indexed by kind from 0, so the rows keep the order weapons, armours, accessories; the request
// and SlotKind take kind + 1.
constexpr BoughtRoom boughtRoom[] = {
    {&CGlobalData::GetWeaponItemSlotBuyTimes, &CGlobalData::SetExtraWeaponItemSlotCount},
    {&CGlobalData::GetArmorItemSlotBuyTimes, &CGlobalData::SetExtraArmorItemSlotCount},
    {&CGlobalData::GetAccessoriesItemSlotBuyTimes, &CGlobalData::SetExtraAccessoriesItemSlotCount},
};

void didBuyRoom(int kind, int result, const ItemInventoryReply& totals) {
    if (result != 0) {
        drawFailRecvPopup();
        return office().closeAction();
    }
    SetCashAfterPaying(game(), totals.cash);
    // The reply has the total while the setters take the extra part, so the size for
    // SlotKind::None is taken off: 60 slots in all with 50 of these store 10.
    auto setSlots = boughtRoom[kind].setSlots;
    (game().*setSlots)(totals.slots - game().GetMaxItemSlot(CGlobalData::SlotKind::None));
    redrawItems();
}

}  // namespace

int itemInventorySize(int kind) { return game().GetMaxItemSlot(static_cast<CGlobalData::SlotKind>(kind + 1)); }

void buyItemInventorySlot(int kind) {
    auto buy = [kind] {
        auto didBuy = [kind](int result, const ItemInventoryReply& totals) { didBuyRoom(kind, result, totals); };
        CWebClient::ask(&office(), didBuy)->requestExpanseItemInventSlot(kind + 1);
    };
    auto purchases = boughtRoom[kind].purchases;
    CInventorySlotBuyPopupLayer::offer(itemInventorySize(kind), (game().*purchases)(), {&office(), buy});
}

}  // namespace Office
