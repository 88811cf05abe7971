#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/Teams.h"

#include <algorithm>

namespace Office {

namespace {

/// For buttons of the detail screen, which has hidden the view.
template <void (*Open)()>
void overView(Node*) {
    office().showLayers();
    Open();
}

template <bool HasSlot>
void chooseSlot(Node*) {
    office().showLayers();
    office().armies().armySlotChoiceMode = HasSlot;
    openViewArmyChoiceSlot();
}

void takeArmyOut(Node*) {
    office().showLayers();
    setUnEquipArmySlot(office().armies().selectedArmy, editedTeam());
    drawArmyList(ArmySelectMode::None, Selection::Keep);
    drawArmySlot();
    office().closeViewPopup();
}

bool isEquipped(const CArmyData* army) {
    return army && std::ranges::any_of(army->wornItems, [](const auto& item) { return static_cast<bool>(item); });
}

/// What the cards wear goes with them, so the player is asked first.
void useUpCards(Node* sender, const CArmyData* target, void (*goOn)()) {
    _enableButtons(sender, true);
    if (!isEquipped(target) && std::ranges::none_of(office().armies().selectedArmies, isEquipped)) return goOn();
    auto alert = Utility::CAlertPopupLayer::create(Utility::EAlertType::Question);
    alert->setMessage(CLocalizable::localizable("ARMY_EQUIP_POPUP_09"));
    alert->setOKCallback({&office(), [goOn] { Director::runLater(&office(), goOn); }});
    office().addChild(alert, OfficeZ::Alert);
}

void chooseNobleClass(Node* sender) {
    constexpr int gradeThatStays = 7;  // it only gains its title
    const CArmyData* target = office().armies().selectedArmy;
    useUpCards(sender, target && target->grade < gradeThatStays ? target : nullptr, [] {
        ActionOpenNoble();
        openViewArmyClassChoice();
    });
}

void askAboutNoble(Node* sender) {
    _enableButtons(sender, true);
    openNoblePopup();
}

void confirmSale(Node* sender) {
    if (checkHighGradeMaterial(Material::ArmySale)) return showHighGradeMaterialAlert("CGlobalData_040", sender);
    overView<setArmyCardSell>(sender);
}

void confirmLevelUp(Node* sender) {
    if (checkHighGradeMaterial(Material::ArmyLevelUp)) {
        _enableButtons(sender, true);
        return showHighGradeMaterialAlert("CGlobalData_039", sender);
    }
    game().PlayEffect(Effect::Button);
    office().showLayers();
    drawArmyLevelUpEffect(sender);
}

void confirmRankUp(Node* sender) { useUpCards(sender, office().armies().selectedArmy, drawArmyCompound); }

void openMultiSale(Node*) {
    game().PlayEffect(Effect::MultiSale);
    drawArmyList(ArmySelectMode::Sale);
    openViewArmyMultiSell();
}

void closePanel(Node*) {
    game().PlayEffect(Effect::Close);
    if (!backKey().deleteSubSeq(BackCode::ArmyClassUp)) backKey().deleteSubSeq(BackCode::ArmyLevelUp);
    office().showLayers();
    drawArmyList(ArmySelectMode::None);
    office().closeViewPopup();
}

template <OfficeView View>
void openCollection(Node*) {
    game().PlayEffect(Effect::Button);
    office().showView(View, OfficeContent::Manager);
}

}  // namespace

ButtonTable armyButtons() {
    using enum OfficeButton;
    static constexpr ButtonAction actions[] = {
        {MoveArmy, chooseSlot<true>},
        {PlaceArmy, chooseSlot<false>},
        {TakeArmyOut, takeArmyOut},
        {ArmySale, [](Node*) { openViewArmySell(); }},
        {ConfirmArmySale, confirmSale},
        {ArmyMultiSale, openMultiSale},
        {ConfirmArmyMultiSale, [](Node*) { setArmyCardMultiSell(); }},
        {ArmyLevelUp, overView<openViewArmyLevelUp>},
        {ConfirmArmyLevelUp, confirmLevelUp},
        {ArmyRankUp, overView<openViewArmyRankUp>},
        {ConfirmArmyRankUp, confirmRankUp},
        {ArmyClassUp, overView<openViewArmyClassUp>},
        {ChooseNobleClass, chooseNobleClass},
        {NobleQuestion, askAboutNoble},
        {CloseArmyPanel, closePanel},
        {ArmyCollection, openCollection<OfficeView::ArmyCollection>},
        {EquipmentCollection, openCollection<OfficeView::EquipmentCollection>},
    };
    return actions;
}

}  // namespace Office
