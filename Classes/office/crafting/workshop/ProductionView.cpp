/*
 * Puts the workshop's machines side by side on the office's background layer, and separately
 * credits received items to the player and shows them in a pop-up. The credit is booked before the
 * pop-up is made, so the items count even if no pop-up can be shown.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/office/crafting/workshop/ResourceItemProductionNode.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/buildings/CObjectManager.h"

namespace Office {

namespace {

/// The workshop's three machines.
class ProductionView : public OfficeScreen {
public:
    void drawView() override {
        using Machine = ResourceItemProductionNode;
        office().clearLayers();
        office().contentId = OfficeContent::Production;
        for (int age = 1; age <= Machine::ages; ++age) {
            auto machine = Machine::create(age);
            // The machines stand 336 apart: age 1 at x = 304, age 2 at 640.
            machine->setPosition(304 + 336 * static_cast<float>(age - 1), 300);
            office().getBGLayer()->addChild(machine, 0, Machine::tagOf(age));
        }
        Machine::tintStartButtons(Machine::busyAge());
        // Drawing the view again while its code is on top adds no second entry for the back key.
        backKey().pushUnlessOnTop(BackCode::ResourceItemProduction);
    }
};

}  // namespace

RefPtr<OfficeScreen> makeProductionView() { return make<ProductionView>(); }

void showReceivedItems(const std::vector<RefPtr<CResourceItem>>& items) {
    RefPtr<GetCrestPopupLayer> popup =
        GetCrestPopupLayer::createWithResourceItems(items, GetCrestPopupLayer::Title::RandomReward);
    if (!popup) return;
    popup->show(&office(), OfficeZ::Popup, BackCode::RewardConfirmation);
}

void openViewResourceItemRewardConfirm() {
    constexpr int rewardSound = 62, atWorkTag = 2112;
    game().PlayEffect(rewardSound);
    // Call this once for each list received: every call adds the amounts, and the list itself is
    // left as it is.
    for (const CResourceItem* item : game().receivedResourceItems)
        game().AddResource(item->resourceId, item->resourceCount);
    if (game().workshop) game().workshop->removeChildByTag(atWorkTag);
    showReceivedItems(game().receivedResourceItems);
}

}  // namespace Office
