/*
 * Loads the player's state after a login and decides when the game may go on. GetStartingData()
 * raises isStartingUp, puts up the gauge and asks for the player's record, and takeUser() then
 * either resumes the early tutorial or sends the list requests. While the flag is up, replies move
 * the gauge and missing counters end the session. endLoading() lowers it, reached through
 * finishStartUp() or directly from the tutorial branch, which doesn't wait for the lists.
 */
#include "Classes/net/login/StartUp.h"

#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CLoadingGageLayer.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/login/LoginRecords.h"
#include "Classes/net/login/UserRecord.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/replies/ReplyCase.h"
#include "Classes/social/chat/ChatManager.h"
#include "device/ActivityCalls.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

// The chain: the clock and the player's record; then all his lists, of which the options lead to those of his guild;
// last of all the guild's skills. A player in the early tutorial has no lists yet, and gets the starter village.

namespace {

constexpr int gaugeZ = 99'999;
// gauge() finds the layer by this tag, so GetStartingData() must add it under the same one.
constexpr int gaugeTag = 200;
// Compared with the server's step, and inclusive: 522 still resumes the starter village, 523 loads
// the full lists.
constexpr int lastStarterVillageStep = 522;

// Looks the layer up on each call instead of keeping a pointer. It gives null without a scene or
// without a gauge, so callers have to test it.
CLoadingGageLayer* gauge() {
    Node* scene = Director::runningScene();
    return scene ? scene->child<CLoadingGageLayer>(gaugeTag) : nullptr;
}

// Suffix for the tutorial settings, which keeps accounts on one device apart: account 42 has its
// step under "tutorial_step42".
std::string accountText() { return std::to_string(CWebClient::getInstance()->accountId); }

void endLoading(CGlobalData& game) {
    // Lowering the flag first makes later calls of finishStartUp() and setRecvLoadingPercent()
    // return at once.
    CWebClient::getInstance()->isStartingUp = false;
    if (gauge()) gauge()->removeLoadingGage();
    game.checkTutorialStep();
}

// ---- The starter village

void enterStarterVillage(CGlobalData& game) {
    endLoading(game);
    GameStatus = G_STATUS_LOADING;
}

/// The server knows of his choice, and this device doesn't.
void fetchChosenHero(CGlobalData& game, int civil) {
    constexpr int stepAfterChoice = 514;
    game.age = 2;
    game.civil = civil;
    // Runs when the hero cards have come, and only then is the village entered: currentHero is
    // read below and must point to a hero by that time. The game is captured by reference, so it
    // has to outlive the request.
    auto answered = [&game] {
        game.SetSlotToHero();
        // Beyond choiceStep in resumeEarlyTutorial(), so the choice counts as made.
        game.tutorialStep = stepAfterChoice;
        // The next launch finds a later step, and doesn't ask again.
        Settings::set("tutorial_civil" + accountText(), game.civil);
        Settings::set("tutorial_hero" + accountText(), game.currentHero->heroId);
        Settings::flush();
        enterStarterVillage(game);
    };
    CWebClient::askQuietly(&game, answered)->GetHeroCard();
}

// Rebuilds the hero from the id kept on this device, without asking the server. The card must be
// in the game before SetSlotToHero() looks for it.
void restoreChosenHero(CGlobalData& game, int heroId) {
    auto hero = make<CHeroData>();
    hero->initData(heroId, 2);
    game.AddHeroCard(hero);
    game.SetSlotToHero();
    game.age = 2;
}

void resumeEarlyTutorial(CGlobalData& game, int serverCivil) {
    constexpr int choiceStep = 512;
    game.loadTutorialDat();
    // From here on the device's own step and civil replace those that SetUserData() has just taken
    // from the server's record. That is why the server's civil comes in as a parameter.
    game.tutorialStep = Settings::getInt("tutorial_step" + accountText());
    game.civil = Settings::getInt("tutorial_civil" + accountText());
    // With a civil on the server and a stored step of 512 or less, the choice is fetched. With a
    // stored step of 514 and a stored hero id, the hero is rebuilt locally; without an id the
    // village is entered with no hero added here.
    if (serverCivil != Civil::None && game.tutorialStep <= choiceStep) return fetchChosenHero(game, serverCivil);
    if (int heroId = Settings::getInt("tutorial_hero" + accountText()); heroId >= 1) restoreChosenHero(game, heroId);
    enterStarterVillage(game);
}

// ---- The player's lists

void askForVillage(CWebClient& client) {
    client.GetCastleGate();
    client.GetWorkerList();
    client.GetBasicObjectList();
    client.GetProductionList();
    client.GetStorageList();
    client.GetMisteryList();
    client.GetTile();
}

void askForCardsAndQuests(CWebClient& client) {
    client.GetHeroCard();
    client.GetArmyCard();
    client.getDefenseArmySlotIndex();
    client.GetBattleLog();
    for (PERIOD_TYPE period : {PERIOD_TYPE::Daily, PERIOD_TYPE::Weekly, PERIOD_TYPE::Monthly})
        client.GetQuestList(period);
    client.GetAchievementMission();
    client.GetLordMission();
    client.GetArmyCollectionInfo();
    client.GetItemCollectionInfo();
    for (EItemType kind : {EItemType::Weapon, EItemType::Armour, EItemType::Accessory}) client.GetItemList(kind);
}

void askForProgress(CWebClient& client) {
    client.GetMakItemList();
    client.GetAllStageList();
    client.GetBattleRecrod();
    client.GetUserPoint();
    client.GetUserItemList();
    client.requestCreviceInfo();
}

void askForOffersAndMail(CWebClient& client, const CGlobalData& game) {
    client.requestLotteryDiscountInfo();
    client.getSecretShopList(SecretShopRefresh::Free);
    client.GetFriendList();
    client.requestGetBurningTimeEventList();
    client.requestTreasureBoxInfo();
    client.GetPostList();
    // Both flags come from the login reply. One bought package is enough to need its details; with
    // none the request is left out.
    if (game.levelUpPackageBought[0] || game.levelUpPackageBought[1]) client.requestLevelUpPackageInfo();
    client.requestLevelUpRewardInfoList();
    // The guild's requests hang on the reply to this one, through takeOptions().
    client.GetOption();
    client.GetBuyCashItemList();
}

void GetBaseData(CGlobalData& game) {
    // Done once per installation, before any options are known. SetOption() later switches
    // notifications to what the player has chosen.
    if (!Settings::getBool("isPushInit")) {
        adbrix_pushOff();
        Settings::save("isPushInit", true);
    }
    // Emptied before the mission requests go out, so that those of an earlier login in the same
    // run don't stay behind.
    game.missions.clear();
    CWebClient& client = *CWebClient::getInstance();
    askForVillage(client);
    askForCardsAndQuests(client);
    askForProgress(client);
    askForOffersAndMail(client, game);
}

void askForGuild() {
    CWebClient& client = *CWebClient::getInstance();
    // Read when this runs and not when it was scheduled, as runLater() gets a function without
    // arguments.
    int64_t guildId = game().m_hGuildID;
    client.requestGuildMemberList(guildId);
    client.requestGuildInfo(guildId);
    client.requestGetGuildMemberArmyList();
    client.requestGetGuildRanking();
    client.requestGuildStoreSkillList();
}

// ---- Replies

void takeUser(ServerReply& reply, const CNetRetGetUserInfo& user) {
    if (reply.result != 0) return showSessionEnd(reply.result);
    CWebClient& client = *CWebClient::getInstance();
    // Without his record the title would wait for ever.
    if (user.accountId != client.accountId) return drawFailRecvPopup();

    CGlobalData& game = reply.game;
    // Comes before the branch, since both ways build on the values it sets, and before the chat
    // connects and the nickname is reported.
    SetUserData(game, user);
    if (user.guildId == 0) GuildLayer::forgetGuild();  // that of an earlier login
    if (user.tutorialStep <= lastStarterVillageStep) {
        resumeEarlyTutorial(game, user.civil);
        if (client.isNewRegistration) dasquin_Apply(accountText(), SnsLoginLayer::getServerCode());
        return;
    }
    // Start again from zero before GetBaseData() asks for the stages, so that progress of an
    // earlier login isn't carried over.
    game.stageInfo->lastClearedChapter = 0;
    game.stageInfo->clearedStageCount = 0;
    game.checkTutorialStep();
    ChatManager::getInstance()->connectAnew();
    GetBaseData(game);
    dasquin_RoleLogin(accountText(), game.nickname, std::to_string(game.GetLevel()), SnsLoginLayer::getServerCode());
    client.isNewRegistration = false;
}

void takeGuildStatus(ServerReply& reply, const CNetRetGetUserInfo& user) {
    CGlobalData& game = reply.game;
    // A status that belongs to another account must not change this player's guild.
    if (user.accountId != CWebClient::getInstance()->accountId) return;
    game.m_hGuildID = user.guildId;
    if (user.guildId != 0)
        return QuestDataManager::getInstance()->setProgressValueWithType(QUEST_TYPE::GuildJoined, 1,
                                                                         QuestDataManager::Progress::Set);
    GuildLayer::forgetGuild();
}

void takeUserPoints(ServerReply& reply, const UserPointRecord& points) {
    // A failure outside the start-up is passed over, and the counters keep their last values.
    if (reply.result == 0) return SetUserPoint(reply.game, points);
    // After a login the game would go on as if he had none, and report that back.
    if (CWebClient::getInstance()->isStartingUp) showSessionEnd(reply.result);
}

struct FirstHeroRecord {
    void read(ByteReader& reader) { hero->read(reader); }

