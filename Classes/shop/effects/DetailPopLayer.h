#pragma once

#include "Classes/common/popups/Popup.h"
#include "Classes/office/PopupFrame.h"

class CArmyData;

/// A frame over a darkened screen, for the details of a card.
class DetailPopLayer : public Popup {
public:
    static RefPtr<DetailPopLayer> create();
    /// Filled with all about an army card.
    static RefPtr<DetailPopLayer> createWithArmy(CArmyData* army);

    using Frame = PopupStyle;
    /// In place of the frame that is there. Answers the node to put things on.
    Node* showPopup(Frame frame, Size size);
};
