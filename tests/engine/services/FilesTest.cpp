/*
 * Checks how Files turns a name into a file: the order of search folders, archives as a last
 * resort, and writing, holding and measuring on the real disk. The fixture points the static
 * folders of Files into its own TestFolder and sets them back afterwards, so names without a
 * folder in front are looked up there. Tests then put files in place with the folder and ask Files
 * for them.
 */
#include "engine/services/Files.h"

#include "tests/support/TestFolder.h"
#include "tests/support/ZipOf.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>

class FilesTest : public testing::Test {
protected:
    FilesTest() {
        Files::setSearchFolders({folder / "packaged"});
        Files::setWritableFolder(folder / "own");
    }
    ~FilesTest() override {
        Files::setSearchFolders({});
        Files::setWritableFolder(".");
    }

    TestFolder folder;
};

TEST_F(FilesTest, DownloadedFilesWinOverPackagedOnes) {
    folder.write("packaged/ui/box.png", "old");
    EXPECT_EQ(Files::read("ui/box.png"), "old");

    folder.write("downloaded/ui/box.png", "new");
    // With true the folder goes in front of those already known, so its box.png hides the packaged
    // one.
    Files::addSearchFolder(folder / "downloaded", true);
    EXPECT_EQ(Files::read("ui/box.png"), "new");
    EXPECT_EQ(Files::resolve("ui/box.png"), folder / "downloaded/ui/box.png");

    // Adding a known folder again moves it instead of listing it twice: without true it goes to
    // the end, and the slash makes no difference.
    Files::addSearchFolder(folder / "downloaded/");
    EXPECT_EQ(Files::searchFolders(), (std::vector{folder / "packaged/", folder / "downloaded/"}));
    EXPECT_EQ(Files::read("ui/box.png"), "old");
}

TEST_F(FilesTest, AnArchiveHasWhatNoFolderHas) {
    folder.write("packaged/ui/box.png", "of the app");
    std::string archive = folder.write(
        "more.zip",
        zipOf({{"ui/box.png", "old"}, {"ui/map.png", "map"}, {"../stolen", "x"}, {"far/away.ogg", "wind"}}));
    EXPECT_FALSE(Files::exists("ui/map.png"));
    EXPECT_FALSE(Files::addSearchArchive(folder / "missing.zip"));
    EXPECT_TRUE(Files::addSearchArchive(archive));
    EXPECT_EQ(Files::read("ui/box.png"), "of the app");
    EXPECT_EQ(Files::read("ui/map.png"), "map");
    EXPECT_EQ(Files::resolve("far/away.ogg"), folder / "own/far/away.ogg") << "players of sounds need a path";
    EXPECT_FALSE(Files::exists("../stolen"));
    EXPECT_FALSE(Files::exists("nothing"));
}

TEST_F(FilesTest, OwnFilesAreFoundByNameAsSoonAsTheyAreWritten) {
    EXPECT_FALSE(Files::exists("shot.png"));
    // The length 3 keeps the zero byte; without it the string would end after the "a".
    EXPECT_TRUE(Files::write(Files::writableFolder() + "shot.png", std::string("a\0b", 3)));
    EXPECT_EQ(Files::read("shot.png"), std::string("a\0b", 3));

    EXPECT_TRUE(Files::remove(Files::writableFolder() + "shot.png"));
    EXPECT_FALSE(Files::exists("shot.png"));
    EXPECT_EQ(Files::read("shot.png"), "");
}

TEST_F(FilesTest, AFailedWriteLeavesTheOldFile) {
    std::string file = folder.write("own/save", "old");
    // A folder under the name that write uses for its unfinished file makes the write fail before
    // the old file is touched.
    ASSERT_EQ(mkdir((file + ".new").c_str(), 0700), 0);
    EXPECT_FALSE(Files::write(file, "new"));
    EXPECT_EQ(Files::read(file), "old");
    EXPECT_FALSE(Files::write(folder / "nowhere/save", "new"));
}

TEST_F(FilesTest, MoreFilesCanBeHeldThanAProgramMayOpen) {
    folder.write("packaged/box.png", "old picture");
    rlimit usual{};
    getrlimit(RLIMIT_NOFILE, &usual);
    // The limit is lowered, never raised, so that 1000 held files are more than may be open at
    // once.
    const rlimit low{std::min<rlim_t>(usual.rlim_cur, 400), usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &low);
    std::vector<Files::HeldFile> held;
    for (int i = 0; i < 1000; ++i) held.emplace_back("box.png");
    EXPECT_TRUE(Files::write(folder / "packaged/box.png", "new"));
    // Held files keep their old content after the overwrite: 7 bytes from offset 4 of "old
    // picture" are "picture".
    EXPECT_TRUE(std::ranges::all_of(held, [](const auto& file) { return file.read(4, 7) == "picture"; }));
    setrlimit(RLIMIT_NOFILE, &usual);
}

TEST_F(FilesTest, FoldersAreNoFilesAndAreMadeWithThoseAbove) {
    EXPECT_TRUE(Files::createFolder(folder / "own/a/b/c/"));
    EXPECT_TRUE(Files::createFolder(folder / "own/a/b/c"));
    EXPECT_TRUE(Files::folderExists(folder / "own/a/b/c"));
    EXPECT_FALSE(Files::exists("a/b"));
    EXPECT_FALSE(Files::createFolder(folder.write("own/file", "x") + "/below"));
    EXPECT_GT(Files::freeSpace(folder.path()), 0);
    EXPECT_EQ(Files::freeSpace(folder / "nowhere"), 0);
    folder.write("own/a/b/c/more", "1234");
    // One byte of own/file and four of own/a/b/c/more make 5; the folders themselves count
    // nothing.
    EXPECT_EQ(Files::folderSize(folder / "own"), 5);
    EXPECT_EQ(Files::folderSize(folder / "nowhere"), 0);
}
