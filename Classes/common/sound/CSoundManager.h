#pragma once

#include "Classes/common/sound/Sounds.h"

#include <string>
#include <string_view>
#include <vector>

/// Music, effects and voices by number. Screens go through `CGlobalData`, which knows the player's civilisation. A
/// number without a sound is silence.
class CSoundManager {
public:
    static CSoundManager* getInstance();

    void PlayBGM(Music music, int civil);
    void StopBGM();
    void SetBGMVolume(float volume);

    void PlayEffect(int effect, SoundUse use = SoundUse::Play, float gain = 1);
    /// Of a mystery building, 2001 to 2046.
    void PlayEffectEvent(int buildingId);
    /// A line that a hero or an army says, in the player's language.
    void PlayVocEff(int voice, float gain = 1, SoundUse use = SoundUse::Play);
    void SetEffectVolume(float volume);
    void StopAllEffect();
    void PauseEffect();
    void ResumEffect();

    /// Effects kept ready. Each is loaded once, however often it is asked for.
    void addPreLoadSound(std::string_view file);
    void removePreLoadSound(std::string_view file);
    void removeAllPreLoadSound();

    /// While these are off, requests are ignored.
    bool musicOn = true;
    bool effectsOn = true;
    Music currentMusic() const { return currentMusic_; }

private:
    std::vector<std::string> preloaded_;
    Music currentMusic_{};
};
