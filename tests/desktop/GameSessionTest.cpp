/*
 * Checks what a GameSession promises to the tests that play on it: runs that fail on unexpected
 * faults, repeatable time and random numbers, data folders that last, and options that take
 * effect. Most tests launch a game, play a few script lines and then ask the session or the game's
 * own objects. The last two leave the game out and only read options from a command line.
 */
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/net/CWebClient.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/services/Files.h"
#include "engine/services/Http.h"
#include "engine/services/Settings.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/game/PlayedTest.h"

#include <chrono>

namespace {

using Lines = std::vector<std::string>;

class GameSessionTest : public PlayedTest {
protected:
    /// Ends the run.
    Lines complaints() {
        // Collected first, because the reset destroys the session that is asked.
        Lines lines = session->complaints();
        session.reset();
        return lines;
    }

    CaughtLog log;
};

// Gives an empty text when the step succeeds, which equals none of the expected messages.
// Exceptions other than std::runtime_error pass through to the test.
std::string mistakeOf(const std::function<void()>& step) {
    try {
        step();
    } catch (const std::runtime_error& mistake) {
        return mistake.what();
    }
    return "";
}

TEST_F(GameSessionTest, ARunFailsOnEveryFaultThatItDoesNotAllow) {
    launch({.troubles = {"Nothing.json cut", "PLQ_CDN_CHECK.json delay=0.1"}});
    localizable("NoSuchLayer_001");
    localizable("NoSuchLayer_002");
    // Not expected among the complaints, although it is missing like the two above and nothing
    // allows it.
    localizable("A player's name_1");
    // The garble is set up only after four seconds, when the file has already been fetched, so it
    // finds no answer to strike.
    ASSERT_TRUE(play("allow missing text: *Layer_002\nwait 4\ntrouble PLQ_CDN_CHECK.json garble"));
    EXPECT_EQ(complaints(), (Lines{"missing text: NoSuchLayer_001", "trouble never struck: Nothing.json cut",
                                   "trouble never struck: PLQ_CDN_CHECK.json garble"}));
}

TEST_F(GameSessionTest, LogsNothingBeforeTheGameIsLaunched) {
    session.emplace(PlayOptions{.account = "Veteran"});
    EXPECT_EQ(log.lines, Lines());
    session.reset();
}

TEST_F(GameSessionTest, ARunMustNotEndUnderAnAlertThatItHasNotExpected) {
    launch();
    ASSERT_TRUE(play("expect Dasquin_QV_Logo.png"));
    CPopupManager::getInstance()->showWarningPopup("All is lost");
    // Asks the session directly, since complaints() of the fixture would end the run that the next
    // line still needs.
    EXPECT_EQ(session->complaints().size(), 1u);
    EXPECT_TRUE(play("expect All is lost"));
}

TEST_F(GameSessionTest, TheClockAndTheRandomNumbersAreTheSameAtEveryRun) {
    auto run = [this](PlayOptions options) {
        launch(std::move(options));
        // Both values are read at the same point of the run, so they also depend on what the game
        // did up to there.
        EXPECT_TRUE(play("expect global_title.png"));
        return std::pair(Clock::microseconds(), Random::next());
    };
    const auto first = run({});
    EXPECT_EQ(run({}), first);
    // A start 60 seconds later shows as 60,000,000 microseconds on the clock, and it gives other
    // random numbers as well.
    const auto later = run({.time = PlayOptions().time + 60});
    EXPECT_EQ(later.first, first.first + 60'000'000);
    EXPECT_NE(later.second, first.second);
}

TEST_F(GameSessionTest, LateAnswersComeByTheGamesClock) {
    launch({.troubles = {"PLQ_CDN_CHECK.json delay=100", "Never silence"}});
    // Real time, unlike the 100 seconds that the script waits by the game's clock. Had the delay
    // been real too, the limit of 50 seconds would be broken.
    const auto start = std::chrono::steady_clock::now();
    auto request = HttpRequest::create(HttpRequest::Method::Get, Deployment::text("contentServer") + "Never");
    request->send();
    ASSERT_TRUE(play("wait 100\ngone global_title.png\nexpect global_title.png"));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(50));
    // No answer will ever end this request, so the test does.
    request->cancel();
}

