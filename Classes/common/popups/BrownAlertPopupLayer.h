#pragma once

#include "Classes/common/popups/SPopupLayer.h"

class MenuItemSprite;

/// A pop-up in the brown frame. Its panel is the frame node.
class BrownAlertPopupLayer : public SPopupLayer {
public:
    /// Which corners have an ornament.
    enum class Corners { None, TopLeft, BottomRight, Both };

    static RefPtr<BrownAlertPopupLayer> createWithSize(Size size, CloseButton closeButton = CloseButton::No,
                                                       Corners corners = Corners::None);
    BrownAlertPopupLayer();
    ~BrownAlertPopupLayer() override;

    /// None without one.
    MenuItemSprite* closeButton() const { return closeButton_; }

protected:
    virtual bool initWithSize(Size size, CloseButton closeButton, Corners corners);

private:
    RefPtr<MenuItemSprite> closeButton_;
};
