/*
 * Changes what the player owns in resources, gold and cash, and lists what he is shown as
 * received. Packed records and JSON objects are brought to the same form and then share count,
 * receive or SetCrestCount. Totals replace a figure and gains are added to it, while quests are
 * told the difference between old and new.
 */
#include "Classes/net/cases/Loaders.h"

#include "Classes/common/popups/CToastManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/replies/CrestInfo.h"
#include "engine/data/Format.h"

static CCrestInfo resourceOf(const Value& json) { return {json["itemID"].toInt(), json["count"].toInt()}; }

static RefPtr<CResourceItem> newItem(const CCrestInfo& resource, int type) {
    auto item = make<CResourceItem>();
    item->init(resource.resourceId, resource.count, type);
    return item;
}

// ---- What the player owns

static CResourceItem* listed(const CGlobalData& game, const CCrestInfo& resource) {
    // An ID of 0 stands for no resource. Callers get null for that as for a resource that isn't
    // listed, and then change nothing.
    return resource.resourceId == 0 ? nullptr : game.resourceItems.find(resource.resourceId);
}

static void count(CGlobalData& game, const CCrestInfo& resource, Counted counted, int type) {
    CResourceItem* owned = listed(game, resource);
    if (!owned) return;
    // With 5 owned, a count of 3 makes 8 as a gain and 3 as a total. The type matters only for a
    // total, which sets the whole record anew.
    if (counted == Counted::AsGain)
        game.AddResource(resource.resourceId, resource.count);
    else
        owned->init(resource.resourceId, resource.count, type);
}

void SetResourceData(CGlobalData& game, const CCrestInfo& resource, Counted counted) {
    // A CCrestInfo carries only an ID and a count, so the type has to be supplied here.
    constexpr int typeOfPackedRecords = 4;
    count(game, resource, counted, typeOfPackedRecords);
}

void SetResourceData(CGlobalData& game, const Value& json, Counted counted) {
    count(game, resourceOf(json), counted, json["itemType"].toInt());
}

void SetCrestCount(CGlobalData& game, const CCrestInfo& total) {
    // Only the count changes; the type stays, unlike with SetResourceData.
    if (CResourceItem* owned = listed(game, total)) owned->resourceCount = total.count;
}

void SetCrestCount(CGlobalData& game, const Value& json) {
    // resourceOf can't be used here: it reads "count", and this record spells the key "Count".
    SetCrestCount(game, CCrestInfo{json["itemID"].toInt(), json["Count"].toInt()});
}

void SetCashAfterPaying(CGlobalData& game, int64_t total) {
    // Read before SetCash replaces it. A fall from 300 to 250 counts as 50 spent.
    int64_t before = game.GetCash();
    game.SetCash(total);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::CashSpent, before - game.GetCash());
}

int64_t SetGoldAfterGain(CGlobalData& game, int64_t total) {
    // Worked out before the gold is set. From 100 to 130 the gain is 30; from 100 to 80 it is 0,
    // so quests never lose progress.
    int64_t gain = std::max<int64_t>(total - game.GetGold(), 0);
    game.SetGold(total);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, gain);
    return gain;
}

// ---- What he is shown

static void receive(CGlobalData& game, const RefPtr<CResourceItem>& item) {
    // Both lists share one object, so a change made through one shows in the other.
    game.receivedResourceItems.push_back(item);
    game.stageRewardInfo->resources.push_back(item);
}

void SetResourceMakeData(CGlobalData& game, const CCrestInfo& gain) {
    if (gain.resourceId != 0) receive(game, newItem(gain, 0));
}

void SetResourceMakeData(CGlobalData& game, const Value& json) {
    receive(game, newItem(resourceOf(json), json["itemType"].toInt()));
}

void AddResourceData(CGlobalData& game, const Value& json) {
    CCrestInfo gain = resourceOf(json);
    if (gain.resourceId == 0) return;
    game.AddResource(gain.resourceId, gain.count);
    // Replaces the earlier rewards instead of joining them, since this is the only one.
    game.stageRewardInfo->resources = {newItem(gain, json["itemType"].toInt())};
}

void SetMisteryRitual(CGlobalData& game, const Value& json) {
    int id = json["itemID"].toInt();
    int gain = json["value"].toInt();
    const Value& row = tables().getResourceData(id);
    // An ID that the resource table doesn't know adds nothing, shows nothing and counts for no
    // quest.
    if (id <= 0 || row.empty()) return;
    game.AddResource(id, gain);
    CCompleteToastManager::getInstance()->showMessage(
        localizable("CWebClient_001"), formatted(localizable("CWebClient_000"), localizable(row["name"].text()),
                                                 Utility::CStringFormatter::getCommaString(gain)));
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::RitualPerformed, 1);
}
