/*
 * Turns the numbers of music, effects and voices into file names and passes these to Audio. Music
 * comes from a list by position, effects from a table of file numbers, voices from runs that share
 * a speaker and a line. A number without a file gives an empty name or a 0, and nothing is played
 * for it. Effects and voices then go through one helper that plays, preloads or releases the file,
 * and the manager keeps the list of what is preloaded.
 */
#include "Classes/common/sound/CSoundManager.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/services/Audio.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <utility>

namespace {

// ---- Music

constexpr const char* musicFiles[] = {
    "",
    "bgm_prologue.mp3",
    "bgm_opening.mp3",
    "bgm_preview_battle1.mp3",
    "bgm_preview_battle2.mp3",
    "bgm_talk.mp3",
    "bgm_title.mp3",
    "bgm_title_last.mp3",
    "bgm_1age.mp3",
    "bgm_2age.mp3",
    "bgm_%s_3age.mp3",  // a civilisation
    "bgm_%s_4age.mp3",
    "bgm_evolution_civil.mp3",
    "bgm_select_civil.mp3",
    "bgm_destroyed.mp3",
    "bgm_battle1.mp3",
    "bgm_battle2.mp3",
    "BGM_24.mp3",
    "bgm_victory.mp3",
    "bgm_defeat.mp3",
    "bgm_crack_battle.mp3",
    "bgm_plunder_battle.mp3",
    "bgm_siege_battle.mp3",
};

/// "" for none.
std::string musicFile(Music music, int civil) {
    auto number = static_cast<size_t>(music);
    // A negative value has become a huge one by the cast, so this one test covers both ends.
    if (number >= std::size(musicFiles)) return "";
    if (music != Music::VillageAge3 && music != Music::VillageAge4) return musicFiles[number];
    constexpr const char* civils[] = {"asia", "europe", "america"};
    // Two names are patterns that need a civilisation, numbered from 1: 2 gives "europe", as in
    // bgm_europe_3age.mp3. With 0 or 4 there is no file.
    return civil >= 1 && civil <= 3 ? formatted(musicFiles[number], civils[civil - 1]) : "";
}

// ---- Effects

/// The number in the name of an effect's file, ten effects a row; 0 for a silent one.
constexpr std::array<uint16_t, 224> effectFiles{
    0,   1,   2,   3,   11,  3,   3,   4,   7,   7,    // 0
    12,  13,  8,   18,  32,  17,  9,   9,   7,   10,   // 10
    117, 118, 9,   9,   7,   3,   115, 114, 117, 118,  // 20
    123, 124, 126, 5,   132, 133, 112, 113, 114, 10,   // 30
    5,   8,   5,   5,   5,   14,  15,  16,  6,   0,    // 40
    0,   19,  20,  21,  22,  23,  24,  25,  26,  27,   // 50
    28,  29,  30,  31,  135, 36,  1,   552, 560, 501,  // 60
    504, 504, 700, 701, 702, 703, 704, 705, 706, 707,  // 70
    708, 512, 563, 516, 566, 519, 521, 512, 526, 530,  // 80
    626, 537, 572, 623, 0,   517, 0,   0,   0,   512,  // 90
    527, 531, 0,   0,   0,   600, 601, 602, 603, 604,  // 100
    605, 606, 607, 608, 609, 610, 611, 612, 613, 615,  // 110
    621, 614, 616, 0,   0,   622, 0,   617, 619, 618,  // 120
    620, 0,   0,   0,   0,   0,   0,   0,   0,   0,    // 130
    0,   0,   0,   0,   0,   0,   0,   0,   0,   0,    // 140
    0,   0,   0,   0,   0,   0,   0,   0,   0,   0,    // 150
    0,   544, 545, 546, 540, 552, 441, 541, 542, 0,    // 160
    0,   0,   524, 525, 0,   549, 550, 441, 0,   576,  // 170
    577, 0,   709, 710, 0,   712, 713, 0,   715, 717,  // 180
    0,   547, 579, 543, 526, 551, 578, 711, 714, 717,  // 190
    624, 580, 565, 0,   517, 518, 568, 569, 519, 520,  // 200
    522, 523, 575, 525, 528, 529, 570, 571, 575, 536,  // 210
    539, 540, 573, 574,                                // 220
};

/// Clashing weapons sound different each time: one of three files, from the one in the table on.
constexpr bool hasThreeFiles(int effect) { return effect >= 69 && effect <= 71; }

// ---- Voices

enum class Speaker : uint8_t { Hero, Army };

/// Consecutive voices: the same line, said by one speaker after the other. The Korean recording has them all.
struct VoiceRun {
    // Both ends belong to the run.
    int first;
    int last;
    Speaker speaker;
    // The second number in the file name, the same for the whole run.
    int line;
    bool inChinese;
    // 0 is below every voice number here, so a run that leaves it out is silent in those
    // languages.
    int lastElsewhere = 0;  // in every other language
};
// The runs don't overlap, so the first that holds a voice is the right one. Numbers in the gaps,
// such as 10 to 49, have no file.
constexpr VoiceRun voiceRuns[] = {
    {1, 9, Speaker::Hero, 1, true},
    {50, 58, Speaker::Hero, 4, true},
    {100, 108, Speaker::Hero, 7, false},
    {150, 158, Speaker::Hero, 8, false},
    {200, 208, Speaker::Hero, 9, true},
    {250, 258, Speaker::Hero, 6, true},
    {300, 308, Speaker::Hero, 5, true},
    {350, 358, Speaker::Hero, 10, false, 355},
    {400, 408, Speaker::Hero, 11, false, 405},
    {501, 512, Speaker::Army, 4, true},
    {601, 612, Speaker::Army, 5, true},
    {701, 712, Speaker::Army, 1, true},
    {800, 811, Speaker::Army, 6, false},
    {900, 911, Speaker::Army, 7, false},
    {1000, 1011, Speaker::Army, 8, false},
};

bool isRecorded(const VoiceRun& run, int voice) {
    switch (CLocalizable::getInstance()->language()) {
        case Language::Korean:
            return true;
        case Language::SimplifiedChinese:
            return run.inChinese;
        default:
            // In the run from 350 to 358, which ends at 355 elsewhere, voice 355 is heard and 356
            // is not.
            return voice <= run.lastElsewhere;
    }
}

/// "" for none.
std::string voiceFile(int voice) {
    for (const VoiceRun& run : voiceRuns) {
        if (voice < run.first || voice > run.last) continue;
        if (!isRecorded(run, voice)) return "";
        int place = voice - run.first;
        return run.speaker == Speaker::Hero ? formatted("voice_h%02d_%02d.ogg", 1 + place, run.line)
                                            : formatted("voice_n%03d_%02d.ogg", 501 + place, run.line);
    }
    return "";
}

void use(const std::string& file, SoundUse use, float gain) {
    if (use == SoundUse::Play) Audio::playEffect(file, false, 1, 0, gain);
    // Preloading and releasing go through the manager and not straight to Audio, so that its list
    // matches what has been loaded.
    if (use == SoundUse::Preload) CSoundManager::getInstance()->addPreLoadSound(file);
    if (use == SoundUse::Release) CSoundManager::getInstance()->removePreLoadSound(file);
}

}  // namespace

