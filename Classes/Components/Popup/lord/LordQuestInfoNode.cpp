/*
 * Lays out a quest card once and then refills it from one mission. init() builds the lasting nodes
 * with placeholder texts; setQuestID() looks the mission up, keeps it in mission_ and updates
 * speech, reward and buttons, all of which depend on its reward step. The same step decides what a
 * press does: onClickButton() passes it to goCallback or rewardCallback, which the owner sets. The
 * card changes no mission itself, so new progress shows only after another setQuestID().
 */
#include "Classes/Components/Popup/lord/LordQuestInfoNode.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/Components/Popup/lord/LordQuestRewardExplainNode.h"
#include "Classes/Components/Popup/quests/QuestRewardIcon.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

constexpr Size cardSize{438, 520};
constexpr TextStyle spoken{.size = 18, .color = {73, 43, 18}, .align = Align::Left};
constexpr TextStyle onStrip{.size = 18, .outline = {33, 0, 0}, .kerning = 3, .align = Align::Left};

}  // namespace

RefPtr<LordQuestInfoNode> LordQuestInfoNode::create() { return makeWith<LordQuestInfoNode>(&LordQuestInfoNode::init); }

LordQuestInfoNode::LordQuestInfoNode() = default;
LordQuestInfoNode::~LordQuestInfoNode() = default;

bool LordQuestInfoNode::init() {
    addPlistCache("RewardLayer_Texture_01.plist");
    Node* box = drawPanel(this, "UI_Box_Text01.png", {}, cardSize, {});
    box->setColor({195, 170, 121});
    // Background, reward strip and speaker hang in this clip, so what reaches past the 438 by 520
    // card is cut off. It has to exist before drawRewardStrip() and drawNPC() use it as a parent.
    clip_ = ClippingNode::create(ColorLayer::create(white, cardSize));
    box->addChild(clip_);
    drawPanel(clip_, "00_b_pop_bg.png", {}, {cardSize.width + 2, 0}, {-2, -18}, 1)->setAnchor(Anchor::bottomLeft);

    drawSpeech(box);
    drawRewardStrip(box);
    drawButtons(box);
    return true;
}

void LordQuestInfoNode::drawSpeech(Node* box) {
    title_ = _putStr(drawSprite(box, "00_b_step_title.png", {.y = 492}), center, center,
                     localizable("LordQuestInfoNode_000"), {.size = 22, .color = {246, 243, 141}});
    speech_ = _putText(box, 185, 333, localizable("LordQuestInfoNode_001"), spoken, {228, 118});
    npcName_ = _putStr(box, 185, 289, localizable("LordQuestInfoNode_002"), spoken);
    speech_->setAnchor(Anchor::bottomLeft);
    npcName_->setAnchor(Anchor::bottomLeft);
}

void LordQuestInfoNode::drawRewardStrip(Node* box) {
    strip_ = drawPanel(clip_, "00_b_reward_txt.png", {90, 30, 2, 2}, {410, 0}, {cardSize.width / 2, 172}, 1);
    goal_ = _putTextShadow(strip_, 102, 72, "", onStrip, {.width = 300});
    rewardIcon_ = drawQuestReward(strip_, {}, {123, 28}, 0.45f);
    rewardCount_ = _putStrShadow(strip_, 146, 27, "", onStrip.sized(20));

    // The explanation hangs on the box and not on the strip, so the clip can't cut it. Hiding the
    // strip therefore doesn't hide it, and updateReward() has to do that itself.
    explain_ = LordQuestRewardExplainNode::createWithTitle("");
    explain_->setPosition(181, 140);
    box->addChild(explain_, 5003);
    drawRewardTouchArea(box, "RewardButton", {100, 125, 200, 50}, {this, &LordQuestInfoNode::didTouchReward});
}

void LordQuestInfoNode::drawButtons(Node* box) {
    // Both buttons lie at the same place and share one handler, so updateButtons() must leave
    // exactly one of them visible.
    auto draw = [&](std::string_view name, std::string_view picture) {
        return SetButton(box, picture, {this, &LordQuestInfoNode::onClickButton},
                         {.name = name, .y = 58, .z = frontZ, .press = Press::Grow});
    };
    goButton_ = draw("GoButton", "ui_buy_btn02.png");
    // The stamp is a descendant of the go button and disappears with it, whatever its own
    // visibility.
    doneStamp_ = drawSprite(drawSprite(goButton_, "00_b_go_btn.png"), doneStamp, {.x = 130});
    claimButton_ = draw("ClaimButton", "ui_buy_btn.png");
    drawSprite(claimButton_, "00_b_go_btn_done.png");
    claimButton_->setVisible(false);
}

