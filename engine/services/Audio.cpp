#include "engine/services/Audio.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/scene/Stage.h"
#include "engine/services/Files.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <chrono>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr int sampleRate = 44100;
constexpr int framesAhead = 1024;  // 23 milliseconds from a touch to its sound
constexpr int channelCount = 32;
/// Effects that were only played stay ready up to this sum of bytes: some three minutes of sound.
constexpr size_t largestStock = 32u << 20;

struct CloseFile {
    void operator()(SDL_RWops* file) const { SDL_RWclose(file); }
};
struct FreeMusic {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
struct FreeChunk {
    void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
};
using File = std::unique_ptr<SDL_RWops, CloseFile>;
using Chunk = std::unique_ptr<Mix_Chunk, FreeChunk>;

struct Playing {
    bool loop;
    float pan, gain;
};

/// What a channel has begun to play, and in which frame.
struct Channel {
    Playing playing;
    std::chrono::steady_clock::time_point frame;
};

struct Effect {
    Chunk chunk;                   // none while a worker unpacks it
    std::vector<Playing> waiting;  // for that
    bool keep = false;
    int lastPlayed = 0;
};

struct Mixer {
    enum class Device : uint8_t { Closed, Open, Missing };

    Device device = Device::Closed;
    float musicVolume = 1;
    float effectVolume = 1;

    std::string musicPath;
    File musicFile;  // read while it plays
    std::unique_ptr<Mix_Music, FreeMusic> music;
    std::string loop;  // the music that plays until it is stopped: a lost device doesn't end it
    bool isPaused = false;

    // By path, not name: a download may take the place of a packaged file.
    using Key = std::pair<std::string, float>;  // and pitch
    std::map<Key, Effect, std::less<>> effects;
    std::array<Channel, channelCount> channels;
    int effectsPlayed = 0;
    std::function<void(std::string_view)> listener;
    /// The device stays open while a worker unpacks a sound for it.
    std::mutex unpacking;
};

/// Never destroyed: the device's own thread may run to the very end.
Mixer& mixer() {
    static auto& mixer = *new Mixer();
    return mixer;
}

int mixerVolume(float volume) { return static_cast<int>(volume * MIX_MAX_VOLUME + 0.5f); }

void applyVolumes() {
    Mix_VolumeMusic(mixerVolume(mixer().musicVolume));
    Mix_MasterVolume(mixerVolume(mixer().effectVolume));
}

/// Begins the music again that a lost device has cut off.
void bringBackMusic() {
    const std::string loop = mixer().loop;
    if (!loop.empty() && !mixer().isPaused && !Mix_PlayingMusic()) Audio::playMusic(loop);
}

bool openDevice() {
    Mixer& m = mixer();
    if (m.device != Mixer::Device::Closed) return m.device == Mixer::Device::Open;
    std::lock_guard lock(m.unpacking);
    Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3);  // not by whichever thread comes first
    const bool ready = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (!ready || Mix_OpenAudio(sampleRate, MIX_DEFAULT_FORMAT, 2, framesAhead) != 0) {
        logLine("No sound: %s", SDL_GetError());
        if (ready) SDL_QuitSubSystem(SDL_INIT_AUDIO);
        m.device = Mixer::Device::Missing;
        return false;
    }
    Mix_AllocateChannels(channelCount);
    m.device = Mixer::Device::Open;
    applyVolumes();
    bringBackMusic();
    return true;
}

bool isOpen() { return mixer().device == Mixer::Device::Open; }

/// The mixer doesn't close every file that it can't read, so they are closed here.
File openFile(const std::string& path) { return File(path.empty() ? nullptr : SDL_RWFromFile(path.c_str(), "rb")); }

// ---- Effects

/// Plays faster or slower by pretending that it was recorded at another rate.
void changePitch(Mix_Chunk& chunk, float pitch) {
    int rate = 0, channels = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &channels);
    SDL_AudioCVT conversion;
    const auto channelBytes = static_cast<Uint8>(channels);
    const int recorded = static_cast<int>(static_cast<float>(rate) * std::clamp(pitch, 0.25f, 4.0f));
    if (SDL_BuildAudioCVT(&conversion, format, channelBytes, recorded, format, channelBytes, rate) != 1) return;
    conversion.len = static_cast<int>(chunk.alen);
    conversion.buf = static_cast<Uint8*>(SDL_malloc(static_cast<size_t>(conversion.len) * conversion.len_mult));
    std::copy_n(chunk.abuf, chunk.alen, conversion.buf);
    SDL_ConvertAudio(&conversion);
    SDL_free(chunk.abuf);
    chunk.abuf = conversion.buf;
    chunk.alen = static_cast<Uint32>(conversion.len_cvt);
}

