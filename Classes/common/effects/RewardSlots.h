#pragma once

class Node;

// The things won, side by side on their slots: they pop in one after the other, and bounce together once all are there.

void actionRweardItems(Node* slot, float delay, float scale);
void doBounce(Node* slot);
/// What glows behind the slot of a rare card; the place among the rare ones tells the auras apart.
void setAura(Node* slot, int grade, int place);
