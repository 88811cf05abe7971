/*
 * Creates the player's state and resets it area by area when an account starts anew.
 * `initFirstData` prepares the process; `loadImageList` then loads sheets and tables and hands
 * over to `initGlobalData`, which runs the five forget methods before it fills in starting values.
 * That order matters, because some starting values are written into records that the forget
 * methods replace. Lists own records and may share them, while weak pointers only look, so an old
 * record goes only when its last owner lets go.
 */
#include "Classes/data/state/CGlobalData.h"

#include "Classes/app/GameStatus.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/SpriteSheets.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <cstdlib>

CGlobalData* CGlobalData::getInstance() { return Singleton<CGlobalData>::get(); }

// The const pointers among these are never swapped: a reset changes the record behind them, and
// other holders see the change. `activeObject` and the four formations are not const and get new
// objects later.
CGlobalData::CGlobalData()
    : userPoint(new CUserPointData()),
      settingInfo(new CSettingInfo()),
      shield(new CShieldData()),
      newsInfo(new CNewsInfo()),
      friendInfo(new FriendInfo()),
      activeObject(new CActiveObject()),
      productReward(new CProductReward()),
      gateData(new CGateData()),
      heroFormation(new CHeroFormationInfo()),
      summonFormation(new CArmyFormationInfo()),
      savedHeroFormation(new CHeroFormationInfo()),
      savedSummonFormation(new CArmyFormationInfo()),
      stageInfo(new CStageInfo()),
      matchData(new CMatchData()),
      battleInfo(new CBattleInfo()),
      stageRewardInfo(new CStageRewardInfo()),
      battleRecord(new CBattleRecordInfo()),
      secretShop(new CSecretShopInfo()),
      currentStatus(VillageStatus::Nothing),
      tutorialInfo(new CTutorialInfo()) {}

// Defined here because the header only forward-declares many of the record types that the members
// release.
CGlobalData::~CGlobalData() = default;

/// The phone's store puts what the app itself has no room for here.
static std::string expansionFile() {
    // `getenv` gives null when the variable is unset, and the path then starts at /Android. With
    // storage /sdcard and package a.b it is /sdcard/Android/obb/a.b/main.2.a.b.obb.
    const char* storage = std::getenv("EXTERNAL_STORAGE");
    std::string package = Deployment::text("packageName");
    return formatted("%s/Android/obb/%s/main.2.%s.obb", storage ? storage : "", package, package);
}

void CGlobalData::initFirstData() {
    Random::seed(Clock::seconds() + 3);
    GameStatus = G_STATUS_BOOT;
    // `initGlobalData` replaces this 3 by 2; after a load with `SheetsOnly` it stays.
    civil = 3;
    age = 1;
    Files::addSearchArchive(expansionFile());

    // The flag is kept in the settings, so what follows is skipped once it is set. Steps that each
    // start needs belong above this line.
    if (Settings::getBool("tutorial_stageguide")) return;
    Settings::set("tutorial_stageguide", true);
    constexpr int firstForOldAccounts = 620;
    CTutorialInfo::setAllDue(true, firstForOldAccounts);
}

void CGlobalData::loadImageList(Load what) {
    SpriteSheets::loadMain();
    if (what == Load::SheetsOnly) return;
    // The tables come first, since `initGlobalData` takes its resource item ids from them.
    GameDataManager::getInstance()->loadTables();
    initGlobalData();
}

void CGlobalData::loadBaseImageList() { SpriteSheets::loadVillage(); }

void CGlobalData::initGlobalData() {
    forgetProgram();
    forgetPlayer();
    forgetVillage();
    forgetCards();
    forgetBattles();

    postList.clear();
    // This pointer owns its record too, so clearing `postList` alone would keep the record alive.
    claimingPost = nullptr;
    missions.clear();
    dailyPackages[0].daysReceived = 0;
    m_hGuildID = 0;
    stageInfo->init();
    productReward->init();
    secretShop->init();

    makeItems.clear();
    // Slots count from 1 and positions from 0, so slot 4 is `makeItems[3]`.
    for (int slot = 1; slot <= 4; ++slot) {
        makeItems.push_back(make<CMakeItemData>());
        makeItems.back()->init(slot);
    }
    resourceItems.clear();
    receivedResourceItems.clear();
    std::vector<int> ids = tables().getResourceItemIdsWithItemType(1, 2);
    // Items are added by ascending id whatever order the tables return: 7, 3, 5 goes in as 3, 5,
    // 7.
    std::ranges::sort(ids);
    for (int id : ids) {
        auto item = make<CResourceItem>();
        item->init(id);
        resourceItems.push_back(item);
    }

    // The old quest state goes with the old instance. The second call is made for its effect, as
    // its result is unused.
    QuestDataManager::destroyInstance();
    QuestDataManager::getInstance();

    civil = 2;
    age = 1;
    level_ = 1;
    // Takes a level, not an amount of experience. `SetLevel` changes `level_` alone, so what
    // depends on the level is set beside it here.
    SetNextExp(1);
    activeObject = GetActiveData(1);
    medals_ = {};
    // Bases only: bought slots come on top and are not reset here. With `extraArmySlots_` at 20,
    // `GetMaxArmySlot` gives 120.
    inventorySlotBase_ = 100;
    inventoryArmyBase_ = 100;

    clockOffset_ = 0;
    // Has to follow `forgetPlayer`, which overwrites `userPoint` and `battleRecord` and would wipe
    // these times.
    userPoint->goldProductionTime = stringToGAME_TIME(Settings::getText("PRODUCT_GOLD_TIME", "2017-01-01 01:01:01"));
    // The present moment, so neither the next search nor the season's end lies ahead until another
    // value is set.
    userPoint->nextSearchTime = GetIsTime();
    battleRecord->seasonEndTime = GetIsTime();
}

