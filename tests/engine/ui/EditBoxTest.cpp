#include "engine/ui/EditBox.h"

#include <gtest/gtest.h>

#include "engine/data/Format.h"
#include "tests/support/EngineTest.h"

namespace {

class EditBoxTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        scene->addChild(box);
        box->setPosition(200, 200);
        box->began = unowned([this] { log += "began "; });
        box->changed = unowned([this](EditBox*, const std::string& text) { log += "changed:" + text + " "; });
        box->ended = unowned([this] { log += "ended "; });
        // The number tells how the edit ended: 0 by the return key, 1 by a touch elsewhere or
        // another box, 2 by removal from the scene.
        box->returned = unowned([this](EditBox*, EditBox::End how) { log += formatted("returned:%d ", how); });
        Keyboard::setHandler([this](bool open, Rect) { keyboardOpen = open; });
    }
    void TearDown() override {
        EngineTest::TearDown();
        // The handler is shared and captures this fixture, so it must not outlive it. It is
        // cleared last, in case tearing down the scene still closes a keyboard.
        Keyboard::setHandler({});
    }

    std::string events() { return std::exchange(log, ""); }

    RefPtr<EditBox> box = EditBox::create({200, 40});
    std::string log;
    bool keyboardOpen = false;
};

}  // namespace

TEST_F(EditBoxTest, TellsEachStepOfAnEdit) {
    tap({200, 200});
    EXPECT_EQ(events(), "began ");
    EXPECT_TRUE(keyboardOpen);
    EditBox::type("성a");
    EditBox::eraseBackwards();
    EXPECT_EQ(events(), "changed:성a changed:성 ");
    // A text set by code is not reported as a change; only the player's input is.
    box->setText("by code");
    EXPECT_EQ(events(), "");
    EditBox::pressReturn();
    EXPECT_EQ(events(), "ended returned:0 ");
    EXPECT_FALSE(keyboardOpen);
    // With no edit under way, typed text goes nowhere.
    EditBox::type("nobody hears");
    EXPECT_EQ(box->text(), "by code");
}

TEST_F(EditBoxTest, EndsOnceByATouchElsewhereOrAnotherBox) {
    tap({200, 200});
    // A second touch on the same box neither ends the edit nor begins another.
    tap({210, 200});
    events();
    tap({600, 600});
    EXPECT_EQ(events(), "ended returned:1 ");
    tap({600, 600});
    EXPECT_EQ(events(), "");

    box->openKeyboard();
    events();
    auto other = EditBox::create({50, 50});
    other->openKeyboard();
    EXPECT_EQ(events(), "ended returned:1 ");
    EXPECT_EQ(EditBox::edited(), other);
}

TEST_F(EditBoxTest, OpensByCodeWhenHiddenAndDisabled) {
    box->setEnabled(false);
    tap({200, 200});
    EXPECT_EQ(events(), "");
    box->setVisible(false);
    box->openKeyboard();
    EditBox::type("Guild");
    EXPECT_EQ(box->text(), "Guild");
    // The disabled box does not take this tap even at its own place, so it counts as a touch
    // elsewhere and ends the edit with 1.
    tap({200, 200});
    EXPECT_EQ(events(), "began changed:Guild ended returned:1 ");
}

TEST_F(EditBoxTest, TakesOnlyWhatItIsFor) {
    box->setMaxLength(4);
    box->openKeyboard();
    EditBox::type("An\n\tÄnne");
    // The line break and the tab leave one space between them. The limit counts characters, not
    // bytes: A, n, space and Ä are four.
    EXPECT_EQ(box->text(), "An Ä");
    box->setText("");
    box->setDigitsOnly(true);
    EditBox::type("1a2-3 45");
    EXPECT_EQ(box->text(), "1234");
    events();
    EditBox::type("5");
    // A character beyond the limit changes nothing, so no event is sent.
    EXPECT_EQ(events(), "");
}

