/*
 * Computes sounds sample by sample and mixes them into three tracks: left, right and what is sent
 * to the room. play and speak work in blocks of 32 frames, add tones and filtered noise to a
 * block, and hand it to add, which lengthens the sound or wraps around its loop. finish comes
 * last: it turns the room track into echoes, measures the loudest moment, scales both sides and
 * trims the end. Noise comes from one random state in each Sound, so the same calls in the same
 * order give the same samples.
 */
#include "resources/builder/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>

namespace {

constexpr int block = 32;  // frames between two looks at what changes slowly
constexpr float blockSeconds = static_cast<float>(block) / soundRate;

// Twelve semitones double the frequency: pitch 69 gives 440, pitch 81 gives 880.
float hertz(float pitch) { return 440 * std::exp2((pitch - 69) / 12); }

/// Sine of a number of turns, which isn't negative; good to a thousandth, and quick.
inline float turnSine(float turns) {
    // The part runs from -0.5 to 0.5 within a turn, and two parabolas make the arch; the last line
    // bends them closer to a sine. A quarter turn gives part -0.25 and arch 1, which stays 1. The
    // cast cuts towards zero, which is why turns mustn't be negative.
    float part = turns - static_cast<float>(static_cast<int>(turns)) - 0.5f;
    float arch = part * (16 * std::abs(part) - 8);
    return 0.225f * (arch * std::abs(arch) - arch) + arch;
}

/// Adds one tone to a block, its strength going evenly from one value to the other.
void addTone(float* to, float& phase, float frequency, float from, float until) {
    const float step = frequency / soundRate;
    const float change = (until - from) / block;
    for (int i = 0; i < block; ++i)
        to[i] += turnSine(phase + step * static_cast<float>(i)) * (from + change * static_cast<float>(i));
    // The phase is handed back to the caller, so the next block goes on where this one ended, even
    // at another frequency. Only its fraction is kept, because a growing float would lose
    // precision.
    phase += step * block;
    phase -= std::floor(phase);
}

float randomly(uint32_t& state) {
    // The unsigned product wraps around by definition. Read as a signed number and divided by
    // 2^31, it lies between -1 and 1.
    state = state * 1664525u + 1013904223u;
    return static_cast<float>(static_cast<int32_t>(state)) / 2147483648.0f;
}

/// Lets through what lies around a frequency.
class BandFilter {
public:
    // Changes only the coefficients and keeps what the filter remembers, so it can be tuned anew
    // for each block while it sounds. The clamp keeps the angle below a quarter turn, where the
    // tangent would run away: 18000 Hz gives about 1.28, less than pi / 2.
    void set(float frequency, float sharpness) {
        float g = std::tan(std::numbers::pi_v<float> * std::clamp(frequency, 20.0f, 18000.0f) / soundRate);
        damping_ = 1 / std::max(sharpness, 0.5f);
        a1_ = 1 / (1 + g * (g + damping_));
        a2_ = g * a1_;
        a3_ = g * a2_;
    }
    float operator()(float value) {
        float v3 = value - second_;
        float v1 = a1_ * first_ + a2_ * v3;
        float v2 = second_ + a2_ * first_ + a3_ * v3;
        first_ = 2 * v1 - first_;
        second_ = 2 * v2 - second_;
        // The damping evens out the gain, so a sharper filter gets narrower but not louder at its
        // middle.
        return v1 * damping_;
    }

private:
    float damping_ = 1, a1_ = 0, a2_ = 0, a3_ = 0;
    float first_ = 0, second_ = 0;
};

}  // namespace

// Without a loop the sound starts with no frames and grows in add. A loop of 2 seconds has 88200
// frames from the start and keeps them.
Sound::Sound(float loopSeconds) : loops_(loopSeconds > 0) { resize(static_cast<size_t>(loopSeconds * soundRate)); }

void Sound::resize(size_t frames) {
    left_.resize(frames);
    right_.resize(frames);
    room_.resize(frames);
}

// In a loop of 88200 frames, frame 88300 is added to frame 100, so a note's tail is heard at the
// beginning. Otherwise the tracks grow a quarter of a second past the frame, to avoid a resize for
// each sample; finish cuts off what stays silent.
void Sound::add(size_t frame, float left, float right, float room) {
    if (frame >= left_.size()) {
        if (loops_)
            frame %= left_.size();
        else
            resize(frame + soundRate / 4);
    }
    left_[frame] += left;
    right_[frame] += right;
    room_[frame] += (left + right) * room;
}

