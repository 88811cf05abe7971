/*
 * Checks the order in which armies are summoned and the starting values of a hero's formation. The
 * order is a fixed row of 20 places that hold slot numbers or none; tests write into it directly,
 * apply, release or close gaps, and compare what order returns.
 */
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "tests/support/game/GameStateTest.h"

class FormationTest : public GameStateTest {
protected:
    /// The entries of the summon order up to the last that is taken.
    std::vector<int> order() const {
        std::vector<int> entries(formation->summonSequence.begin(), formation->summonSequence.end());
        while (!entries.empty() && entries.back() == CArmyFormationInfo::none) entries.pop_back();
        return entries;
    }

    // Initialized when the fixture is constructed, before SetUp, so game must exist by then.
    const RefPtr<CArmyFormationInfo> formation = game->summonFormation;
    static constexpr int none = CArmyFormationInfo::none;
};

TEST_F(FormationTest, ArmiesJoinTheSummonOrderBehindThoseInIt) {
    auto army = make<CArmyData>();
    for (int slot : {1, 2, 5, 8}) game->defenseArmySlots[slot] = army;
    for (int slot : {1, 3, 5, 8}) game->defenseSlotOpen[slot] = true;
    // Slot 8 waits behind two gaps. It moves to the front, and 5 and 1, the other slots both open
    // and filled, go behind it; the next free place is then 3.
    formation->summonSequence[2] = 8;
    formation->applyRandomSummonSequence();
    EXPECT_EQ(order(), (std::vector{8, 5, 1})) << "slot 2 is closed, slot 3 empty";
    EXPECT_EQ(formation->findSummonSequenceIndex(), 3);

    formation->summonSequence.fill(8);
    formation->applyRandomSummonSequence();
    EXPECT_EQ(order(), std::vector(20, 8)) << "no room";
    EXPECT_EQ(formation->findSummonSequenceIndex(), -1);
}

TEST_F(FormationTest, AReleasedArmyLeavesGapsUntilTheyAreClosed) {
    // Slot 3 stands at places 0, 2 and 4. Releasing it empties all three, and order drops the last
    // because it trails.
    for (int place = 0; place < 5; ++place) formation->summonSequence[place] = std::array{3, 4, 3, 7, 3}[place];
    formation->releaseSummonSequence(3);
    EXPECT_EQ(order(), (std::vector{none, 4, none, 7}));
    formation->resortSummonSequence();
    EXPECT_EQ(order(), (std::vector{4, 7}));
    EXPECT_TRUE(formation->isReadySummonSequence(7));
    EXPECT_FALSE(formation->isReadySummonSequence(3));
}

TEST_F(FormationTest, StartsWithTheLowestValuesAllowed) {
    Value defense;
    defense.set({"PlunderTime", "Min"}, 60);
    defense.set({"WallHP", "Min"}, 50);
    load(TableKind::Heroes, {{"Defense", defense}});
    // A copy, so the reset leaves the game's own formation as it was.
    CHeroFormationInfo edited = *game->heroFormation;
    edited.defenseMode = 1;
    edited.resetFormationInfo();
    EXPECT_EQ(edited.plunderTime, 60);
    EXPECT_EQ(edited.wallHP, 50);
    EXPECT_EQ(edited.defenseMode, 1) << "where the hero stands is kept";
    EXPECT_FALSE(edited == *game->heroFormation);
}
