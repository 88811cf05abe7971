/*
 * Checks how alerts are answered, by their buttons, by the back key or by code, and what follows
 * from it. A test shows an alert, taps the place of a button and then looks at the alert, the
 * scene and the back key. The back key is shared by all alerts and either closes the top popup or
 * is ignored while a notice is open, so several tests follow it through more than one alert.
 */
#include "Classes/app/BackCode.h"
#include "tests/Classes/common/AlertTest.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

class AlertsTest : public AlertTest {};

TEST_F(AlertsTest, EachTypeHasItsButtonsAndItsUsualAnswer) {
    struct Case {
        EAlertType type;
        bool hasCancel, endsGame, leadsToTitle, staysOpen;
    };
    for (const Case& c : {Case{EAlertType::Notice, false, false, false, false},
                          {EAlertType::Farewell, false, true, false, false},
                          {EAlertType::Question, true, false, true, false},
                          {EAlertType::Quit, true, true, false, false},
                          {EAlertType::Stays, false, false, false, true}}) {
        SCOPED_TRACE(static_cast<int>(c.type));
        // A case may end the game or leave the scene, so the next one starts afresh.
        SetUp();
        size_t before = requests.commands().size();
        // The reference keeps the alert alive, so that it can still be asked whether it is closed.
        RefPtr<CAlertPopupLayer> alert = show(c.type);
        EXPECT_EQ(alert->getCancelButton()->isVisible(), c.hasCancel);
        EXPECT_EQ(backKey().ignoresKey(), !c.hasCancel);
        // An alert with a Cancel button registers as a popup that the back key can close. One
        // without it blocks the key instead.
        EXPECT_EQ(backKey().topPopup(), c.hasCancel ? alert.get() : nullptr);

        // Without Cancel, OK moves from its place in the layout at 780 to the middle at 640.
        tap({c.hasCancel ? 780.0f : 640.0f, 200});
        EXPECT_EQ(alert->isClosed(), !c.staysOpen);
        EXPECT_EQ(Director::hasEnded(), c.endsGame);
        EXPECT_EQ(requests.commands().size() - before, c.endsGame ? 1 : 0) << "logs out";
        EXPECT_EQ(Director::runningScene() != scene, c.leadsToTitle);
        EXPECT_FALSE(backKey().ignoresKey()) << "it has been answered, even if it stays";
        EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
    }
}

TEST_F(AlertsTest, TakesEveryTouch) {
    int taps = 0;
    auto below = make<Widget>();
    // The widget fills the screen, so a tap at its corner misses the alert's buttons but would hit
    // the widget.
    below->setContentSize(Director::size);
    below->setClickHandler(unowned([&] { ++taps; }));
    scene->addChild(below);
    CAlertPopupLayer* alert = show(EAlertType::Notice);
    tap({10, 10});
    EXPECT_EQ(taps, 0);
    alert->setTouchEnable(false);
    tap({10, 10});
    EXPECT_EQ(taps, 1);
}

TEST_F(AlertsTest, ItsOwnAnswersReplaceTheUsualOnes) {
    std::string heard;
    auto ask = [&] {
        CAlertPopupLayer* alert = show(EAlertType::Quit);
        alert->setOKCallback(unowned([&] { heard += "ok "; }));
        alert->setCancelCallback(unowned([&] { heard += "cancel "; }));
    };
    ask();
    tap({780, 200});
    ask();
    tap({500, 200});
    ask();
    backKey().topPopup()->didTouchCancelButton();
    EXPECT_EQ(heard, "ok cancel cancel ");
    ask();
    // The back key's way of closing calls neither answer, so the text stays as it was, and the
    // usual answer of Quit doesn't end the game either.
    backKey().removePopup();
    EXPECT_EQ(heard, "ok cancel cancel ") << "closed by the back key";
    EXPECT_EQ(backKey().topPopup(), nullptr);
    EXPECT_FALSE(Director::hasEnded());
}

TEST_F(AlertsTest, DoesNothingWhenWhoAskedHasGone) {
    CAlertPopupLayer* alert = show(EAlertType::Quit);
    {
        auto asking = Node::create();
        // The answer is tied to a node that is released at the end of this block. The tap must
        // then neither run it nor fall back on the usual answer, but still close the alert.
        alert->setOKCallback({asking, [] { ADD_FAILURE(); }});
    }
    Director::step(0);
    tap({780, 200});
    EXPECT_FALSE(Director::hasEnded());
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(AlertsTest, MayCloseItselfAndAskAgainInItsAnswer) {
    // An entry below the alerts shows whether each of them takes away just its own.
    backKey().pushSubSeq(BackCode::WarOffice);
    CAlertPopupLayer* second = nullptr;
    show(EAlertType::Question)->setOKCallback(unowned([&](CAlertPopupLayer* alert) {
        // The alert closes while its own answer is still running, and the second one, opened in
        // the same call, must survive the end of that call.
        alert->close();
        second = show(EAlertType::Question);
    }));
    tap({780, 200});
    ASSERT_TRUE(second);
    EXPECT_EQ(backKey().topPopup(), second);
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::Alert);
    second->close();
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(AlertsTest, TheBackKeyRestsUntilTheLastNoticeIsAnswered) {
    CAlertPopupLayer* first = show(EAlertType::Notice);
    RefPtr<CAlertPopupLayer> second = show(EAlertType::Farewell);
    // The second alert is still open, so closing one must not free the key for both.
    first->close();
    EXPECT_TRUE(backKey().ignoresKey());
    // The alert is taken from the scene without being closed, and the reference above keeps it
    // alive. Leaving the scene must therefore be enough to free the key.
    scene->removeAllChildren();
    EXPECT_FALSE(backKey().ignoresKey()) << "whatever took it away";

    // A notice that registers itself can be closed after all.
    backKey().pushPopup(show(EAlertType::Notice), BackCode::Notice);
    EXPECT_FALSE(backKey().ignoresKey());
    backKey().removePopup();
    EXPECT_TRUE(scene->children().empty());
}
