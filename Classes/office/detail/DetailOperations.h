#pragma once

class CArmyData;
namespace DetailLayer {
class CEquipLayer;
}

namespace Office {

enum class DetailMode { Actions, Collection };
/// The army detail screen, in the office's pop-up. No card opens nothing.
void openViewArmyInfo(CArmyData* army, DetailMode mode = DetailMode::Actions);
/// Of the army detail screen, while that is open.
DetailLayer::CEquipLayer* detailEquipLayer();

}  // namespace Office
