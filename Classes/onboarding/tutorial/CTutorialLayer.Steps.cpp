/*
 * Decides, from step_ and entry_, where a mark stands, whether it covers the rest of the screen,
 * and what a touch on it does. drawTouchMark first settles the target building, then the place,
 * then the kind of mark, and hands all of it to drawForceMoveMark. The touch handler comes from
 * the table in handlerOfEntry. A new step needs a row there, and an entry in the two lists above
 * if it starts at a building or leaves the player free.
 */
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/office/OfficeIds.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Menu.h"

#include <algorithm>

namespace {

/// A step's first entry is a talk, and its second leads away from the map.
constexpr int firstMark = 2;

/// The map brings these to the middle for a step's first mark.
constexpr std::pair<int, int> targetOfStep[] = {
    {515, Building::HeroOffice}, {518, Building::Workshop},  {519, Building::HeroOffice}, {520, Building::HeroOffice},
    {524, Building::ArmyOffice}, {536, Building::GuildHall}, {538, Building::ArmyOffice},
};

/// At the first mark of these the player may go his own way.
constexpr int openSteps[] = {525, 528, 531, 534, 536, 538};

}  // namespace

// The given place holds unless one of the cases below replaces it, or a target building draws the
// mark to itself.
void CTutorialLayer::drawTouchMark(Vec2 place) {
    const bool isFirst = entry_ == firstMark;
    // Comes before the search below, which looks for the army office in this same step.
    if (step_ == 538 && isFirst) raiseArmyOfficeForNobles();
    const auto* target = std::ranges::find(targetOfStep, step_, &std::pair<int, int>::first);
    // Just for the first mark, since the search also moves the map. A step without a building
    // leaves targetBuilding_ as it is.
    if (isFirst && target != std::end(targetOfStep)) targetBuilding_ = findTargetBuildIndex(target->second);
    if (step_ == 615 && entry_ == 5) targetBuilding_ = findTargetBuildIndex(Building::GoldProduction);
    // Takes the last building in the list: index 11 of 12. An empty list gives -1, which means no
    // target.
    if (step_ == 533 && (entry_ == 5 || entry_ == 8)) targetBuilding_ = static_cast<int>(game().buildings.size()) - 1;

    if (step_ == 615 && isFirst) place = getObjectScreenPosition(Building::GoldProduction);
    // The mark goes 70 below the point near the building's top, so a top at 300, 400 puts it at
    // 300, 330.
    if (step_ == 616 && (isFirst || entry_ == 5 || entry_ == 7))
        place = getObjectScreenPosition(Building::GoldStorage) - Vec2{0, 70};

    // Step 525 is open at entry 2 and masked from entry 3 on.
    const Mark mark = isFirst && std::ranges::count(openSteps, step_) > 0 ? Mark::Open : Mark::Masked;
    // Place and kind are copied now, but handlerOfEntry runs when the mark is drawn and reads the
    // step and entry of that moment.
    Callback<void()> draw{this, [this, place, mark] { drawForceMoveMark(place, handlerOfEntry(), mark); }};
    if (step_ == 514 && isFirst)
        callAfter(1, this, draw);  // the buttons of the new age are still coming in
    else
        draw();
}

