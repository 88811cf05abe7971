#pragma once

#include "Classes/social/chat/ChatManager.h"
#include "engine/ui/EditBox.h"

class ScrollView;
struct HttpResponse;

/// One tab of the chat's window: its lines, newest at the bottom, and the box to type into. That of the channel also
/// has the channel's number.
class ChattingInnerNode : public Node {
public:
    static RefPtr<ChattingInnerNode> createWithType(ChatLayerType type);
    ChattingInnerNode();
    ~ChattingInnerNode() override;

    /// Fills it from the history. A hidden view follows nothing, so it needs this when it is shown.
    void reloadMessage();
    /// Says a text in English, once the translation service has answered.
    void SendTranslation(std::string_view text);

    void cleanup() override;

private:
    bool initWithType(ChatLayerType type);
    void drawMessageBox(float y);
    void drawList();
    void drawChannelBox(float y);

    void putMessage(const ChatPacket& packet);
    void arrangeLines();
    void addLine(const ChatPacket& packet);
    void updateChannelLabel();
    void updateBlock();

    void didTypeMessage(EditBox* box, EditBox::End end);
    void didTypeChannel(EditBox* box, EditBox::End end);
    void httpTranslationCallback(const HttpResponse& response);
    void say(std::string_view text);

    ChatLayerType type_ = ChatLayerType::Channel;
    int listenerKey_ = -1;
    RefPtr<ScrollView> list_;
    std::deque<RefPtr<Node>> lines_;  // newest first
    RefPtr<EditBox> messageBox_;
    RefPtr<EditBox> channelBox_;
    RefPtr<Label> channelLabel_;
};
