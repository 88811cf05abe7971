/*
 * Carries out what the player is led to press in the offices: placing and raising an army,
 * equipping and upgrading the hero, and making resources in the workshop. A handler calls the same
 * office operations that the view offers, then moves the tutorial on with translateTutorialStep
 * for the next mark or translateTutorialState for another step. The short handlers serve one mark
 * and may be shared by several steps, while the three at the end serve a whole step and pick their
 * action by entry_. Missing data skips the action but still moves the tutorial on, so the player
 * doesn't get stuck.
 */
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include "Classes/common/popups/Popup.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/crafting/workshop/ResourceItemProductionNode.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/kelMorInfoLayer.h"

namespace {

using Office::office;

// In this step the shared army handlers take another army and end the step early.
constexpr int rankUpStep = 506;

void click() { game().PlayEffect(Effect::Button); }

/// An item's details, or what the workshop has made.
void closeOfficePopup() {
    // Does nothing if no popup is open at that depth.
    if (auto* popup = office().child<Popup>(OfficeZ::Popup)) popup->close();
}

}  // namespace

// ---- In and out

void CTutorialLayer::openOffice(VillageStatus view) {
    click();
    // The village panel is closed first, then the office view is pushed.
    game().infoLayer->closeAction();
    game().PushStatus(view);
}

void CTutorialLayer::leaveOffice() {
    // Goes through the office's own close button, so leaving takes the same path as a press by the
    // player. An office that is already closed is left alone.
    if (office().isOpen()) office().ButtonCB(office().closeButton);
}

void CTutorialLayer::didTouchArmyOfficeButton() {
    openBuilding(game().armyOffice, VillageStatus::BuildingBar);
    translateTutorialStep();
}

void CTutorialLayer::didTouchGoSoldierManagerButton() {
    openOffice(VillageStatus::ArmyManager);
    translateTutorialStep();
}

void CTutorialLayer::didTouchBackButton() {
    leaveOffice();
    // Ends the whole step instead of going to its next mark: 515 leads to 516, for example.
    translateTutorialState(usualDelay, step_ + 1);
}

// ---- Placing an army

void CTutorialLayer::didTouchArmySelectButton() {
    // Step 506 raises the army in the first attack slot; the other steps take the first one in the
    // office's list.
    Office::openViewArmyInfo(step_ == rankUpStep ? game().attackArmySlots[0].get()
                                                 : office().armies().getArmyToIndex(0));
    translateTutorialStep();
}

void CTutorialLayer::didTouchArmySetSlotButton() {
    click();
    if (office().armies().selectedArmy) Office::openViewArmyChoiceSlot();
    translateTutorialStep();
}

void CTutorialLayer::didTouchArmySlotChoiceButton(int slot) {
    click();
    if (office().armies().selectedArmy) Office::ButtonArmyChoiceSlot(slot);
    // The office stays open here, since the first mark of step 507 already selects an army in it.
    if (step_ == rankUpStep) return translateTutorialState(usualDelay, rankUpStep + 1);
    translateTutorialStep(step_ == 510 ? 0.1f : usualDelay);
}

// ---- Raising an army

void CTutorialLayer::didTouchArmyUpgradeButton() {
    click();
    Office::openViewArmyLevelUp();
    translateTutorialStep();
}

void CTutorialLayer::didTouchArmyUpgradeMeterialButton(int listIndex) {
    click();
    // The index counts in the list as it is shown now. With no army at that place nothing is
    // selected, and the next mark comes all the same.
    if (CArmyData* material = office().armies().getArmyToIndex(listIndex)) Office::setArmySelect(material);
    translateTutorialStep(0.1f);
}

void CTutorialLayer::didTouchArmyGoUpgradeButton() {
    constexpr float secondsOfEffect = 4.2f;
    click();
    Office::drawArmyLevelUpEffect();
    // The next mark waits 4.2 seconds, until the effect has played.
    translateTutorialStep(secondsOfEffect);
}

