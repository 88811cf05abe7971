#pragma once

#include "engine/scene/Layer.h"

#include <optional>
#include <vector>

/// The nobles that a card can become, as silhouettes on a turning stage. The one in its middle will be made.
class NobleChoiceLayer : public Layer {
public:
    /// Three army ids, or the one of a noble who gains his title. Without a price the noble is a gift.
    NobleChoiceLayer(const std::vector<int>& candidates, std::optional<int> price);

    int nobleChoiceId() const { return figures_.front()->tag(); }

private:
    enum class Turn { RightToMiddle = 0, LeftToMiddle = 1 };

    void drawStage();
    void drawFigure(int armyId);
    void drawArrows();
    void ButtonNobelSelect(Turn turn);
    void drawNoblesChoiceInfo();
    void drawClassChangeButton();

    const std::optional<int> price_;
    /// Middle, left and right; each has its army id as its tag.
    std::vector<RefPtr<Node>> figures_;
    RefPtr<Node> info_;
};
