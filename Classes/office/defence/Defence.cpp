/*
 * Runs the defence part of the office: it opens the formation and the summon order, sends the
 * defence to the server and starts the mock battle. The office reaches the handlers through
 * defenceButtons(); openFormation() makes sure that the defence has arrived, showFormation() fills
 * what is empty, and the view then leaves the drawing to the attack manager. The defence being
 * edited lives in game(), with saved copies beside it. saveDefence() sends the edited one and
 * touches the saved ones only after the server has agreed.
 */
#include "Classes/office/defence/Defence.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/popups/SPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/BrownQuestion.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/plunder/BattleStart.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/office/teams/Teams.h"

#include <algorithm>

namespace Office {

namespace {

// A slot counts as empty when its weak pointer yields null, whether it was never filled or its
// card is gone.
bool hasDefenders() { return std::ranges::any_of(game().defenseArmySlots, &WeakPtr<CArmyData>::get); }

// Gives a button back on the paths that leave the player where he was. A sender that is null or no
// MenuItem is passed over.
void enable(Node* sender) {
    if (auto* button = dynamic_cast<MenuItem*>(sender)) button->setEnabled(true);
}

// ---- The formation

/// The attack manager draws all of it: the hero, his settings, the team and the buttons.
class DefenceFormationView : public OfficeScreen {
public:
    void drawView() override {
        office().clearLayers();
        office().contentId = OfficeContent::DefenceFormation;
        office().defenseHeroPicked = true;
        office().armies().armySortKey = ArmySortKey::Grade;
        office().armies().armySortValue = 2;
        backKey().pushUnlessOnTop(BackCode::OfficeBackground);
        // The server keeps no open slots: the army office opens them for both teams alike.
        game().savedDefenseSlotOpen = game().defenseSlotOpen = game().attackSlotOpen;
        game().PlayEffect(Effect::Button);
        onAttackManager(AttackManagerTab::Armies);
    }
};

// The mark is set anew on every hero, so the one who defended before loses it in the same pass.
void proposeHero() {
    game().heroFormation->heroId = office().heroId;
    for (CHeroData* hero : game().heroList) hero->isDefenseHero = hero->heroId == office().heroId;
}

// A card knows its slot as well as the slot knows its card, so both sides are copied. The summon
// order names slots of the team and is therefore drawn anew only once the team is in place.
void proposeAttackTeam() {
    game().defenseSlotOpen = game().attackSlotOpen;
    game().defenseArmySlots = game().attackArmySlots;
    for (CArmyData* card : game().defenseArmySlots)
        if (card) card->defenseSlot = card->attackSlot;
    game().summonFormation->resetSummonSequence();
    game().summonFormation->applyRandomSummonSequence();
}

// Hero and team are looked at separately: a player with a defence hero but no defenders keeps the
// hero and is only given the attack team. Both must stand before the view is shown, which draws
// them from game().
void showFormation() {
    if (game().heroFormation->heroId <= 0) proposeHero();
    if (!hasDefenders()) proposeAttackTeam();
    game().PlayEffect(Effect::Button);
    office().showView(OfficeView::DefenceFormation);
}

void openFormation(Node* sender) {
    if (game().GetLevel() < CGlobalData::firstBattleLevel) return enable(sender);
    if (!game().defenceRefused) return showFormation();
    // The flag decides, not the result, which serves only for the message. While the flag is still
    // set the formation stays closed and the button comes back.
    auto answered = [sender](int result) {
        if (!game().defenceRefused) return showFormation();
        enable(sender);
        GuildLayer::showServerErrorCodeMessage(result);
    };
    CWebClient::ask(sender, answered)->getDefenseArmySlotIndex();
}

void openSummonOrder(Node*) {
    game().PlayEffect(Effect::Button);
    office().showView(OfficeView::SummonOrder);
}

// True from saveDefence() means only that the request is on its way, so the button turns grey
// until the reply lets the attack manager update it. The manager may be gone by then, hence the
// test. If nothing was sent, the button is usable again at once.
void didTouchSave(Node* sender) {
    auto followState = [] {
        if (attackManager()) attackManager()->updateSaveButton();
    };
    if (saveDefence({&office(), followState}))
        sender->setColor({100, 100, 100});
    else
        enable(sender);
}

void chooseHero(Node* sender) {
    game().PlayEffect(Effect::Button);
    // With a single hero there is nobody to change to.
    if (game().heroList.size() < 2) {
        enable(sender);
        return notice("DEFENSE_FORMATION_07");
    }
    // drawView() sets this to true; false followed by a redraw puts the same manager into the
    // choice of a hero.
    office().defenseHeroPicked = false;
    drawAttackManager();
}

// ---- The mock battle

void startMockBattle() {
    // Free places hold a negative number, so the largest entry is below 0 exactly when nobody is
    // summoned.
    bool summonsSomebody = std::ranges::max(game().summonFormation->summonSequence) >= 0;
    if (!hasDefenders() || !summonsSomebody) return game().NoticeMessage("설정된 모의전투 데이타가 없습니다.");
    game().setTrialDat();
    ActionGoAttack();
}

void askForMockBattle(Node* sender) {
    constexpr int battleSound = 48;
    game().PlayEffect(battleSound);
    SPopupLayer* question =
        showBrownQuestion(localizable("CEntrustAlertPopupLayer_002"), localizable("DEFENSE_FORMATION_10"),
                          {office().screen(), startMockBattle});
    // Closing the question gives the button back.
    question->closeCallback = {sender, [sender] { enable(sender); }};
}

}  // namespace

// When this returns false, `answered` is not called. When it returns true, `answered` follows with
// the reply, after the saved copies have been brought up to date.
bool saveDefence(Callback<void(bool accepted)> answered) {
    if (game().armiesRefused) {
        notice("CWebClient_004");
        return false;
    }
    if (!hasDefenders()) {
        notice("DEFENSE_FORMATION_09");
        return false;
    }
    game().PlayEffect(Effect::Button);
    // Has to come before the order is read below, so that the order sent is the resorted one.
    game().summonFormation->resortSummonSequence();

    // The two lists treat gaps differently. The team keeps its empty slots as 0, because the
    // position tells the slot. The order leaves free places out and counts slots from 1: places
    // holding 2, -1, 0 are sent as 3, 1.
    Keys armies;
    for (const CArmyData* card : game().defenseArmySlots) armies.push_back(card ? card->armyKey : 0);
    std::vector<uint8_t> order;
    for (int slot : game().summonFormation->summonSequence)
        if (slot >= 0) order.push_back(static_cast<uint8_t>(slot + 1));
    const CHeroFormationInfo& settings = *game().heroFormation;
    const CHeroData* hero = game().getHeroDataWithHeroId(settings.heroId);

    // The reply brings the settings and the order. Team and hero are those that were sent, even if the office has
    // been closed meanwhile.
    auto didSave = [answered, team = game().defenseArmySlots, heroId = settings.heroId](int result) {
        // The saved team and hero are replaced before restoreDefence() runs, so it finds the new
        // ones. After any other result they stay as they were, and the player's edits remain
        // unsaved.
        if (result == 0) {
            game().savedDefenseArmySlots = team;
            game().savedHeroFormation->heroId = heroId;
            restoreDefence();
            notice("DEFENSE_FORMATION_06");
        } else {
            GuildLayer::showServerErrorCodeMessage(result);
        }
        answered(result == 0);
    };
    CWebClient::ask(&game(), didSave)
        ->updateDefenseArmyInfo(armies, order, hero ? hero->heroKey : 0, settings.defenseMode, settings.plunderTime,
                                settings.wallHP);
    return true;
}

RefPtr<OfficeScreen> makeDefenceFormationView() { return make<DefenceFormationView>(); }

ButtonTable defenceButtons() {
    using enum OfficeButton;
    static constexpr ButtonAction actions[] = {
        {DefenceFormation, openFormation}, {SummonOrder, openSummonOrder}, {SaveDefence, didTouchSave},
        {ChooseDefenceHero, chooseHero},   {MockBattle, askForMockBattle},
    };
    return actions;
}

}  // namespace Office
