/*
 * Plays short tones through the engine's audio and checks both what it reports and what would be
 * heard. To listen, a test calls record before the first sound opens the device, so that SDL
 * writes the samples to a file, and listen then waits, shuts the audio down and measures the file.
 * Effects are unpacked by workers, and Director::settle waits for these where a test needs the
 * result. Volumes, the driver and the search folders outlive a test, so they are put back.
 */
#include "MediaFiles.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"
#include "engine/services/Files.h"
#include "tests/support/Soon.h"
#include "tests/support/TestFolder.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <vector>

namespace {

/// What came out of one loudspeaker.
struct Heard {
    int peak = 0;
    int crossings = 0;  // through silence: two a wave
    int samples = 0;    // from the first to the last sound
};

class AudioTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        files = std::make_unique<MediaFiles>();
        files->make("-f lavfi -i sine=frequency=500:duration=0.3 -ac 2 FOLDER/tone.ogg");
        files->make("-f lavfi -i sine=frequency=500:duration=0.3 -ac 2 FOLDER/tune.mp3");
    }
    static void TearDownTestSuite() { files = nullptr; }

    void SetUp() override { forgetMissingResources(); }
    // The workers have to finish before the audio they work for is shut down.
    void TearDown() override {
        Director::settle();
        Audio::shutDown();
        Audio::setMusicVolume(1);
        Audio::setEffectVolume(1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }

    /// Sends the sound to a file, ten times as fast as it plays, and listens to it there.
    void record() {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", files->path("out.raw").c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", "2", 1);
    }
    std::vector<Heard> listen() {
        Director::settle();
        auto written = [&] { return Files::read(files->path("out.raw")).size(); };
        // 44,100 samples for two speakers of two bytes each. Waiting for one more second than is
        // already written outlasts the tones of 0.3 seconds.
        constexpr size_t oneSecond = 44'100 * 4;
        EXPECT_TRUE(soon([&, enough = written() + oneSecond] { return written() >= enough; }));
        // Closes the device, so the file is complete when it is read, and the next sound opens a
        // new one.
        Audio::shutDown();
        const std::string bytes = Files::read(files->path("out.raw"));
        std::vector<int16_t> samples(bytes.size() / 2);
        std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
        return {speaker(samples, 0), speaker(samples, 1)};
    }
    static Heard speaker(const std::vector<int16_t>& samples, size_t side) {
        Heard heard;
        int first = -1, last = 0, before = 0;
        // The samples of both speakers alternate, so side 0 takes 0, 2, 4 and side 1 takes 1, 3,
        // 5.
        for (size_t i = side; i < samples.size(); i += 2) {
            const int value = samples[i];
            heard.peak = std::max(heard.peak, std::abs(value));
            // Near silence is skipped, so faint noise neither lengthens the sound nor adds
            // crossings.
            if (std::abs(value) < 100) continue;
            if (first < 0) first = static_cast<int>(i / 2);
            last = static_cast<int>(i / 2);
            if ((value < 0) != (before < 0)) ++heard.crossings;
            before = value;
        }
        heard.samples = last - first;
        return heard;
    }

    static inline std::unique_ptr<MediaFiles> files;
};

TEST_F(AudioTest, GainPanAndPitchAreHeard) {
    record();
    ASSERT_TRUE(Audio::playEffect("tone.ogg"));
    const auto plain = listen();
    EXPECT_GT(plain[0].peak, 2000);
    EXPECT_NEAR(plain[0].peak, plain[1].peak, 100);
    EXPECT_NEAR(plain[0].samples, 0.3 * 44100, 1500);

    Audio::setEffectVolume(0.5f);
    // The volume and the gain, 0.5 each, leave a quarter of the peak, and -1 puts it all on the
    // left. Pitch 2 halves the samples but keeps the number of waves, and so the crossings.
    Audio::playEffect("tone.ogg", false, 2, -1, 0.5f);
    const auto changed = listen();
    EXPECT_NEAR(changed[0].peak, plain[0].peak / 4, plain[0].peak / 20);
    EXPECT_LT(changed[1].peak, 20);
    EXPECT_NEAR(changed[0].samples, plain[0].samples / 2, 1500);
    EXPECT_NEAR(changed[0].crossings, plain[0].crossings, 12);
}

TEST_F(AudioTest, TheSameEffectBeginsOnceAFrameAsLoudAsTheLoudest) {
    record();
    Audio::playEffect("tone.ogg");
    const int peak = listen()[0].peak;

    for (const bool isReady : {false, true}) {
        if (isReady) Audio::loadEffect("tone.ogg");
        Director::settle();
        // The four calls share a frame and become one sound at 0.5, not at their sum of 1.4 and
        // not at the first gain of 0.3.
        for (const float gain : {0.3f, 0.5f, 0.1f, 0.5f})
            EXPECT_TRUE(Audio::playEffect("tone.ogg", false, 1, -1, gain));
        const auto heard = listen();
        EXPECT_NEAR(heard[0].peak, peak / 2, peak / 20) << isReady;
        EXPECT_EQ(heard[1].peak, 0) << isReady;
    }
}

