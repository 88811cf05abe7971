/*
 * Sets up the account that the reply tests share and plays the server's part for them. The
 * constructor loads texts and small tables first and then fills the player's state, so a test only
 * has to send a command and answer it. `send` puts the packet under way with a handler that notes
 * the result, and both forms of `reply` answer that request through `requests`. What a reply
 * counts for a quest can be read back with `counted`.
 */
#include "tests/Classes/net/replies/ReplyTest.h"

#include "Classes/app/GameStatus.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/net/requests/Sending.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/text/Label.h"

// Ties a quest's id to its event, so that `counted` can find the mission from the type alone: type
// 8 would be quest 108.
static int questCounting(QUEST_TYPE type) { return 100 + static_cast<int>(type); }

ReplyTest::ReplyTest() {
    GameStatus = G_STATUS_VILLAGE;
    files.setTexts(R"("CWebClient_026" = "Lost";
"CWebClient_014" = "Nobody";
"CObjectManager_003" = "Failed";
"kelMorPopViewLayer_297" = "Yours";
"kelMorPopViewLayer_298" = "Take it?";)");
    load(TableKind::Objects, {{"dwIDs", readJson(R"({"id_5004": {"MaxUpgradeLv": 20}})")}});
    load(TableKind::Equipment, {{"EquipID", readJson(R"({"ID_0021": {"collect": 3}})")}});
    load(TableKind::Heroes, {{"heroID", readJson(R"({"ID_002": {"Acting": {"MaxActing": 20}}})")}});
    CWebClient::getInstance()->accountId = 77;
    CWebClient::getInstance()->isLoggedIn = true;

    using enum QUEST_TYPE;
    for (QUEST_TYPE type :
         {CashSpent, ArmyDrawn, EquipmentDrawn, ArmyGained, EquipmentGained, GoldGained, NobleArmyGained,
          ResourceItemsProduced, WorkerHouseLevel, RitualPerformed, GuildJoined, TimeCreviceEntered}) {
        // The goal of a million lies far above what the tests count, so counting doesn't finish
        // these quests.
        addQuest(questCounting(type), type, PERIOD_TYPE::Daily, 1'000'000);
        auto mission = make<CMissionData>();
        mission->questId = questCounting(type);
        mission->questType = type;
        mission->periodType = PERIOD_TYPE::Daily;
        game->missions.push_back(mission);
    }
    QuestDataManager::getInstance();

    game->tutorialStep = 9999;
    game->m_hGuildID = 5;
    game->SetGold(1000);
    game->SetCash(100);
    for (int kind = 0; kind < 4; ++kind) game->SetMedal(kind, 10);
    for (int id = 4; id <= 6; ++id) game->SetResource(id, 10);
    game->SetCardInfo({.heroId = 1, .level = 5, .flag = 1});
    game->heroList[0]->heroKey = 11;
    game->currentHero = game->heroList[0];
    auto army = make<CArmyData>();
    army->armyKey = 31;
    game->AddArmyCard(army);
    game->AddEquipItem(21, CGlobalData::Quests::Ignore, 41);

    auto mercenary = make<CGuildArmyData>();
    mercenary->army->armyId = 7;
    mercenary->army->armyKey = 51;
    game->AddGuildArmyData(mercenary);
    // The slot and the guild's record refer to the same army object, so a change through one shows
    // in the other.
    game->attackArmySlots[9] = mercenary->army;
}

void ReplyTest::send(Command command) {
    // The result is noted before `inHandler` runs, so `inHandler` can already find it at the end
    // of `heardResults`.
    Asking asking = CWebClient::askQuietly(game, [this](int result) {
        heardResults.push_back(result);
        if (inHandler) inHandler();
    });
    asking.operator->();
    if (infoOf(command).encoding == Encoding::Record)
        SendDataPacket(command, RequestRecord());
    else
        SendJsonPacket(command, GetSendDoc());
}

void ReplyTest::reply(Command command, int result, const Packed& record) {
    send(command);
    requests.answerRecord(command, result, record.bytes);
}

void ReplyTest::reply(Command command, int result, std::string_view json) {
    // Parsed before anything is sent: with broken JSON the assertion leaves this function and no
    // request stays behind unanswered.
    Value document = readJson(json);
    ASSERT_TRUE(document.isMap()) << json;
    send(command);
    requests.answer(command, result, document);
}

// Works only for the types listed in the constructor and while their missions are still there, as
// the found mission is used unchecked.
int ReplyTest::counted(QUEST_TYPE type) { return ::game().missions.find(questCounting(type))->progress; }

void ReplyTest::addQuest(int id, QUEST_TYPE type, PERIOD_TYPE period, int goal) {
    Value quest =
        Value::map({{"Type", static_cast<int>(type)}, {"PeriodType", static_cast<int>(period)}, {"Index", 9}});
    // Both step 0 and step 17 get the goal, so a quest can be looked up at either, for example
    // 3000 or 3017.
    for (const char* step : {"step_000", "step_017"}) quest.set({"Items", step, "Value"}, goal);
    quests_.set({"Quests", formatted("id_%03d", id)}, quest);
    quests_.add({"QuestTypes", formatted("type_%03d", static_cast<int>(type))}, id);
    // `quests_` keeps the earlier quests, and the whole table is handed over anew each time.
    GameDataManager::getInstance()->addDataWithBuf(writePropertyList(quests_), TableKind::Quests);
}

std::string ReplyTest::notice() const {
    // Only direct children of the box count, and the first label wins. A box without a label gives
    // "" just like no box.
    if (Node* box = scene->childByTag(99'997))
        for (Node* part : box->children())
            if (auto* label = dynamic_cast<Label*>(part)) return label->text();
    return "";
}
