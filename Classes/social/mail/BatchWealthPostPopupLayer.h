#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

namespace MailBox {
struct Wealth;
}

/// What "receive all" has brought, in four rows.
class BatchWealthPostPopupLayer : public AlertPopupLayer {
public:
    static RefPtr<BatchWealthPostPopupLayer> createWithWealth(const MailBox::Wealth& gains);

private:
    bool initWithWealth(const MailBox::Wealth& gains);
    void didTouchOKButton();
};
