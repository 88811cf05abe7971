/*
 * Carries out the touches that the lessons ask for: it opens buildings, presses buttons, buys and
 * places, then moves on to the next entry or to another step. Where a lesson takes several
 * touches, one method serves them all and switches on entry_. If the game isn't in the state that
 * a lesson needs, most of these paths end it through leaveItToThePlayer. Where the outcome of a
 * press comes later, the layer marks itself as leaving and asks again until it is known.
 */
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/detail/AttributePopups.h"
#include "Classes/office/detail/CArmyDetailLayer.h"
#include "Classes/office/detail/CAttributeLayer.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/plunder/AttackReadyView.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

using Office::office;

// The one that comes first in the village's list, or null. The list keeps the building; the
// pointer is just for use within a touch.
CObjectManager* firstBuilding(int objectId) {
    const auto found = std::ranges::find(game().buildings, objectId, &CObjectManager::objectId);
    return found == game().buildings.end() ? nullptr : found->get();
}

// Null when the player has fewer cards, so callers have to check or pass it on knowingly.
CArmyData* ownedCard(size_t index) { return index < game().armyList.size() ? game().armyList[index] : nullptr; }

/// If all are busy, one of them finishes at once.
void findVillager() {
    // The search starts at the temple, or at the origin without one. A negative result means that
    // nobody was free; then a building that keeps a villager busy is looked for, and without one
    // nothing happens.
    game().selectedUnit = game().GetFindWorker(game().temple ? game().temple->position() : Vec2{});
    if (CObjectManager* busy = game().selectedUnit < 0 ? game().GetFindObjectWorker() : nullptr)
        busy->isRising() ? busy->EndBuild(Completion::TimeUp) : busy->EndEventNow();
}

void lookAtWonder() {
    if (game().temple) game().worldLayer->MoveFouces(game().temple->mapCell, kelMorWorldLayer::Zoom::Keep, 1);
}

// The place is a point on the screen, so what lies there depends on the view that lookAtWonder has
// moved beforehand.
void dropBeforeWonder() { game().worldLayer->placement().SetMoveBuildingEnd({MidX, Height / 3.5f}); }

/// False when nothing is in hand, or its place is taken.
bool placeBuilding() {
    BuildingPlacement& hand = game().worldLayer->placement();
    if (!hand.isPlacing()) return false;
    hand.Building_OK();
    // Success is read from the state afterwards: the placing is over and there is a building.
    return !hand.isPlacing() && hand.building();
}

}  // namespace

// Ends the whole tutorial, not just this entry. Callers return right after it and must not move on
// to another entry.
void CTutorialLayer::leaveItToThePlayer() {
    isLeaving_ = true;
    CTutorialManager::getInstance()->endTutorial();
    closeLayer();
}

// ---- Gold

void CTutorialLayer::didTouchGoldUpgrade() { leadThroughGoldUpgrade(Building::GoldProduction); }
void CTutorialLayer::didTouchGoldStorageUpgrade() { leadThroughGoldUpgrade(Building::GoldStorage); }

/// Unlike the upgrades of the starter village these are real: they need a villager and their price.
void CTutorialLayer::leadThroughGoldUpgrade(int objectId) {
    // The touches follow the entries 2 to 7.
    enum { TouchBuilding = 2, AskToUpgrade, Upgrade, TouchAgain, Finish, TouchFinished };
    // The storage is finished through leadThroughUpgrade, the mine by way of its work bar.
    const bool isFinishedForNothing = objectId == Building::GoldStorage;
    CObjectManager* building = firstBuilding(objectId);
    if (!building) return leaveItToThePlayer();
    switch (entry_) {
        case TouchBuilding:
        case TouchFinished:
            openBuilding(building, VillageStatus::BuildingBar);
            break;
        case AskToUpgrade:
            game().PushStatus(VillageStatus::BuildingUpgrade);
            break;
        case Upgrade:
            game().infoLayer->actUpgrade();
            // The upgrade may not have begun when actUpgrade returns, so awaitUpgrade decides
            // whether the lesson goes on.
            return awaitUpgrade();
        case TouchAgain:
            // A building that is already finished sets stepPhase to 7, past Finish at 6.
            if (!building->isRising())
                game().tutorialInfo->stepPhase = Finish + 1;  // the player has taken longer than the masons
            else if (isFinishedForNothing)
                leadThroughUpgrade(building);
            else
                openBuilding(building, VillageStatus::BuildingWorkBar);
            break;
        case Finish:
            game().infoLayer->upGradeComplete();
            return translateTutorialStep(isFinishedForNothing ? 2 : usualDelay);
    }
    translateTutorialStep();
}

