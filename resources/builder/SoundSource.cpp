/*
 * Reads the text files for instruments, effects, voices and music, and makes sounds from them.
 * Instruments come first, since effects and scores look them up by name. Effects and voices are
 * made in two steps: a reader lists the recipes, and a maker turns one of them into a sound. A
 * score is read and played in one go. Mistakes in the text end in a SourceError, for which a Spot
 * carries the file and line along.
 */
#include "resources/builder/SoundSource.h"

#include "resources/builder/Builder.h"
#include "resources/builder/TableSource.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <functional>

static const char instrumentFile[] = "sounds/instruments.txt";
static const char effectFile[] = "sounds/effects.txt";
static const char voiceFile[] = "sounds/voices.txt";

namespace {

// Trims spaces and leaves out empty parts: "a, ,b" split at ',' gives "a" and "b". So a part has
// at least one character, and callers may look at its first word. The parts point into the text,
// which has to outlive them.
std::vector<std::string_view> split(std::string_view text, char sign) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        std::string_view part = text.substr(0, text.find(sign));
        // Takes the sign away too, except after the last part, which has none.
        text.remove_prefix(std::min(part.size() + 1, text.size()));
        size_t start = part.find_first_not_of(' ');
        if (start == part.npos) continue;
        parts.push_back(part.substr(start, part.find_last_not_of(' ') + 1 - start));
    }
    return parts;
}

/// Where a mistake would be reported.
struct Spot {
    std::string file;
    int line = 0;

    [[noreturn]] void fail(const std::string& message) const { throw SourceError(file, line, message); }

    // Understands "-3", "+2", ".5" and fractions like "1/3". An empty text fails, and callers rely
    // on that: they pass "" for a missing value.
    float number(std::string_view text) const {
        float value = 0;
        // from_chars doesn't accept a plus.
        if (text.starts_with('+')) text.remove_prefix(1);
        if (size_t slash = text.find('/'); slash != text.npos)
            return number(text.substr(0, slash)) / number(text.substr(slash + 1));
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // The whole text must be used up, or "2x" would pass for 2.
        if (error != std::errc() || end != text.data() + text.size()) fail("'" + std::string(text) + "' is no number");
        return value;
    }

    // The result points into the map and is good only as long as the map is.
    const Instrument& instrument(const std::map<std::string, Instrument>& all, std::string_view name) const {
        auto found = all.find(std::string(name));
        if (found == all.end()) fail("there is no instrument '" + std::string(name) + "'");
        return found->second;
    }
};

/// "a name: the rest"
std::pair<std::string_view, std::string_view> headAndRest(std::string_view text, const Spot& spot) {
    // Only the first colon divides. Later ones stay in the rest, where effects use them for the
    // length of a note.
    size_t colon = text.find(':');
    if (colon == text.npos) spot.fail("there should be a ':'");
    return {text.substr(0, colon), text.substr(colon + 1)};
}

/// Semitones above the C of its octave, by letter; "b" lowers it and "s" raises it.
int noteOf(std::string_view& text, const Spot& spot) {
    // The note is taken off the front of the text, and what follows is left for the caller: an
    // octave or the kind of a chord. The result may leave the octave: "Cb" is -1 and "Bs" is 12.
    static const std::map<char, int> letters = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    auto letter = text.empty() ? letters.end() : letters.find(text[0]);
    if (letter == letters.end()) spot.fail("'" + std::string(text) + "' is no note");
    text.remove_prefix(1);
    int note = letter->second;
    if (text.starts_with('b')) --note;
    if (text.starts_with('s')) ++note;
    if (text.starts_with('b') || text.starts_with('s')) text.remove_prefix(1);
    return note;
}

/// "Eb5"
float pitchOf(std::string_view text, const Spot& spot) {
    // Must come before the number is read, because it removes the letter and its sign from the
    // text.
    auto note = static_cast<float>(noteOf(text, spot));
    // Semitones with middle C, "C4", at 60. "Eb5" is 12 * 6 + 3 = 75, and "Cb5" is 71, the same as
    // "B4".
    return 12 * (spot.number(text) + 1) + note;
}

}  // namespace

// ---- Instruments

