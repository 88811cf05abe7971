#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

/// The shop whose goods cost medals. The village keeps it from one opening to the next.
class CMedalShopLayer : public ClippingLayer {
public:
    static RefPtr<CMedalShopLayer> create() { return make<CMedalShopLayer>(); }

    void InitShop(bool keepTab);
    void ButtonCallback(Node* button);
    WeakPtr<Node> closeButton;
    void BuyPopupNO();
};
