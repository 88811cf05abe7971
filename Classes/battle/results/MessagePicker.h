#pragma once

#include "Classes/common/popups/CAlertPopupLayer.h"

/// Lets the winner send one of six messages to the player whom he has attacked.
class MessagePicker : public Utility::CAlertPopupLayer {
public:
    /// Messages count from 0.
    static void show(Node* parent, int chosen, Callback<void(int)> sent);

private:
    bool initWithChoice(int chosen, Callback<void(int)> sent);
    void closing() override;
    void drawEmotion();
    void EmotionButtonCB(Node* button);

    WeakPtr<Node> plate_;
    int messageIndex_ = 0;
};
