/*
 * Shows mileage as a bar with a star at the price of each reward. The node keeps only its kind;
 * points and prices are read through `stateOf` at each redraw, which happens when it enters the
 * scene and when `mileageChanged` is sent. Its button opens the reward pop-up, which holds a bare
 * node of the same kind.
 */
#include "Classes/shop/mileage/CMileageRewardNode.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/mileage/CMileageRewardPopupLayer.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace ShopLayer {

RefPtr<CMileageRewardNode> CMileageRewardNode::create(EViewState state, Mileage kind) {
    return makeWith<CMileageRewardNode>(&CMileageRewardNode::initWithState, state, kind);
}

bool CMileageRewardNode::initWithState(EViewState state, Mileage kind) {
    kind_ = kind;
    root_ = Layouts::load("MileageRewardNode");
    if (root_) addChild(root_);

    // The hint and the button belong together: both are hidden in the bare state.
    showText(root_, "TipText", localizable(kind == Mileage::Shop ? "SHOPDAT_044" : "MILEAGE_REWARD_NODE_001"))
        ->setVisible(state == EViewState::WithButton);
    auto* button = Layouts::part<Button>(root_, "ShowRewardButton");
    button->setClickHandler({this, &CMileageRewardNode::onTouchShowRewardButton});
    button->setVisible(state == EViewState::WithButton);
    Events::listen(mileageChanged, this, &CMileageRewardNode::updateViewState);
    return true;
}

void CMileageRewardNode::onEnter() {
    Node::onEnter();
    updateViewState();
}

void CMileageRewardNode::updateViewState() {
    MileageState state = stateOf(kind_);
    auto partOf = [&](int points) {
        // The lower limit of 1 avoids a division by zero when the maximum is 0.
        return static_cast<float>(points) / static_cast<float>(std::max(state.maximum, 1));
    };
    auto* bar = Layouts::part<LoadingBar>(root_, "PercentLoadingBar");
    bar->setPercent(100 * partOf(state.points));
    for (int step = 0; step < state.steps(); ++step) {
        // The layout has to hold a star for each step, counted from 1: step 0 is StarSprite_01.
        auto* star = Layouts::part<Sprite>(root_, formatted("StarSprite_%02d", step + 1));
        star->setFrame(
            GetPicture(formatted("Images/ShopLayer/mileage_bar_star_%d.png", state.hasReached(step) ? 1 : 2)));
        // Measured from the bar's middle. With a maximum of 1000, a price of 250 gives 0.25 - 0.5
        // = -0.25, which on a bar 400 wide is 100 points to the left.
        star->setPosition(bar->position() + Vec2{bar->width() * (partOf(state.priceOf(step)) - 0.5f), 0});
    }
}

void CMileageRewardNode::onTouchShowRewardButton() {
    // A shop that rests is waiting for a reply, or on its way out.
    if (kind_ == Mileage::Shop && !game().shopLayer->isTouchEnabled()) return;
    game().PlayEffect(Effect::Button);
    RefPtr<CMileageRewardPopupLayer> popup = CMileageRewardPopupLayer::create(kind_);
    // The cast gives both branches one common type, which the conditional needs.
    Node* host = kind_ == Mileage::Shop ? static_cast<Node*>(game().shopLayer.get()) : game().popViewLayer.get();
    popup->show(host, 9'000'000, BackCode::Mileage);
}

}  // namespace ShopLayer
