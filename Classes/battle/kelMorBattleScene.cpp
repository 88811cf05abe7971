/*
 * Opens a battle in stages and takes it down again. initBattle() resets the state, makes the parts
 * and covers the scene; ActOpen() then loads pictures and builds map, HUD and units under that
 * cover, and ActLoading() uncovers them and starts the frames. A retry enters at initBattle()
 * again on the same scene object, so whatever must not survive from the last battle has to be
 * reset there. Closing runs from clearScene() through releaseBattle() to popping the scene, and
 * cleanup() finally withdraws the scene from the global data.
 */
#include "Classes/battle/kelMorBattleScene.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/CTopmostLayer.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/LoadingLayer.h"
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/StageGuides.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/events/Sectors.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/UnitCaches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/results/BattleEnding.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "engine/base/Log.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"

namespace {

constexpr int loadingTag = 200;
// Both initBattleImage() and releaseBattle() walk this list, so a sheet added here is loaded and
// unloaded without further changes.
constexpr std::array battleSheets{"WarUI.plist", "WarUI_Loc.plist", "HeroSkills.plist", "w00_eff_00.plist",
                                  "w00_eff_01.plist"};

// A mode without a case of its own, such as Stage, gets Music::Battle.
Music musicOf(BattleMode mode) {
    switch (mode) {
        case BattleMode::Player:
            return Music::PlunderBattle;
        case BattleMode::GuildWar:
            return Music::SiegeBattle;
        case BattleMode::TimeCrevice:
            return Music::CreviceBattle;
        case BattleMode::TutorialPreview:
            return Music::PreviewBattle1;
        default:
            return Music::Battle;
    }
}

/// The player's points have changed.
void refreshRank(kelMorUILayer* villageHud) {
    if (!villageHud) return;
    if (villageHud->isRankPanelOpen()) villageHud->doActViewRank();
    villageHud->drawFrame();
}

}  // namespace

// ---- Opening

RefPtr<Scene> kelMorBattleScene::createScene() {
    auto scene = Scene::create();
    scene->setName("BattleScene");
    scene->addChild(create(), 0, "kelMorBattleScene");
    Utility::CTopmostLayer::addTo(scene);
    return scene;
}

RefPtr<kelMorBattleScene> kelMorBattleScene::create() { return makeWith<kelMorBattleScene>(&kelMorBattleScene::init); }

kelMorBattleScene::kelMorBattleScene() = default;
kelMorBattleScene::~kelMorBattleScene() = default;

bool kelMorBattleScene::init() {
    CPlatform::getInstance()->removeAllreferenceCount();
    CPlatform::getInstance()->hideIndicate();
    // cleanup() compares this pointer with the scene to learn whether it is still the current
    // battle.
    game().battleScene = this;
    initBattle();
    startStageGuide();
    setKeyListener({this, [this](Key key) {
                        if (key == Key::Back) doBackKey();
                    }});
    game().ga_send_view("BATTLE");
    return true;
}

void kelMorBattleScene::initBattle() {
    logLine("init battle");
    Director::setTimeScale(1);
    // Frames stay off until ActLoading(), because until then there is no complete field to run
    // them on.
    runFrames(false);
    initBattleData();

    auto loading = LoadingLayer::create();
    // Lies above the curtain, 99999 against 9999, so the tip can be read while the field is built
    // beneath both.
    addChild(loading, 99999, loadingTag);
    loading->showLoading(game().loadingTip);
    addChild(ColorLayer::create({0, 0, 0}), 9999, curtainTag);
    // The short wait gives the loading layer time to appear before ActOpen() keeps the program
    // busy with loading.
    callAfter(0.3f, this, &kelMorBattleScene::ActOpen);
    game().PlayBGM(musicOf(battleMode));
}

void kelMorBattleScene::initBattleData() {
    const CBattleInfo& battle = *game().battleInfo;
    units.clear();
    // Resets the BattleState half of the scene, parts included. The scene's own members are not
    // touched by it, which is why readyStep_ is set back separately.
    static_cast<BattleState&>(*this) = {};
    readyStep_ = ReadyStep::SlideIn;
    battleMode = battle.battleMode;
    timeLimit = static_cast<float>(battle.timeLimit);
    // A record without a usable size, such as 0, falls below MidX and gets the usual width.
    mapWidth = battle.mapSize < MidX ? kelMorBattleMapLayer::usualWidth : battle.mapSize;

    // The fold over the comma operator makes the parts from left to right in the order of the
    // list. The calls that follow, from load() to initSkillData(), can count on every part being
    // there.
    auto makeParts = [this]<class... Parts>(RefPtr<Parts>&... parts) { ((parts = make<Parts>(this)), ...); };
    makeParts(placement, waves, deployment, unitButtons, touches, finish, fires, hud, heroes, fever, drops, events,
              sectors, ending, preview);
    deployment->load();
    waves->load();
    // Without a hero of the player's, fever keeps the maximum it was made with.
    if (battle.hero.heroId > 0) fever->maximum = battle.hero.feverPoint;
    heroes->initSkillData(battle.hero, Side::Player);
    heroes->initSkillData(battle.enemyHero, Side::Enemy);
}