// playEffect returns true before the sound is unpacked, so stopping also has to reach effects that
// are still waiting.
TEST_F(AudioTest, AnEffectThatIsStoppedBeforeItIsUnpackedIsNotHeard) {
    record();
    ASSERT_TRUE(Audio::playEffect("tone.ogg"));
    Audio::stopAllEffects();
    EXPECT_EQ(listen()[0].peak, 0);
}

TEST_F(AudioTest, MusicPlaysOnceOrForEverAndApartFromEffects) {
    Audio::playMusic("tune.mp3", false);
    EXPECT_TRUE(Audio::isMusicPlaying());
    EXPECT_TRUE(soon([] { return !Audio::isMusicPlaying(); }));

    Audio::playMusic("tune.mp3");
    Audio::stopAllEffects();
    Audio::pauseMusic();
    // Longer than the 0.3 seconds of the tune, as is the second wait, so music that still plays
    // after both has gone round again.
    SDL_Delay(400);
    Audio::resumeMusic();
    SDL_Delay(400);
    EXPECT_TRUE(Audio::isMusicPlaying());
    Audio::stopMusic(true);
    EXPECT_FALSE(Audio::isMusicPlaying());
    Audio::playMusic("tune.mp3");
    EXPECT_TRUE(Audio::isMusicPlaying());
}

// A missing effect is known at once, a broken one only after a worker has tried it. Each is noted
// once, although missing.ogg is asked for twice.
TEST_F(AudioTest, MissingAndBrokenFilesAreSilence) {
    files->write("broken.ogg", "OggS and then nothing that sounds");
    Audio::playMusic("tune.mp3");
    Audio::playMusic("missing.mp3");
    EXPECT_FALSE(Audio::isMusicPlaying());
    EXPECT_FALSE(Audio::playEffect("missing.ogg"));
    Audio::playEffect("broken.ogg");
    Director::settle();
    Audio::loadEffect("missing.ogg");
    Audio::unloadEffect("missing.ogg");
    const std::vector<std::string> expected{"music: missing.mp3", "sound: missing.ogg", "sound: broken.ogg"};
    EXPECT_EQ(missingResources(), expected);
}

TEST_F(AudioTest, ADownloadedFileTakesThePlaceOfAPackagedOne) {
    EXPECT_TRUE(Audio::playEffect("tone.ogg"));
    Audio::playMusic("tune.mp3");
    const std::vector<std::string> packaged = Files::searchFolders();
    const TestFolder downloads;
    downloads.write("tone.ogg", "no sound");
    downloads.write("tune.mp3", "no music");
    // true puts the downloads before the packaged files. The effect has been played from the old
    // file, so what is kept of it must not be used again.
    Files::addSearchFolder(downloads.path(), true);
    Audio::playEffect("tone.ogg");
    Director::settle();
    EXPECT_EQ(missingResources(), std::vector<std::string>{"sound: tone.ogg"});
    Audio::playMusic("tune.mp3");
    EXPECT_FALSE(Audio::isMusicPlaying());
    Files::setSearchFolders(packaged);
}

TEST_F(AudioTest, MoreEffectsThanChannelsAreLeftOutAndUnloadingEndsLoops) {
    Audio::loadEffect("tone.ogg");
    Director::settle();
    int played = 0;
    for (int i = 0; i < 100; ++i) {
        // Begins a new frame, since the same effect starts only once in a frame and the calls
        // would otherwise share a channel.
        Director::step(0);
        played += Audio::playEffect("tone.ogg", true);
    }
    EXPECT_GE(played, 16);
    EXPECT_LT(played, 100);
    EXPECT_FALSE(Audio::playEffect("tone.ogg"));
    // The loops would hold their channels for ever. Unloading ends them, so the next effect finds
    // a free one.
    Audio::unloadEffect("tone.ogg");
    EXPECT_TRUE(Audio::playEffect("tone.ogg"));
}

// Unloading must not cut off a single sound, neither one that waits for its worker nor one that
// already plays.
TEST_F(AudioTest, AnEffectThatIsUnloadedIsHeardToItsEnd) {
    record();
    Audio::playEffect("tone.ogg");
    Audio::unloadEffect("tone.ogg");
    EXPECT_NEAR(listen()[0].samples, 0.3 * 44100, 1500) << "while a worker still unpacks it";

    Audio::loadEffect("tone.ogg");
    Director::settle();
    Audio::playEffect("tone.ogg");
    Audio::unloadEffect("tone.ogg");
    EXPECT_NEAR(listen()[0].samples, 0.3 * 44100, 1500);
}

