#pragma once

#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/Place.h"
#include "engine/ui/Menu.h"

class PictureCounter;

/// The gauges along the top of screens that cover the village's own.
namespace TopBar {

inline constexpr int y = Height - 39;
inline constexpr int pointsX = 624, goldX = 841, cashX = 1065;

/// One that can be pressed has a plus sign.
Node* drawGauge(Node* bar, std::string_view name, int x, Icon icon, MenuItem::Function pressed = {});

}  // namespace TopBar

/// The player's gold on such a bar, and how full his storage is. It counts along with the village's own counter.
class GoldGauge : public Node {
public:
    static GoldGauge* addTo(Node* bar, std::string_view name, MenuItem::Function pressed);
    /// In every frame. It draws only what has changed.
    void refresh();

private:
    void updateMaxGold(int maxGold);
    void updateFullMessage(bool isFull);

    WeakPtr<Node> gauge_, fullMessage_;
    WeakPtr<Sprite> fill_;
    WeakPtr<PictureCounter> counter_;
    int shown_ = -1;
    int maxGold_ = -1;
};
