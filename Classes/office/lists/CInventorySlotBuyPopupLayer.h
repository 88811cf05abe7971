#pragma once

#include "Classes/common/popups/CPopupLayer.h"

/// Asks whether the player buys more room for cards or items. Whoever opens it sends the purchase.
class CInventorySlotBuyPopupLayer : public Utility::CPopupLayer {
public:
    using Purchase = Callback<void(int price)>;

    /// Opens it on the war office with the next purchase of the price list; after the last one a notice says so.
    static void offer(int currentSlots, int purchasesMade, Purchase buy);

    static RefPtr<CInventorySlotBuyPopupLayer> create(int currentSlots, int newSlots, int price);
    void setOKCallback(Purchase buy) { okCallback_ = std::move(buy); }

    void onTouchOKButton();

protected:
    bool initWithOffer(int currentSlots, int newSlots, int price);

private:
    void showOffer(int currentSlots, int newSlots);

    int price_ = 0;
    Purchase okCallback_;
};
