#pragma once

/// Has the device tell the player when his heroes' action points are full again, or no longer.
void handleActingNotificationEvent(bool enabled);
