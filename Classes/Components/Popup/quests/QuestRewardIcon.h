#pragma once

#include "engine/base/Geometry.h"

class CRewardIconNode;
class Node;
class Value;

// The picture of what a step of a quest gives.

CRewardIconNode* drawQuestReward(Node* parent, const Value& step, Vec2 position, float scale = 1);
void redrawQuestReward(CRewardIconNode* icon, const Value& step);

/// The mark on what has been claimed, in "RewardLayer_Texture_01.plist".
inline constexpr const char* doneStamp = "Images/RewardLayer/00_b_reward_done_big.png";
