/*
 * Looks up each message by its key and hangs the alert on the office itself, so callers need no
 * parent node of their own.
 */
#include "Classes/office/OfficeAlerts.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/office/kelMorOfficeLayer.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

CAlertPopupLayer* Office::tellOnOffice(std::string_view messageKey, int z) {
    return CAlertPopupLayer::show(EAlertType::Notice, localizable(messageKey), &office(), z);
}

CAlertPopupLayer* Office::askOnOffice(std::string_view messageKey, Callback<void()> yes) {
    CAlertPopupLayer* alert =
        CAlertPopupLayer::show(EAlertType::Question, localizable(messageKey), &office(), OfficeZ::Alert);
    // Only OK gets a callback; Cancel reports nothing to the caller.
    alert->setOKCallback(std::move(yes));
    return alert;
}
