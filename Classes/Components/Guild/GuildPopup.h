#pragma once

#include "Classes/app/BackCode.h"
#include "Classes/common/popups/CPopupLayer.h"

#include <string_view>

namespace GuildLayer {

/// A pop-up of the guild's screens. It is named after its layout, and stands on the war office.
class GuildPopup : public Utility::CPopupLayer {
public:
    /// The back key, and the "CloseButton" or "CancelButton" of its layouts.
    void didTouchCancelButton() override;

protected:
    bool initWithLayout(std::string_view layout);
    /// From a layout that several pop-ups share, behind what it has so far. None when that is missing.
    Node* addFrame(std::string_view layout, std::string_view title);
    void showOnOffice(BackCode code = BackCode::GuildPopup);

private:
    RefPtr<Node> createRootNode() const override;
    void bindCancelButtons(Node* root);
};

}  // namespace GuildLayer
