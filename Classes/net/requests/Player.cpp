/*
 * Reports the player's own state to the server: profile, level, points, resources and progress in
 * the tutorial. Several methods take no values and read game() at the moment of the call, so the
 * local state has to be changed before they are called. The others send a record or amounts that
 * the caller supplies. The two tutorial requests share one document that describes the step and
 * its stage.
 */
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/requests/Sending.h"

void CWebClient::SelectCivil(int civil, int heroId) {
    // Both values are written as single bytes, so heroId has to lie between 0 and 255 here.
    SendDataPacket(Command::SelectCivil, RequestRecord().u8(civil).u8(heroId));
}

void CWebClient::UpdateUserInfo() {
    constexpr int mapSize = 24;
    // The whole profile goes out each time, so a change of gold alone also resends the nickname,
    // the level and the rest. ShieldPeriod, DBIndex, StartTime, Status and loginTime are not read
    // from the player's state.
    RequestDocument user({{"AccountID", accountId},
                          {"Age", game().age},
                          {"Cash", game().GetCash()},
                          {"Civil", game().civil},
                          {"DBIndex", Placeholder::int32},
                          {"Exp", game().GetExp()},
                          {"Food", game().GetFood()},
                          {"Gold", game().GetGold()},
                          {"Level", game().GetLevel()},
                          {"MapSize", mapSize},
                          {"NickName", game().nickname},
                          {"ProfileID", game().profileId},
                          {"ShieldPeriod", 0},
                          {"StartTime", Placeholder::text},
                          {"Status", Placeholder::int8},
                          {"loginTime", Placeholder::text}});
    SendJsonPacket(Command::UpdateUserInfo, GetSendDoc({{"User", user}}));
}

void CWebClient::UpdateUserLevelExp() {
    // The field is exp in lower case here, but Exp in UpdateUserInfo; the two are not
    // interchangeable.
    SendJsonPacket(Command::UpdateUserLevelExp, GetSendDoc({{"Level", game().GetLevel()}, {"exp", game().GetExp()}}));
}

void CWebClient::UpdateUserPoint(const CUserPointData* points) {
    // All counters come from the record passed in except AllianceCoin, which is read from
    // game().userPoint. Passing an edited copy therefore does not change the coins that are sent.
    // FriendshipPoint is filled from weaponPoint, and the three times are turned into text first.
    RequestDocument counters({{"BattlePoint", points->battlePoint},
                              {"FriendshipPoint", points->weaponPoint},
                              {"StagePoint", points->stagePoint},
                              {"chargeCount", points->chargeCount},
                              {"chargeDate", GAME_TIMEToString(points->chargeDate)},
                              {"AllianceCoin", game().userPoint->guildCoins},
                              {"freeArmyLotteryCount", points->freeArmyLotteryCount},
                              {"lastArmyLotteryTime", GAME_TIMEToString(points->lastArmyLotteryTime)},
                              {"freeItemLotteryCount", points->freeItemLotteryCount},
                              {"lastItemLotteryTime", GAME_TIMEToString(points->lastItemLotteryTime)}});
    SendJsonPacket(Command::UpdateUserPoiont, GetSendDoc({{"updateData", counters}}));
}

void CWebClient::UpdateResource(int resource, Change change, int64_t amount, int64_t maxValue) {
    // Only resources from Gold to Cash, both included, are reported this way; a number outside
    // that range ends the call without a request.
    if (resource < Resource::Gold || resource > Resource::Cash) return;
    // A maxValue of 0 means that the caller names no limit, and getMaxGold() takes its place.
    if (maxValue == 0) maxValue = game().getMaxGold();
    // The server's resource numbers are one lower than the client's, so a resource numbered n goes
    // out as n - 1.
    SendJsonPacket(
        Command::UpdateResource,
        GetSendDoc({{"flag", change}, {"resourceType", resource - 1}, {"value", amount}, {"maxValue", maxValue}}));
}

void CWebClient::ExchangeGold(int cashPrice, int gold) {
    SendJsonPacket(Command::ExchangeGold, GetSendDoc({{"decreaseCash", cashPrice}, {"increaseGold", gold}}));
}

void CWebClient::UpdateUserItem(const CResourceItem* item) {
    // Sends the count that the record holds now and not a difference, so the record has to be
    // brought up to date first.
    SendJsonPacket(Command::UpdateUserItem,
                   GetSendDoc({{"count", item->resourceCount}, {"itemKey", item->resourceId}}));
}

void CWebClient::ChargeCardAP(int cost, ECostType costType, int chargeCount, int64_t heroKey) {
    // The hero's key travels under the name seqID.
    SendJsonPacket(
        Command::ChargeCardAP,
        GetSendDoc({{"chargeCount", chargeCount}, {"cost", cost}, {"costType", costType}, {"seqID", heroKey}}));
}

// ---- Tutorial

static RequestDocument tutorialProgress(int step, int stageId) {
    // Only the stage's id varies: chapter, score and type are fixed at 0, and that type equals
    // StageType::Normal.
    RequestDocument stage({{"chapter", 0}, {"score", 0}, {"stageID", stageId}, {"stageType", 0}});
    return GetSendDoc({{"stage", stage}, {"step", step}});
}

void CWebClient::UpdateTutorialStep(int step, int stageId) {
    SendJsonPacket(Command::UpdateTutorialStep, tutorialProgress(step, stageId));
}

void CWebClient::UpdateTutuorialEquipmentItem(const CEquipItem* item, int step, int stageId) {
    // One document for each option, in the item's own order; an item without options sends an
    // empty list.
    std::vector<RequestDocument> options;
    for (const _stItem_option& option : item->options)
        options.push_back(RequestDocument({{"index", option.index},
                                           {"Type", option.optionType},
                                           {"minValue", option.minValue},
                                           {"maxValue", option.maxValue}}));
    // The short names belong to the wire format: ik is the key, it the type, ec the level and efv
    // the effect value. The item is then added to the same progress document that
    // UpdateTutorialStep sends.
    RequestDocument fields({{"ik", item->itemKey},
                            {"ID", item->itemId},
                            {"it", item->itemType},
                            {"Grade", item->grade},
                            {"Value", item->baseValue},
                            {"ec", item->level},
                            {"efv", item->effectValue},
                            {"Opt", options}});
    SendJsonPacket(Command::UpdateTutorialEquipmentItem, tutorialProgress(step, stageId).add({{"item", fields}}));
}
