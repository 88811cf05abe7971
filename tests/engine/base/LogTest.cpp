/*
 * Checks that a missing resource is logged once per kind and name, that expect hands its condition
 * back and logs the text of a broken one, and that both feed a list of faults without doubles.
 * CaughtLog gathers the logged lines for as long as it is in scope. The lists of faults and
 * missing resources outlast a test, so the tests empty them by hand.
 */
#include "tests/support/CaughtLog.h"

#include <gtest/gtest.h>

namespace {

using Lines = std::vector<std::string>;

TEST(LogTest, ReportsEachMissingResourceOnce) {
    CaughtLog log;
    forgetMissingResources();
    reportMissing("picture", "ui_box.png");
    reportMissing("sound", "ui_box.png");
    reportMissing("picture", "ui_box.png");
    EXPECT_EQ(missingResources(), (Lines{"picture: ui_box.png", "sound: ui_box.png"}));
    EXPECT_EQ(log.lines, (Lines{"missing picture: ui_box.png", "missing sound: ui_box.png"}));
    forgetMissingResources();
    EXPECT_TRUE(missingResources().empty());
    reportMissing("picture", "ui_box.png");
    EXPECT_EQ(log.lines.size(), 3u);
    forgetMissingResources();
}

TEST(LogTest, SaysWhatWasExpected) {
    CaughtLog log;
    EXPECT_TRUE(expect(true, "fine"));
    // The percent sign must come through as it stands: the text is no format pattern.
    EXPECT_FALSE(expect(false, "100% broken"));
    EXPECT_EQ(log.lines, Lines{"100% broken"});
}

TEST(LogTest, ListsEachFaultOnce) {
    CaughtLog log;
    forgetFaults();
    expect(true, "fine");
    for (int i = 0; i < 2; ++i) {
        expect(false, "a node has two parents");
        reportMissing("picture", "ui_box.png");
        formatted("%d gold", "much");
    }
    EXPECT_EQ(faults(), (Lines{"broken promise: a node has two parents", "missing picture: ui_box.png",
                               "format does not match its arguments: %d gold"}));
    EXPECT_EQ(missingResources(), Lines{"picture: ui_box.png"});
    forgetMissingResources();
    // Forgetting the missing resources also takes their line out of the faults, so three become
    // two.
    EXPECT_EQ(faults().size(), 2u);
    forgetFaults();
    EXPECT_TRUE(faults().empty());
}

}  // namespace
