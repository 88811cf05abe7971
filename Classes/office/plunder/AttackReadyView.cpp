/*
 * Builds the player's half of the plunder view and decides whether opening it starts a search or
 * shows the opponent already held. drawView puts castle, hero, team and mercenary button on the
 * background layer. didOpen or resume then slides that layer in from the left and hands over to
 * the search, which fills the list layer on the right. The button actions are plain functions, so
 * they get the view from the office and go no further if another screen is open.
 */
#include "Classes/office/plunder/AttackReadyView.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/plunder/OpponentPanel.h"
#include "Classes/office/teams/TeamFrame.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

using namespace Office;

namespace {

/// The guide to the first plunder lets the player look at the view before it goes on.
void pauseGuide(Node* view) {
    constexpr int plunderStep = 534, phaseInOffice = 3;
    const CTutorialInfo& tutorial = *game().tutorialInfo;
    // A guide that has gone past this phase is left alone.
    if (!tutorial.isRunning || tutorial.step != plunderStep || tutorial.stepPhase > phaseInOffice) return;
    if (Node* guide = CTutorialManager::overlay()) guide->setVisible(false);
    view->scheduleOnce("resumeGuide", 1.5f, [] {
        // Its next mark may have come by itself, and have been pressed.
        const CTutorialLayer* shown = CTutorialManager::overlay();
        // A guide that already stands at this entry isn't sent there again.
        if (!shown || shown->entry() != phaseInOffice) CTutorialManager::jumpToEntry(phaseInOffice);
    });
}

/// From the stage map or the hunt.
void returnToPlunder(Node*) {
    // The second sequence is tried only if the first deletion reports false.
    if (!backKey().deleteSubSeq(BackCode::HuntFromAttack)) backKey().deleteSubSeq(BackCode::HuntFromMap);
    game().PlayEffect(Effect::Button);
    office().initOfficeBG(OfficeView::FindOpponent, OfficeContent::Front);
    auto* view = office().screen<AttackReadyView>();
    if (!view) return;
    office().drawBackButton();
    office().drawCloseButton();
    backKey().pushUnlessOnTop(BackCode::WarOffice);
    // Not a fresh search, so that an opponent held since before the hunt can be shown again.
    view->resume();
}

void attack(Node* sender) {
    constexpr int battleStartSound = 48;
    game().PlayEffect(battleStartSound);
    if (auto* view = office().screen<AttackReadyView>()) view->checkBattleStart(dynamic_cast<MenuItem*>(sender));
}

}  // namespace

RefPtr<OfficeScreen> Office::makeAttackReadyView() { return make<AttackReadyView>(); }

ButtonTable Office::plunderButtons() {
    static constexpr ButtonAction actions[] = {
        {OfficeButton::SearchAgain, returnToPlunder},
        {OfficeButton::Attack, attack},
    };
    return actions;
}

AttackReadyView::AttackReadyView() = default;
AttackReadyView::~AttackReadyView() = default;

void AttackReadyView::drawView() {
    game().ga_send_view("PLUNDER");
    pauseGuide(this);
    office().clearLayers();
    office().background()->setColor({});
    drawAttackReady();
}

void AttackReadyView::drawAttackReady() {
    Node* layer = office().getBGLayer();
    drawCastle(layer, Side::Player, game().nickname, game().civil, game().GetWallLevel());
    drawHeroChar(layer, office().heroId, MidX - 305, TeamFrame::heroY, HeroStand::Shadow);
    TeamFrame::drawOwn(layer, OfficeZ::Panel);
    mercButton_ = office().drawButton(layer, "ui_btn_merc_icon.png", OfficeButton::HireMercenaries,
                                      {.name = "MercenaryButton", .x = 120, .y = 385});
    drawMercIcon();
}

void AttackReadyView::drawMercIcon() {
    if (!mercButton_) return;
    // Both faces get the icons, or these would vanish while the button is pressed.
    for (Node* face : {mercButton_->normalImage(), mercButton_->selectedImage()}) {
        if (!face) continue;
        // The icons are drawn again when the team screen closes, so the old ones must go first.
        // Three mercenaries stand at x 45, 103 and 161.
        face->removeAllChildren();
        for (int i = 0; const CArmyData* mercenary : game().hiredMercenaries)
            drawSprite(face, formatted("war_unit_Icon%02d.png", mercenary->armyId),
                       {.name = "MercenaryIcon", .x = 45 + 58 * i++, .y = 36, .scale = 0.4f});
    }
}

void AttackReadyView::slideIn() { slideFrom(office().getBGLayer(), -Width); }

void AttackReadyView::didOpen() {
    // Only FindOpponent asks for a new opponent at once; with any other view id the one already
    // held is preferred.
    if (office().viewId != OfficeView::FindOpponent) return resume();
    slideIn();
    ackRecon(MatchSearch::First);
}

void AttackReadyView::resume() {
    slideIn();
    const CMatchData& match = *game().matchData;
    // A local match counts whatever its accountId is; otherwise 0 means that there is no opponent.
    bool holdsOpponent = match.isLocal || match.accountId != 0;
    // Near the end of the season even a held opponent goes through ackRecon, because that sets
    // matchLocked_. recvReconSoon alone would show the panel with the old value.
    holdsOpponent && !isSeasonEnding() ? recvReconSoon() : ackRecon(MatchSearch::First);
}

void AttackReadyView::didCloseTeamScreen() {
    // Hero and team get the same fixed order each time, whatever the team screen has left.
    if (Node* hero = office().getBGLayer()->childByTag(OfficeTag::Hero)) hero->setZOrder(0);
    if (TeamFrame* team = teamFrame()) team->setZOrder(OfficeZ::Panel);
    drawMercIcon();
    // While a search is still out this draws nothing, and recvRecon reveals the opponent when the
    // answer comes.
    drawEnemy(Reveal::No);
}

void AttackReadyView::didTap(Vec2 point) {
    constexpr Rect heroArea{70, 186, 212, 266}, armiesArea{420, 197, 700, 220};
    constexpr float armyWidth = 140;
    if (office().viewId != OfficeView::AttackReady) return;
    Node* stand = office().getBGLayer()->childByTag(OfficeTag::Hero);
    // The skeleton sits inside a holder node, and both carry the same tag, hence the two lookups.
    if (auto* hero = stand ? stand->child<Skeleton>(OfficeTag::Hero) : nullptr; hero && heroArea.contains(point)) {
        // The attack plays once, then the queued stand repeats.
        hero->play(0, "attk01", false);
        hero->queue(0, "stand", true);
    }
    // The area is five places of 140 wide: a tap at x 700 gives (700 - 420) / 140 = 2. Only an
    // empty place opens the army manager.
    if (armiesArea.contains(point) && !game().attackArmySlots[whole((point.x - armiesArea.x) / armyWidth)])
        office().showView(OfficeView::ArmyManager, OfficeContent::Manager);
}
