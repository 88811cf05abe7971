/*
 * Puts a hidden "new" badge on the overlay's buttons and shows or hides each one as the game's
 * state changes. initBadges needs the buttons to exist already; it fills badges_, indexed by
 * Element, and listens for the events in `notices`. Each event leads to an update method, which
 * works out its answer afresh from the game or the quest data and hands it to showBadge. onEnter
 * runs the same methods in turn, to catch up with what happened in between.
 */
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Events.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

struct kelMorUILayer::Notice {
    std::string_view name;
    void (kelMorUILayer::*update)();
};

// One table serves both initBadges and onEnter, so an entry added here is listened for and also
// brought up to date on entering.
const kelMorUILayer::Notice kelMorUILayer::notices[] = {
    {"NotificationCenter_UpdateQuestInfo", &kelMorUILayer::updateQuestButtonNoticeIcon},
    {"NotificationCenter_UpdateChatNoticeIcon", &kelMorUILayer::updateChatButtonNoticeIcon},
    {"NotificationCenter_UpdatePostNoticeIcon", &kelMorUILayer::updatePostButtonNoticeIcon},
    {"NotificationCenter_UpdateLordQuestNoticeIcon", &kelMorUILayer::updateLordQuestButtonNoticeIcon},
    {"NotificationCenter_UpdateLordFriendNoticeIcon", &kelMorUILayer::updateFriendButtonNoticeIcon},
};

/// Much may have happened while a battle covered the village.
void kelMorUILayer::onEnter() {
    Layer::onEnter();
    // The quest button is built only in the player's own village. Without it there are no badges
    // for the update methods to change.
    if (!element(Element::Quests)) return;
    for (const Notice& notice : notices) (this->*notice.update)();
}

void kelMorUILayer::initBadges() {
    struct Badge {
        Element on;
        Vec2 part;  // of the button's size
        Vec2 offset;
        bool mirrored = false;
        float scale = 1;
    };
    constexpr float small = 0.67f;
    static constexpr Badge badges[] = {
        {Element::Chat, Anchor::topLeft, {0, -18}, true, small},
        {Element::Mail, Anchor::topLeft, {0, -18}, true, small},
        {Element::Friends, Anchor::topLeft, {0, -15}, true, small},
        {Element::Quests, Anchor::topLeft, {0, -15}, true, small},
        {Element::Shop, Anchor::bottomLeft, {30, 90}, true},
        {Element::DevelopmentQuests, Anchor::topRight, {0, -15}},
        {Element::LevelUpRewards, Anchor::topRight, {0, -15}},
        {Element::WarBook, Anchor::topRight, {-15, -20}},
        {Element::LordQuests, Anchor::top, {40, -30}},
    };
    // The badge's place is a share of the button's size plus an offset: on a button 80 by 80, the
    // top left corner with {0, -18} gives (0, 62). A button that was not built is passed over, and
    // its entry in badges_ stays empty.
    for (const auto& [on, part, offset, mirrored, scale] : badges) {
        Node* button = element(on);
        if (!button) continue;
        Sprite* badge = drawSprite(button, "ui_main_icon_new.png",
                                   {.name = "Badge",
                                    .x = button->width() * part.x + offset.x,
                                    .y = button->height() * part.y + offset.y,
                                    .z = 10'000,
                                    .scale = scale});
        badge->setFlipX(mirrored);
        badge->setVisible(false);
        badges_[static_cast<size_t>(on)] = badge;
    }
    // The same condition as in onEnter: without these buttons an event would reach for badges that
    // do not exist.
    if (!element(Element::Quests)) return;
    for (const Notice& notice : notices) Events::listen(notice.name, {this, notice.update});
}

// The badge must exist. onEnter and initBadges see to this by asking for the quest button before
// they run or register the update methods.
void kelMorUILayer::showBadge(Element on, bool shown) { badges_[static_cast<size_t>(on)]->setVisible(shown); }

void kelMorUILayer::updateChatButtonNoticeIcon() { showBadge(Element::Chat, game_->getNewChat()); }

void kelMorUILayer::updatePostButtonNoticeIcon() {
    // Posts still in the list keep the badge on, even when none is marked as new.
    showBadge(Element::Mail, game_->getNewPost() || !game_->postList.empty());
}

void kelMorUILayer::updateFriendButtonNoticeIcon() {
    auto isAsking = [](const FriendData* other) { return other->friendType == 1; };
    showBadge(Element::Friends, std::ranges::any_of(game_->friendInfo->friends, isAsking));
}

void kelMorUILayer::updateQuestButtonNoticeIcon() {
    const QuestDataManager& quests = *QuestDataManager::getInstance();
    // One event covers three buttons, since the quest data answers for each sort of quest
    // separately.
    showBadge(Element::DevelopmentQuests, quests.isValidRewardWithDevelopmentQuest());
    showBadge(Element::LevelUpRewards, quests.isValidRewardWithLevelUpRewardQuest());
    showBadge(Element::Quests, quests.isValidRewardWithBaseQuest());
}

void kelMorUILayer::updateLordQuestButtonNoticeIcon() {
    auto [chapter, index] = QuestDataManager::getInstance()->getLordQuestHighChapterAndIndex();
    int present = tables().getLordQuestID(chapter, index);
    // A lord quest counts in two cases: it is the present one of the highest chapter and its
    // reward can be claimed, or it was newly completed, whichever quest it is. Missions of other
    // periods are left out.
    bool isDue = std::ranges::any_of(game_->missions, [&](const CMissionData* mission) {
        bool isClaimable = mission->questId == present && mission->rewardStep == RewardStep::Claimable;
        return mission->periodType == PERIOD_TYPE::Lord && (isClaimable || mission->newlyCompleted);
    });
    showBadge(Element::LordQuests, isDue);

    auto* figure = element(Element::LordQuests)->child<Skeleton>("lordBtnAnimation");
    // With the badge on, the figure's own hint is left as it is; it is worked out only when the
    // badge is off.
    if (isDue || !figure) return;
    constexpr std::string_view hint = "01/00_main_top_ui_noti";
    // Relies on the order of RewardStep: the steps up to and including Claimable count as open.
    // The missions of each period are looked at here, not just the lord's.
    auto isOpen = [](const CMissionData* mission) { return mission->rewardStep <= RewardStep::Claimable; };
    figure->setAttachmentOpacity(hint, hint, std::ranges::any_of(game_->missions, isOpen) ? 255 : 0);
}
