#pragma once

#include <string_view>

class Node;

// The pictures of staged moments. Nothing here changes the fight, and each removes itself.

enum class Letterbox { Black, Red };
/// A layer between the field and the HUD that darkens top and bottom of the screen for so long. What is put on it goes
/// with it.
Node* drawLetterbox(Node* scene, float seconds, Letterbox look);

/// The enemy's gate announces a skill.
void drawGateCutIn(Node* layer, std::string_view figure);
/// A band with lines that rush through it.
void drawStripCutIn(Node* layer, float rushSeconds, float staySeconds);
/// The hero leans in from the left.
void drawHeroPortrait(Node* hudLayer, int heroId);
/// His face on a band across the screen.
void drawHeroBand(Node* hudLayer, int heroId);

/// Where arrows are about to fall.
void drawDangerZone(Node* field, float x);
/// The light in which somebody comes down.
void drawEntryLight(Node* field, float x);
/// A totem on glowing ground.
void doActionAreaZone(Node* field, int x, float seconds);
