/*
 * Lets PackInstaller load archives from a test server and checks what is in the target folder
 * afterwards, also after failures, restarts and breaks at awkward moments. An install asks for the
 * version, loads the archive, unpacks it beside the target and moves the files in; its end comes
 * through a callback into the log as "success" or "error" with a number. Installed versions are
 * remembered in Settings, so a test that installs the same pack again has to change the version or
 * call forgetVersions.
 */
#include "engine/services/PackInstaller.h"

#include "engine/scene/Director.h"
#include "engine/services/Files.h"
#include "engine/services/PackStage.h"
#include "engine/services/Settings.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"
#include "tests/support/ZipOf.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <algorithm>
#include <chrono>
#include <random>
#include <thread>

namespace {

using Log = std::vector<std::string>;
using Trouble = WebServer::Trouble::Kind;

/// Bytes that no archive makes smaller, the same each time.
std::string noise(size_t size) {
    // The size is the seed, so equal sizes give equal bytes and another size gives quite different
    // ones. Tests can therefore compare a file with a second call instead of keeping the bytes.
    std::minstd_rand random(static_cast<uint32_t>(size));
    std::string bytes(size, '\0');
    for (char& byte : bytes) byte = static_cast<char>(random() >> 8);
    return bytes;
}

class PackInstallerTest : public testing::Test {
protected:
    // The installer is a member and so already exists when this body opens the settings. The
    // version ends in a line break, which is not part of it: a later test names the same version
    // without one.
    PackInstallerTest() {
        Settings::open(folder / "settings.json");
        server.reply("/version.txt", {.body = "1.0.0.1\n"});
        listen();
    }
    // The installer goes first, while the settings, the server and the folder still exist.
    ~PackInstallerTest() override {
        installer = nullptr;
        Ref::releaseUnowned();
        Settings::open("");
    }

    // Has to be called again for a new installer, as the callbacks belong to the object. On the
    // same one it replaces what a test has set.
    void listen() {
        installer->onSuccess = unowned([this] { log.push_back("success"); });
        installer->onError = unowned(
            [this](PackInstaller::Error error) { log.push_back("error " + std::to_string(static_cast<int>(error))); });
    }

    // Runs one install to its end and returns what was logged since its start. The installer must
    // be busy as soon as install returns and idle after settle, also when it fails.
    Log install(const std::string& archive = "/pack.zip") {
        log.clear();
        installer->install({server.address(archive), server.address("/version.txt"), target});
        EXPECT_TRUE(installer->isBusy());
        EXPECT_TRUE(Director::settle());
        EXPECT_FALSE(installer->isBusy());
        return log;
    }

    // Counts archives alone, as the version is asked for even when nothing has to be loaded.
    int downloads() const {
        auto requests = server.requests();
        return std::ranges::count_if(requests, [](auto& request) { return request.path.ends_with(".zip"); });
    }

    TestServer server;
    TestFolder folder;
    const std::string target = folder / "own/tmpdir";
    RefPtr<PackInstaller> installer = PackInstaller::create();
    Log log;
};

}  // namespace

TEST_F(PackInstallerTest, PacksAddUpInOneFolderAndComeOnlyOnce) {
    std::string large(1'000'000, 'x');
    server.reply("/pack.zip", {.body = zipOf({{"ui/", "", S_IFDIR | 0755}, {"ui/box.png", "new"}, {"map", large}})});
    server.reply("/next.zip", {.body = zipOf({{"한국어/text", "안녕"}, {"empty", ""}})});
    folder.write("own/tmpdir/ui/box.png", "old");
    folder.write("own/tmpdir/ui/other.png", "other");
    std::vector<int> progress;
    installer->onProgress = unowned([&](int percent) { progress.push_back(percent); });
    // The second install starts inside the callback of the first, so the installer has to be ready
    // for more by then. The size of the log keeps the second success from starting a third.
    installer->onSuccess = unowned([&] {
        log.push_back("success");
        if (log.size() == 1) installer->install({server.address("/next.zip"), server.address("/version.txt"), target});
    });

    EXPECT_EQ(install(), (Log{"success", "success"}));
    EXPECT_EQ(Files::read(target + "/ui/box.png"), "new");
    // The pack doesn't mention other.png, so it stays: packs are laid over the folder and don't
    // replace it.
    EXPECT_EQ(Files::read(target + "/ui/other.png"), "other");
    EXPECT_EQ(Files::read(target + "/map"), large);
    EXPECT_EQ(Files::read(target + "/한국어/text"), "안녕");
    EXPECT_TRUE(Files::exists(target + "/empty"));
    EXPECT_FALSE(Files::folderExists(target + ".new"));
    EXPECT_FALSE(Files::folderExists(target + ".part"));
    EXPECT_EQ(progress.back(), 100);

    // What is installed is known after a restart, too.
    Settings::open(folder / "settings.json");
    // Error 2 says that this archive is already installed in this version. It is remembered for
    // both archives, not just for the last one.
    EXPECT_EQ(install(), Log{"error 2"});
    EXPECT_EQ(install("/next.zip"), Log{"error 2"});
    // Two downloads for four installs: those that ended in error 2 asked for the version and
    // stopped there.
    EXPECT_EQ(downloads(), 2);

    server.reply("/version.txt", {.body = "1.0.0.2"});
    log.push_back("so that the next one doesn't follow");
    listen();
    EXPECT_EQ(install(), Log{"success"});
    PackInstaller::forgetVersions();
    EXPECT_EQ(install(), Log{"success"});
}

