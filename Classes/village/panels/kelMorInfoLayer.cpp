/*
 * Opens the panel for the selected building and takes it down again. initInfoBG() resets the
 * reused layer, remembers the selection and draws the kind asked for. The closing methods first
 * shut off input and timers through beginClosing(), then run a movement that ends in ReleaseBG(),
 * which empties the layer and gives the village back. The checks at the end serve upgrades and
 * rituals alike: when something is lacking, they pass on a way to close and a way to retry.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/scene/Actions.h"

namespace {

// ReleaseBuildInfo() unloads only this sheet; the other two that initInfoBG() loads stay in the
// cache.
constexpr const char* ownSheet = "QZ_UI_BuildInfo.plist";

}  // namespace

RefPtr<kelMorInfoLayer> kelMorInfoLayer::create() { return makeWith<kelMorInfoLayer>(&kelMorInfoLayer::init); }

// Looks the building up by its index on each call, so the layer keeps no pointer to it. The result
// can be null and has to be checked.
CObjectManager* kelMorInfoLayer::building() const { return game().GetSelectedObject(shownBuilding_); }

void kelMorInfoLayer::initInfoBG(InfoKind kind) {
    for (const char* sheet : {"QZ_UI_Common.plist", ownSheet, "Temp_Texture_01.plist"}) addPlistCache(sheet);
    openingKind = kind;
    closing_ = false;
    // An earlier closing may have left the layer enlarged to 1.2 or moved down by 200, perhaps
    // still moving. Actions are stopped first, so that none of them undoes the reset.
    stopAllActions();
    setScale(1);
    setPosition(0, 0);
    removeAllChildren();

    // Must be set before building() is called, which reads it.
    shownBuilding_ = game().selectedObject;
    CObjectManager* shown = building();
    if (!shown) return;
    // Bars return here and so skip the growing movement, which is for pop-ups only.
    if (kind == InfoKind::Bar || kind == InfoKind::WorkBar) return drawBar(*shown);
    if (kind == InfoKind::Ritual) initMYS(*shown);
    if (kind == InfoKind::Detail) drawDetailInfo(*shown);
    if (kind == InfoKind::Upgrade) initUpGradeInfo();
    if (closing_) return;  // there was only a notice
    setScale(0);
    run(act::ease(Ease::BackOut, act::scaleTo(0.3f, 1)));
}

// ---- Closing

void kelMorInfoLayer::closeButton() {
    game().PlayEffect(Effect::Close);
    backKey().deleteSubSeq(BackCode::BuildingUpgrade);
    closeAction();
}

// Call this before starting a closing movement: it stops the layer's actions and would stop that
// one too. With buttons, touches and timers off, nothing drawn here can act on the player's behalf
// while the panel leaves.
void kelMorInfoLayer::beginClosing() {
    closing_ = true;
    _enableButtons(this, false);
    stopAllActions();
    forEach([](Node& part) {
        part.unscheduleAll();
        if (auto* layer = dynamic_cast<Layer*>(&part)) layer->setTouchEnabled(false);
    });
}

void kelMorInfoLayer::closeAction() {
    backKey().deleteSubSeq(BackCode::BuildingWork);
    // From here on no building counts as shown, although the panel can be seen for another 0.3
    // seconds.
    shownBuilding_ = -1;
    beginClosing();
    SetAllStopAction(this);
    run(act::sequence(
        {act::ease(Ease::BackOut, act::scaleTo(0.3f, 1.2f)), act::call(this, &kelMorInfoLayer::ReleaseBG)}));
    // The fade takes 0.2 seconds and the growth 0.3, so all is invisible before ReleaseBG()
    // removes it.
    SetAllFadeOut(this, 0.2f);
}

// The contents of the layer's children go at once. The children themselves fade while the layer
// slides down, both in 0.2 seconds.
void kelMorInfoLayer::closeActionInfo() {
    closeActionBuildInfo();
    for (Node* part : children()) {
        part->removeAllChildren();
        part->run(act::fadeOut(0.2f));
    }
}

void kelMorInfoLayer::closeActionBuildInfo() {
    beginClosing();
    run(act::sequence({act::moveTo(0.2f, {0, -200}), act::call(this, &kelMorInfoLayer::ReleaseBG)}));
}

void kelMorInfoLayer::ReleaseBG() {
    ReleaseBuildInfo();
    // The way back forgets all that is open, but these two may have come while the bar was leaving.
    BackCode top = backKey().checkSubSeq();
    game().PushStatus(VillageStatus::BackToVillage);
    if (top == BackCode::LevelUp || top == BackCode::WarOffice) backKey().pushSubSeq(top);
}

void kelMorInfoLayer::ReleaseBuildInfo() {
    shownBuilding_ = -1;
    // Also cancels a closing movement under way. Its pending ReleaseBG() would otherwise give the
    // village back under whatever has taken over.
    stopAllActions();
    backKey().deleteSubSeq(BackCode::BuildingWork);
    removeAllChildren();
    removePlistCache(ownSheet);
}

// ---- What upgrades and rituals need

bool kelMorInfoLayer::hasEnough(Lack lack, int64_t price, Callback<void()> retry) {
    return game().canPay(lack, price, {this, &kelMorInfoLayer::closeActionBuildInfo}, std::move(retry));
}

bool kelMorInfoLayer::findWorker(const CObjectManager& building, Callback<void()> retry) {
    // The shared selection is overwritten even when nobody is free. Index 0 is a valid villager;
    // only a negative value means none.
    game().selectedUnit = game().GetFindWorker(building.position());
    if (game().selectedUnit >= 0) return true;
    game().drawNeedBuyPopup(std::move(retry), {this, &kelMorInfoLayer::closeActionBuildInfo}, Lack::Villager, 0);
    return false;
}
