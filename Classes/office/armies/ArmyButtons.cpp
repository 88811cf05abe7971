/*
 * Ties the buttons of the army panels to what they do. armyButtons answers a table of ids and
 * functions; most entries pass through plainly, which frees the button and then runs an action
 * that takes no sender. Some confirming actions first look for high-grade cards or ask about worn
 * equipment, and go on only after that. The actions work on the selected army and the chosen
 * materials in armies(), so a selection has to be made before they run.
 */
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/teams/Teams.h"

namespace Office {

namespace {

// Wraps an action without parameters in the signature the table wants. As the action is a template
// argument, nothing is captured and the table can be constexpr.
template <void (*Act)()>
void plainly(Node* sender) {
    // Each of these may stop at a question or a notice, and leave its button on the screen.
    _enableButtons(sender, true);
    // Comes after the sender has been used, because an action that leaves the panel may take the
    // button with it.
    Act();
}

template <bool HasSlot>
void chooseSlot() {
    // Set before the view opens: true when an army moves from its slot, false when it is placed.
    armies().armySlotChoiceMode = HasSlot;
    openViewArmyChoiceSlot();
}

void takeArmyOut() {
    setUnEquipArmySlot(armies().selectedArmy, editedTeam());
    returnToArmyManager();
}

// Works on a copy, so the shared selection still holds the materials alone. Two materials and a
// target give three cards, the target last.
Armies materialsAnd(CArmyData* target) {
    Armies cards = armies().selectedArmies;
    cards.push_back(target);
    return cards;
}

/// A card that only gains its title keeps what it wears.
void chooseNobleClass() {
    CArmyData* target = armies().selectedArmy;
    askAboutEquipment(materialsAnd(target && target->grade < titleGrade ? target : nullptr), [] {
        // The doors start to move first, and the choice is then built beneath them.
        ActionOpenNoble();
        openViewArmyClassChoice();
    });
}

void confirmSale() {
    // The alert takes the place of the sale: this call returns without selling.
    if (checkHighGradeMaterial(Material::ArmySale)) return showHighGradeMaterialAlert("CGlobalData_040", nullptr);
    setArmyCardSell();
}

void confirmLevelUp() {
    if (checkHighGradeMaterial(Material::ArmyLevelUp)) return showHighGradeMaterialAlert("CGlobalData_039", nullptr);
    game().PlayEffect(Effect::Button);
    drawArmyLevelUpEffect();
}

void confirmRankUp() { askAboutEquipment(materialsAnd(armies().selectedArmy), drawArmyCompound); }

void openMultiSale() {
    game().PlayEffect(Effect::MultiSale);
    openViewArmyMultiSell();
}

void closePanel() {
    game().PlayEffect(Effect::Close);
    returnToArmyManager();
}

// Has the table's signature by itself and does not free the button again.
template <OfficeView View>
void openCollection(Node*) {
    game().PlayEffect(Effect::Button);
    office().showView(View, OfficeContent::Manager);
}

}  // namespace

ButtonTable armyButtons() {
    using enum OfficeButton;
    // Static, so that the entries outlive the call.
    static constexpr ButtonAction actions[] = {
        {MoveArmy, plainly<chooseSlot<true>>},
        {PlaceArmy, plainly<chooseSlot<false>>},
        {TakeArmyOut, plainly<takeArmyOut>},
        {ArmySale, plainly<openViewArmySell>},
        {ConfirmArmySale, plainly<confirmSale>},
        {ArmyMultiSale, plainly<openMultiSale>},
        {ConfirmArmyMultiSale, plainly<setArmyCardMultiSell>},
        {ArmyLevelUp, plainly<openViewArmyLevelUp>},
        {ConfirmArmyLevelUp, plainly<confirmLevelUp>},
        {ArmyRankUp, plainly<openViewArmyRankUp>},
        {ConfirmArmyRankUp, plainly<confirmRankUp>},
        {ArmyClassUp, plainly<openViewArmyClassUp>},
        {ChooseNobleClass, plainly<chooseNobleClass>},
        {NobleQuestion, plainly<openNoblePopup>},
        {CloseArmyPanel, plainly<closePanel>},
        {ArmyCollection, openCollection<OfficeView::ArmyCollection>},
        {EquipmentCollection, openCollection<OfficeView::EquipmentCollection>},
    };
    return actions;
}

}  // namespace Office
