#pragma once

#include "Classes/common/popups/BrownAlertPopupLayer.h"

#include <array>

class ChattingInnerNode;
class CTabButtonNode;

/// The window of the chat, with a tab for the channel and one for the guild.
class ChattingLayer : public BrownAlertPopupLayer {
public:
    static RefPtr<ChattingLayer> createWithSize(Size size);
    /// Over the village, where the back key closes it.
    static void open();
    ChattingLayer();
    ~ChattingLayer() override;

protected:
    bool initWithSize(Size size, CloseButton closeButton, Corners corners) override;
    void closing() override;

private:
    void drawTabs();
    void didChangeTab(int index);
    void showView(int index);

    std::array<RefPtr<ChattingInnerNode>, 2> views_;  // by `ChatLayerType`
    RefPtr<CTabButtonNode> tabs_;
};
