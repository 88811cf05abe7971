#pragma once

#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/office/OfficeIds.h"

// Alerts above everything that the war office shows.
namespace Office {

/// With only OK.
Utility::CAlertPopupLayer* tellOnOffice(std::string_view messageKey, int z = OfficeZ::Alert);
/// With OK and Cancel.
Utility::CAlertPopupLayer* askOnOffice(std::string_view messageKey, Callback<void()> yes);

}  // namespace Office
