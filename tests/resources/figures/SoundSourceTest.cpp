/*
 * Renders short scores and effect recipes into samples and measures them: length, pitch, loudness,
 * the seam where a piece repeats, and the messages for mistakes. The fixture writes two small
 * instruments into a temporary source folder, and each test writes its score there and has it read
 * back through the builder. Pitch is found by counting how often the wave rises through zero.
 */
#include "resources/builder/Build.h"
#include "resources/builder/SoundSource.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

class SoundSourceTest : public testing::Test {
protected:
    SoundSourceTest() {
        // The builder reads paths relative to this folder, so it is set before anything is
        // rendered.
        setSourceFolder(folder.path());
        folder.write("sounds/instruments.txt",
                     "pipe: tones 1, held, attack .01, fade .3\nbell: like pipe, tones 1 2*.5, room .3\n");
    }

    Sound music(std::string_view score) {
        folder.write("sounds/music/test.txt", score);
        return makeMusic("sounds/music/test.txt", readInstruments());
    }
    // Gives an empty text if the score is accepted, so a comparison with an expected message then
    // fails.
    std::string mistake(std::string_view score) {
        try {
            music(score);
        } catch (const SourceError& error) {
            return error.what();
        }
        return "";
    }

    /// How often a wave rises through zero, which is its frequency.
    static double frequency(const Sound& sound, double from, double to) {
        const auto first = static_cast<size_t>(from * soundRate), last = static_cast<size_t>(to * soundRate);
        int rises = 0;
        // The window ends at i + 1 < last, so both samples of a pair lie inside it. 132 rises in
        // 0.6 seconds give 220 Hz; one rise more or less shifts that by about 1.7 Hz.
        for (size_t i = first; i + 1 < last; ++i) rises += sound.left()[i] < 0 && sound.left()[i + 1] >= 0;
        return rises / (to - from);
    }

    TestFolder folder;
};

TEST_F(SoundSourceTest, ScoresPlayNotesAndStepsOfChords) {
    const Sound sound = music("tempo 60\nbar 2\nchords Am F\npipe octave 4: 1 5 | 8 C5\n");
    // At tempo 60 a beat lasts one second, and two chords of two beats each make four seconds.
    EXPECT_EQ(sound.frames(), 4U * soundRate);
    const double expected[] = {220, 329.6, 698.5, 523.3};  // A, E; F, C
    // Measuring starts 0.3 into the beat, as long as the pipe's fade, so the note before doesn't
    // disturb the count.
    for (int beat = 0; beat < 4; ++beat)
        EXPECT_NEAR(frequency(sound, beat + 0.3, beat + 0.9), expected[beat], 4) << beat;
}

TEST_F(SoundSourceTest, APieceEndsWhereItBegins) {
    const Sound sound = music("tempo 120\nchords C\nbell each 2: E5 G5\n");
    // The step from the last sample to the first may be no larger than the widest step inside the
    // piece, or a click would be heard at each repeat.
    float widest = 0;
    for (size_t i = 1; i < sound.frames(); ++i)
        widest = std::max(widest, std::abs(sound.left()[i] - sound.left()[i - 1]));
    EXPECT_LE(std::abs(sound.left().front() - sound.left().back()), widest);
    // What rang on at the end is heard at the beginning.
    EXPECT_GT(*std::max_element(sound.left().begin(), sound.left().begin() + 200), 0.001f);
}

TEST_F(SoundSourceTest, NothingIsTooLoud) {
    const Sound sound = music("loudness -3\nchords C\npipe each 4: C4+E4+G4+C5+E5+G5\n");
    EXPECT_LT(*std::max_element(sound.left().begin(), sound.left().end()), 0.9f);
    // Ogg pages begin with these four letters, so the result is encoded and not raw samples.
    EXPECT_EQ(sound.encoded().substr(0, 4), "OggS");
}

TEST_F(SoundSourceTest, FamiliesOfEffectsShareALine) {
    folder.write("sounds/effects.txt", "Ding_\n    3-5 +12: bell A3\n");
    const std::vector<SoundRecipe> effects = readEffects();
    ASSERT_EQ(effects.size(), 3U);
    EXPECT_EQ(effects[2].file, "Ding_5");
    // Replaces the bell of the fixture by one with a single tone and no room, so that the zero
    // crossings show the plain pitch. It must be written before readInstruments runs.
    folder.write("sounds/instruments.txt", "bell: tones 1, held, attack .01, fade .5\n");
    // Each number after the first adds 12 semitones, an octave: Ding_3 is A3 with 220 Hz, Ding_4
    // has 440 and Ding_5 has 880. The window of 0.08 seconds resolves only 12.5 Hz, hence the wide
    // tolerance.
    EXPECT_NEAR(frequency(makeEffect(effects[2], readInstruments()), 0.02, 0.1), 880, 15);
}

TEST_F(SoundSourceTest, MistakesAreReportedWithTheirLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"tempo 90\npipe: C4\n", "1: the score has no chords"},
        {"chords C H\n", "1: 'H' is no note"},
        {"chords Cx\n", "1: there is no chord 'x'"},
        {"chords C\ntuba: C4\n", "2: there is no instrument 'tuba'"},
        {"chords C\npipe loud 3: C4\n", "2: players have no 'loud'"},
        {"chords C\npipe: C4 Q\n", "2: 'Q' is no number"},
    };
    for (const auto& [score, message] : cases)
        EXPECT_EQ(mistake(score), std::string("sounds/music/test.txt:") + message) << score;
}
