/*
 * Sets stored points and the time of the last action, moves the clock and asks how many points are
 * valid. Points are not counted up while time passes: the valid number is worked out from the
 * stored one and the time gone by, up to the maximum. A hero gains one in 300 seconds. Spending
 * and gifts store a new number and must move the time along with it, so that no progress is lost
 * or counted twice.
 */
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "tests/support/game/GameStateTest.h"

#include <climits>

class ActionPointsTest : public GameStateTest {
protected:
    /// Makes him current, his last action so many seconds ago.
    CHeroData* heroWith(int points, int secondsAgo) {
        auto hero = make<CHeroData>();
        hero->heroId = 1;
        hero->maxActingPoints = 10;
        hero->actingPoints = points;
        hero->lastActingTime = game->AddGameTimeSec(game->GetGameTime(), -secondsAgo);
        // The earlier hero is replaced, so the cases of a loop do not affect each other.
        game->heroList = {hero};
        game->currentHero = hero;
        return hero;
    }
};

TEST_F(ActionPointsTest, ComeBackWithTime) {
    struct Case {
        int points, secondsAgo, valid;
    };
    for (auto [points, secondsAgo, valid] : {
             // 299 seconds are one short of a point. 650 give two, with 50 left over.
             Case{3, 299, 3}, Case{3, 650, 5}, Case{3, 10'000, 10},
             Case{12, 10'000, 12},  // more than the bar holds stays
             Case{3, -650, 5},      // the clocks differ
         }) {
        // A negative number puts the last action into the future. The distance counts, so -650
        // gives as much as 650.
        heroWith(points, secondsAgo);
        EXPECT_EQ(game->getValidActingCount(), valid) << points << ", " << secondsAgo;
    }
    heroWith(3, 0)->lastActingTime = {};
    EXPECT_EQ(game->getValidActingCount(), 10) << "never used";
    EXPECT_EQ(game->getValidActingCount(2), -1) << "not the player's hero";
    // Taking this from the maximum would overflow an int, so it has to be treated as no points
    // before any such sum.
    heroWith(INT_MIN, 0);
    EXPECT_EQ(game->getActingProgressMaxCount(), 10);
    EXPECT_EQ(game->getValidActingCount(), 0);
}

TEST_F(ActionPointsTest, SpendingKeepsTheProgressOfTheNextOne) {
    heroWith(3, 650);
    EXPECT_TRUE(game->useCurrentHeroActingCount(1));
    // 3 and the 2 regained make 5, less 1 spent. The 50 seconds left over still count, so the next
    // point comes after 250 more, not 300.
    EXPECT_EQ(game->getValidActingCount(), 4);
    now += 249;
    EXPECT_EQ(game->getValidActingCount(), 4);
    now += 1;
    EXPECT_EQ(game->getValidActingCount(), 5);

    // Asking for more than there are fails and takes nothing.
    EXPECT_FALSE(game->useCurrentHeroActingCount(6));
    EXPECT_EQ(game->getValidActingCount(), 5);
    EXPECT_TRUE(game->useCurrentHeroActingCount(0));
    EXPECT_TRUE(game->useCurrentHeroActingCount(5)) << "the last ones too";
    EXPECT_EQ(game->getValidActingCount(), 0);
    game->currentHero = nullptr;
    EXPECT_FALSE(game->useCurrentHeroActingCount(1));
}

TEST_F(ActionPointsTest, SpentOnesOfAFullBarDontComeBackAtOnce) {
    struct Case {
        int points, secondsAgo;
    };
    // A full bar gathers no progress, so the time must start at the spending. With the old time
    // kept, the 100,000 seconds would fill the bar again at once.
    for (auto [points, secondsAgo] : {Case{3, 100'000}, Case{10, 100'000}, Case{3, -100'000}}) {
        heroWith(points, secondsAgo);
        EXPECT_TRUE(game->useCurrentHeroActingCount(4));
        EXPECT_EQ(game->getValidActingCount(), 6) << points << ", " << secondsAgo;
        now += 300;
        EXPECT_EQ(game->getValidActingCount(), 7) << points << ", " << secondsAgo;
    }
}

TEST_F(ActionPointsTest, AFullBarThatNothingChangesIsFullAtTheNextLevelToo) {
    CHeroData* hero = heroWith(10, 100'000);
    // Setting the number it already has must not move the time. Otherwise the larger bar would
    // show 10 and not 11.
    game->setCurrentHeroActingCountWrapper(10);
    ++hero->maxActingPoints;
    EXPECT_EQ(game->getValidActingCount(), 11);
}

TEST_F(ActionPointsTest, ComeAsAGiftOrFromTheServer) {
    CHeroData* hero = heroWith(3, 650);
    game->addCurrentHeroActingCount(2);
    // The 2 regained points are stored together with the gift: 3 + 2 + 2. The 50 seconds left over
    // and the 250 below make one more.
    EXPECT_EQ(hero->actingPoints, 7);
    now += 250;
    EXPECT_EQ(game->getValidActingCount(), 8) << "the next one kept its progress";

    game->setCurrentHeroActingCountWrapper(2);
    EXPECT_EQ(game->getValidActingCount(), 2);
    // A negative number is ignored and the 2 points stay.
    game->setCurrentHeroActingCountWrapper(-1);
    EXPECT_EQ(game->getValidActingCount(), 2);
}

TEST_F(ActionPointsTest, AttacksHaveTheirOwn) {
    struct Case {
        int points, secondsAgo, valid;
    };
    // These come back more slowly than a hero's: 4000 seconds give two. The maximum, the surplus
    // above it and a time in the future are treated alike.
    for (auto [points, secondsAgo, valid] :
         {Case{4, 4000, 6}, Case{4, -3600, 6}, Case{4, 100'000, 10}, Case{12, 4000, 12}}) {
        game->userPoint->attackActPoint = points;
        game->userPoint->attackActChargeTime = game->AddGameTimeSec(game->GetGameTime(), -secondsAgo);
        EXPECT_EQ(game->getValidAttackActCount(), valid) << points << ", " << secondsAgo;
    }
}
