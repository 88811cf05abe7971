/*
 * Checks what the request methods send, by comparing bytes or text with samples and by passing the
 * requests to the local server's own reader. The samples come from requestSamples in a short
 * notation, which two helpers turn into the record or document expected. Further tests cover
 * requests that are stopped before sending, values that are cut or replaced by zero, and the
 * effects on analytics and quests.
 */
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "localserver/GameServer.h"
#include "tests/Classes/data/QuestTest.h"
#include "tests/Classes/net/EveryRequest.h"
#include "tests/support/CaughtCalls.h"

#include <set>
#include <sstream>

namespace {

// Writes each number with its lowest byte first, in as many bytes as its width says: "2:300 1:3"
// becomes the bytes 44, 1 and 3. The list ends at the first piece that doesn't parse.
std::string recordOf(std::string_view fields) {
    std::istringstream list{std::string(fields)};
    std::string record;
    char colon = 0;
    for (int64_t width = 0, number = 0; list >> width >> colon >> number;)
        for (; width > 0; --width, number >>= 8) record += static_cast<char>(number);
    return record;
}

// Puts the account and the key in before the quotes are exchanged, because the inserted text uses
// ' as well. "@,'a':1" becomes {"AccountID":9000000009,"LoginKey":17,"a":1}.
std::string documentOf(std::string_view members) {
    std::string text(members);
    if (text.starts_with('@')) text.replace(0, 1, "'AccountID':9000000009,'LoginKey':17");
    std::ranges::replace(text, '\'', '"');
    return '{' + text + '}';
}

class RequestMethodsTest : public QuestTest {
protected:
    CWebClient* client = CWebClient::getInstance();
};

}  // namespace

// The account and key must equal those in documentOf. The account is too large for 32 bits, so a
// narrower field would show.
TEST_F(RequestMethodsTest, EachOneSendsItsFieldsInTheirPlacesAndWidths) {
    client->accountId = 9'000'000'009;
    client->loginKey = 17;
    load(TableKind::Objects, {{"dwIDs", Value::map({{"id_5004", Value::map({{"MaxUpgradeLv", 9}})}})}});
    for (const RequestSample& sample : requestSamples()) {
        SCOPED_TRACE(testing::PrintToString(sample.command));
        requests.clear();
        sample.send();
        // Stops the test if a sample sends another command, or more than one, as the comparison
        // below would then look at the wrong request.
        ASSERT_EQ(requests.commands(), std::vector{sample.command});
        if (infoOf(sample.command).encoding == Encoding::Record)
            EXPECT_EQ(requests.last().record, recordOf(sample.wire));
        else
            EXPECT_EQ(requests.last().text, documentOf(sample.wire));
    }
}

// Sends the samples and the login requests first and then feeds them all to one server, which must
// answer each with status 200.
TEST_F(RequestMethodsTest, TheServersOwnReaderAcceptsEveryCommand) {
    // The address is kept this short so that a request's address can serve as the path the server
    // looks up.
    client->SetIpAddres("/");
    client->m_KakaoID = "somebody";
    for (const RequestSample& sample : requestSamples()) sample.send();
    for (auto method :
         {&CWebClient::VersionCheck, &CWebClient::AuthLogin, &CWebClient::GuestLogin, &CWebClient::requestLogin,
          &CWebClient::AuthLeave, &CWebClient::AuthRetract, &CWebClient::Guest2Member, &CWebClient::reqInterLockCode,
          &CWebClient::UpdateOption, &CWebClient::AuthLogOut})
        std::invoke(method, client);
    for (auto method : {&CWebClient::DuplicationNickName, &CWebClient::CreateCivil, &CWebClient::interLockLogin})
        std::invoke(method, client, "Ann");

    using enum Command;
    // Commands left out of the server check. One that gets a screen must leave this set, and a new
    // command without a sender must join it, or the last loop fails.
    const std::set sentByNoScreen{GetAllObject, ReqBuildObject, BuyGateSkill, UpdateGateSkill, UpdateCastleGate,
                                  ArmyReGradeUp, NoblesseTranscendence, GetStageList, OpenStageLuckBox, GetExploreList,
                                  GoExplore, RewardExplore, MyRank, RankList, RegistRank,
                                  // These have no request at all.
                                  UpgradeAge, UpdateUserTicket, AddKakaoFriends, FriendRankList, GetSocial,
                                  GetStageFriendScore, GetUserTicket, KakaoFriendInvite, OneStoreReceiptService,
                                  SetInAppLog, GetOTPKey, BeforeUCPurchaseVerify, GetUCPurchaseInfoList,
                                  GetUCPurchaseVerify};
    GameServer server;
    std::set<Command> read;
    for (const SentRequest& request : requests.all()) {
        if (sentByNoScreen.contains(request.command)) continue;
        WebServer::Reply reply =
            server.answer({.method = "POST", .path = request.address, .headers = {}, .body = request.body});
        EXPECT_EQ(reply.status, 200) << request.address << ": " << reply.body;
        read.insert(request.command);
    }
    // The two answers must differ: a command is either read by the server or listed above, never
    // both and never neither.
    for (const CommandInfo& each : allCommands())
        EXPECT_NE(read.contains(each.command), sentByNoScreen.contains(each.command)) << each.name;
}