TEST_F(EditBoxTest, TakesOnlyWhatATextCanShow) {
    box->setMaxLength(6);
    box->openKeyboard();
    // Emoji that are joined, tinted and varied, and one as some phones hand it over: in halves.
    EditBox::type("é👨‍👩‍👧한👍🏽1️⃣\xED\xA0\xBD\xED\xB1\x8D\u200Bあ𠮷 “");
    // Of the keycap just its digit remains. The six characters kept fill the limit of 6, so the
    // quotation mark no longer has room.
    EXPECT_EQ(box->text(), "é한1あ𠮷 ");
    events();
    box->setText("");
    EditBox::type("🏰");
    EXPECT_EQ(events(), "");
}

TEST_F(EditBoxTest, APhoneAlsoTakesBackWhatWasRefused) {
    struct Case {
        const char* before;
        const char* typed;
        int backspaces;
        const char* left;
    };
    // The phone's own field still holds what the box refused, and its backspaces come one for each
    // UTF-16 unit. With "abcdef" and a limit of 4, two backspaces use up the refused f and e, and
    // the third removes d. The thumb and the rare ideograph are two units each, so "a👍b" needs
    // three to get back to "a".
    for (auto [before, typed, backspaces, left] : {
             Case{"", "abcdef", 2, "abcd"},
             Case{"", "abcdef", 3, "abc"},
             Case{"old", "xy", 4, "o"},
             Case{"", "a👍b", 3, "a"},
             Case{"", "a\xED\xA0\xBD\xED\xB1\x8D", 2, "a"},  // the same in halves
             Case{"", "a𠮷", 2, "a"},
             Case{"", "a", 5, ""},
         }) {
        box->setMaxLength(4);
        box->setText(before);
        box->openKeyboard();
        EditBox::type(typed);
        for (int i = 0; i < backspaces; ++i) EditBox::takeBack();
        EXPECT_EQ(box->text(), left) << before << " " << typed;
        // Ends this edit, so the next case starts without refused characters left to take back.
        box->closeKeyboard();
    }
}

TEST_F(EditBoxTest, SpacesAtTheEndGoWithTheKeyboard) {
    box->openKeyboard();
    EditBox::type(" King Arthur \u3000 ");
    events();
    EditBox::pressReturn();
    // Spaces go from the end alone, the wide U+3000 among them, and the leading one stays. The
    // trimmed text is reported before the end of the edit.
    EXPECT_EQ(events(), "changed: King Arthur ended returned:0 ");
}

TEST_F(EditBoxTest, ATouchAsksAgainForAKeyboardThatThePlayerPutAway) {
    tap({200, 200});
    // Plays the part of a player who puts the keyboard away without the box being told. The next
    // touch has to ask for it again but must not begin a second edit.
    keyboardOpen = false;
    tap({210, 200});
    EXPECT_TRUE(keyboardOpen);
    EXPECT_EQ(events(), "began ");
}

TEST_F(EditBoxTest, ShowsTheEndOfALongTextWhileItIsTypedAndThenItsBeginning) {
    std::string text = "성" + std::string(50'000, 'x') + "end";
    // Finds the label with the typed text by passing over the placeholder, which is a label child
    // as well.
    auto shown = [&] {
        std::string found;
        for (Node* child : box->children())
            if (auto* label = dynamic_cast<Label*>(child); label && label != box->placeholderLabel())
                found = label->text();
        return found;
    };
    box->openKeyboard();
    EditBox::type(text);
    EXPECT_EQ(box->text(), text);
    EXPECT_TRUE(shown().ends_with("xend"));
    // The label is given a short visible piece, not all 50,000 characters: the end during typing,
    // the beginning afterwards.
    EXPECT_LT(shown().size(), 50u);
    EditBox::pressReturn();
    EXPECT_TRUE(shown().starts_with("성x"));
    EXPECT_LT(shown().size(), 50u);
}

TEST_F(EditBoxTest, RemovalClosesTheKeyboard) {
    box->openKeyboard();
    box->removeFromParent();
    EXPECT_FALSE(keyboardOpen);
    EXPECT_EQ(EditBox::edited(), nullptr);
    EXPECT_EQ(events(), "began ended returned:2 ");
}
