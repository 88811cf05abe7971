#pragma once

#include <string>
#include <string_view>

class Node;
class Sprite;
class SpriteFrame;
class Value;

// What all looks of a building are drawn with.

/// The z of what lies over a building and its moving parts.
inline constexpr int aboveBuilding = 5002;

/// "obj_1003_01.png" with "_2.png" gives "obj_1003_01_2.png".
std::string withEnding(std::string_view picture, std::string_view ending);
/// A building's picture has a sheet of its own name, which is loaded now. None when it is missing.
SpriteFrame* loadFrame(std::string_view picture);
/// Shows a table's list of loaded pictures in a loop, from its beginning.
void playFrames(Sprite* sprite, const Value& pictures);

/// The heartbeat of an icon in a balloon.
void pulse(Node* icon);

// ---- When the player takes something from a building

/// Icons of gold or food fly out of it, or stars for 0, and it swells.
void doActionMoveProduct(Sprite* building, int resource);
/// The digits of the amount hop above it, one after the other.
void doActionProductNum(Node* building, int amount);
void doActionXp(Node* building, int amount);
