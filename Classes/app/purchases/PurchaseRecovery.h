#pragma once

#include "engine/base/Callback.h"

// A purchase in the publisher's store is paid there first and delivered by the game server afterwards, and the game may
// end between the two. `CGlobalData::checkRemain` looks for such purchases at every login.

/// Whether one may be undelivered. The store notes its start; no other one may begin meanwhile.
bool hasOpenPurchase();
void forgetOpenPurchase();

/// Tells the player that his payments are looked into, and does so after his OK.
void tryHandleIncompletedPurchase(Callback<void(bool delivered)> done = {});
