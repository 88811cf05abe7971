#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Menu.h"

/// An empty frame over a darkened screen, for the details of a card.
class DetailPopLayer : public Layer {
public:
    static RefPtr<DetailPopLayer> create();

    enum class Frame : int { Ornamented = 1, Office = 2, Lined = 3 };
    /// Answers the node to put things on.
    Node* showPopup(Frame frame, Size size, MenuItem::Function close, int closeTag = 0);
    void closePopup();
};
