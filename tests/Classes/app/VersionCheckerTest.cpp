/*
 * Runs the intro against a small content server and checks which packs it fetches and where it
 * ends. The fixture holds the documents the server publishes, the answers of the device and the
 * saved settings; a test changes some of them and calls launch(). That publishes the documents,
 * steps the intro, agrees to the download question and returns either the name of the next scene
 * or the text of the message that stopped it. Requests, files and settings outlive a launch, so a
 * second launch in the same test behaves like the next start on the same device.
 */
#include "Classes/app/intro/VersionChecker.h"

#include "Classes/app/GameReports.h"
#include "Classes/app/intro/IntroScene.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "Classes/net/CWebClient.h"
#include "device/Activity.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/services/Platform.h"
#include "engine/services/Settings.h"
#include "engine/ui/Widgets.h"
#include "tests/support/TestServer.h"
#include "tests/support/ZipOf.h"
#include "tests/support/game/GameStateTest.h"

#include <filesystem>
#include <map>

namespace {

using Names = std::vector<std::string>;

/// A device with a content server of its own, where packs are a few bytes long.
class VersionCheckerTest : public GameStateTest {
protected:
    // Texts are given just for the messages that carry numbers. The others show up as their bare
    // keys, and the tests compare with those keys.
    VersionCheckerTest() {
        files.setTexts(
            "\"CGuildRaidReadyLayer_005\" = \"%s MB missing\";\n\"CDN_pop_000\" = \"%s.%s MB\";\n"
            "\"CGameUtil_018\" = \"%sh\";\n\"CGameUtil_020\" = \"%smin\";\n\"CGameUtil_023\" = \"left\";");
        Files::setWritableFolder(files.folder.path());
        Deployment::override("contentServer", server.address(""));
        Platform::Functions functions;
        // Addresses are noted instead of opened, so a test can see whether the player was sent to
        // the store.
        functions.openAddress = [this](std::string_view address) {
            opened.emplace_back(address);
            return true;
        };
        Platform::install(functions);
        Activity::use(std::make_unique<Phone>(*this));
        // Together the two listed versions make 5 + 2 = 7 packs. 0.0.1 has none and stands for the
        // first resource version that install() saves.
        offer("0.0.1", 0);
        offer("1.0.5", 5);
        offer("1.0.6", 2);
        // Each state names its server, and the lists below are found under server_ and that name.
        check.set({"check", 0}, state("live"));
        check.set({"check", 1}, state("qa"));
        check.set({"server_live"}, list());
        check.set({"server_qa"}, list());
        check.set({"division", 0}, Value::map({{"os", "android"}, {"qaVer", 0}}));
    }
    // The installed functions and the Phone both refer to this object, so they have to be replaced
    // before it is gone.
    ~VersionCheckerTest() override {
        VersionChecker::destroyInstance();
        Activity::use(nullptr);
        Platform::install({});
        Director::startFrames();
    }

    // No maintenance, no end of one and no demand for a certain client: the state in which a
    // launch goes through.
    static Value state(const char* server) {
        Value state = Value::map({{"server", server}, {"checkOn", false}, {"checkTxt", ""}, {"isRegularCheck", false}});
        for (const char* key : {"checkTime", "checkTime_android", "checkTime_google", "clientVer_google"})
            state.set(key, "");
        return state;
    }
    Value list() const {
        return Value::map({{"division", Value::list({Value::map({{"os", "android"},
                                                                 {"version", "1.0.6"},
                                                                 {"forcePatchVer", ""},
                                                                 {"isShowNotice", false},
                                                                 {"isCoupon", true}})})},
                           {"server_addr", "http://game.server"},
                           {"localVer", 3},
                           {"initVer", 7},
                           {"soundResVerList", Value::list({Value::map({{"ver", "1.0.6.2"}})})},
                           {"verList", Value::list({Value::map({{"ver", "1.0.5"}}), Value::map({{"ver", "1.0.6"}})})}});
    }
    /// So many packs of one size.
    void offer(const std::string& version, int packs, int kilobytes = 300) {
        // Version 1.0.6 with two packs is published as /V1/VER_1_0_6/list.json with two sizes of
        // 300. Offering a version again replaces its list.
        Value sizes = Value::list();
        for (int pack = 1; pack <= packs; ++pack) sizes.add(Value::map({{"s", kilobytes}}));
        Value list = Value::map(
            {{"ver", version}, {"fileCount", packs}, {"sizeList", sizes}, {"sizeListForSound", Value::list()}});
        std::string folder = "/V1/VER_" + StringReplace(version, ".", "_");
        server.reply(folder + "/list.json", {.body = writeJson(list)});
    }
    /// What remembers that the packs up to this one and the language's are there.
    void install(const char* pack) {
        // The table has to be there as well as the settings: without it the saved pack is not
        // believed and everything is fetched again. The pack is written as in 1_0_5_4, the version
        // and then the number.
        files.write(std::string("tmpdir/") + objects, table);
        Settings::set("savedResourceVer", pack);
        Settings::set("initVer", 7);
        Settings::set("firstResourceVersion", "0.0.1");
        Settings::set("localVer", 3);
        Settings::set("downLanguage", 1);
    }

