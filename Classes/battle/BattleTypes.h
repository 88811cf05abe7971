#pragma once

#include <array>
#include <cstdint>

// The words that all of the battle shares.

/// The player's side starts at the left end of the field and advances to larger x.
enum class Side : uint8_t { Player = 0, Enemy = 1 };
inline constexpr std::array bothSides{Side::Player, Side::Enemy};
constexpr Side otherSide(Side side) { return side == Side::Player ? Side::Enemy : Side::Player; }
/// 1 or -1: where a side's "ahead" lies along x.
constexpr int forwardOf(Side side) { return side == Side::Player ? 1 : -1; }

template <class T>
struct PerSide {
    T player{};
    T enemy{};

    T& operator[](Side side) { return side == Side::Player ? player : enemy; }
    const T& operator[](Side side) const { return side == Side::Player ? player : enemy; }
};

enum class UnitKind : uint8_t { Army = 0, Hero = 1, Gate = 2, Block = 9 };

/// What the frame function does.
enum class BattleStatus : int {
    Ready = 0,
    Waiting = 1,  // for an opponent who is steered from outside
    Play = 2,
    Event = 4,
    ResultPoints = 5,
    ResultFinished = 7,
    SlowMotion = 9,  // also the camera's last pan
    Reporting = 10,
    TutorialHold = 11,
    SectorChange = 30,
    Paused = 99,
};

enum class BattleOutcome : int { Lost = 0, Won = 1, TimeOver = 2 };

/// Of a unit that comes from no card of a deck.
inline constexpr int noDeckIndex = -1;

/// Heights on the field, in points.
namespace Lane {
inline constexpr int lowest = 150;
inline constexpr int middle = 180;
inline constexpr int highest = 210;
}  // namespace Lane

/// Distances from either end of the field, in points.
namespace Field {
inline constexpr int margin = 175;     // who is further out has not come in yet
inline constexpr int gateFront = 350;  // where those stop who attack a gate
}  // namespace Field

/// Those on a lower lane are drawn in front.
constexpr int zOnLane(float y) { return static_cast<int>(720 - y); }
/// Below and above all lanes, on the field as on the HUD.
namespace BattleZ {
enum : int { Ground = 1, Effect = 5002, Front = 5004, Popup = 5005, Topmost = 9999 };
}
