#pragma once

class CObjectManager;
class Node;

/// What a building gains with its next level, on the lower 250 points of the upgrade pop-up's banner.
void drawUpgradeRows(Node* banner, const CObjectManager& building);
