/*
 * Supplies what `ArmyFactsLayer` leaves to its kinds of layer: numbers without separators, a level
 * line such as 1/30, and bonuses that count the level but neither title nor equipment.
 */
#include "Classes/office/detail/CGachaArmyInfoLayer.h"

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/tables/ArmyRows.h"
#include "Classes/office/detail/DetailRules.h"

namespace DetailLayer {

RefPtr<CGachaArmyInfoLayer> CGachaArmyInfoLayer::create() { return make<CGachaArmyInfoLayer>(); }

CGachaArmyInfoLayer::CGachaArmyInfoLayer() : ArmyFactsLayer("GachaArmyInfoLayer") { frameTitle("DescriptionText", 15); }

std::string CGachaArmyInfoLayer::numberText(int number) const { return std::to_string(number); }

std::string CGachaArmyInfoLayer::descriptionOf(const CArmyData& army) const {
    // Both ends count, so these are four ids; other cards keep the base description.
    bool isForTranscending = army.armyId >= 410 && army.armyId <= 413;
    return isForTranscending ? "초월재료" : ArmyFactsLayer::descriptionOf(army);
}

void CGachaArmyInfoLayer::updateOwnState(const CArmyData& army) {
    setText("LevelText", formatted("%d/%d", army.level, army.maxLevel));
    // A level 1 card is its own base in `levelBonusOf`, so it has no bonus to show; from level 2
    // the limit drops to 0.
    showBonuses(levelBonusOf(army, false), army.level >= 2 ? 0 : INT_MAX);
}

}  // namespace DetailLayer
