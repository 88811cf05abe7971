/*
 * Runs real battles on the sample pack, frame by frame. The constructor prepares folders, key,
 * texts and tables, and seeds the random numbers; an open method then pushes the battle and plays
 * until its status is Play. Only after that does `battle` point to a scene that the other methods
 * can use.
 */
#include "tests/support/game/BattleTest.h"

#include "Classes/battle/field/Placement.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/base/Random.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

BattleTest::BattleTest() {
    // The test's own folder comes first in the list, before the pack.
    Files::setSearchFolders({files.folder.path(), PACK_FOLDER "/packs", PACK_FOLDER "/app"});
    Deployment::override("tableKey", "kelmorkey");
    CLocalizable::getInstance()->reset();
    game->loadImageList(CGlobalData::Load::Everything);
    Random::seed(1);
}

void BattleTest::open(const SampleBattle& sample) {
    prepareSampleBattle(sample);
    openPrepared();
}

void BattleTest::openPrepared() {
    pushBattle();
    battle = game->battleScene;
    EXPECT_TRUE(playUntil(BattleStatus::Play));
}

void BattleTest::openEmptyField() {
    prepareSampleBattle({BattleMode::NoReport});
    game->battleInfo->enemyArmies.clear();
    openPrepared();
    battle->units.removeIf([](const CBattleUnit& unit) { return unit.kind == UnitKind::Gate; });
    // The gates have just left the list of units, so the battle's own pointers to them are cleared
    // as well.
    battle->myGate = battle->enemyGate = nullptr;
}

_WAR_UNIT_INFO BattleTest::cardOf(int armyId, int grade, int level) {
    return warCardOf(armyId, grade, level);
}

CBattleUnit* BattleTest::addArmy(int armyId, Side side, float x) { return addArmy(cardOf(armyId), side, x); }

CBattleUnit* BattleTest::addArmy(const _WAR_UNIT_INFO& card, Side side, float x) {
    // An army heads for the far end of the map: the player's for `mapWidth`, the enemy's for 0.
    Vec2 otherEnd{side == Side::Player ? static_cast<float>(battle->mapWidth) : 0, Lane::middle};
    int deckIndex = battle->placement->addUnitData(card, side);
    return added_.emplace_back(
        battle->placement->addArmy(card, side, deckIndex, {{x, Lane::middle}, otherEnd, ActionCode::Stand}));
}

// Leaves the death to the battle itself, by damage equal to all of the unit's hp.
void BattleTest::kill(CBattleUnit* unit) {
    unit->godTime = false;
    unit->pendingDamage = unit->hp;
}

std::vector<CBattleUnit*> BattleTest::livingArmies(Side side) const {
    std::vector<CBattleUnit*> found;
    for (CBattleUnit* unit : battle->units)
        if (unit->side == side && unit->kind == UnitKind::Army && unit->alive) found.push_back(unit);
    return found;
}

void BattleTest::play(float seconds) { frames(static_cast<int>(std::lround(seconds * 60))); }

// At most 60 frames a second: 30 seconds are 1800. The condition is asked before each frame and
// once more at the end, so one that comes true in the last frame counts, and it must bear being
// asked again.
bool BattleTest::playUntil(const std::function<bool()>& done, float seconds) {
    for (int left = static_cast<int>(seconds * 60); left > 0 && !done(); --left) frames(1);
    return done();
}

bool BattleTest::playUntil(BattleStatus status, float seconds) {
    return playUntil([&] { return battle->battleStatus == status; }, seconds);
}
