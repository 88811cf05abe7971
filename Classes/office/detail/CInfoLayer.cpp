/*
 * Fills the tab with the card's own values, looked up for its grade, level and title, and adds to
 * them the bonuses of title and equipment. Colours mark a transcended level and a cost beyond the
 * player's capacity.
 */
#include "Classes/office/detail/CInfoLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/armies/ArmyRules.h"
#include "Classes/office/detail/DetailRules.h"
#include "Classes/office/kelMorOfficeLayer.h"

using namespace Office;

namespace DetailLayer {

CInfoLayer::CInfoLayer() : ArmyFactsLayer("InfoLayer") { frameTitle(); }

std::string CInfoLayer::numberText(int number) const { return CommaNumber(number); }

void CInfoLayer::updateOwnState(const CArmyData& army) {
    _AMRY_DATA_INFO stats = game().GetArmyInfo(army.armyId, army.grade, army.level, army.titleAwarded);
    scaleToUIText(setText("NameText", stats.armyName), {350, 68}, 4);
    // The text is set at any grade and merely hidden below `titleGrade`.
    setText("SubTitleText", stats.secondName)->setVisible(army.grade >= titleGrade);
    setText("LevelText", formatted("%d", army.level))->setColor(hasTranscended(army) ? Color3{255, 255, 0} : Color3{});
    setText("LevelPageText", formatted("/%d", army.maxLevel));
    // Reads the label back, so CivilText must be filled before this runs.
    part("CivilSprite")->setVisible(!part<TextWidget>("CivilText")->text().empty());
    // A cost equal to the capacity still fits and keeps its colour.
    if (stats.summonCost > armyCostCapacity()) part<TextWidget>("CostText")->label()->setTextColor({220, 27, 0});
    showBonuses(fullBonusOf(army), 1);
}

}  // namespace DetailLayer
