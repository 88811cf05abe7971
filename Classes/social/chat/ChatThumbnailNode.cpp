/*
 * Shows the newest chat line in a strip that fades in, stays for a while and fades out. init
 * builds the hidden strip and registers didHear with the chat manager; each packet that passes the
 * filters then replaces the text and starts the fading anew. cleanup gives the listener's key
 * back.
 */
#include "Classes/social/chat/ChatThumbnailNode.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/social/chat/ChatText.h"
#include "Classes/social/chat/ChattingLayer.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace {

constexpr float stripWidth = 475;
constexpr float margin = 19;
// 475 less 19 on either side leaves 437 for the text.
constexpr Size clipSize{stripWidth - 2 * margin, 43};
constexpr float fadeSeconds = 0.2f;
constexpr float shownSeconds = 10;

bool isPlayersOwn(const ChatPacket& packet) {
    // A lottery notice carries the winner in Name, so without this exception the player's own
    // prizes wouldn't show.
    const bool isNotice = packet.type == PROTOCOL_ID::GM_NOTICE || packet.type == PROTOCOL_ID::LOTTERY_NOTICE;
    return !isNotice && packet.message["Name"].text() == game().nickname;
}

void didTouchStrip() {
    game().PlayEffect(Effect::Button);
    ChattingLayer::open();
}

}  // namespace

RefPtr<ChatThumbnailNode> ChatThumbnailNode::create() { return makeWith<ChatThumbnailNode>(&ChatThumbnailNode::init); }

bool ChatThumbnailNode::init() {
    strip_ = drawPanel(this, "00_main_btn_chat_box.png", {30, 21, 2, 2}, {stripWidth, 0}, {});
    strip_->setAnchor(Anchor::bottomLeft);
    strip_->setOpacity(0);
    strip_->setVisible(false);
    setContentSize(strip_->contentSize());

    auto stencil = ColorLayer::create(white);
    stencil->setContentSize(clipSize);
    clip_ = ClippingNode::create(stencil);
    clip_->setPosition(margin, 0);
    strip_->addChild(clip_);

    auto area = Node::create();
    area->setContentSize(contentSize());
    SetButton(strip_, area, nullptr, nullptr, &didTouchStrip, {.name = "ChatStrip"});
    listenerKey_ = ChatManager::getInstance()->pushOnMessageCallback({this, &ChatThumbnailNode::didHear});
    return true;
}

void ChatThumbnailNode::cleanup() {
    Node::cleanup();
    // Asks for an existing manager, so that a node which outlives the chat doesn't create a new
    // one.
    if (ChatManager* chat = Singleton<ChatManager>::existing()) chat->eraseOnMessageCallback(listenerKey_);
}

void ChatThumbnailNode::didHear(const ChatPacket& packet) {
    if ((parent() && !parent()->isRunning()) || isPlayersOwn(packet)) return;
    // The channel's view includes guild chat, so guild lines come up in the strip too.
    const ChatLine line = ChatManager::convertToMessage(packet, ChatLayerType::Channel);
    if (line.plain.empty()) return;

    clip_->removeAllChildren();
    drawSprite(clip_, createChatText(line, {clipSize.width * 0.9f, 0}),
               {.x = 0, .y = clipSize.height / 2, .anchor = Anchor::left});
    SetAllPassOpacity(this);
    // A line that arrives while another is shown gets its full time; the old sequence would
    // otherwise hide it early.
    strip_->stopAllActions();
    strip_->setVisible(true);
    // The wait is 10 - 0.2 = 9.8 seconds, so fading out begins 10 seconds after the start and the
    // strip is hidden at 10.2.
    strip_->run(act::sequence(
        {act::fadeIn(fadeSeconds), act::wait(shownSeconds - fadeSeconds), act::fadeOut(fadeSeconds), act::hide()}));
    game().setNewChat(true);
}
