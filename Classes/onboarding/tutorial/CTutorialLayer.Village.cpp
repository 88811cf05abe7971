/*
 * Carries out what the player is led to press outside the offices: drawing in the shop, going to a
 * stage and upgrading buildings. The shop and stage handlers push a village status or call the
 * layer it shows, then move the tutorial on. Upgrades share leadThroughUpgrade, which acts for the
 * current entry_ but leaves moving on to its callers. All building panels here open through
 * openBuilding, which selects the building first.
 */
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/CExploreStagePopupLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/kelMorMapLayer.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"

#include <algorithm>

namespace {

/// The marks of an upgrade.
enum UpgradeEntry : int { TouchBuilding = 2, AskToUpgrade, Upgrade, TouchAgain, Finish };

/// The steps that lead to the stages of the first chapter, in their order.
constexpr int stepsToStages[] = {504, 508, 511, 516, 521, 525, 528, 531};

void drawInShop(int kind) {
    // BuyItemRoot takes no argument, so the kind has to be set on the layer before the call.
    game().shopLayer->drawKind = kind;
    game().shopLayer->BuyItemRoot();
}

void goStageScene() {
    // Looked up by name when it runs, as the popup may have closed in the meantime; then nothing
    // happens.
    if (auto* popup = game().gameScene->child<CExploreStagePopupLayer>(CExploreStagePopupLayer::nodeName))
        popup->goAttackStage();
}

}  // namespace

// ---- The shop

void CTutorialLayer::didTouchGoStoreButton() {
    game().PlayEffect(Effect::Button);
    game().PushStatus(VillageStatus::ShopTab3);
    translateTutorialStep();
}

void CTutorialLayer::didTouchGoStoreRootArmyButton() {
    constexpr int oneArmy = 0;
    drawInShop(oneArmy);
    translateTutorialStep(1);
}

void CTutorialLayer::didTouchStoreExitButton() {
    // The view of the drawn army goes first, then the shop below it.
    game().shopLayer->closeArmyInfo();
    game().shopLayer->closeAction();
    translateTutorialState(usualDelay, 502);
}

void CTutorialLayer::didTouchRootItemButton() {
    enum { OpenShop = 2, Draw, CloseItem, CloseShop };
    constexpr int oneItem = 2;
    switch (entry_) {
        case OpenShop:
            game().PlayEffect(Effect::Button);
            game().PushStatus(VillageStatus::ShopTab3);
            // Leaves the shop a second to open before the next mark.
            return translateTutorialStep(1);
        case Draw:
            drawInShop(oneItem);
            break;
        case CloseItem:
            game().shopLayer->closeView();
            break;
        case CloseShop:
            game().shopLayer->closeAction();
            return translateTutorialState(usualDelay, 515);
    }
    translateTutorialStep();
}

// ---- Stages

void CTutorialLayer::didTouchHuntingButton() {
    constexpr int mapSound = 48;
    game().PlayEffect(mapSound);
    game().PushStatus(VillageStatus::StageMap);
    // Step 503 ends with this touch. In the other steps the stage mark follows as the next entry.
    step_ == 503 ? translateTutorialState(usualDelay, 504) : translateTutorialStep();
}

void CTutorialLayer::didTouchStageMapButton() {
    constexpr int chapter = 0;
    // A step's place in the list gives its stage: 504 is stage 1, 511 is stage 3 and 531 is stage
    // 8. A step that isn't listed would come out as 9, so a new step using this mark must be added
    // there.
    const int stage = 1 + static_cast<int>(std::ranges::find(stepsToStages, step_) - stepsToStages);
    game().PlayEffect(Effect::Button);
    auto popup = CExploreStagePopupLayer::create(chapter, stage);
    popup->show(game().gameScene, stagePopupZ, BackCode::None);
    // With the popup's own buttons off, the player goes on by the tutorial's ring.
    _enableButtons(popup, false);
    if (kelMorMapLayer* map = Office::stageMap()) {
        map->hideButtons();
        // The map's buttons come back when the popup closes, however that comes about.
        popup->closeCallback = {map, &kelMorMapLayer::showButtons};
    }
    translateTutorialStep();
}

