/*
 * Declares the popup that offers a hunting point at the price given to create; whoever opens it
 * sets the callbacks before the player can answer, and both buttons call theirs before closing.
 */
#pragma once

#include "Classes/common/popups/CPopupLayer.h"

namespace WarLayer {

/// Offers one more hunting point for cash.
class CDefenseWarAlertLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CDefenseWarAlertLayer> create(int price);
    void setOKCallback(Callback<void()> answer) { okCallback_ = std::move(answer); }
    void setCancelCallback(Callback<void()> answer) { cancelCallback_ = std::move(answer); }

    void didTouchOKButton();
    void didTouchCancelButton() override;

private:
    bool initWithPrice(int price);
    void showPrice(int price);
    void fitToLanguage(Node* frame);

    Callback<void()> okCallback_;
    Callback<void()> cancelCallback_;
};

}  // namespace WarLayer
