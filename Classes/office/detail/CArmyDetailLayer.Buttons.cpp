/*
 * Gives the four action buttons of the card screen their meaning for the shown card, greys those
 * that can't be used, and handles taps on them and on the lock. An action travels in the button's
 * tag: updateState writes it, and didTouchButton reads it back, asks refusalOf for an objection
 * and, if there is none, presses the office's button for it. The lock goes another way, through a
 * server request whose answer changes the card and then redraws what shows it.
 */
#include "Classes/office/detail/CArmyDetailLayer.h"
#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/DetailRules.h"
#include "Classes/office/teams/Teams.h"

using namespace Office;

namespace DetailLayer {

namespace {

constexpr Color3 notForEvents{100, 100, 100}, notHere{150, 150, 150};
constexpr std::string_view actionNames[] = {"LevelUpButton", "TitleAwardButton", "SellButton", "EquipButton"};
constexpr int takeOutSound = 23;

// Without a title the picture stays as it is, so a button whose title was changed doesn't get its
// first one back by this call.
void setAction(Button* button, OfficeButton action, std::string_view title = {}) {
    button->setTag(static_cast<int>(action));
    if (!title.empty()) Layouts::part<Sprite>(button, "TitleSprite")->setFrame(GetPicture(title));
}

/// The key of the notice that says why not; none when nothing speaks against it.
std::string_view refusalOf(const CArmyData& card, OfficeButton action) {
    using enum OfficeButton;
    // Class-up, sale and rank-up are barred for a locked or defending card, while levelling up and
    // placing are not. The first match wins: a locked card that also defends gets the lock's
    // notice.
    bool usesItUp = action == ArmyClassUp || action == ArmySale || action == ArmyRankUp;
    if (usesItUp && card.locked) return "kelMorOfficeLayer_229";
    if (usesItUp && card.defenseSlot >= 1) return "DEFENSE_FORMATION_08";
    if (isSpecialUnit(card.armyId)) {
        if (action == PlaceArmy) return "Solider_not_equip";
        if (action == ArmyLevelUp || action == ArmyRankUp) return "kelMorPopViewLayer_302";
    }
    // The cost may equal the capacity. With a capacity of 10, a card that costs 10 goes in and one
    // that costs 11 is refused.
    if (action == PlaceArmy && game().GetArmyInfo(card.armyId, card.grade, card.level).summonCost > armyCostCapacity())
        return "Solider_not_equip1";
    return {};
}

}  // namespace

void CArmyDetailLayer::updateState() {
    for (std::string_view name : actionNames)
        part<Button>(name)->setClickHandler({this, &CArmyDetailLayer::didTouchButton});
    auto *sell = part<Button>("SellButton"), *place = part<Button>("EquipButton");
    if (isFindArmySlot(army_, TeamKind::Attack)) {
        setAction(sell, OfficeButton::MoveArmy, "ui_slot_change_btn_text.png");
        setAction(place, OfficeButton::TakeArmyOut, "ui_txt_btn_off.png");
    } else {
        setAction(sell, OfficeButton::ArmySale);
        setAction(place, OfficeButton::PlaceArmy, "ui_txt_pop_itemequip.png");
    }
    updateImprovements();
    updateLock();

    // This and the isBack_ check come after updateImprovements because they only take more away.
    // An event card keeps its sell or move button; a screen opened by show loses all four.
    if (game().GetArmyInfo(army_->armyId, army_->grade, army_->level).eventType >= 1) {
        disable(place, notForEvents);
        disable(part<Button>("TitleAwardButton"));
        disable(part<Button>("LevelUpButton"), notHere);
    }
    if (isBack_)
        for (std::string_view name : actionNames) disable(part<Button>(name), notHere);
}

void CArmyDetailLayer::updateImprovements() {
    auto *levelUp = part<Button>("LevelUpButton"), *rankUp = part<Button>("TitleAwardButton");
    setAction(levelUp, OfficeButton::ArmyLevelUp);
    if (army_->grade >= lastNormalGrade)
        setAction(rankUp, OfficeButton::ArmyClassUp, "ui_txt_btn_noblesse.png");
    else
        setAction(rankUp, OfficeButton::ArmyRankUp);

    // At level 29 of 30 only levelling up is left. At 30 of 30 rankUp stays unless the title has
    // been awarded, and levelUp goes grey, except at lastNormalGrade, where it takes a new title
    // and works up to the transcendence limit.
    if (army_->level < army_->maxLevel) return disable(rankUp);
    if (army_->grade >= titleGrade && army_->titleAwarded) disable(rankUp);
    if (army_->grade != lastNormalGrade) return disable(levelUp);
    setAction(levelUp, OfficeButton::ArmyLevelUp, "01_c_unit_infopop_btn01.png");
    if (army_->level >= tables().getArmyTranscendenceLimitLevel()) disable(levelUp);
}

/// The screen's back-key code stays: what takes its place takes the code away, and an action may yet be refused.
void CArmyDetailLayer::didTouchButton(Widget* button) {
    auto action = static_cast<OfficeButton>(button->tag());
    if (std::string_view refusal = refusalOf(*army_, action); !refusal.empty()) return notice(refusal);
    if (action == OfficeButton::ArmyLevelUp || action == OfficeButton::ArmyRankUp) game().PlayEffect(Effect::Button);
    if (action == OfficeButton::TakeArmyOut) game().PlayEffect(takeOutSound);
    office().press(action);
}

// ---- The lock

void CArmyDetailLayer::updateLock() {
    part<Button>("LockButton")->setPictures(army_->locked ? "lock.png" : "lock_open.png");
}

void CArmyDetailLayer::didTouchArmyLockButton() {
    // The card's lock follows the server even when this screen has gone.
    auto didAnswer = [card = army_, locked = !army_->locked,
                      showLock = Callback<void()>(this, &CArmyDetailLayer::updateLock)](int result) {
        // The card changes only on result 0. Until then it keeps its old lock, so a second tap
        // asks for the same state again instead of undoing the first.
        if (result != 0) return;
        card->locked = locked;
        if (auto* list = office().getListLayer()->child<CMyTableView>(OfficeTag::ArmyTable))
            list->tableView()->reload(TableView::Scroll::Stay);
        drawArmySlot();
        notice(locked ? "kelMorOfficeLayer_222" : "kelMorOfficeLayer_223");
        showLock();
    };
    CWebClient::ask(&office(), didAnswer)->requestUpdateArmyLockState(army_, !army_->locked);
}

}  // namespace DetailLayer