void CTutorialLayer::didTouchGoHuntingButton() {
    // Starts the change of step first. The attack is scheduled on the game scene, not on this
    // layer, so it doesn't depend on the layer still being there.
    translateTutorialState(0.1f, step_ + 1);
    // The overlay has gone by then.
    game().gameScene->scheduleOnce("goStageScene", 0.2f, [] { goStageScene(); });
}

// ---- Upgrades

void CTutorialLayer::openBuilding(const CObjectManager* building, VillageStatus panel) {
    const auto& all = game().buildings;
    const auto found = std::ranges::find(all, building, &RefPtr<CObjectManager>::get);
    game().selectedObject = found == all.end() ? -1 : static_cast<int>(found - all.begin());
    game().PushStatus(panel);
}

// Entries outside the five do nothing here, and the callers choose where Finish leads.
void CTutorialLayer::leadThroughUpgrade(CObjectManager* building) {
    constexpr int price = 100;
    switch (entry_) {
        case TouchBuilding:
            return openBuilding(building, VillageStatus::BuildingBar);
        case AskToUpgrade:
            game().PlayEffect(Effect::Button);
            game().PushStatus(VillageStatus::BuildingUpgrade);
            // Makes sure the price can be paid: 40 gold becomes 140, while 100 or more stays as it
            // is.
            if (game().GetGold() < price) game().AddGold(price);
            return;
        case Upgrade:
            return game().infoLayer->actUpgrade();
        case TouchAgain:
            // With no time left, finishing costs nothing.
            if (building) {
                building->record.startTime = game().GetGameTime();
                building->record.runTime = 0;
            }
            return openBuilding(building, VillageStatus::BuildingWorkBar);
        case Finish:
            game().PlayEffect(Effect::Button);
            return game().infoLayer->upGradeComplete();
    }
}

void CTutorialLayer::didTouchUpgradeCivilButton() {
    leadThroughUpgrade(game().temple);
    // Finish ends the step and leads to 514 after a second; the earlier entries go to the next
    // mark.
    entry_ == Finish ? translateTutorialState(1, 514) : translateTutorialStep();
}

void CTutorialLayer::didTouchHeroOfficeUpgrade() {
    leadThroughUpgrade(game().heroOffice);
    entry_ == Finish ? translateTutorialState(usualDelay, 521) : translateTutorialStep();
}

/// Its second level opens the fourth slot, which is filled at once.
void CTutorialLayer::didTouchArmyOfficeUpgrade() {
    // Carries on from Finish, which is 6, so TouchFinished is 7 and Leave is 12.
    enum { TouchFinished = Finish + 1, OpenManager, SelectArmy, AskForSlot, ChooseSlot, Leave };
    CObjectManager* office = game().armyOffice;
    // A missing building counts as finished, so the player isn't sent back for it.
    const bool isUnfinished = office && office->objState == ObjectState::Upgrading;
    if (isUnfinished && (entry_ == TouchFinished || entry_ == OpenManager)) {
        if (entry_ == TouchFinished) openBuilding(office, VillageStatus::BuildingWorkBar);
        // Sends the player back to finish the upgrade. At TouchFinished the work bar has just been
        // opened, so Finish can follow directly; at OpenManager the building must be touched again
        // first.
        game().tutorialInfo->stepPhase = entry_ == TouchFinished ? Finish : TouchAgain;
        return translateTutorialStep(0.1f);
    }

    switch (entry_) {
        case TouchFinished:
            // The office handlers move the tutorial on themselves, so these cases return before
            // the call at the end.
            return didTouchArmyOfficeButton();
        case OpenManager:
            return didTouchGoSoldierManagerButton();
        case SelectArmy:
            return didTouchArmySelectButton();
        case AskForSlot:
            return didTouchArmySetSlotButton();
        case ChooseSlot:
            // Slots count from 0, so this is the fourth.
            return didTouchArmySlotChoiceButton(3);
        case Leave:
            leaveOffice();
            return translateTutorialState(usualDelay, 511);
    }
    leadThroughUpgrade(office);
    translateTutorialStep();
}
