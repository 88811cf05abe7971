/*
 * Builds a table of samples for the web client, each pairing a command with a call that sends it
 * and the body expected from that call. The game state is filled first, then the records that the
 * calls take as arguments, and last the rows are listed. Nothing is sent while the table is built:
 * the calls are lambdas, so they read the game state and the shared records as these are when the
 * lambdas run. The expected bodies use two notations, size:value pairs for binary fields and JSON
 * text with single quotes.
 */
#include "tests/Classes/net/EveryRequest.h"

#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/services/Settings.h"

namespace {

// None of them fits 32 bits.
constexpr int64_t key1 = 5'000'000'001;
// The three keys differ from each other, so two of them in the wrong order change the body. Cut to
// 32 bits, key2 would come out as 1705032706 instead of 6000000002, which a row would show at
// once.
constexpr int64_t key2 = 6'000'000'002;
constexpr int64_t key3 = 7'000'000'003;
// No two parts are equal, so a mix-up of month, day, hour, minute or second shows in the text. The
// single digits also check the padding: the JSON rows expect '2024-01-02 03:04:05'.
constexpr _GAME_TIME someTime{2024, 1, 2, 3, 4, 5};

// Sets what the calls read from the game, the settings and the deployment values instead of
// getting it as an argument. A value changed here has to be changed in the expected texts too: the
// 40, 50, 60 and 70 below return in UpdateUserInfo as Exp, Gold, Food and Cash, and being
// different they show when two of them are swapped.
void fillGameState(CGlobalData& game) {
    game.nickname = "Ann";
    game.age = 2;
    // UpdateUserInfo expects this one as 'Civil':3. It isn't what other rows carry under the same
    // word: GetBattleReward expects 255, and the two explore rows expect the 2 that their calls
    // are given.
    game.civil = 3;
    game.profileId = 8;
    // Three rows depend on the level: UpdateUserInfo, UpdateUserLevelExp and GetIOSPurchaseVerify,
    // where it stands as 'level':9 among the fields of the receipt. None of the three calls gets
    // it as an argument.
    game.SetLevel(9);
    game.SetExp(40);
    game.SetGold(50);
    game.SetFood(60);
    game.SetCash(70);
    // UpdateCastleGate takes no argument and expects this wall level as 'enchantLevel':6.
    // EnchantGateLevel on the other hand sends the level it is given, 7, so the two rows don't
    // have to agree.
    game.SetWallLevel(6);
    // The points record given to UpdateUserPoint leaves its guildCoins alone, yet the row expects
    // 'AllianceCoin':90. The coins therefore come from the player's own points set here, not from
    // the argument.
    game.userPoint->guildCoins = 90;
    // The two flags differ, so their order can be seen: GetLevelupPackageInfo sends one byte for
    // each, 1:1 for the first package and 1:0 for the second.
    game.levelUpPackageBought = {true, false};
    // Both score updates send this key as a field of fixed size, in characters of two bytes: 2:65
    // for A, 2:66 for B, then 32:0 for the unused rest. That makes 36 bytes, or 18 characters, so
    // a longer key here means fewer zeros in both rows.
    game.stageInfo->stageKey = "AB";
    // BuildObject and MisteryRitual expect the worker 7000000003, although the building they are
    // given has the workerKey key2. They take the key of the selected villager, while
    // ReqBuildObject and EnchantObject send the building's own worker, 6000000002.
    game.SetUnitInfo({.villagerKey = key3});
    game.selectedUnit = 0;
    // requestOTP gets only the number 2, but its row expects the name 'qdrv_gold_2' next to
    // 'primaryKey':2. The client has to find the name by the number, so the list of items must be
    // there before the call runs.
    game.setIapInfoList();
    // The four receipt checks are given the item's name but no price, and each expects
    // 'price':'$5', so the name here has to be the one they pass. The check for OneStore also
    // derives its order number: 'aaaa' and the first five characters of the signed data
    // '0123456789ab' together give 'aaaa01234', which appears both as 'txid' and as
    // 'marketOrderID'.
    game.setIapPriceList("qdrv_gold_2", "$5");
    // GetIOSPurchaseVerify adds this value to its receipt as 'OTP':'T1'.
    // GetOneStorePurchaseVerifyRemainTran takes no argument at all and puts its body together from
    // stored values: 'tid' is this one, 'date' is OTP_TIME, and 'appID' is the deployment value
    // below.
    Settings::set("OTP", "T1");
    Settings::set("OTP_TIME", "20240305");
    Deployment::override("secondStoreAppId", "OA00000001");
}

}  // namespace

