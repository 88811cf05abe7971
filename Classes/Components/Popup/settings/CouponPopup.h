#pragma once

#include "Classes/Components/Popup/settings/SettingsLooks.h"

#include <string>

/// Takes a coupon's number, typed or pasted. What it is worth comes by mail.
class CouponPopup : public SettingsCover {
public:
    static void showCouponPopup(Node* host);
    CouponPopup();
    ~CouponPopup() override;

    /// As the server wants it: a number of the full length in capitals and groups of four, a shorter one as it is.
    static std::string canonical(std::string_view number);

private:
    bool init();
    void sendCouponNumber();
    void pasteCouponNumber();

    RefPtr<EditBox> entry_;
};
