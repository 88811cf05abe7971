/*
 * Frames an army's details over a darkened layer. `createWithArmy` passes the card to
 * `initWithArmy`, which gives up if the dimming fails, and fills the info layer only once it is in
 * the frame.
 */
#include "Classes/shop/effects/DetailPopLayer.h"

#include "Classes/office/PopupFrame.h"
#include "Classes/office/detail/CGachaArmyInfoLayer.h"

RefPtr<DetailPopLayer> DetailPopLayer::createWithArmy(CArmyData* army) {
    return makeWith<DetailPopLayer>(&DetailPopLayer::initWithArmy, army);
}

bool DetailPopLayer::initWithArmy(CArmyData* army) {
    if (!initWithDim(192)) return false;
    setName("DetailPopLayer");
    Node* frame = drawPopupFrame(this, PopupStyle::Ornamented, {769, 690}, {this, &Popup::close});
    auto info = DetailLayer::CGachaArmyInfoLayer::create();
    info->setPosition(2, 0);
    frame->addChild(info, INT_MAX);
    info->resetState(army);
    return true;
}
