/*
 * Drives the client's login against scripted answers: a test calls a request method, feeds back a
 * result code with a binary record, a document or nothing, then checks the next request, the
 * messages and the game state. Binary answers are built field by field, so the offsets below spell
 * out the layout the client reads. A login runs from the version check through the session and the
 * player's record to a long chain of list requests, and the tests enter that path at different
 * points. State carries over between steps, so a test that needs a fresh round calls beginAgain
 * first.
 */
#include "Classes/common/popups/CLoadingGageLayer.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/net/login/UserRecord.h"
#include "engine/services/Settings.h"
#include "tests/Classes/net/ClientTest.h"
#include "tests/support/CaughtCalls.h"

// Adds to ClientTest the binary records of a login and of a player, and a shortcut that loads a
// player.
class LoginTest : public ClientTest {
protected:
    // A login record with a distinct value in most fields, so that a field read from the wrong
    // offset shows up. The account 42 takes eight bytes from offset 1, and the key 1234 takes four
    // from offset 9.
    static Fields loginRecord() {
        return Fields(124)
            .at<int64_t>(1, 42)
            .at(9, 1234)
            .byte(13, 9)
            .byte(14, 1)
            .byte(15, 6)
            .byte(28, 1)
            .at(29, 30)
            .at(33, 12)
            .text(47, u"secret")
            .byte(116, 1)
            .byte(121, 6)
            .byte(122, 4)
            .byte(123, 5);
    }
    // The type of the step sets the width of its field: an int16_t fills bytes 60 and 61, while an
    // int would also overwrite the two bytes after them.
    static Fields userRecord(int16_t tutorialStep) { return Fields(148).at(0, account).at(60, tutorialStep); }
    // The moment that Fields::time writes for the same hour: time(48, 1) in a record must be read
    // back as atHour(1).
    static _GAME_TIME atHour(uint8_t hour) { return {2024, 5, 4, hour}; }

    // The request has to go out before it can be answered. Result 0 alone does not get the record
    // accepted, because the client also compares the account in it with its own.
    void loadUser(const Fields& user) {
        client().GetStartingData();
        requests.answerRecord(Command::GetUserInfo, 0, user);
    }
    // Compares only the beginning of each call, so a test can name the call without fixing its
    // arguments.
    bool phoneHeard(std::string_view start) const {
        return std::ranges::any_of(phone.calls, [&](const std::string& call) { return call.starts_with(start); });
    }

    // A member rather than a local, so that it is in place before the first step of each test.
    CaughtCalls phone;
};

// Answers the version check once for each kind of player and looks at which login follows by
// itself.
TEST_F(LoginTest, TheVersionCheckLeadsToTheLoginOfAGuestOrAMember) {
    for (bool isGuest : {true, false}) {
        client().isGuest = isGuest;
        client().VersionCheck();
        requests.answer(Command::VersionCheck, 0);
        EXPECT_EQ(requests.last().command, isGuest ? Command::GuestLogin : Command::AuthLogin);
        // Exactly one: the login keeps the player waiting where the version check left off, and
        // the two don't add up.
        EXPECT_EQ(busyCount(), 1);
        requests.clear();
    }
    EXPECT_TRUE(Settings::getBool("isFirstLoginCheck"));
}

// Only the login itself is answered here, so the two requests that follow it are sent without
// waiting for each other.
TEST_F(LoginTest, ALoginStartsTheSessionAndAsksForThePlayer) {
    client().AuthLogin();
    requests.answerRecord(Command::AuthLogin, 0, loginRecord());
    EXPECT_EQ(requests.commands(), (std::vector{Command::AuthLogin, Command::GetServerTime, Command::GetUserInfo}));
    // The header already carries the new session: account 42, key 1234 and, at its end, the 9 from
    // byte 13 of the record.
    EXPECT_EQ(requests.last().header, Fields(15).at<int64_t>(0, 42).at(8, 1234).byte(12, 15).byte(14, 9).bytes);
    EXPECT_EQ(client().cryptoKey, "secret");
    EXPECT_TRUE(client().getLoginRewardEnable());
    EXPECT_EQ(client().getLoginCount(EAttendanceType::Login), 6);
    EXPECT_EQ(client().getLoginCount(EAttendanceType::Attendance), 8);
    EXPECT_TRUE(game->dailyPackages[1].isOwned);
    EXPECT_EQ(game->dailyPackages[1].daysReceived, 12);
    EXPECT_EQ(game->levelUpPackageBought, (std::array{false, true}));
    // The record holds these as end, start and reset hour in bytes 121, 122 and 123, so 6, 4, 5
    // there becomes 4, 6, 5 here.
    EXPECT_EQ(std::tuple(game->rankingResetStartHour, game->rankingResetEndHour, game->resetHour), std::tuple(4, 6, 5));
}

