/*
 * Reads, sets and converts the game's time through calls of notBuiltYet. Times are passed by
 * reference and returned by value, so _GAME_TIME must be fully defined here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "Classes/data/GameTime.h"

// onPlayersClock compares this time with the player's own to find how far apart the two clocks
// are.
_GAME_TIME CGlobalData::GetGameTime() const { return notBuiltYet<_GAME_TIME>(); }
_GAME_TIME CGlobalData::GetIsTime() const { return notBuiltYet<_GAME_TIME>(); }
void CGlobalData::SetStartServerTime(const _GAME_TIME&) { notBuiltYet(); }
void CGlobalData::SetServerTime(std::string_view) { notBuiltYet(); }
// The conversions differ in their result: int here, TimeSpan and int64_t below. A caller that
// stores the wider ones in an int may lose digits.
int CGlobalData::GetCurrentGTime(const _GAME_TIME&) const { return notBuiltYet<int>(); }
TimeSpan CGlobalData::GetDeltaGameTime(const _GAME_TIME&) const { return notBuiltYet<TimeSpan>(); }
int64_t CGlobalData::GetGTimeToI64(const _GAME_TIME&) const { return notBuiltYet<int64_t>(); }
int64_t CGlobalData::GetGameTimeToInt64(const _GAME_TIME&) const { return notBuiltYet<int64_t>(); }
_GAME_TIME CGlobalData::AddGameTimeSec(const _GAME_TIME&, double) const { return notBuiltYet<_GAME_TIME>(); }
_GAME_TIME CGlobalData::AddGameTime(const _GAME_TIME&, double) const { return notBuiltYet<_GAME_TIME>(); }
int64_t CGlobalData::getPvPSeaonTime() const { return notBuiltYet<int64_t>(); }
