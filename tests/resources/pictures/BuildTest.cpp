/*
 * Runs the builder on small tasks in a temporary folder and looks at what reaches the pack: what
 * is built or taken from the cache, what happens on errors, and which version numbers change. The
 * fixture's build() writes pack and content only after a build without errors, as a pack must not
 * be left half new. Two further tests fill sheets with pictures, load them through the engine and
 * compare the pixels.
 */
#include "engine/data/Documents.h"
#include "engine/draw/Pictures.h"
#include "engine/services/Files.h"
#include "resources/builder/Build.h"
#include "resources/builder/Sheet.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

namespace {

class BuildTest : public EngineTest {
protected:
    BuildTest() {
        setSourceFolder(folder / "sources");
        options = {folder / "sources", folder / "cache", folder / "pack"};
    }
    ~BuildTest() override {
        // Source folder, search folders and pictures are shared by the whole program, so they are
        // put back for the tests that follow.
        setSourceFolder("resources");
        Files::setSearchFolders({});
        Pictures::removeEverything();
    }

    /// A file's content with a sign behind it, and how often that was done.
    Task copying(const std::string& source, Place place = Place::Pack) {
        // The name serves as the task's name, its only source and its output. The function keeps a
        // pointer to the fixture for counting, so a task must not outlive the test.
        return {source, {source}, [this, source, place](Output& output) {
                    ++runs;
                    output.write(place, source, readSource(source) + "!");
                }};
    }
    BuildResult build(const std::vector<Task>& tasks) {
        BuildResult result = buildTasks(tasks, options);
        // With an error neither pack nor content is written, so the pack keeps the state of the
        // last good build.
        if (result.errors.empty()) {
            writePack(result, options);
            writeContent(result, options);
        }
        return result;
    }
    std::string read(const std::string& name) {
        // A lookup may be remembered from an earlier build of the same test, so it is forgotten
        // before each read.
        Files::forgetLookups();
        return Files::read(folder / name);
    }