void CGlobalData::forgetProgram() {
    keepAliveTime = 0;
    networkErrorFlag = false;
    noticeDeferred = true;
    shopNoticePending = false;
    statusQueue_.clear();
    currentStatus = VillageStatus::Nothing;
    returnPending = false;
    effectNodes.clear();
    savedEnabledButtons.clear();
    pendingGoldGain = 0;

    // Detached before the pointers are cleared, because afterwards nothing here could reach the
    // nodes. `gameScene` is only forgotten, not detached.
    removeParentToNode(worldLayer);
    removeParentToNode(uiLayer);
    removeParentToNode(battleScene);
    gameScene = nullptr;
    worldLayer = nullptr;
    uiLayer = nullptr;
    battleScene = nullptr;
}

/// The next one may be another, and a new player's lists are not loaded. What comes with the login itself stays.
void CGlobalData::forgetPlayer() {
    *userPoint = CUserPointData();
    *battleRecord = CBattleRecordInfo();
    *newsInfo = CNewsInfo();
    *settingInfo = CSettingInfo();
    // Only these three lists are emptied; the rest of `friendInfo` stays, unlike the four records
    // replaced above.
    for (auto* friends : {&friendInfo->friends, &friendInfo->recommended, &friendInfo->found}) friends->clear();
    mileage = 0;
    rouletteMileage = 0;
    timeCrevicePlayCount = 0;
    timeCreviceScore = 0;
    timeCreviceRewardReceived = false;
    newPost_ = false;
    newChat_ = false;

    armyCollectionBits.clear();
    equipCollectionBits.clear();
    collectionRewardBits.clear();
    levelUpPackageClaims = {};
    levelUpRewardClaims.clear();
    boughtCashItems.clear();
}

void CGlobalData::forgetVillage() {
    buildings.clear();
    decorations.clear();
    removedBuildingKeys.clear();
    // These lists own their entries as well, so buildings left in them would outlive
    // `buildings.clear()`.
    productionBuildings.clear();
    storageBuildings.clear();
    eventBuildings.clear();
    for (auto* building : {&temple, &heroOffice, &workerHouse, &explorersCamp, &armyOffice, &workshop, &guildHall})
        *building = nullptr;
    // A position, not a key: left alone, it would select whatever building later lands there.
    selectedObject = -1;
    villagers.clear();
    selectedUnit = -1;
    exploreData.clear();
    eventBoxGiven_ = false;  // the villager who had it is gone

    wallLevel_ = 1;
    // Emptied first, so that a second reset leaves three skills and not six.
    gateData->gateSkills.clear();
    for (int id = 1; id <= 3; ++id) {
        auto skill = make<CGateSkill>();
        skill->skillId = id;
        skill->skillLevel = 1;
        gateData->gateSkills.push_back(skill);
    }
}

void CGlobalData::forgetCards() {
    heroList.clear();
    currentHero = nullptr;
    armyList.clear();
    armiesRefused = false;
    equipItems.clear();
    gradeUpResults.clear();
    pendingArmyCompound = 0;  // its result is gone
    // Makes `isCollectionRewardReady` look through the collection again instead of giving the
    // former answer.
    collectionRewardChecked = false;
    lastNobleArmy = nullptr;

    for (Team* team : {&attackArmySlots, &defenseArmySlots, &savedAttackArmySlots, &savedDefenseArmySlots}) *team = {};
    for (OpenSlots* slots : {&defenseSlotOpen, &savedAttackSlotOpen, &savedDefenseSlotOpen}) *slots = {};
    // Three values are given and the language fills the other seven with false: places 1 to 3 are
    // open, 4 to 10 closed.
    attackSlotOpen = {true, true, true};
    // Each pointer gets an object of its own, so changing a formation leaves its saved copy alone.
    for (auto* formation : {&heroFormation, &savedHeroFormation}) *formation = make<CHeroFormationInfo>();
    for (auto* formation : {&summonFormation, &savedSummonFormation}) *formation = make<CArmyFormationInfo>();
    defenceRefused = false;
    hiredMercenaries.clear();
    savedHiredMercenaries.clear();
}

void CGlobalData::forgetBattles() {
    battleLogs.clear();
    revengeRequests.clear();
    matchData->init();
    // Only the revenge fields are reset, along with the logs and requests cleared above; the rest
    // of `battleInfo` is left as it was.
    battleInfo->isRevenge = false;
    battleInfo->revengeLog = nullptr;
    battleInfo->revengeRequest = nullptr;
}
