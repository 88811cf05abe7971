/*
 * Remembers which pictures and skeletons were put into the caches, so that they can be released
 * together, and passes the sound calls on to CSoundManager. The names are collected in two lists
 * without duplicates; the removeAll methods empty a list and release what it named. The sound
 * methods keep no state here, and PlayBGM adds the player's civil to the request.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/CSoundManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <utility>

namespace {

void addOnce(std::vector<std::string>& names, std::string_view name) {
    if (std::ranges::find(names, name) == names.end()) names.emplace_back(name);
}

}  // namespace

// ---- Pictures

void CGlobalData::addSpriteCache(std::string_view picture) { addOnce(spriteCache_, picture); }

void CGlobalData::removeAllSpriteCache() {
    // The member is emptied before the first release, so a second call finds nothing to do.
    for (const std::string& picture : std::exchange(spriteCache_, {})) removeSpriteCache(picture);
}

void CGlobalData::addSkeletonCache(std::string_view name) {
    // A name without data is neither loaded nor remembered.
    if (!SkeletonData::exists(name)) return;
    SkeletonData::load(name);
    addOnce(skeletonCache_, name);
}

// The names move into the delayed call. What is added after this line goes into a fresh list and
// waits for the next removal.
void CGlobalData::removeAllSkeletonCache() {
    // The scene that shows them is torn down in this frame.
    Director::runLater(unowned([names = std::exchange(skeletonCache_, {})] {
        for (const std::string& name : names) removeSkeletonCache(name);
    }));
}

// Gives null for a skeleton that doesn't exist, so callers have to check. Otherwise the name is
// recorded first, which lets removeAllSkeletonCache release it later.
RefPtr<Skeleton> CGlobalData::getSkeleton(std::string_view name) {
    if (!SkeletonData::exists(name)) {
        reportMissing("skeleton", name);
        return nullptr;
    }
    addSkeletonCache(name);
    return Skeleton::create(name);
}

void CGlobalData::drawNextSkeletonAction(Node* node, std::string_view animation) {
    // The cast gives null for a null node and for one of another type, and then nothing is played.
    if (auto* figure = dynamic_cast<Skeleton*>(node)) figure->play(0, animation, false);
}

// ---- Sounds

void CGlobalData::PlayBGM(Music music) const { CSoundManager::getInstance()->PlayBGM(music, civil); }
void CGlobalData::StopBGM() const { CSoundManager::getInstance()->StopBGM(); }
void CGlobalData::PlayEffect(int effect, SoundUse use) const { CSoundManager::getInstance()->PlayEffect(effect, use); }
void CGlobalData::PlayEffectGain(int effect, float gain) const {
    CSoundManager::getInstance()->PlayEffect(effect, SoundUse::Play, gain);
}
void CGlobalData::PlayEffectEvent(int buildingId) const { CSoundManager::getInstance()->PlayEffectEvent(buildingId); }
// Here the gain comes before the use, the other way round than in CSoundManager's PlayEffect.
void CGlobalData::PlayVocTalk(int voice, float gain, SoundUse use) const {
    CSoundManager::getInstance()->PlayVocEff(voice, gain, use);
}
void CGlobalData::StopAllEffect() const { CSoundManager::getInstance()->StopAllEffect(); }
void CGlobalData::SetEffectVolume(float volume) const { CSoundManager::getInstance()->SetEffectVolume(volume); }
void CGlobalData::PauseEffect() const { CSoundManager::getInstance()->PauseEffect(); }
void CGlobalData::ResumEffect() const { CSoundManager::getInstance()->ResumEffect(); }
void CGlobalData::removeAllEffectCache() const { CSoundManager::getInstance()->removeAllPreLoadSound(); }
