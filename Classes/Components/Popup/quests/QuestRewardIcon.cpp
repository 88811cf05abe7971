/*
 * Turns the reward fields of a quest's step into an icon; a new icon starts empty and is filled by
 * the same function that later redraws it, so both read the step alike.
 */
#include "Classes/Components/Popup/quests/QuestRewardIcon.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "engine/data/Value.h"

CRewardIconNode* drawQuestReward(Node* parent, const Value& step, Vec2 position, float scale) {
    auto icon = CRewardIconNode::createWithRewardInfo({}, 0, 0, 0, CRewardIconNode::Badge::Hidden);
    redrawQuestReward(icon, step);
    icon->setPosition(position);
    icon->setScale(scale);
    parent->addChild(icon);
    return icon;
}

void redrawQuestReward(CRewardIconNode* icon, const Value& step) {
    icon->redraw(static_cast<MAIL_GIFT_TYPE>(step["Reward"].toInt()), step["RewardSubType"].toInt(),
                 step["RewardItemID"].toInt(), step["RewardItemRank"].toInt(), CRewardIconNode::Badge::Hidden);
}