    // Created along with the record, because read() fills an existing hero and would otherwise go
    // through a null pointer.
    RefPtr<CHeroData> hero = make<CHeroData>();
};

void takeFirstHero(ServerReply& reply, const FirstHeroRecord& record) { SetHeroData(reply.game, record.hero); }

void SetOption(CSettingInfo& settings, const OptionRecord& options) {
    // switchOrder holds pointers to members in packet order, so index 1 writes noticePush. A new
    // switch needs its entry there at the place where the packet has it.
    for (size_t i = 0; i < options.switches.size(); ++i) settings.*OptionRecord::switchOrder[i] = options.switches[i];
    settings.noticePush ? adbrix_pushOn() : adbrix_pushOff();
    settings.deviceType = deviceType;
    // The server holds a token other than this device's, for instance after a change of device, so
    // the options are sent again. The switches are stored by now.
    if (options.pushToken != getDevicePushID()) CWebClient::getInstance()->UpdateOption();
}

/// The game can be played without its options, so the chain goes on whatever has come.
void takeOptions(ServerReply& reply) {
    // A failed or unreadable reply leaves the settings as they were.
    if (auto options = reply.read<OptionRecord>(); options && reply.result == 0)
        SetOption(*reply.game.settingInfo, *options);
    // Both ways end with the guild's skill list: asked for directly when the guild id is 0, or as
    // the last request of askForGuild().
    if (reply.game.m_hGuildID == 0) return CWebClient::getInstance()->requestGuildStoreSkillList();
    Director::runLater(askForGuild);
}

}  // namespace

