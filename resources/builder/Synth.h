#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// Sounds made from numbers.

constexpr int soundRate = 44100;

/// How a note sounds: tones that fade together, noise through a filter, or both.
struct Instrument {
    struct Tone {
        float ratio = 1;  // of its frequency to the note's
        float strength = 1;
    };
    std::vector<Tone> tones;
    float dull = 0;  // how much sooner the higher tones fade

    float noise = 0;                           // strength
    float noiseStart = 1000, noiseEnd = 1000;  // where the filter lets it through, hertz at A4; follows the note
    float noiseSharpness = 1;

    float attack = 0.004f;  // seconds
    float fade = 0.4f;      // seconds until nothing is left
    bool held = false;      // sounds for its length and fades then; otherwise it fades from the start

    float bend = 0, bendTime = 0.05f;       // begins so many semitones away
    float vibrato = 0, vibratoRate = 5.5f;  // semitones, times a second
    float detune = 0;                       // a second player, so many semitones beside the first
    float level = 1;
    float pan = 0;   // -1 left to 1 right
    float room = 0;  // how much of it comes back from the walls
};

struct Note {
    float pitch = 69;  // semitones, A4 is 69
    float start = 0;   // seconds
    float length = 0.1f;
    float strength = 1;
};

class Sound {
public:
    /// As long as what is played. One that loops has its length, and begins as it ends: what rings on after the last
    /// second is heard in the first.
    explicit Sound(float loopSeconds = 0);

    void play(const Instrument& instrument, const Note& note);

    /// A short call in no language. Syllables are a consonant or none and a vowel: "ha! yo-lo". A "!" stresses, "-"
    /// joins. Pitch in hertz; size 1 is a grown man's throat, smaller ones sound younger.
    struct Speaker {
        float pitch = 120;
        float size = 1;
        float rough = 0.02f;
        float speed = 1;
    };
    void speak(const Speaker& speaker, std::string_view syllables, float start = 0);

    /// Adds the room, cuts the silence at the end unless it loops, and brings it to a loudness: the loudest moment in
    /// decibels below full scale.
    void finish(float loudness);

    size_t frames() const { return left_.size(); }
    const std::vector<float>& left() const { return left_; }
    const std::vector<float>& right() const { return right_; }

    /// As a file of the format that the game plays. Without a difference between left and right it has one channel.
    std::string encoded() const;

private:
    void resize(size_t frames);
    void add(size_t frame, float left, float right, float room);
    void addRoom();
    float loudestMoment() const;

    bool loops_;
    std::vector<float> left_, right_, room_;
    bool hasRoom_ = false;
    uint32_t random_ = 1;
};
