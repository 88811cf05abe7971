/*
 * Lays out one row for the list it belongs to and fills it with a player. The work falls in two
 * halves. What follows from the kind of list is done once, on creation: binding and hiding
 * buttons, moving parts and setting titles. What follows from the player is done by `updateState`,
 * on entering the scene and at each `resetState`, and can be repeated as often as a cell is
 * reused. Nothing in the second half may shift a part relative to where it already is.
 */
#include "Classes/Components/Guild/members/CGuildMemberNode.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

using enum CGuildMemberNode::EViewState;
using MemberType = CGuildMemberData::EType;

// Found once by name and then kept. Only `root` is passed in; the other fields are looked up in it
// as they are initialised, in the order of declaration, so `root` must stay first.
struct CGuildMemberNode::Parts {
    RefPtr<Node> root;
    RefPtr<ImageView> background = Layouts::part<ImageView>(root, "BackgroundImageView");
    RefPtr<Sprite> frame = Layouts::part<Sprite>(root, "MarkSprite");
    RefPtr<Sprite> portrait = Layouts::part<Sprite>(root, "IconSprite");
    RefPtr<Sprite> masterMark = Layouts::part<Sprite>(root, "MasterSprite");
    RefPtr<Sprite> medal = Layouts::part<Sprite>(root, "RankingSprite");
    RefPtr<TextWidget> rank = Layouts::part<TextWidget>(root, "RankingText");
    RefPtr<TextWidget> level = Layouts::part<TextWidget>(root, "LevelText");
    RefPtr<TextWidget> name = Layouts::part<TextWidget>(root, "NameText");
    RefPtr<TextWidget> scoreTitle = Layouts::part<TextWidget>(root, "ScoreTitleText");
    RefPtr<TextWidget> score = Layouts::part<TextWidget>(root, "ScoreText");
    RefPtr<TextWidget> timeTitle = Layouts::part<TextWidget>(root, "TimeTitleText");
    RefPtr<TextWidget> time = Layouts::part<TextWidget>(root, "TimeText");
    RefPtr<Button> armyInfo = Layouts::part<Button>(root, "ArmyInfoButton");
    RefPtr<Button> entrust = Layouts::part<Button>(root, "EntrustButton");
    RefPtr<Button> entrustCancel = Layouts::part<Button>(root, "EntrustCancelButton");
    RefPtr<Button> throwOut = Layouts::part<Button>(root, "ThrowOutButton");
    RefPtr<Button> agree = Layouts::part<Button>(root, "AgreeButton");
    RefPtr<Button> reject = Layouts::part<Button>(root, "RejectButton");
};

namespace {

void moveToY(std::initializer_list<Node*> nodes, float y) {
    for (Node* node : nodes) node->setPosition(node->position().x, y);
}

void moveBy(std::initializer_list<Node*> nodes, Vec2 way) {
    for (Node* node : nodes) node->setPosition(node->position() + way);
}

std::string timeSince(const _GAME_TIME& time) {
    TimeSpan passed = game().GetDeltaGameTime(time);
    // Less than a minute still shows as 1.
    if (passed.hours < 1) return formatted(localizable("CGuildMemberNode_001"), std::max(passed.minutes, 1));
    // Hours run up to 24, and days begin at 25 hours: 25 and 47 both give 1 day, 48 gives 2.
    if (passed.hours < 25) return formatted(localizable("CGuildMemberNode_002"), passed.hours);
    return formatted(localizable("CGuildMemberNode_003"), passed.hours / 24);
}

}  // namespace

RefPtr<CGuildMemberNode> CGuildMemberNode::create(CGuildMemberData* member, EViewState viewState) {
    return makeWith<CGuildMemberNode>(&CGuildMemberNode::initWithMember, member, viewState);
}

CGuildMemberNode::CGuildMemberNode() = default;
CGuildMemberNode::~CGuildMemberNode() = default;

bool CGuildMemberNode::initWithMember(CGuildMemberData* member, EViewState viewState) {
    // May be null, for a row that gets its member later.
    member_ = member;
    viewState_ = viewState;
    parts_.reset(new Parts{Layouts::load("GuildMemberNode")});
    applySystemFont(parts_->name);
    bindButtons();
    updateViewState();
    // Taken after `updateViewState`, which makes the background narrower for `GuildInfo`.
    setContentSize(parts_->background->contentSize());
    // The layout hangs from the row's upper edge.
    drawSprite(this, parts_->root, {.x = 0, .y = height(), .anchor = Anchor::bottomLeft});
    return true;
}

