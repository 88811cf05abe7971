/*
 * Caches for sprites and skeletons, then music and effects, each a bare call of notBuiltYet. The
 * sound methods are const and can be called on a const CGlobalData; the cache methods for sprites
 * and skeletons are not.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "engine/skeleton/Skeleton.h"

void CGlobalData::addSpriteCache(std::string_view) { notBuiltYet(); }
void CGlobalData::removeAllSpriteCache() { notBuiltYet(); }
void CGlobalData::addSkeletonCache(std::string_view) { notBuiltYet(); }
void CGlobalData::removeAllSkeletonCache() { notBuiltYet(); }
// Hands out a RefPtr by value, so Skeleton's own header is included above.
RefPtr<Skeleton> CGlobalData::getSkeleton(std::string_view) { return notBuiltYet<RefPtr<Skeleton>>(); }
void CGlobalData::drawNextSkeletonAction(Node*, std::string_view) { notBuiltYet(); }
void CGlobalData::PlayBGM(Music) const { notBuiltYet(); }
void CGlobalData::StopBGM() const { notBuiltYet(); }
// SoundUse is also asked for by PlayVocTalk, but not by the gain and event variants.
void CGlobalData::PlayEffect(int, SoundUse) const { notBuiltYet(); }
void CGlobalData::PlayEffectGain(int, float) const { notBuiltYet(); }
void CGlobalData::PlayEffectEvent(int) const { notBuiltYet(); }
void CGlobalData::PlayVocTalk(int, float, SoundUse) const { notBuiltYet(); }
void CGlobalData::StopAllEffect() const { notBuiltYet(); }
void CGlobalData::SetEffectVolume(float) const { notBuiltYet(); }
void CGlobalData::PauseEffect() const { notBuiltYet(); }
void CGlobalData::ResumEffect() const { notBuiltYet(); }
void CGlobalData::removeAllEffectCache() const { notBuiltYet(); }
