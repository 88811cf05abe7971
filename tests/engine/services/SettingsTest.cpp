/*
 * Checks that a process-wide settings store survives reopening, crashes, malformed or unreadable
 * files, failed flushes and several threads. The fixture points the store at a path in a temporary
 * folder; the tests set values, flush, and open the same path again, which makes the store read
 * the file instead of its memory. The last test covers deployment values, where an override has to
 * beat the loaded file.
 */
#include "engine/services/Settings.h"

#include "engine/services/Files.h"
#include "tests/support/NoMoreFiles.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <thread>
#include <vector>

class SettingsTest : public testing::Test {
protected:
    // The members are initialised before this body runs, so the folder and the path exist here.
    SettingsTest() { Settings::open(file); }
    // Runs before the members are destroyed, so the shared store lets go of the path while its
    // folder still exists.
    ~SettingsTest() override { Settings::open(""); }

    TestFolder folder;
    const std::string file = folder / "settings.json";
};

TEST_F(SettingsTest, TheyComeBackAsTheyWereFlushed) {
    Settings::set("sound", true);
    Settings::set("level", -7);
    Settings::set("volume", 0.1f);
    Settings::set("name", "Ärthur \"the\n1st\" 왕");
    Settings::set("empty", "");
    EXPECT_EQ(Settings::getInt("level"), -7);
    EXPECT_TRUE(Settings::flush());
    // Not flushed, so reopening has to bring back -7 from the file.
    Settings::set("level", 8);
    Settings::open(file);

    EXPECT_TRUE(Settings::getBool("sound"));
    EXPECT_EQ(Settings::getInt("level"), -7);
    EXPECT_EQ(Settings::getFloat("volume"), 0.1f);
    EXPECT_EQ(Settings::getText("name"), "Ärthur \"the\n1st\" 왕");
    // A stored empty text counts as present, so the default is not used.
    EXPECT_EQ(Settings::getText("empty", "default"), "");

    Settings::remove("level");
    Settings::flush();
    Settings::open(file);
    EXPECT_FALSE(Settings::has("level"));
    EXPECT_EQ(Settings::getInt("level", 3), 3);
    EXPECT_EQ(Settings::getInt("level"), 0);
    EXPECT_EQ(Settings::getText("level"), "");
}

TEST_F(SettingsTest, ACrashDuringAFlushLeavesTheOldOnesOrTheNewOnes) {
    constexpr int keys = 200;
    for (int attempt = 0; attempt < 5; ++attempt) {
        pid_t child = fork();
        if (child == 0) {
            for (int round = 1;; ++round) {
                // Gives the 200 keys one number per round, so a half-written file would show up as
                // two different numbers.
                for (int key = 0; key < keys; ++key) Settings::set("key" + std::to_string(key), round);
                Settings::flush();
            }
        }
        while (!Files::exists(file)) usleep(1000);
        // The file exists after the first attempt, so from then on this pause, growing from 5 to
        // 11.8 ms, decides where in a round the kill lands.
        usleep(5000 + attempt * 1700);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        Settings::open(file);
        int round = Settings::getInt("key0");
        // A lost file would give 0, the answer for a missing key.
        EXPECT_GT(round, 0);
        for (int key = 0; key < keys; ++key) ASSERT_EQ(Settings::getInt("key" + std::to_string(key)), round);
    }
}

TEST_F(SettingsTest, AMalformedFileIsKeptAside) {
    folder.write("settings.json", "{\"level\": 12");
    Settings::open(file);
    EXPECT_FALSE(Settings::has("level"));
    Settings::set("level", 1);
    EXPECT_TRUE(Settings::flush());
    EXPECT_EQ(Files::read(file + ".unreadable"), "{\"level\": 12");
}

TEST_F(SettingsTest, AFileThatCannotBeReadNowIsLeftAlone) {
    Settings::save("level", 12);
    NoMoreFiles::atFirst([&] { Settings::open(file); });
    EXPECT_EQ(Settings::getInt("level"), 12) << "it was for a moment only";
    {
        const NoMoreFiles always;
        Settings::open(file);
    }
    EXPECT_FALSE(Settings::has("level"));
    Settings::set("level", 1);
    // Reports success, yet the 12 on disk must outlive the 1 set here.
    EXPECT_TRUE(Settings::flush());
    Settings::open("");
    Settings::open(file);
    EXPECT_EQ(Settings::getInt("level"), 12);
}

TEST_F(SettingsTest, WhatWasSetBeforeTheyWereOpenedGoesIntoTheFile) {
    Settings::set("level", 12);
    Settings::set("isPurchasing", false);
    Settings::flush();
    Settings::open("");
    Settings::set("isPurchasing", true);
    // The second open reads the file again, so the first one must have written the merged values.
    for (int launch = 0; launch < 2; ++launch) {
        Settings::open(file);
        EXPECT_TRUE(Settings::getBool("isPurchasing"));
        EXPECT_EQ(Settings::getInt("level"), 12);
    }
}

TEST_F(SettingsTest, AFlushThatFailsSaysSoAndIsMadeUpFor) {
    Settings::open(folder / "missing/settings.json");
    Settings::set("level", 5);
    EXPECT_FALSE(Settings::flush());
    Files::createFolder(folder / "missing");
    // Nothing was set since the failure, so the values must still count as unsaved.
    EXPECT_TRUE(Settings::flush());
    Settings::open(folder / "missing/settings.json");
    EXPECT_EQ(Settings::getInt("level"), 5);
}

TEST_F(SettingsTest, SeveralThreadsMayWriteAtOnce) {
    constexpr int threads = 4, keys = 200;
    std::vector<std::thread> writers;
    for (int writer = 0; writer < threads; ++writer)
        writers.emplace_back([writer] {
            for (int key = 0; key < keys; ++key) {
                // The writers use separate ranges: key 450 comes from writer 2 with the value 50,
                // which is 450 % 200 in the check below.
                Settings::set(std::to_string(writer * keys + key), key);
                if (key % 50 == 0) Settings::flush();
            }
        });
    for (std::thread& writer : writers) writer.join();
    EXPECT_TRUE(Settings::flush());
    Settings::open(file);
    for (int key = 0; key < threads * keys; ++key) ASSERT_EQ(Settings::getInt(std::to_string(key), -1), key % keys);
}

TEST(DeploymentTest, TheCommandLineWinsOverThePackagedFile) {
    TestFolder folder;
    Deployment::override("port", "9000");
    Deployment::load(folder.write("deployment.json", R"({"server": "http://game/", "port": 8080, "number": 7})"));
    EXPECT_EQ(Deployment::text("server"), "http://game/");
    EXPECT_EQ(Deployment::number("number"), 7);
    EXPECT_EQ(Deployment::number("port"), 9000);
    EXPECT_EQ(Deployment::text("unknown"), "");
}