// Only stores the data; score and time change at the next `updateState`.
void CGuildMemberNode::setGuildMemberRaidData(CGuildMemberRaidData* raid) { raid_ = raid; }

void CGuildMemberNode::widenTo(float rowWidth) {
    Parts& parts = *parts_;
    // The buttons move by the difference to the present width, so this must come before the new
    // size is set. From 700 to 780 they go 80 to the right, and a second call with 780 moves
    // nothing.
    moveBy({parts.armyInfo, parts.entrust, parts.entrustCancel, parts.throwOut, parts.agree, parts.reject},
           {rowWidth - width(), 0});
    setContentSize({rowWidth, height()});
    parts.background->setContentSize(contentSize());
}

void CGuildMemberNode::resetState(CGuildMemberData* member) {
    // Only the player changes. The view state stays, so a row can be reused only within the same
    // kind of list.
    member_ = member;
    updateState();
}

void CGuildMemberNode::onEnter() {
    Node::onEnter();
    // Ranking, active state and raid data are set after `create` and redraw nothing themselves;
    // this brings them in.
    updateState();
}

bool CGuildMemberNode::isRanking() const {
    // Four lists are rankings: war, raid, and the two whose players needn't be of the guild.
    return viewState_ == WarRanking || viewState_ == RaidRanking || !isOfGuild();
}

bool CGuildMemberNode::isOfGuild() const { return viewState_ != PvpRanking && viewState_ != CreviceRanking; }

// ---- What follows from the list

void CGuildMemberNode::bindButtons() {
    // The handler refers to the row's own callback field and doesn't copy it, because the owner
    // assigns the callbacks only after the row is created and bound.
    auto bind = [this](Button* button, const RowCallback& callback, bool isShown) {
        button->setVisible(isShown);
        button->setClickHandler({this, [this, &callback] {
                                     game().PlayEffect(Effect::Button);
                                     callback(this);
                                 }});
    };
    bind(parts_->armyInfo, armyInfoCallback, viewState_ != GuildInfo && viewState_ != Management);
    bind(parts_->entrust, entrustCallback, viewState_ == Management);
    bind(parts_->entrustCancel, entrustCancelCallback, viewState_ == Management);
    bind(parts_->throwOut, throwOutCallback, viewState_ == Management);
    bind(parts_->agree, agreeCallback, viewState_ == JoinRequests);
    bind(parts_->reject, rejectCallback, viewState_ == JoinRequests);
}

// Must run once per row: it adds a bar to the title's text and, for rankings, moves parts by an
// offset. A second run would do both again.
void CGuildMemberNode::updateViewState() {
    constexpr float narrowWidth = 508;
    Parts& parts = *parts_;
    parts.scoreTitle->setText(parts.scoreTitle->text() + " |");
    parts.timeTitle->setVisible(showsTime());
    parts.time->setVisible(showsTime());
    if (viewState_ == GuildInfo) parts.background->setContentSize({narrowWidth, parts.background->height()});
    if (viewState_ == GuildInfo || viewState_ == PvpRanking) {
        moveToY({parts.masterMark, parts.level, parts.name}, -35.6f);
        moveToY({parts.scoreTitle, parts.score}, -72.81f);
    }
    if (viewState_ == JoinRequests) layOutJoinRequest();
    // Comes last, as it replaces the score title that was set above.
    if (isRanking()) layOutRanking();
}

void CGuildMemberNode::layOutJoinRequest() {
    Parts& parts = *parts_;
    float y = parts.armyInfo->position().y;
    // Puts the button as far to one side of `agree` as `reject` is to the other: with those at 500
    // and 600, it goes to 400.
    parts.armyInfo->setPosition(2 * parts.agree->position().x - parts.reject->position().x, y);
    parts.scoreTitle->setVisible(false);
    parts.score->setVisible(false);
    parts.timeTitle->setText(localizable("CGuildMemberNode_005"));
    // Two lines around the button's height: the name above, and the time below in place of the
    // hidden score.
    moveToY({parts.masterMark, parts.level, parts.name}, y + 15.5f);
    moveToY({parts.timeTitle, parts.time}, y - 17.5f);
}