/// What the mine holds is collected first, and the player may be asked about the gold that his treasury has no room
/// for.
void CTutorialLayer::awaitUpgrade() {
    const CObjectManager* building = game().GetSelectedObject(game().selectedObject);
    if (building && building->isRising()) return translateTutorialStep();
    const bool isCollecting = building && building->objState == ObjectState::Collecting;
    // Nothing is being collected and no question is open, yet the building isn't rising: the
    // upgrade didn't come about, for instance because the player said no. Without a selected
    // building it ends here too, unless a question is open.
    if (!isCollecting && backKey().checkSubSeq() != BackCode::Confirmation) return leaveItToThePlayer();
    isLeaving_ = true;
    // Asks again in the next frame, for as long as the collecting or the question lasts.
    callAfter(0, this, &CTutorialLayer::awaitUpgrade);
}

// ---- The village

void CTutorialLayer::didTouchInfoView() { translateTutorialState(usualDelay, step_ + 1); }

void CTutorialLayer::didTouchGuildBuild() {
    game().PushStatus(VillageStatus::Guild);
    translateTutorialStep();
}

void CTutorialLayer::didTouchMisteryBuild() {
    // Entry 7 has no case of its own and simply moves on, which is why TouchAgain is set to 8.
    enum { OpenShop = 2, Buy, Place, TouchBuilding, StartRitual, TouchAgain = 8, Finish };
    // Taken to be the wonder, because it was placed last; TouchBuilding checks that with
    // isMystery.
    const CObjectManager* newest = game().buildings.empty() ? nullptr : game().buildings.back();
    switch (entry_) {
        case OpenShop:
            game().shopLayer->SetTabIndex(CShopLayer::MysteryTab, 0);
            game().PushStatus(VillageStatus::Shop);
            // Done before Buy and Place, while the shop is being opened.
            findVillager();
            break;
        case Buy:
            // Box 0 is selected and offered for sale. If selectedBox is still 0 afterwards, the
            // sale has failed.
            game().shopLayer->selectedBox = 0;
            game().shopLayer->SetSelectItem();
            if (game().shopLayer->selectedBox == 0) return leaveItToThePlayer();  // it wasn't sold
            // The view moves after 0.5 seconds, the building is set down after 2, and the next
            // entry comes after 2.5. Place relies on this order.
            callAfter(0.5f, this, lookAtWonder);
            callAfter(2, this, dropBeforeWonder);
            return translateTutorialStep(2.5f);
        case Place:
            return placeBuilding() ? translateTutorialStep(5) : leaveItToThePlayer();
        case TouchBuilding:
            if (!newest || !newest->isMystery) return leaveItToThePlayer();
            // Until the building is idle the touch has no effect. The entry stays, so it can be
            // touched again.
            if (newest->objState != ObjectState::Idle) return;
            openBuilding(newest, VillageStatus::Ritual);
            break;
        case StartRitual:
            game().infoLayer->EventButton();
            return translateTutorialStep(1);
        case TouchAgain:
            openBuilding(newest, VillageStatus::BuildingBar);
            break;
        case Finish:
            game().infoLayer->upGradeCompleteMYS();
            // The lesson is complete, so this leads to the next step, not to another entry.
            return translateTutorialState(usualDelay, step_ + 1);
    }
    translateTutorialStep();
}

// ---- Plunder

void CTutorialLayer::didTouchStealButton() {
    game().PushStatus(VillageStatus::FindOpponent);
    translateTutorialStep(1);
}

void CTutorialLayer::didTouchGoStealButton() {
    if (!office().screen<AttackReadyView>()) return leaveItToThePlayer();
    isLeaving_ = true;
    office().press(OfficeButton::Attack);
    // What the press leads to shows only later, so awaitBattle asks in every frame.
    schedule("awaitBattle", 0, {this, &CTutorialLayer::awaitBattle});
}

