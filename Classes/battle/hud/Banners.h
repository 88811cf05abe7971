#pragma once

class Node;
class kelMorBattleScene;

// Announcements over the field. Each removes itself.

void doActionWave(Node* hudLayer, int wave, int waveCount);
void doActionBoss(Node* hudLayer);
void doActionWarning(Node* hudLayer);
/// The edges of the screen flash red.
void doActionDanger(Node* hudLayer);
/// The player's gate is hit; shown only while the camera looks elsewhere.
void doActionHitWall(kelMorBattleScene& scene);
