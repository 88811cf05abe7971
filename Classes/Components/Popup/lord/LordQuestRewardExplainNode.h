#pragma once

#include "engine/draw/Sprite.h"

class Label;

/// A few words about a reward, hidden until the player touches it. It hangs from its upper right corner.
class LordQuestRewardExplainNode : public NineSlice {
public:
    static RefPtr<LordQuestRewardExplainNode> createWithTitle(std::string_view title);
    LordQuestRewardExplainNode();
    ~LordQuestRewardExplainNode() override;

    void setTitle(std::string_view title);
    void toggle() { setVisible(!isVisible()); }

private:
    bool initWithTitle(std::string_view title);

    RefPtr<Label> label_;
};

/// An invisible button over a reward, by its lower left corner.
void drawRewardTouchArea(Node* parent, std::string_view name, Rect area, Callback<void(Node*)> touched);
