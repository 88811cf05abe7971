/*
 * Runs the life of a village pop-up: open registers its back code and then has the subclass build
 * itself, and close calls closing, dismiss and closed in that order. The host's children are gone
 * after dismiss, so work that needs the pop-up in place belongs in closing.
 */
#include "Classes/Components/Popup/host/VillagePopup.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"

/// It takes every touch: what comes to the village meanwhile can't be pressed through it.
VillagePopup::VillagePopup(const Habits& habits) : habits_(habits) { setTouchEnabled(true); }

void VillagePopup::open() {
    if (!habits_.view.empty()) game().ga_send_view(habits_.view);
    if (habits_.code != BackCode::None) backKey().pushUnlessOnTop(habits_.code);
    build();
}

void VillagePopup::close() {
    // After the first close there is no parent any more, so a second one makes no sound and pushes
    // no status.
    if (!parent()) return;
    if (!habits_.view.empty()) game().ga_send_view("FARM");
    if (habits_.closeEffect != silence) game().PlayEffect(habits_.closeEffect);
    closing();
    dismiss();
    closed();
}

void VillagePopup::closed() { game().PushStatus(VillageStatus::BackToVillage); }

void VillagePopup::dismiss() {
    if (!parent()) return;
    backKey().deleteSubSeq(habits_.code);
    parent()->removeAllChildren();
}

void VillagePopup::cleanup() {
    Layer::cleanup();
    sheets_.unload();
}

Node* VillagePopup::drawFrame(int width, int height, std::string_view title, int offsetY) {
    Node* layer = getMakePopup(this, width, height, title, 0, 0, offsetY, {this, &VillagePopup::close}, usualDim);
    return layer->childByTag(PopupPart::Panel);
}