    /// Starts the game, agrees to downloads, and answers where that leads: the message that ends it, or the scene.
    std::string launch() {
        // Published at every launch, so changes to check and whiteList count up to this moment.
        server.reply("/V1/PLQ_CDN_CHECK.json", {.body = writeJson(check)});
        server.reply("/V1/PLQ_CDN_WHITE_LIST.json", {.body = writeJson(Value::map({{"whiteList", whiteList}}))});
        server.reply("/V1/LOCAL/LOCAL_RES.json",
                     {.body = R"({"sizeList": [{"language": "EN", "s": 100}, {"language": "KR", "s": 900}]})"});
        // Answers whatever has no reply of its own. An archive contains a file named after its own
        // path without the leading /V1/, which lets a test see that it was unpacked, and both
        // tables. heroTable is read when the request comes, so a test can damage it between
        // launches.
        server.answer("*", [this](const WebServer::Request& request) -> WebServer::Reply {
            if (request.path.ends_with(".txt")) return {.body = "1"};
            if (request.path.ends_with(".zip"))
                return {.body = zipOf({{request.path.substr(4), "content"}, {objects, table}, {heroes, heroTable}})};
            return {.status = 404};
        });
        Director::runScene(IntroScene::createScene());
        // 1200 frames of a thirtieth of a second give the intro 40 seconds of game time.
        for (int frame = 0; frame < 1200; ++frame) {
            Director::step(1 / 30.0f);
            // Requests run outside the frames, so they get time to finish before the result is
            // looked at.
            Director::settle();
            if (!IntroScene::running()) return Director::runningScene()->name();
            // The reference keeps the popup alive while its own button handler runs.
            RefPtr<Utility::CAlertPopupLayer> alert = shownAlert();
            if (!alert) continue;
            std::string message = alert->getMessageText()->text();
            // The download question ends with the size, as in "2.1 MB", and is agreed to. "1 MB
            // missing" ends differently and therefore counts as a message that stops the launch.
            if (!message.ends_with(" MB")) return message;
            question = message;
            alert->didTouchOKButton();
        }
        // Neither a scene nor a message within the 40 seconds.
        return "nothing";
    }
    // Looks among the direct children of the running scene and gives the first popup, or null if
    // there is none. The scene keeps the ownership.
    static Utility::CAlertPopupLayer* shownAlert() {
        for (const RefPtr<Node>& child : Director::runningScene()->children())
            if (auto* alert = dynamic_cast<Utility::CAlertPopupLayer*>(child.get())) return alert;
        return nullptr;
    }

    /// The archives that were fetched.
    Names downloads() const {
        Names names;
        // Requests are counted, not successes, so a pack that failed five times appears again for
        // each attempt. The list grows over all launches of a test.
        for (const WebServer::Request& request : server.requests())
            if (request.path.ends_with(".zip")) names.push_back(request.path.substr(4));
        return names;
    }

    // In every pack.
    static constexpr const char* objects = "OBJDAT.DAT";
    static constexpr const char* heroes = "HERO_INFO.DAT";
    static constexpr const char* title = "kelMorMenuScene";
    // Keys without a text of their own, which the popup therefore shows as they are.
    static constexpr const char* outdated = "CGuildRaidReadyLayer_007";
    static constexpr const char* unreachable = "IntroScene_002";

