/*
 * Files the server's replies about equipment, crests, essences and the workshop in the game state,
 * largely through the loaders. The equipment comes in three lists: takeItems files the first two,
 * and takeLastItems files the third and then fills the slots of heroes and armies, so it has to
 * run last. Some replies bring totals, which replace a count, others gains, which are added.
 * Upgrades and finished products also go to the office when it is open.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/net/Result.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/replies/ItemReplies.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"

namespace {

// ---- Equipment

/// Also those that come with a refusal.
void takeItems(ServerReply& reply, const ItemListReply& list) {
    // Not new: the player owns these already, so they are neither marked for him nor counted by
    // quests.
    for (CEquipItem* item : list.items) SetItemData(reply.game, item, IsNew::No);
}

/// All items are there now, and so are the cards that wear them.
void takeLastItems(ServerReply& reply, const ItemListReply& list) {
    takeItems(reply, list);
    reply.game.SetInitHeroEquipItemSlot();
    for (CArmyData* army : reply.game.armyList) reply.game.SetInitArmyEquipItemSlot(army);
}

void SetItemCollectData(ServerReply& reply, const ItemCollectionReply& collection) {
    reply.game.equipCollectionBits.assign(collection.owned);
}

void takeMadeItem(ServerReply& reply) {
    SetItemData(reply.game, reply.document["makeItem"], IsNew::No);
    // Checked after the item is filed, so that the new item itself can complete a collection.
    reply.game.checkAddEquipCollection();
}

void takeComposedItem(ServerReply& reply, const ComposedItemReply& composed) {
    reply.game.SetGold(composed.gold);
    SetItemData(reply.game, composed.item.get(), IsNew::No);
    reply.game.checkAddEquipCollection();
}

void takeUpgrade(ServerReply& reply, const ItemUpgradeReply& upgrade) {
    // UpgradeFailed is an ordinary outcome of an attempt, so it goes on to the gold and the
    // office; other refusals end here.
    if (reply.result != 0 && reply.result != Result::UpgradeFailed)
        return showSessionEnd(reply.result, "%s\n\n[ErrorCode : %d]");
    // The gold is set only if the reply can be read as an upgrade; otherwise `upgrade` holds no
    // figure from the server to go by.
    if (reply.read<ItemUpgradeReply>()) reply.game.SetGold(upgrade.gold);
    if (reply.game.officeLayer) Office::recvItemUpgrade(reply.result == 0, upgrade.level);
}

void takeUnequipping(ServerReply& reply, const UnequipReply& paid) { SetCashAfterPaying(reply.game, paid.cash); }

void takeTutorialItemKey(ServerReply& reply) {
    const Value& json = reply.document["item"];
    int itemId = json["ID"].toInt();
    // A missing "ID" reads as 0 as well, and then no item is touched.
    if (itemId == 0) return;
    // The item is searched by its ID because its key is what changes. The new key is written
    // inside changeKey, since the list is kept by that key.
    reply.game.equipItems.changeKey([&] {
        for (CEquipItem* item : reply.game.equipItems) {
            if (item->itemId != itemId) continue;
            item->itemKey = json["ik"].toInt64();
            item->baseValue = json["Value"].toInt();
        }
    });
}

// ---- Crests and essences

void takeCrests(ServerReply& reply, const CrestListReply& list) {
    for (const CCrestInfo& total : list.totals) SetResourceData(reply.game, total, Counted::AsTotal);
}

void takeDisassembly(ServerReply& reply, const DisassemblyReply& disassembly) {
    reply.game.receivedResourceItems.clear();
    // Counted as gains, since the reply says what the disassembly has brought and not what the
    // player now owns.
    for (const CCrestInfo& gain : disassembly.gains) SetResourceData(reply.game, gain, Counted::AsGain);
}

void takeComposedCrest(ServerReply& reply, const ComposedCrestReply& composed) { reply.game.SetGold(composed.gold); }

// Serves crests and essences alike: an Exchange needs only `totals` and `gold`. Both are final
// figures, so nothing is added up here.
template <class Exchange>
void takeExchange(ServerReply& reply, const Exchange& exchange) {
    for (const CCrestInfo& total : exchange.totals) reply.game.SetResource(total.resourceId, total.count);
    reply.game.SetGold(exchange.gold);
}

// ---- The workshop

void takeWorkshopSlots(ServerReply& reply) {
    // The result isn't asked for; without records in the list the loop does nothing.
    for (const Value& slot : keyedRecords(reply.document["data"]["itemList"])) SetMakeItemData(reply.game, slot);
}

/// The office adds them to the player's own as it shows them.
void takeProducts(ServerReply& reply) {
    CGlobalData& game = reply.game;
    // Returns before the list is cleared, so a refusal leaves earlier products and the quest as
    // they were.
    if (reply.result != 0) return notice("CObjectManager_003");
    // SetResourceMakeData appends to this list, so products left from before would be shown and
    // granted a second time.
    game.receivedResourceItems.clear();
    for (const Value& product : keyedRecords(reply.document["makeItem"]["itemList"]))
        SetResourceMakeData(game, product);
    // Just one of the two branches may grant the products: with an office open it does so,
    // otherwise the loop below does. Doing both would count them twice.
    if (game.officeLayer) {
        Office::openViewResourceItemRewardConfirm();
    } else {
        for (const auto& product : game.receivedResourceItems)
            game.AddResource(product->resourceId, product->resourceCount);
    }
    // Counts the collecting and not the products: a reply with three of them still adds 1.
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ResourceItemsProduced, 1);
}

}  // namespace

ReplyCases itemCases() {
    // Upgrades are tied with always because a failed attempt arrives with a result other than 0
    // and must still reach takeUpgrade.
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<takeItems>(Command::GetItemList1),
        ReplyCase::always<takeItems>(Command::GetItemList2),
        ReplyCase::always<takeLastItems>(Command::GetItemList3),
        ReplyCase::onSuccess<SetItemCollectData>(Command::ReqItemCollection),
        ReplyCase::onSuccess<takeMadeItem>(Command::MakeEquipmentItem),
        ReplyCase::onSuccess<takeComposedItem>(Command::ComposeItem),
        ReplyCase::always<takeUpgrade>(Command::EnchantItem),
        ReplyCase::always<takeUpgrade>(Command::ItemTranscendence),
        ReplyCase::onSuccess<takeUnequipping>(Command::ReleaseArmyItem),
        ReplyCase::onSuccess<takeTutorialItemKey>(Command::UpdateTutorialEquipmentItem),
        ReplyCase::onSuccess<takeCrests>(Command::GetCrestInfoList),
        ReplyCase::onSuccess<takeDisassembly>(Command::Disassemble),
        ReplyCase::onSuccess<takeComposedCrest>(Command::CrestCompose),
        ReplyCase::onSuccess<takeExchange<CrestExchangeReply>>(Command::ExchangeCrest),
        ReplyCase::onSuccess<takeExchange<CrestExchangeReply>>(Command::DisassembleCrest),
        ReplyCase::onSuccess<takeExchange<EssenceExchangeReply>>(Command::DisassembleEssence),
        ReplyCase::always<takeWorkshopSlots>(Command::GetMakeItemList),
        ReplyCase::always<takeProducts>(Command::CompleteMakeUserItem),
    };
    return cases;
}
