/*
 * Checks the gauges that show how many points or plays are left, including their countdown, red
 * digits and plus sign. Each test sets points and times in the game, lets frames pass and reads
 * the gauge back from the digit sprites and labels it has drawn. The clock moves only when a test
 * adds to it, so countdowns can be compared to the second.
 */
#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "tests/Classes/common/DrawingTest.h"

using UiType = ActingButtonItem::UiType;

class ActingButtonTest : public DrawingTest {
protected:
    // The base must come first, as it prepares what is filled here. Pictures and texts have to
    // exist before a gauge is made, and the reading helper knows the digits by the names of these
    // pictures.
    void SetUp() override {
        DrawingTest::SetUp();
        files.setTexts("\"ActingButtonItem_000\" = \"in\";");
        for (const char* gauge : {"ui_main_gage_bg.png", "ui_main_gage_mini_bg.png"}) addPicture(gauge, 200, 40);
        for (char digit : std::string_view("0123456789/")) addPicture(formatted("_base_num%c.png", digit), 10, 10);
        hero = addHero(1, 10);
        game->currentHero = hero;
    }
    // The points begin to return at the present moment, so a hero below 10 shows a whole countdown
    // at first. The game's list owns the hero.
    CHeroData* addHero(int id, int points) {
        CHeroData* added = game->heroList.emplace_back(make<CHeroData>());
        added->heroId = id;
        added->actingPoints = points;
        added->maxActingPoints = 10;
        added->lastActingTime = game->GetGameTime();
        return added;
    }
    ActingButtonItem* gauge(UiType type, MenuItem::Function function = {}) {
        auto* button = ActingButtonItem::createWithParentNode(scene, -1, type, function, {.name = "Gauge"});
        frames(2);
        return button;
    }
    /// As the player reads it after the next frame, with "!" behind red digits.
    static std::string read(Node* button) {
        // The digit sprites are met from the last to the first, so each one goes to the front. Its
        // character is the one behind the nine letters of "_base_num". Labels keep their order and
        // follow with a space before each.
        frames(1);
        std::string digits, texts;
        button->forEach([&](Node& node) {
            if (auto* label = dynamic_cast<Label*>(&node); label && label->isVisibleWithParents())
                texts += " " + label->text();
            auto* sprite = dynamic_cast<Sprite*>(&node);
            if (!sprite || !sprite->frame() || !sprite->frame()->name().starts_with("_base_num")) return;
            digits.insert(0, sprite->frame()->name().substr(9, 1) + (sprite->color() == Color3{225, 0, 0} ? "!" : ""));
        });
        return digits + texts;
    }

    CHeroData* hero = nullptr;
};

// A point takes 300 seconds. After 61 there are 239 left, or 03:59. At 301 one point is back and a
// second of the next has passed. At 600 the gauge is full, and the countdown goes. More than the
// maximum turns the points red, but not the maximum itself.
TEST_F(ActingButtonTest, CountsDownToEachPointUntilAllAreBack) {
    Node* button = gauge(UiType::Acting);
    EXPECT_EQ(read(button), "10/10");
    game->setCurrentHeroActingCount(8);
    EXPECT_EQ(read(button), "8/10 in 05:00");
    now += 61;
    EXPECT_EQ(read(button), "8/10 in 03:59");
    now += 240;
    EXPECT_EQ(read(button), "9/10 in 04:59");
    now += 299;
    EXPECT_EQ(read(button), "10/10");
    game->setCurrentHeroActingCount(12);
    EXPECT_EQ(read(button), "1!2!/10");
}

TEST_F(ActingButtonTest, EachKindShowsItsOwnPoints) {
    hero->actingPoints = 4;
    // An attack point takes 1800 seconds, so 1810 give one point and 10 seconds towards the next:
    // 3 becomes 4, with 29:50 left.
    game->userPoint->attackActChargeTime = game->AddGameTimeSec(game->GetGameTime(), -1810);
    struct Case {
        UiType type;
        int stored;
        const char* shown;
    };
    for (auto [type, stored, shown] : {Case{UiType::ActingSmall, 0, " 4/10 in 05:00"},
                                       {UiType::AttackAct, 3, "4/10 in 29:50"},
                                       {UiType::AttackAct, 11, "1!1!/10"},
                                       {UiType::Defence, 2, "2/5"},
                                       {UiType::Defence, 0, "0!/5"},
                                       {UiType::TimeCrevice, 1, "2/3"},
                                       {UiType::TimeCrevice, 4, "0!/3"}}) {
        // The three counters get the same value, but the small gauge still shows the hero's 4.
        // TimeCrevice counts plays already used, so 1 leaves 2 of 3, and 4 leaves 0 rather than
        // -1.
        game->userPoint->attackActPoint = game->userPoint->stagePoint = game->timeCrevicePlayCount = stored;
        EXPECT_EQ(read(gauge(type)), shown);
    }
}

TEST_F(ActingButtonTest, FollowsTheCurrentHeroAndOutlivesHim) {
    game->currentHero = nullptr;
    Node* button = gauge(UiType::Acting);
    EXPECT_EQ(read(button), "");
    addHero(2, 3);
    game->updateCurrentHero(2);
    EXPECT_EQ(read(button), "3/10 in 05:00");

    // With the heroes gone, the gauge keeps the last points without a countdown. The calls that
    // update and stop the action must also cope with having no hero.
    game->heroList.clear();
    frames(2);
    game->updateActing();
    game->stopAction();
    EXPECT_EQ(read(button), "3/10");
}

// Without a function the plus is grey. The tap in the middle must reach the function exactly once,
// although both gauges are in the scene.
TEST_F(ActingButtonTest, ThePlusIsGreyWhenThereIsNothingToBuy) {
    EXPECT_EQ(gauge(UiType::Acting)->childByName("PlusIcon")->color(), (Color3{75, 75, 75}));
    int presses = 0;
    EXPECT_EQ(gauge(UiType::Acting, {scene, [&] { ++presses; }})->childByName("PlusIcon")->color(), Color3{});
    tap({MidX, MidY});
    EXPECT_EQ(presses, 1);
}