// ---- The quest

void LordQuestInfoNode::setQuestID(int questId, int chapter) {
    // A failed lookup also replaces the old mission with null. That is what makes onClickButton()
    // ignore presses while the earlier texts are still on the card.
    mission_ = game().missions.find(questId);
    if (!mission_) return;
    updateSpeech(chapter);
    updateReward();
    updateButtons();
}

// Once the reward is claimed, speaker and words both come from the chapter's "Finished" entry,
// which holds the fields of "Npc" and "Text" side by side. Before that they come from the quest.
void LordQuestInfoNode::updateSpeech(int chapter) {
    const Value& quest = tables().getQuestData(mission_->questId);
    const Value& farewell = tables().getLordQuestData(chapter)["Finished"];
    bool isDone = mission_->rewardStep >= RewardStep::Claimed;
    const Value& npc = isDone ? farewell : quest["Npc"];
    const Value& texts = isDone ? farewell : quest["Text"];
    drawNPC(npc["NpcFileName"].toText(), npc["NpcFace"].toText());
    npcName_->setText(localizable(npc["NpcName"].text()));
    title_->setText(localizable(texts["Name"].text()));
    speech_->setText(localizable(texts["Explain"].text()));
}

void LordQuestInfoNode::drawNPC(const std::string& file, const std::string& face) {
    // The same speaker with the same face is kept, so his looping animation doesn't start over at
    // each refresh.
    if (file == npcFile_ && face == npcFace_) return;
    npcFile_ = file;
    npcFace_ = face;
    if (npc_) npc_->removeFromParent();
    Skeleton* figure = drawSkeletonFile(clip_, file, 304, 150, 0, 0);
    npc_ = figure;
    // A file that yields no figure leaves the speaker's place empty; the rest of the card is still
    // filled.
    if (!figure) return;
    figure->setSkew({});  // as drawn, a speaker stands to the left of his place
    figure->setScale(0.55f);
    figure->play(0, face, true);
}

void LordQuestInfoNode::updateReward() {
    // An explanation opened for the previous quest must not stay up beside the new one.
    explain_->setVisible(false);
    strip_->setVisible(mission_->rewardStep < RewardStep::Claimed);
    // With the strip hidden its labels keep their old contents, since nobody sees them before the
    // next update with an unclaimed mission.
    if (!strip_->isVisible()) return;
    const Value& step = QuestDataManager::currentStep(mission_);
    int goal = step["Value"].toInt();
    // Progress is capped for display: 12 of 10 reads (10/10).
    goal_->setText(
        formatted("%s (%d/%d)", QuestDataManager::goalText(mission_), std::min(mission_->progress, goal), goal));
    redrawQuestReward(rewardIcon_, step);
    rewardCount_->setText(formatted("x%d", step["RewardCount"].toInt()));
    explain_->setTitle(localizable(step["RewardExplain"].text()));
}

// A claimable mission shows the claim button. Otherwise the go button is there: bright and enabled
// while the quest runs, dark, disabled and stamped once it is claimed.
void LordQuestInfoNode::updateButtons() {
    bool waits = mission_->rewardStep == RewardStep::Claimable;
    bool isDone = mission_->rewardStep >= RewardStep::Claimed;
    claimButton_->setVisible(waits);
    goButton_->setVisible(!waits);
    goButton_->setEnabled(!isDone);
    goButton_->setColor(isDone ? Color3{50, 50, 50} : Color3{255, 255, 255});
    doneStamp_->setVisible(isDone);
}

// ---- Touches

void LordQuestInfoNode::onClickButton() {
    if (!mission_) return;
    // Going to the goal plays no sound here; the button sound below belongs to claiming.
    if (mission_->rewardStep == RewardStep::Running) return goCallback();
    if (mission_->rewardStep != RewardStep::Claimable) return;
    game().PlayEffect(Effect::Button);
    rewardCallback();
}

void LordQuestInfoNode::didTouchReward() {
    game().PlayEffect(Effect::Button);
    // The touch area stays active when the strip is hidden, so a claimed quest must be kept from
    // opening an explanation.
    if (strip_->isVisible()) explain_->toggle();
}
