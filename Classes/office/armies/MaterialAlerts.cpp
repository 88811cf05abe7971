/*
 * Questions put to the player before cards or items are used up or sold, and the steps that follow
 * the answers. checkHighGradeMaterial() tells whether something valuable is among the chosen cards
 * or items, and showHighGradeMaterialAlert() asks about it, taking title and next step from one
 * table by the message key. Answers pass through afterClosing(), so they act a frame later; where
 * the askAbout functions find nothing to ask, they go on at once.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/equipment/ItemRules.h"

#include <algorithm>

namespace Office {

namespace {

/// A hero's weapon costs much, though it begins with a low grade.
bool isHighGradeItem(const CEquipItem* item) {
    return item && (item->grade > 3 || item->level > 0 || isHeroWeapon(*item));
}

// A sum of 0 sells at once. Any other goes through checkSaleStorage(), whose callback presses the
// confirming button.
void sellArmies(int gold) {
    gold != 0 ? checkSaleStorage(gold, OfficeButton::ConfirmArmyMultiSale) : setArmyCardSell();
}
void sellItems(int gold) { gold != 0 ? office().press(OfficeButton::SellItemsAnyway) : setItemSell(); }

struct Warning {
    std::string_view message;
    std::string_view title;
    void (*goOn)(int gold);
};
// Found by message key, so a key may stand here only once. Entries that need no gold ignore the
// argument.
constexpr Warning warnings[] = {
    {"CGlobalData_039", "kelMorPopViewLayer_180", [](int) { drawArmyLevelUpEffect(); }},
    {"CGlobalData_040", "kelMorPopViewLayer_182", sellArmies},
    {"CGlobalData_041", "kelMorOfficeLayer_152", [](int) { setArmyMultiBack(); }},
    {"CGlobalData_042", "kelMorPopViewLayer_192", [](int) { setItemUpgrade(); }},
    {"CGlobalData_043", "kelMorOfficeLayer_059", sellItems},
    {"CGlobalData_044", "kelMorOfficeLayer_154", [](int) { setItemMultiDisassemble(); }},
};

/// An answer goes on in the next frame, when the question and its back-key code have gone.
template <class Step>
auto afterClosing(Step step) {
    return unowned([step] {
        // The step is dropped if no screen is open when the answer comes.
        if (OfficeScreen* view = office().screen()) Director::runLater(view, step);
    });
}

}  // namespace

bool checkHighGradeMaterial(Material kind) {
    const ItemListState& items = office().items();
    const CArmyData* target = armies().selectedArmy;
    switch (kind) {
        case Material::ArmyLevelUp:
            // A transcendence that is due raises no warning. Other level-ups are judged by the
            // selected cards, just as a multiple sale is.
            if (target && Transcendence::isDue(*target)) return false;
            [[fallthrough]];
        case Material::ArmyMultiSale:
            return std::ranges::any_of(armies().selectedArmies, isHighGrade);
        case Material::ItemMultiSale:
            return std::ranges::any_of(items.selectedItems, isHighGradeItem);
        case Material::ItemLevelUp:
            return isHighGradeItem(items.materialItem);
        case Material::ArmySale:
            return isHighGrade(target);
        case Material::ItemSale:
            return isHighGradeItem(items.selectedItem);
    }
    return false;
}

void showHighGradeMaterialAlert(std::string_view messageKey, Node* sender, int gold) {
    _enableButtons(sender, true);
    Utility::CAlertPopupLayer* alert = askOnOffice(messageKey, [] {});
    backKey().pushPopup(alert, BackCode::MaterialWarning);
    const Warning* warning = std::ranges::find(warnings, messageKey, &Warning::message);
    // A key that is not in the table leaves the alert with the empty step given to it above, and
    // without a title from here.
    if (warning == std::end(warnings)) return;
    alert->setTitle(localizable(warning->title));
    // Replaces the empty step. The captured pointer outlives this call because the table is
    // static.
    alert->setOKCallback(afterClosing([warning, gold] { warning->goOn(gold); }));
}

void askAboutHeroWeapon(std::initializer_list<const CEquipItem*> usedUp, Callback<void()> goOn) {
    // Null entries are allowed and skipped. Here goOn runs inside this call, so callers must not
    // count on a delay.
    if (std::ranges::none_of(usedUp, [](const CEquipItem* item) { return item && isHeroWeapon(*item); })) return goOn();
    askOnOffice("CGlobalData_045", afterClosing(goOn));
}

void askAboutEquipment(const Armies& cards, void (*goOn)(), void (*cancelled)()) {
    if (std::ranges::none_of(cards, isEquipped)) return goOn();
    Utility::CAlertPopupLayer* alert = askOnOffice("ARMY_EQUIP_POPUP_09", afterClosing(goOn));
    // The handler may be null; the alert then keeps its own way of cancelling.
    if (cancelled) alert->setCancelCallback(afterClosing(cancelled));
}

void checkSaleStorage(int gold, OfficeButton confirm) {
    game().checkAddOverResource(RESOURCE_TYPE::Gold, gold, afterClosing([confirm] { office().press(confirm); }),
                                &office());
}

}  // namespace Office