TEST_F(GameSessionTest, ADataFolderKeepsWhatWasStoredAndServesOneGame) {
    TestFolder folder;
    const PlayOptions options{.data = folder / "new/data"};
    launch(options);
    Settings::set("volume", 7);
    // The first game is still running and holds the folder. The launch after it can only succeed
    // if the replaced session has let go.
    EXPECT_EQ(mistakeOf([&] { DataFolder second(options.data); }),
              "Another game is using the data folder " + options.data + ". --data chooses another.");
    launch(options);
    EXPECT_EQ(Settings::getInt("volume"), 7);
    // The session belongs to the fixture and would outlive the local folder that it uses.
    session.reset();

    // A plain file where a parent folder is needed makes it impossible to create the data folder.
    const std::string file = folder.write("file", "");
    EXPECT_NE(mistakeOf([&] { DataFolder data(file + "/data"); }).find("can't be written"), std::string::npos);
}

TEST_F(GameSessionTest, ADeviceThatBorrowedThePacksLaterDownloadsItsOwn) {
    TestFolder folder;
    PlayOptions options{.data = folder / "data"};
    launch(options);
    // Same device, but now it has to fetch the packs itself, so the game must offer the download.
    options.downloadsPacks = true;
    launch(options);
    EXPECT_TRUE(play("expect New pictures and sounds*"));
    session.reset();
}

TEST_F(GameSessionTest, SettingsOfTheCommandLineWinOverTheLocalServers) {
    launch({.settings = {{"gameServer", "http://127.0.0.1:9/"}, {"legalNotice", "Mine"}}});
    ASSERT_TRUE(play("include ToTheTitle.play\nexpect Mine"));
    EXPECT_EQ(CWebClient::getInstance()->baseAddress(), "http://127.0.0.1:9/");
}

TEST_F(GameSessionTest, TheGameBeginsInTheChosenLanguage) {
    launch({.language = Language::SimplifiedChinese});
    ASSERT_TRUE(play("include ToTheTitle.play\nasked res.zip 0"));
    EXPECT_EQ(CWebClient::getInstance()->appPackageType, 4);
}

TEST_F(GameSessionTest, ASampleAccountIsPastTheGuidesAndCanBeLookedInto) {
    launch({.account = "Veteran"});
    // The default is true, so false proves that the setting has really been stored.
    EXPECT_FALSE(Settings::getBool("Tutorial_620", true));
    EXPECT_TRUE(play("account level >1\naccount buildings.count <1000\naccount nothing none"));
    // Without patience the command fails at once instead of waiting for the level to become 1.
    EXPECT_FALSE(play("patience 0\naccount level 1"));
    EXPECT_FALSE(play("agree")) << "nobody has logged in";
}

TEST_F(GameSessionTest, TheHelpDescribesEveryCommand) {
    launch();
    const std::string help = Files::read(PROJECT_FOLDER "/desktop/help.txt");
    for (const auto& command : session->script().commands())
        EXPECT_NE(help.find("\n  " + std::string(command.name)), std::string::npos) << command.name;
}

TEST(PlayOptionsTest, TheCommandLineComesAfterTheScriptsOwnOptions) {
    TestFolder folder;
    const std::string script = folder.write(
        "A.play", "# Options: --account Veteran --trouble \"list.json cut\" --time '1970-01-02 00:01'\nwait 1\n");
    // Only the account is given in both places, so it shows who wins; the trouble and the time
    // must survive from the script.
    const auto options = PlayOptions::read({"--script", script, "--account", "GuildMaster", "--set", "a=b=c"});
    EXPECT_EQ(options.account, "GuildMaster");
    EXPECT_EQ(options.troubles, Lines{"list.json cut"});
    // One day and one minute after the beginning of 1970: 86,400 + 60, so the time is read as UTC.
    EXPECT_EQ(options.time, 86'460);
    // Only the first equals sign parts the key from the value.
    EXPECT_EQ(options.settings, (decltype(options.settings){{"a", "b=c"}}));
    EXPECT_EQ(options.data, "");
}

TEST(PlayOptionsTest, AWrongOneIsNamed) {
    const std::pair<Lines, std::string> cases[] = {
        {{"--acount", "Veteran"}, "There is no option --acount"},
        {{"--data"}, "--data needs a value"},
        {{"--language", "9"}, "--language takes 0 to 8"},
        {{"--set", "gameServer"}, "--set takes KEY=VALUE"},
        {{"--time", "2024-13-01 12:00"}, "--time takes a moment like '2024-05-04 12:00:00'"},
        {{"--offscreen"}, "--offscreen needs a script"},
        {{"--script", "None.play"}, "The script None.play can't be read"},
    };
    for (const auto& each : cases) EXPECT_EQ(mistakeOf([&] { PlayOptions::read(each.first); }), each.second);
}

}  // namespace
