#pragma once

#include "Classes/app/BackCode.h"
#include "Classes/common/popups/CPopupLayer.h"

namespace GuildLayer {

/// A pop-up of the guild's screens, which stands on the war office.
class GuildPopup : public Utility::CPopupLayer {
protected:
    void showOnOffice(BackCode code = BackCode::GuildPopup);
};

}  // namespace GuildLayer
