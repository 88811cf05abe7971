#pragma once

#include "engine/base/Geometry.h"

class MenuItem;
class Node;

// What all buttons over a battle have in common.

/// One that is being pressed stays as it is until the finger lifts. No button is fine too.
void enableUnlessHeld(MenuItem* button, bool enabled);
/// Takes a button off the screen, to a place within its menu.
void slideAway(Node* button, Vec2 place);
/// Turns for ever.
void spin(Node* light, float secondsARound);
