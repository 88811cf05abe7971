#pragma once

namespace Office {

/// The flash before a battle against the game state's opponent; a second later the office hands over to it. Nothing is
/// checked, and the server is not asked.
void ActionGoAttack();

}  // namespace Office