    struct Phone : Activity {
        explicit Phone(VersionCheckerTest& test) : test(test) {}
        // A method that has no entry is answered with an empty Value, which is how a test takes an
        // answer away by erasing it.
        Value call(std::string_view method, Arguments, Value::Kind) override { return test.phone[std::string(method)]; }
        void sendMessage(std::string_view, std::string_view) override {}
        VersionCheckerTest& test;
    };

    TestServer server;
    Value check;
    Value whiteList = Value::list();
    // freeMemory is in megabytes; 500 is plenty for all packs offered here.
    std::map<std::string, Value> phone = {{"getPermissionOK", true}, {"getUUID", "my phone"}, {"freeMemory", 500}};
    const std::string table = ScrambledFile::scrambledTable(writePropertyList(Value::map()));
    // Starts as a copy of table, which therefore has to be declared before it.
    std::string heroTable = table;
    // The last download question, kept because launch() answers it unseen. It is not cleared
    // between launches.
    std::string question;
    Names opened;
};

TEST_F(VersionCheckerTest, ANewDeviceGetsEveryPackAndItsLanguage) {
    // The sizes add up to 7 * 300 + 100 = 2200 KB, and divided by 1024 that is 2.148, shown as
    // 2.1.
    EXPECT_EQ(launch(), title);
    // 7 packs of 300 KB and 100 KB of texts.
    EXPECT_EQ(question, "2.1 MB");
    // The order matters too: versions from old to new, packs by number, the language last.
    EXPECT_EQ(downloads(), (Names{"VER_1_0_5/resource_1_0_5_1.zip", "VER_1_0_5/resource_1_0_5_2.zip",
                                  "VER_1_0_5/resource_1_0_5_3.zip", "VER_1_0_5/resource_1_0_5_4.zip",
                                  "VER_1_0_5/resource_1_0_5_5.zip", "VER_1_0_6/resource_1_0_6_1.zip",
                                  "VER_1_0_6/resource_1_0_6_2_ogg.zip", "LOCAL/EN/res.zip"}));
    EXPECT_EQ(Files::read("LOCAL/EN/res.zip"), "content");
    EXPECT_EQ(Settings::getText("savedResourceVer"), "1_0_6_2_ogg");
    EXPECT_EQ(Settings::getInt("downLanguage"), 1);
    EXPECT_EQ(game->contentVersion, "1.0.6");
    // The list gives the address without the slash at its end.
    EXPECT_EQ(CWebClient::getInstance()->baseAddress(), "http://game.server/");
    EXPECT_TRUE(game->couponAllowed);

    // The next time everything is there.
    question = "";
    // The question was emptied above, so it staying empty shows that nobody was asked.
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(question, "");
    EXPECT_EQ(downloads().size(), 8);
}

TEST_F(VersionCheckerTest, OnlyWhatIsMissingComes) {
    // The device is prepared with the pack in installed, then change() upsets one thing, and
    // downloads lists what may come because of it, in short names.
    struct Case {
        const char* what;
        const char* installed;
        std::function<void()> change;
        Names downloads;
    } cases[] = {
        {"the rest of a version", "1_0_5_4", [] {}, {"1_0_5_5", "1_0_6_1", "1_0_6_2_ogg"}},
        {"another language", "1_0_6_2_ogg", [] { Settings::set("languageType", 2); }, {"LOCAL/KR"}},
        {"new texts", "1_0_6_2_ogg", [] { Settings::set("localVer", 2); }, {"LOCAL/EN"}},
        {"an app that has its resources", "1_0_6_1", [this] { phone["getAppPackageType"] = 8; }, {"1_0_6_2_ogg"}},
        {"all anew",
         "1_0_6_2_ogg",
         [this] {
             // The device has 7 saved. Another number makes all packs come again, though the saved
             // pack is the newest, but not the texts.
             check.set({"server_live", "initVer"}, 8);
         },
         {"1_0_5_1", "1_0_5_2", "1_0_5_3", "1_0_5_4", "1_0_5_5", "1_0_6_1", "1_0_6_2_ogg"}},
    };
    // Cases change check in place, so each one starts again from this copy.
    const Value usual = check;
    for (Case& each : cases) {
        SCOPED_TRACE(each.what);
        Settings::clear();
        install(each.installed);
        check = usual;
        phone.erase("getAppPackageType");
        // Has to come after install(), which would overwrite the settings that some cases change.
        each.change();
        // Earlier cases have left their requests in the list; what lies behind this index belongs
        // to this launch.
        size_t before = downloads().size();
        EXPECT_EQ(launch(), title);
        Names all = downloads();
        Names names;
        for (size_t i = before; i < all.size(); ++i) {
            // LOCAL/KR/res.zip becomes LOCAL/KR, and VER_1_0_5/resource_1_0_5_5.zip becomes
            // 1_0_5_5 once the nine letters of resource_ are skipped below.
            std::string name = StringReplace(StringReplace(all[i], "/res.zip", ""), ".zip", "");
            size_t start = name.find("resource_");
            names.push_back(start == name.npos ? name : name.substr(start + 9));
        }
        EXPECT_EQ(names, each.downloads);
    }
}

TEST_F(VersionCheckerTest, WhateverStandsInTheWayIsSaid) {
    using Kind = WebServer::Trouble::Kind;
    // The test's clock stands at noon of 2024.05.04: an end at 14:30 leaves 2h 30min, one at 12:05
    // leaves 5min, and one at 11:00 has passed and gets another sentence. A regular check and an
    // emergency have different words, and a text of its own replaces either.
    auto maintenance = [this](const char* end, bool isRegular, const char* words) {
        check.set({"check", 0, "checkOn"}, true);
        check.set({"check", 0, "checkTime"}, end);
        check.set({"check", 0, "isRegularCheck"}, isRegular);
        check.set({"check", 0, "checkTxt"}, words);
    };
    // Each case spoils one thing on a new device and names the message that has to end the launch.
    struct Case {
        const char* what;
        std::string message;
        std::function<void()> change;
    } cases[] = {
        {"no permission", "snsMan_android_001", [this] { phone["getPermissionOK"] = false; }},
        {"no connection", unreachable, [this] { server.disturb("PLQ_CDN_CHECK.json", {.kind = Kind::Refuse}); }},
        {"an error", unreachable, [this] { server.disturb("*.json", {.kind = Kind::Status, .amount = 500}); }},
        {"nonsense", unreachable, [this] { server.disturb("list.json", {.kind = Kind::Garble}); }},
        {"a missing list", unreachable, [this] { check.erase("server_live"); }},
        {"another kind", unreachable,
         [this] {
             // A text where a number belongs must end in the message too, not be taken for some
             // number.
             check.set({"server_live", "initVer"}, "seven");
         }},
        {"a short version", unreachable,
         [this] {
             // Versions have three parts; this one lacks the last.
             check.set({"server_live", "verList", 0, "ver"}, "1.0");
         }},
        {"no address", unreachable,
         [this] {
             check.set({"server_live", "server_addr"}, "");
         }},
        {"a size below nothing", unreachable,
         [this] {
             server.reply(
                 "/V1/VER_1_0_6/list.json",
                 {.body = R"({"ver": "1.0.6", "fileCount": 1, "sizeList": [{"s": -4200}], "sizeListForSound": []})"});
         }},
        {"no time", unreachable, [=] { maintenance("tomorrow", false, ""); }},
        {"an emergency", "kelMorPopViewLayer_261\n2h 30min left", [=] { maintenance("2024.05.04.14:30", false, ""); }},
        {"an end that has passed", "kelMorPopViewLayer_290\nkelMorPopViewLayer_262",
         [=] { maintenance("2024.05.04.11:00", true, ""); }},
        {"own words", "Soon!\n5min left", [=] { maintenance("2024.05.04.12:05", true, "Soon!"); }},
        {"another client", outdated,
         [this] {
             check.set({"check", 0, "clientVer_google"}, "1.0.30");
         }},
        {"an old app", outdated,
         [this] {
             check.set({"server_live", "division", 0, "forcePatchVer"}, "2.0.0");
         }},
        {"a full device", "1 MB missing", [this] { phone["freeMemory"] = 1; }},
        {"room for nothing but the archives", "4 MB missing",
         [this] {
             // The archives come to 5 * 300 + 5000 + 100 = 6600 KB, which 8 MB would hold. The
             // message shows that unpacking needs room as well.
             offer("1.0.6", 1, 5000);
             phone["freeMemory"] = 8;
         }},
        {"a pack that names more than there is room for", "2 MB missing",
         [this] {
             // The list still promises 300 KB for a pack, but the table inside is 4 MB and 3 MB
             // are free, so the promised sizes alone cannot reveal the shortage.
             heroTable.assign(4 << 20, 'x');
             phone["freeMemory"] = 3;
         }},
        {"a broken pack", unreachable, [this] { server.disturb("*_2.zip", {.kind = Kind::Garble}); }},
    };
    const Value usualCheck = check;
    const auto usualPhone = phone;
    const std::string usualTable = heroTable;
    for (Case& each : cases) {
        SCOPED_TRACE(each.what);
        // Without settings nothing counts as installed, so every case begins as a new device.
        Settings::clear();
        check = usualCheck;
        phone = usualPhone;
        server.endTroubles();
        // Some cases replace the list of 1.0.6, and it is not part of check, so it is offered
        // again.
        offer("1.0.6", 2);
        heroTable = usualTable;
        each.change();
        EXPECT_EQ(launch(), each.message);
        // The message leaves the intro scene running, but the download animation must not go on
        // behind it.
        EXPECT_FALSE(IntroScene::running()->isDownloadAniShown());
    }
    // What had arrived before counts.
    EXPECT_EQ(Settings::getText("savedResourceVer"), "1_0_5_1");
    server.endTroubles();
    EXPECT_EQ(launch(), title);
}

TEST_F(VersionCheckerTest, APackThatDoesNotComeIsAskedForAgainAndAgain) {
    install("1_0_6_1");
    // One pack is left to fetch. It fails five times and comes at the sixth request, without a
    // message in between.
    server.disturb("*_2_ogg.zip", {.kind = WebServer::Trouble::Kind::Status, .amount = 404, .times = 5});
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(downloads().size(), 6);
}

TEST_F(VersionCheckerTest, WhatHasComeOfAPackNeedsNoMoreRoom) {
    install("1_0_6_1");
    offer("1.0.6", 2, 5000);
    phone["freeMemory"] = 8;
    // The pack that is left has 5000 KB, and 8 MB are not enough to fetch and unpack it.
    EXPECT_EQ(launch(), "2 MB missing");
    // Two megabytes of the archive are already on the device, just what was lacking, so the same
    // free space is now sufficient.
    files.write("tmpdir.part/archive.zip", std::string(2 << 20, 'x'));
    EXPECT_EQ(launch(), title);
}

TEST_F(VersionCheckerTest, ABegunDownloadThatNobodyNeedsAnyMoreTakesNoRoom) {
    install("1_0_6_2");
    files.write("tmpdir.part/archive.zip", "half");
    EXPECT_EQ(launch(), title);
    // The launch needed no pack, and afterwards the begun archive no longer counts as downloaded.
    EXPECT_EQ(PackInstaller::downloadedBytes(VersionChecker::savePath()), 0);
}

TEST_F(VersionCheckerTest, OnlyOnceADownloadHasBegunItWaitsForTheNetwork) {
    // Nobody listens on this port until a server is opened on it at the end of the test.
    ClosedPort port;
    Deployment::override("contentServer", port.address());
    // Starts a fresh intro and asks for the first document. The download animation decides whether
    // the pass counts as begun; the 30 frames make one second.
    auto startPass = [](bool hasBegun) {
        Director::runScene(IntroScene::createScene());
        Director::step(0);
        if (hasBegun) IntroScene::running()->playDownloadAni(0);
        VersionChecker::getShared()->get_cdn_info();
        for (int frame = 0; frame < 30; ++frame) Director::step(1 / 30.0f);
    };
    // Before any download a refused connection ends the pass with a message.
    startPass(false);
    EXPECT_TRUE(Director::settle(5));
    EXPECT_TRUE(shownAlert());
    // After the beginning the request stays open: nothing settles within 0.3 seconds, and no
    // message appears.
    startPass(true);
    EXPECT_FALSE(Director::settle(0.3));
    EXPECT_FALSE(shownAlert());

    // The waiting request finds the server by itself, and reaches it once.
    WebServer late(port);
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(late.timesAsked("PLQ_CDN_CHECK.json"), 1);
}

TEST_F(VersionCheckerTest, PacksThatHaveGoneComeInTheSameLaunch) {
    // An empty folder of the newest version remains, which must not be taken for its packs.
    auto leaveFolders = [] {
        std::filesystem::remove_all(VersionChecker::savePath());
        Files::createFolder(VersionChecker::savePath() + "/VER_1_0_6");
    };
    struct Case {
        const char* what;
        std::function<void()> remove;
        size_t downloads;
    } cases[] = {
        {"all", [] { std::filesystem::remove_all(VersionChecker::savePath()); }, 8},
        {"the files, but not their folders", leaveFolders, 8},
        {"all, and newer ones have come out",
         [&] {
             // The saved pack asks for just the one after it, but since its predecessors have gone
             // too, all 8 archives have to come.
             leaveFolders();
             Settings::set("savedResourceVer", "1_0_6_1");
         },
         8},
        {"the tables", [] { std::filesystem::remove(VersionChecker::savePath() + '/' + objects); }, 8},
        {"those of an app that has its resources and its language",
         [&] {
             // This stays set, as does the table written below, because the loop puts nothing
             // back; the case therefore has to be the last.
             phone["getAppPackageType"] = 8;
             files.write(objects, table);
             leaveFolders();
         },
         7},
    };
    // Fills the device first, so that every case removes something that was really there.
    EXPECT_EQ(launch(), title);
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const size_t before = downloads().size();
        each.remove();
        EXPECT_EQ(launch(), title);
        EXPECT_EQ(downloads().size() - before, each.downloads);
        // The file comes out of the archive, so it shows that the pack was unpacked and not just
        // requested.
        EXPECT_TRUE(Files::exists("VER_1_0_6/resource_1_0_6_1.zip"));
    }
}

