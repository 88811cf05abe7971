/*
 * Announces unlocked objects one pop-up at a time. initActiveBuilding() takes the front id off
 * newlyActiveIds and opens a pop-up that shows the object's picture and text, with one button to
 * confirm and one to go to the object. Both buttons close the pop-up, and closed() then asks for
 * the next announcement while ids remain, so the list is what links one pop-up to the next.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/news/Announcement.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/PanelParts.h"
#include "engine/skeleton/Skeleton.h"

using namespace PopupParts;

namespace {

/// One thing that a new level has unlocked, and the way to it.
class ActiveBuildingPopup : public Announcement {
public:
    explicit ActiveBuildingPopup(int objectId)
        : Announcement({.code = BackCode::NewBuildings, .closeEffect = Effect::Button}), objectId_(objectId) {}

private:
    void drawNews() override;
    void drawWords(const Value& row);
    MenuItem* drawButton(std::string_view name, int x, std::string_view caption, MenuItem::Function function);
    void goActiveBuilding();
    void closed() override;

    const int objectId_;
};

// Counts along while it searches, because selectedObject holds a position in the list and not an
// object id. With buildings of ids 7, 9 and 12, an objectId of 9 stores 1. The first match wins,
// and without a match no status is pushed.
void openDetail(int objectId) {
    for (int position = 0; const CObjectManager* building : game().buildings) {
        if (building->objectId() == objectId) {
            game().selectedObject = position;
            return game().PushStatus(VillageStatus::BuildingDetail, CGlobalData::InQueue::First);
        }
        ++position;
    }
}

void ActiveBuildingPopup::drawNews() {
    if (Skeleton* light = drawSkeletonFile(this, "main_unlock_popup", MidX, 345, 0, 0)) {
        light->play(0, "bg", true);
        light->setScale(0.8f);
    }
    const Value& row = tables().GameDataByName(objectId_);
    drawObjectPicture(this, objectId_, row, 1, {.y = 365, .anchor = Anchor::bottom});
    drawWords(row);

    drawButton("ConfirmButton", MidX + 90, "ui_confirmation_text.png", {this, &ActiveBuildingPopup::close});
    MenuItem* go =
        drawButton("GoButton", MidX - 90, "ui_go_straight_text.png", {this, &ActiveBuildingPopup::goActiveBuilding});
    // During the tutorial the button is drawn but disabled, so the player can't leave for another
    // screen from here.
    if (game().tutorialInfo->isRunning) disable(go, {168, 168, 168});
}

void ActiveBuildingPopup::drawWords(const Value& row) {
    std::string name = localizable(row["name"].text()), about = localizable(row["Contents"].text());
    // Equal texts would put the name on the screen twice, so the other column fills the band.
    if (about == name) about = localizable(row["UnlockContents"].text());
    drawBar(279);
    _putStrShadow(this, MidX, 342, formatted(localizable("kelMorPopViewLayer_089"), name),
                  Style::outlined.sized(40).colored({255, 255, 22}));
    _putStrRect(this, MidX, 279, about, {.size = 22, .color = {209, 158, 98}}, {.width = 520});
}

MenuItem* ActiveBuildingPopup::drawButton(std::string_view name, int x, std::string_view caption,
                                          MenuItem::Function function) {
    MenuItem* button =
        SetButton(this, "ui_btn_common_pop_bg04.png", std::move(function), {.name = name, .x = x, .y = 185});
    button->setScale(0.8f);
    // Undoes the button's own scale: 0.8 * 1.25 = 1, so the caption appears at its natural size.
    drawSprite(button, caption, {.scale = 1.25f});
    return button;
}

void ActiveBuildingPopup::goActiveBuilding() {
    close();
    const BuildingType& type = buildingType(objectId_);
    // These two kinds are shown through the building that stands in the village; the others go to
    // the screen of their type.
    if (type.kind == BuildingKind::Producer || type.kind == BuildingKind::Storage) return openDetail(objectId_);
    // The zero status stands for a type without a screen, which leads to the first shop tab.
    bool hasScreen = type.screen != VillageStatus{};
    game().PushStatus(hasScreen ? type.screen : VillageStatus::ShopTab1, CGlobalData::InQueue::First);
}

/// The village was never put to rest. The next one comes when it is free.
void ActiveBuildingPopup::closed() {
    if (!game().popViewLayer->newlyActiveIds.empty()) game().PushStatus(VillageStatus::NewBuildings);
}

}  // namespace

void CPopViewLayer::initActiveBuilding() {
    if (isShown() || newlyActiveIds.empty()) return;
    // The id leaves the list before the pop-up opens, so closed() sees just those still to come.
    int objectId = newlyActiveIds.front();
    newlyActiveIds.erase(newlyActiveIds.begin());
    open<ActiveBuildingPopup>(objectId);
}
void CPopViewLayer::closeActiveBuilding() { close<ActiveBuildingPopup>(); }