namespace {

/// One of an instrument's, with its values: "bend -3 .2".
struct Property {
    std::string_view text;
    std::vector<std::string_view> words;
    // Only a reference: the spot must outlive the property.
    const Spot& spot;

    Property(std::string_view property, const Spot& where) : text(property), words(split(property, ' ')), spot(where) {}

    // Word 0 is the property's name, so its values count from 1.
    float number(size_t i) const {
        if (i >= words.size()) spot.fail("'" + std::string(text) + "' lacks a number");
        return spot.number(words[i]);
    }
    float number(size_t i, float otherwise) const { return i < words.size() ? number(i) : otherwise; }
};

// Replaces the tones that came from another instrument instead of adding to them. A tone is a
// number with an optional second one: "1 2*.5" gives {1, 1} and {2, .5}.
void setTones(Instrument& instrument, const Property& tones) {
    instrument.tones.clear();
    for (size_t i = 1; i < tones.words.size(); ++i) {
        std::vector<std::string_view> tone = split(tones.words[i], '*');
        instrument.tones.push_back({tones.spot.number(tone[0]), tone.size() > 1 ? tones.spot.number(tone[1]) : 1});
    }
}

// The first two values are required. Without the third, the end is the same as the start.
void setNoise(Instrument& instrument, const Property& noise) {
    instrument.noise = noise.number(1);
    instrument.noiseStart = noise.number(2);
    instrument.noiseEnd = noise.number(3, instrument.noiseStart);
    instrument.noiseSharpness = noise.number(4, 1);
}

void setBend(Instrument& instrument, const Property& bend) {
    instrument.bend = bend.number(1);
    // A floor, so that the time is never zero or negative. Attack and fade have one as well.
    instrument.bendTime = std::max(bend.number(2), 0.001f);
}

void setVibrato(Instrument& instrument, const Property& vibrato) {
    instrument.vibrato = vibrato.number(1);
    instrument.vibratoRate = vibrato.number(2, 5.5f);
}

// What may stand in an instrument's description besides "like". A new property needs only an entry
// here. The functions get the whole property and read their own values from it.
const std::map<std::string_view, void (*)(Instrument&, const Property&)> properties = {
    {"tones", setTones},
    {"noise", setNoise},
    {"bend", setBend},
    {"vibrato", setVibrato},
    {"held", [](Instrument& instrument, const Property&) { instrument.held = true; }},
    {"attack", [](Instrument& instrument, const Property& p) { instrument.attack = std::max(p.number(1), 0.0005f); }},
    {"fade", [](Instrument& instrument, const Property& p) { instrument.fade = std::max(p.number(1), 0.005f); }},
    {"dull", [](Instrument& instrument, const Property& p) { instrument.dull = p.number(1); }},
    {"detune", [](Instrument& instrument, const Property& p) { instrument.detune = p.number(1); }},
    {"level", [](Instrument& instrument, const Property& p) { instrument.level = p.number(1); }},
    {"pan", [](Instrument& instrument, const Property& p) { instrument.pan = p.number(1); }},
    {"room", [](Instrument& instrument, const Property& p) { instrument.room = p.number(1); }},
};

}  // namespace

// Instruments are read from top to bottom, so "like" finds only those further up.
std::map<std::string, Instrument> readInstruments() {
    std::map<std::string, Instrument> instruments;
    for (const SourceLine& line : readSourceLines(instrumentFile)) {
        const Spot spot{instrumentFile, line.number};
        auto [name, description] = headAndRest(line.text, spot);
        Instrument instrument;
        for (std::string_view text : split(description, ',')) {
            const Property property(text, spot);
            const std::string_view kind = property.words[0];
            if (kind == "like") {
                // Copies the whole instrument over what was set so far, so "like" belongs at the
                // start of a description. Properties after it change the copy.
                instrument = spot.instrument(instruments, property.words.size() > 1 ? property.words[1] : "");
                continue;
            }
            auto known = properties.find(kind);
            if (known == properties.end()) spot.fail("instruments have no '" + std::string(kind) + "'");
            known->second(instrument, property);
        }
        // emplace leaves an existing instrument alone and says so, which turns a repeated name
        // into an error.
        if (!instruments.emplace(name, instrument).second) spot.fail("there are two such instruments");
    }
    return instruments;
}

