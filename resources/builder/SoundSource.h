#pragma once

#include "resources/builder/Synth.h"

#include <map>
#include <string>
#include <vector>

/// The sources of sounds and music, below resources/sounds. Their language is described in resources/README.md.

/// By name, from "instruments.txt".
std::map<std::string, Instrument> readInstruments();

/// A sound file to be made, by its name without the ending.
struct SoundRecipe {
    std::string file;
    std::string text;  // what it plays
    int line = 0;      // in its source
    float up = 0;      // semitones above what is written
};

/// One for each file that "effects.txt" and "voices.txt" describe. Families share a line.
std::vector<SoundRecipe> readEffects();
/// Throws a SourceError with the recipe's line.
Sound makeEffect(const SoundRecipe& recipe, const std::map<std::string, Instrument>& instruments);

struct VoiceRecipe {
    std::string file;
    Sound::Speaker speaker;
    std::string syllables;
};
std::vector<VoiceRecipe> readVoices();
Sound makeVoice(const VoiceRecipe& recipe);

/// A piece of music from its score: "sounds/music/bgm_title.txt".
Sound makeMusic(const std::string& score, const std::map<std::string, Instrument>& instruments);
