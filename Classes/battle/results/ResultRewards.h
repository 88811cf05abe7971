#pragma once

class Node;
class kelMorBattleScene;
enum class BattleMode : int;

/// Fills a panel with what the game state's `stageRewardInfo` holds: one thing after the other pops in.
void actionReward(Node* panel, kelMorBattleScene& battle);
/// What the player has now, along the top: the medals of this kind of battle, his points, gold and cash.
void initMyResource(Node* layer, BattleMode mode);