TEST_F(AudioTest, ShutDownAndUsedAgainAtOnce) {
    Audio::setMusicVolume(0.3f);
    Audio::loadEffect("tone.ogg");
    Audio::playMusic("tune.mp3");
    // The effect may still be unpacked here, so its worker can finish after the audio is gone.
    Audio::shutDown();
    EXPECT_FALSE(Audio::isMusicPlaying());
    EXPECT_TRUE(Audio::playEffect("tone.ogg"));
    Audio::playMusic("tune.mp3");
    EXPECT_TRUE(Audio::isMusicPlaying());
    EXPECT_EQ(Audio::musicVolume(), 0.3f);
}

TEST_F(AudioTest, ADeviceWithoutSoundChangesNothingElse) {
    setenv("SDL_AUDIODRIVER", "none", 1);
    Audio::playMusic("tune.mp3");
    EXPECT_FALSE(Audio::isMusicPlaying());
    EXPECT_FALSE(Audio::playEffect("tone.ogg"));
    Audio::pauseMusic();
    Audio::resumeAllEffects();
    Audio::stopMusic();
    Audio::setEffectVolume(0.4f);
    EXPECT_EQ(Audio::effectVolume(), 0.4f);
    EXPECT_TRUE(missingResources().empty());

    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // A working driver alone changes nothing: after a failure, the device is tried again only when
    // lookForDevice asks for it.
    EXPECT_FALSE(Audio::playEffect("tone.ogg"));
    Audio::lookForDevice();
    EXPECT_TRUE(Audio::playEffect("tone.ogg"));
}

TEST_F(AudioTest, ADeviceThatBreaksOffIsReplacedByTheNextSound) {
    record();
    // Writing to /dev/full fails for want of space, so the device breaks off while it plays. The
    // loop has to turn for the audio to hear of it.
    setenv("SDL_DISKAUDIOFILE", "/dev/full", 1);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    struct : Application {
        bool launched() override { return true; }
    } game;
    GameLoop loop(game);
    Audio::playMusic("tune.mp3");
    EXPECT_TRUE(soon([&] {
        loop.turn();
        return !Audio::isMusicPlaying();
    }));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);

    record();
    EXPECT_TRUE(Audio::playEffect("tone.ogg"));
    EXPECT_TRUE(Audio::isMusicPlaying());
    EXPECT_GT(listen()[0].peak, 0);
}

// Compares music with and without a lost device. Equal peaks show that the new device keeps the
// volume of 0.5, and more than 0.6 seconds of sound from a tune of 0.3 show that it still loops.
TEST_F(AudioTest, MusicThatALostDeviceHasCutOffBeginsAgain) {
    record();
    Audio::setMusicVolume(0.5f);
    std::vector<Heard> heard;
    for (const bool isLost : {false, true}) {
        Audio::playMusic("tune.mp3");
        if (isLost) Audio::loseDevice();
        Audio::loadEffect("tone.ogg");
        heard.push_back(listen()[0]);
    }
    EXPECT_NEAR(heard[1].peak, heard[0].peak, 100);
    EXPECT_GT(heard[1].samples, 0.6 * 44100) << "more than once";
}

// Each way to end the music is tried before and after the loss, since the new device that
// playEffect opens must not revive it in either order. Paused music has to stay ready for
// resumeMusic.
TEST_F(AudioTest, MusicThatWasEndedStaysSilentWhenTheDeviceIsReplaced) {
    struct Case {
        const char* what;
        bool loop;
        std::function<void()> end;
    };
    const Case cases[] = {
        {"stopped", true, [] { Audio::stopMusic(true); }},
        {"paused", true, [] { Audio::pauseMusic(); }},
        {"played once", false, [] {}},
    };
    for (const Case& each : cases)
        for (const bool isLostFirst : {false, true}) {
            Audio::playMusic("tune.mp3", each.loop);
            if (isLostFirst) Audio::loseDevice();
            each.end();
            if (!isLostFirst) Audio::loseDevice();
            EXPECT_TRUE(Audio::playEffect("tone.ogg"));
            EXPECT_FALSE(Audio::isMusicPlaying()) << each.what;
        }
    Audio::playMusic("tune.mp3");
    Audio::pauseMusic();
    Audio::loseDevice();
    Audio::playEffect("tone.ogg");
    Audio::resumeMusic();
    EXPECT_TRUE(Audio::isMusicPlaying());
}

}  // namespace
