#pragma once

#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/Place.h"
#include "engine/ui/Menu.h"

class Label;
class PictureCounter;

/// The gauges along the top of screens that cover the village's own.
namespace TopBar {

inline constexpr int y = Height - 39;
inline constexpr int pointsX = 624, goldX = 841, cashX = 1065;

/// One that can be pressed has a plus sign.
Node* drawGauge(Node* bar, std::string_view name, int x, Icon icon, MenuItem::Function pressed = {});

}  // namespace TopBar

/// The player's gold, and how full his storage is. All of them count together.
class GoldGauge : public Node {
public:
    /// On such a bar.
    static GoldGauge* addTo(Node* bar, std::string_view name, MenuItem::Function pressed);
    /// On the village's own panel, which has its counter and a "PlusIcon" already.
    static GoldGauge* addToVillage(Node* overlay, Node* panel, PictureCounter* counter);
    /// In every frame. It draws only what has changed.
    void refresh(bool tellsWhenFull = true);

private:
    void drawOn(Node* gauge, PictureCounter* counter, int maxGoldX);
    void updateFullMessage(bool isFull);

    WeakPtr<Node> gauge_, fullMessage_;
    WeakPtr<Node> plus_;  // by whose width the village's fill is shorter, however full it is
    WeakPtr<Sprite> fill_;
    WeakPtr<Label> maxGoldLabel_;
    WeakPtr<PictureCounter> counter_;
    int shown_ = -1;
    int maxGold_ = -1;
};