void Sound::play(const Instrument& instrument, const Note& note) {
    // A held note sounds at least until its attack is over, so the fade starts from full strength.
    // With length 0.1, attack 0.004 and fade 0.4, it takes 0.5 seconds if held and 0.404 if not.
    const float sounding = instrument.held ? std::max(note.length, instrument.attack) : instrument.attack;
    const float seconds = sounding + instrument.fade;
    // Falls to a thousandth in the time that it has.
    const float falling = std::log(1000.0f) / instrument.fade;
    // Rises evenly, stays until the sounding part is over, then falls exponentially. The clamp
    // takes the last hundredth of a second to exactly zero, since a thousandth of the strength
    // could still click when cut off.
    auto envelope = [&](float time, float haste) {
        float rise = std::min(time / instrument.attack, 1.0f);
        return rise * std::exp(-falling * haste * std::max(time - sounding, 0.0f)) *
               std::clamp((seconds - time) / 0.01f, 0.0f, 1.0f);
    };

    struct Player {
        float ratio, strength, haste, phase;
    };
    std::vector<Player> players;
    for (const Instrument::Tone& tone : instrument.tones) {
        // With dull 0.5, a tone at three times the note's frequency has haste 2 and reaches a
        // thousandth in half the fade.
        float haste = 1 + instrument.dull * (tone.ratio - 1);
        if (instrument.detune == 0) {
            players.push_back({tone.ratio, tone.strength, haste, 0});
            continue;
        }
        // The two players go the same distance up and down, so they lie twice the detune apart.
        // Their phases differ at the start, so they don't begin in step.
        float beside = std::exp2(instrument.detune / 12);
        players.push_back({tone.ratio * beside, tone.strength * 0.6f, haste, 0.3f});
        players.push_back({tone.ratio / beside, tone.strength * 0.6f, haste, 0});
    }

    const float frequency = hertz(note.pitch);
    const float level = instrument.level * note.strength;
    // The middle leaves both sides at full level, and panning only lowers the far side: pan 0.5
    // gives left 0.5 and right 1.
    const float left = level * std::min(1.0f, 1 - instrument.pan), right = level * std::min(1.0f, 1 + instrument.pan);
    hasRoom_ |= instrument.room > 0;

    BandFilter band;
    const auto first = static_cast<size_t>(note.start * soundRate);
    for (float time = 0; time < seconds; time += blockSeconds) {
        std::array<float, block> sum{};
        // The bend shrinks evenly to nothing at bendTime, while the vibrato grows over the first
        // quarter of a second. Both are in semitones, so they are added before the power of two.
        float bend = instrument.bend * std::max(1 - time / instrument.bendTime, 0.0f);
        float vibrato = instrument.vibrato * std::min(time * 4, 1.0f) *
                        std::sin(2 * std::numbers::pi_v<float> * instrument.vibratoRate * time);
        float now = frequency * std::exp2((bend + vibrato) / 12);
        for (Player& player : players) {
            float tone = now * player.ratio;
            // Above 17640 Hz a tone comes near half the sample rate, beyond which it would fold
            // back as a wrong, lower one.
            if (tone > soundRate * 0.4f) continue;
            // The strength at the end of this block is the one at the start of the next, so there
            // are no steps between blocks.
            addTone(sum.data(), player.phase, tone, player.strength * envelope(time, player.haste),
                    player.strength * envelope(time + blockSeconds, player.haste));
        }
        if (instrument.noise > 0) {
            // The filter reaches its end at half of the sound's time and moves by equal ratios:
            // from 1000 to 4000 Hz it passes 2000 after a quarter.
            float way = std::min(time / seconds * 2, 1.0f);
            float middle = instrument.noiseStart * std::pow(instrument.noiseEnd / instrument.noiseStart, way);
            band.set(middle * frequency / 440, instrument.noiseSharpness);
            float strength = instrument.noise * envelope(time, 1) * 2;
            for (float& value : sum) value += band(randomly(random_)) * strength;
        }
        // The time is a sum of rounded floats. Without the half, a block could land one frame
        // early and leave a gap.
        size_t frame = first + static_cast<size_t>(time * soundRate + 0.5f);
        for (size_t i = 0; i < block; ++i) add(frame + i, sum[i] * left, sum[i] * right, instrument.room);
    }
}

// ---- Voices