TEST_F(VersionCheckerTest, ADamagedTableBringsThePacksOnceMore) {
    EXPECT_EQ(launch(), title);
    ASSERT_EQ(downloads().size(), 8);
    // Half a table is noticed at the next launch, which brings all 8 archives again: 8 + 8 = 16,
    // then 24.
    for (size_t inAll : {16, 24}) {
        files.write(std::string("tmpdir/") + heroes, heroTable.substr(0, heroTable.size() / 2));
        EXPECT_EQ(launch(), title);
        EXPECT_EQ(downloads().size(), inAll);
        EXPECT_EQ(Files::read(heroes), heroTable);
    }

    // One that is damaged on the server comes again, but not for ever.
    heroTable.resize(heroTable.size() / 2);
    // Makes the 7 packs come anew, now with the damaged table in them.
    check.set({"server_live", "initVer"}, 8);
    for (int launches = 0; launches < 3; ++launches) {
        EXPECT_EQ(launch(), title);
        // The 7 packs bring the damage, one more attempt fetches all 8 archives, and then the game
        // lets it be: 24 + 7 + 8 = 39, also after the second and third launch.
        EXPECT_EQ(downloads().size(), 24 + 7 + 8);
    }
}

TEST_F(VersionCheckerTest, ADamagedTableWaitsForSpaceWhileTheGameCanBePlayed) {
    EXPECT_EQ(launch(), title);
    files.write("tmpdir/film", std::string(2 << 20, 'x'));
    files.write(std::string("tmpdir/") + heroes, "damaged");
    phone["freeMemory"] = 1;
    // Fetching again would need more than the 1 MB that is free. As the game can do with a damaged
    // hero table, it starts anyway and downloads nothing.
    for (int launches = 0; launches < 2; ++launches) EXPECT_EQ(launch(), title);
    EXPECT_EQ(downloads().size(), 8);
    phone["freeMemory"] = 500;
    // With room again the repair is made up for: 8 more archives, 16 in all.
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(downloads().size(), 16);
    EXPECT_EQ(Files::read(heroes), heroTable);

    // This table is one the game cannot start without, so the lack of space is said instead of
    // passed over.
    files.write(std::string("tmpdir/") + objects, "damaged");
    phone["freeMemory"] = 1;
    EXPECT_EQ(launch(), "1 MB missing");
}

