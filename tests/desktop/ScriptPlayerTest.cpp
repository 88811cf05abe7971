/*
 * Plays small scripts on a made-up screen and checks how ScriptPlayer finds, presses, awaits and
 * reports things. SampleGame holds the scene and notes presses, texts and changes of foreground in
 * its log, which the tests compare with what the script should have caused. FastGame runs it in
 * steps of its own clock, so that long waits take little real time. The fixture starts the game
 * and draws one frame before each test; play() expects success or failure as the test says, while
 * failure() demands a failure and returns its first line.
 */
#include "desktop/script/ScriptPlayer.h"

#include "desktop/script/PlayedGame.h"
#include "desktop/script/Screen.h"
#include "engine/base/Background.h"
#include "engine/base/Clock.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/services/Files.h"
#include "engine/text/RichText.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Menu.h"
#include "engine/ui/Widgets.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace {

/// A screen that notes what happens on it.
struct SampleGame : Application {
    bool launched() override {
        scene = Scene::create();
        Director::runScene(scene);
        return true;
    }
    void enteredBackground() override { log.push_back("away"); }
    void returnedToForeground() override { log.push_back("back"); }

    Button* addButton(const std::string& title, Vec2 place) {
        auto button = Button::create();
        button->setContentSize({200, 60});
        button->setTitle(title);
        button->setPosition(place);
        button->setAnchor({0.5f, 0.5f});
        button->setClickHandler(unowned([this, title] { log.push_back(title); }));
        scene->addChild(button);
        return button;
    }

    RefPtr<Scene> scene;
    std::vector<std::string> log;
};

using Log = std::vector<std::string>;

class ScriptPlayerTest : public testing::Test {
protected:
    ScriptPlayerTest() {
        // Clears what an earlier test has left in the Director, which is shared by all; only then
        // can the scene be started.
        Director::reset();
        game.start();
        game.frame();
    }
    ~ScriptPlayerTest() override {
        // Lets go of the scene before the Director is reset.
        sample.scene = nullptr;
        Director::reset();
    }

    // No such file has to exist: the path names the script in messages, as in test:1, and tells
    // where the search for included scripts begins.
    bool play(std::string_view script) { return player.play(script, folder / "village/test"); }
    /// The first line of what a failing script says.
    std::string failure(std::string_view script) {
        EXPECT_FALSE(play(script)) << script;
        // Without a line break find() gives npos, and substr() then takes the whole text.
        return player.failure().substr(0, player.failure().find('\n'));
    }

    TestFolder folder;
    CaughtLog log;
    // Keep this order: the game is built on the sample and the player on the game, and they are
    // destroyed the other way round.
    SampleGame sample;
    FastGame game{sample, 1'000'000};
    ScriptPlayer player{game, folder.path()};
};

TEST_F(ScriptPlayerTest, ButtonsArePressedByTextNameTagAndNumber) {
    sample.addButton("Buy", {300, 500});
    sample.addButton("Sell", {300, 300})->setName("SellButton");
    Button* build = sample.addButton("Build a\nhouse", {300, 100});
    build->setTag(-7);
    auto item = MenuItem::create({100, 50}, unowned([this] { sample.log.push_back("item"); }));
    item->setName("MenuItem");
    auto menu = Menu::create({item});
    menu->setPosition(800, 300);
    sample.scene->addChild(menu);

    // Comments, empty lines and blanks at the ends are skipped. #-7 finds a tag, the star also
    // covers a line break, and [2] takes the second match: B* fits both Build and Buy, and Buy is
    // the second.
    EXPECT_TRUE(
        play("# a comment\n\n  press Buy  \npress SellButton\npress #-7\npress Build*house\npress MenuItem\n"
             "press B*[2]"));
    EXPECT_EQ(sample.log, (Log{"Buy", "Sell", "Build a\nhouse", "Build a\nhouse", "item", "Buy"}));
    EXPECT_EQ(failure("expect Buy\npress Buy[2]"), "test:2: 'Buy[2]' can't be found");
}

TEST_F(ScriptPlayerTest, APressFailsWhenSomethingElseTakesTheTouch) {
    Button* covered = sample.addButton("Covered", {300, 500});
    auto popup = ColorLayer::create({0, 0, 0, 100});
    popup->setName("Popup");
    TouchListener* touches = popup->addTouchListener();
    touches->swallows = true;
    // Claims each touch, wherever it falls, so nothing below the layer gets one.
    touches->began = [] { return true; };
    sample.scene->addChild(popup, 5);
    EXPECT_EQ(failure("press Covered"), "test:1: 'Covered' is there, but the touch goes to 'Popup'");

    // What a disabled button lets through to the screen behind it was no press.
    popup->setZOrder(-1);
    covered->setEnabled(false);
    EXPECT_EQ(failure("press Covered"), "test:1: 'Covered' is there, but the touch goes to 'Popup'");
    covered->setEnabled(true);
    EXPECT_TRUE(play("press Covered"));

    // Half covered is still to be pressed.
    popup->setZOrder(5);
    // The layer now reaches to x = 310. The button spans 200 to 400, so its middle at 300 is
    // covered and the press has to find the free part on the right.
    popup->setContentSize({310, 720});
    touches->began = unowned([popup](Touch& touch) { return popup->containsWorld(touch.position()); });
    EXPECT_TRUE(play("press Covered"));
    EXPECT_EQ(sample.log, (Log{"Covered", "Covered"}));
}

