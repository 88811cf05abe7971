#pragma once

#include "Classes/office/PopupFrame.h"
#include "engine/scene/Layer.h"

class CArmyData;

/// A frame over a darkened screen, for the details of a card. No touch passes it.
class DetailPopLayer : public Layer {
public:
    static RefPtr<DetailPopLayer> create();
    /// Filled with all about an army card. Its close button calls `closing`, and closes it.
    static RefPtr<DetailPopLayer> createWithArmy(CArmyData* army, Callback<void()> closing = {});

    using Frame = PopupStyle;
    /// In place of the frame that is there. Answers the node to put things on.
    Node* showPopup(Frame frame, Size size, MenuItem::Function close, int closeTag = 0);
    void closePopup() { removeFromParent(); }

private:
    bool onTouchBegan(Touch&) override { return true; }
};
