/*
 * Shows the stage map in the office and offers other code the functions to place, refresh and
 * close it. The map is not kept in a variable: stageMap() finds it by name on the office's
 * background layer each time, and the functions that use it do nothing to it when there is none.
 * The view places a map if needed, redraws it, and may go straight on to the next stage or the
 * hunt.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/kelMorMapLayer.h"

namespace Office {

namespace {

constexpr std::string_view mapName = "map";

/// The map alone, or on the way to the next stage or to the hunt.
class StageMapView : public OfficeScreen {
    void drawView() override {
        OfficeView view = office().viewId;
        if (!stageMap()) placeStageMap();
        backKey().pushUnlessOnTop(BackCode::StageMap);
        game().ga_send_view(view == OfficeView::DefenceBattle ? "DEFENSE_BATTLE" : "STAGE_MAP");

        // While a tutorial runs, NextStage and DefenceBattle show the plain map, so no popup or
        // hunt opens over the guide.
        bool goesOn = !game().tutorialInfo->isRunning;
        if (goesOn && view == OfficeView::NextStage) return nextExploreStage();
        refreshStageMap();
        // Put off until this drawing is over, since the hunt replaces the view being drawn.
        if (goesOn && view == OfficeView::DefenceBattle) Director::runLater(stageMap(), &kelMorMapLayer::openHunting);
    }

    // The map gets its touches and buttons back, and the popup opens again for the stage that the
    // record still names.
    void didCloseTeamScreen() override {
        kelMorMapLayer* map = stageMap();
        if (!map) return;
        map->setMapTouch(true);
        map->showButtons();
        map->openStageInfoPopup(game().stageInfo->chapter, game().stageInfo->stageNumber);
    }
};

}  // namespace

RefPtr<OfficeScreen> makeStageMapView() { return make<StageMapView>(); }

kelMorMapLayer* stageMap() { return office().getBGLayer()->child<kelMorMapLayer>(mapName); }

void placeStageMap() {
    office().clearLayers();
    auto map = kelMorMapLayer::create();
    // Noted on the map itself, because the office's view may be another by the time closeStageMap
    // has to know where Back leads.
    map->openedFromAttackReady = office().viewId == OfficeView::StageMapFromAttack;
    office().getBGLayer()->addChild(map, OfficeZ::Content, std::string(mapName));
}

void closeStageMap(MapExit exit) {
    // Comes before the map is removed, as the popup is reached through it.
    closeStagePop();
    backKey().deleteSubSeq(BackCode::StageMap);
    kelMorMapLayer* map = stageMap();
    if (!map) return;
    map->removeFromParent();
    if (exit == MapExit::ToVillage || !map->openedFromAttackReady) return office().closeAction();
    // Back to the search for an opponent, by the same way as a press of its button.
    office().press(OfficeButton::SearchAgain);
    backKey().pushUnlessOnTop(BackCode::WarOffice);
}

void closeStagePop() {
    if (stageMap()) stageMap()->closePop();
}

void refreshStageMap() {
    if (stageMap()) stageMap()->drawMap();
}

void nextExploreStage() {
    refreshStageMap();
    if (stageMap()) stageMap()->showNextStagePop();
}

}  // namespace Office