TEST_F(VersionCheckerTest, ThePermissionMayBeGivenLater) {
    install("1_0_6_2_ogg");
    phone["getPermissionOK"] = false;
    EXPECT_EQ(launch(), "snsMan_android_001");
    phone["getPermissionOK"] = true;
    // Continues the intro that is already running, without another launch(); the message has to be
    // gone with the next frame.
    GameReports().startIntro();
    Director::step(0);
    EXPECT_FALSE(shownAlert());
    // Gives up after 200 frames, so a stuck intro fails the check below instead of hanging the
    // test.
    for (int frame = 0; frame < 200 && IntroScene::running(); ++frame) {
        Director::step(1 / 30.0f);
        Director::settle();
    }
    EXPECT_EQ(Director::runningScene()->name(), title);
}

TEST_F(VersionCheckerTest, DevicesOnTheListMayEnterDuringMaintenance) {
    install("1_0_6_2_ogg");
    check.set({"check", 0, "checkOn"}, true);
    check.set({"check", 0, "checkTime"}, "2024.05.04.14:30");
    check.set({"check", 0, "clientVer_google"}, "9.9.9");
    // The second id is what the device answers to getUUID, so the whole list has to be searched.
    // The entry lifts both the maintenance and the demand for client 9.9.9.
    whiteList = Value::list({Value::map({{"id", "yours"}}), Value::map({{"id", "my phone"}})});
    EXPECT_EQ(launch(), title);
}