TEST_F(PackInstallerTest, AnEntryReplacesWhatIsInItsWay) {
    // The kinds are swapped on purpose: words.txt is a folder where the pack has a file, and ui is
    // a file where the pack needs a folder.
    folder.write("own/tmpdir/words.txt/x", "in the way");
    folder.write("own/tmpdir/ui", "in the way");
    server.reply("/pack.zip", {.body = zipOf({{"words.txt", "words"}, {"ui/box.png", "box"}})});
    EXPECT_EQ(install(), Log{"success"});
    EXPECT_EQ(Files::read(target + "/words.txt"), "words");
    EXPECT_EQ(Files::read(target + "/ui/box.png"), "box");
}

TEST_F(PackInstallerTest, APackMayBeEmptyButNotABomb) {
    // A zip without entries is just its end record, 4 bytes of signature and 18 more.
    server.reply("/pack.zip", {.body = std::string("PK\5\6") + std::string(18, '\0')});
    EXPECT_EQ(install(), Log{"success"});
    // Shifting 24 by 20 bits gives 24 MiB of content, which is refused although the archive itself
    // is sound.
    server.reply("/bomb.zip", {.body = zipOf({{"bomb", std::string(24 << 20, '\0')}})});
    EXPECT_EQ(install("/bomb.zip"), Log{"error 3"});
}

TEST_F(PackInstallerTest, UnsafeAndDamagedArchivesChangeNothing) {
    std::string damaged = zipOf({{"good", "good"}, {"bad", "the sum over this will be wrong"}});
    // Changes one letter of the stored content but not the checksum beside it, so the fault shows
    // only when the entry is read.
    damaged[damaged.find("wrong")] = 'W';
    std::string good = zipOf({{"good", "good"}});
    // In the case that is too large, 4 bytes of "good" and 1000 of "bad" make 1004, so the sum of
    // the entries is over the limit.
    installer->largestContent = 1000;
    for (const auto& [what, archive] : std::vector<std::pair<std::string, std::string>>{
             {"above the folder", zipOf({{"good", "good"}, {"a/../../bad", "bad"}})},
             {"absolute", zipOf({{"good", "good"}, {folder / "own/bad", "bad"}})},
             {"a link", zipOf({{"good", "good"}, {"bad", "/etc", S_IFLNK | 0777}, {"bad/passwd", "bad"}})},
             {"too large", zipOf({{"good", "good"}, {"bad", std::string(1000, 'x')}})},
             {"damaged", damaged},
             {"cut", good.substr(0, good.size() / 2)},
             {"no archive", "<html>Please log in</html>"},
             {"empty", ""},
         }) {
        SCOPED_TRACE(what);
        server.reply("/pack.zip", {.body = archive});
        EXPECT_EQ(install(), Log{"error 3"});
        // In most of the cases "good" comes before the fault, so it would be here if files were
        // moved in before the whole archive had been checked.
        EXPECT_FALSE(Files::exists(target + "/good"));
        EXPECT_FALSE(Files::exists(folder / "own/bad"));
        EXPECT_FALSE(Files::folderExists(target + ".new"));
        EXPECT_FALSE(Files::folderExists(target + ".part"));
    }
    // The same address and version work now, so a failed install is not remembered as done.
    server.reply("/pack.zip", {.body = good});
    EXPECT_EQ(install(), Log{"success"});
}

