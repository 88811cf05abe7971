/*
 * Runs the game loop against SDL's real event queue, with events the tests push themselves.
 * ShortGame goes through a whole run of the window, while OpenWindowTest starts a loop and turns
 * it step by step, so a test decides which events meet in one turn. PhoneKeyboardTest adds an open
 * edit box on a pretended phone. The pace of frames is checked without a window, against a
 * calculated display.
 */
#include "engine/draw/Window.h"

#include "engine/draw/FramePace.h"
#include "engine/scene/Application.h"
#include "engine/services/Platform.h"
#include "engine/ui/EditBox.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

#include <SDL.h>

#include <cmath>
#include <filesystem>
#include <optional>

/// In place of SDL's own function: whether the tests run on a phone.
static bool isPhone = false;
SDL_bool SDL_HasScreenKeyboardSupport() { return isPhone ? SDL_TRUE : SDL_FALSE; }

namespace {

class WindowTest : public EngineTest {};

// Asks the director to end in its third frame. The scene is set up even when launched returns
// false, so a count of 0 shows that no frame was run.
struct ShortGame : Application {
    explicit ShortGame(bool starts) : starts(starts) {}
    bool launched() override {
        Director::runScene(scene);
        scene->schedule("count", 0, [this](float seconds) {
            EXPECT_LE(seconds, 0.1f);
            if (++frames == 3) Director::end();
        });
        return starts;
    }

    bool starts;
    int frames = 0;
    RefPtr<Scene> scene = Scene::create();
};

TEST_F(WindowTest, RunsTheGameUntilItEnds) {
    ShortGame game(true);
    EXPECT_TRUE(Window::run(game));
    EXPECT_EQ(game.frames, 3);
}

TEST_F(WindowTest, EndsAtOnceWhenTheGameCannotStart) {
    ShortGame game(false);
    EXPECT_FALSE(Window::run(game));
    EXPECT_EQ(game.frames, 0);
}

TEST_F(WindowTest, EveryFrameIsShownForAsLongAsTheOthers) {
    struct Case {
        double displayRate;  // it shows a frame at its next moment, and holds the game up until then
        int momentsPerFrame;
    };
    for (auto [displayRate, momentsPerFrame] : {Case{59.9, 1}, Case{60, 1}, Case{60.1, 1}, Case{120, 2}}) {
        constexpr double working = 0.01;
        constexpr double wakingLate = 0.0001;
        FramePace pace;
        double now = 1;
        double shown = 0;
        int uneven = 0;
        // At 60.1 moments a second a strict pace of 60 would fall 2000 * 0.028 ms = 55 ms behind,
        // more than three moments, so 2000 frames are enough to show a drift.
        for (int frame = 0; frame < 2000; ++frame) {
            using Seconds = std::chrono::duration<double>;
            FramePace::Time::time_point due = pace.next(
                FramePace::Time::time_point(std::chrono::duration_cast<FramePace::Time::duration>(Seconds(now))));
            double start = Seconds(due.time_since_epoch()).count();
            if (start > now) now = start + wakingLate;
            // The frame appears at the first moment after its work is done. At 120 a second the
            // work takes 1.2 moments, so from moment 122 it reaches 123.2 and is shown at 124.
            double moment = std::floor((now + working) * displayRate) + 1;
            // The first two frames are left out: shown has no earlier moment to begin with, and
            // the pace has only just started.
            uneven += frame > 1 && std::lround(moment - shown) != momentsPerFrame;
            shown = moment;
            now = moment / displayRate;
        }
        EXPECT_EQ(uneven, 0) << displayRate;
    }
}

class OpenWindowTest : public WindowTest {
protected:
    struct Game : Application {
        bool launched() override { return true; }
    };

    void SetUp() override {
        WindowTest::SetUp();
        ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
        ASSERT_TRUE(loop.start());
        TouchListener* touches = scene->addTouchListener();
        touches->began = unowned([&](Touch&) {
            heard += "began ";
            return true;
        });
        touches->ended = unowned([&] { heard += "ended "; });
        touches->cancelled = unowned([&] { heard += "cancelled "; });
    }
    void TearDown() override {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        WindowTest::TearDown();
    }

    void happens(Uint32 type, SDL_TouchID device = 1) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.touchId = device;
        SDL_PushEvent(&event);
        loop.turn();
    }

    // The loop refers to the game, so the game has to be declared first.
    Game game;
    GameLoop loop{game};
    std::string heard;
};

// Leaving the screen cancels the touch, so the finger that is lifted afterwards must not end it a
// second time.
TEST_F(OpenWindowTest, AFingerIsLetGoWhenTheGameLeavesTheScreen) {
    for (Uint32 type : {SDL_FINGERDOWN, SDL_APP_WILLENTERBACKGROUND, SDL_FINGERUP, SDL_APP_DIDENTERFOREGROUND})
        happens(type);
    loop.turn();
    EXPECT_EQ(heard, "began cancelled ");
}

