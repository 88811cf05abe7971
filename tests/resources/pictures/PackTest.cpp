/*
 * Loads the pack that was built into the project's build folder with the engine's own code, as the
 * game would. Sheets, layouts and single pictures are opened, and the engine's list of missing
 * resources tells what was asked for and not found. That list is shared, so the fixture empties it
 * before each test, and clears pictures and layouts afterwards. The pack has to be built before
 * these tests run.
 */
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/draw/Pictures.h"
#include "engine/services/Files.h"
#include "engine/ui/Layout.h"
#include "resources/builder/Build.h"
#include "resources/builder/Pictures.h"
#include "tests/support/EngineTest.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {

/// The finished pack as a device has it, with the downloaded files in front.
class PackTest : public EngineTest {
protected:
    PackTest() {
        Files::setSearchFolders({pack / "packs", pack / "app"});
        // The list may still hold names from earlier tests, which would be counted against this
        // one.
        forgetMissingResources();
    }
    ~PackTest() override {
        Files::setSearchFolders({});
        Pictures::removeEverything();
        Layouts::clearCache();
    }

    // Paths are relative to their folder, as Files expects them. A file that lies in both folders
    // is listed twice.
    static std::vector<std::string> filesEnding(std::string_view ending) {
        std::vector<std::string> names;
        for (const char* folder : {"app", "packs"})
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(pack / folder))
                if (entry.path().string().ends_with(ending))
                    names.push_back(entry.path().lexically_relative(pack / folder));
        return names;
    }
    // Property lists hold other data as well; only those with frames are sheets.
    static bool isSheet(const std::string& list) { return !readPropertyList(Files::read(list))["frames"].empty(); }

    static inline const fs::path pack = PROJECT_FOLDER "/build/pack";
};

TEST_F(PackTest, EverySheetLoadsAndItsPicturesLieInside) {
    int sheets = 0;
    for (const std::string& list : filesEnding(".plist")) {
        if (!isSheet(list)) continue;
        ++sheets;
        ASSERT_TRUE(Pictures::addSheet(list)) << list;
        Value frames = readPropertyList(Files::read(list))["frames"];
        for (const Value::Entry& entry : frames.entries()) {
            SpriteFrame* frame = Pictures::frame(entry.key);
            ASSERT_TRUE(frame) << entry.key;
            Size size = frame->texture()->size();
            Rect rect = frame->rect();
            // A frame may end exactly at the texture's border, so equality is allowed.
            EXPECT_TRUE(rect.x + rect.width <= size.width && rect.y + rect.height <= size.height) << entry.key;
        }
        // Frames are looked up by name alone. Removing the sheet first keeps its frames from
        // answering for equal names in the next one.
        Pictures::removeSheet(list, true);
    }
    // Keeps the test from passing on an empty or mostly empty pack.
    EXPECT_GT(sheets, 60);
    EXPECT_TRUE(missingResources().empty());
}

TEST_F(PackTest, TheAppHasWhatIsShownBeforeTheFirstDownload) {
    // Takes the place of the folders from the constructor, so a file that lies only in "packs" is
    // not found here.
    Files::setSearchFolders({pack / "app"});
    for (const char* sheet : {"MainUI.plist", "MercUI.plist", "PopupUI.plist"}) EXPECT_TRUE(Pictures::addSheet(sheet));
    for (const char* picture : {"ui_popup_in.png", "ui_popup_a.png", "notice-box.png", "ui_alrim_box.png"})
        EXPECT_TRUE(Pictures::frame(picture)) << picture;
    EXPECT_TRUE(Pictures::texture("Dasquin_QV_Logo.png"));
    EXPECT_TRUE(Layouts::load("AlertPopupLayer"));
    for (const char* file : {"EN.txt", "deployment.json", "RixHeadGulimEB.ttf"})
        EXPECT_TRUE(Files::exists(file)) << file;
    EXPECT_EQ(missingResources(), std::vector<std::string>());
}

TEST_F(PackTest, EveryLayoutLoadsWithAllItsPictures) {
    // Sheets go first, because layouts ask for their pictures by name and would otherwise report
    // them as missing.
    for (const std::string& list : filesEnding(".plist"))
        if (isSheet(list)) Pictures::addSheet(list);
    for (const std::string& layout : filesEnding(".layout"))
        EXPECT_TRUE(Layouts::load(fs::path(layout).stem().string())) << layout;
    // Comparing with an empty list, and not just testing for emptiness, prints the missing names
    // on failure.
    EXPECT_EQ(missingResources(), std::vector<std::string>());
}

TEST_F(PackTest, EveryPictureThatTheGameAsksForIsThere) {
    // PictureBook reads its recipes from the source folder, so this has to be set before it is
    // made.
    setSourceFolder(PROJECT_FOLDER "/resources");
    std::vector<std::string> names = filesEnding(".png");
    // Pictures in sheets are no files in the pack, so the names from the recipes join those of the
    // single files.
    std::ranges::copy(PictureBook().names(), std::back_inserter(names));
    EXPECT_EQ(missingPictures(names), std::vector<std::string>());
}

}  // namespace
