/*
 * Plays small films in the engine's scene and looks at the colour of single pixels on the screen.
 * The films are made once for all tests, red in their first second and blue in their second, so a
 * colour tells which half is shown. Time passes only through watch, which steps the director and
 * lets the workers finish reading.
 */
#include "MediaFiles.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/services/Files.h"
#include "engine/services/VideoNode.h"
#include "tests/support/EngineTest.h"

#include <memory>

namespace {

/// Films of one second of red and one of blue, watched off screen.
class VideoNodeTest : public EngineTest {
protected:
    static void SetUpTestSuite() {
        files = std::make_unique<MediaFiles>();
        const std::string colors =
            "-f lavfi -i color=red:size=320x180:rate=25:duration=1 "
            "-f lavfi -i color=blue:size=320x180:rate=25:duration=1 -filter_complex concat ";
        files->make(colors + "-pix_fmt yuv420p FOLDER/film.mp4");
        files->make("-f lavfi -i color=red:size=854x480:rate=25:duration=1 -pix_fmt yuv420p FOLDER/narrow.mp4");
        files->make(colors + "-c:v mpeg4 FOLDER/broken.mkv");
        const std::string whole = Files::read("broken.mkv");
        // Cuts off the last third, so the film opens well but breaks off before its end.
        files->write("broken.mkv", whole.substr(0, whole.size() * 2 / 3));
        files->write("text.mp4", "This is no film.");
    }
    static void TearDownTestSuite() { files = nullptr; }

    void SetUp() override {
        ASSERT_TRUE(GraphicsDevice::ensure());
        EngineTest::SetUp();
        forgetMissingResources();
        film = VideoNode::create(Director::size);
        film->setCompletedHandler(unowned([this] { ++completed; }));
        scene->addChild(film);
    }
    void TearDown() override {
        // The film is let go before the engine's own cleaning up.
        film = nullptr;
        EngineTest::TearDown();
    }

    static void watch(float seconds) {
        Director::settle();
        // 50 steps of 0.02 seconds make a second. The 0.5 rounds to the nearest step, in case a
        // product like 0.1 * 50 falls just below 5.
        for (int frame = 0; frame < static_cast<int>(seconds * 50 + 0.5f); ++frame) {
            Director::step(0.02f);
            Director::settle();
        }
    }
    static std::string color(int x = 640) {
        GraphicsDevice::drawFrame();
        const Color4 seen = GraphicsDevice::screenshot().at(x, 360);
        if (seen.r > 200 && seen.b < 60) return "red";
        if (seen.b > 200 && seen.r < 60) return "blue";
        return seen.r + seen.g + seen.b == 0 ? "nothing" : "something else";
    }

    static inline std::unique_ptr<MediaFiles> files;
    RefPtr<VideoNode> film;
    int completed = 0;
};

// Pausing doesn't count: 0.5 and 1 seconds of playing lead to 1.5, in the blue half, and 2 more
// lead past the end, which is reported once.
TEST_F(VideoNodeTest, ShowsItsPicturesByTheGamesTimeAndCompletesOnce) {
    film->setFile("film.mp4");
    film->play();
    watch(0.5f);
    EXPECT_EQ(color(), "red");
    EXPECT_NEAR(film->position(), 0.5f, 0.03f);
    EXPECT_NEAR(film->length(), 2, 0.05f);
    film->pauseFilm();
    watch(1);
    EXPECT_EQ(color(), "red");
    film->play();
    watch(1);
    EXPECT_EQ(color(), "blue");
    EXPECT_EQ(completed, 0);
    watch(2);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(film->isPlaying());
}

// 854 is no multiple of 16, so a decoder may pad the rows, and the padding must not show at the
// edge. The film isn't played, so its first picture has to appear by itself.
TEST_F(VideoNodeTest, APictureOfAnyWidthReachesTheRightEdge) {
    film->setFile("narrow.mp4");
    watch(0.1f);
    EXPECT_EQ(color(0), "red");
    EXPECT_EQ(color(1279), "red");
}

TEST_F(VideoNodeTest, GoesToAnyPlaceBeforeAndWhileItPlays) {
    film->setFile("film.mp4");
    film->seek(1.5f);
    film->play();
    watch(0.1f);
    EXPECT_EQ(color(), "blue");
    EXPECT_NEAR(film->position(), 1.6f, 0.03f);
    film->seek(0.3f);
    watch(0.1f);
    EXPECT_EQ(color(), "red");
    // A place beyond the end counts as the end, so the film completes.
    film->seek(100);
    watch(0.1f);
    EXPECT_EQ(completed, 1);
}

TEST_F(VideoNodeTest, PlaysInALoopFromItsOwnHandler) {
    // The handler replaces the film from within the film's own call. After 2.5 seconds the second
    // round is at 0.5 and red, and after 4.5 it has ended too.
    film->setCompletedHandler(unowned([this] {
        ++completed;
        film->setFile("film.mp4");
        film->play();
    }));
    film->setFile("film.mp4");
    film->play();
    watch(2.5f);
    EXPECT_EQ(color(), "red");
    watch(2);
    EXPECT_EQ(completed, 2);
}

// A film that can't be opened is noted as missing, but never completes.
TEST_F(VideoNodeTest, WithoutAFilmThereIsNoPictureAndNoEnd) {
    for (const char* file : {"missing.mp4", "text.mp4"}) {
        film->setFile(file);
        film->play();
        watch(0.5f);
        EXPECT_EQ(color(), "nothing") << file;
        EXPECT_FALSE(film->isPlaying()) << file;
    }
    EXPECT_EQ(completed, 0);
    const std::vector<std::string> expected{"film: missing.mp4", "film: text.mp4"};
    EXPECT_EQ(missingResources(), expected);
}

TEST_F(VideoNodeTest, AFilmThatBreaksOffEndsThere) {
    film->setFile("broken.mkv");
    film->play();
    watch(0.1f);
    EXPECT_EQ(color(), "red");
    watch(2.5f);
    EXPECT_EQ(completed, 1);
}

// The node goes while a worker may still read for it, and settle has to come to an end without it.
TEST_F(VideoNodeTest, MayGoWhileItsPicturesAreRead) {
    film->setFile("film.mp4");
    film->play();
    film->removeFromParent();
    film = nullptr;
    Director::step(0);
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(color(), "nothing");
}

}  // namespace
