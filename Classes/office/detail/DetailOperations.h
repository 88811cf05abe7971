#pragma once

#include "engine/base/Callback.h"

class CArmyData;
namespace DetailLayer {
class CEquipLayer;
}

namespace Office {

enum class DetailMode { Actions, Collection };
/// The army detail screen, in the office's pop-up. No card opens nothing.
void openViewArmyInfo(CArmyData* army, DetailMode mode = DetailMode::Actions);
/// The same over another screen while the office is closed, only to be looked at. `closed` runs when the player has
/// left it, or at `endLookAtArmy`. False when it wasn't opened.
bool lookAtArmy(CArmyData* army, DetailMode mode, Callback<void()> closed);
void endLookAtArmy();
/// Of the army detail screen, while that is open.
DetailLayer::CEquipLayer* detailEquipLayer();

}  // namespace Office
