/*
 * Forms the body of the chat window for the channel or the guild: a box for typing, a scrolling
 * list of lines and, for the channel, a box with its number. Packets come in through a listener on
 * the chat manager, the client's own events through channelCallback, and putMessage turns both
 * into lines while the node is visible. reloadMessage rebuilds the list from the manager's
 * history, so it has to be called whenever the node is shown. Typed text leaves through say and
 * isn't added to the list here.
 */
#include "Classes/social/chat/ChattingInnerNode.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/social/chat/ChatText.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Http.h"
#include "engine/services/Settings.h"
#include "engine/ui/ScrollView.h"

namespace {

constexpr Size viewSize{898, 518};
constexpr Size listFrameSize{898, 470};
constexpr float listMargin = 15;
constexpr float lineGap = 2;
constexpr int longestMessage = 24;

constexpr Color4 hintColor{125, 94, 58};
constexpr Color4 blockedHintColor{255, 0, 0};
constexpr TextStyle channelNumber{.size = 18, .outline = {69, 29, 3}, .kerning = 3, .align = Align::Left};

ChatManager& chat() { return *ChatManager::getInstance(); }

}  // namespace

RefPtr<ChattingInnerNode> ChattingInnerNode::createWithType(ChatLayerType type) {
    return makeWith<ChattingInnerNode>(&ChattingInnerNode::initWithType, type);
}

ChattingInnerNode::ChattingInnerNode() = default;
ChattingInnerNode::~ChattingInnerNode() = default;

bool ChattingInnerNode::initWithType(ChatLayerType type) {
    type_ = type;
    setContentSize(viewSize);
    setAnchor(Anchor::middle);

    Node* inputFrame = drawPanel(this, "00_main_chat_inputbox.png", {}, {905, 0}, {});
    const float inputY = inputFrame->height() / 2 - 3;
    inputFrame->setPosition(viewSize.width / 2, inputY);
    drawMessageBox(inputY);
    drawList();
    // For a guild, channelBox_ and channelLabel_ stay unset, so updateChannelLabel must not run.
    // Such a view also sees the client's own events only after reloadMessage.
    if (type == ChatLayerType::Channel) drawChannelBox(inputY);
    // Registered when list_ exists, since putMessage adds lines to it.
    listenerKey_ = chat().pushOnMessageCallback({this, &ChattingInnerNode::putMessage});
    return true;
}

void ChattingInnerNode::cleanup() {
    Node::cleanup();
    // Without a manager there is no key to give back, and getInstance would be the wrong way to
    // find out, as it may create one.
    if (ChatManager* client = Singleton<ChatManager>::existing()) client->eraseOnMessageCallback(listenerKey_);
}

void ChattingInnerNode::drawMessageBox(float y) {
    const std::string& font = CLocalizable::getInstance()->font();
    // Both kinds end at x = 883. The channel's box starts at 883 - 751 = 132, to the right of the
    // channel box, the guild's at 883 - 867 = 16.
    messageBox_ = EditBox::create({type_ == ChatLayerType::Channel ? 751.f : 867.f, 42});
    messageBox_->setFont(font, 18);
    messageBox_->setTextColor(Style::onPaper.color);
    messageBox_->setPlaceholder(localizable("ChattingInnerNode_000"), font, 18, hintColor);
    messageBox_->placeholderLabel()->shrinkToWidth(754);
    messageBox_->setMaxLength(longestMessage);
    messageBox_->returned = {this, &ChattingInnerNode::didTypeMessage};
    drawSprite(this, messageBox_, {.name = "MessageBox", .x = 883, .y = y, .anchor = Anchor::right});
}

void ChattingInnerNode::drawList() {
    Node* frame =
        drawPanel(this, "ui_army_textbox.png", {}, listFrameSize, {viewSize.width / 2, listFrameSize.height / 2 + 48});
    list_ = ScrollView::create({listFrameSize.width - 2 * listMargin, listFrameSize.height - 2 * listMargin});
    drawSprite(frame, list_, {.name = "ChatLines", .x = listMargin, .y = listMargin, .anchor = Anchor::bottomLeft});
}

void ChattingInnerNode::drawChannelBox(float y) {
    drawSprite(this, "00_main_chat_channel.png", {.x = 0, .y = y, .anchor = Anchor::left});
    channelBox_ = EditBox::create({103, 42});
    channelBox_->setFont(CLocalizable::getInstance()->font(), 20);
    channelBox_->setTextColor({0, 0, 0, 0});  // the label shows the number
    channelBox_->setDigitsOnly(true);
    // Three digits make 999 the highest channel that can be typed.
    channelBox_->setMaxLength(3);
    channelBox_->changed = {this, [this](EditBox*, const std::string& text) { channelLabel_->setText(text); }};
    channelBox_->returned = {this, &ChattingInnerNode::didTypeChannel};
    drawSprite(this, channelBox_, {.name = "ChannelBox", .x = 13, .y = y, .anchor = Anchor::left});
    channelLabel_ = _putStrShadow(this, 13, 22, "", channelNumber, 2);
    // Writes to the box and the label, so both have to exist by now.
    updateChannelLabel();

    // There is room for one such callback only: a channel view made later takes the place of this
    // one.
    chat().channelCallback = {this, [this](const ChatPacket& event) {
                                  putMessage(event);
                                  updateChannelLabel();
                              }};
}