/// The view hands over to the battle, or stops at a question or a notice.
void CTutorialLayer::awaitBattle() {
    constexpr int firstAttackStep = 619;
    const auto* view = office().screen<AttackReadyView>();
    if (view && view->isStartingBattle()) return;
    unschedule("awaitBattle");
    // If the view has gone, the battle has taken over, and step 619 follows without delay. If it
    // is still there but no longer starting, something has stopped it, and the lesson ends.
    view ? leaveItToThePlayer() : translateTutorialState(0, firstAttackStep);
}

// ---- Attributes

void CTutorialLayer::didTouchEnchantArmyOptionButton() {
    using namespace DetailLayer;
    enum { TouchBuilding = 2, OpenManager, SelectArmy, OpenTab, SelectSlot, Roll, Leave };
    // Looked up anew at each touch. Both are null while the detail screen isn't open; the cases
    // that use them then do nothing, but the lesson still moves on.
    CArmyDetailLayer* detail = Office::armyDetail();
    CAttributeLayer* attributes = detail ? detail->getAttributeLayer() : nullptr;
    switch (entry_) {
        case TouchBuilding:
            // Without a card there is nothing to show: a notice appears, and the entry stays.
            if (!ownedCard(0)) return notice("CTutorialLayer_000");
            // SelectArmy opens the card in slot 0, so an empty slot is filled with the first card.
            if (!game().attackArmySlots[0]) Office::setEquipArmySlot(ownedCard(0), 0);
            return didTouchArmyOfficeButton();
        case OpenManager:
            return didTouchGoSoldierManagerButton();
        case SelectArmy:
            Office::openViewArmyInfo(game().attackArmySlots[0]);
            break;
        case OpenTab:
            if (detail) detail->didTouchTap(DetailTab::Attribute);
            break;
        case SelectSlot:
            if (attributes) attributes->didTouchAttributeButton(0);
            break;
        case Roll:
            game().PlayEffect(Effect::Button);
            if (!attributes) break;
            // A question left open is cancelled before the roll.
            if (auto* question = detail->child<CAttributeUseLayer>("AttributeUseLayer"))
                question->didTouchCancelButton();
            attributes->didRandomAttribute(1);
            return translateTutorialStep(2.5f);
        case Leave:
            return didTouchBackButton();
    }
    translateTutorialStep();
}

// ---- Nobles

void CTutorialLayer::raiseArmyOfficeForNobles() {
    // Below level 3 the upgrade is begun with -1 as its price and completed in the same call. The
    // server is told last, when the building has been completed.
    constexpr int neededLevel = 3, unpaid = -1;
    CObjectManager* building = game().armyOffice;
    if (!building || building->getOBJ_Level() >= neededLevel) return;
    building->doUpgrade(unpaid);
    building->CompleteBuild(Completion::TimeUp);
    CWebClient::getInstance()->UpdateObject(building);
}

void CTutorialLayer::didTouchArmyManagerButton() {
    game().infoLayer->closeAction();
    game().PushStatus(VillageStatus::ArmyManager);
    translateTutorialStep();
}

void CTutorialLayer::didTouchSSSRankArmy() {
    Office::openViewArmyInfo(ownedCard(0));
    translateTutorialStep();
}

void CTutorialLayer::didTouchMaterialArmy() {
    // The first card is the one opened by didTouchSSSRankArmy, the second serves as material. With
    // fewer than two cards nothing is selected, and the lesson moves on all the same.
    if (CArmyData* material = ownedCard(1)) Office::setArmySelect(material);
    translateTutorialStep();
}

void CTutorialLayer::didTouchOfficeButton(OfficeButton button, float delay) {
    office().press(button);
    translateTutorialStep(delay);
}

void CTutorialLayer::didTouchNoblessOKButton() {
    Office::NoblePopupOK();
    translateTutorialStep();
}

void CTutorialLayer::didTouchEquipNoblessSlot() {
    // Slots count from 0, so the sixth is 5.
    constexpr int sixthSlot = 5;
    // Without a selected army no slot is chosen, but the next entry still follows.
    if (office().armies().selectedArmy) Office::ButtonArmyChoiceSlot(sixthSlot);
    translateTutorialStep();
}

void CTutorialLayer::didTouchLeaveArmyManagerButton() {
    leaveOffice();
    translateTutorialStep();
}
