#pragma once

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "desktop/session/SampleBattle.h"
#include "tests/support/game/GameStateTest.h"

#include <functional>

/// A real battle with the sample pack, without a window or a server, the same at every run.
///
///     openEmptyField();
///     CBattleUnit* archer = addArmy(9, Side::Player, 500);
///     CBattleUnit* knight = addArmy(6, Side::Enemy, 700);
///     EXPECT_TRUE(playUntil([&] { return knight->hp < knight->maxHp; }));
class BattleTest : public GameStateTest {
protected:
    BattleTest();

    /// Plays its opening, up to the first frame of play.
    void open(const SampleBattle& sample = {});
    /// The same for a battle record that the test has filled or changed.
    void openPrepared();
    /// A battle that never ends, with nobody on the field but the player's hero, who waits outside.
    void openEmptyField();

    static _WAR_UNIT_INFO cardOf(int armyId, int grade = 2, int level = 15);
    /// With a card of its own in the deck. It stands on the middle lane, and marches on by itself.
    CBattleUnit* addArmy(int armyId, Side side, float x);
    CBattleUnit* addArmy(const _WAR_UNIT_INFO& card, Side side, float x);
    /// At the next move step.
    static void kill(CBattleUnit* unit);
    std::vector<CBattleUnit*> livingArmies(Side side) const;

    static void play(float seconds);
    [[nodiscard]] static bool playUntil(const std::function<bool()>& done, float seconds = 30);
    [[nodiscard]] bool playUntil(BattleStatus status, float seconds = 30);

    WeakPtr<kelMorBattleScene> battle;

private:
    /// A test may look at its units after they have left the field.
    std::vector<RefPtr<CBattleUnit>> added_;
};
