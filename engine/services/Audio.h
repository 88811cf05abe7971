#pragma once

#include <functional>
#include <string_view>

/// Music and sound effects. A missing file is silence; a device without sound changes nothing else. The device is taken
/// with the first sound.
namespace Audio {

/// One piece of music at a time.
void playMusic(std::string_view file, bool loop = true);
/// Stopping may keep its data for the next time.
void stopMusic(bool keepData = false);
void pauseMusic();
void resumeMusic();
/// Also while it is paused.
bool isMusicPlaying();

/// Pitch 2 is an octave higher, pan goes from -1 (left) to 1 (right), gain from 0 to 1. False when it doesn't play.
/// One that isn't ready is unpacked by a worker, and begins with the frame after that. However often the same one is to
/// begin in a frame, it does so once, as the loudest of them.
bool playEffect(std::string_view file, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
/// Keeps an effect ready until it is unloaded.
void loadEffect(std::string_view file);
/// What is still heard ends first, but for a loop, which stops.
void unloadEffect(std::string_view file);
void stopAllEffects();
void pauseAllEffects();
void resumeAllEffects();

/// 0 to 1, as set.
void setMusicVolume(float volume);
float musicVolume();
void setEffectVolume(float volume);
float effectVolume();

/// Hears the file of every music and effect that is to play, for who can't listen; an empty function ends that.
void setListener(std::function<void(std::string_view file)> listener);

/// A device that was missing is looked for again with the next sound.
void lookForDevice();
/// One that has broken off is replaced with the next sound, and music that was playing in a loop begins again.
void loseDevice();
/// Lets go of the device and of everything loaded; the next sound takes it again.
void shutDown();

}  // namespace Audio
