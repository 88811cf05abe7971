#pragma once

struct _WAR_UNIT_INFO;

// The figures and voices of those who will fight are loaded beforehand, so that no frame of the battle waits for them.

void initLoadHeroCache(int heroId);
void initLoadArmyCache(const _WAR_UNIT_INFO& card);
void releaseHeroVoices(int heroId);
void releaseArmyVoice(const _WAR_UNIT_INFO& card);
