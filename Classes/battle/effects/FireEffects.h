#pragma once

class Node;
class Skeleton;
struct CFireDat;

// What is seen of zones and traps. All of it ends by itself.

void drawTornado(Node* field, const CFireDat& fire);
void drawHealAura(Node* field, const CFireDat& fire);
/// None when the pack lacks it.
Skeleton* drawSnare(Node* field, const CFireDat& fire);
void springSnare(Skeleton* trap);
/// One arrow of the rain.
void drawFallingArrow(Node* field, const CFireDat& fire);