// ---- Effects

std::vector<SoundRecipe> readEffects() {
    std::vector<SoundRecipe> recipes;
    for (const SourceLine& family : readSourceLines(effectFile)) {
        // The line above gives the start of the name, and the lines below it the numbers: "3-5 2"
        // under a family makes three recipes ending in 3, 4 and 5, raised by 0, 2 and 4 semitones.
        for (const SourceLine& line : family.below) {
            const Spot spot{effectFile, line.number};
            auto [head, parts] = headAndRest(line.text, spot);
            std::vector<std::string_view> words = split(head, ' ');
            std::vector<std::string_view> range = split(words.empty() ? "" : words[0], '-');
            if (range.empty()) spot.fail("the sound has no number");
            const int first = static_cast<int>(spot.number(range.front()));
            // A single number is both the front and the back of its range.
            const int last = static_cast<int>(spot.number(range.back()));
            const float step = words.size() > 1 ? spot.number(words[1]) : 0;
            // The recipe's text isn't examined yet. It keeps its line number so that makeEffect
            // can still report where a mistake is.
            for (int number = first; number <= last; ++number)
                recipes.push_back({family.text + std::to_string(number), std::string(parts), line.number,
                                   step * static_cast<float>(number - first)});
        }
    }
    return recipes;
}

// A recipe is a list of parts, such as an instrument with its notes. Parts sound together, as each
// starts again at 0 unless it says otherwise.
Sound makeEffect(const SoundRecipe& recipe, const std::map<std::string, Instrument>& instruments) {
    const Spot spot{effectFile, recipe.line};
    float loudness = -21;
    Sound sound;
    for (std::string_view part : split(recipe.text, ',')) {
        std::vector<std::string_view> words = split(part, ' ');
        if (words[0] == "loudness") {
            // May stand anywhere among the parts, since it is used only at the end, for the sound
            // as a whole.
            loudness = spot.number(words.size() > 1 ? words[1] : "");
            continue;
        }
        const Instrument& instrument = spot.instrument(instruments, words[0]);
        float start = 0, every = 0.09f;
        // An ending like "every .1@.5" sets the distance between notes and the start of the first.
        // It is cut off so that the loop below sees notes only.
        if (words.size() > 2 && words[words.size() - 2] == "every") {
            std::vector<std::string_view> times = split(words.back(), '@');
            every = spot.number(times[0]);
            if (times.size() > 1) start = spot.number(times[1]);
            words.resize(words.size() - 2);
        }
        for (size_t i = 1; i < words.size(); ++i) {
            std::string_view word = words[i];
            Note note;
            note.start = start;
            // A note is one or more pitches, then marks in any order: '@' start, ':' length, '*'
            // strength. "C5+E5@.2:.3" plays two pitches at .2 for .3.
            const size_t end = std::min(word.find_first_of("@:*"), word.size());
            for (std::string_view rest = word.substr(end); !rest.empty();) {
                const char kind = rest[0];
                // Reaches to the next mark. Without one the count becomes huge, and substr stops
                // at the end of the word.
                const std::string_view value = rest.substr(1, rest.find_first_of("@:*", 1) - 1);
                rest.remove_prefix(value.size() + 1);
                (kind == '@' ? note.start : kind == ':' ? note.length : note.strength) = spot.number(value);
            }
            // Pitches joined by '+' share one start, length and strength.
            for (std::string_view pitch : split(word.substr(0, end), '+')) {
                note.pitch = pitchOf(pitch, spot) + recipe.up;
                sound.play(instrument, note);
            }
            // Counts from the start of this note, not its end, so notes may overlap. An '@' moves
            // the following ones too: "C5 E5@.5 G5" start at 0, .5 and .59.
            start = note.start + every;
        }
    }
    sound.finish(loudness);
    return sound;
}

// ---- Voices