// Each call breaks a rule that the client checks itself, such as an army with a placeholder key or
// too many keys. Nothing may be sent, but the handler still has to run, or the player would wait
// forever.
TEST_F(RequestMethodsTest, WhatCannotBeSentEndsTheWaitAtOnce) {
    auto local = make<CArmyData>();
    local->armyKey = CArmyData::placeholderKey;
    auto countedByServer = make<CMissionData>();
    countedByServer->questType = QUEST_TYPE::CastleGateLevel;
    const std::function<void(CWebClient*)> calls[] = {
        [&](auto* c) { c->UpdateArmyCard(local); },
        [&](auto* c) { c->UpdateMission(countedByServer); },
        [&](auto* c) { c->GetItemList(EItemType{4}); },
        [&](auto* c) { c->UpdateResource(4, CWebClient::Change::Gain, 1); },
        [&](auto* c) { c->ArmyLevelUp(local, Keys(11, 1)); },
        [&](auto* c) { c->ArmyAwardTiele(1, Keys(6, 1)); },
        [&](auto* c) { c->ReceivePostItemCollective(Keys(6, 1)); },
        [&](auto* c) { c->Disassemble(Disassembly::Armies, Keys(256, 1)); },
        [&](auto* c) { c->updateDefenseArmyInfo(Keys(11, 1), {}, 1, 0, 0, 0); },
        [&](auto* c) { c->updateDefenseArmyInfo({}, std::vector<uint8_t>(21), 1, 0, 0, 0); },
    };
    int ended = 0;
    // The pointer is taken out by hand because the calls expect a plain one. The handler is
    // attached first, so it is there when the call gives up.
    for (const auto& call : calls) call(CWebClient::ask().whenAnswered({game, [&] { ++ended; }}).operator->());
    EXPECT_EQ(requests.commands(), std::vector<Command>());
    EXPECT_EQ(ended, std::ssize(calls));

    // One key fewer than the refused 256 is sent: two bytes in front and 255 keys of eight bytes
    // make 2042.
    client->Disassemble(Disassembly::Armies, Keys(255, 1));
    EXPECT_EQ(requests.last().record.size(), 2u + 8 * 255);
}

// The object's number picks the command, and neighbours can differ: 5001 and 5008 go one way, 5004
// another.
TEST_F(RequestMethodsTest, AMovedBuildingIsSentByItsKind) {
    const std::pair<int, Command> kinds[] = {
        {1002, Command::UpdateProductionBuilding}, {1003, Command::UpdateStorage}, {5001, Command::UpdateBasicObject},
        {5008, Command::UpdateBasicObject},        {5004, Command::UpdateTile},    {2001, Command::UpdateTile}};
    for (auto [id, command] : kinds) {
        client->UpdateObject(make<CObjectManager>(OBJECT_INFO{.objectId = id}));
        EXPECT_EQ(requests.last().command, command) << id;
    }
    // The same number 2001 was sent as a tile above. Being in the list of event buildings takes
    // precedence over the number.
    game->eventBuildings = {make<CObjectManager>(OBJECT_INFO{.objectId = 2001})};
    client->UpdateObject(game->eventBuildings[0]);
    EXPECT_EQ(requests.last().command, Command::UpdateMistery);
}

