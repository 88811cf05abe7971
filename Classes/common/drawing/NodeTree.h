#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <functional>
#include <vector>

class MenuItem;
class Node;

// Functions for a node and everything below it. No node is an empty tree.

// ---- Look and movement
void SetAllStopAction(Node* tree);
void SetAllFadeOut(Node* tree, float seconds, float delay = 0);
enum class FadeFrom { Present, Nothing };
void SetAllFadeIn(Node* tree, float seconds, float delay = 0, FadeFrom from = FadeFrom::Present);
/// From now on all of it fades with its root, and each part keeps its own opacity.
void SetAllPassOpacity(Node* tree);
void SetAllChildrenColor(Color3 color, Node* tree);
void SetAllChildrenFunction(Node* tree, const std::function<void(Node*)>& function);

/// Stops everything that moves, or lets it go on.
void _pauseActions(Node* tree, bool pause);
/// Stops it too, and tells which figures stood still before.
void _pauseGetActions(Node* tree, std::vector<RefPtr<Node>>& frozenBefore);

// ---- Buttons
void _enableButtons(Node* tree, bool enabled);
/// Lets go of those that are being pressed, and switches off the menus of all.
void _cancelButtons(Node* tree);
int _isPressedButtons(Node* tree);
/// Freezes a screen's buttons: disables those that are enabled and adds them to the list.
void _getEnableButtons(Node* tree, std::vector<RefPtr<MenuItem>>& disabled);
/// Gives them back, and empties the list.
void _EnableButtonsArray(std::vector<RefPtr<MenuItem>>& disabled);

// ---- Places
/// From b to a, in radians counter-clockwise from the right.
float GetAngleWithPoint2(Vec2 a, Vec2 b);
Vec2 GetDistanceWithAngle(float radians, float length);
/// Side by side in the middle of the parent.
void sortMidPositionX(const std::vector<Node*>& nodes, const Node* parent);

/// The base scale of a slot, which a team's screen gives each slot as its user object.
class SlotScale : public Ref {
public:
    float scale = 1;
};
/// The two rows of a team of ten change places.
void runActionArmySwap(const std::vector<Node*>& slots, Vec2 start, float step, float rowOffset);