std::vector<VoiceRecipe> readVoices() {
    std::vector<VoiceRecipe> recipes;
    for (const SourceLine& family : readSourceLines(voiceFile)) {
        // Begins anew for each family. A line is said by the speakers above it, so they have to
        // come first.
        std::vector<std::pair<std::string, Sound::Speaker>> speakers;
        for (const SourceLine& line : family.below) {
            const Spot spot{voiceFile, line.number};
            auto [head, rest] = headAndRest(line.text, spot);
            if (head.starts_with("speaker ")) {
                std::vector<std::string_view> values = split(rest, ' ');
                if (values.size() != 4) spot.fail("a speaker has a pitch, a size, a roughness and a speed");
                speakers.push_back(
                    {std::string(head.substr(8)),
                     {spot.number(values[0]), spot.number(values[1]), spot.number(values[2]), spot.number(values[3])}});
            } else if (head.starts_with("line ")) {
                // Each speaker has his own way to say it.
                std::vector<std::string_view> ways = split(rest, '|');
                if (ways.empty()) spot.fail("there is nothing to say");
                // Ways are dealt out in turn: with three speakers and two ways, the third speaker
                // uses the first way again.
                for (size_t i = 0; i < speakers.size(); ++i)
                    recipes.push_back({family.text + speakers[i].first + "_" + std::string(head.substr(5)),
                                       speakers[i].second, std::string(ways[i % ways.size()])});
            } else {
                spot.fail("there should be a speaker or a line");
            }
        }
    }
    return recipes;
}

Sound makeVoice(const VoiceRecipe& recipe) {
    Sound sound;
    sound.speak(recipe.speaker, recipe.syllables);
    sound.finish(-21);
    return sound;
}

// ---- Music

namespace {

struct Chord {
    int root = 0;
    // Semitones above the root, not pitches.
    int third = 4, fifth = 7, seventh = 10;
    float beats = 4;

    /// Semitones from the root to a step of the chord's scale: 1 is the root, 8 the next one above.
    int step(int degree) const {
        // Second and fourth are fixed, the sixth is lower over a minor third, and the others come
        // from the chord. In a minor chord degree 10 is the third an octave up: 3 + 12 = 15. The
        // degree must be at least 1, which Score::pitch checks.
        const int steps[] = {0, 2, third, 5, fifth, third == 3 ? 8 : 9, seventh};
        return steps[(degree - 1) % 7] + 12 * ((degree - 1) / 7);
    }
};

Chord chordOf(std::string_view text, const Spot& spot) {
    // Third, fifth and seventh by the kind's name. A plain letter has the major seventh, 11.
    static const std::map<std::string_view, std::array<int, 3>> kinds = {
        {"", {4, 7, 11}},   {"m", {3, 7, 10}},    {"7", {4, 7, 10}},    {"m7", {3, 7, 10}},
        {"M7", {4, 7, 11}}, {"sus4", {5, 7, 10}}, {"sus2", {2, 7, 10}}, {"dim", {3, 6, 9}}};
    Chord chord;
    chord.root = noteOf(text, spot);
    // noteOf has removed the root, so only the kind is left: of "Ebm7" it is "m7", with root 3.
    auto kind = kinds.find(text);
    if (kind == kinds.end()) spot.fail("there is no chord '" + std::string(text) + "'");
    chord.third = kind->second[0];
    chord.fifth = kind->second[1];
    chord.seventh = kind->second[2];
    return chord;
}

/// Who plays what in a score.
struct Player {
    // What follows a '.' tells apart several players of the same instrument.
    std::string name;
    // Kept because notes are examined only when they are played.
    Spot spot;
    const Instrument* instrument = nullptr;
    int octave = 4;
    float each = 1;  // beats a word
    float level = 1;
    // Counted from 1, and both are played. The large number stands for the end of the piece.
    int firstBar = 1, lastBar = 10000;
    // Copies, since the text they are read from is gone when the score is played.
    std::vector<std::string> words;
};

// The constructor reads everything and adds up the length, and play() then changes nothing in the
// score. The instruments are only referred to and must outlive it.
class Score {
public:
    Score(const std::string& file, const std::map<std::string, Instrument>& instruments) : instruments_(instruments) {
        read(file);
        if (chords_.empty()) Spot{file, 1}.fail("the score has no chords");
        // Only after reading, because a later "chords" line replaces an earlier one.
        for (const Chord& chord : chords_) beats_ += chord.beats;
    }

