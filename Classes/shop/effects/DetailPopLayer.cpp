#include "Classes/shop/effects/DetailPopLayer.h"

#include "Classes/office/detail/CGachaArmyInfoLayer.h"

RefPtr<DetailPopLayer> DetailPopLayer::create() {
    constexpr uint8_t dim = 192;
    auto layer = makeWith<DetailPopLayer>(&DetailPopLayer::initWithDim, dim);
    layer->setName("DetailPopLayer");
    return layer;
}

RefPtr<DetailPopLayer> DetailPopLayer::createWithArmy(CArmyData* army) {
    auto popup = create();
    Node* frame = popup->showPopup(Frame::Ornamented, {769, 690});
    auto info = DetailLayer::CGachaArmyInfoLayer::create();
    info->setPosition(2, 0);
    frame->addChild(info, INT_MAX);
    info->resetState(army);
    return popup;
}

Node* DetailPopLayer::showPopup(Frame frame, Size size) {
    removeAllChildren();
    return drawPopupFrame(this, frame, size, {this, &Popup::close});
}
