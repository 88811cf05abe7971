#include "Classes/shop/effects/DetailPopLayer.h"

#include "Classes/office/OfficeIds.h"
#include "Classes/office/detail/CGachaArmyInfoLayer.h"
#include "engine/draw/Shapes.h"

RefPtr<DetailPopLayer> DetailPopLayer::create() {
    auto layer = make<DetailPopLayer>();
    layer->setName("DetailPopLayer");
    layer->touchListener()->swallows = true;
    layer->setTouchEnabled(true);
    return layer;
}

RefPtr<DetailPopLayer> DetailPopLayer::createWithArmy(CArmyData* army, Callback<void()> closing) {
    auto popup = create();
    auto close = [layer = popup.get(), closing = std::move(closing)] {
        closing();
        layer->closePopup();
    };
    Node* frame = popup->showPopup(Frame::Ornamented, {769, 690}, {popup, close});
    auto info = DetailLayer::CGachaArmyInfoLayer::create();
    info->setPosition(2, 0);
    frame->addChild(info, INT_MAX);
    info->resetState(army);
    return popup;
}

Node* DetailPopLayer::showPopup(Frame frame, Size size, MenuItem::Function close, int closeTag) {
    if (!childByTag(OfficeTag::Popup)) addChild(ColorLayer::create({0, 0, 0, 192}), OfficeZ::Popup, OfficeTag::Popup);
    Node* dim = childByTag(OfficeTag::Popup);
    dim->removeAllChildren();
    return drawPopupFrame(dim, frame, size, std::move(close), closeTag);
}