    Sound play() const {
        // Seconds a beat: a tempo of 120 gives .5.
        const float beat = 60 / tempo_;
        // A piece that loops gets its exact length, and one that is played once gets 0.
        Sound sound(loops_ ? beats_ * beat : 0);
        for (const Player& player : players_) play(player, beat, sound);
        sound.finish(loudness_);
        return sound;
    }

private:
    // "like" reads another score in place, into the same fields. Lines after it then override its
    // settings, replace its players or remove them.
    void read(const std::string& file) {
        for (const SourceLine& line : readSourceLines(file)) {
            const Spot spot{file, line.number};
            std::string text = line.text;
            // Lines below belong to this one, so long parts can be continued there. They are
            // joined before the split, because the words point into the text.
            for (const SourceLine& more : line.below) text += " " + more.text;
            std::vector<std::string_view> words = split(text, ' ');
            auto value = [&] { return spot.number(words.size() > 1 ? words[1] : ""); };
            if (words[0] == "like")
                read("sounds/music/" + std::string(words.size() > 1 ? words[1] : "") + ".txt");
            else if (words[0] == "tempo")
                tempo_ = value();
            else if (words[0] == "bar")
                barBeats_ = value();
            else if (words[0] == "up")
                up_ = value();
            else if (words[0] == "loudness")
                loudness_ = value();
            else if (words[0] == "once")
                loops_ = false;
            else if (words[0] == "without")
                std::erase_if(players_, [&](const Player& player) {
                    // Compares the full name: "without bass" keeps a player called "bass.2".
                    return std::ranges::find(words, std::string_view(player.name)) != words.end();
                });
            else if (words[0] == "chords")
                readChords(words, spot);
            else
                readPlayer(text, spot);
        }
    }

    // Chords in one word share a bar evenly: with 4 beats, "C,G" gives 2 to each. The length is
    // fixed here, so "bar" has to stand above "chords".
    void readChords(const std::vector<std::string_view>& words, const Spot& spot) {
        chords_.clear();
        for (size_t i = 1; i < words.size(); ++i) {
            if (words[i] == "|") continue;
            std::vector<std::string_view> parts = split(words[i], ',');
            for (std::string_view part : parts) {
                Chord chord = chordOf(part, spot);
                chord.beats = barBeats_ / static_cast<float>(parts.size());
                chords_.push_back(chord);
            }
        }
    }

    void readPlayer(std::string_view text, const Spot& spot) {
        auto [head, notes] = headAndRest(text, spot);
        std::vector<std::string_view> options = split(head, ' ');
        if (options.empty()) spot.fail("who plays?");
        Player player;
        player.name = options[0];
        player.spot = spot;
        // The part before the '.' names the instrument. The pointer leads into the map that the
        // score refers to.
        player.instrument = &spot.instrument(instruments_, player.name.substr(0, player.name.find('.')));
        // Options come in pairs of name and value. A value missing at the end becomes "" and is
        // refused below.
        for (size_t i = 1; i < options.size(); i += 2) {
            std::string_view value = i + 1 < options.size() ? options[i + 1] : "";
            if (options[i] == "octave") {
                player.octave = static_cast<int>(spot.number(value));
            } else if (options[i] == "each") {
                player.each = spot.number(value);
                if (player.each <= 0) spot.fail("a note needs a length");
            } else if (options[i] == "level") {
                player.level = spot.number(value);
            } else if (options[i] == "bars") {
                std::vector<std::string_view> range = split(value, '-');
                if (range.empty()) spot.fail("which bars?");
                player.firstBar = static_cast<int>(spot.number(range.front()));
                player.lastBar = static_cast<int>(spot.number(range.back()));
            } else {
                spot.fail("players have no '" + std::string(options[i]) + "'");
            }
        }
        for (std::string_view word : split(notes, ' '))
            if (word != "|") player.words.emplace_back(word);
        // Playing repeats the words by a remainder, which needs at least one.
        if (player.words.empty()) spot.fail("nothing is played");
        // A known name replaces the player completely and keeps its place. Options that aren't
        // repeated return to their defaults.
        auto same = std::ranges::find(players_, player.name, &Player::name);
        if (same == players_.end())
            players_.push_back(std::move(player));
        else
            *same = std::move(player);
    }

