#pragma once

// What the stage map and the hunt offer to the village and to other views.

namespace Office {

/// Forced, it closes the whole office wherever the map was opened from.
void closeStageMap(bool force);
void closeStagePop();

enum class StageKind : int { Destruction = 0, Defence = 1, TimeAttack = 2 };
/// Whether the chosen stage of this kind exists and the hero has the action points for it; if not, the player is told.
/// Ask before the server takes anything for it. The time crevice has only one stage.
bool canStartStage(StageKind kind);

/// The hunting view with the guild's raids in place of the hunts, onto the empty layers.
void drawGuildRaidStages();

}  // namespace Office
