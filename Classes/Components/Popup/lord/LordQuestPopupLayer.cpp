/*
 * Builds the pop-up of the lord's quests and moves it from quest to quest. chapter_ and
 * questIndex_ are the state its parts share: choosing a chapter or claiming a reward changes them,
 * and setLayout() then redraws card, strip, grid and chapter reward from them. init() takes the
 * first pair from the player's missions. A claim goes to QuestDataManager and returns through
 * didClaim(), which shows the reward and sets up the following quest.
 */
#include "Classes/Components/Popup/lord/LordQuestPopupLayer.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/Components/Popup/lord/LordQuestInfoNode.h"
#include "Classes/Components/Popup/lord/LordQuestRewardExplainNode.h"
#include "Classes/Components/Popup/lord/LordQuestRewardPopupLayer.h"
#include "Classes/Components/Popup/lord/LordQuestTableView.h"
#include "Classes/Components/Popup/quests/QuestRewardIcon.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Format.h"
#include "engine/scene/Events.h"

namespace {

using LordQuest = QuestDataManager::LordQuest;

constexpr std::string_view badgeNotification = "NotificationCenter_UpdateLordQuestNoticeIcon";

QuestDataManager& quests() { return *QuestDataManager::getInstance(); }

/// Of the highest chapter, without those that were claimed since the login; chapter 0 for none.
LordQuest currentQuest() {
    LordQuest current{0, 0};
    for (const CMissionData* mission : game().missions) {
        if (mission->periodType != PERIOD_TYPE::Lord || mission->rewardStep == RewardStep::Claimed) continue;
        auto quest = LordQuest::withId(mission->questId);
        // The comparison is strict, so of several open quests in the highest chapter the first in
        // the list wins. With 1-5, 2-3 and 2-4 in that order, 2-3 is chosen.
        if (quest.chapter > current.chapter) current = quest;
    }
    return current;
}

// Takes a quest's step from the table and shows its reward in a pop-up of its own, on top of this
// one.
void showReward(const Value& step) {
    auto popup = LordQuestRewardPopupLayer::createWithRewardInfo(
        localizable("LordQuestPopupLayer_001"), step["Reward"].toInt(), step["RewardSubType"].toInt(),
        step["RewardItemID"].toInt(), step["RewardItemRank"].toInt(), step["RewardCount"].toInt());
    popup->setName("LordQuestRewardPopupLayer");
    popup->show(BackCode::LordQuestReward);
}

}  // namespace

RefPtr<LordQuestPopupLayer> LordQuestPopupLayer::create() {
    return makeWith<LordQuestPopupLayer>(&LordQuestPopupLayer::init);
}

LordQuestPopupLayer::LordQuestPopupLayer() = default;
LordQuestPopupLayer::~LordQuestPopupLayer() = default;

bool LordQuestPopupLayer::init() {
    if (!initWithSize({896, 583}, localizable("LordQuestPopupLayer_000"), "", CloseButton::Yes)) return false;
    loadSheets({"UI_Common_RewardListView.plist", "UI_Friend.plist", "UI_Hunt_Common.plist", "UI_LordQuest.plist"});
    contentNode()->setPosition(contentNode()->position() - Vec2{0, 20});
    setFrameNode(nullptr);

    LordQuest current = currentQuest();
    // Without a quest the pop-up still opens, but card, strip and grid stay null. None of the
    // controls that lead to setLayout() are drawn then, so it isn't reached.
    if (current.chapter < 1) return true;
    chapter_ = current.chapter;
    questIndex_ = current.index;

    Node* frame = contentNode()->childByTag(PopupPart::Frame);
    drawCard();
    drawLists(frame);
    drawChapterReward(frame);
    // Needs all three parts drawn above, as it writes to nodes of each.
    setLayout();
    // The grid clears newlyCompleted on missions while it builds their cells, so the badge is told
    // after the layout.
    Events::send(badgeNotification);
    game().ga_send_view("KINGS_ROAD");
    return true;
}

void LordQuestPopupLayer::drawCard() {
    constexpr float width = 502;
    // The panel shrinks to the card's side of the pop-up. Moving it by half the lost width keeps
    // the left edge of a centred panel in place: from 896 to 502 it moves 197 to the left.
    panel()->setPosition(panel()->position() - Vec2{(panel()->width() - width) / 2, 0});
    panel()->setContentSize({width, panel()->height()});
    card_ = LordQuestInfoNode::create();
    card_->goCallback = {this, &LordQuestPopupLayer::followShortcut};
    card_->rewardCallback = {this, &LordQuestPopupLayer::claim};
    drawSprite(panel(), card_);
}

void LordQuestPopupLayer::drawLists(Node* frame) {
    chapters_ = LordQuestChapterTableView::create();
    // The strip starts with the chapters reached so far; beginNextChapter() raises the count
    // later.
    chapters_->setTableView({348, 42}, {532, 537}, {57, 42}, quests().getLordQuestHighChapterAndIndex().chapter, 1,
                            ScrollDirection::Horizontal);
    chapters_->touchedCallback = {this, &LordQuestPopupLayer::setChapter};
    frame->addChild(chapters_);

    Node* box = drawPanel(frame, "ui_main_gage_bg.png", {}, {392, 383}, {894, 535});
    box->setAnchor(Anchor::topRight);
    box->setColor({50, 50, 50});
    box->setOpacity(100);
    grid_ = LordQuestTableView::create();
    // Three columns of 116 fill the width of 348. The row count of 0 is provisional, as refresh()
    // sets it for each chapter.
    grid_->setTableView({348, 361}, {26, 12}, {116, 118}, 0, 3, ScrollDirection::Vertical);
    box->addChild(grid_);
}

