#pragma once

struct TimeOfDay {
    int hour = 0;
    int minute = 0;
};

/// What the player's own clock shows at an hour of the game's. Tables and events name those of the game's clock, which
/// is the server's and may be in another time zone.
TimeOfDay onPlayersClock(TimeOfDay gameTime);