/// The material is a present.
void CTutorialLayer::didTouchArmyRankUpButton() {
    constexpr int armyId = 5, grade = 0, level = 30;
    click();
    auto material = make<CArmyData>();
    material->initData(armyId, grade, level);
    material->armyKey = CArmyData::placeholderKey;
    // The card has to be in the game before the rank-up view opens, because the next mark picks a
    // material there.
    game().AddArmyCard(material);
    Office::openViewArmyRankUp();
    translateTutorialStep();
}

void CTutorialLayer::didTouchArmyGoRankUpButton() {
    click();
    Office::drawArmyCompound();
    translateTutorialStep();
}

// ---- The hero

void CTutorialLayer::didTouchEquipItemButton() {
    // Counts from 2, as a step's first two entries are not marks. An entry_ of 4 is therefore
    // SelectItem.
    enum { TouchBuilding = 2, OpenManager, SelectItem, Equip, Leave };
    // Looked up anew at each press, and null when the list is empty.
    CEquipItem* item = office().items().getItemToIndex(0);
    switch (entry_) {
        case TouchBuilding:
            click();
            openBuilding(game().heroOffice, VillageStatus::BuildingBar);
            break;
        case OpenManager:
            openOffice(VillageStatus::HeroManager);
            break;
        case SelectItem:
            click();
            if (item) Office::openViewItemInfo(item);
            break;
        case Equip:
            click();
            closeOfficePopup();
            // Set along with the item, so the list's index agrees with the one taken above.
            office().items().itemIndex = 0;
            if (item) Office::setEquipItem(item);
            // The formation and the summon order are reset after the item is put on, not before.
            game().heroFormation->resetFormationInfo();
            game().summonFormation->resetSummonSequence();
            break;
        case Leave:
            // Returns at once, because didTouchBackButton moves the tutorial on by itself and the
            // call at the end would do it a second time.
            return didTouchBackButton();
    }
    translateTutorialStep();
}

void CTutorialLayer::didTouchMakResouceItemButton() {
    enum { TouchBuilding = 2, OpenWorkshop, OpenMachines, Produce, Collect, CloseReward, Leave };
    // May be null, in which case producing and collecting are skipped but their waits remain.
    ResourceItemProductionNode* machine = ResourceItemProductionNode::ofAge(1);
    switch (entry_) {
        case TouchBuilding:
            click();
            openBuilding(game().workshop, VillageStatus::BuildingBar);
            break;
        case OpenWorkshop:
            openOffice(VillageStatus::ResourceItemManager);
            break;
        case OpenMachines:
            click();
            office().showView(OfficeView::ResourceItemProduction);
            break;
        case Produce:
            if (machine) machine->onProductionCurrentTime();
            // Production gets three seconds before the mark for collecting appears, and the reward
            // gets one second below.
            return translateTutorialStep(3);
        case Collect:
            if (machine) machine->onReward();
            return translateTutorialStep(1);
        case CloseReward:
            click();
            closeOfficePopup();
            break;
        case Leave:
            return didTouchBackButton();
    }
    translateTutorialStep();
}

void CTutorialLayer::didTouchHeroUpgradeButton() {
    enum { TouchBuilding = 2, OpenManager, AskToUpgrade, Upgrade, ClosePopup, Leave };
    CHeroData* hero = game().currentHero;
    switch (entry_) {
        case TouchBuilding:
            openBuilding(game().heroOffice, VillageStatus::BuildingBar);
            break;
        case OpenManager:
            openOffice(VillageStatus::HeroManager);
            break;
        case AskToUpgrade:
            click();
            if (!hero) break;
            // The level is written before the view opens, whatever it was until then.
            hero->level = 1;
            Office::openViewHeroUpgrade(hero->heroId);
            break;
        case Upgrade:
            if (hero) Office::setHeroUpgrade(nullptr);
            // Leaves a second between the upgrade and the mark that closes its popup.
            return translateTutorialStep(1);
        case ClosePopup:
            office().press(OfficeButton::ClosePopup);
            break;
        case Leave:
            return didTouchBackButton();
    }
    translateTutorialStep();
}