// Fills the game state, then returns the rows. A command alone doesn't identify a row, because
// EnchantObject, CompleteMisteryRitual, MakeNoblesseArmy and Disassemble stand here twice with
// different arguments. The second row shows what the first can't: for CompleteMisteryRitual,
// Cancelled sets the first byte and Paid the second. Several rows share one record, the building
// above all, so a changed field has to be followed through each row that uses it.
std::vector<RequestSample> requestSamples() {
    // The lambdas copy this plain pointer, so the table is good only as long as this client lives;
    // destroying the singleton and creating another would leave the calls with a stale one. The
    // account 9000000009 and the login key 17 in the expected texts are set nowhere in this
    // function, so whoever runs the calls has to give them to the client first.
    CWebClient* client = CWebClient::getInstance();
    // This comes first because it covers only plain values. The gate skill and the attack slot are
    // also part of the game state, but they need records that are made further down.
    fillGameState(game());

    // The type and the run time test a choice and a conversion. BuildObject and ReqBuildObject
    // expect 'objectType':6, which is recordType and not the objectType of 1. The run time of 59.9
    // is expected as 59, so it is cut off and not rounded. The negative x shows that the sign
    // survives, as 2:-3 in UpdateTile and as 'x_coordinate':-3 in the JSON rows.
    auto building = make<CObjectManager>(OBJECT_INFO{.objectId = 2001,
                                                     .objectKey = key1,
                                                     .objectType = 1,
                                                     .state = ObjectState::Producing,
                                                     .level = 5,
                                                     .itemCount = 8,
                                                     .startTime = someTime,
                                                     .runTime = 59.9,
                                                     .x = -3,
                                                     .y = 12,
                                                     .direction = 1,
                                                     .layerIndex = 2,
                                                     .workerKey = key2,
                                                     .recordType = 6});
    // The client has to send another state in place of this one. The updates of production,
    // storage and mistery expect 'State':3, while UpdateBasicObject carries no state at all.
    building->objState = ObjectState::Collecting;  // the server knows no such state
    // BuildObject takes its price from this table: NeedRes becomes 'cost':250, and upgradeResID 2
    // becomes 'costType':1. The number sent is one lower than the id, just as UpdateResource turns
    // resource 3 into 'resourceType':2.
    building->staticData = Value::map({{"NeedRes", 250}, {"upgradeResID", 2}});
    auto skill = make<CGateSkill>();
    // Id, level and count differ so that UpdateGateSkill can tell them apart as 'ID':2, 'Level':3
    // and 'Count':4; the flag goes out as the number 1. EnchantGateSkill gets the same record but
    // sends only its id.
    skill->skillId = 2, skill->skillLevel = 3, skill->skillCount = 4, skill->useFlag = true;
    // UpdateCastleGate lists the skills it finds in the game, so the skill has to be stored here
    // as well as passed to the other rows. The assignment replaces the whole list, which is why
    // that row expects exactly one entry.
    game().gateData->gateSkills = {skill};

    auto item = make<CEquipItem>();
    // UpdateTutorialEquipmentItem writes the item under short names: itemKey is 'ik', itemId is
    // 'ID', itemType is 'it', grade is 'Grade' and baseValue is 'Value'.
    item->itemKey = key2, item->itemId = 11001, item->itemType = 6, item->grade = 3, item->baseValue = 25;
    // In the same text the level is 'ec' and effectValue is 'efv'. The location matches the place
    // in wornItems where the army below wears the item, and ReleaseArmyItem expects it as 1:1
    // after the army's key.
    item->level = 4, item->effectValue = 7, item->location = 1;
    // The two limits are close but not equal, so a swap shows: the text expects 'minValue':8
    // before 'maxValue':9, the other way round than they are given here.
    item->options = {{.optionType = 5, .index = 1, .maxValue = 9, .minValue = 8}};
    auto army = make<CArmyData>(), otherArmy = make<CArmyData>();
    // The item is worn in the second place and the others stay empty, so ArmyEquipmentItem shows
    // where each place goes. After the army's key come 8:0 for place 0, 8:6000000002 for place 1
    // and 16:0 for the last two, four places in all. UpdateArmySlot sends the attack slot as 1:3,
    // and NoblesseTranscendence sends the level 30.
    army->armyKey = key1, army->attackSlot = 3, army->level = 30, army->wornItems[1] = item;
    otherArmy->armyKey = key3;
    // SetAllArmyToSlot sends the whole row of attack slots, empty ones as zeros. Index 2 gives
    // 16:0 for the two slots before it, then the key, then 56:0 for seven slots after it, which
    // makes ten slots of eight bytes. The slot number 3 in the army itself belongs to this index
    // 2.
    game().attackArmySlots[2] = army;
    auto hero = make<CHeroData>();
    hero->heroKey = key3;
    auto crest = make<CResourceItem>();
    // UpdateUserItem sends the resource's id under the name 'itemKey', so the row expects
    // 'itemKey':4 with 'count':20.
    crest->resourceId = 4, crest->resourceCount = 20;

    auto points = make<CUserPointData>();
    // The numbers run from 1 to 6 over this line and the next, so each field of UpdateUserPoint
    // can be traced to its source. The names don't always match: weaponPoint is expected as
    // 'FriendshipPoint':2.
    points->battlePoint = 1, points->weaponPoint = 2, points->stagePoint = 3, points->chargeCount = 4;
    points->freeArmyLotteryCount = 5, points->freeItemLotteryCount = 6, points->chargeDate = someTime;
    // Only the dates are given, and the time of day stays zero: the row expects '2024-02-01
    // 00:00:00' and '2024-03-01 00:00:00'. With different months the army's date can't pass for
    // the item's.
    points->lastArmyLotteryTime = {2024, 2, 1}, points->lastItemLotteryTime = {2024, 3, 1};
    auto mission = make<CMissionData>();
    // A million doesn't fit two bytes, so the row proves that the id is sent in four, as
    // 4:1000000. The progress closes the body, also in four bytes, as 4:3.
    mission->questId = 1'000'000, mission->progress = 3;
    // Each of the two kinds is sent as one byte, 1:59 for the quest type and 1:4 for the period.
    // GetLordQuest expects the same 1:4 for the lord's period.
    mission->questType = QUEST_TYPE::VillageAtHour2, mission->periodType = PERIOD_TYPE::Lord;
    auto explore = make<CExploreData>();
    // GoExplore sends exactly these five fields, so none is left to a default. The text has them
    // in another order than here, with 'startTime' between 'heroKey' and 'status'.
    explore->civil = 2, explore->heroKey = 5, explore->workerKey = 6, explore->status = 1,
    explore->startTime = someTime;

    auto match = make<CMatchData>();
    // The three calls that report a battle's result take the whole match, but only this account
    // shows in the body. RevengeBattleResult expects 8:6000000002 from its last argument, then
    // 8:7000000003 from here, then 1:1 for a win.
    match->accountId = key3;
    auto log = make<CBattleLogData>();
    // SendHelpRevenge gets the friend's key first and the log second but sends the log's key
    // first: 8:6000000002 8:5000000001. The calls that open or start a revenge battle turn their
    // two keys round in the same way.
    log->logKey = key2;
    auto other = make<FriendData>();
    // Adding and deleting a friend both send this as 'friendID'. The list type tells the cases
    // apart: Requests is expected as 'friendType':1 and Friends as 'friendType':2.
    other->accountId = key1;

    // In a pair the first number is the size in bytes, so 8:5000000001 is a key of eight bytes,
    // and 56:0 is a run of 56 zero bytes. Pairs and JSON fields follow the order of the body,
    // which often isn't that of the arguments: LootArmy takes the cost type first but sends it
    // last. The values 255, 2147483647, 9223372036854775807 and 'String' come from nothing set
    // above; the numbers are the limits of their types, and the rows expect them as they stand.
    return {
        {Command::GetUserPointInfo, [=] { client->GetUserPoint(); }, "1:0"},
        {Command::GetOptionInfo, [=] { client->GetOption(); }, "1:0"},
        {Command::GetTile, [=] { client->GetTile(); }, "1:0"},
        {Command::GetArmyCard, [=] { client->GetArmyCard(); }, "1:0"},
        {Command::GetDefenseInfo, [=] { client->getDefenseArmySlotIndex(); }, "1:0"},
        {Command::GetCrestInfoList, [=] { client->GetUserItemList(); }, "1:0"},
        {Command::ReqArmyCollection, [=] { client->GetArmyCollectionInfo(); }, "1:0"},
        {Command::ReqItemCollection, [=] { client->GetItemCollectionInfo(); }, "1:0"},
        {Command::GetAchievementQuest, [=] { client->GetAchievementMission(); }, "1:0"},
        {Command::SelectLevelupRewardAr, [=] { client->requestLevelUpRewardInfoList(); }, "1:0"},
        {Command::GetUserBattleRecord, [=] { client->GetBattleRecrod(); }, "1:0"},
        {Command::GetCrackOfTimeInfo, [=] { client->requestCreviceInfo(); }, "1:0"},
        {Command::GetMailList, [=] { client->GetPostList(); }, "1:0"},
        {Command::GetBuyCashItemList, [=] { client->GetBuyCashItemList(); }, "1:0"},
        {Command::GetUserLotteryDiscountInfo, [=] { client->requestLotteryDiscountInfo(); }, "1:0"},
        {Command::GetHotTimeEventList, [=] { client->requestGetBurningTimeEventList(); }, "1:0"},
        {Command::GetTreasureBoxInfo, [=] { client->requestTreasureBoxInfo(); }, "1:0"},
        {Command::PackageReward, [=] { client->requestPackageReward(); }, "1:0"},
        {Command::AttendanceReward, [=] { client->requestAttendanceReward(); }, "1:0"},
        {Command::UseRoulette, [=] { client->requestRoulette(); }, "1:0"},
        {Command::OpenTreasureBox, [=] { client->OpenTreasureBox(); }, "1:0"},
        {Command::ArmyGradeUpRetry, [=] { client->requestArmyGradeUpRetry(); }, "1:0"},
        {Command::GetArmyGradeUpRetryInfo, [=] { client->requestGetArmyGradeUpRetryInfo(); }, "1:0"},
        {Command::ExpansionArmyInvenSlot, [=] { client->requestExpanseArmyInventSlot(); }, "1:0"},
        {Command::MyPvpRank, [=] { client->requestUserPVPRanking(); }, "1:0"},
        {Command::GetRankReward, [=] { client->requestPVPRankingReward(); }, "1:0"},
        {Command::StartCrackOfTime, [=] { client->requestCreviceStart(); }, "1:0"},
        {Command::GetCrackOfTimeRankReward, [=] { client->requestCreviceRankingReward(); }, "1:0"},
        {Command::GetDasQuinPurchaseInfoList, [=] { client->requestDasQuinPurchaseList(); }, "1:0"},
        {Command::GetMyAllianceArmyInfo, [=] { client->requestGetGuildRegisterArmyList(); }, "1:0"},
        {Command::GetOtherAllianceArmyInfoList, [=] { client->requestGetGuildMemberArmyList(); }, "1:0"},
        {Command::GetAllianceSiegeReward, [=] { client->requestGetGuildSiegeReward(); }, "1:0"},
        {Command::GetHero, [=] { client->GetHeroCard(); }, "1:0"},
        {Command::KeepAlive, [=] { client->SendKeepAlive(); }, "1:0"},
        {Command::GetServerTime, [=] { client->GetServerTime(); }, "@"},
        {Command::GetCastleGate, [=] { client->GetCastleGate(); }, "@"},
        {Command::GetWorkerList, [=] { client->GetWorkerList(); }, "@"},
        {Command::GetAllObject, [=] { client->GetAllObject(); }, "@"},
        {Command::GetBasicObjectList, [=] { client->GetBasicObjectList(); }, "@"},
        {Command::GetProductionBuilding, [=] { client->GetProductionList(); }, "@"},
        {Command::GetStorage, [=] { client->GetStorageList(); }, "@"},
        {Command::GetMistery, [=] { client->GetMisteryList(); }, "@"},
        {Command::GetMakeItemList, [=] { client->GetMakItemList(); }, "@"},
        {Command::GetAllStageList, [=] { client->GetAllStageList(); }, "@"},
        {Command::OpenStageLuckBox, [=] { client->OpenStageLuckBox(); }, "@"},
        {Command::GetExploreList, [=] { client->GetExploreList(); }, "@"},
        {Command::MyRank, [=] { client->GetMyRank(); }, "@"},
        {Command::GetFriendList, [=] { client->GetFriendList(); }, "@"},
        {Command::GetRecommandFriend, [=] { client->GetRecommandFriend(); }, "@"},
        {Command::GetRecommendAllianceList, [=] { client->requestGetRecommendGuildList(); }, "@"},
        {Command::GetUserAllianceSkillList, [=] { client->requestGuildStoreSkillList(); }, "@"},

        {Command::GetUserInfo, [=] { client->GetUserInfo(); }, ""},
        {Command::GetGuildUserStatus, [=] { client->requestGetGuildUserStatus(); }, ""},
        {Command::GetItemList1, [=] { client->GetItemList(EItemType::Weapon); }, "1:1"},
        {Command::GetItemList2, [=] { client->GetItemList(EItemType::Armour); }, "1:2"},
        {Command::GetItemList3, [=] { client->GetItemList(EItemType::Accessory); }, "1:3"},
        {Command::GetQuest, [=] { client->GetQuestList(PERIOD_TYPE::Weekly); }, "1:2"},
        {Command::GetLordQuest, [=] { client->GetLordMission(); }, "1:4"},
        {Command::GetLevelupPackageInfo, [=] { client->requestLevelUpPackageInfo(); }, "1:1 1:0"},
        {Command::GetStageList, [=] { client->GetStageList(StageType::Defence); }, "@,'stageType':2"},
        {Command::GetBattleLog, [=] { client->GetBattleLog(); }, "8:0"},
        {Command::GetRevengeRequestMessage, [=] { client->GetRevengeRequestList(); }, "8:0"},
        {Command::RankList, [=] { client->GetRankList(); }, "@,'max':9223372036854775807,'min':9223372036854775807"},
        {Command::GetSecretShopGoodsList, [=] { client->getSecretShopList(SecretShopRefresh::Paid); }, "1:2"},

        {Command::SelectCivil, [=] { client->SelectCivil(2, 7); }, "1:2 1:7"},
        {Command::UpdateUserInfo, [=] { client->UpdateUserInfo(); },
         "@,'User':{'AccountID':9000000009,'Age':2,'Cash':70,'Civil':3,'DBIndex':2147483647,'Exp':40,'Food':60,'Gold':"
         "50,'Level':9,'MapSize':24,'NickName':'Ann','ProfileID':8,'ShieldPeriod':0,'StartTime':'String','Status':255,'"
         "loginTime':'String'}"},
        {Command::UpdateUserLevelExp, [=] { client->UpdateUserLevelExp(); }, "@,'Level':9,'exp':40"},
        {Command::UpdateUserPoiont, [=] { client->UpdateUserPoint(points); },
         "@,'updateData':{'BattlePoint':1,'FriendshipPoint':2,'StagePoint':3,'chargeCount':4,'chargeDate':'2024-01-02 "
         "03:04:05','AllianceCoin':90,'freeArmyLotteryCount':5,'lastArmyLotteryTime':'2024-02-01 "
         "00:00:00','freeItemLotteryCount':6,'lastItemLotteryTime':'2024-03-01 00:00:00'}"},
        {Command::UpdateResource, [=] { client->UpdateResource(3, CWebClient::Change::Spending, 12, 500); },
         "@,'flag':1,'resourceType':2,'value':12,'maxValue':500"},
        {Command::ExchangeGold, [=] { client->ExchangeGold(3, 400); }, "@,'decreaseCash':3,'increaseGold':400"},
        {Command::UpdateUserItem, [=] { client->UpdateUserItem(crest); }, "@,'count':20,'itemKey':4"},
        {Command::ChargeCardAP, [=] { client->ChargeCardAP(30, ECostType::Cash, 2, key1); },
         "@,'chargeCount':2,'cost':30,'costType':1,'seqID':5000000001"},
        {Command::UpdateTutorialStep, [=] { client->UpdateTutorialStep(505, 3); },
         "@,'stage':{'chapter':0,'score':0,'stageID':3,'stageType':0},'step':505"},
        {Command::UpdateTutorialEquipmentItem, [=] { client->UpdateTutuorialEquipmentItem(item, 505, 3); },
         "@,'stage':{'chapter':0,'score':0,'stageID':3,'stageType':0},'step':505,'item':{'ik':6000000002,'ID':11001,'"
         "it':6,'Grade':3,'Value':25,'ec':4,'efv':7,'Opt':[{'index':1,'Type':5,'minValue':8,'maxValue':9}]}"},
        {Command::UpdateMission, [=] { client->UpdateMission(mission); }, "4:1000000 1:59 1:4 1:0 4:3"},
        {Command::GetQuestReward, [=] { client->GetMissionReward(77); }, "4:77"},
        {Command::ReqArmyCollectionReward, [=] { client->GetArmyCollectionReward(77); }, "4:77"},
        {Command::GetLevelupPackageReward, [=] { client->requestLevelUpPackageReward(ELevelupPackageType::Second, 3); },
         "1:1 1:3"},
        {Command::LevelupReward, [=] { client->requestLevelUpReward(3); }, "1:3"},
        {Command::UseLotteryMileagePoint, [=] { client->requestUseMileagePoint(300); }, "2:300"},
        {Command::UseRouletteMileagePoint, [=] { client->requestUseRouletteMileagePoint(300); }, "2:300"},

        {Command::BuildObject, [=] { client->BuildObject(building); },
         "@,'cost':250,'costType':1,'direction':1,'id':2001,'layerIndex':2,'needTime':0,'objectType':6,'workerID':"
         "7000000003,'x_coordinate':-3,'y_coordinate':12"},
        {Command::ReqBuildObject, [=] { client->ReqBuildObject(building); },
         "@,'enchaantLevel':5,'needTime':59,'objectID':2001,'objectType':6,'seqKey':5000000001,'workerID':6000000002"},
        {Command::EnchantObject, [=] { client->EnchantObject(building); },
         "1:6 8:5000000001 2:2001 1:5 8:6000000002 4:59"},
        {Command::EnchantObject, [=] { client->EnchantGateLevel(7); }, "1:1 8:0 2:5004 1:7 8:0 4:0"},
        {Command::CompleteEnchantObject, [=] { client->CompleteEnchantObject(building, Completion::Paid, key3); },
         "1:6 8:5000000001 8:7000000003 1:2"},
        {Command::SellObject, [=] { client->SellObject(6, 40, key1); },
         "@,'objectType':6,'sellValue':40,'seqID':5000000001"},
        {Command::BuyWorkerHouse, [=] { client->BuyWorkerHouse(20, key1); }, "@,'costCash':20,'mailKey':5000000001"},
        {Command::ProductionStart, [=] { client->ReqProductionStart(key1, 0, 60); },
         "@,'objectKey':5000000001,'productionType':0,'runTime':60"},
        {Command::ProductionComplete, [=] { client->ReqProductionComplete(key1); }, "8:5000000001"},
        {Command::MisteryRitual, [=] { client->MisteryRitual(building); }, "8:5000000001 8:7000000003"},
        {Command::CompleteMisteryRitual, [=] { client->CompleteMisteryRitual(key1, Completion::Cancelled); },
         "1:1 1:0 8:5000000001"},
        {Command::CompleteMisteryRitual, [=] { client->CompleteMisteryRitual(key1, Completion::Paid); },
         "1:0 1:1 8:5000000001"},
        {Command::UpdateBasicObject, [=] { client->UpdateBasicObject(building); },
         "@,'basicObject':{'EnchantLevel':5,'ID':2001,'LayerIndex':2,'RunTime':59,'StartTime':'2024-01-02 "
         "03:04:05','Type':6,'direction':1,'seqKey':5000000001,'WorkerID':6000000002,'x_coordinate':-3,'y_coordinate':"
         "12}"},
        {Command::UpdateProductionBuilding, [=] { client->UpdateProductBuild(building); },
         "@,'production':{'EnchantLevel':5,'ID':2001,'ItemCount':8,'LayerIndex':2,'Level':255,'RunTime':59,'StartTime':"
         "'2024-01-02 "
         "03:04:05','State':3,'Type':6,'WorkerID':6000000002,'direction':1,'seqKey':5000000001,'x_coordinate':-3,'y_"
         "coordinate':12}"},
        {Command::UpdateStorage, [=] { client->UpdateStorage(building); },
         "@,'storage':{'EnchantLevel':5,'ID':2001,'LayerIndex':2,'Level':255,'MaxValue':2147483647,'RunTime':59,'"
         "StartTime':'2024-01-02 "
         "03:04:05','State':3,'StorageValue':2147483647,'Type':6,'WorkerID':6000000002,'direction':1,'seqKey':"
         "5000000001,'x_coordinate':-3,'y_coordinate':12}"},
        {Command::UpdateMistery, [=] { client->UpdateMistery(building); },
         "@,'mistery':{'EnchantLevel':5,'ID':2001,'LayerIndex':2,'RunTime':59,'StartTime':'2024-01-02 "
         "03:04:05','direction':1,'seqKey':5000000001,'x_coordinate':-3,'y_coordinate':12,'State':3,'Type':6,'WorkerID'"
         ":6000000002}"},
        {Command::UpdateTile, [=] { client->UpdateTile(building); }, "8:5000000001 2:2001 1:1 2:-3 2:12 1:2"},
        {Command::BuyGateSkill, [=] { client->BuyGateSkill(2); }, "@,'skillID':2"},
        {Command::UseGateSkill, [=] { client->UseGateSkill(2, 3); }, "@,'inSkillID':2,'outSkillID':3"},
        {Command::EnchantGateSkill, [=] { client->EnchantGateSkill(skill); }, "@,'skillID':2"},
        {Command::UpdateGateSkill, [=] { client->UpdateGateSkill(skill); },
         "@,'skill':{'Count':4,'ID':2,'Level':3,'useFlag':1}"},
        {Command::UpdateCastleGate, [=] { client->UpdateCastleGate(); },
         "@,'gate':{'ID':0,'RunTime':0,'StartTime':'1900-01-01 "
         "00:00:00','enchantLevel':6,'skills':[{'Count':4,'ID':2,'Level':3,'useFlag':1}],'workerID':0}"},

        {Command::UpdateArmySlot, [=] { client->UpdateArmyCard(army); }, "8:5000000001 1:3"},
        {Command::ExchangeArmySlot, [=] { client->ExchangeArmySlot(army, otherArmy); }, "8:5000000001 8:7000000003"},
        {Command::SetAllArmyToSlot, [=] { client->updateArmyTeamInfo(); }, "16:0 8:5000000001 56:0"},
        {Command::ArmyLevelUp,
         [=] {
             // The list of used-up armies has a fixed length. Three keys take 24 bytes and the
             // 56:0 after them fills seven more places, ten in all; the small keys 5 and 6 still
             // take eight bytes each. ArmyAwardTiele pads its list in the same way but to five
             // places, one key and 32:0.
             client->ArmyLevelUp(army, {key2, 5, 6});
         },
         "8:5000000001 8:6000000002 8:5 8:6 56:0"},
        {Command::ArmyTranscendence,
         [=] {
             // Here the list is a JSON array, so it has no padding and is as long as the keys
             // given. The names 'amryKey' and 'maks' are part of the expected body, so they can't
             // be respelt on one side only.
             client->ArmyTranscendence(key1, {key2, 5});
         },
         "@,'amryKey':5000000001,'maks':[6000000002,5]"},
        {Command::NoblesseTranscendence, [=] { client->NoblessTranscendence(army); },
         "@,'amryKey':5000000001,'level':30"},
        {Command::ArmyGradeUp, [=] { client->ArmyGradeUp(key1, key2, 2, 3); }, "1:2 1:3 8:5000000001 8:6000000002"},
        {Command::ArmyReGradeUp, [=] { client->ArmyReGradeUp(); },
         "'AccountID':9000000009,'ArmyKey':2147483647,'LoginKey':17,'costCash':2147483647"},
        {Command::ChooseArmyGradeUpRetryInfo, [=] { client->requestChooseArmyGradeUpRetryInfo(KeptResult::Retry); },
         "1:1"},
        {Command::MakeNoblesseArmy,
         [=] {
             // Without a fourth argument the request counts as paid for with armies:
             // 'mailReward':0 and 'mailKey':0. The next row passes an empty list and a mail key
             // instead, and the flag turns to 1 by itself, since no argument states it.
             client->MakeNoblesseArmy(40, 7, {key1, key2});
         },
         "@,'mailReward':0,'mailKey':0,'armyKeys':[5000000001,6000000002],'makeGrade':7,'selectArmyID':40"},
        {Command::MakeNoblesseArmy, [=] { client->MakeNoblesseArmy(40, 6, {}, key3); },
         "@,'mailReward':1,'mailKey':7000000003,'armyKeys':[],'makeGrade':6,'selectArmyID':40"},
        {Command::ArmyAwardOfTitle, [=] { client->ArmyAwardTiele(key1, {key2}); }, "8:5000000001 8:6000000002 32:0"},
        {Command::LootArmyOption, [=] { client->LootArmyOption(9, 4, key1, 2, true); },
         "@,'cost':9,'freeGive':1,'seqID':5000000001,'slot':2,'userItemKey':4"},
        {Command::ArmyEquipmentItem, [=] { client->requestEquipArmyItem(army); }, "8:5000000001 8:0 8:6000000002 16:0"},
        {Command::ReleaseArmyItem, [=] { client->requestUnequipArmyItem(army, item); }, "8:5000000001 1:1"},
        {Command::UpdateCard, [=] { client->UpdateHeroCard(hero); }, "8:7000000003"},
        {Command::BuyCard, [=] { client->BuyHeroCard(4, ECostType::Cash); }, "@,'cardID':4,'moneyType':1"},
        {Command::HeroLevelUp, [=] { client->ReqCardLevelUP(key1, 5); }, "8:5000000001 4:5"},
        {Command::EquipItemToHero, [=] { client->EquipItemToHero(key1, key2, 2, Wearing::TakeOff); },
         "8:5000000001 8:6000000002 1:2 1:1"},
        {Command::SellArmy,
         [=] {
             // Each entry pairs a key with its gold, and the entries keep their order. The second
             // key is a small one, so the row shows a key beyond 32 bits and a short one side by
             // side in the same array.
             client->SellArmy({{key1, 10}, {7, 20}});
         },
         "@,'sellArmyInfo':[{'key':5000000001,'gold':10},{'key':7,'gold':20}]"},
        {Command::SellEquipmentItem,
         [=] {
             // The entries look like those of SellArmy but stand under 'sellItems' instead of
             // 'sellArmyInfo'. A single entry is still written as an array.
             client->SellItem({{key1, 10}});
         },
         "@,'sellItems':[{'key':5000000001,'gold':10}]"},
        {Command::Disassemble,
         [=] {
             // This list is as long as it needs to be: the kind comes first, then the number of
             // keys in one byte, then the keys without padding. Two armies give 1:0 1:2 8:7
             // 8:5000000001, and the next row with one piece of equipment gives 1:1 1:1 8:7. One
             // byte can't count beyond 255 keys.
             client->Disassemble(Disassembly::Armies, {7, key1});
         },
         "1:0 1:2 8:7 8:5000000001"},
        {Command::Disassemble, [=] { client->Disassemble(Disassembly::Equipment, {7}); }, "1:1 1:1 8:7"},
        {Command::ArmyLock, [=] { client->requestUpdateArmyLockState(army, true); }, "8:5000000001 1:1"},
        {Command::ItemLock, [=] { client->requestUpdateEquipItemLockState(item, false); }, "8:6000000002 1:0"},
        {Command::ExpansionItemInvenSlot, [=] { client->requestExpanseItemInventSlot(2); }, "1:2"},
        {Command::EnchantItem, [=] { client->EnchantItem(key1, key2); }, "8:5000000001 8:6000000002"},
        {Command::ItemTranscendence, [=] { client->TranscendenceItem(key1, key2); }, "8:5000000001 8:6000000002"},
        {Command::ComposeItem, [=] { client->ComposeItem(key1, key2); }, "8:5000000001 8:6000000002"},
        {Command::ChangeItemOption, [=] { client->ChangeItemOption(key1, 2); }, "8:5000000001 1:2"},
        {Command::MakeEquipmentItem, [=] { client->MakeEquipmentItem(12, key1); },
         "@,'makeItemID':12,'resourceKey':5000000001"},
        {Command::MakeUserItem, [=] { client->MakeUserItem(2); }, "@,'makeType':2"},
        {Command::CompleteMakeUserItem, [=] { client->CompleteMakeUserItem(2); }, "@,'makeType':2"},
        {Command::CrestCompose, [=] { client->ComposeCrest(8, 5, 2); }, "4:8 4:5 1:2"},
        {Command::ExchangeCrest, [=] { client->requestExchangeCrest(8, 5, 2); }, "4:8 4:5 1:2"},
        {Command::DisassembleCrest, [=] { client->requestDisassembleCrest(8, 5); }, "4:8 4:5"},
        {Command::DisassembleEssence, [=] { client->requestDisassembleEssence(7, 5, EssenceRecipe::First); },
         "4:7 4:5 1:1"},

        {Command::GetMatch, [=] { client->GetMatch(MatchSearch::Again, Cooldown::Over); }, "1:0 1:1"},
        {Command::BattleStart, [=] { client->BattleStart(key1, AttackFee::Cash); }, "8:5000000001 1:1"},
        {Command::BattleResult, [=] { client->BattleResult(BattleEnd::GaveUp, match); }, "8:7000000003 1:2"},
        {Command::RevengeBattleInfo, [=] { client->RevengeBattleInfo(key1, key2); }, "8:6000000002 8:5000000001"},
        {Command::RevengeBattleStart, [=] { client->RevengeBattleStart(key1, key2, AttackFee::Point); },
         "8:6000000002 8:5000000001 1:0"},
        {Command::RevengeBattleResult, [=] { client->RevengeBattleResult(BattleEnd::Won, match, key2); },
         "8:6000000002 8:7000000003 1:1"},
        {Command::HelpRevengeBattleInfo, [=] { client->HelpRevengeBattleInfo(key1, key2); },
         "8:6000000002 8:5000000001"},
        {Command::HelpRevengeBattleStart, [=] { client->HelpRevengeBattleStart(key1, key2, AttackFee::Cash); },
         "8:6000000002 8:5000000001 1:1"},
        {Command::HelpRevengeBattleResult, [=] { client->HelpRevengeBattleResult(BattleEnd::Lost, match, key2); },
         "8:6000000002 8:7000000003 1:0"},
        {Command::SendHelpRevenge, [=] { client->SendHelpRevenge(key1, log); }, "8:6000000002 8:5000000001"},
        {Command::GetBattleDefenceReward, [=] { client->GetBattleDefenceReward(key1); }, "8:5000000001"},
        {Command::UpdateBattleMessage, [=] { client->UpdateBattleMessage(key1, 3); }, "8:5000000001 2:3 2:3"},
        {Command::GetBattleReward, [=] { client->GetBattleReward(3, BattleEnd::Won, 12); },
         "@,'civil':255,'battleResult':1,'battlePoint':12,'battleUserID':3"},
        {Command::BuyBattleSkill, [=] { client->BuyBattleSkill(4, 9); }, "@,'itemID':4,'count':9"},
        {Command::StageStart,
         [=] {
             // The three parts of the stage go out in the order of the braces, one byte each, as
             // 1:3 1:0 1:4. The way of playing follows as 1:1 for Sweep.
             client->requestStageStart({3, StageType::Normal, 4}, StagePlay::Sweep);
         },
         "1:3 1:0 1:4 1:1"},
        {Command::DefenseBattleStart,
         [=] {
             // The stage is laid out as in StageStart, with 1:2 for the defence type, the number
             // that GetStageList also uses. No byte for a way of playing follows.
             client->requestDefenseBattleStart({3, StageType::Defence, 4});
         },
         "1:3 1:2 1:4"},
        {Command::StageSocreUpdate,
         [=] {
             // The body starts with the outcome, 1:1 for a win. The stage key comes next, which
             // the call doesn't get but reads from the game's stageInfo, and the three bytes of
             // the stage come last.
             client->StageSocreUpdate(BattleEnd::Won, {3, StageType::Normal, 4});
         },
         "1:1 2:65 2:66 32:0 1:3 1:0 1:4"},
        {Command::DefenseBattleSocreUpdate,
         [=] {
             // Giving up a defence is expected as 1:0, the number that a lost battle has in
             // HelpRevengeBattleResult. BattleResult does tell the two apart and sends GaveUp as
             // 1:2, so the outcome can't be converted the same way for both.
             client->DefenseStageSocreUpdate(BattleEnd::GaveUp, {3, StageType::Defence, 4});
         },
         "1:0 2:65 2:66 32:0 1:3 1:2 1:4"},
        {Command::BuyDefenceStagePoint, [=] { client->requestBuyStagePoint(1); }, "1:1"},
        {Command::UpdateDefenseInfo,
         [=] {
             // Both lists are padded to a fixed length: two army keys and 64:0 make ten places of
             // eight bytes, and the three small numbers with 17:0 make twenty places of one byte.
             // The single values then leave in another order than they are passed: 300, 50, 1 and
             // last key3. The 300 needs its two bytes, as one byte ends at 255.
             client->updateDefenseArmyInfo({key1, key2}, {2, 1, 2}, key3, 1, 300, 50);
         },
         "8:5000000001 8:6000000002 64:0 1:2 1:1 1:2 17:0 2:300 1:50 1:1 8:7000000003"},
        {Command::GoExplore, [=] { client->GoExplore(explore); },
         "@,'explore':{'civil':2,'heroKey':5,'startTime':'2024-01-02 03:04:05','status':1,'workerKey':6}"},
        {Command::RewardExplore, [=] { client->RewardExplore(2, 3, 30); },
         "@,'cashValue':30,'civil':2,'isCashComplete':1,'rewaradCoatType':3"},
        {Command::RegistRank, [=] { client->RegistRank(); },
         "@,'extraInfo':'String','name':'String','profileUrl':'String'"},
        {Command::GetRangeRankList, [=] { client->requestPVPRankingList(); }, "8:0"},
        {Command::EndCrackOfTime, [=] { client->requestCreviceEnd(70000, 4); }, "4:70000 1:4"},
        {Command::GetMyCrackOfTimeRanking, [=] { client->requestCreviceMyRank(true); }, "1:1"},
        {Command::GetCrackOfTimeRankingList, [=] { client->requestCreviceRankingList(true, 20); }, "1:1 4:20"},
        {Command::GetCrackOfTimeRankingArmyInfo, [=] { client->requestCreviceArmyInfo(true, key1); },
         "1:1 8:5000000001"},

        {Command::GetFriendCardInfo, [=] { client->GetFriendCardInfo(key1); }, "@,'friendID':5000000001"},
        {Command::GetFriendObject, [=] { client->GetFriendObjectList(key1); }, "'LoginKey':17,'friendID':5000000001"},
        {Command::GetFriendProductionList, [=] { client->GetFriendProductionList(key1); }, "@,'friendID':5000000001"},
        {Command::GetFriendStorageList, [=] { client->GetFriendStroageList(key1); }, "@,'friendID':5000000001"},
        {Command::GetFriendMisteryList, [=] { client->GetFriendMisteryList(key1); }, "@,'friendID':5000000001"},
        {Command::GetFriendTileList, [=] { client->GetFriendTileList(key1); }, "@,'friendID':5000000001"},
        {Command::GetFriendUserInfo, [=] { client->GetFriendUserInfo(key1); }, "@,'friendID':5000000001"},
        {Command::SearchUser, [=] { client->SearchUser("Bo\\b"); }, "@,'userName':'Bo\\\\b'"},
        {Command::AddFriend, [=] { client->AddFriend(other, FRIEND_LIST_TYPE::Requests); },
         "@,'friendID':5000000001,'friendKakaoID':9223372036854775807,'friendType':1,'kakaoID':9223372036854775807"},
        {Command::DeleteFriend, [=] { client->DeleteFriend(other, FRIEND_LIST_TYPE::Friends); },
         "@,'friendID':5000000001,'friendType':2"},
        {Command::GiveNTakePoint,
         [=] {
             // One request serves several friends at once, and the type applies to the whole list:
             // 'type':1 for Take. A key beyond 32 bits and a small one both appear as plain
             // numbers in the array.
             client->GiveNTakePoint({key1, 4}, FRIEND_SHIP_POINT_TYPE::Take);
         },
         "@,'friendList':[5000000001,4],'type':1"},
        {Command::ReadMail, [=] { client->ReadPostBox(key1); }, "8:5000000001"},
        {Command::ReceiveMailItem, [=] { client->ReceivePostItem(key1); }, "8:5000000001"},
        {Command::ReceiveMailCashItem, [=] { client->ReceivePostCashItem(key1); }, "8:5000000001"},
        {Command::ReceivePostItemCollective,
         [=] {
             // The keys fill a list of five places: two take 16 bytes and 24:0 stands for the
             // three left over. The calls for a single mail send just the one key without padding.
             client->ReceivePostItemCollective({key1, key2});
         },
         "8:5000000001 8:6000000002 24:0"},

        {Command::BuyRubyShop, [=] { client->reqBuyRubyShop(3); }, "4:3"},
        {Command::BuyShield, [=] { client->buyShield(ECostType::Cash, 50, 8); },
         "@,'costType':1,'cost':50,'shieldTime':8"},
        {Command::ShopLotteryArmy, [=] { client->LootArmy(ECostType::Cash, EArmyLotteryType::Bundle); }, "1:3 1:1"},
        {Command::ShopLotteryItem, [=] { client->LootItem(ECostType::Cash, EItemLotteryType::Bundle); }, "1:3 1:1"},
        {Command::DailyFreeLottery, [=] { client->dailyLoottery(EDailyFreeLotteryType::PremiumArmy); }, "1:2"},
        {Command::BuySecretShopGoods, [=] { client->buySecretShopItem(3, 12, 1); }, "1:3 4:12 1:1"},
        {Command::SecretShopSlotExpansion, [=] { client->buySecretShopSlot(0); }, "1:0"},
        {Command::UseMedal, [=] { client->BuyMedalItem(12); }, "4:12"},
        {Command::RewardCoupon, [=] { client->sendCouponNumber("AB12"); }, "'LoginKey':17,'couponNumber':'AB12'"},
        {Command::BeforeGetOneStorePurchaseVerify, [=] { client->requestOTP(2); },
         "'LoginKey':17,'primaryKey':2,'inAppItemID':'qdrv_gold_2'"},
        {Command::GetOneStorePurchaseVerify,
         [=] { client->requestReceiptConfirm_onestore("qdrv_gold_2", "app", "0123456789ab", "aaaa"); },
         "@,'inAppItemID':'qdrv_gold_2','price':'$5','verify':{'appid':'app','signdata':'0123456789ab','txid':'"
         "aaaa01234'},'marketOrderID':'aaaa01234'"},
        {Command::GetAOSPurchaseVerify,
         [=] { client->requestReceiptConfirm_google("key", "text", "0123456789", "qdrv_gold_2", "aaaa"); },
         "@,'inAppItemID':'qdrv_gold_2','price':'$5','verify':{'aipKey':'key','message':'text','signature':'0123456789'"
         "},'marketOrderID':'aaaa'"},
        {Command::GetIOSPurchaseVerify,
         [=] { client->requestReceiptConfirm_apple("qdrv_gold_2", "0123456789ab", "aaaa"); },
         "@,'OTP':'T1','level':9,'inAppItemID':'qdrv_gold_2','price':'$5','verify':{'itemID':'qdrv_gold_2','"
         "receiptData':'0123456789ab'},'marketOrderID':'aaaa'"},
        {Command::GetCCPlayPurchaseVerify, [=] { client->requestReceiptConfirm_cc("qdrv_gold_2", "N5"); },
         "@,'inAppItemID':'qdrv_gold_2','price':'$5','verify':{'transactionNo':'N5'},'marketOrderID':'N5'"},
        {Command::GetOneStorePurchaseVerifyRemainTran, [=] { client->ReqOneStorePurchaseVerifyRemainTran(); },
         "'LoginKey':17,'date':'20240305','appID':'OA00000001','tid':'T1'"},
        {Command::GetDasQuinPurchaseVerify, [=] { client->requestVerifyDasQuinPurchase(key1); }, "8:5000000001"},

        {Command::MakeAlliance,
         [=] {
             // The braces hold background, frame and mark, expected as 'bg':4, 'frameID':5 and
             // 'markID':6. The join type and the cost type are passed in one order and sent in the
             // other, and here their numbers differ, 1 for ByRequest and 0 for Gold, so a swap
             // would show. No argument supplies the notice.
             client->requestSetupGuild("Oaks", {4, 5, 6}, GuildJoinType::ByRequest, ECostType::Gold);
         },
         "@,'allianceName':'Oaks','costType':0,'emblem':{'bg':4,'frameID':5,'markID':6},'joinType':1,'notice':''"},
        {Command::GetAllianceRanking, [=] { client->requestGetGuildRanking(); }, "8:0"},
        {Command::GetAllianceInfoName, [=] { client->requestGetGuildInfo("Oaks"); }, "@,'allianceName':'Oaks'"},
        {Command::JoinAlliance, [=] { client->requestJoinToGuild(key3); }, "@,'allianceID':7000000003"},
        {Command::WithDrawAlliance, [=] { client->requestWithdrawGuild(key3); }, "@,'allianceID':7000000003"},
        {Command::DeactivateAlliance, [=] { client->requestDeactivateGuild(key3); }, "@,'allianceID':7000000003"},
        {Command::GetAllianceInfo, [=] { client->requestGuildInfo(key3); }, "@,'allianceID':7000000003"},
        {Command::GetAllianceMemberList, [=] { client->requestGuildMemberList(key3); }, "@,'allianceID':7000000003"},
        {Command::GetOtherAllianceMemberList, [=] { client->requestOtherGuildMemberList(key3); },
         "@,'allianceID':7000000003"},
        {Command::GetAllianceUserInfo, [=] { client->requestGetGuildUserInfo(key3); }, "@,'allianceID':7000000003"},
        {Command::GetAllianceSelectedArmyList, [=] { client->requestGetGuildSelectedArmyList(key1); },
         "@,'ownerID':5000000001"},
        {Command::GetAllianceFollowerList, [=] { client->requestGuildFollowerList(key3); },
         "@,'allianceID':7000000003"},
        {Command::AllianceFollowerAnswer,
         [=] { client->requestGuildFollowerAnswer(key3, key1, ApplicantAnswer::Accept); },
         "@,'allianceID':7000000003,'answerType':1,'followerID':5000000001"},
        {Command::UpdateAllianceMemberType, [=] { client->requestUpdateGuildMemberType(key3, key1, 2); },
         "@,'allianceID':7000000003,'memberID':5000000001,'memberType':2"},
        {Command::KickOutAllianceMember, [=] { client->requestThrowOutGuildMember(key3, 12345); },
         "@,'allianceID':7000000003,'memberID':'12345'"},
        {Command::UpdateAllianceEmblem,
         [=] {
             // The emblem has the same three parts as in MakeAlliance, but the body names it
             // 'emblemInfo' and not 'emblem'. Such differences between related requests are part
             // of what the rows hold fast: KickOutAllianceMember expects its member as the quoted
             // text '12345', while UpdateAllianceMemberType expects a bare number.
             client->requestUpdateGuildEmblem(key3, {4, 5, 6});
         },
         "@,'allianceID':7000000003,'emblemInfo':{'bg':4,'frameID':5,'markID':6}"},
        {Command::UpdateAllianceJoinType, [=] { client->requestUpdateGuildJoinType(key3, GuildJoinType::Free); },
         "@,'allianceID':7000000003,'joinType':0"},
        {Command::UpdateAllianceName, [=] { client->requestUpdateGuildName(key3, "Elms"); },
         "@,'allianceID':7000000003,'updateName':'Elms'"},
        {Command::UpdateAllianceNotice, [=] { client->requestUpdateGuildNotice(key3, "Hi"); },
         "@,'allianceID':7000000003,'notice':'Hi'"},
        {Command::AllianceDailyReward, [=] { client->requestGuildDailyReward(key3); }, "@,'allianceID':7000000003"},
        {Command::AllianceLevelUp, [=] { client->requestGuildLevelUp(key3); }, "@,'allianceID':7000000003"},
        {Command::AllianceSkillLevelUp, [=] { client->requestGuildSkillLevelUp(key3, ECostType::GuildScore, 3); },
         "@,'allianceID':7000000003,'priceType':2,'skillType':3"},
        {Command::BuyAllianceShopItem, [=] { client->requestBuyGuildShopItem(8); }, "@,'shopID':8"},
        {Command::RegisterAllianceArmy, [=] { client->requestRegisterArmy(key1, 3); }, "1:3 8:5000000001"},
        {Command::UnRegisterAllianceArmy, [=] { client->requestUnregisterArmy(3); }, "1:3"},
        {Command::GetUseAllianceArmyInfo, [=] { client->requestGetUseGuildArmyInfo(key2, 3, key1); },
         "8:6000000002 8:5000000001 1:3"},
        {Command::GetAllianceSiegeInfo, [=] { client->requestGetGuildSiegeInfo(key3); }, "@,'allianceID':7000000003"},
        {Command::StartAllianceSiege, [=] { client->requestStartGuildSiege(2); }, "1:2"},
        {Command::AllianceSiegeResult, [=] { client->requestGuildSiegeResult(key3, 2, 900); },
         "@,'allianceID':7000000003,'stageType':2,'score':900"},
        {Command::GetAllianceSiegeRanking, [=] { client->requestGetGuildSiegeRanking(1, 50); }, "@,'start':1,'end':50"},
        {Command::GetAllianceRaidInfo, [=] { client->requestGetGuildRaidInfo(key3); }, "@,'allianceID':7000000003"},
        {Command::CreateAllianceRaid, [=] { client->requestCreateGuildRaid(key3, 2); },
         "@,'allianceID':7000000003,'stageType':2"},
        {Command::StartAllianceRaid, [=] { client->requestStartGuildRaid(2); }, "@,'stageType':2"},
        {Command::AllianceRaidResult, [=] { client->requestGuildRaidResult(2, 900); }, "@,'stageType':2,'score':900"},
        {Command::GetAllianceRaidHallOfHame, [=] { client->requestGetGuildRaidHallOfHame(2); }, "@,'stageType':2"},
    };
}