TEST_F(PackInstallerTest, EachFailureHasItsNumber) {
    EXPECT_EQ(install("/missing.zip"), Log{"error 1"});

    // The server promises 100 bytes, sends 4 and keeps the line open. Nothing but this limit on
    // silence ends the wait.
    installer->silentSeconds = 1;
    server.misbehave("/silent.zip", [](const TestServer::Request&, TestServer::Line& line) {
        line.send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
        line.waitForEnd();
    });
    EXPECT_EQ(install("/silent.zip"), Log{"error 1"});

    server.reply("/version.txt", {.status = 500, .body = "1.0.0.1"});
    EXPECT_EQ(install(), Log{"error 1"});
    // Without its blanks this version is empty, which counts as a failed request and not as a
    // version.
    server.reply("/version.txt", {.body = " \n"});
    EXPECT_EQ(install(), Log{"error 1"});

    server.reply("/version.txt", {.body = "1"});
    server.reply("/pack.zip", {.body = zipOf({{"file", "new"}})});
    // A file stands where the target needs a folder above it, so nothing can be written there.
    // This gives error 0.
    folder.write("own/file", "");
    installer->install({server.address("/pack.zip"), server.address("/version.txt"), folder / "own/file/tmpdir"});
    Director::settle();
    // The log still has entries from before, as this install didn't go through the helper that
    // clears it.
    EXPECT_EQ(log.back(), "error 0");
}

TEST_F(PackInstallerTest, AnInterruptedMoveIsCompletedAtTheNextStart) {
    std::string archive = zipOf({{"first", "new"}, {"ui/second", "new"}, {"third", "new"}});
    server.reply("/pack.zip", {.body = archive});
    folder.write("own/tmpdir/first", "old");

    // The program ends after the first of three files.
    PackStage stage(target);
    std::atomic<bool> stop = false;
    // These are the installer's own steps, done by hand so that they can stop anywhere. The
    // promise comes after the unpacking: from then on recover finishes the move instead of
    // throwing the files away.
    ASSERT_TRUE(stage.prepare({server.address("/pack.zip"), "1.0.0.1"}));
    ASSERT_TRUE(Files::write(stage.archive(), archive));
    ASSERT_EQ(stage.unpack(1000, stop), PackStage::Result::Done);
    ASSERT_TRUE(stage.promise({server.address("/pack.zip"), "1.0.0.1"}));
    // The first file is now missing from the unpacked ones and already in the target. Recover has
    // to accept that and move the other two.
    ASSERT_EQ(rename((target + ".new/files/first").c_str(), (target + "/first").c_str()), 0);

    EXPECT_TRUE(PackInstaller::recover(target));
    for (const char* name : {"/first", "/ui/second", "/third"}) EXPECT_EQ(Files::read(target + name), "new");
    EXPECT_FALSE(Files::folderExists(target + ".new"));
    EXPECT_FALSE(Files::folderExists(target + ".part"));

    // The game never heard of it, so it asks again, and hears of the success without another download.
    EXPECT_EQ(install(), Log{"success"});
    EXPECT_EQ(downloads(), 0);
    EXPECT_EQ(install(), Log{"error 2"});
}

TEST_F(PackInstallerTest, WhatWasNotUnpackedToItsEndIsThrownAway) {
    folder.write("own/tmpdir/file", "old");
    // Files lie there without a promise, so nobody can tell whether they are complete, and recover
    // removes them without touching the target.
    folder.write("own/tmpdir.new/archive.zip", "half");
    folder.write("own/tmpdir.new/files/file", "half");
    EXPECT_TRUE(PackInstaller::recover(target));
    EXPECT_EQ(Files::read(target + "/file"), "old");
    EXPECT_FALSE(Files::folderExists(target + ".new"));
    // With nothing left to do, recover still reports success, so it may run at any start.
    EXPECT_TRUE(PackInstaller::recover(target));
}