TEST_F(ScriptPlayerTest, ItWaitsForWhatComesLater) {
    sample.scene->scheduleOnce("later", 9, [this](float) { sample.addButton("Late", {300, 300}); });
    EXPECT_TRUE(play("press Late"));
    EXPECT_EQ(sample.log, Log{"Late"});
    // Something that comes after 9 seconds is awaited and something after 11 is not, so the
    // player's patience lies between them.
    sample.scene->scheduleOnce("later", 11, [this](float) { sample.addButton("Too late", {300, 300}); });
    EXPECT_EQ(failure("expect Too late"), "test:1: 'Too late' can't be seen");
}

TEST_F(ScriptPlayerTest, OnlyWhatCanBeSeenIsExpected) {
    Button* button = sample.addButton("Here", {300, 300});
    EXPECT_TRUE(play("expect Here"));
    button->setVisible(false);
    EXPECT_EQ(failure("expect Here"), "test:1: 'Here' can't be seen");
    button->setVisible(true);
    // Above the upper edge of the screen: visible by its flag, yet not to be seen.
    button->setPosition(300, 900);
    failure("expect Here");

    auto list = ListView::create({200, 100});
    for (const char* text : {"first", "second"}) {
        // Each row is as large as the list itself, so only one fits. Dragging up by 100 brings the
        // second into view.
        auto row = Label::create(text, "", 20, {200, 100});
        list->append(row);
    }
    sample.scene->addChild(list);
    EXPECT_TRUE(play("expect first"));
    failure("expect second");
    EXPECT_TRUE(play("drag 100 20 100 120 0.5\nexpect second"));
}

TEST_F(ScriptPlayerTest, WhatLiesBelowTheFrameOfAPopupIsNeitherSeenNorGone) {
    sample.addButton("Below", {640, 360});
    sample.addButton("Beside", {100, 650});
    auto frame = Sprite::create();
    frame->setFrame(make<SpriteFrame>(Texture::fromImage(Image::filled(4, 4, {}), "frame.png"), Rect(0, 0, 4, 4)));
    frame->setName("Frame");
    // Four points scaled by 100 make a frame of 400 by 400 around the middle. It covers Below at
    // 640,360 but not Beside at 100,650.
    frame->setScale(100);
    frame->setPosition(640, 360);
    auto popup = ColorLayer::create({0, 0, 0, 0});
    popup->addChild(frame);
    sample.scene->addChild(popup);
    // Added after the pop-up, so it lies in front of it and counts as seen.
    sample.addButton("Above", {640, 300});

    EXPECT_TRUE(play("expect Beside\nexpect Frame\nexpect Above"));
    EXPECT_EQ(failure("expect Below"), "test:1: 'Below' lies below a pop-up");
    // A covered button is still in the scene, so neither expect nor gone may succeed.
    EXPECT_EQ(failure("gone Below"), "test:1: 'Below' is still there");
    // Both commands have to wait these two seconds until the pop-up is removed.
    popup->run(act::sequence({act::wait(2), act::removeSelf()}));
    EXPECT_TRUE(play("gone Frame\nexpect Below"));
}

TEST_F(ScriptPlayerTest, AShotLogsMisplacedTexts) {
    auto write = [&](const char* text, Vec2 place, Size box = {}) {
        auto label = Label::create(text, "", 30, box);
        label->setAnchor({});
        label->setPosition(place);
        sample.scene->addChild(label);
    };
    // The box is 600 wide but the letters fill only its beginning, so the text at 300 covers
    // nothing while Food at 120 does.
    write("Gold", {100, 100}, {600, 0});
    write("in the empty part of its box", {300, 100});
    write("Food", {120, 105});
    write("Far too long", {1200, 300});
    // The same text shifted by one point is taken as a shadow and not reported.
    write("Shadow", {101, 499});
    write("Shadow", {100, 500});
    log.lines.clear();
    EXPECT_TRUE(play("shot a.png"));
    // Keeps only what was said about this picture; other lines of the log don't matter here.
    std::erase_if(log.lines, [](const std::string& line) { return !line.starts_with("a.png"); });
    EXPECT_EQ(log.lines, (Log{R"(a.png: "Food" covers "Gold")", R"(a.png: "Far too long" leaves the screen)"}));
}