namespace {

/// Where a throat resounds, in hertz.
struct Vowel {
    float places[3];
};

const std::map<char, Vowel> vowels = {{'a', {{750, 1200, 2500}}},
                                      {'e', {{480, 1850, 2500}}},
                                      {'i', {{300, 2250, 3000}}},
                                      {'o', {{470, 850, 2400}}},
                                      {'u', {{330, 700, 2250}}}};

/// How a syllable begins: seconds of breath or hiss before the voice, and how slowly the voice sets in.
struct Consonant {
    float breath;
    float hiss;  // hertz
    float strength;
    float onset;
};

const std::map<char, Consonant> consonants = {{'h', {0.05f, 1400, 0.35f, 0.02f}},
                                              {'s', {0.08f, 6000, 0.3f, 0.02f}},
                                              {'k', {0.025f, 2500, 0.6f, 0.005f}},
                                              {'t', {0.02f, 4500, 0.6f, 0.005f}},
                                              {'p', {0.015f, 900, 0.6f, 0.005f}},
                                              {'m', {0, 0, 0, 0.06f}},
                                              {'n', {0, 0, 0, 0.05f}},
                                              {'l', {0, 0, 0, 0.04f}},
                                              {'r', {0, 0, 0, 0.045f}},
                                              {'y', {0, 0, 0, 0.035f}},
                                              {'w', {0, 0, 0, 0.05f}},
                                              {'b', {0.01f, 500, 0.3f, 0.008f}},
                                              {'d', {0.01f, 3000, 0.3f, 0.008f}},
                                              {'g', {0.012f, 1500, 0.3f, 0.01f}}};

float resonance(const std::array<float, 3>& places, float frequency) {
    static constexpr float strengths[] = {1, 0.55f, 0.25f};
    float sum = 0.02f;
    for (int i = 0; i < 3; ++i) {
        // Each resonance is wider the higher it lies: at 750 Hz the width is 112.5, and a tone
        // that far away gets half the strength.
        float away = (frequency - places[static_cast<size_t>(i)]) / (60 + places[static_cast<size_t>(i)] * 0.07f);
        sum += strengths[i] / (1 + away * away);
    }
    return sum;
}

}  // namespace

void Sound::speak(const Speaker& speaker, std::string_view syllables, float start) {
    constexpr int overtones = 40;
    // Phases and strengths outlive the syllables, so each overtone goes on from where its last
    // block stopped.
    std::array<float, overtones> phases{}, strengths{};
    std::array<float, 3> places{};
    bool isFirst = true;
    float time = start;
    hasRoom_ = true;
    BandFilter hiss;
    auto put = [&](float at, const std::array<float, block>& sum) {
        auto frame = static_cast<size_t>(at * soundRate + 0.5f);
        for (size_t i = 0; i < block; ++i) add(frame + i, sum[i], sum[i], 0.06f);
    };

    // Only vowels make a voice; each looks one letter back for its consonant and one ahead for its
    // mark. At speed 1, "ha! yo-lo" gives a stressed "ha" of 0.26 seconds, a gap of 0.07, "yo" of
    // 0.11 because it is joined, and "lo" of 0.2 because the text ends. Breath comes on top. Of
    // two consonants in a row only the second counts.
    for (size_t i = 0; i < syllables.size(); ++i) {
        if (syllables[i] == ' ') time += 0.07f / speaker.speed;
        auto vowel = vowels.find(syllables[i]);
        if (vowel == vowels.end()) continue;
        auto begin = consonants.find(i > 0 ? syllables[i - 1] : ' ');
        Consonant consonant = begin == consonants.end() ? Consonant{0, 0, 0, 0.02f} : begin->second;
        char mark = i + 1 < syllables.size() ? syllables[i + 1] : ' ';
        bool stressed = mark == '!';
        float length = (stressed ? 0.26f : mark == ' ' ? 0.2f : 0.11f) / speaker.speed;

        if (consonant.breath > 0) {
            hiss.set(consonant.hiss / speaker.size, 1.2f);
            for (float t = 0; t < consonant.breath; t += blockSeconds) {
                std::array<float, block> sum{};
                // The breath swells and dies away as half a sine wave. The small offset keeps the
                // first block from being silent, and can push the last one past the half wave,
                // where the strength is held at zero.
                float strength =
                    consonant.strength * std::sin(std::numbers::pi_v<float> * (t + 0.002f) / consonant.breath);
                for (float& value : sum) value = hiss(randomly(random_)) * std::max(strength, 0.0f);
                put(time + t, sum);
            }
            time += consonant.breath;
        }

        std::array<float, 3> goal{};
        for (size_t k = 0; k < 3; ++k) goal[k] = vowel->second.places[k] / speaker.size;
        // The first vowel starts in its place, and later ones glide there from the one before.
        if (isFirst) places = goal;
        isFirst = false;
        for (float t = 0; t < length; t += blockSeconds) {
            // Each block goes 4 percent of the way that is left, so half of it is done after about
            // 17 blocks, or 12 milliseconds.
            for (size_t k = 0; k < 3; ++k) places[k] += (goal[k] - places[k]) * 0.04f;
            float way = t / length;
            // The pitch falls within a syllable: at 120 Hz a stressed one goes from 150 to 108,
            // others from 126 to about 112.
            float tune = stressed ? 1.25f - 0.35f * way : 1.05f - 0.12f * way;
            float frequency = speaker.pitch * tune * (1 + speaker.rough * randomly(random_));
            float loudness =
                std::min(t / consonant.onset, 1.0f) * std::min((1 - way) * 4, 1.0f) * (stressed ? 1.3f : 1);
            std::array<float, block> sum{};
            for (size_t k = 0; k < overtones; ++k) {
                float tone = frequency * static_cast<float>(k + 1);
                if (tone > 5500) break;
                float strength = resonance(places, tone) * loudness / std::sqrt(static_cast<float>(k + 1));
                addTone(sum.data(), phases[k], tone, strengths[k], strength);
                strengths[k] = strength;
            }
            put(time + t, sum);
        }
        time += length;
    }
}

