/*
 * Opens, finds and closes the army detail screen on behalf of other screens. `openViewArmyInfo`
 * makes the card the office's selected one and shows the screen there, while `lookAtArmy` puts it
 * straight on the game scene and leaves the selection alone. Both build it the same way.
 */
#include "Classes/office/detail/DetailOperations.h"

#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/detail/CArmyDetailLayer.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"

using DetailLayer::CArmyDetailLayer;

namespace Office {

static RefPtr<CArmyDetailLayer> makeDetail(CArmyData* army, DetailMode mode) {
    auto detail = CArmyDetailLayer::create(army);
    if (mode == DetailMode::Collection) detail->setCollectionUI();
    return detail;
}

void openViewArmyInfo(CArmyData* army, DetailMode mode) {
    if (!army) return;
    office().armies().selectedArmy = army;
    makeDetail(army, mode)->showLayer();
}

// Looked up at each call rather than remembered, so it is null as soon as the screen is gone.
CArmyDetailLayer* armyDetail() { return dynamic_cast<CArmyDetailLayer*>(findArmyDetailLayer()); }
DetailLayer::CEquipLayer* detailEquipLayer() { return armyDetail() ? armyDetail()->getEquipLayer() : nullptr; }

bool lookAtArmy(CArmyData* army, DetailMode mode, Callback<void()> closed) {
    constexpr int aboveAllScreens = kelMorGameScene::tutorialBlockerTag - 1;  // but below the mark on its close button
    // On false `closed` won't run, so the caller has to go on by itself.
    if (!army || !game().gameScene) return false;
    makeDetail(army, mode)->show(game().gameScene, aboveAllScreens, std::move(closed));
    return true;
}

void endLookAtArmy() {
    // Found by the name it has over other screens; if none is open, nothing happens.
    if (auto* detail = game().gameScene->child<CArmyDetailLayer>(CArmyDetailLayer::nameOverScreens))
        detail->closeLayer();
}

}  // namespace Office
