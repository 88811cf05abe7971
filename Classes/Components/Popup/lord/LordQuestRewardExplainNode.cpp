/*
 * Keeps a short text in a frame that fits itself around it, and lays invisible touch areas that
 * can show or hide such a text. The frame is resized with each new title.
 */
#include "Classes/Components/Popup/lord/LordQuestRewardExplainNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/ui/Menu.h"

#include <algorithm>

RefPtr<LordQuestRewardExplainNode> LordQuestRewardExplainNode::createWithTitle(std::string_view title) {
    return makeWith<LordQuestRewardExplainNode>(&LordQuestRewardExplainNode::initWithTitle, title);
}

LordQuestRewardExplainNode::LordQuestRewardExplainNode() = default;
LordQuestRewardExplainNode::~LordQuestRewardExplainNode() = default;

bool LordQuestRewardExplainNode::initWithTitle(std::string_view title) {
    initWithPicture("00_b_reward_info.png", {15, 24, 2, 2});
    setAnchor(Anchor::topRight);
    setVisible(false);
    label_ = _putStr(this, 16, 35, "", {.size = 18, .color = {239, 219, 196}});
    // Comes after picture and label, since it measures one and resizes the other.
    setTitle(title);
    return true;
}

void LordQuestRewardExplainNode::setTitle(std::string_view title) {
    label_->setText(title);
    // The frame leaves 20 around the text but never gets narrower than 100: a text of 60 gives
    // 100, one of 150 gives 170. The label is centred anew because the width has changed.
    setContentSize({std::max(label_->width() + 20, 100.0f), height()});
    label_->setPosition(width() / 2, label_->position().y);
}

void drawRewardTouchArea(Node* parent, std::string_view name, Rect area, Callback<void(Node*)> touched) {
    // The area belongs to the parent and doesn't follow the visibility of the reward under it, so
    // a caller that hides the reward checks that in its callback.
    auto item = MenuItem::create({area.width, area.height}, std::move(touched));
    item->setName(name);
    item->setAnchor(Anchor::bottomLeft);
    item->setPosition(area.x, area.y);
    parent->addChild(Menu::create({item}));
}
