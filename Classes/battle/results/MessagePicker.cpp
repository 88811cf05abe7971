/*
 * Lets the player pick one of six emoticons with a message and sends it to the server on OK. A
 * press on an emoticon changes only `messageIndex_` and redraws the plate; the OK callback reports
 * the choice to the server and then to the caller.
 */
#include "Classes/battle/results/MessagePicker.h"

#include "Classes/battle/BattleTypes.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

namespace {

constexpr int messageCount = 6;
constexpr Size plateSize{326, 234};
constexpr TextStyle messageStyle{.size = 26, .color = {239, 219, 196}};

}  // namespace

void MessagePicker::show(Node* parent, int chosen, Callback<void(int)> sent) {
    parent->addChild(makeWith<MessagePicker>(&MessagePicker::initWithChoice, chosen, std::move(sent)), BattleZ::Popup);
}

bool MessagePicker::initWithChoice(int chosen, Callback<void(int)> sent) {
    if (!initWithType(Utility::EAlertType::Question)) return false;
    // Must precede drawEmotion(), which draws the picture, the text and the highlight from it.
    messageIndex_ = chosen;
    setTitle(localizable("kelMorBattleScene_015"));
    setOKCallback({this, [this, sent = std::move(sent)] {
                       // The server gets numbers from 1, the caller's callback the index from 0:
                       // the third message is sent as 3 and handed back as 2.
                       CWebClient::getInstance()->UpdateBattleMessage(game().matchData->battleKey, messageIndex_ + 1);
                       sent(messageIndex_);
                   }});
    plate_ = drawPanel(getTitleText()->parent(), "ui_battle_message_select_bg.png", {42, 42, 1, 1}, plateSize,
                       {MidX - 195, MidY + 20});
    drawEmotion();
    getRootNode()->setAnchor(Anchor::middle);
    getRootNode()->setPosition(MidX, MidY);
    // Starts at nothing and springs to full size in 0.4 seconds.
    getRootNode()->setScale(0);
    getRootNode()->run(act::ease(Ease::BounceOut, act::scaleTo(0.4f, 1)));
    return true;
}

void MessagePicker::closing() {
    CAlertPopupLayer::closing();
    // Its picture stays for a moment, and shrinks away.
    RefPtr<Node> picture = getRootNode();
    _enableButtons(picture, false);
    // The buttons travel with the shrinking picture, so they are switched off lest a late press
    // act once more.
    getOKButton()->setTouchable(false);
    getCancelButton()->setTouchable(false);
    picture->removeFromParent();
    parent()->addChild(picture, BattleZ::Popup);
    picture->run(act::sequence({act::ease(Ease::BounceOut, act::scaleTo(0.3f, 0)), act::removeSelf()}));
}

void MessagePicker::drawEmotion() {
    plate_->removeAllChildren();
    drawSprite(plate_, formatted("ui_Emoticon_%02d.png", messageIndex_ + 1), {.y = plateSize.height / 2 + 20});
    // Texts are numbered from 16, so index 2 takes kelMorBattleScene_018.
    _putTextScale(plate_, center, 26, localizable(formatted("kelMorBattleScene_%03d", 16 + messageIndex_)),
                  messageStyle, plateSize.width - 24);
    for (int index = 0; index < messageCount; ++index) {
        std::string name = formatted("EmotionButton%d", index + 1);
        Node* button = SetButton(plate_, formatted("ui_battle_message_%02d.png", index + 1),
                                 {this, &MessagePicker::EmotionButtonCB},
                                 {.name = name,
                                  .x = plateSize.width + 90 + 115 * static_cast<float>(index % 3),
                                  .y = plateSize.height / 2 + (index < 3 ? 60 : -58),
                                  .tag = index});
        button->setScale(0.7f);
        // The chosen button keeps its full colour and the others are dimmed.
        if (index != messageIndex_) button->setColor({155, 147, 135});
    }
}

void MessagePicker::EmotionButtonCB(Node* button) {
    // The tag is the message's index, set when the button was made.
    messageIndex_ = button->tag();
    drawEmotion();
}
