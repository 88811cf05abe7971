#pragma once

/// How spent points come back: a hero's action points, and those for attacks on other players.
namespace PointRefill {

inline constexpr int secondsPerPoint = 300;
inline constexpr int secondsPerAttackPoint = 1800;
inline constexpr int maxAttackPoints = 10;

}  // namespace PointRefill