/// The channels on which it is still heard.
std::vector<int> channelsOf(const Mix_Chunk* chunk) {
    std::vector<int> channels;
    for (int channel = 0; channel < channelCount; ++channel)
        if (Mix_Playing(channel) && Mix_GetChunk(channel) == chunk) channels.push_back(channel);
    return channels;
}

/// Also one that a worker unpacks to be played.
bool isHeard(const Effect& effect) { return !effect.waiting.empty() || !channelsOf(effect.chunk.get()).empty(); }

void stopLoops(Effect& effect) {
    std::erase_if(effect.waiting, [](const Playing& playing) { return playing.loop; });
    for (const int channel : channelsOf(effect.chunk.get()))
        if (mixer().channels[channel].playing.loop) Mix_HaltChannel(channel);
}

/// Makes room by dropping what was played longest ago.
void dropOldEffects() {
    auto& effects = mixer().effects;
    size_t stock = 0;
    for (const auto& [key, effect] : effects)
        if (effect.chunk && !effect.keep) stock += effect.chunk->alen;
    while (stock > largestStock) {
        auto oldest = effects.end();
        for (auto it = effects.begin(); it != effects.end(); ++it) {
            const Effect& effect = it->second;
            const bool older = oldest == effects.end() || effect.lastPlayed < oldest->second.lastPlayed;
            if (effect.chunk && !effect.keep && older && !isHeard(effect)) oldest = it;
        }
        if (oldest == effects.end()) return;
        stock -= oldest->second.chunk->alen;
        effects.erase(oldest);
    }
}

/// Many at once would be one bang, far louder than all else.
bool start(Effect& effect, const Playing& playing) {
    const auto frame = Engine::get().frameStart;
    for (const int other : channelsOf(effect.chunk.get())) {
        const Channel& begun = mixer().channels[other];
        if (begun.frame != frame || begun.playing.loop != playing.loop) continue;
        if (begun.playing.gain >= playing.gain) return true;
        Mix_HaltChannel(other);
    }
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return false;
    mixer().channels[channel] = {playing, frame};
    const float right = std::clamp(playing.pan, -1.0f, 1.0f);
    Mix_SetPanning(channel, static_cast<Uint8>(255 * std::min(1.0f, 1 - right)),
                   static_cast<Uint8>(255 * std::min(1.0f, 1 + right)));
    Mix_Volume(channel, mixerVolume(std::clamp(playing.gain, 0.0f, 1.0f)));
    effect.lastPlayed = ++mixer().effectsPlayed;
    return Mix_PlayChannel(channel, effect.chunk.get(), playing.loop ? -1 : 0) >= 0;
}

/// On a worker: a few seconds of sound take longer than a frame.
Chunk unpack(const Mixer::Key& key) {
    const auto& [path, pitch] = key;
    std::lock_guard lock(mixer().unpacking);
    Chunk chunk;
    if (const File source = Background::isEnding() ? nullptr : openFile(path))
        chunk.reset(Mix_LoadWAV_RW(source.get(), 0));
    if (chunk && pitch != 1) changePitch(*chunk, pitch);
    SDL_TLSCleanup();  // the library frees its error text only on threads that it has started itself
    return chunk;
}

void takeUnpacked(const Mixer::Key& key, std::string_view file, Chunk chunk) {
    const auto found = mixer().effects.find(key);
    if (found == mixer().effects.end() || found->second.chunk) return;
    if (!chunk) {
        mixer().effects.erase(found);
        return reportMissing("sound", file);
    }
    dropOldEffects();
    Effect& effect = found->second;
    effect.chunk = std::move(chunk);
    for (const Playing& playing : std::exchange(effect.waiting, {})) start(effect, playing);
}

