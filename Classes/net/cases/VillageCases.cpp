/*
 * Takes the server's answers about the village into the game data: its buildings, tiles, villagers
 * and explorations, then new buildings and the gains from production, exchange, rituals and the
 * tutorial. The loading handlers mostly find the right list in the reply and pass each entry to a
 * shared loader. The handlers for gains set balances from totals in the reply, so whatever needs
 * the old balance must read it first. The table at the end ties each command to its handler.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/app/BackCode.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/VillageReplies.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/data/Documents.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace {

// ---- Loading it

void takeGate(ServerReply& reply) { SetGateData(reply.game, reply.document["gate"]); }

// The command goes along with each building because `SetObjectData` needs it to know under which
// name the state is sent.
void takeBuildings(ServerReply& reply, const Value& list) {
    for (const Value& building : keyedRecords(list)) SetObjectData(reply.game, building, reply.command);
}
void takeBasicBuildings(ServerReply& reply) { takeBuildings(reply, reply.document["objectList"]["dicList"]); }
void takeProducers(ServerReply& reply) { takeBuildings(reply, reply.document["list"]["productionList"]); }
void takeStorages(ServerReply& reply) { takeBuildings(reply, reply.document["list"]["storageList"]); }
// The spelling of the list's name is the server's; under another spelling no building would be
// found.
void takeMysteries(ServerReply& reply) { takeBuildings(reply, reply.document["list"]["misteryList"]); }

// Tiles arrive here already read into records, so they go straight to the game and need no loader
// for JSON.
void takeTiles(ServerReply& reply, const TileListReply& list) {
    for (const CTileInfo& tile : list.tiles) reply.game.SetObjectInfo(tile.object, false);
}

void takeVillagers(ServerReply& reply) {
    for (const Value& villager : keyedRecords(reply.document["workerList"])) SetWorkerData(reply.game, villager);
}

void takeExplorations(ServerReply& reply) {
    for (const Value& exploration : reply.document["explore"].items()) SetExploreData(reply.game, exploration);
}

// The period of the treasure box is kept in the fields of the worker event.
void takeTreasureBoxTime(ServerReply& reply, const TreasureBoxTimeReply& time) {
    reply.game.workerEventStart = time.start;
    reply.game.workerEventEnd = time.end;
}

// ---- Building

/// The building that the player has just put down gets its key from the server.
void SetObjectBuildData(ServerReply& reply) {
    CGlobalData& game = reply.game;
    RefPtr<CObjectManager> building = game.worldLayer ? game.worldLayer->placement().building() : nullptr;
    // The player may have moved on since the request. Without a building in hand, or with one of
    // another id, the key is dropped, so that it does not land on the wrong building.
    if (!building || building->objectId() != reply.document["objectID"].toInt()) return;

    // Decorations and other buildings are kept in separate lists, and the key must be changed in
    // the list that holds this one.
    auto& list = holds(game.decorations, building.get()) ? game.decorations : game.buildings;
    // The key is changed from inside the list's own call and not directly on the record, so that
    // the list can keep its order by key in step.
    list.changeKey([&] { building->record.objectKey = reply.document["objectKey"].toInt64(); });
}

// Runs for a failed purchase too: no villager is added then, but the quest still gets the level of
// the worker house.
void takeNewVillager(ServerReply& reply) {
    if (reply.result == 0) SetWorkerData(reply.game, reply.document["worker"]);
    for (const CObjectManager* building : reply.game.buildings)
        if (building->objectId() == Building::WorkerHouse)
            QuestDataManager::getInstance()->setProgressValueWithType(
                QUEST_TYPE::WorkerHouseLevel, building->getOBJ_Level(), QuestDataManager::Progress::Set);
}

// ---- Gains

/// Whether the amount is gold or food, only `ReqProductionComplete` knows, which books the rest.
void takeProduction(ServerReply& reply, const ProductionReply& production) {
    // Held until the production is completed. The gold below is the balance itself and does not
    // depend on this amount.
    reply.game.productReward->count = production.amount;
    reply.game.productReward->time = production.startTime;
    reply.game.SetGold(production.gold);
}

void takeExchangedGold(ServerReply& reply) {
    CGlobalData& game = reply.game;
    // Either balance may be missing from the reply. A missing one is left alone, as reading it as
    // a number would overwrite the real balance.
    if (const Value& gold = reply.document["gold"]; !gold.isNone()) {
        // What the call returns is kept as the pending gain, while the gold shown in the HUD is
        // put at the new total at once.
        game.pendingGoldGain = SetGoldAfterGain(game, gold.toInt());
        if (game.uiLayer) game.uiLayer->viewGold = gold.toInt();  // it jumps there without counting
    }
    if (const Value& cash = reply.document["cash"]; !cash.isNone()) SetCashAfterPaying(game, cash.toInt64());
}

// Takes the list by value and moves it into the callback, which runs after the caller's own list
// is gone.
void showRitualGains(std::vector<RefPtr<CResourceItem>> gains) {
    constexpr float afterTheBurst = 0.15f;
    Node* scene = Director::runningScene();
    if (!scene) return;
    auto show = [gains = std::move(gains)] {
        auto popup = GetCrestPopupLayer::createWithResourceItems(gains);
        if (!popup) return;
        // The popup is the one for crests from the guild store, so its back code and its name are
        // used for rituals as well.
        popup->show(BackCode::GuildStoreCrest);
        popup->setName("S_POP_GUILD_STORE_CREST_POPUP");
    };
    // The wait hangs on the scene running now, which is why nothing is shown when there is none.
    callAfter(afterTheBurst, scene, show);
}

void takeRitual(ServerReply& reply, const RitualReply& ritual) {
    constexpr int experience = 0;
    CGlobalData& game = reply.game;
    std::vector<RefPtr<CResourceItem>> gains;
    // Lists only what has grown. With 120 cash before and 150 in the reply the entry says 30; an
    // equal or smaller total gives no entry.
    auto list = [&](int id, int64_t before, int64_t after) {
        if (after > before) gains.emplace_back(make<CResourceItem>())->init(id, static_cast<int>(after - before));
    };
    // The reply gives the resource as the amount gained, not as a total, so it is compared with 0.
    list(ritual.gained.resourceId, 0, ritual.gained.count);
    list(experience, game.GetExp(), ritual.exp);
    // Must be read before `SetCashAfterPaying` below; after it, old and new cash would be equal
    // and the gain would vanish from the list.
    list(Resource::Cash, game.GetCash(), ritual.cash);
    game.SetGold(ritual.gold);
    SetCashAfterPaying(game, ritual.cash);
    // The balances are taken in any case, but without a gain there is no quest progress and no
    // popup.
    if (gains.empty()) return;

    game.AddResource(ritual.gained.resourceId, ritual.gained.count);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::RitualPerformed, 1);
    showRitualGains(std::move(gains));
}

/// Real cards and items take the place of those that came with the starter village.
void SetTutorialReward(ServerReply& reply) {
    enum { gold = 0, army = 2, item = 3, resource = 4 };
    CGlobalData& game = reply.game;
    for (const Value& reward : reply.document["Reward"].items()) {
        int type = reward["rewardType"].toInt();
        if (type == gold) {
            // This gold is an amount to add, unlike the totals in the other replies.
            game.stageRewardInfo->gold = reward["rewardGold"].toInt();
            game.AddGold(game.stageRewardInfo->gold);
        }
        // Lets only types 2 to 4 through. Gold, type 0, has been booked above, and type 1 is
        // passed over.
        if (type < army || type > resource) continue;
        // The reward is JSON inside a text and has to be read a second time. If that gives no map,
        // only this entry is skipped and the loop goes on.
        Value present = readJson(reward["jsonReward"].text(), "a reward of the tutorial");
        if (!present.isMap()) continue;
        if (type == army) {
            SetArmyDataJson(game, present, IsNew::Yes);
            // The real card is added first and the starter ones go after it, so the collection
            // check sees the final set.
            game.RemoveDumyArmyData();
            game.checkAddArmyCollection();
        } else if (type == item) {
            SetItemDataJson(game, present, IsNew::Yes);
            game.RemoveDumyEquipItemData();
            game.checkAddEquipCollection();
        } else {
            // The count in the reply is taken as the new total and is not added to what the player
            // has.
            SetResourceData(game, present, Counted::AsTotal);
        }
    }
}

}  // namespace

// Loaders registered with `always` are called whatever the result; handlers that book gains or
// keys run through `onSuccess`.
ReplyCases villageCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<takeGate>(Command::GetCastleGate),
        ReplyCase::always<takeBasicBuildings>(Command::GetBasicObjectList),
        ReplyCase::always<takeProducers>(Command::GetProductionBuilding),
        ReplyCase::always<takeStorages>(Command::GetStorage),
        ReplyCase::always<takeMysteries>(Command::GetMistery),
        ReplyCase::onSuccess<takeTiles>(Command::GetTile),
        ReplyCase::always<takeVillagers>(Command::GetWorkerList),
        ReplyCase::always<takeExplorations>(Command::GetExploreList),
        ReplyCase::onSuccess<takeTreasureBoxTime>(Command::GetTreasureBoxInfo),
        ReplyCase::onSuccess<SetObjectBuildData>(Command::BuildObject),
        ReplyCase::always<takeNewVillager>(Command::BuyWorkerHouse),
        ReplyCase::onSuccess<takeProduction>(Command::ProductionComplete),
        ReplyCase::onSuccess<takeExchangedGold>(Command::ExchangeGold),
        ReplyCase::onSuccess<takeRitual>(Command::CompleteMisteryRitual),
        ReplyCase::onSuccess<SetTutorialReward>(Command::UpdateTutorialStep),
    };
    return cases;
}
