/*
 * Sells equipment for gold, either the one selected item or a whole selection. The open functions
 * draw the dialogue or the picker, the set functions send the request, and endSale closes the
 * panel and redraws the list once a reply is in. A single sale changes gold and items after the
 * server has agreed, while a multiple sale changes both at once and answers a refusal with the
 * restart pop-up.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <span>

namespace Office {

namespace {

constexpr size_t mostInARequest = 10;

void endSale() {
    closeItemPanel();
    redrawItems();
}

// The gold is added while the callback is being built, before the request goes out, and the
// callback keeps what AddGold returned for the quest. A refusal is therefore not undone here.
void sellBatch(std::span<const RefPtr<CEquipItem>> items) {
    std::vector<Sale> sales;
    int64_t price = 0;
    for (const CEquipItem* item : items) {
        sales.push_back({item->itemKey, item->sellCost});
        price += item->sellCost;
    }
    CWebClient::ask(&office(), [gold = game().AddGold(price)](int result) {
        if (result == 0) {
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, gold);
        } else {
            CPopupManager::getInstance()->showRestartPopup(getErrorCodeMsg(result));
        }
        endSale();
    })->SellItem(sales);
}

}  // namespace

// ---- One item

void openViewItemSell() {
    if (!office().items().selectedItem) return;
    drawSaleContent(office().getPopupBG(PopupStyle::Plain, saleFrameSize),
                    {pressing<OfficeButton::ConfirmItemSale>, pressing<OfficeButton::ClosePopup>});
    backKey().pushSubSeq(BackCode::ItemSale);
}

void setItemSell() {
    // The callback holds this reference too, so the item outlives a change of the selection until
    // the reply is in.
    RefPtr<CEquipItem> item = office().items().selectedItem;
    if (!item) return logLine("Not Select Item");
    CWebClient::ask(&office(), [item](int result) {
        if (result == 0) {
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, game().AddGold(item->sellCost));
            game().equipItems.remove(item);
        } else {
            game().NoticeMessage(getErrorCodeMsg(result));
        }
        endSale();
    })->SellItem({{item->itemKey, item->sellCost}});
}

// ---- Many

void openViewItemMultiSell() {
    openItemPicker(ItemSelectState::Sale);
    drawSprite(office().popup(), "ui_list_btn_select.png", {.x = Width - 385, .y = 572});
    addWaysOut(BackCode::MultipleItemSale, OfficeButton::CloseItemPanel);
    drawItemMultiSell();
}

void drawItemMultiSell() {
    if (Node* frame = bottomPanel())
        drawMultiSaleContent(frame,
                             {pressing<OfficeButton::ConfirmItemMultiSale>, pressing<OfficeButton::CloseItemPanel>});
}

void setItemMultiSell() {
    const ItemListState& list = office().items();
    std::span items = list.selectedItems;
    // Twenty-three items go out as batches of 10, 10 and 3. An empty selection sends nothing.
    for (size_t first = 0; first < items.size(); first += mostInARequest)
        sellBatch(items.subspan(first, std::min(mostInARequest, items.size() - first)));
    // isSelected reads the selection, which must still be intact at this point.
    game().equipItems.removeIf([&](const CEquipItem* item) { return list.isSelected(item); });
}

}  // namespace Office
