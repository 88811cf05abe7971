#pragma once

// What the stage map and the hunt offer to the village and to other views.

namespace Office {

/// Forced, it closes the whole office wherever the map was opened from.
void closeStageMap(bool force);
void closeStagePop();

/// The hunting view with the guild's raids in place of the hunts, onto the empty layers.
void drawGuildRaidStages();

}  // namespace Office
