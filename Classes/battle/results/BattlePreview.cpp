/*
 * Plays scripted battles from a list of cues and, for the show time, lends the player a strong
 * army. Each frame play() handles the current cue: a talk stops the script until doTutorialNext(),
 * any other cue runs until the scene's `holdTime` passes its length. For the show time,
 * readyShowTime() darkens the scene, setShowTimeData() swaps the army behind the curtain, and
 * endShowTime() gives the own team back.
 */
#include "Classes/battle/results/BattlePreview.h"

#include "Classes/app/GameStatus.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/PreviewScripts.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/onboarding/TalkBox.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

// ---- The prologue's battle

void BattlePreview::doPreView() { play(firstPreviewSection()); }
// Both sections share `cue_` and `talkNumber_`, which only ever rise, so a section starts at its
// first cue only on a fresh object.
void BattlePreview::doPreViewSection2() { play(secondPreviewSection()); }

void BattlePreview::play(std::span<const PreviewCue> cues) {
    scene->touches->setTouch(false);
    // While a talk is open or after the last cue nothing moves, but touches are still switched
    // off.
    if (isTalking_ || cue_ >= cues.size()) return;
    const PreviewCue& cue = cues[cue_];
    if (cue.talks) return setTutorialText();
    kelMorBattleScene& battle = *scene.get();
    if (cue.meanwhile) cue.meanwhile(battle);
    // With `fightsFrom` 1 and `seconds` 3, the fighters stand still up to 1, then fight up to and
    // including the first frame past 3.
    if (battle.holdTime > cue.fightsFrom) doPlayPreView();
    if (battle.holdTime <= cue.seconds) return;
    // Moves on before `then` runs, so that what `then` does to `holdTime` isn't wiped out. `cue`
    // still refers to the finished cue.
    nextCue();
    if (cue.then) cue.then(battle);
}

void BattlePreview::nextCue() {
    ++cue_;
    scene->holdTime = 0;
}

void BattlePreview::doPlayPreView() {
    scene->AI();
    scene->drops->doCollisionItem();
    scene->fires->doFireCheck();
    scene->doPlayMove();
    scene->removeFinishedUnits();
    scene->heroes->doMoveHero();
}

void BattlePreview::setTutorialText() {
    // Keeps the following frames from opening the same talk again.
    isTalking_ = true;
    auto talk = CTutorialLayer::create();
    talk->setPreView(game().tutorialInfo->step, talkNumber_, {this, &BattlePreview::doTutorialNext});
    // At its usual height the box would hide the fighters of whom it tells.
    talk->setPosition(0, -TalkBox::deepestDrop);
    scene->addChild(talk, BattleZ::Popup);
}

void BattlePreview::doTutorialNext() {
    isTalking_ = false;
    // Counts talks, not cues: if the third cue is the first talk, its number is 1.
    ++talkNumber_;
    nextCue();
}

void BattlePreview::doPreViewSkip() {
    // Goes past both sections, whichever of them is being skipped.
    game().tutorialInfo->goTo(secondSection + 1);
    scene->closeBattle();
    GameStatus = G_STATUS_PREVIEW_END;
}

// ---- Show time

namespace {

constexpr int showTimeLevel = 60;

std::vector<_WAR_UNIT_INFO> showTimeArmies(int civil) {
    using Five = std::array<int, 5>;
    constexpr int firstTitledArmy = 101;
    Five armies = civil == Civil::America  ? Five{61, 106, 107, 72, 108}
                  : civil == Civil::Europe ? Five{6, 34, 35, 38, 36}
                                           : Five{2, 42, 52, 50, 102};
    std::vector<_WAR_UNIT_INFO> cards;
    // Ten cards come out: five of the player's civil at grade 5, then five that all share at grade
    // 7. For America, 61 and 72 lie below the limit of 101 and get no title, while 106 to 108 do.
    for (auto [ids, grade] : {std::pair{armies, 5}, {Five{505, 506, 507, 509, 512}, 7}})
        for (int id : ids) cards.push_back(warCardOf(id, grade, showTimeLevel, id >= firstTitledArmy));
    return cards;
}

}  // namespace

void BattlePreview::readyShowTime() {
    Director::setTimeScale(1);
    scene->hud->hideTopButtons();
    auto curtain = ColorLayer::create({0, 0, 0, 0});
    // The tag is how setShowTimeData() finds the curtain again.
    scene->addChild(curtain, 2, kelMorBattleScene::curtainTag);
    curtain->run(act::fadeIn(1));
}

void BattlePreview::setShowTimeData() {
    constexpr float showTimeCost = 250;
    CBattleInfo& battle = *game().battleInfo;
    scene->units.removeIf([](const CBattleUnit& unit) { return unit.side == Side::Player; });
    scene->sides.player = {showTimeCost, showTimeCost, scene->sides.player.populationLimit};

    // The buttons show a card wherever the team has one.
    if (!ownTeam_) ownTeam_ = {game().attackArmySlots, game().attackSlotOpen};
    game().attackArmySlots.fill(ownTeam_->first[0]);
    game().attackSlotOpen.fill(true);
    battle.armies = showTimeArmies(game().civil);
    // Deck and statistics are emptied together before the cards are added, since both are read
    // with the same index.
    scene->decks.player.clear();
    scene->cardStats.player.clear();
    for (const _WAR_UNIT_INFO& card : battle.armies) scene->placement->addUnitData(card, Side::Player);
    if (game().currentHero) battle.hero = game().GetBattleHeroInfo(game().currentHero->heroId, showTimeLevel);

    scene->hudLayer->removeAllChildren();
    scene->hud->initUI();
    scene->placement->initBattleUnit();
    scene->placement->letHeroWalkIn(350);
    if (Node* curtain = scene->childByTag(kelMorBattleScene::curtainTag))
        curtain->run(act::sequence({act::fadeOut(1), act::removeSelf()}));
}

void BattlePreview::endShowTime() {
    // The exchange empties the store, so a second call, or one without a show time, changes
    // nothing.
    if (auto team = std::exchange(ownTeam_, {})) std::tie(game().attackArmySlots, game().attackSlotOpen) = *team;
}
