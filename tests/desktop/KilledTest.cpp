/*
 * Runs the game as a separate process, kills it after a given number of file changes and then
 * opens the same device folder in a session of the test. This shows whether the stored account and
 * a broken download survive a sudden end at different points of the writing. playUntilKilled()
 * does the killing, and the launch that follows in each test does the checking.
 */
#include "tests/support/game/PlayedTest.h"

#include "engine/data/Format.h"
#include "engine/services/Files.h"

#include <poll.h>
#include <spawn.h>
#include <sys/inotify.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace {

/// A game in a process of its own, which is killed in the middle of writing its files.
class KilledTest : public PlayedTest {
protected:
    /// Kills it when it has touched the files of a folder so often: made, written or renamed one.
    void playUntilKilled(const std::string& script, const std::string& watched, int changes) {
        // The folder must exist before it can be watched.
        ASSERT_TRUE(Files::createFolder(folder / watched) && Files::write(folder / "killed.play", script));
        const int watch = inotify_init1(IN_CLOEXEC);
        // Set up before the process starts, so that not even its first change is missed.
        inotify_add_watch(watch, (folder / watched).c_str(), IN_CREATE | IN_MODIFY | IN_MOVED_TO);

        std::string words[] = {PLAY_PROGRAM, "--offscreen",     "--script", folder / "killed.play",
                               "--data",     folder / "device", "--out",    folder.path()};
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        // The list of arguments must end with a null pointer. It points into words, which
        // therefore has to live until the process has been started.
        arguments.push_back(nullptr);
        pid_t game = 0;
        ASSERT_EQ(posix_spawn(&game, PLAY_PROGRAM, nullptr, nullptr, arguments.data(), environ), 0);

        constexpr int patience = 120'000;  // milliseconds
        // The patience begins anew with each pass, so the loop gives up only after two minutes
        // without a change.
        for (pollfd waiting{watch, POLLIN, 0}; changes > 0 && poll(&waiting, 1, patience) > 0;) {
            alignas(inotify_event) char events[4096];
            const ssize_t size = read(watch, events, sizeof events);
            // Events differ in length: a header, then a name of len bytes. One read may bring
            // several, so the count can fall below zero.
            for (ssize_t at = 0; at < size; --changes)
                at += sizeof(inotify_event) + reinterpret_cast<const inotify_event*>(events + at)->len;
        }
        // This signal can't be caught, so the game gets no chance to finish or tidy up its files.
        kill(game, SIGKILL);
        int status = 0;
        waitpid(game, &status, 0);
        close(watch);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "it has ended by itself";
    }

    static std::string step(const std::string& name) {
        return "include " PROJECT_FOLDER "/tests/play/steps/" + name + "\n";
    }

    void TearDown() override {
        // The session uses the folder but belongs to the base class, whose members are destroyed
        // after those of this class, so it must end here.
        PlayedTest::TearDown();
        session.reset();
    }

    TestFolder folder;
};

TEST_F(KilledTest, WhileItPlaysTheAccountStaysWhole) {
    // Different counts cut the writing off at different points.
    for (int changes : {4, 17, 30}) {
        SCOPED_TRACE(changes);
        const std::string script =
            "# Options: --account Veteran\n" + step("TouchTheTitle.play") + formatted("random %d 100000", changes);
        ASSERT_NO_FATAL_FAILURE(playUntilKilled(script, "device/server", changes));

        // Without a sample account: one that can't be read is a fault, and a lost one would be a new player's.
        launch({.data = folder / "device"});
        EXPECT_TRUE(play("include ToTheVillage.play\naccount heroes.count >1\nagree"));
        EXPECT_EQ(session->script().forbiddenFaults(), std::vector<std::string>());
        session.reset();
    }
}

TEST_F(KilledTest, WhileItDownloadsItStartsAgain) {
    const std::string script = "# Options: --account Veteran --download\npress OKButton\nwait 100000";
    // The third change in the download folder comes while the packs are still arriving.
    ASSERT_NO_FATAL_FAILURE(playUntilKilled(script, "device/tmpdir", 3));

    launch({.downloadsPacks = true, .data = folder / "device"});
    EXPECT_TRUE(play("press OKButton\npatience 60\ninclude ToTheVillage.play\naccount heroes.count >1\nagree"));
}

}  // namespace
