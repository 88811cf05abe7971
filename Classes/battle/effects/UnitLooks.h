#pragma once

#include "Classes/battle/BattleTypes.h"
#include "engine/draw/Renderer.h"

#include <string_view>

class CBattleUnit;
class Skeleton;

// Short changes to a unit's own body, and the marks of what has been done to it.

/// Figures are drawn looking left. Nothing happens without one.
void faceRight(Node* figure, bool right);
/// Turns a unit towards the other side's end of the field.
void faceAhead(CBattleUnit& unit);

// ---- Flashes

/// The red one of a hit.
void ActionWhite(CBattleUnit& unit);
/// The green one of poison.
void ActPoisoned(CBattleUnit& unit);
void ActBright(CBattleUnit& unit, float riseSeconds, float fallSeconds);
/// Ends the brightness.
void setNormalEffect(CBattleUnit& unit);
/// Swells in three beats, and stays larger: less so for a hero's spell.
void pulse(Node* body, UnitKind caster);
void setBrokenWall(CBattleUnit& gate);

// ---- Effects, which remove themselves

/// Once, where the unit stands now. None when the figure is missing.
Skeleton* drawOnField(const CBattleUnit& unit, std::string_view figure, std::string_view animation,
                      Blend blend = Blend::normal());
/// Once, and it goes along with the unit.
void drawOnUnit(CBattleUnit& unit, std::string_view figure, std::string_view animation, float y);
/// The same again and again, for as long as a condition lasts.
void drawMark(CBattleUnit& unit, std::string_view figure, std::string_view animation, float y, float seconds);
void drawHealing(CBattleUnit& unit);
void drawRage(CBattleUnit& unit, UnitKind caster);
void drawTrap(CBattleUnit& unit, float seconds);
void drawTeleport(CBattleUnit& unit);

/// Unless the unit is interrupted before.
void onDelaySound(CBattleUnit& unit, float delay, int sound);