ReplyCases startUpCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<takeUser>(Command::GetUserInfo),
        ReplyCase::onSuccess<takeGuildStatus>(Command::GetGuildUserStatus),
        ReplyCase::always<takeUserPoints>(Command::GetUserPointInfo),
        ReplyCase::onSuccess<takeFirstHero>(Command::SelectCivil),
        ReplyCase::always<takeOptions>(Command::GetOptionInfo),
    };
    return cases;
}

void CWebClient::GetStartingData() {
    // The flag and the gauge must both be there before the requests go out, because
    // setRecvLoadingPercent() ignores answers while either is missing.
    isStartingUp = true;
    isLoggedIn = true;
    GameDataManager::getInstance()->applyXMLLocalize();
    Director::runningScene()->addChild(CLoadingGageLayer::create(), gaugeZ, gaugeTag);
    GetServerTime();
    GetUserInfo();
}

void setRecvLoadingPercent(Command answered) {
    using enum Command;
    constexpr std::pair<Command, int> percents[] = {
        {GetUserInfo, 10},
        {GetCastleGate, 20},
        {GetTile, 30},
        {GetArmyCard, 40},
        {GetQuest, 50},
        {GetItemList1, 60},
        {GetItemList2, 60},
        {GetItemList3, 60},
        {GetUserBattleRecord, 70},
        {GetCrestInfoList, 80},
        {GetFriendList, 90},
        {GetMailList, 100},
        {GetLevelupPackageInfo, 100},
        {SelectLevelupRewardAr, 100},
        {GetOptionInfo, 100},
    };
    if (!CWebClient::getInstance()->isStartingUp || !gauge()) return;
    // Sets fixed positions and doesn't add up, so a reply that overtakes another can move the
    // gauge back. Commands that aren't in the table leave it where it is.
    for (auto [command, percent] : percents)
        if (command == answered) gauge()->setGagePercent(percent);
}

void finishStartUp() {
    if (!CWebClient::getInstance()->isStartingUp) return;
    // Lowers the flag tested above, which is what makes a second call do nothing.
    endLoading(game());
    if (!game().checkRemain()) game().showNoticePopup();
}
