#pragma once

#include "Classes/common/popups/BrownAlertPopupLayer.h"

/// The window of the chat.
class ChattingLayer : public BrownAlertPopupLayer {
public:
    /// With its tab and both ornaments.
    static RefPtr<ChattingLayer> createWithSize(Size size);
};