CSoundManager* CSoundManager::getInstance() { return Singleton<CSoundManager>::get(); }

void CSoundManager::PlayBGM(Music music, int civil) {
    // With music off, the request isn't remembered either: currentMusic_ keeps its old value.
    if (!musicOn) return;
    currentMusic_ = music;
    // The old piece stops before the new name is known, so a number without a file leaves silence.
    Audio::stopMusic(true);
    std::string file = musicFile(music, civil);
    if (!file.empty()) Audio::playMusic(file, music != Music::AgeUp);
}

void CSoundManager::StopBGM() { Audio::stopMusic(); }
void CSoundManager::SetBGMVolume(float volume) { Audio::setMusicVolume(volume); }

void CSoundManager::PlayEffect(int effect, SoundUse how, float gain) {
    // The range is tested before the table is read, and the order of these conditions keeps the
    // index valid.
    if (!effectsOn || effect < 0 || effect >= static_cast<int>(effectFiles.size()) || !effectFiles[effect]) return;
    int first = effectFiles[effect];
    int last = hasThreeFiles(effect) ? first + 2 : first;
    // Playing picks one of the three files, while preloading and releasing go through them all,
    // since the pick isn't known beforehand. Effect 69 has 501 in the table: it plays one of 501,
    // 502 and 503, but preloads all three.
    if (how == SoundUse::Play && last > first) first = last = first + Random::below(3);
    for (int file = first; file <= last; ++file) use(formatted("Effect_%d.ogg", file), how, gain);
}

void CSoundManager::PlayEffectEvent(int buildingId) {
    // The file number is the id less 2000, so 2001 plays Effect_mys_1.ogg and 2046 plays
    // Effect_mys_46.ogg.
    if (effectsOn && buildingId >= 2001 && buildingId <= 2046)
        Audio::playEffect(formatted("Effect_mys_%d.ogg", buildingId - 2000));
}

void CSoundManager::PlayVocEff(int voice, float gain, SoundUse how) {
    if (!effectsOn) return;
    std::string file = voiceFile(voice);
    if (!file.empty()) use(file, how, gain);
}

void CSoundManager::SetEffectVolume(float volume) { Audio::setEffectVolume(volume); }
void CSoundManager::StopAllEffect() { Audio::stopAllEffects(); }
void CSoundManager::PauseEffect() { Audio::pauseAllEffects(); }
void CSoundManager::ResumEffect() { Audio::resumeAllEffects(); }

void CSoundManager::addPreLoadSound(std::string_view file) {
    // A file is listed once however often it is asked for. There is no count, so a single release
    // unloads it for everyone.
    if (std::ranges::find(preloaded_, file) != preloaded_.end()) return;
    Audio::loadEffect(file);
    preloaded_.emplace_back(file);
}

void CSoundManager::removePreLoadSound(std::string_view file) {
    // erase returns how many entries it removed, so a file that isn't on the list is not unloaded.
    if (std::erase(preloaded_, file)) Audio::unloadEffect(file);
}

void CSoundManager::removeAllPreLoadSound() {
    // The exchange empties the member first, and the loop runs over the old list that it returns.
    for (const std::string& file : std::exchange(preloaded_, {})) Audio::unloadEffect(file);
}