// ---- Lines

void ChattingInnerNode::reloadMessage() {
    list_->removeAllChildren();
    lines_.clear();
    // The history runs from old to new and addLine puts each line in front, so the newest ends up
    // first in lines_.
    for (const ChatPacket& packet : chat().history()) addLine(packet);
    arrangeLines();
    // Offset zero is the bottom of the list, where the newest line stands.
    list_->setOffset({});
    updateBlock();
}

void ChattingInnerNode::putMessage(const ChatPacket& packet) {
    // Lines that come while the node is hidden aren't lost: the history keeps them for
    // reloadMessage.
    if (!isVisible()) return;
    addLine(packet);
    arrangeLines();
}

void ChattingInnerNode::addLine(const ChatPacket& packet) {
    const ChatLine line = ChatManager::convertToMessage(packet, type_);
    if (line.plain.empty()) return;
    // Height 0 lets a long line wrap and grow as high as it needs; arrangeLines reads that height
    // afterwards.
    lines_.push_front(createChatText(line, {list_->width(), 0}));
    lines_.front()->setAnchor(Anchor::bottomLeft);
    list_->addChild(lines_.front());
    if (lines_.size() <= ChatManager::historyLength) return;
    // The oldest line is at the back. It leaves the scroll view before pop_back drops the
    // reference that leads to it.
    lines_.back()->removeFromParent();
    lines_.pop_back();
}

void ChattingInnerNode::arrangeLines() {
    float y = 0;
    for (Node* line : lines_) {
        line->setPosition(0, y);
        // With heights of 20 and 40, the newest line stands at 0 and the next at 22, and y ends at
        // 64.
        y += line->height() + lineGap;
    }
    // The list grows at its top, so whoever looks at the newest line goes on doing so.
    const Vec2 offset = list_->offset();
    // Never lower than the view itself, so a few lines stand at its bottom edge.
    list_->setInnerSize({list_->width(), std::max(y, list_->height())});
    list_->setOffset(offset);
}

// ---- Typing

void ChattingInnerNode::updateChannelLabel() {
    // Before the first login the channel is -1, which shows as an empty box.
    const std::string number = chat().channel() > 0 ? std::to_string(chat().channel()) : "";
    channelBox_->setText(number);
    channelLabel_->setText(number);
}

void ChattingInnerNode::didTypeChannel(EditBox* box, EditBox::End end) {
    const int channel = Value(box->text()).toInt();
    // Leaving the box without the return key, or typing 0 or the present channel, sends nothing.
    if (end == EditBox::End::ReturnKey && channel >= 1 && channel != chat().channel())
        chat().sendChangeChannelMessage(channel);
    // Puts the real number back after a refused entry. After an accepted one, channel() is already
    // the new number, as the manager doesn't wait for the server.
    updateChannelLabel();
}

void ChattingInnerNode::didTypeMessage(EditBox* box, EditBox::End end) {
    // Any other way of leaving the box keeps the unfinished text in it.
    if (end != EditBox::End::ReturnKey || box->text().empty()) return;
    say(CLocalizable::getInstance()->replaceNotWord(box->text()));
    // Counted after sending, so the fifth quick line still goes out and only then does the block
    // begin.
    chat().checkBlockChatCount();
    box->setText("");
    // Has to follow the count, so that the box is shut at once when this line was one too many.
    updateBlock();
}

/// The line shows when the server has sent it back.
void ChattingInnerNode::say(std::string_view text) {
    type_ == ChatLayerType::Channel ? chat().sendNormalChatMessage(text) : chat().sendGuildChatMessage(text);
}

void ChattingInnerNode::updateBlock() {
    const bool blocked = chat().isBlocked();
    messageBox_->setEnabled(!blocked);
    messageBox_->placeholderLabel()->setTextColor(blocked ? blockedHintColor : hintColor);
    // Looks again every 0.1 seconds until the manager's block timer has run out. That last call
    // enables the box, restores the hint's colour and plans no other.
    if (blocked) scheduleOnce("block", 0.1f, [this] { updateBlock(); });
}

// ---- Translation

void ChattingInnerNode::SendTranslation(std::string_view text) {
    // The text is percent-encoded because an '&' or '#' in it would otherwise end the q parameter
    // early. The answer comes later, in httpTranslationCallback.
    auto request = HttpRequest::create(
        HttpRequest::Method::Get,
        formatted("%s/language/translate/v2?key=%s&target=en&q=%s", Deployment::text("translationServer"),
                  Deployment::text("translationKey"), percentEncoded(text)));
    request->tag = "test";
    request->onResponse = {this, &ChattingInnerNode::httpTranslationCallback};
    request->send();
}

void ChattingInnerNode::httpTranslationCallback(const HttpResponse& response) {
    logLine("statusCode : %d", response.status);
    if (!response.ok()) return;
    // Drops whatever follows the last closing brace. Without any brace, rfind gives npos, npos + 1
    // wraps to 0, and an empty text is parsed.
    const Value reply = readJson(response.body.substr(0, response.body.rfind('}') + 1), "a translation");
    const std::string& translated = reply["data"]["translations"][0]["translatedText"].text();
    // The translation goes out as a chat message of the player, to the channel or the guild
    // according to type_.
    if (!translated.empty()) say(translated);
}
