/*
 * Reports a fault for each of these operations on node trees, angles and rows of nodes, and leaves
 * nodes, actions and buttons as they were. A vector passed to be filled keeps what the caller had
 * in it.
 */
#include "Classes/common/NodeTree.h"

#include "Classes/common/Later.h"

void SetAllStopAction(Node*) { notBuiltYet(); }
void SetAllFadeOut(Node*, float, float) { notBuiltYet(); }
void SetAllFadeIn(Node*, float, float, FadeFrom) { notBuiltYet(); }
void SetAllChildrenColor(Color3, Node*) { notBuiltYet(); }
void SetAllChildrenFunction(Node*, const std::function<void(Node*)>&) { notBuiltYet(); }
void _pauseActions(Node*, bool) { notBuiltYet(); }
void _pauseGetActions(Node*, std::vector<RefPtr<Node>>&) { notBuiltYet(); }
void _enableButtons(Node*, bool) { notBuiltYet(); }
void _cancelButtons(Node*) { notBuiltYet(); }
// Answers 0 for every tree, whatever its buttons are doing.
int _isPressedButtons(Node*) { return notBuiltYet<int>(); }
void _getEnableButtons(Node*, std::vector<RefPtr<MenuItem>>&) { notBuiltYet(); }
void _EnableButtonsArray(std::vector<RefPtr<MenuItem>>&) { notBuiltYet(); }
float GetAngleWithPoint2(Vec2, Vec2) { return notBuiltYet<float>(); }
Vec2 GetDistanceWithAngle(float, float) { return notBuiltYet<Vec2>(); }
void sortMidPositionX(const std::vector<Node*>&, const Node*) { notBuiltYet(); }
void runActionArmySwap(const std::vector<Node*>&, Vec2, float, float) { notBuiltYet(); }