// ---- The finished sound

/// Eight delays that feed each other: a small hall.
void Sound::addRoom() {
    // The lengths are primes, so that the echoes of different lines seldom fall together.
    static constexpr size_t lengths[] = {1433, 1601, 1867, 2053, 2251, 2399, 2617, 2833};
    constexpr float kept = 0.8f;
    std::array<std::vector<float>, 8> lines;
    for (size_t i = 0; i < 8; ++i) lines[i].assign(lengths[i], 0);
    std::array<float, 8> dull{};
    std::array<size_t, 8> at{};
    // Gives the hall 1.5 seconds to ring out. A loop must keep its length.
    if (!loops_) resize(frames() + soundRate * 3 / 2);
    // What loops is gone through twice, so that the hall already rings when it begins.
    for (int round = loops_ ? 0 : 1; round < 2; ++round) {
        for (size_t i = 0; i < room_.size(); ++i) {
            std::array<float, 8> out;
            float sum = 0;
            for (size_t k = 0; k < 8; ++k) {
                // Each pass through a line takes away some of the high tones, as walls do.
                dull[k] += (lines[k][at[k]] - dull[k]) * 0.55f;
                out[k] = dull[k];
                sum += out[k];
            }
            for (size_t k = 0; k < 8; ++k) {
                // Taking a quarter of the sum from each of eight lines mixes them without changing
                // their energy: eight ones become eight times -1. So only the factor kept and the
                // dulling make the hall fade, and kept has to stay below 1.
                lines[k][at[k]] = room_[i] + (out[k] - sum * 0.25f) * kept;
                if (++at[k] == lengths[k]) at[k] = 0;
            }
            // The first round of a loop only fills the lines. The room track isn't changed, so the
            // second round hears the same input.
            if (round == 0) continue;
            left_[i] += (out[0] + out[2] - out[4] + out[6]) * 0.35f;
            right_[i] += (out[1] + out[3] - out[5] + out[7]) * 0.35f;
        }
    }
}

float Sound::loudestMoment() const {
    // Ears hardly hear the deepest tones, so these don't count.
    constexpr size_t window = soundRate / 12;
    float loudest = 0, lowLeft = 0, lowRight = 0, sum = 0;
    for (size_t i = 0; i < left_.size(); ++i) {
        lowLeft += (left_[i] - lowLeft) * 0.025f;
        lowRight += (right_[i] - lowRight) * 0.025f;
        float l = left_[i] - lowLeft, r = right_[i] - lowRight;
        sum += (l * l + r * r) / 2;
        // A window is 3675 frames. The last one may be shorter but is still divided by the full
        // window, so a very short sound counts as quieter and is raised more.
        if ((i + 1) % window != 0 && i + 1 != left_.size()) continue;
        loudest = std::max(loudest, sum / window);
        sum = 0;
    }
    return std::sqrt(loudest);
}

// Call it once, after the last play and speak: the room track is kept, so a second call would add
// the hall again. A silent sound returns early with its length unchanged, because there is nothing
// to scale by.
void Sound::finish(float loudness) {
    if (hasRoom_) addRoom();
    float loudest = loudestMoment();
    if (loudest <= 0) return;
    // A loudness of -20 asks for 0.1; if the loudest moment is 0.5, the gain is 0.2.
    const float gain = std::pow(10.0f, loudness / 20) / loudest;
    size_t end = 0;
    for (std::vector<float>* side : {&left_, &right_}) {
        for (size_t i = 0; i < side->size(); ++i) {
            float& value = (*side)[i];
            // Peaks are rounded off well before they would clip.
            value = std::tanh(value * gain * 1.2f) / 1.2f;
            // The end is the last audible frame of either side, so both are cut to the same
            // length.
            if (std::abs(value) > 0.0006f) end = std::max(end, i + 1);
        }
    }
    // Cutting or fading a loop would break the seam between its end and its beginning.
    if (loops_) return;
    constexpr size_t way = soundRate / 100;
    for (std::vector<float>* side : {&left_, &right_}) {
        side->resize(std::min(end + way, side->size()));
        // Goes backwards from the last frame, which becomes zero, over up to 441 frames, so that
        // the cut doesn't click.
        for (size_t i = 0; i < std::min(way, side->size()); ++i)
            (*side)[side->size() - 1 - i] *= static_cast<float>(i) / way;
    }
}
