#pragma once

/// What a player can keep without any storage. His storages add to it.
namespace VillageChest {
inline constexpr int gold = 3000;
inline constexpr int food = 500;
}  // namespace VillageChest
