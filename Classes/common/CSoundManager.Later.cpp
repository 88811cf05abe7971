/*
 * Hands out the one sound manager, made at its first use, whose operations report a fault and
 * change nothing, so no volume, pause or preloaded sound carries over to a later call.
 */
#include "Classes/common/CSoundManager.h"

#include "Classes/common/Later.h"

// A plain static object, so unlike one held by Singleton it ends with the program.
CSoundManager* CSoundManager::getInstance() {
    static CSoundManager instance;
    return &instance;
}
void CSoundManager::PlayBGM(Music, int) { notBuiltYet(); }
void CSoundManager::StopBGM() { notBuiltYet(); }
void CSoundManager::SetBGMVolume(float) { notBuiltYet(); }
void CSoundManager::PlayEffect(int, SoundUse, float) { notBuiltYet(); }
void CSoundManager::PlayEffectEvent(int) { notBuiltYet(); }
void CSoundManager::PlayVocEff(int, float, SoundUse) { notBuiltYet(); }
void CSoundManager::SetEffectVolume(float) { notBuiltYet(); }
void CSoundManager::StopAllEffect() { notBuiltYet(); }
void CSoundManager::PauseEffect() { notBuiltYet(); }
void CSoundManager::ResumEffect() { notBuiltYet(); }
void CSoundManager::addPreLoadSound(std::string_view) { notBuiltYet(); }
void CSoundManager::removePreLoadSound(std::string_view) { notBuiltYet(); }
void CSoundManager::removeAllPreLoadSound() { notBuiltYet(); }