void CGuildMemberNode::layOutRanking() {
    Parts& parts = *parts_;
    parts.scoreTitle->setText(viewState_ == PvpRanking       ? localizable("Add_honor_point01") + " |"
                              : viewState_ == CreviceRanking ? creviceScoreTitle()
                                                             : localizable("CGuildMemberNode_006"));
    parts.timeTitle->setText(localizable("CGuildMemberNode_007"));
    // Makes room for the rank, at most 105: with the level 80 to the right of the rank it is 95,
    // with 100 it would be 115 and is cut to 105.
    float roomForRank = std::min(parts.level->position().x - parts.rank->position().x + 15, 105.f);
    // The medal and the rank stay where they are. The mark has to move even where it is never
    // shown, because `updatePlayer` places the level by it.
    moveBy({parts.frame, parts.portrait, parts.masterMark, parts.level, parts.name, parts.scoreTitle, parts.score,
            parts.timeTitle, parts.time},
           {roomForRank, 0});
    // This list shows no time, so the score moves down a little into the free space.
    if (viewState_ == CreviceRanking) moveBy({parts.scoreTitle, parts.score}, {0, -8.5f});
}

// ---- What follows from the player

void CGuildMemberNode::updateState() {
    // A row still without a member keeps the layout's own texts.
    if (!member_ || !member_->player) return;
    updateButtons();
    // Lists that aren't rankings pass 0, whatever `setRanking` was given.
    showRank(parts_->medal, parts_->rank, isRanking() ? ranking_ : 0);
    updatePlayer();
    updateScoreAndTime();
}

void CGuildMemberNode::updateButtons() {
    // `entrustCancel` is left out here, as it also needs the member to be a `SubMaster`.
    for (Button* button : {parts_->armyInfo, parts_->entrust, parts_->throwOut, parts_->agree, parts_->reject})
        setButtonActive(button, isActive_);
    setButtonActive(parts_->entrustCancel, isActive_ && member_->memberType == MemberType::SubMaster);
}

void CGuildMemberNode::updatePlayer() {
    Parts& parts = *parts_;
    bool isMaster = member_->memberType == MemberType::Master;
    // Outside the guild's own lists the mark is hidden even for a master.
    bool hasMark = isOfGuild() && (isMaster || member_->memberType == MemberType::SubMaster);
    parts.masterMark->setVisible(hasMark);
    if (hasMark) {
        parts.masterMark->setFrame(
            GetPicture(formatted("Images/GuildLayer/GuildBottomLayer/09_a_guild_%s_master.png", isMaster ? "m" : "s")));
        // Mark, level and name form a chain, each placed by the one before, so the order matters.
        // It starts from the mark, which stays put, so a reused row doesn't drift.
        placeBehind(parts.level, parts.masterMark, 5);
    } else {
        // Without a mark the level starts near the mark's own place, which closes the gap.
        parts.level->setPosition(parts.masterMark->position().x + 5, parts.level->position().y);
    }
    // Set before the name is placed, since the level's text decides where the name can begin.
    parts.level->setText(formatted("Lv.%d", member_->player->userLevel));
    parts.name->setText(member_->player->nickName);
    placeBehind(parts.name, parts.level, 10);
    showPortrait(parts.portrait, *member_->player);
}

void CGuildMemberNode::updateScoreAndTime() {
    // The defaults, for lists that have no figures of their own; the branches below replace them.
    int64_t score = member_->score;
    _GAME_TIME time = member_->player->lastConnectionTime;
    if (viewState_ == WarRanking) {
        score = member_->siegeScore;
        time = member_->siegeLastPlayTime;
    } else if (viewState_ == RaidRanking) {
        // Without raid data the score is 0 and the time is the empty one, which shows as "-".
        score = raid_ ? raid_->score : 0;
        time = raid_ ? raid_->lastPlayTime : _GAME_TIME();
    } else if (auto* runner = dynamic_cast<CCreviceRankingData*>(member_.get())) {
        score = runner->creviceScore;
    }
    // A score below zero shows as 0.
    parts_->score->setText(Utility::CStringFormatter::getCommaString(std::max<int64_t>(score, 0)));
    if (showsTime()) parts_->time->setText(time == _GAME_TIME() ? "-" : timeSince(time));
}

}  // namespace GuildLayer
