/*
 * Fills a loaded layout with the facts of one army card: texts, pictures and a scrolling
 * description. resetState() looks the values up once and hands them to the three updates, then
 * lets the derived class add its own through updateOwnState(). That class also decides how numbers
 * are written and may replace the description. The layer can be filled again with another card, so
 * what an earlier card added is removed first.
 */
#include "Classes/office/detail/ArmyFactsLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/armies/ArmyRules.h"
#include "Classes/office/detail/DetailRules.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

using namespace Office;

namespace DetailLayer {

namespace {

constexpr TextStyle paragraphStyle{.color = {222, 200, 136}, .align = Align::Left};
constexpr float paragraphWidth = 578, paragraphGap = 20;

using Words = std::array<std::string_view, 3>;
// In these tables the position counts, as number 1 takes the first entry. The keys of closeToFar
// therefore run downwards, which is no reason to sort them.
constexpr Words classNames{"CGachaArmyInfoLayer_009", "CGachaArmyInfoLayer_010", "CGachaArmyInfoLayer_011"};
constexpr Words classStories{"CGachaArmyInfoLayer_003", "CGachaArmyInfoLayer_004", "CGachaArmyInfoLayer_005"};
constexpr Words slowToFast{"CGachaArmyInfoLayer_013", "CGachaArmyInfoLayer_014", "CGachaArmyInfoLayer_015"};
constexpr Words closeToFar{"CGachaArmyInfoLayer_021", "CGachaArmyInfoLayer_020", "CGachaArmyInfoLayer_019"};
constexpr Words civilPictures{"asia.png", "europe.png", "america.png"};

// Armies listed here have a story of their own; the others get the one of their class.
constexpr std::pair<int, std::string_view> specialStories[] = {
    {400, "kelMorStoreLayer_129"}, {405, "kelMorStoreLayer_127"}, {406, "kelMorStoreLayer_127"},
    {410, "SOLDIER_INFO_800"},     {411, "SOLDIER_INFO_801"},     {412, "SOLDIER_INFO_802"},
    {413, "SOLDIER_INFO_803"},
};

// Guards the tables above, which are read at number - 1.
bool isOneToThree(int number) { return number >= 1 && number <= 3; }

/// Counted from 1; none for other numbers.
std::string wordOf(const Words& keys, int number) { return isOneToThree(number) ? localizable(keys[number - 1]) : ""; }

}  // namespace

// Without a card the layer keeps what it shows. updateOwnState() has to come last, because
// showBonuses() places its texts beside values that updateTextState() has written.
void ArmyFactsLayer::resetState(CArmyData* army) {
    if (!army) return;
    _AMRY_DATA_INFO stats = game().GetArmyInfo(army->armyId, army->grade, army->level, army->titleAwarded);
    updateTextState(*army, stats);
    updateSpriteState(*army, stats);
    updateDescriptions(*army, stats);
    updateOwnState(*army);
}

// A level above the maximum counts only for the last normal grade and from the title grade on; the
// grades between are left out. With a maximum of 50, level 51 is the first that counts.
bool ArmyFactsLayer::hasTranscended(const CArmyData& army) {
    return (army.grade == lastNormalGrade || army.grade >= titleGrade) && army.level > army.maxLevel;
}

// ---- Texts

void ArmyFactsLayer::updateTextState(const CArmyData& army, const _AMRY_DATA_INFO& stats) {
    setText("NameText", stats.armyName);
    // The grade is asked first, so a noble gets the word for nobles whatever his civilisation
    // says. Other numbers outside 1 to 3 leave the text empty.
    setText("CivilText", army.grade >= firstNobleGrade     ? localizable("CGachaArmyInfoLayer_012")
                         : isOneToThree(stats.activeCivil) ? getCivilString(stats.activeCivil)
                                                           : "");
    setText("TypeText", wordOf(classNames, stats.soldierType));
    setText("IconCostText", numberText(stats.summonCost));
    setText("IconLevelText", formatted("Lv.%d", army.level))
        ->setColor(hasTranscended(army) ? Color3{255, 130, 0} : Color3{});

    double percent = experiencePercent(army);
    part<LoadingBar>("PercentLoadingBar")->setPercent(static_cast<float>(percent));
    // From the maximum level on the text is fixed, whatever experiencePercent() yields for the
    // bar.
    setText("PercentText", army.level >= army.maxLevel ? "100%" : formatted("%.1f%%", percent));

    // Health, attack and defence are those of level 1, while costs and times come from the card's
    // own level. What the card has gained can then stand beside them as a bonus.
    _AMRY_DATA_INFO base = game().GetArmyInfo(army.armyId, army.grade, 1);
    setText("HealthText", numberText(base.hp));
    setText("AttackText", numberText(base.attack));
    setText("DefenseText", numberText(base.armor));
    setText("CostText", numberText(stats.summonCost));
    setText("CoolTimeText", formatted("%g", stats.coolTime));

    setText("AttackSpeedText", formatted("%.1f", stats.attSpeed));
    setText("MoveSpeedText", numberText(stats.moveSpeed));
    setText("DistanceText", numberText(stats.attRange));
    // Each comparison that holds moves one word further. A smaller number is the faster attack
    // here: 3.2 gives the first word, 2 the second and 1.2 the third.
    setBeside("AttackSpeedText", "AttackSpeedStateText",
              wordOf(slowToFast, 1 + (stats.attSpeed < 3) + (stats.attSpeed < 1.5f)));
    // Here the greater number is the faster: 199 gives the first word, 200 the second, 400 the
    // third. The distance below works alike, with steps at 100 and 200.
    setBeside("MoveSpeedText", "MoveSpeedStateText",
              wordOf(slowToFast, 1 + (stats.moveSpeed >= 200) + (stats.moveSpeed >= 400)));
    setBeside("DistanceText", "DistanceStateText",
              wordOf(closeToFar, 1 + (stats.attRange >= 100) + (stats.attRange >= 200)));
}

// The value must have its text already, since its width decides the place. A value at x 100 that
// is 40 wide puts its neighbour at 150; the height stays as the layout has it.
TextWidget* ArmyFactsLayer::setBeside(std::string_view value, std::string_view name, std::string_view text) const {
    const Node* before = part(value);
    TextWidget* widget = setText(name, text);
    widget->setPosition(before->position().x + before->width() + 10, widget->position().y);
    return widget;
}

// With `least` at 1 a gain of 0 is hidden, with 0 it appears as +0. Hidden texts are filled all
// the same, so a later call only has to show them.
void ArmyFactsLayer::showBonuses(const ArmyStrength& bonus, int least) const {
    auto show = [&](std::string_view value, std::string_view name, int gain) {
        setBeside(value, name, "+" + numberText(gain))->setVisible(gain >= least);
    };
    show("HealthText", "PlusHealthText", bonus.hp);
    show("AttackText", "PlusAttackText", bonus.attack);
    show("DefenseText", "PlusDefenseText", bonus.armour);
}

// ---- Pictures

void ArmyFactsLayer::updateSpriteState(const CArmyData& army, const _AMRY_DATA_INFO& stats) {
    // Army 7 of grade 2 has the picture war_unit_Icon07_2.png: the id is padded to two digits, the
    // grade is not.
    setPicture("IconSprite", formatted("war_unit_Icon%02d_%d.png", army.armyId, army.grade));
    setPicture("FrameSprite", formatted("ui_card_bg_%02d.png", army.grade));
    setPicture("RankSprite",
               formatted(army.titleAwarded ? "ui_unit_rank_%02d_a.png" : "ui_unit_rank_%02d.png", army.grade));
    // Both places show the same icon. The icons count from 01, so a type of 0 takes the first.
    for (std::string_view name : {"TypeSprite", "IconTypeSprite"})
        setPicture(name, detailPicture(formatted("01_c_unit_infopop_icon%02d.png", std::max(stats.soldierType, 1))));
    if (army.grade >= firstNobleGrade)
        setPicture("CivilSprite", detailPicture("01_c_unit_info_noblesse.png"));
    else if (isOneToThree(stats.activeCivil))
        setPicture("CivilSprite", detailPicture(civilPictures[stats.activeCivil - 1]));

    // The effect of the card shown before goes first, or a card that has not transcended would
    // inherit it. The pointer is weak, so it is null once the node has gone with its parent.
    if (effectLine_) effectLine_->removeFromParent();
    if (!hasTranscended(army)) return;
    const Node* icon = part("IconSprite");
    Vec2 place = icon->position() + Vec2{447, -90};
    // Hangs on the icon's parent, because the place is reckoned from the icon's position there. If
    // no skeleton comes back, the card simply has no effect.
    if (Skeleton* light = drawSkeletonFile(icon->parent(), "effect_line", whole(place.x), whole(place.y), 2, 0)) {
        light->setSkew({});
        light->play(0, "animation", true);
        effectLine_ = light;
    }
}

// ---- What scrolls

std::string ArmyFactsLayer::descriptionOf(const CArmyData& army) const {
    for (auto [armyId, key] : specialStories)
        if (armyId == army.armyId) return localizable(key);
    return wordOf(classStories, army.soldierType);
}

// Works in two passes, because the places count from the bottom and the first one is known only
// when all heights are. The labels are made and measured first, then set from the top down.
void ArmyFactsLayer::updateDescriptions(const CArmyData& army, const _AMRY_DATA_INFO& stats) {
    auto* list = part<ScrollView>("ScrollView");
    list->removeAllChildren();
    std::vector<Label*> paragraphs;
    float height = 0;
    auto add = [&](std::string_view text) {
        // An empty text gets no label, so it leaves no gap either.
        if (text.empty()) return;
        Label* label = _putStr(list, 0, 0, text, paragraphStyle, 1);
        // The width must be set before the height is read, as the line breaks depend on it.
        label->setMaxWidth(paragraphWidth);
        label->setAnchor(Anchor::topLeft);
        paragraphs.push_back(label);
        height += label->height() + paragraphGap;
    };
    add(descriptionOf(army));
    // A noble's skills have a tab of their own.
    if (army.grade <= lastNormalGrade) {
        add(stats.combineContents);
        for (const ArmySkillRow& skill : stats.skills) add(skill.contents);
    }

    // Short texts still begin at the top. In a list 300 high, paragraphs of 100 and 80 need 220
    // with their gaps, so y stays 300; the first is placed at 300, the second at 180.
    float y = std::max(height, list->height());
    list->setInnerSize({list->width(), y});
    for (Label* paragraph : paragraphs) {
        paragraph->setPosition(0, y);
        y -= paragraph->height() + paragraphGap;
    }
}

}  // namespace DetailLayer