// Each row is a result code, the message when a record comes with it, and the message when none
// does. An empty text means that no message may appear.
TEST_F(LoginTest, EachRefusalShowsOneMessageWithOrWithoutItsRecord) {
    const std::string blocked = "Your Account has been blocked.\nFor more information,\nplease contact to operator.";
    // Code 104 has its own text only without a record. Codes 101 and 0 are no errors when the
    // record is there, but without it the login can't go on, and the general message appears
    // without a code.
    for (const auto& [result, withRecord, withoutRecord] :
         {std::tuple<int, std::string, std::string>{107, blocked, blocked},
          {108, "CWebClient_011", "CWebClient_011"},
          {110, "kelMorPopViewLayer_260", "kelMorPopViewLayer_260"},
          {104, "CWebClient_026\n104 code", "Add_login_device1"},
          {55, "CWebClient_026\n55 code", "CWebClient_026\n55 code"},
          {101, "", "CWebClient_026"},
          {0, "", "CWebClient_026"}}) {
        SCOPED_TRACE(result);
        // Clears away the message of the row before, since the list is compared as a whole.
        beginAgain();
        CWebClient::ask()->AuthLogin();
        requests.answer(Command::AuthLogin, result);
        EXPECT_EQ(messages(), Texts{withoutRecord});
        EXPECT_EQ(busyCount(), 0);

        // A second fresh start, so that the message of the answer without a record isn't counted
        // again.
        beginAgain();
        client().AuthLogin();
        requests.answerRecord(Command::AuthLogin, result, loginRecord());
        EXPECT_EQ(messages(), withRecord.empty() ? Texts{} : Texts{withRecord});
        // Code 101 with a record leads to the new player's path. An accepted login, code 0, stays
        // in the login status, because the player's own record hasn't been answered yet.
        EXPECT_EQ(GameStatus, result == 101 ? G_STATUS_NEW_USER : G_STATUS_LOGIN);
    }
}

// Follows a guest through two alerts: the first OK sends the retraction, and the OK after its
// answer logs in again as a guest.
TEST_F(LoginTest, AGuestWhoStaysAfterAllLogsInAsAGuest) {
    client().isGuest = true;
    client().GuestLogin();
    requests.answerRecord(Command::GuestLogin, 108, loginRecord());
    // The key is still the old one and not the 1234 of the record, since a refused login starts no
    // session.
    EXPECT_EQ(client().loginKey, 77);
    alerts().at(0)->didTouchOKButton();
    // The account does come from the refused record: 42 is the number written at its offset 1.
    EXPECT_EQ(requests.last().text, R"({"accountID":42})");
    requests.answer(Command::Retract, 0);
    alerts().at(0)->didTouchOKButton();
    EXPECT_EQ(requests.last().command, Command::GuestLogin);
}

