/*
 * Builds a pop-up around a window-sized content node, which can grow from nothing when shown. The
 * frame is a node that subclasses set, and setting another removes the one before.
 */
#include "Classes/common/popups/SPopupLayer.h"

#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

RefPtr<SPopupLayer> SPopupLayer::create() { return makeWith<SPopupLayer>(&SPopupLayer::init); }
SPopupLayer::SPopupLayer() = default;
SPopupLayer::~SPopupLayer() = default;

bool SPopupLayer::initWithOpacity(uint8_t dim) {
    if (!initWithDim(dim)) return false;
    // On a repeated call, the old content and frame must go before new ones are built.
    if (content_) content_->removeFromParent();
    setFrameNode(nullptr);

    content_ = Node::create();
    content_->setContentSize(Director::size);
    content_->setAnchor({0.5f, 0.5f});
    // Centred by anchor and position, so that the scaling in show grows from the middle of the
    // window.
    content_->setPosition(Vec2(Director::width, Director::height) * 0.5f);
    addChild(content_);
    setName("SPopupLayer");
    return true;
}

void SPopupLayer::setFrameNode(Node* frame) {
    if (frame_) frame_->removeFromParent();
    frame_ = frame;
}

void SPopupLayer::show(BackCode code, Entrance entrance) { show(Director::runningScene(), topZ, code, entrance); }

void SPopupLayer::show(Node* parent, int z, BackCode code, Entrance entrance) {
    Popup::show(parent, z, code);
    if (entrance == Entrance::AtOnce) return;
    content_->setScale(0);
    // BackOut overshoots the full size a little before it settles.
    content_->run(act::ease(Ease::BackOut, act::scaleTo(0.3f, 1)));
}

void SPopupLayer::closing() { closeCallback(); }