    // Walks along the chords and takes off their beats. A beat up to .01 before a change already
    // belongs to the next chord, so that rounding doesn't pick the old one. Past the end the last
    // chord holds.
    const Chord& chordAt(float beat) const {
        for (const Chord& chord : chords_) {
            if (beat < chord.beats - 0.01f) return chord;
            beat -= chord.beats;
        }
        return chords_.back();
    }

    /// A note by name ("E5"), by the chord's own steps ("3"), or just "x" for drums, which have but one.
    float pitch(const Player& player, std::string_view text, const Chord& chord) const {
        // Stays at 60 even if the score is shifted by "up".
        if (text == "x") return 60;
        if (text[0] >= 'A' && text[0] <= 'G') return pitchOf(text, player.spot) + up_;
        const int degree = static_cast<int>(player.spot.number(text));
        if (degree < 1) player.spot.fail("'" + std::string(text) + "' is no note");
        // Roots from G up lie below the octave's C, so that chords follow each other without leaps.
        const int root = chord.root >= 7 ? chord.root - 12 : chord.root;
        // For octave 4 and a G chord, step 1 is 60 + 7 - 12 = 55 and step 3 is 59.
        return static_cast<float>(12 * (player.octave + 1) + root + chord.step(degree)) + up_;
    }

    /// Repeats its words until the piece is over.
    void play(const Player& player, float beat, Sound& sound) const {
        const float start = static_cast<float>(player.firstBar - 1) * barBeats_;
        const float end = std::min(beats_, static_cast<float>(player.lastBar) * barBeats_);
        // Rounded to the nearest, so that a quotient like 15.999 still counts as 16 words.
        const auto count = static_cast<size_t>((end - start) / player.each + 0.5f);
        for (size_t i = 0; i < count; ++i) {
            const std::string& word = player.words[i % player.words.size()];
            // A "." is a rest. A "-" prolongs the word before it, which has counted it already.
            if (word == "." || word == "-") continue;
            // Looks ahead over the following "-", also across the repeat of the words, but not
            // past the end. "3 - -" with half a beat each lasts 1.5 beats.
            size_t steps = 1;
            while (i + steps < count && player.words[(i + steps) % player.words.size()] == "-") ++steps;

            const float at = start + static_cast<float>(i) * player.each;
            // Notes joined by '_' divide the time evenly, including what "-" adds: "1_3" held for
            // two beats has one beat for each.
            std::vector<std::string_view> notes = split(word, '_');
            const float length = static_cast<float>(steps) * player.each / static_cast<float>(notes.size());
            for (size_t k = 0; k < notes.size(); ++k) {
                std::string_view text = notes[k];
                const float now = at + static_cast<float>(k) * length;
                // The first beat of a bar is a little stronger, and a "!" more so.
                const bool isFirst = std::fmod(now + 0.01f, barBeats_) < 0.05f;
                // A "!" multiplies this: off the first beat it gives .85 * 1.35, about 1.15 of the
                // player's level.
                float strength = player.level * (isFirst ? 1.0f : 0.85f);
                if (text.ends_with('!')) {
                    text.remove_suffix(1);
                    strength *= 1.35f;
                }
                // A rest inside a divided word. It takes up its share of the time.
                if (text == ".") continue;
                // The chord is looked up for each note, so steps follow a change in the middle of
                // a word. Beats become seconds here, and .96 leaves a short pause before the next
                // note.
                for (std::string_view one : split(text, '+'))
                    sound.play(*player.instrument,
                               {pitch(player, one, chordAt(now)), now * beat, length * beat * 0.96f, strength});
            }
        }
    }

    const std::map<std::string, Instrument>& instruments_;
    float tempo_ = 100;
    float barBeats_ = 4;
    // Semitones added to notes and chord steps alike.
    float up_ = 0;
    float loudness_ = -20;
    // The sum of the chords' beats, which is the length of the piece.
    float beats_ = 0;
    bool loops_ = true;
    std::vector<Chord> chords_;
    std::vector<Player> players_;
};

}  // namespace

// Takes the path of the score's file, whereas "like" inside a score takes just a name.
Sound makeMusic(const std::string& score, const std::map<std::string, Instrument>& instruments) {
    return Score(score, instruments).play();
}
