#include "Classes/office/stages/CClearTicketRewardPopupLayer.h"

#include "Classes/app/BackManager.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace WarLayer {

RefPtr<CClearTicketRewardPopupLayer> CClearTicketRewardPopupLayer::create(int sweeps) {
    return makeWith<CClearTicketRewardPopupLayer>(&CClearTicketRewardPopupLayer::initWithSweeps, sweeps);
}

bool CClearTicketRewardPopupLayer::initWithSweeps(int sweeps) {
    if (!init()) return false;
    Button* closeButton = Layouts::part<Button>(getRootNode(), "CloseButton");
    closeButton->setClickHandler({this, &CClearTicketRewardPopupLayer::onTouchCloseButton});
    if (sweeps > 0)
        drawRows(sweeps);
    else
        closeButton->setPosition(closeButton->position() - Vec2{50, 0});
    return true;
}

RefPtr<Node> CClearTicketRewardPopupLayer::createRootNode() const {
    return Layouts::load("ClearTicketRewardPopupLayer");
}

void CClearTicketRewardPopupLayer::show() {
    Director::runningScene()->addChild(this, 100'000, "TicketRewardPopup");
    BackManager::getShared()->pushSubSeq(BackCode::PlayerInfo);
}

Node* CClearTicketRewardPopupLayer::getContainer() const {
    return Layouts::part<ImageView>(getRootNode(), "BGImageView");
}

Sprite* CClearTicketRewardPopupLayer::getTitleImage() const {
    return Layouts::part<Sprite>(getRootNode(), "TitleSprite");
}

void CClearTicketRewardPopupLayer::onTouchCloseButton() { close(); }

void CClearTicketRewardPopupLayer::takeCodeAway() {
    BackManager::getShared()->forgetCode(std::array{BackCode::PlayerInfo});
}

}  // namespace WarLayer