// Goes through the answers that must not be taken over: refused ones, one for another account and
// ones without a record.
TEST_F(LoginTest, ARefusalLeavesTheSessionAndTheCountersAlone) {
    client().requestLogin();
    requests.answer(Command::RequestLogin, 3);
    EXPECT_EQ(client().accountId, account);
    client().requestLogin();
    // The same request is answered with a document this time, and all three parts of the session
    // are replaced together.
    requests.answer(Command::RequestLogin, 0, Value::map({{"AccountID", 8}, {"LoginKey", 9}, {"cryptoKey", "k"}}));
    EXPECT_EQ(std::tuple(client().accountId, client().loginKey, client().cryptoKey), std::tuple(8, 9, "k"));

    game->SetMedal(0, 5);
    client().GetUserPoint();
    // The record is all zeros, so the medals would drop from 5 to 0 if the client read it in spite
    // of the refusal.
    requests.answerRecord(Command::GetUserPointInfo, 3, Fields(98));
    EXPECT_EQ(game->GetMedal(0), 5);
    // Outside a login, refused counters are passed over in silence.
    EXPECT_EQ(messages(), Texts());

    client().GetStartingData();
    // The record offers 500 cash, which makes it visible if a refused record is read after all.
    requests.answerRecord(Command::GetUserInfo, 3, userRecord(9999).at<int64_t>(8, 500));
    EXPECT_EQ(game->GetCash(), 0);
    EXPECT_EQ(messages(), Texts{"CWebClient_026\n03 code"});

    beginAgain();
    client().GetStartingData();
    // The same refusal as above, but now GetStartingData has begun a login, and so the player is
    // told.
    client().GetUserPoint();
    requests.answerRecord(Command::GetUserPointInfo, 3, Fields(98));
    EXPECT_EQ(messages(), Texts{"CWebClient_026\n03 code"}) << "a login can't do without them";

    beginAgain();
    // The result is 0, but the account is one too high, so the record is refused as a whole and
    // its 500 cash isn't taken.
    loadUser(userRecord(9999).at(0, account + 1).at<int64_t>(8, 500));
    EXPECT_EQ(game->GetCash(), 0);
    EXPECT_EQ(messages(), Texts{"CWebClient_026"});

    // Success without a record counts as a failure for both requests, even outside a login.
    for (Command record : {Command::GetUserInfo, Command::GetUserPointInfo}) {
        beginAgain();
        record == Command::GetUserInfo ? client().GetUserInfo() : client().GetUserPoint();
        requests.answer(record, 0);
        EXPECT_EQ(messages(), Texts{"CWebClient_026"});
    }
}