// A cost type out of range, a missing worker and a negative progress all have to arrive as 0.
TEST_F(RequestMethodsTest, WhatIsMissingOrOutOfRangeTravelsAsZero) {
    auto building = make<CObjectManager>(OBJECT_INFO{.objectId = 2001});
    building->staticData = Value::map({{"upgradeResID", 4}});
    client->BuildObject(building);
    EXPECT_EQ(requests.last().document["costType"], Value(0));
    EXPECT_EQ(requests.last().document["workerID"], Value(0)) << "no villager is free";

    auto mission = make<CMissionData>();
    mission->questType = QUEST_TYPE::VillageAtHour1;
    mission->progress = -5;
    client->UpdateMission(mission);
    EXPECT_EQ(mission->progress, 0);
    // The progress is the last field, four bytes after the first seven. The mission itself is set
    // to 0 too, not just the copy that is sent.
    EXPECT_EQ(requests.last().record.substr(7), recordOf("4:0"));
}

// The key has 20 letters, but its field ends after 18, and the fields behind it must stay in their
// places.
TEST_F(RequestMethodsTest, AStageKeyMayFillItsFieldAndNoMore) {
    game->stageInfo->stageKey = "0123456789abcdefghij";
    client->DefenseStageSocreUpdate(BattleEnd::Won, {3, StageType::Defence, 4});
    // Letters take two bytes: 103 and 104 are g and h, the 17th and 18th. The i and j are dropped,
    // and 3, 2 and 4 follow directly.
    EXPECT_EQ(requests.last().record.substr(33), recordOf("2:103 2:104 1:3 1:2 1:4"));
}

// A normal stage reports its cohort won or lost, but a result only when lost. The defence stage
// sent by the second method, number 7, reports nothing, and a ritual ended by time still counts as
// complete.
TEST_F(RequestMethodsTest, AnalyticsHearOfStagesAndRituals) {
    CaughtCalls phone;
    client->StageSocreUpdate(BattleEnd::Won, {2, StageType::Normal, 4});
    client->StageSocreUpdate(BattleEnd::Lost, {2, StageType::Normal, 5});
    client->StageSocreUpdate(BattleEnd::Won, {2, StageType::Defence, 6});
    client->DefenseStageSocreUpdate(BattleEnd::Won, {2, StageType::Defence, 7});
    client->CompleteMisteryRitual(88, Completion::TimeUp);
    EXPECT_EQ(phone.calls,
              (std::vector<std::string>{"adbrix_cohort 1 2-4", "adbrix_cohort 1 2-5", "sendEvent STAGE_RESULT FAIL 2-5",
                                        "sendEvent DEFENCE_RESULT CLEAR 6", "sendEvent MISTERY_RITUAL COMPLETE 88"}));
}

// Each deed concerns two things, so the quest must go from 0 to 2. Selling five pieces of each of
// two items also counts 2, not 10.
TEST_F(RequestMethodsTest, QuestsCountOnlyWhatTheServerHasAgreedTo) {
    auto army = make<CArmyData>();
    const std::pair<QUEST_TYPE, std::function<void()>> deeds[] = {
        {QUEST_TYPE::ArmyLevelledUp,
         [&] {
             client->ArmyLevelUp(army, {1, 2});
         }},
        {QUEST_TYPE::ItemsSold,
         [&] {
             client->SellItem({{1, 5}, {2, 5}});
         }},
        {QUEST_TYPE::ArmiesDisassembled,
         [&] {
             client->Disassemble(Disassembly::Armies, {1, 2});
         }},
        {QUEST_TYPE::EquipmentDisassembled,
         [&] {
             client->Disassemble(Disassembly::Equipment, {1, 2});
         }},
    };
    for (const auto& [type, deed] : deeds) {
        CMissionData* quest = addQuest(static_cast<int>(type), type, PERIOD_TYPE::Permanent, {10});
        // The refusal comes first, and the check at the start of the second round proves that it
        // counted nothing.
        for (int result : {7, 0}) {
            EXPECT_EQ(quest->progress, 0);
            deed();
            // The zeros only have to be long enough for whichever record the command's answer is
            // read from.
            requests.answerRecord(requests.last().command, result, std::string(400, 0));
        }
        EXPECT_EQ(quest->progress, 2);
    }
}
