/*
 * Lists the rewards for one kind of mileage and claims those the player has reached. The rows are
 * filled once in `initWithKind`; after that `updateViewState` changes only the colour of their
 * buttons. A touch is checked against the current points, then confirmed in an alert, and `claim`
 * sends the price to the request that belongs to the kind. The answer redraws this pop-up directly
 * and reaches the bars through `mileageChanged`.
 */
#include "Classes/shop/mileage/CMileageRewardPopupLayer.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/mileage/CMileageRewardNode.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace ShopLayer {

RefPtr<CMileageRewardPopupLayer> CMileageRewardPopupLayer::create(Mileage kind) {
    return makeWith<CMileageRewardPopupLayer>(&CMileageRewardPopupLayer::initWithKind, kind);
}

bool CMileageRewardPopupLayer::initWithKind(Mileage kind) {
    // Without its layout there are no parts to fill, so this has to come first.
    if (!initWithLayout("MileageRewardPopupLayer")) return false;
    kind_ = kind;
    setOpacity(225);
    // Bare, since a button here would only open this same pop-up again.
    part("MileageRewardNode")->addChild(CMileageRewardNode::create(CMileageRewardNode::EViewState::Bare, kind));
    showText(this, "TipText", localizable(kind == Mileage::Shop ? "SHOPDAT_045" : "MILEAGE_REWARD_NODE_002"));
    part<Button>("BackButton")->setClickHandler({this, &CMileageRewardPopupLayer::didTouchCancelButton});
    part<Button>("HomeButton")->setClickHandler({this, &CMileageRewardPopupLayer::onTouchHomeButton});

    addPlistCache("UI_Common_RewardListView.plist");
    MileageState state = stateOf(kind);
    // The layout has to hold a reward node for each step, as the parts are used without a check.
    for (int step = 0; step < state.steps(); ++step) {
        const Value& reward = state.rewards[step];
        Node* node = rewardNode(step);
        showText(node, "NameText", localizable(reward["Name"].text()));
        showNumber(node, "PriceText", state.priceOf(step));
        Layouts::part<Sprite>(node, "IconSprite")->setFrame(GetPicture(reward["RewardImage"].text()));
        Layouts::part<Button>(node, "RewardButton")->setClickHandler({this, [this, step] {
                                                                          onTouchRewardButton(step);
                                                                      }});
    }
    updateViewState();
    return true;
}

// Steps count from 0 and the layout's names from 1, so step 0 is RewardNode_01.
Node* CMileageRewardPopupLayer::rewardNode(int step) const { return part(formatted("RewardNode_%02d", step + 1)); }

void CMileageRewardPopupLayer::updateViewState() {
    MileageState state = stateOf(kind_);
    // Only the colour changes. A button whose step is not reached still takes touches, so that the
    // player can be told why he gets nothing.
    for (int step = 0; step < state.steps(); ++step)
        Layouts::part<Button>(rewardNode(step), "RewardButton")
            ->setColor(state.hasReached(step) ? Color3{} : Color3{100, 100, 100});
}

// ---- Taking a reward

void CMileageRewardPopupLayer::onTouchRewardButton(int step) {
    game().PlayEffect(Effect::Button);
    MileageState state = stateOf(kind_);
    if (!state.hasReached(step)) return notice("SHOPDAT_051");

    std::string message = formatted(localizable("SHOPDAT_049"), localizable(state.rewards[step]["Name"].text()));
    // The alert is put beside this pop-up, in the same parent, and 10 above it in order so that it
    // covers it.
    auto* alert = Utility::CAlertPopupLayer::show(Utility::EAlertType::Question, message, parent(), zOrder() + 10);
    alert->setTitle(localizable("SHOPDAT_048"));
    TextWidget* question = alert->getMessageText();
    _putStr(question->parent(), question->position().x, question->position().y - 60, localizable("SHOPDAT_050"),
            {.size = 23, .color = {255, 130, 100}}, frontZ);
    // The price is kept from the moment of asking. It is also what the request carries in place of
    // the step.
    alert->setOKCallback({this, [this, price = state.priceOf(step)] { claim(price); }});
}

void CMileageRewardPopupLayer::claim(int price) {
    auto answered = [this](int result) {
        if (result == 0)
            notice("CGuildBottomLayer_001");
        else
            GuildLayer::showServerErrorCodeMessage(result);
        // Runs after a refusal too, so the colours follow whatever the points are now.
        updateViewState();
    };
    // The bars behind the list follow also when it has been closed meanwhile.
    auto tellBars = [] { Director::runLater([] { Events::send(mileageChanged); }); };
    // `tellBars` captures nothing of this pop-up, so it does not depend on the pop-up still being
    // there. `answered` uses it, and is therefore tied to it through `ask`.
    if (kind_ == Mileage::Shop)
        CWebClient::ask(this, answered).whenAnswered(tellBars)->requestUseMileagePoint(price);
    else
        CWebClient::ask(this, answered).whenAnswered(tellBars)->requestUseRouletteMileagePoint(price);
}

// ---- Leaving

void CMileageRewardPopupLayer::onTouchHomeButton() {
    didTouchCancelButton();
    // Going home also shuts the screens beneath: the roulette, if the pop-up belongs to it, and
    // then the shop.
    if (kind_ == Mileage::Roulette) game().popViewLayer->closeRoulette();
    // The shop may be absent or not open. If it is open, it is left through its own close button's
    // callback, as though the player had pressed it.
    if (CShopLayer* shop = game().shopLayer; shop->isOpen) shop->ButtonCallback(shop->closeButton);
}

}  // namespace ShopLayer