    TestFolder folder;
    BuildOptions options;
    // Atomic, so the count stays right even if tasks run on several threads.
    std::atomic<int> runs = 0;
};

TEST_F(BuildTest, OnlyWhatHasChangedIsBuiltAgain) {
    folder.write("sources/a", "one");
    folder.write("sources/b", "two");
    EXPECT_EQ(build({copying("a"), copying("b", Place::App)}).built, 2);
    EXPECT_EQ(read("pack/packs/a"), "one!");
    EXPECT_EQ(read("pack/app/b"), "two!");

    folder.write("sources/b", "three");
    BuildResult result = build({copying("a"), copying("b", Place::App)});
    EXPECT_EQ(result.built, 1);
    EXPECT_EQ(result.cached, 1);
    // Two runs from the first build and one from the second: "a" came from the cache without its
    // function being called.
    EXPECT_EQ(runs, 3);
    EXPECT_EQ(read("pack/app/b"), "three!");

    build({copying("a")});
    EXPECT_FALSE(Files::exists(folder / "pack/app/b")) << "what no task makes any more is removed";
}

TEST_F(BuildTest, MistakesAreReportedAndLeaveThePackAsItWas) {
    folder.write("sources/a", "good");
    build({copying("a")});
    folder.write("sources/a", "better");
    // Writes one file before it fails, so the test covers a task that leaves a partial result
    // behind.
    Task broken{"broken", {}, [](Output& output) {
                    output.write(Place::Pack, "half", "done");
                    throw SourceError("some/file.txt", 7, "a word is missing");
                }};
    EXPECT_EQ(build({copying("a"), broken}).errors, std::vector<std::string>{"some/file.txt:7: a word is missing"});
    // The task for "a" had nothing wrong and its source was "better" by then, yet the pack still
    // holds the old text, because one failing task holds back the whole pack.
    EXPECT_EQ(read("pack/packs/a"), "good!");
    EXPECT_EQ(build({copying("a"), broken}).errors.size(), 1u) << "half a result must not come from the cache";
    EXPECT_EQ(build({copying("a"), copying("missing")}).errors,
              std::vector<std::string>{"missing:1: the file can't be read"});
}

TEST_F(BuildTest, TwoTasksCantMakeTheSameFile) {
    auto task = [](const char* name) {
        return Task{name, {}, [name](Output& output) { output.write(Place::Pack, "same", name); }};
    };
    // The error goes to the later task in the list, "two", and names the file both wanted.
    EXPECT_EQ(build({task("one"), task("two")}).errors,
              std::vector<std::string>{"two: same comes from another task as well"});
}

TEST_F(BuildTest, AnyDifferenceIsANewVersionOfItsPackOnly) {
    // One task for each place a file can go to, so that each change below touches just one of
    // them.
    const std::vector<Task> tasks = {copying("picture"), copying("sound", Place::Sound), copying("text", Place::App),
                                     copying("translation", Place::Language)};
    for (const Task& task : tasks) folder.write("sources/" + task.name, "old");
    auto versions = [&] {
        build(tasks);
        Value server = readJson(read("pack/content/PLQ_CDN_CHECK.json"))["server_live"];
        // The order matters for the table below: version of the pictures, of the sounds, of the
        // language files, then initVer and localVer of the server.
        return std::vector<std::string>{
            read("pack/content/VER_1_0_0/version_1_0_0_1.txt"), read("pack/content/VER_1_0_0/version_1_0_0_2_ogg.txt"),
            read("pack/content/LOCAL/EN/version.txt"), server["initVer"].toText(), server["localVer"].toText()};
    };
    auto before = versions();
    // Building again without a change must give the same versions, or devices would download
    // everything anew.
    EXPECT_EQ(before, versions());
    // Each row says which of the five versions differ after that source has changed. "sound"
    // alters the second and initVer, while "text" and "translation" both alter the third and
    // localVer.
    for (auto [source, changes] : {std::pair{"picture", std::vector<bool>{true, false, false, true, false}},
                                   {"sound", {false, true, false, true, false}},
                                   {"text", {false, false, true, false, true}},
                                   {"translation", {false, false, true, false, true}}}) {
        folder.write(std::string("sources/") + source, "new");
        auto after = versions();
        std::vector<bool> changed;
        for (size_t i = 0; i < before.size(); ++i) changed.push_back(before[i] != after[i]);
        EXPECT_EQ(changed, changes) << source;
        // The next change is compared with this state, so differences don't add up over the
        // rounds.
        before = after;
    }
}

TEST_F(BuildTest, PicturesOfASheetAreFoundAgain) {
    // Puts whatever the sheet writes into the test folder and ignores the place, so that Files can
    // find it there.
    struct Collected : Output {
        explicit Collected(TestFolder& folder) : folder(folder) {}
        void write(Place, std::string_view file, std::string_view content) override { folder.write(file, content); }
        TestFolder& folder;
    } output(folder);
    Sheet sheet;
    for (int i = 0; i < 60; ++i) {
        // A frame of air around a square of its own colour.
        Image image = Image::filled(20 + i, 30, {0, 0, 0, 0});
        // The square covers x 10 to 17 and y 4 to 19, which is 8 by 16 pixels. Its red value is
        // the picture's number, by which it is recognised later.
        for (int y = 4; y < 20; ++y)
            for (int x = 10; x < 18; ++x)
                image.pixels[(y * image.width + x) * 4 + 3] = 255, image.pixels[(y * image.width + x) * 4] = i;
        sheet.add("square" + std::to_string(i), std::move(image));
        // Fifteen large panels and a backdrop among the squares make the sheet spread over more
        // than one texture, which the check of square0 against square59 relies on.
        if (i % 4 == 0) sheet.add("panel" + std::to_string(i), Image::filled(200, 200, {255, 255, 255}));
        if (i == 30) sheet.add("backdrop", Image::filled(640, 360, {255, 255, 255}));
    }
    sheet.write(output, Place::Pack, "Squares");

    Files::setSearchFolders({folder.path()});
    ASSERT_TRUE(Pictures::addSheet("Squares.plist"));
    EXPECT_NE(Pictures::frame("square0")->texture(), Pictures::frame("square59")->texture());
    // The backdrop of 640 by 360 has a texture to itself, with one pixel more on each side.
    EXPECT_EQ(Pictures::frame("backdrop")->texture()->size(), Size(642, 362));
    for (int i = 0; i < 60; ++i) {
        SpriteFrame* frame = Pictures::frame("square" + std::to_string(i));
        ASSERT_TRUE(frame);
        EXPECT_EQ(frame->fullSize(), Size(20 + i, 30));
        // Only the square is kept of the picture, and its place is counted from below: 30 high,
        // less 4 of air above and 16 of square, leaves 10.
        EXPECT_EQ(frame->keptPart(), Rect(10, 10, 8, 16));
        Image all = Image::decode(Files::read(frame->texture()->file()));
        Rect at = frame->rect();
        // The first and last pixel of the frame's rectangle carry the number, so the rectangle
        // fits the square exactly.
        EXPECT_EQ(all.at(static_cast<int>(at.x), static_cast<int>(at.y)).r, i);
        EXPECT_EQ(all.at(static_cast<int>(at.x + at.width) - 1, static_cast<int>(at.y + at.height) - 1).r, i);
        // The pixel diagonally beyond the last one is opaque too. Smoothing at the edge then
        // doesn't mix in transparent air.
        EXPECT_EQ(all.at(static_cast<int>(at.x + at.width), static_cast<int>(at.y + at.height)).a, 255) << "seams";
    }
    Pictures::removeSheet("Squares.plist", true);
    EXPECT_EQ(Pictures::summary(), "0 textures, 0 KB");
}

TEST_F(BuildTest, APictureTooLargeForATextureIsAMistake) {
    Sheet sheet;
    // The width of 2100 pixels alone is too much here; the height would fit easily.
    sheet.add("wide", Image::filled(2100, 10, {255, 255, 255}));
    struct : Output {
        void write(Place, std::string_view, std::string_view) override {}
    } output;
    EXPECT_THROW(sheet.write(output, Place::Pack, "TooMuch"), std::runtime_error);
}

}  // namespace
