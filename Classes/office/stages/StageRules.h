#pragma once

#include <optional>

class CStageInfo;
class Value;
enum class ETutorial : int;

// Which stages and hunts are open to the player. Chapters count from 0, stages and hunts from 1.

namespace Office {

/// The furthest chapter that may be looked at.
int lastOpenChapter(const CStageInfo& progress);
bool isStageCleared(const CStageInfo& progress, int chapter, int stage);
/// Cleared, or the next one.
bool isStageReachable(const CStageInfo& progress, int chapter, int stage);
/// The stages of the very first chapter are played only once.
bool mayOpenStage(const CStageInfo& progress, int chapter, int stage);
/// What the map has to tell when the player has come just so far in the chapter that it shows.
std::optional<ETutorial> guideOfMap(const CStageInfo& progress);

bool isHuntOpen(const CStageInfo& progress, const Value& hunt);
/// Each costs twice as much as the one before.
int huntPointPrice(int boughtToday);
inline constexpr int huntPointsForSale = 5;

}  // namespace Office
