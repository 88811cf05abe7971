#pragma once

class kelMorMapLayer;

// What the stage map and the hunt offer to the village and to other views.

namespace Office {

// ---- The stage map (StageMapView.cpp). Without a map these do nothing.

/// The one on the office's content layer, or none.
kelMorMapLayer* stageMap();
inline bool isOnStageMap() { return stageMap(); }
/// A new one in place of all else, still behind its curtain.
void placeStageMap();
enum class MapExit { Back, ToVillage };
/// Back is where the map was opened from: the search for an opponent, or the village.
void closeStageMap(MapExit exit);
void closeStagePop();
/// Draws the chapter of the stage record anew.
void refreshStageMap();
/// The same, and opens the stage after the one that was played.
void nextExploreStage();

// ---- Into the battle (StageLaunch.cpp)

enum class StageKind : int { Destruction = 0, Defence = 1, TimeAttack = 2 };
/// Whether the chosen stage of this kind exists and the hero has the action points for it; if not, the player is told.
/// Ask before the server takes anything for it. The time crevice has only one stage.
bool canStartStage(StageKind kind);
/// Takes the action points and closes the office, after which the battle begins.
void GoStageAttack(StageKind kind);
/// The server has refused a stage that the game took for possible: the two must begin anew.
void showStageRefusal(int result);
/// The hunt's battle button: fights for a hunting point, or offers one for cash.
void enterDefenseWar(StageKind kind);

}  // namespace Office