TEST_F(PackInstallerTest, ABrokenDownloadGoesOnWhereItWasAlsoAfterARestart) {
    const std::string archive = zipOf({{"map", noise(1'000'000)}});
    server.reply("/pack.zip", {.body = archive});
    server.disturb("/pack.zip", {.kind = Trouble::CutShort, .amount = 0.3f});
    int last = 0;
    // An answer is cut after 0.3 of the archive, so three tries bring about 0.9 and the fourth the
    // rest. This works only if the begun download outlives the installer.
    for (const Log& end : {Log{"error 1"}, Log{"error 1"}, Log{"error 1"}, Log{"success"}}) {
        installer = PackInstaller::create();
        listen();
        installer->onProgress = unowned([&](int percent) {
            EXPECT_GE(percent, last);
            last = percent;
        });
        // Neither this nor recover may drop the begun download. If one did, the percentage would
        // fall below that of the last round and the fourth try would fail too.
        PackInstaller::forgetVersions();
        EXPECT_TRUE(PackInstaller::recover(target));
        EXPECT_EQ(install(), end);
    }
    EXPECT_EQ(last, 100);
    EXPECT_EQ(Files::read(target + "/map"), noise(1'000'000));
}

TEST_F(PackInstallerTest, WhatHasComeOfAnotherPackIsNotMixedIn) {
    const std::string old = zipOf({{"map", noise(1'000'000)}, {"old", ""}});
    // One byte more means another seed, so the two maps differ throughout and a mixture of both
    // can't pass for either.
    const std::string fresh = zipOf({{"map", noise(1'000'001)}, {"new", ""}});
    struct Case {
        const char* what;
        const char* archive;
        const char* version;
        Log log;
    };
    for (const Case& each : {Case{"another archive", "/other.zip", "1", {"success"}},
                             {"another version", "/pack.zip", "2", {"success"}},
                             {"changed under the same version", "/pack.zip", "1", {"error 1"}}}) {
        SCOPED_TRACE(each.what);
        PackInstaller::forgetVersions();
        server.reply("/version.txt", {.body = "1"});
        server.reply("/pack.zip", {.body = old});
        // Breaks off once and then leaves the line alone, so that half of the old archive is kept
        // for the next install to deal with.
        server.disturb("/pack.zip", {.kind = Trouble::CutShort, .times = 1});
        EXPECT_EQ(install(), Log{"error 1"});
        EXPECT_EQ(PackInstaller::downloadedBytes(target), std::ssize(old) / 2);

        server.reply("/version.txt", {.body = each.version});
        server.reply(each.archive, {.body = fresh});
        EXPECT_EQ(install(each.archive), each.log);
        // With address and version unchanged, the installer can't know beforehand that its half is
        // outdated. That try fails and gives up the half, and the next one loads the new archive
        // from its start.
        if (each.log != Log{"success"}) {
            EXPECT_EQ(install(each.archive), Log{"success"});
        }
        EXPECT_EQ(Files::read(target + "/map"), noise(1'000'001));
        EXPECT_EQ(PackInstaller::downloadedBytes(target), 0);
    }
}

TEST_F(PackInstallerTest, ADamagedPackIsToldAlsoOnALineThatAlwaysBreaks) {
    std::string damaged = zipOf({{"map", noise(1'000'000)}});
    // Flips one bit in the middle, so the size stays right and only the content is wrong.
    damaged[damaged.size() / 2] ^= 1;
    server.reply("/pack.zip", {.body = damaged});
    server.disturb("/pack.zip", {.kind = Trouble::CutShort, .amount = 0.6f});
    // The first try is cut after 0.6 and ends in error 1; the second can bring the remaining 0.4.
    // The loop goes on only while the line is to blame and leaves the last result in the log.
    for (int tries = 0; tries < 10 && install() == Log{"error 1"};) ++tries;
    EXPECT_EQ(log, Log{"error 3"});
}

TEST_F(PackInstallerTest, AnotherInstallerMayTakeOverAtAnyMoment) {
    std::string content(3'000'000, 'x');
    server.reply("/pack.zip", {.body = zipOf({{"file", content}, {"other", content}})});
    // A round runs about a millisecond longer than the one before, so the installer is replaced at
    // ever later points of its work, with an unfinished predecessor on the same target.
    for (int steps = 0; steps < 40; ++steps) {
        log.clear();
        installer->install({server.address("/pack.zip"), server.address("/version.txt"), target});
        for (int i = 0; i < steps; ++i) {
            Director::step(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // An entry means that this install ended before it could be replaced, and longer rounds
        // would find nothing left to interrupt.
        if (!log.empty()) break;
        installer = PackInstaller::create();
        listen();
        Ref::releaseUnowned();
    }
    // One of the rounds may have finished its install, and the next would then end in error 2
    // instead of writing the files.
    PackInstaller::forgetVersions();
    EXPECT_EQ(install(), Log{"success"});
    EXPECT_EQ(Files::read(target + "/file"), content);
    EXPECT_EQ(Files::read(target + "/other"), content);
}
