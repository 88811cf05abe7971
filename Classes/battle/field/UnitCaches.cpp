/*
 * Loads the skeletons and voice lines of a hero or an army card ahead of the battle, and gives the
 * voices back afterwards. Loading and releasing walk through the same two voice helpers, so both
 * ask for the same sounds; only the `SoundUse` differs. Figures are loaded here but not released.
 */
#include "Classes/battle/field/UnitCaches.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/units/UnitTypes.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

namespace {

/// By hero, from 1; all have a "talk" as well.
const std::vector<std::string_view> heroEffects[] = {
    {"effect", "hit_attk04", "hit", "shoot", "sk01", "sk02_fire", "sk02_hit", "super_hit", "super_shield", "super",
     "totem"},
    {"effect", "hit", "noscreen"},
    {"effect", "hit", "noscreen", "shoot"},
    {"effect", "hit", "shoot", "wing", "angel"},
    {"hit", "noscreen", "super"},
    {"hit", "noscreen", "super", "trap"},
    {"hit", "noscreen", "sk02_debuff", "sk02_hit", "super_loop"},
    {"hit", "noscreen", "shoot", "super"},
    {"hit", "noscreen", "sk02_shield", "super_fire_sword"},
};

// Ids count from 1, so with nine rows 1 to 9 pass while 0 and 10 don't. The index `heroId - 1`
// relies on this check.
bool isHero(int heroId) { return heroId >= 1 && heroId <= std::ssize(heroEffects); }

/// Not everybody has every kind of effect.
void loadIfThere(const std::string& figure) {
    if (SkeletonData::exists(figure)) game().addSkeletonCache(figure);
}

void useHeroVoices(int heroId, SoundUse use) {
    if (!isHero(heroId)) return;
    using enum HeroLine;
    for (HeroLine line : {Entrance, Defeat, NearAttack, FarAttack, SpecialSkill, FirstSkill, SecondSkill})
        game().PlayVocTalk(heroVoice(heroId, line), 0, use);
}

void useArmyVoice(const _WAR_UNIT_INFO& card, SoundUse use) {
    // Only noble cards have a voice to ask for; for others both preloading and releasing do
    // nothing.
    if (isNoble(card)) game().PlayVocTalk(card.armyId, 0, use);
}

}  // namespace

void initLoadHeroCache(int heroId) {
    if (!isHero(heroId)) return;
    // Hero 3 and "hit" give "HeroUnit03_hit".
    for (std::string_view effect : heroEffects[heroId - 1]) loadIfThere(formatted("HeroUnit%02d_%s", heroId, effect));
    loadIfThere(formatted("HeroUnit%02d_talk", heroId));
    useHeroVoices(heroId, SoundUse::Preload);
}

void initLoadArmyCache(const _WAR_UNIT_INFO& card) {
    // Army 7 and "_hit" give "WarUnit007_hit"; a suffix that this army lacks is skipped by
    // `loadIfThere`.
    for (const char* suffix : {"", "_effect", "_noscreen", "_hit", "_shoot", "_talk"})
        loadIfThere(formatted("WarUnit%03d%s", card.armyId, suffix));
    useArmyVoice(card, SoundUse::Preload);
}

void releaseHeroVoices(int heroId) { useHeroVoices(heroId, SoundUse::Release); }
void releaseArmyVoice(const _WAR_UNIT_INFO& card) { useArmyVoice(card, SoundUse::Release); }
