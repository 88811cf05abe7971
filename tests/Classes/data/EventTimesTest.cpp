/*
 * Checks events that run between a start and an end time, with the clock moved by hand. Asking
 * whether an event is on also changes state: it can switch a burning time off, hand a villager the
 * box or take it back. The order of the questions therefore matters.
 */
#include "Classes/village/people/CUnitManager.h"
#include "tests/support/game/GameStateTest.h"

#include <algorithm>

class EventTimesTest : public GameStateTest {
protected:
    _GAME_TIME in(int seconds) const { return game->AddGameTimeSec(game->GetGameTime(), seconds); }

    void addVillagers(int count) {
        for (int key = 1; key <= count; ++key) game->villagers.push_back(make<CUnitManager>(POPULATION_INFO{key}));
    }
    int boxes() const {
        return static_cast<int>(std::ranges::count_if(
            game->villagers, [](const RefPtr<CUnitManager>& villager) { return villager->hasRandomBox; }));
    }
};

TEST_F(EventTimesTest, ABurningTimeWaitsForItsStartAndEndsForGood) {
    constexpr auto type = EBurningTimeType::StageGold;
    game->burningTimes[1] = {.isActive = true, .percent = 20, .start = in(10), .end = in(20)};
    EXPECT_FALSE(game->isBurningTime(type));
    now += 10;
    EXPECT_TRUE(game->isBurningTime(type));
    EXPECT_TRUE(game->isBurningTime());
    EXPECT_FLOAT_EQ(game->getBurningTimeValue(type), 0.2f);
    EXPECT_EQ(game->getBurningTimeValue(EBurningTimeType::BattleGold), 0);
    now += 10;
    // The end second still belongs to the event; it is over one second later.
    EXPECT_TRUE(game->isBurningTime(type));
    now += 1;
    EXPECT_FALSE(game->isBurningTime());
    // Back inside the window, the event stays off, since the check after its end has switched it
    // off.
    now -= 5;
    EXPECT_FALSE(game->isBurningTime(type)) << "until the server sends it again";
}

TEST_F(EventTimesTest, AnIdleVillagerCarriesTheBoxWhileTheEventLasts) {
    game->workerEventStart = in(10);
    game->workerEventEnd = in(20);
    EXPECT_FALSE(game->isWorkerEventTime());

    now += 10;
    EXPECT_TRUE(game->isWorkerEventTime()) << "nobody is there yet";
    addVillagers(3);
    game->villagers[0]->SetWork(nullptr);
    game->villagers[2]->SetWork(nullptr);
    EXPECT_EQ(boxes(), 0);
    // This question hands out the box: no villager had one before it.
    EXPECT_TRUE(game->isWorkerEventTime());
    EXPECT_TRUE(game->villagers[1]->hasRandomBox);

    now += 10;
    EXPECT_TRUE(game->isWorkerEventTime());
    EXPECT_EQ(boxes(), 1);
    now += 1;
    EXPECT_FALSE(game->isWorkerEventTime());
    // Asking again after the end must not send a second request, as the count below shows.
    EXPECT_FALSE(game->isWorkerEventTime());
    EXPECT_EQ(boxes(), 0);
    EXPECT_EQ(requests.count(Command::GetTreasureBoxInfo), 1);
}
