/*
 * Fills the skill and story tabs from the army's figures at its present grade and level.
 * Constructors place the titles once; resetState may be called again for another card and replaces
 * what was shown. The skill tab rebuilds its scrolling rows from the top down and greys those that
 * are still locked.
 */
#include "Classes/office/detail/NobleTabs.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/armies/ArmyRules.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>

using namespace Office;

namespace DetailLayer {

namespace {

constexpr size_t mostSkills = 4;
constexpr float lastRowHeight = 145;
constexpr TextStyle lockStyle{.size = 28, .color = {255, 60, 50}, .outline = {0, 0, 0, 200}, .kerning = 4};

/// The key of what the card has yet to do for a skill; none when it is open.
std::string_view lockOf(const CArmyData& army, size_t index, const ArmySkillRow& skill) {
    // A skill whose passive is 0 is open at once, wherever it stands in the list.
    if (skill.passive == 0) return {};
    // The third skill needs both the title grade and the highest level; the fourth needs the title
    // itself.
    if (index == 2 && (army.grade < titleGrade || army.level < army.maxLevel)) return "SOLDIER_INFO_765";
    if (index == 3 && !army.titleAwarded) return "SOLDIER_INFO_766";
    return {};
}

void drawSkill(Node* list, float y, const ArmySkillRow& skill, std::string_view lockKey) {
    RefPtr<Node> row = Layouts::load("SkillNode");
    if (!row) return;
    row->setPosition(0, y);
    list->addChild(row, 1);
    showText(row, "NameText", skill.name);
    auto* description = showText(row, "DescriptionText", skill.contents);
    Layouts::part<Sprite>(row, "IconSprite")
        ->setFrame(GetPicture(detailPicture(formatted("SoldierSkill_%02d.png", skill.id))));
    if (lockKey.empty()) return;

    SetAllChildrenColor({100, 100, 100}, row);
    // The row and the lock text are both children of the list, so the row's own position is added
    // to that of its description.
    Vec2 place = row->position() + description->position();
    _putStr(list, place.x, place.y, localizable(lockKey), lockStyle, OfficeZ::Panel);
}

}  // namespace

CSkillLayer::CSkillLayer() : LayoutLayer("SkillLayer") { frameTitle(); }

void CSkillLayer::resetState(const CArmyData* army) {
    _AMRY_DATA_INFO stats = game().GetArmyInfo(army->armyId, army->grade, army->level);
    // For a card of another class the tab keeps its previous content.
    if (armyClassOfUnit(stats.soldierType2) != ArmyClass::Noble) return;

    auto* list = part<ScrollView>("ScrollView");
    // The spacing comes from two marker nodes in the layout, so moving them there changes the list
    // here.
    float rowSpacing = part("SkillNode_01")->position().y - part("SkillNode_02")->position().y;
    // With a spacing of 150, four skills need 3 * 150 + 145 = 595. The count becomes a float
    // before 1 is taken off, so no skills gives -5 instead of a wrapped unsigned number, and the
    // list's own height wins.
    float height = std::max(list->height(), (static_cast<float>(stats.skills.size()) - 1) * rowSpacing + lastRowHeight);
    list->removeAllChildren();
    list->setInnerSize({list->width(), height});
    float y = height - 5;
    for (size_t index = 0; index < std::min(stats.skills.size(), mostSkills); ++index, y -= rowSpacing)
        drawSkill(list, y, stats.skills[index], lockOf(*army, index, stats.skills[index]));
}

CStoryLayer::CStoryLayer() : LayoutLayer("StoryLayer") {
    frameTitle();
    part<TextWidget>("StoryText")->label()->setLineSpacing(15);
}

void CStoryLayer::resetState(const CArmyData* army) {
    setText("StoryText", game().GetArmyInfo(army->armyId, army->grade, army->level).contents);
}

}  // namespace DetailLayer