TEST_F(VersionCheckerTest, AnAppThatIsALittleOldGetsItsPacksAndThenTheWayToTheStore) {
    Deployment::override("storeLink", "market://game");
    check.set({"server_live", "division", 0, "forcePatchVer"}, "1.0.4");
    // Unlike a launch without space or connection, this one ends in its message after all packs
    // have been installed.
    EXPECT_EQ(launch(), outdated);
    EXPECT_EQ(Settings::getText("savedResourceVer"), "1_0_6_2_ogg");
    // The store opens, and the game ends, not before the player has touched OK.
    EXPECT_TRUE(opened.empty());
    shownAlert()->didTouchOKButton();
    EXPECT_EQ(opened, Names{"market://game"});
    EXPECT_TRUE(Director::hasEnded());

    // The first number that differs decides.
    check.set({"server_live", "division", 0, "forcePatchVer"}, "0.9.9");
    EXPECT_EQ(launch(), title);
}

TEST_F(VersionCheckerTest, APackThatIsThereAlreadyIsNotedAndTheNextOneComes) {
    install("1_0_5_5");
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(downloads().size(), 2);
    // Sets the memory back by one pack while the files of pack 2 stay. Pack 2 is noted without a
    // request and pack 3 is fetched, which makes 2 + 1 = 3.
    Settings::set("savedResourceVer", "1_0_6_1");
    offer("1.0.6", 3);
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(downloads().size(), 3);
    EXPECT_EQ(Settings::getText("savedResourceVer"), "1_0_6_3");
}

TEST_F(VersionCheckerTest, EditionsBeingTestedHaveTheirOwnListsAndServer) {
    install("1_0_6_2_ogg");
    Deployment::override("secondTestServer", "http://test.server/");
    // An edition whose package type equals qaVer follows the second state and its server_qa list.
    check.set({"division", 0, "qaVer"}, CWebClient::getInstance()->appPackageType);
    // Without this list an ordinary launch ends in a message, so getting through shows that it is
    // not consulted.
    check.erase("server_live");
    check.set({"server_qa", "server_addr"}, "not used");
    // These editions read list_qa.json instead of list.json.
    server.reply("/V1/VER_1_0_6/list_qa.json",
                 {.body = R"({"ver": "1.0.6", "fileCount": 0, "sizeList": [], "sizeListForSound": []})"});
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(CWebClient::getInstance()->baseAddress(), "http://test.server/");
    // With this flag the address in the list counts again; before, the deployment's test server
    // took precedence over it.
    check.set({"server_qa", "division", 0, "isReviewServer"}, true);
    check.set({"server_qa", "server_addr"}, "http://game.server/");
    EXPECT_EQ(launch(), title);
    EXPECT_EQ(CWebClient::getInstance()->baseAddress(), "http://game.server/");
}

}  // namespace
