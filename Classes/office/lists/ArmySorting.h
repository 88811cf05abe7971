#pragma once

#include "engine/base/Geometry.h"

class Node;

namespace Office {

/// The player's cards, or the guild's while the attack manager lists those, by the office's sort settings.
void doSortArmy();
/// Sorts, and lets the list that is shown slide in anew.
void ButtonArmySort();
/// The boxes that change the sort settings.
Node* drawArmySortNode(Node* parent, Vec2 place, int z);
/// From below the screen to its place.
void slideListIn(Node* table);

}  // namespace Office
