#pragma once

#include "engine/scene/Node.h"

class CMissionData;
class CRewardIconNode;
class Label;
class LordQuestRewardExplainNode;
class MenuItem;

/// The card of one lord quest, around its position: who asks for what, what it gives, and a button that leads to where
/// it is done or claims the reward.
class LordQuestInfoNode : public Node {
public:
    static RefPtr<LordQuestInfoNode> create();
    LordQuestInfoNode();
    ~LordQuestInfoNode() override;

    /// Shows it as it stands now. When the player has no such mission the card stays as it is, and its buttons rest.
    void setQuestID(int questId, int chapter);

    Callback<void()> goCallback;
    Callback<void()> rewardCallback;

private:
    bool init();
    void drawSpeech(Node* box);
    void drawRewardStrip(Node* box);
    void drawButtons(Node* box);

    void updateSpeech(int chapter);
    void drawNPC(const std::string& file, const std::string& face);
    void updateReward();
    void updateButtons();
    void onClickButton();
    void didTouchReward();

    RefPtr<CMissionData> mission_;
    std::string npcFile_, npcFace_;
    RefPtr<Node> npc_, clip_, strip_, doneStamp_;
    RefPtr<Label> title_, speech_, npcName_, goal_, rewardCount_;
    RefPtr<CRewardIconNode> rewardIcon_;
    RefPtr<LordQuestRewardExplainNode> explain_;
    RefPtr<MenuItem> goButton_, claimButton_;
};
