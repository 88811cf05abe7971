#pragma once

#include "Classes/shop/mileage/Mileage.h"
#include "engine/scene/Node.h"

namespace ShopLayer {

/// A bar of mileage with a star for each reward, around the node's position. With its button it is 540 by 44 points.
class CMileageRewardNode : public Node {
public:
    enum class EViewState : int { WithButton = 0, Bare = 1 };
    static RefPtr<CMileageRewardNode> create(EViewState state, Mileage kind);

    void updateViewState();
    void onEnter() override;

    bool initWithState(EViewState state, Mileage kind);

private:
    void onTouchShowRewardButton();

    Mileage kind_ = Mileage::Shop;
    RefPtr<Node> root_;
};

}  // namespace ShopLayer
