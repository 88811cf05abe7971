/*
 * Checks the popups that come with a frame: how they appear, how they close and what their frames
 * contain. Showing a popup can register a code for the back key, and closing it takes that code
 * away again, so popups and the back key share state that the fixture resets before and after each
 * test. Size checks rely on the frame being centred in a scene of 1280 by 720.
 */
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/BrownAlertPopupLayer.h"
#include "tests/Classes/common/AlertTest.h"
#include "tests/Classes/common/DrawingTest.h"

class FramedPopupsTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        backKey().reset();
    }
    void TearDown() override {
        backKey().reset();
        DrawingTest::TearDown();
    }
};

TEST_F(FramedPopupsTest, GrowsOrIsThereAtOnce) {
    auto popup = SPopupLayer::create();
    popup->show(scene, 7, BackCode::None, SPopupLayer::Entrance::AtOnce);
    EXPECT_EQ(scene->childByTag(7), popup);
    // The 7 is used as the tag and as the drawing order.
    EXPECT_EQ(popup->zOrder(), 7);
    EXPECT_EQ(popup->contentNode()->scale(), Vec2(1, 1));
    popup->close();

    // A closed popup can be shown again, which also makes it count as open.
    popup->show(BackCode::None);
    EXPECT_EQ(popup->contentNode()->scale(), Vec2(0, 0));
    frames(19);
    EXPECT_EQ(popup->contentNode()->scale(), Vec2(1, 1));
    EXPECT_FALSE(popup->isClosed());
}

TEST_F(FramedPopupsTest, ClosesOnceAndTakesOnlyItsOwnCodeAway) {
    // Lies below the codes of the popups, to show at the end that closing them took nothing else
    // away.
    backKey().pushSubSeq(BackCode::Mail);
    auto lower = SPopupLayer::create(), upper = SPopupLayer::create(), withoutCode = SPopupLayer::create();
    lower->show(BackCode::Confirmation);
    upper->show(BackCode::Info);
    withoutCode->show(BackCode::None);
    int closed = 0;
    // The callback closes the popup once more, as a screen may do. The popup has to count as
    // closed before the callback runs, or the two would call each other without end.
    lower->closeCallback = unowned([&] {
        ++closed;
        lower->close();
    });

    withoutCode->close();
    lower->close();
    lower->close();
    EXPECT_EQ(closed, 1);
    // The lower popup closed while the upper one was still open, so its code had to go from the
    // middle and not from the top. The one without a code must not take any.
    EXPECT_EQ(backKey().topPopup(), upper);
    upper->close();
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::Mail);
    EXPECT_FALSE(scene->childByName("SPopupLayer"));
}

TEST_F(FramedPopupsTest, AScreensOwnPopupBeginsWithItsFrame) {
    // A screen's own popup replaces init and builds its frame there, so the frame must be ready as
    // soon as the popup is made.
    struct Brown : BrownAlertPopupLayer {
        bool init() override { return initWithSize({400, 300}, CloseButton::No, Corners::None); }
    };
    struct Light : AlertPopupLayer {
        bool init() override { return initWithSize({773, 524}, "Title", "Message", CloseButton::No); }
    };
    EXPECT_TRUE(makeWith<Brown>(&Brown::init)->frameNode());
    EXPECT_TRUE(makeWith<Light>(&Light::init)->frameNode());
}

TEST_F(FramedPopupsTest, FramesHaveWhatWasAskedFor) {
    addPicture("ui_popup_close.png", 60, 60);
    addPicture("ui_waroffce_popup_deco.png", 66, 66);
    using Corners = BrownAlertPopupLayer::Corners;
    auto plain = BrownAlertPopupLayer::createWithSize({400, 300});
    // The middle is (640, 360), so the corner is at 640 - 200 and 360 - 150.
    EXPECT_EQ(plain->frameNode()->worldBox(), Rect(440, 210, 400, 300));
    EXPECT_EQ(plain->frameNode()->children().size(), 1);
    EXPECT_FALSE(plain->closeButton());

    auto full = BrownAlertPopupLayer::createWithSize({400, 300}, CloseButton::Yes, Corners::Both);
    EXPECT_EQ(full->frameNode()->children().size(), 3);
    // Shown at once, since a popup that still grows would not have its button at its final place
    // yet.
    full->show(BackCode::None, SPopupLayer::Entrance::AtOnce);
    tap(full->closeButton()->worldBox().middle());
    EXPECT_TRUE(full->isClosed());

    for (CloseButton closeButton : {CloseButton::No, CloseButton::Yes}) {
        auto alert = AlertPopupLayer::create({773, 524}, "Title", "Message", closeButton);
        // The panel is 5 narrower and 7 lower than the size asked for.
        EXPECT_EQ(alert->panel()->contentSize(), Size(768, 517));
        EXPECT_EQ(alert->frameNode()->parent(), alert->panel());
        bool hasButton = false;
        alert->forEach([&](Node& node) { hasButton |= node.name() == "CloseButton"; });
        EXPECT_EQ(hasButton, closeButton == CloseButton::Yes);
    }
}
