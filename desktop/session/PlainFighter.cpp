/*
 * Plays a battle through touches on its buttons and field. `fightPlainly` waits for a battle, then
 * lets a `PlainFighter` make one move after another, with a pause between them, until the result
 * is finished or the scene is gone. A move first sets the hero walking or standing, then does at
 * most one other thing: it reads a talk, calls the hero, uses a skill or plays a card. The first
 * of these that succeeds ends the move.
 */
#include "desktop/session/PlainFighter.h"

#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "desktop/script/Screen.h"
#include "desktop/script/ScriptPlayer.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/ui/Menu.h"

namespace {

constexpr double secondsToReact = 0.4;
// Ends a battle that is stuck: 2000 moves with 0.4 seconds after each are at least 800 seconds.
constexpr int mostMoves = 2000;
constexpr int cardsOnAPage = 5;
constexpr int cardsInTeam = 10;
constexpr int pressingFinger = 0;
// A finger of its own, so that a tap with the other doesn't lift the one that keeps the hero
// walking.
constexpr int steeringFinger = 1;
/// Held here, the hero walks on.
constexpr Vec2 ahead{900, 400};

class PlainFighter {
public:
    PlainFighter(ScriptPlayer& script, kelMorBattleScene& battle) : script_(script), battle_(battle) {}

    void move() {
        const bool isPlaying = battle_.battleStatus == BattleStatus::Play;
        // Runs even when the battle isn't playing, so that the steering finger is lifted then.
        // With the enemy's front at 900 and a reach of 200, a hero at 500 walks and one at 700
        // stands.
        walk(isPlaying && distanceToEnemy() > reach());
        if (readTalk() || !isPlaying || press("HeroButton") || useSkill()) return;
        playCard();
    }

private:
    void tap(Vec2 place) {
        for (auto finger : {Input::touchBegan, Input::touchEnded}) {
            finger(pressingFinger, place);
            script_.frame();
        }
    }

    /// False when it can't be pressed now.
    bool press(std::string_view name) {
        const auto* button = battle_.hudLayer->findBelow<MenuItem>(name);
        if (!button || !button->isEnabled() || !button->isVisibleWithParents()) return false;
        tap(button->worldBox().middle());
        return true;
    }

    bool readTalk() {
        if (!game().tutorialInfo->isRunning) return false;
        const auto box = Screen::find("TalkButton", Screen::Look::Touchable);
        if (!box.empty()) tap(box.front().box.middle());
        return !box.empty();
    }

    /// Of the hero; 0 while he isn't on the field.
    float distanceToEnemy() const {
        const CBattleUnit* hero = battle_.heroes->steeredHero();
        return hero ? static_cast<float>(battle_.enemyFrontX) - hero->position().x : 0;
    }

    float reach() const {
        const CBattleUnit* hero = battle_.heroes->steeredHero();
        // With no hero both this and the distance are 0, and as 0 isn't more than 0 the finger
        // stays up.
        return hero ? hero->attackRange + hero->bodySize.width : 0;
    }

    void walk(bool on) {
        if (std::exchange(walks_, on) != on) (on ? Input::touchBegan : Input::touchEnded)(steeringFinger, ahead);
    }

    bool useSkill() {
        // Skills wait until the hero stands, which is when the enemy is within his reach.
        if (walks_ || !battle_.heroes->takesOrders()) return false;
        return press("FeverButton") || press("SkillButton3") || press("SkillButton2") || press("SkillButton1");
    }

    /// The next one that is ready, which may lie on the other page.
    void playCard() {
        for (int skipped = 0; skipped < cardsInTeam; ++skipped) {
            // `nextSlot_` is 10 after the last slot; the remainder brings it back to 0.
            const int slot = (nextSlot_ + skipped) % cardsInTeam;
            const int card = battle_.deployment->deckIndexAt(slot);
            if (card < 0 || !battle_.deployment->canDeploy(card, Side::Player)) continue;
            // Slots 0 to 4 lie on the first page, 5 to 9 on the second. For slot 7 with the first
            // page in front, this move presses the page button and leaves `nextSlot_` at 7, so
            // that the next search begins there and can press "UnitButton8".
            const bool isInFront = (slot >= cardsOnAPage) == battle_.unitButtons->isSecondPageInFront();
            press(isInFront ? formatted("UnitButton%d", slot + 1) : "PageButton");
            nextSlot_ = isInFront ? slot + 1 : slot;
            return;
        }
    }

    ScriptPlayer& script_;
    kelMorBattleScene& battle_;
    int nextSlot_ = 0;
    bool walks_ = false;
};

}  // namespace

BattleOutcome fightPlainly(ScriptPlayer& script) {
    auto isOver = [&] { return game().battleScene->battleStatus == BattleStatus::ResultFinished; };
    if (!script.waitUntil([&] { return game().battleScene && game().battleScene->hudLayer && !isOver(); }))
        throw ScriptPlayer::Failure("no battle begins");

    // Keeps the scene alive for the summary and the outcome, even when the game drops it during a
    // move.
    const RefPtr<kelMorBattleScene> battle = game().battleScene.get();
    PlainFighter fighter(script, *battle);
    int64_t heroPercent = 100;
    for (int moves = 0; game().battleScene && !isOver(); ++moves) {
        if (moves == mostMoves) throw ScriptPlayer::Failure("the battle doesn't end");
        // Updated during play alone, so the log shows the hero as he last was in the fight: 45 of
        // 60 points give 75, no hero gives 0.
        if (const CBattleUnit* hero = battle->myHero; battle->battleStatus == BattleStatus::Play)
            heroPercent = hero ? 100 * hero->hp / hero->maxHp : 0;
        fighter.move();
        script.frames(secondsToReact);
    }
    const CStageInfo& stage = *game().stageInfo;
    logLine(
        "%s: %s after %.0f of %.0f seconds, the hero has %d%% left",
        battle->battleMode == BattleMode::Stage ? formatted("stage %d-%d", stage.chapter, stage.stageNumber) : "battle",
        battle->battleOutcome == BattleOutcome::Won ? "won" : "lost", battle->elapsedTime, battle->timeLimit,
        heroPercent);
    return battle->battleOutcome;
}