void kelMorBattleScene::initBattleImage() {
    for (const char* sheet : battleSheets) addPlistCache(sheet);
    addPlistCache("Merc2UI.plist");
    initLoadHeroCache(game().battleInfo->hero.heroId);
    initLoadHeroCache(game().battleInfo->enemyHero.heroId);
    // Relies on the sound numbers from Deploy to MagicAttack being consecutive; a battle sound
    // numbered outside that range is not preloaded here.
    for (int sound = BattleSound::Deploy; sound <= BattleSound::MagicAttack; ++sound)
        game().PlayEffect(sound, SoundUse::Preload);
}

void kelMorBattleScene::ActOpen() {
    initBattleImage();
    mapLayer = kelMorBattleMapLayer::create();
    mapLayer->setMapWidth(mapWidth);
    addChild(mapLayer, 0);
    hudLayer = Layer::create();
    addChild(hudLayer, 1);
    hud->initUI();
    // Units are placed last, when map layer and HUD exist.
    placement->initBattleUnit();
    // ActLoading() follows after 1.1 seconds: 0.1 of waiting and 1 of fading.
    childByTag(curtainTag)
        ->run(act::sequence({act::wait(0.1f), act::fadeOut(1), act::call(this, &kelMorBattleScene::ActLoading)}));
}

void kelMorBattleScene::ActLoading() {
    battleStatus = BattleStatus::Ready;
    runFrames(true);
    if (auto* loading = child<LoadingLayer>(loadingTag)) loading->fadeLoading();
    // The tag has to be free again, since drawBattleResult() puts its own layer under it.
    removeChildByTag(curtainTag);
    if (battleMode == BattleMode::Stage && game().getAutoHunting()) hud->playByItself();
    ChatManager::checkSession();  // while the battle was loading, nobody asked
}

// ---- Closing

void kelMorBattleScene::releaseUnit() {
    units.clear();
    // Heroes and gates are also held outside the list, so they have to be dropped with it.
    myHero = enemyHero = myGate = enemyGate = nullptr;
    fires->clear();
    game().effectNodes.clear();
    if (hudLayer) hudLayer->removeAllChildren();
    // Before ActOpen() there is no map. Otherwise the layer itself stays, emptied, because
    // releaseBattle() still calls releaseMap() on it.
    if (!mapLayer) return;
    mapLayer->stopMapLayer();
    mapLayer->removeAllChildren();
}

void kelMorBattleScene::clearScene() {
    // Timers and actions go first, so that none of them fires on a field that is half taken down.
    unscheduleAll();
    stopAllActions();
    touches->setTouch(false);
    releaseUnit();
    removeAllChildren();
}

void kelMorBattleScene::releaseBattle() {
    GameStatus = G_STATUS_BATTLE_END;
    // After clearScene() this finds little left to do, but it lets releaseBattle() stand on its
    // own too.
    releaseUnit();
    preview->endShowTime();
    backKey().initVal();

    for (const char* sheet : battleSheets) removePlistCache(sheet);
    // The exchange lowers the flag, so a second call does not unload the sheet again.
    if (std::exchange(gachaImagesLoaded, false)) removePlistCache("gacha_imgs.plist");
    if (mapLayer) mapLayer->releaseMap();
    releaseHeroVoices(game().battleInfo->hero.heroId);
    // With the same hero on both sides, the voices have already been released by the line above.
    if (game().battleInfo->enemyHero.heroId != game().battleInfo->hero.heroId)
        releaseHeroVoices(game().battleInfo->enemyHero.heroId);
    // releaseUnit() leaves the decks alone, so they still tell which voices to release.
    for (Side side : bothSides)
        for (const _WAR_UNIT_INFO& card : decks[side]) releaseArmyVoice(card);
    // By then the nodes that show these have gone.
    Director::runLater(&game(), [] {
        game().removeAllEffectCache();
        game().removeAllSkeletonCache();
        game().removeAllSpriteCache();
    });

    game().StopBGM();
    Audio::lookForDevice();
}

void kelMorBattleScene::closeBattle() {
    GuildLayer::CGuildDataManager::getInstance()->unequipGuildArmyFromArmySlot();
    if (battleMode == BattleMode::Player || battleMode == BattleMode::Player1) refreshRank(game().uiLayer);
    clearScene();
    releaseBattle();
    // The scene stays on the stack until the server has answered, and the back key must not reach
    // the emptied battle meanwhile.
    setKeyListener({});

    if (battleMode == BattleMode::TutorialPreview) {
        Director::popScene();
    } else {
        // Fetches the post list first and pops the scene in the answer. Auto hunting ends there
        // too, so a battle closed this way is not followed by another.
        CWebClient::ask(this, [] {
            Director::popScene();
            game().setAutoHunting(false);
        })->GetPostList();
    }
    game().ga_send_view("FARM");
}

void kelMorBattleScene::cleanup() {
    Layer::cleanup();
    // If another battle scene has registered itself in the meantime, its pointer and its time
    // scale must stay as they are.
    if (game().battleScene != this) return;
    game().battleScene = nullptr;
    Director::setTimeScale(1);
}
