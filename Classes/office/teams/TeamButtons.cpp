/*
 * Holds the actions behind the office's team buttons and hands them out as a table from button to
 * function. The opening actions lead to the attack manager or the mercenaries' hire, and the
 * closing ones first settle the team or the hires, then share closeTeamScreen. That order matters,
 * because closing tells the view, which may then draw what was settled.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/office/teams/MercenaryHire.h"
#include "Classes/office/teams/TeamFrame.h"

namespace Office {

namespace {

void openManager(BackCode code) {
    // The panel appears only after a delay, so the buttons are turned off at once to prevent a
    // second touch.
    _enableButtons(&office(), false);
    game().PlayEffect(Effect::Button);
    onAttackManager(AttackManagerTab::Heroes);
    backKey().pushSubSeq(code);
}

void editTeam(Node*) {
    openManager(office().getBGLayer()->childByName("map") ? BackCode::StageTeam : BackCode::AttackTeam);
}

/// The view comes back from under the attack manager or the hire.
void closeTeamScreen(int sound) {
    game().PlayEffect(sound);
    // The codes are tried in this order and the search ends at the first one removed, so one
    // closing takes back one step.
    for (BackCode code : {BackCode::MercenaryHire, BackCode::AttackTeam, BackCode::HuntingTeam, BackCode::StageTeam})
        if (backKey().deleteSubSeq(code)) break;

    office().attackManagerTab = AttackManagerTab::None;
    office().getBGLayer()->removeChildByTag(OfficeTag::TeamScreen);
    ClippingLayer* lists = office().getListLayer();
    lists->removeAllChildren();
    lists->stopAllActions();
    lists->setPosition(0, 0);
    lists->setClip(0, 0, Width, Height);
    // Undoes the lowering by the mercenaries' hire; after the attack manager it usually changes
    // nothing.
    if (TeamFrame* team = teamFrame()) team->setPosition(team->position().x, TeamFrame::usualY);

    _enableButtons(&office(), true);
    office().backButton->setVisible(true);
    office().drawTitle();
    if (OfficeScreen* view = office().screen()) view->didCloseTeamScreen();
}

void saveTeam(Node*) {
    // The back button of the attack manager also comes through here, with the old team already
    // restored.
    updateServerSlotArmys();
    closeTeamScreen(Effect::Close);
}

/// The map itself shows neither hero nor team.
void saveStageTeam(Node* sender) {
    // Both go before the closing, which copes with a missing frame.
    office().getBGLayer()->removeChildByTag(OfficeTag::TeamFrame);
    office().getBGLayer()->removeChildByTag(OfficeTag::Hero);
    saveTeam(sender);
}

void hireMercenaries(Node*) {
    game().PlayEffect(Effect::Button);
    MercenaryHire::drawAttackMercEmployment();
}

void keepMercenaries(Node*) {
    game().setMercSaveCache();
    closeTeamScreen(Effect::Button);
}

void cancelMercenaries(Node*) {
    // Restored before the closing, so that the view already finds the earlier hires.
    game().hiredMercenaries = game().savedHiredMercenaries;
    closeTeamScreen(Effect::Close);
}

}  // namespace

ButtonTable teamButtons() {
    using enum OfficeButton;
    // Static, so the entries outlive the call that returns them.
    static constexpr ButtonAction actions[] = {
        {EditTeam, editTeam},
        {EditHuntingTeam, [](Node*) { openManager(BackCode::HuntingTeam); }},
        {SaveTeam, saveTeam},
        {SaveStageTeam, saveStageTeam},
        {HireMercenaries, hireMercenaries},
        {KeepMercenaries, keepMercenaries},
        {CancelMercenaries, cancelMercenaries},
    };
    return actions;
}

}  // namespace Office
