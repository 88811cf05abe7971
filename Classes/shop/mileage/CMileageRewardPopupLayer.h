#pragma once

#include "Classes/common/popups/CPopupLayer.h"
#include "Classes/shop/mileage/Mileage.h"

namespace ShopLayer {

/// What mileage can be spent on. Every step that is reached can be taken, in any order; the reward comes by mail.
class CMileageRewardPopupLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CMileageRewardPopupLayer> create(Mileage kind);
    bool initWithKind(Mileage kind);

    void updateViewState();

private:
    Node* rewardNode(int step) const;
    void onTouchRewardButton(int step);
    void claim(int price);
    void onTouchHomeButton();

    Mileage kind_ = Mileage::Shop;
};

}  // namespace ShopLayer