// Returns an empty handler when the table has nothing for this entry; didTouchRing then just moves
// on to the next one.
CTutorialLayer::Handler CTutorialLayer::handlerOfEntry() const {
    using L = CTutorialLayer;
    struct Marks {
        std::vector<int> steps;
        // The entry that the first handler belongs to.
        int firstEntry;
        /// Entry by entry.
        std::vector<Handler> handlers;
    };
    /// Its one handler tells the entries apart by itself.
    constexpr int anyEntry = 0;
    // These helpers pack an argument into a handler. They capture by value because the static
    // table outlives the call that builds it.
    const auto slot = [](int index) { return [index](L& layer) { layer.didTouchArmySlotChoiceButton(index); }; };
    const auto material = [](int index) {
        return [index](L& layer) { layer.didTouchArmyUpgradeMeterialButton(index); };
    };
    const auto button = [](OfficeButton tag, float delay = usualDelay) {
        return [=](L& layer) { layer.didTouchOfficeButton(tag, delay); };
    };

    // clang-format off
    static const Marks table[] = {
        {{501}, 4, {&L::didTouchGoStoreButton, &L::didTouchGoStoreRootArmyButton, &L::didTouchStoreExitButton}},
        {{502}, 1, {&L::didTouchArmyOfficeButton, &L::didTouchGoSoldierManagerButton, &L::didTouchArmySelectButton,
                    &L::didTouchArmySetSlotButton, slot(1), &L::didTouchBackButton}},
        {{503}, 4, {&L::didTouchHuntingButton}},
        {{504}, 3, {&L::didTouchStageMapButton, &L::didTouchGoHuntingButton}},
        {{506}, 2, {&L::didTouchArmyOfficeButton, &L::didTouchGoSoldierManagerButton, &L::didTouchArmySelectButton,
                    &L::didTouchArmyUpgradeButton, material(0), material(1), material(2),
                    &L::didTouchArmyGoUpgradeButton, &L::didTouchArmyRankUpButton, material(0),
                    &L::didTouchArmyGoRankUpButton, &L::didTouchArmySetSlotButton, slot(0), &L::didTouchBackButton}},
        {{507}, 2, {&L::didTouchArmySelectButton, &L::didTouchArmySetSlotButton, slot(2), &L::didTouchBackButton}},
        {{508, 511, 516, 521, 525, 528, 531}, 2,
                   {&L::didTouchHuntingButton, &L::didTouchStageMapButton, &L::didTouchGoHuntingButton}},
        {{510}, anyEntry, {&L::didTouchArmyOfficeUpgrade}},
        {{513}, anyEntry, {&L::didTouchUpgradeCivilButton}},
        {{514}, anyEntry, {&L::didTouchRootItemButton}},
        {{515}, anyEntry, {&L::didTouchEquipItemButton}},
        {{518}, anyEntry, {&L::didTouchMakResouceItemButton}},
        {{519}, anyEntry, {&L::didTouchHeroUpgradeButton}},
        {{520}, anyEntry, {&L::didTouchHeroOfficeUpgrade}},

        {{524}, anyEntry, {&L::didTouchEnchantArmyOptionButton}},
        {{527, 530}, anyEntry, {&L::didTouchInfoView}},
        {{533}, anyEntry, {&L::didTouchMisteryBuild}},
        {{534}, 2, {&L::didTouchStealButton, &L::didTouchGoStealButton}},
        {{536}, 2, {&L::didTouchGuildBuild, {}, &L::didTouchLeaveArmyManagerButton}},
        {{538}, 2, {&L::didTouchArmyOfficeButton, &L::didTouchArmyManagerButton, &L::didTouchSSSRankArmy,
                    button(OfficeButton::ArmyClassUp), &L::didTouchMaterialArmy,
                    button(OfficeButton::ChooseNobleClass, 2), button(OfficeButton::NobleQuestion),
                    &L::didTouchNoblessOKButton, button(OfficeButton::PlaceArmy), &L::didTouchEquipNoblessSlot,
                    &L::didTouchLeaveArmyManagerButton}},
        {{615}, anyEntry, {&L::didTouchGoldUpgrade}},
        {{616}, anyEntry, {&L::didTouchGoldStorageUpgrade}},
        {{618}, 2, {&L::didTouchGoStealButton}},
    };
    // clang-format on

    for (const auto& [steps, firstEntry, handlers] : table) {
        if (std::ranges::count(steps, step_) == 0) continue;
        // Step 538 starts at 2, so entry 5 gives index 3, the button for ArmyClassUp. A row for
        // any entry uses its single handler at index 0.
        const int index = firstEntry == anyEntry ? 0 : entry_ - firstEntry;
        // The index can be negative, as with entry 2 of step 501, which starts at 4. The signed
        // size keeps the comparison right, and entries outside the row fall through to the empty
        // handler.
        if (index >= 0 && index < std::ssize(handlers)) return handlers[index];
    }
    return {};
}
