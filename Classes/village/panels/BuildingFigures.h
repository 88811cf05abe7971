#pragma once

#include <string>
#include <string_view>

class CObjectManager;
class Value;

// What the bar and the pop-ups tell about a building.

/// In the player's language, with the level if that is 1 or more.
std::string titleOf(const CObjectManager& building, int level = 0);

/// The name of the picture that a row of the object table has at a level is made with this number.
int lookOf(const Value& row, int level);

/// A level's entry in one of the building's lists, or the nearest one.
int figureOf(const CObjectManager& building, std::string_view list, int level);
/// The same as the player's age raises it: what is produced and stored.
int agedFigureOf(const CObjectManager& building, std::string_view list, int level);
/// What the player can keep with a storage of this level.
int storageCapacity(const CObjectManager& storage, int level);

bool isAtHighestLevel(const CObjectManager& building);
