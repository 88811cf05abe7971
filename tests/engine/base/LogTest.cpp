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
    EXPECT_FALSE(expect(false, "100% broken"));
    EXPECT_EQ(log.lines, Lines{"100% broken"});
}

}  // namespace
