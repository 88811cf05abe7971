#pragma once

/// Gives a player who has nothing yet the team and the opponent of the prologue's battle, and makes it ready for the
/// battle scene.
void prepareShowBattle();
