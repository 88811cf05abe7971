/*
 * Decides what follows a result: hunting on by itself, the same stage again, another screen of the
 * village, or a fresh start of the game. A retry passes from retryStage() through the inventory
 * check and startStage() to restartBattle(), which empties the scene and has initBattle() build
 * the next battle on it. The buttons are held in savedEnabledButtons meanwhile, and have to be
 * given back when a retry is turned down before its request.
 */
#include "Classes/battle/results/BattleEnding.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/battle/results/HuntingCountdown.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/SPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Menu.h"

#include <algorithm>

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

namespace {

const Value& stageEntry() {
    const CStageInfo& stage = *game().stageInfo;
    return tables().getStageDestory(stage.chapter, stage.stageNumber);
}

// The alert hangs under questionTag, which is how doBackKey() finds and closes it.
CAlertPopupLayer* showHuntingAlert(Node* parent, EAlertType type, std::string_view messageKey) {
    CAlertPopupLayer* alert =
        CAlertPopupLayer::show(type, localizable(messageKey), parent, kelMorBattleScene::questionTag);
    alert->setTitle(localizable("Auto_mode_001"));
    return alert;
}

void giveButtonsBack() { _EnableButtonsArray(game().savedEnabledButtons); }

}  // namespace

// ---- Automatic hunting

void BattleEnding::changeAutoHuntingCB() {
    if (!scene->pauseForQuestion()) return;
    CAlertPopupLayer* question = showHuntingAlert(scene, EAlertType::Question, "Auto_mode_003");
    question->setOKCallback({this, [this] {
                                 game().setAutoHunting(false);
                                 scene->hud->hideAutoHuntingButton();
                                 scene->continueBattle();
                             }});
    // Cancelling plays on with auto hunting unchanged. The OK branch ends in the same
    // continueBattle(), since pauseForQuestion() has stopped the battle in either case.
    question->setCancelCallback({scene.get(), &kelMorBattleScene::continueBattle});
}

void BattleEnding::huntOn(bool canRetry) {
    // Full gold is checked first: with 500 of at most 500 hunting stops, even if another try could
    // be paid for.
    if (game().GetGold() >= game().getMaxGold()) {
        showHuntingAlert(scene, EAlertType::Notice, "Auto_mode_005");
    } else if (!canRetry) {
        // OK leads to the shop, but a moment later, because doShotCut() clears the scene that
        // holds this very alert.
        showHuntingAlert(scene, EAlertType::Question, "Auto_mode_006")
            ->setOKCallback(
                {this,
                 [this] { Director::runLater(this, [this] { doShotCut(VillageStatus::ShopActionPointsShortcut); }); }});
    } else {
        // Drops what an earlier retry has saved, before retryStage() collects the buttons anew.
        game().savedEnabledButtons.clear();
        countdown_ = HuntingCountdown::addTo(scene, {this, &BattleEnding::retryStage});
    }
}

// ---- Again

int BattleEnding::retryCost() { return CStageInfo::actionPointCost(stageEntry()); }

// Checks for room in the inventory before the stage is started, but only if the stage can give
// armies or equipment.
void BattleEnding::retryStage() {
    enum { equipment = 1, army = 2 };
    if (countdown_) countdown_->removeFromParent();
    _getEnableButtons(scene, game().savedEnabledButtons);
    auto gives = [](int type) {
        return std::ranges::any_of(stageEntry()["Reward"]["Rewards"].items(),
                                   [=](const Value& reward) { return reward["Type"].toInt() == type; });
    };
    // Without such rewards the inventory cannot stand in the way.
    if (!gives(army) && !gives(equipment)) return startStage();

    auto answer = [this](bool goesToInventory) {
        giveButtonsBack();
        if (goesToInventory) scene->closeBattle();
    };
    // If the stage gives both kinds, the room for armies is what is checked.
    game().checkInventoryVolume({this, answer}, {this, &BattleEnding::startStage}, 1,
                                gives(army) ? CGlobalData::Inventory::Armies : CGlobalData::Inventory::Equipment,
                                nullptr, INT_MAX);
}

void BattleEnding::startStage() {
    // Nothing has been asked of the server yet, so the buttons can simply be given back.
    if (!game().currentHero || !Office::canStartStage(Office::StageKind::Destruction)) return giveButtonsBack();
    // Taken before the request and captured by value, so the quest and the guild score count the
    // same cost.
    int cost = retryCost();
    auto didStart = [this, cost](int result) {
        game().savedEnabledButtons.clear();
        if (result != 0) return void(CPopupManager::getInstance()->showRestartPopup(getErrorCodeMsg(result)));
        QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ActionPointsSpent, cost);
        // Has to be set before the battle restarts; didReportStage() reads it when that battle is
        // over.
        game().battleInfo->guildScore = cost;
        restartBattle();
    };
    CWebClient::ask(this, didStart)
        ->requestStageStart({game().stageInfo->chapter, StageType::Normal, game().stageInfo->stageNumber},
                            StagePlay::Battle);
}

void BattleEnding::restartBattle() {
    GuildLayer::CGuildDataManager::getInstance()->unequipGuildArmyFromArmySlot();
    // The statistics hang on the running scene, not on the battle layer, so clearScene() would
    // leave them standing.
    if (auto* statistics = Director::runningScene()->child<SPopupLayer>("SPopupLayer")) statistics->close();
    scene->clearScene();
    game().StopBGM();
    game().removeAllEffectCache();
    GameStatus = G_STATUS_BATTLE;
    // Must come after clearScene(), which would cancel it. The call is tied to the scene and
    // delayed because initBattle() puts a new BattleEnding in the place of this one.
    callAfter(0.1f, scene, {scene.get(), &kelMorBattleScene::initBattle});
    handleActingNotificationEvent(game().settingInfo->actionPointPush);
}

// ---- Away

void BattleEnding::doShotCut(VillageStatus screen) {
    game().PushStatus(VillageStatus::BackToVillage);
    // The wanted screen goes to the front of the queue, ahead of the return to the village.
    game().PushStatus(screen, CGlobalData::InQueue::First);
    scene->closeBattle();
    // closeBattle() sets GameStatus to G_STATUS_BATTLE_END and stops the music, so status and
    // village music have to follow it.
    GameStatus = G_STATUS_VILLAGE;
    if (game().gameScene) game().gameScene->playMusic();
}

// Waits for the server to note step 523 and then rebuilds the game from its root scene, so the
// starting data are asked for after that step was reported.
void BattleEnding::RestartGame() {
    constexpr int stepAfterShowTime = 523;
    constexpr int itsStage = 6;
    CWebClient::ask(this, [this] {
        scene->clearScene();
        // Reads the heroes from battleInfo, so it has to run before initGlobalData() resets the
        // global data.
        scene->releaseBattle();
        game().stopAction();
        if (game().gameScene) game().gameScene->removeImageList();
        game().initGlobalData();
        GameStatus = G_STATUS_RELOAD;
        // Going back to the root first means that the new village scene replaces the last one left
        // on the stack.
        Director::popToRootScene();
        Director::replaceScene(kelMorGameScene::createScene());
        // Relies on createScene() having set gameScene, which is why there is no check here as
        // there is above.
        game().gameScene->drawLoadingTip();
        CWebClient::getInstance()->GetStartingData();
    })->UpdateTutorialStep(stepAfterShowTime, itsStage);
}
