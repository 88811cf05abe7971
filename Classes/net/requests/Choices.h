#pragma once

#include <cstdint>
#include <vector>

// What a request lets the player choose between, with the numbers that the server knows.

/// Of cards, items, mails or players.
using Keys = std::vector<int64_t>;

enum class ECostType : int { Gold = 0, Cash = 1, GuildScore = 2 };

// ---- Village

/// How the work on a building has ended.
enum class Completion : int { TimeUp = 0, Cancelled = 1, Paid = 2 };

// ---- Cards and items

/// The three lists of the player's equipment.
enum class EItemType : int { Weapon = 1, Armour = 2, Accessory = 3 };
enum class Disassembly : int { Equipment = 0, Armies = 1 };
enum class Wearing : int { PutOn = 0, TakeOff = 1 };
/// Which of its two cards the player takes from a grade-up that he could repeat.
enum class KeptResult : int { First = 0, Retry = 1 };
/// Of the two ways to take an essence apart.
enum class EssenceRecipe : int { First = 1, Second = 0 };

/// A card or an item, and the gold that it brings.
struct Sale {
    int64_t key = 0;
    int gold = 0;
};

// ---- Battles

enum class MatchSearch : int { First = 0, Again = 1 };
/// The wait between two searches for an opponent.
enum class Cooldown : int { Over = 0, Skipped = 1 };
/// What an attack on another player costs.
enum class AttackFee : int { Point = 0, Cash = 1 };
enum class BattleEnd : int { Lost = 0, Won = 1, GaveUp = 2 };
enum class StagePlay : int { Battle = 0, Sweep = 1 };
enum class StageType : int { Normal = 0, Defence = 2 };

struct StageAddress {
    int chapter = 0;
    StageType type = StageType::Normal;
    int stage = 0;
};

// ---- Friends

enum class FRIEND_LIST_TYPE : int { Requests = 1, Friends = 2 };
enum class FRIEND_SHIP_POINT_TYPE : int { Give = 0, Take = 1 };

// ---- Shops and rewards

enum class EArmyLotteryType : int { Single = 1, Bundle = 3 };
enum class EItemLotteryType : int { Single = 1, Bundle = 3 };
enum class EDailyFreeLotteryType : int { Army = 0, Item = 1, PremiumArmy = 2, PremiumItem = 3 };
enum class SecretShopRefresh : int { Free = 0, Paid = 2 };
enum class ELevelupPackageType : int { First = 0, Second = 1 };

// ---- Guild

enum class GuildJoinType : int { Free = 0, ByRequest = 1 };
enum class ApplicantAnswer : int { Refuse = 0, Accept = 1 };

/// Rows of the emblem table.
struct EmblemParts {
    int background = 0;
    int frame = 0;
    int mark = 0;
};