// Fills the player's record with telling values: 6'000'000'000 doesn't fit 32 bits, and 250 would
// turn negative in a signed byte. The name takes 18 letters of two bytes each, from offset 106 up
// to the time at 142, which leaves no room for a terminator.
TEST_F(LoginTest, ThePlayersRecordIsTakenAndHisListsAreAskedForInOrder) {
    loadUser(userRecord(9999)
                 .at<int64_t>(8, 500)
                 .at<int64_t>(24, 70)
                 .at(32, 90)
                 .at<int16_t>(36, 12)
                 .byte(38, 5)
                 .byte(39, 2)
                 .at<int16_t>(42, 3)
                 .at(44, 8)
                 .time(48, 1)
                 .at<int64_t>(70, 6'000'000'000)
                 .byte(88, 250)
                 .byte(89, 100)
                 .byte(90, 110)
                 .byte(91, 120)
                 .time(92, 2)
                 .byte(98, 4)
                 .time(99, 3)
                 .byte(105, 2)
                 .text(106, u"EighteenLettersLng")
                 .time(142, 4));
    EXPECT_EQ(std::tuple(game->GetCash(), game->GetFood(), game->GetExp(), game->GetLevel()),
              std::tuple(500, 70, 90, 12));
    EXPECT_EQ(std::tuple(game->age, game->civil, game->profileId, game->m_hGuildID),
              std::tuple(4, 2, 3, 6'000'000'000));
    EXPECT_EQ(game->nickname, "EighteenLettersLng");
    EXPECT_EQ(game->GetMaxArmySlot(), 250);
    EXPECT_EQ(game->GetExtraAccessoriesItemSlotCount(), 20);
    EXPECT_EQ(std::tuple(game->shield->shieldPeriod, game->shield->startTime), std::tuple(8, atHour(1)));
    const CSecretShopInfo& shop = *game->secretShop;
    EXPECT_EQ(std::tuple(shop.refreshTime, shop.refreshCount, shop.refreshCountInitTime, shop.slotOpenCount),
              std::tuple(atHour(2), 4, atHour(3), 2));
    EXPECT_EQ(game->userPoint->nextSearchTime, atHour(4));

    // Besides the player's record this is the only answer given, so the rest of the chain must go
    // out without waiting for other answers.
    requests.answerRecord(Command::GetOptionInfo, 0, Fields(1033).byte(3, 7));
    frames(1);
    EXPECT_TRUE(game->settingInfo->enchantPush);
    std::vector<int> numbers;
    for (Command command : requests.commands()) numbers.push_back(static_cast<int>(command));
    // The order is part of the check, and so are repeats: 9187 is asked for three times in a row.
    EXPECT_EQ(numbers,
              (std::vector{9000, 9009, 9002, 9008, 9003, 9004, 9005, 9006, 9007, 9013, 9014, 9191, 9028, 9187, 9187,
                           9187, 9188, 9189, 9183, 9185, 9205, 9206, 9207, 9089, 9079, 9029, 9011, 9010, 9222, 9227,
                           9173, 9082, 9208, 9240, 9093, 9238, 9092, 9199, 9130, 9129, 9145, 9157, 9155}));
}

// Refused options must not stop the chain, and the last answer must close the loading layer even
// when it is a refusal.
TEST_F(LoginTest, TheChainGoesOnWithoutOptionsAndEndsOnce) {
    game->levelUpPackageBought[1] = true;
    loadUser(userRecord(9999));
    EXPECT_EQ(requests.count(Command::GetLevelupPackageInfo), 1);
    requests.answer(Command::GetOptionInfo, 3);
    // The layer, found by its tag 200, stays until the guild's skills have been answered.
    EXPECT_TRUE(scene->child<CLoadingGageLayer>(200));
    requests.answer(Command::GetUserAllianceSkillList, 3);
    EXPECT_FALSE(scene->childByTag(200));

    // The request that ends the chain can also be sent from the village. Its answer then must
    // neither change the status nor send anything more, so the one request counted is the one made
    // here.
    GameStatus = G_STATUS_VILLAGE;
    requests.clear();
    client().requestGuildStoreSkillList();
    requests.answer(Command::GetUserAllianceSkillList, 0);
    frames(1);
    EXPECT_EQ(GameStatus, G_STATUS_VILLAGE);
    EXPECT_EQ(requests.all().size(), 1u);
}

// The server's record holds the token "old", which isn't this device's, so the options are sent
// back once.
TEST_F(LoginTest, AnotherPushTokenIsSentBack) {
    client().GetOption();
    requests.answerRecord(Command::GetOptionInfo, 0, Fields(1033).byte(2, 1).text(9, u"old"));
    EXPECT_EQ(requests.count(Command::UpdateOptionInfo), 1);
    EXPECT_TRUE(phoneHeard("adbrix_pushOn"));
}

// The server's step is 522 in all three cases, and the step stored on the device decides how to go
// on. With 512 stored and a civilisation known, the hero is asked for first. With 513, or with
// nothing chosen yet, loading starts at once.
TEST_F(LoginTest, TheEarlyTutorialGoesOnWhereThisDeviceOrTheServerHasIt) {
    struct Case {
        int serverCivil, storedStep;
        bool asksForHero;
    };
    for (Case c : {Case{0, 0, false}, {2, 512, true}, {2, 513, false}}) {
        beginAgain();
        // The setting's name ends in a number, so the step is stored apart for different accounts.
        Settings::set("tutorial_step5000000001", c.storedStep);
        loadUser(userRecord(522).byte(39, c.serverCivil));
        EXPECT_EQ(requests.count(Command::GetCastleGate), 0);
        ASSERT_EQ(requests.count(Command::GetHero), c.asksForHero);
        if (c.asksForHero) {
            // Loading waits for the hero's answer, but a refusal is enough to go on, with the step
            // moved to 514.
            EXPECT_EQ(GameStatus, G_STATUS_LOGIN);
            requests.answer(Command::GetHero, 3);
            EXPECT_EQ(std::tuple(game->tutorialStep, game->civil, game->age), std::tuple(514, 2, 2));
        }
        EXPECT_EQ(GameStatus, G_STATUS_LOADING);
    }
    // One step later the castle gate is asked for. The count is 1 without a fresh start, because
    // the loop has made sure of 0 before.
    loadUser(userRecord(523));
    EXPECT_EQ(requests.count(Command::GetCastleGate), 1);
}

// Gives the counters the values 1 to 18, each once, so that two swapped fields can't go unnoticed.
TEST_F(LoginTest, TheCountersAreTakenInBothForms) {
    client().GetUserPoint();
    requests.answerRecord(Command::GetUserPointInfo, 0,
                          Fields(98)
                              .at(0, 1)
                              .at(4, 2)
                              .at(8, 3)
                              .at(12, 4)
                              .byte(16, 5)
                              .at(17, 6)
                              .byte(27, 7)
                              .at(28, 8)
                              .byte(32, 9)
                              .time(33, 1)
                              .byte(39, 10)
                              .time(40, 2)
                              .at(46, 11)
                              .time(50, 3)
                              .at<int16_t>(56, 12)
                              .byte(58, 13)
                              .time(59, 4)
                              .byte(65, 14)
                              .time(66, 5)
                              .at(72, 15)
                              .at(84, 16)
                              .byte(88, 1)
                              .at<int16_t>(95, 17)
                              .byte(97, 18));
    const CUserPointData& p = *game->userPoint;
    // The medals lie side by side in four bytes each from offset 72, so the one with index 3 is at
    // 72 + 3 * 4 = 84.
    EXPECT_EQ(
        (std::vector<int64_t>{p.sweepTickets, p.weaponPoint, p.battlePoint, p.stagePoint, p.buyCount, p.chargeCount,
                              p.friendCheerups, p.guildCoins, p.freeArmyLotteryCount, p.freeItemLotteryCount,
                              p.attackActPoint, game->mileage, p.highArmyLotteryCount, p.highItemLotteryCount,
                              game->GetMedal(0), game->GetMedal(3), game->rouletteMileage, p.rouletteCount}),
        (std::vector<int64_t>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18}));
    EXPECT_EQ((std::vector{p.lastArmyLotteryTime, p.lastItemLotteryTime, p.attackActChargeTime,
                           p.lastHighArmyLotteryTime, p.lastHighItemLotteryTime}),
              (std::vector{atHour(1), atHour(2), atHour(3), atHour(4), atHour(5)}));

    // A document with a single member: the missing guild coins become 0, the sweep tickets keep
    // their 1, and the missing charge time becomes a fixed date. The reference p is read again
    // afterwards, so the counters must be updated in place.
    SetUserPoint(*game, Value::map({{"plunderPoint", 2}}));
    EXPECT_EQ(std::tuple(p.attackActPoint, p.guildCoins, p.sweepTickets), std::tuple(2, 0, 1));
    EXPECT_EQ(p.attackActChargeTime, stringToGAME_TIME("2016-09-20 15:20:00"));
}

// Covers both ways of learning that the guild is gone: the answer about the guild status and the
// player's own record.
TEST_F(LoginTest, APlayerWhoHasLostHisGuildGetsHisArmiesBack) {
    auto army = make<CArmyData>();
    game->AddArmyCard(army);
    auto joinGuild = [&] {
        army->guildLent = true;
        game->m_hGuildID = 5;
        game->guildMembers.push_back(make<CGuildMemberData>(Value::map({{"accountID", account}})));
        game->guildArmyList.push_back(make<CGuildArmyData>());
    };
    // True only while all three signs of a guild are there, so it turns false as soon as one is
    // cleared.
    auto hasGuild = [&] { return game->m_hGuildID == 5 && army->guildLent && !game->guildMembers.empty(); };

    joinGuild();
    // The other account comes first: its answer must leave the guild as it is, and only then does
    // the player's own answer take it away.
    for (int64_t whose : {account + 1, account}) {
        client().requestGetGuildUserStatus();
        requests.answerRecord(Command::GetGuildUserStatus, 0, Fields(148).at(0, whose));
        EXPECT_EQ(hasGuild(), whose != account);
        EXPECT_EQ(game->guildArmyList.empty(), whose == account) << "nobody is left to lend one";
    }
    joinGuild();
    // This record leaves the guild's number at zero, which must clear the guild just as the status
    // answer did.
    loadUser(userRecord(9999));
    EXPECT_FALSE(hasGuild());
    EXPECT_FALSE(game->GetPlayerGuildMemberData());
    EXPECT_TRUE(game->guildArmyList.empty());
}

// The guest mode may end only with result 0. After a refusal it stays on, while the running
// tutorial is stopped and one message is shown.
TEST_F(LoginTest, AGuestIsAMemberOnlyWhenTheServerAgrees) {
    Settings::set("isGuestMode", true);
    client().m_KakaoID = "member";
    for (auto [result, message] : {std::pair{103, "kelMorPopViewLayer_277"}, {3, "CWebClient_007"}}) {
        game->tutorialInfo->isRunning = true;
        client().Guest2Member();
        requests.answer(Command::ChangeGuest2RegularMember, result);
        EXPECT_EQ(messages(), Texts{message});
        EXPECT_FALSE(game->tutorialInfo->isRunning);
        EXPECT_TRUE(Settings::getBool("isGuestMode"));
        // Drops the message before the next round. The guest setting and the member's name outlast
        // this, as they are set only once.
        beginAgain();
    }
    client().Guest2Member();
    requests.answer(Command::ChangeGuest2RegularMember, 0);
    EXPECT_FALSE(Settings::getBool("isGuestMode"));
    EXPECT_EQ(Settings::getText("KM_KA_ID"), "member");
}