/// The effect, ready or on its way; none when its file is missing.
Effect* prepare(std::string_view file, float pitch) {
    const Mixer::Key key(Files::resolve(file), pitch);
    if (key.first.empty()) {
        reportMissing("sound", file);
        return nullptr;
    }
    const auto [effect, isNew] = mixer().effects.try_emplace(key);
    if (isNew)
        Background::run([key] { return unpack(key); },
                        [key, name = std::string(file)](Chunk chunk) { takeUnpacked(key, name, std::move(chunk)); });
    return &effect->second;
}

}  // namespace

// ---- Music

static void loadMusic(const std::string& path) {
    Mixer& m = mixer();
    m.music.reset();
    m.musicFile = openFile(path);
    m.musicPath = path;
    // The content tells what it is: not every file is what its name says.
    if (m.musicFile) m.music.reset(Mix_LoadMUS_RW(m.musicFile.get(), 0));
}

void Audio::playMusic(std::string_view file, bool loop) {
    Mixer& m = mixer();
    if (m.listener) m.listener(file);
    m.loop.clear();
    if (!openDevice()) return;
    const std::string path = Files::resolve(file);
    if (!m.music || m.musicPath != path) loadMusic(path);
    if (!m.music) return reportMissing("music", file);
    Mix_PlayMusic(m.music.get(), loop ? -1 : 1);
    m.isPaused = false;
    if (loop) m.loop = file;
}

void Audio::stopMusic(bool keepData) {
    mixer().loop.clear();
    if (!isOpen()) return;
    Mix_HaltMusic();
    if (!keepData) loadMusic("");
}

void Audio::pauseMusic() {
    mixer().isPaused = true;
    if (isOpen()) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    mixer().isPaused = false;
    if (!isOpen()) return;
    Mix_ResumeMusic();
    bringBackMusic();
}

bool Audio::isMusicPlaying() { return isOpen() && Mix_PlayingMusic(); }

// ---- Effects

bool Audio::playEffect(std::string_view file, bool loop, float pitch, float pan, float gain) {
    if (mixer().listener) mixer().listener(file);
    if (!openDevice()) return false;
    Effect* effect = prepare(file, pitch);
    if (!effect) return false;
    if (effect->chunk) return start(*effect, {loop, pan, gain});
    if (effect->waiting.size() == channelCount) return false;
    effect->waiting.push_back({loop, pan, gain});
    return true;
}

void Audio::loadEffect(std::string_view file) {
    if (!openDevice()) return;
    if (Effect* effect = prepare(file, 1)) effect->keep = true;
}

void Audio::unloadEffect(std::string_view file) {
    const std::string path = Files::resolve(file);
    for (auto& [key, effect] : mixer().effects) {
        if (key.first != path) continue;
        effect.keep = false;
        stopLoops(effect);
    }
    std::erase_if(mixer().effects,
                  [&](const auto& entry) { return entry.first.first == path && !isHeard(entry.second); });
}

static void forgetWaitingEffects() {
    for (auto& [key, effect] : mixer().effects) effect.waiting.clear();
}

void Audio::stopAllEffects() {
    forgetWaitingEffects();
    if (isOpen()) Mix_HaltChannel(-1);
}

void Audio::pauseAllEffects() {
    forgetWaitingEffects();
    if (isOpen()) Mix_Pause(-1);
}

void Audio::resumeAllEffects() {
    if (isOpen()) Mix_Resume(-1);
}

// ---- Volume

void Audio::setMusicVolume(float volume) {
    mixer().musicVolume = std::clamp(volume, 0.0f, 1.0f);
    if (isOpen()) applyVolumes();
}

float Audio::musicVolume() { return mixer().musicVolume; }

void Audio::setEffectVolume(float volume) {
    mixer().effectVolume = std::clamp(volume, 0.0f, 1.0f);
    if (isOpen()) applyVolumes();
}

float Audio::effectVolume() { return mixer().effectVolume; }

void Audio::setListener(std::function<void(std::string_view)> listener) { mixer().listener = std::move(listener); }

void Audio::lookForDevice() {
    if (!isOpen()) mixer().device = Mixer::Device::Closed;
}

void Audio::loseDevice() {
    Mixer& m = mixer();
    std::lock_guard lock(m.unpacking);
    if (isOpen()) {
        Mix_HaltMusic();
        Mix_HaltChannel(-1);
        loadMusic("");
        m.effects.clear();
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    m.device = Mixer::Device::Closed;
}

void Audio::shutDown() {
    stopMusic();
    loseDevice();
}