TEST_F(ScriptPlayerTest, ScriptsIncludeWhatLiesBesideAndAboveThem) {
    sample.addButton("Buy", {300, 500});
    sample.addButton("Sell", {300, 300});
    // Trade.play lies in the folder of the test's own script, whereas Sell.play is found in steps,
    // a folder beside that one.
    folder.write("village/Trade.play", "press Buy\ninclude Sell.play");
    folder.write("steps/Sell.play", "press Sell");
    folder.write("steps/Wrong.play", "\nexpect Steal");
    folder.write("steps/Circle.play", "include Circle.play");
    EXPECT_TRUE(play("include Trade.play\npress Buy"));
    EXPECT_EQ(sample.log, (Log{"Buy", "Sell", "Buy"}));
    EXPECT_EQ(failure("include Wrong.play"), "Wrong.play:2: 'Steal' can't be seen");
    EXPECT_EQ(failure("include Circle.play"), "Circle.play:1: the scripts include each other");
    EXPECT_EQ(failure("include None.play"), "test:1: there is no file 'None.play'");
}

TEST_F(ScriptPlayerTest, TextsAreTyped) {
    auto box = EditBox::create({300, 50});
    box->setName("Nickname");
    box->setPosition(640, 360);
    box->returned = unowned([this](EditBox* edited) { sample.log.push_back(edited->text()); });
    sample.scene->addChild(box);
    EXPECT_EQ(failure("type Arthur"), "test:1: no edit box was pressed");
    // The box keeps both blanks as typed, yet expect finds the text with a single one.
    EXPECT_TRUE(play("press Nickname\ntype King  Arthur\nenter\nexpect King Arthur"));
    EXPECT_EQ(sample.log, Log{"King  Arthur"});

    sample.scene->setKeyListener(
        unowned([this](Key key) { sample.log.push_back(key == Key::Back ? "back key" : "?"); }));
    // The first back closes the edit box, which hands over its unchanged text once more. Only the
    // second reaches the scene's key listener.
    EXPECT_TRUE(play("press Nickname\nback\nback"));
    EXPECT_EQ(sample.log, (Log{"King  Arthur", "King  Arthur", "back key"}));
}

TEST_F(ScriptPlayerTest, TimePassesForTheGameAndItsClock) {
    int64_t before = Clock::seconds();
    auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(play("wait 60\naway 300"));
    // 60 seconds of waiting and 300 of being away make 360 on the game's clock.
    EXPECT_NEAR(static_cast<double>(Clock::seconds() - before), 360, 1);
    EXPECT_EQ(sample.log, (Log{"away", "back"}));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20));
}

TEST_F(ScriptPlayerTest, AnswersTakeNoneOfTheGamesTime) {
    double asked = game.seconds();
    double answered = 0;
    // Sleeps for 0.2 real seconds. On the game's clock the answer must come within 0.05, so the
    // game has to stand still while the work is under way.
    Background::run([] { std::this_thread::sleep_for(std::chrono::milliseconds(200)); },
                    [&] { answered = game.seconds(); });
    EXPECT_TRUE(play("wait 1"));
    EXPECT_NEAR(answered, asked, 0.05);
}

TEST_F(ScriptPlayerTest, PicturesAndListsAreSaved) {
    sample.addButton("Buy", {300, 500})->setName("BuyButton");
    EXPECT_TRUE(play("shot screen.png\ntree lists/screen.txt"));
    EXPECT_EQ(Image::measure(Files::read(folder / "screen.png")), Director::size);
    // Children are indented by two more blanks than their parent.
    EXPECT_NE(Files::read(folder / "lists/screen.txt").find("\n  BuyButton (300, 500) 200 x 60\n    (300, 500)"),
              std::string::npos);

    failure("expect Sell");
    // After the first line the failure also tells what could be seen instead, and a picture of the
    // screen is saved.
    EXPECT_EQ(player.failure(), "test:1: 'Sell' can't be seen\nTo be seen: \"Buy\", BuyButton");
    EXPECT_FALSE(Files::read(folder / "failed.png").empty());
}

TEST_F(ScriptPlayerTest, AScriptWithAMistakeIsNotBegun) {
    sample.addButton("Buy", {300, 500});
    for (auto [script, message] : {std::pair{"press Buy\njump", "test:2: there is no command 'jump'"},
                                   {"press Buy\npress", "test:2: press what?"},
                                   {"press Buy\nwait long", "test:2: 'long' is no number"},
                                   {"press Buy\ntap 1", "test:2: tap takes 2 numbers"}})
        EXPECT_EQ(failure(script), message);
    EXPECT_TRUE(sample.log.empty());
}

TEST_F(ScriptPlayerTest, TheEndOfTheGameEndsTheScript) {
    sample.addButton("Leave", {300, 500})->setClickHandler([] { Director::end(); });
    EXPECT_EQ(failure("press Leave\nwait 1"), "test:2: the game has ended");
    // Undoes the end of the game, so that the player can go on with the next script.
    Director::reset();
    // Unlike a game that ends by itself, quit is a success, even with a line left to play.
    EXPECT_TRUE(play("quit\nwait 1"));
    EXPECT_TRUE(game.hasEnded());
}

TEST_F(ScriptPlayerTest, RichTextsAreFoundAsAWhole) {
    // The colour tags divide the text into pieces, but the script looks for the sentence as a
    // player reads it.
    sample.scene->addChild(RichText::create("You win <color=FF0000>500</color> gold", "", 20, {}));
    EXPECT_TRUE(play("expect You win 500 gold"));
}

}  // namespace