void LordQuestPopupLayer::drawChapterReward(Node* frame) {
    Vec2 corner = placeOn(frame, center, center) + Vec2{431, -277};
    Node* box = drawSprite(frame, "00_b_reward_box.png", {.x = corner.x, .y = corner.y, .anchor = Anchor::bottomRight});
    drawSprite(contentNode(), "00_b_reward_box_title.png", {.x = MidX + 243, .y = MidY - 171});
    rewardIcon_ = drawQuestReward(box, {}, {155, 58});
    rewardCount_ =
        _putStrShadow(box, 198, 34, "", {.size = 32, .color = {248, 245, 75}, .outline = {42, 21, 8}, .kerning = 5});
    rewardCount_->setAnchor(Anchor::bottomLeft);

    // Hangs on the content node beside the reward box, and setLayout() gives it its words.
    rewardExplain_ = LordQuestRewardExplainNode::createWithTitle("");
    rewardExplain_->setPosition(880, 110);
    contentNode()->addChild(rewardExplain_);
    drawRewardTouchArea(this, "ChapterRewardButton", {800, 60, 160, 90}, {this, [this] {
                                                                              game().PlayEffect(Effect::Button);
                                                                              rewardExplain_->toggle();
                                                                          }});
}

int LordQuestPopupLayer::questId() const { return tables().getLordQuestID(chapter_, questIndex_); }

// Has to follow each change of chapter_ or questIndex_, or the parts show different quests.
void LordQuestPopupLayer::setLayout() {
    card_->setQuestID(questId(), chapter_);
    chapters_->selectChapter(chapter_);
    grid_->refresh(chapter_, questIndex_);

    // The last quest of a chapter carries the chapter's reward: in a chapter of 12, it is read
    // from quest 12.
    int lastQuest = tables().getLordQuestID(chapter_, tables().getLordQuestSizeWithChapter(chapter_));
    const Value& step = tables().getQuestData(lastQuest, 0);
    redrawQuestReward(rewardIcon_, step);
    rewardExplain_->setTitle(localizable(step["RewardExplain"].text()));
    rewardCount_->setText(formatted("x %d", step["RewardCount"].toInt()));
}

// ---- What the player does

/// An earlier chapter opens at its end.
void LordQuestPopupLayer::setChapter(int chapter) {
    LordQuest furthest = quests().getLordQuestHighChapterAndIndex();
    // The strip can hold chapters the player hasn't reached, so those are refused here. The
    // chapter already shown is left alone, which also keeps the grid's scroll position.
    if (chapter > furthest.chapter || chapter == chapter_) return;
    chapter_ = chapter;
    // With 3-4 as the furthest quest, touching chapter 2 of ten quests opens 2-10, and touching
    // chapter 3 again returns to 3-4.
    questIndex_ = chapter == furthest.chapter ? furthest.index : tables().getLordQuestSizeWithChapter(chapter);
    setLayout();
}

void LordQuestPopupLayer::followShortcut() {
    const Value& step = tables().getQuestData(questId(), 0);
    // The second and third values are passed as chapter and stage; types other than Stage ignore
    // them.
    shortcut(static_cast<ShortcutType>(step["ShortcutType"].toInt()), step["SecondValue"].toInt(),
             step["ThirdValue"].toInt());
}

void LordQuestPopupLayer::claim() {
    // Nothing on screen changes yet. The pair must still name the claimed quest when didClaim()
    // runs.
    quests().onLordQuestReward({chapter_, questIndex_}, {this, &LordQuestPopupLayer::didClaim});
}

void LordQuestPopupLayer::didClaim(bool lastOfChapter) {
    // The reward comes first because questId() follows questIndex_, which moves on below. After
    // claiming 2-5, the reward of 2-5 is shown and 2-6 is created.
    showReward(tables().getQuestData(questId(), 0));
    if (lastOfChapter)
        beginNextChapter();
    else
        quests().createNextLordQuest({chapter_, ++questIndex_});
    setLayout();
    Events::send(badgeNotification);
}

/// The first chapter's farewell stays until the book is opened again.
void LordQuestPopupLayer::beginNextChapter() {
    int chapters = tables().getLordQuestData().size();
    // The pop-up also stays put after the last chapter, and when the next chapter isn't the
    // furthest one reached. Finishing chapter 3 leads on only if the furthest chapter is 4 by now.
    if (chapter_ == 1 || chapter_ >= chapters || chapter_ + 1 != quests().getLordQuestHighChapterAndIndex().chapter)
        return;
    ++chapter_;
    questIndex_ = 1;
    // The count grows before setLayout() reloads the strip, so the new chapter has a cell to be
    // marked in.
    chapters_->setMaxSell(chapters);
    // The new mission is reported to the server from here; when none was created there is nothing
    // to send.
    if (CMissionData* mission = quests().createNextLordQuest({chapter_, questIndex_}))
        CWebClient::getInstance()->UpdateMission(mission);
}

// ---- Closing

void LordQuestPopupLayer::closing() {
    game().ga_send_view("FARM");
    AlertPopupLayer::closing();
    game().PlayEffect(Effect::Close);
    game().PushStatus(VillageStatus::BackToVillage);
}
