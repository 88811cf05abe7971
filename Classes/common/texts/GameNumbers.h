#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

// The game's arithmetic. Its roundings decide over prices and rewards, so use these and no formula of your own.

// ---- Percentages
/// How much of the base a value is: 0 to 100.
int _percent(int base, int value);
int _percenti64(int64_t base, int64_t value);
float _percentf(int64_t base, int64_t value);
/// So many percent of a value, cut to a whole number.
int _section(int value, int percent);
/// Single precision: of nine digits and more, the last ones are lost.
int64_t _sectioni64(int64_t value, int percent);
/// Keeps its fraction, and gains 1 when that is above a half.
float _sectionf(int64_t value, int64_t percent);

// ---- Numbers
/// The nearest one that fits.
int saturated(int64_t number);
/// "1,234,567", after the prefix.
std::string CommaNumber(int64_t number, std::string_view prefix = "");

// ---- Prices in cash
/// Of a missing amount of gold or food.
int doCalcResToSsen(int amount);
/// Of remaining seconds.
int doTimeToSsen(int seconds);
/// Of finishing a timer now. The last three seconds are free.
int calTimeToSSEN(int length, int passed);

// ---- Chance and directions
/// From 1 to the difference of the two; 0, and no draw, when there is none. A chance in percent is rolled with
/// `chance > getRand(100, 0)`.
int getRand(int upper, int lower);
/// A point on a circle above the given one, where a hit shows.
Vec2 getRandPoint(Vec2 centre, int size);
/// In degrees from 0 to 360: 0 is up, 90 right.
float getAngle(Vec2 from, Vec2 to);

// ---- Ranks
/// The trophy for a place in the ranking, given as a fraction of all players: 5 is the best, 0 none.
int getRankTropy(double fraction);

struct BattlePoints {
    int won = 0;   // after a victory
    int lost = 0;  // after a defeat
};
/// What a battle against another player is worth.
BattlePoints getBattlePoint(int64_t own, int64_t opponent);

int getWallSlotCount(int level);

/// The resource item that crests of a civilisation and a rank, 0 to 5, are. The higher ranks are the same for all.
int getCrestRankToType(int civil, int rank);
