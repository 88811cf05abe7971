#pragma once

#include "Classes/social/chat/ChatManager.h"
#include "engine/text/RichText.h"

/// A line as the chat shows it, named by its plain words. With height 0 it is as high as they need.
inline RefPtr<RichText> createChatText(const ChatLine& line, Size box) {
    RefPtr<RichText> text =
        RichText::create(line.marked, "Helveticaf", 16, {255, 255, 255}, box, Align::Left, AlignV::Center);
    text->setName(line.plain);
    text->layOut();
    return text;
}
