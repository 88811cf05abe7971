#pragma once

#include "engine/base/Callback.h"

class CArmyData;
namespace DetailLayer {
class CArmyDetailLayer;
class CEquipLayer;
}  // namespace DetailLayer

namespace Office {

enum class DetailMode { Actions, Collection };
/// The army detail screen, in the office's pop-up. No card opens nothing.
void openViewArmyInfo(CArmyData* army, DetailMode mode = DetailMode::Actions);
/// That screen and its equipment tab, while it is open.
DetailLayer::CArmyDetailLayer* armyDetail();
DetailLayer::CEquipLayer* detailEquipLayer();

/// The same over any other screen, only to be looked at. `closed` runs when the player has left it, by its button or
/// the back key, or at `endLookAtArmy`. False when it wasn't opened.
bool lookAtArmy(CArmyData* army, DetailMode mode, Callback<void()> closed);
void endLookAtArmy();

}  // namespace Office
