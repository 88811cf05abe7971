#pragma once

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/popups/SPopupLayer.h"

#include <string_view>

class Label;

/// A pop-up in the standard frame, with a title and a message above a light box. The box is its frame node.
class AlertPopupLayer : public SPopupLayer {
public:
    static RefPtr<AlertPopupLayer> create(Size size, std::string_view title, std::string_view message,
                                          CloseButton closeButton);
    AlertPopupLayer();
    ~AlertPopupLayer() override;

    /// The panel inside the frame, which holds the box.
    Node* panel() const { return panel_; }
    Label* message() const { return message_; }

protected:
    virtual bool initWithSize(Size size, std::string_view title, std::string_view message, CloseButton closeButton);

private:
    RefPtr<Node> panel_;
    RefPtr<Label> message_;
};

/// A button below the box of such a pop-up.
MenuItemSprite* drawAnswer(Node* box, std::string_view name, const ButtonPicture& picture, float x,
                           MenuItem::Function function, int tag = 0);
