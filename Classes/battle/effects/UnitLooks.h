#pragma once

class CBattleUnit;

// Short changes to a unit's own body.

/// The red flash of a hit.
void ActionWhite(CBattleUnit& unit);
void ActBright(CBattleUnit& unit, float riseSeconds, float fallSeconds);
/// Ends the brightness.
void setNormalEffect(CBattleUnit& unit);
void setBrokenWall(CBattleUnit& gate);
/// Unless the unit is interrupted before.
void onDelaySound(CBattleUnit& unit, float delay, int sound);