TEST_F(OpenWindowTest, AMouseThatIsRepeatedAsATouchIsNoSecondFinger) {
    for (Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) happens(type, SDL_MOUSE_TOUCHID);
    EXPECT_EQ(heard, "");
}

TEST_F(OpenWindowTest, ATextIsLeftWhenThePhonePutsItsKeyboardAway) {
    auto box = EditBox::create({200, 40});
    scene->addChild(box);
    std::optional<EditBox::End> end;
    box->returned = unowned([&](EditBox*, EditBox::End how) { end = how; });
    scene->setKeyListener(unowned([&] { heard += "back "; }));
    auto backKey = [&](Uint32 type) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = SDLK_AC_BACK;
        SDL_PushEvent(&event);
        loop.turn();
    };

    box->openKeyboard();
    backKey(SDL_KEYDOWN);
    EXPECT_TRUE(box->isEditing());
    // Stands for the phone closing its keyboard. The box notices in the next turn, between the
    // press of the back key and its release.
    SDL_StopTextInput();
    loop.turn();
    EXPECT_EQ(end, EditBox::End::ByCode);
    // The same press doesn't close the screen as well. The next one does.
    backKey(SDL_KEYUP);
    EXPECT_EQ(heard, "");
    for (Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) backKey(type);
    EXPECT_EQ(heard, "back ");
}

class PhoneKeyboardTest : public OpenWindowTest {
protected:
    void SetUp() override {
        OpenWindowTest::SetUp();
        isPhone = true;
        scene->addChild(box);
        box->openKeyboard();
    }
    // isPhone is shared by the whole program, so it is put back for the tests that follow.
    void TearDown() override {
        isPhone = false;
        OpenWindowTest::TearDown();
    }

    // Only queues the events, like type, so that several keys and texts can meet in the same turn
    // of the loop.
    static void press(SDL_Keycode key, int times = 1) {
        SDL_Event event{};
        event.key.keysym.sym = key;
        for (int i = 0; i < 2 * times; ++i) {
            event.type = i % 2 == 0 ? SDL_KEYDOWN : SDL_KEYUP;
            SDL_PushEvent(&event);
        }
    }
    static void type(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    }

    RefPtr<EditBox> box = EditBox::create({200, 40});
};

// 5 and 4 characters exceed the limit of 8 until the last 4 give way to 3. If the text were cut
// while typing, the 4 backspaces would also take the full stop.
TEST_F(PhoneKeyboardTest, AWordMayBeTooLongUntilItIsComposed) {
    box->setMaxLength(8);
    type("九時から。");
    type("よろしく");
    press(SDLK_BACKSPACE, 4);
    type("宜しく");
    loop.turn();
    EXPECT_EQ(box->text(), "九時から。宜しく");
}

// Return followed by text is a break in a paste, so the box can't close at once. Return alone
// closes it within two turns.
TEST_F(PhoneKeyboardTest, ABreakInAPastedTextIsNoReturnKey) {
    press(SDLK_RETURN);
    loop.turn();
    type("Tonight\nat nine");
    for (int frame = 0; frame < 3; ++frame) loop.turn();
    EXPECT_TRUE(box->isEditing());
    EXPECT_EQ(box->text(), "Tonight at nine");

    press(SDLK_RETURN);
    for (int frame = 0; frame < 2; ++frame) loop.turn();
    EXPECT_FALSE(box->isEditing());
}

TEST_F(PhoneKeyboardTest, ATouchComesAfterTheReturnKeyBeforeIt) {
    std::optional<EditBox::End> end;
    box->returned = unowned([&](EditBox*, EditBox::End how) { end = how; });
    press(SDLK_RETURN);
    // Return and the touch arrive in one turn, so the waiting key has to be settled before the
    // touch is handled.
    happens(SDL_FINGERDOWN);
    EXPECT_EQ(end, EditBox::End::ReturnKey);
}

TEST_F(OpenWindowTest, AnAddressIsRefusedOnlyWhenNoProgramOpensIt) {
    const TestFolder programs;
    // Copied, because setenv may invalidate what getenv returned.
    const std::string path = getenv("PATH");
    setenv("PATH", ("/nowhere:" + programs.path()).c_str(), 1);
    EXPECT_FALSE(Platform::openAddress("http://127.0.0.1/"));
    std::filesystem::permissions(programs.write("xdg-open", "#!/bin/sh\n"), std::filesystem::perms::owner_all);
    EXPECT_TRUE(Platform::openAddress("http://127.0.0.1/"));
    setenv("PATH", path.c_str(), 1);
}

}  // namespace
