/*
 * Lists players for one of several modes, such as friends, requests, recommendations, search or
 * helpers against an attack, with buttons to suit the mode. The constructor picks the rows from
 * the game state; later changes go through rows_ and refresh(), which reloads the table and the
 * count. Each button sends a request whose reply is owned by the game state and holds the list
 * weakly, so the shared records change even after the list has gone. A successful call for help
 * also sends helpAsked, which other popups listen to.
 */
#include "Classes/Components/Popup/friends/CFriendTableView.h"

#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Events.h"

#include <algorithm>

using namespace PopupParts;
using Players = CFriendTableView::Players;

namespace {

enum FriendType { HasAsked = 1, IsFriend = 2 };

constexpr int mostFriends = 50;
constexpr int mostDeletionsADay = 11;
constexpr int lowestHelperLevel = 10;
constexpr Size rowSize{943, 110};
constexpr std::string_view requestsChanged = "NotificationCenter_UpdateLordFriendNoticeIcon";

FriendInfo& friendInfo() { return *game().friendInfo; }

// The list comes in as a copy and is thinned out here, so the caller's list in the game state
// stays whole.
Players those(Players players, auto fits) {
    std::erase_if(players, [&](const FriendData* player) { return !fits(*player); });
    return players;
}

Players ofType(FriendType type) {
    return those(friendInfo().friends, [=](const FriendData& player) { return player.friendType == type; });
}

Players rowsOf(FRIEND_LIST_TABLE_TYPE mode) {
    // A search has nothing to show at first; its rows come in later through setData().
    if (mode == FRIEND_TABLE_SEARCH) return {};
    if (mode != FRIEND_TABLE_RECOMMEND) return ofType(mode == FRIEND_TABLE_REQUESTS ? HasAsked : IsFriend);
    // Players who have already been asked are left out of the recommendations, whether the request
    // went through or the answer merely counted as asked.
    return those(friendInfo().recommended,
                 [](const FriendData& player) { return !friendInfo().hasRequested(player.accountId); });
}

std::vector<int64_t> idsOf(const Players& players) {
    std::vector<int64_t> ids;
    for (const FriendData* player : players) ids.push_back(player->accountId);
    return ids;
}

/// Why the server doesn't pass a request on.
struct Obstacle {
    int result;
    std::string_view notice;
    // When true, the player is remembered as asked although the request was refused, so later
    // recommendation lists leave him out.
    bool countsAsAsked;
};
// A result that is neither 0 nor in this table is a real failure for applyFriend(): it calls
// failed() and leaves the row alone.
constexpr Obstacle obstacles[] = {
    {Result::AskedFriendAlready, "CFriendTableView_009", true},
    {Result::FriendsAlready, "CFriendTableView_010", true},
    {Result::HasTooManyFriends, "CFriendTableView_011", false},
    {Result::HasTooManyRequests, "CFriendTableView_012", false},
};

}  // namespace

CFriendTableView* CFriendTableView::fill(Node* area, FRIEND_LIST_TABLE_TYPE mode, CBattleLogData* log) {
    // The recommendations keep 54 free under the list and the search keeps 35 free above it. The
    // table is therefore 406 - 54 = 352 high in the first case and 406 - 35 = 371 in the second.
    float below = mode == FRIEND_TABLE_RECOMMEND ? 54 : 0, above = mode == FRIEND_TABLE_SEARCH ? 35 : 0;
    drawBox(area, "05_main_friend_scrollbg_bg.png", {974, 436 - below}, {area->width() / 2, below}, Anchor::bottom);

    auto list = make<CFriendTableView>(mode, log);
    // The area keeps the list alive from here on, so the returned pointer is good only as long as
    // the list hangs there.
    area->addChild(list);
    list->drawTitle();
    list->updateListCountLb();
    list->setTableView({rowSize.width, 406 - below - above}, {17, 4 + below}, rowSize,
                       static_cast<int>(list->rows_.size()), 1, ScrollDirection::Vertical);
    if (mode == FRIEND_TABLE_FRIENDS || mode == FRIEND_TABLE_HELP) {
        list->drawSortButton(area, "SortByLoginButton", 716, "09_a_list_btn_txt01.png", SORT_LAST_LOGIN_DESC,
                             SORT_LAST_LOGIN_ASC);
        list->drawSortButton(area, "SortByLevelButton", 887, "09_a_list_btn_txt07.png", SORT_LEVEL_ASC,
                             SORT_LEVEL_DESC);
    }
    return list;
}

CFriendTableView::CFriendTableView(FRIEND_LIST_TABLE_TYPE mode, CBattleLogData* log)
    : mode_(mode), log_(log), rows_(rowsOf(mode)) {
    // The attacker may himself be a friend, and he can't be asked for help against his own attack.
    if (log) std::erase_if(rows_, [=](const FriendData* player) { return player->accountId == log->attackerId; });
}
CFriendTableView::~CFriendTableView() = default;

void CFriendTableView::drawTitle() {
    if (mode_ == FRIEND_TABLE_FRIENDS) return;
    _putTextScale(this, 33, mode_ == FRIEND_TABLE_SEARCH ? 401 : 420,
                  localizable(formatted("CFriendTableView_%03d", mode_ - FRIEND_TABLE_HELP)),
                  {.size = 18, .color = {96, 78, 42}, .align = Align::Left}, mode_ == FRIEND_TABLE_SEARCH ? 615 : 830);
}

void CFriendTableView::drawSortButton(Node* area, std::string_view name, int x, std::string_view caption,
                                      SortType first, SortType second) {
    MenuItemSprite* button =
        SetButton(area, "09_a_list_btn01", {}, {.name = name, .x = x, .y = area->height() - 31, .z = frontZ});
    drawSprite(button, caption, {.x = 72});
    Sprite* arrow = drawSprite(button, "09_a_list_arrow.png", {.x = 137, .scale = 0.7f});
    // The callback is set last because it needs the arrow, which in turn needs the button as its
    // parent. The arrow's flip is the only memory of the order: the first press flips it and sorts
    // by the first order, the next one flips it back and uses the second.
    button->setCallback({this, [=, this] {
                             game().PlayEffect(mode_ == FRIEND_TABLE_HELP ? Effect::Select : Effect::Button);
                             arrow->setFlipY(!arrow->isFlippedY());
                             sortDatas(arrow->isFlippedY() ? first : second);
                         }});
}

void CFriendTableView::updateListCountLb() {
    // Note and label are made on the first call and reused afterwards, since each refresh comes
    // through here.
    if (!emptyNote_) emptyNote_ = drawEmptyNote(this, {490, 218}, "EmptyList_Friends");
    // An empty search shows no note, as it is also empty before anything has been searched for.
    emptyNote_->setVisible(rows_.empty() && mode_ != FRIEND_TABLE_SEARCH);
    // This relies on the order of the modes: those after FRIEND_TABLE_REQUESTS have no limit to
    // show and get no count.
    if (mode_ > FRIEND_TABLE_REQUESTS) return;
    if (!countLabel_)
        countLabel_ = _putStr(this, 950, 420, "", {.size = 19, .color = {61, 35, 13}, .align = Align::Right});
    countLabel_->setText(formatted("%d/%d", std::ssize(rows_), mostFriends));
}

// ---- The rows

void CFriendTableView::setData(Players rows) {
    rows_ = std::move(rows);
    refresh();
}

void CFriendTableView::sortDatas(SortType order) {
    if (order == SORT_LAST_LOGIN_ASC || order == SORT_LAST_LOGIN_DESC)
        std::ranges::sort(rows_, {}, &FriendData::lastConnectionTime);
    else
        std::ranges::sort(rows_, {}, &FriendData::userLevel);
    // Rows are first sorted upwards by the chosen field, and the two DESC orders then turn the
    // result round.
    if (order == SORT_LAST_LOGIN_DESC || order == SORT_LEVEL_DESC) std::ranges::reverse(rows_);
    refresh();
}

void CFriendTableView::refresh() {
    // The new count must be set before the reload, because cellAt() takes rows_[index] without a
    // check.
    setMaxSell(static_cast<int>(rows_.size()));
    tableView()->reload(TableView::Scroll::Stay);
    updateListCountLb();
}

void CFriendTableView::remove(const FriendData* player) {
    // The row is found by its record and not by an index, so a late reply still hits the right
    // one. If the record is no longer listed, nothing is removed.
    std::erase(rows_, player);
    refresh();
}

RefPtr<TableCell> CFriendTableView::cellAt(TableView*, int index) {
    constexpr Color4 brown{93, 53, 7};
    constexpr TextStyle small{.size = 18, .color = {143, 88, 24}, .align = Align::Left};
    constexpr float middle = rowSize.height / 2;
    FriendData* player = rows_[index];
    RefPtr<TableCell> cell = TableCell::create(rowSize);
    Node* box = drawRowBox(cell, index, rowSize, rowSize.middle());
    box->setColor(index % 2 ? Color3{241, 217, 170} : Color3{217, 195, 152});

    Sprite* photo = drawSprite(box, "09_a_list_bar_photo.png", {.x = 56});
    // The face is scaled to the width of the photo frame. The test keeps a picture without a width
    // from causing a division by zero.
    if (Sprite* face = drawSprite(photo, heroFace(player->profileId, player->cardLevel)); face->width() > 0)
        face->setScale(photo->width() / face->width());
    _putStrFont(box, 118, middle + 19, player->nickName, {.size = 22, .color = brown, .align = Align::Left});
    drawBox(box, "05_main_friend_line01.png", {447, 0}, {118, middle}, Anchor::left);
    _putStr(box, 540, 32, timeSince(player->lastConnectionTime), small.aligned(Align::Right));
    _putStr(box, 118, 32, formatted("Lv.%d %s", player->userLevel, getCivilString(player->civil)), small);
    drawButtons(box, player);
    return cell;
}

/// From the right to the left.
void CFriendTableView::drawButtons(Node* box, FriendData* player) {
    constexpr std::string_view green = "ui_pop_list_btn01.png", blue = "ui_pop_list_btn02.png";
    constexpr Color3 done{130, 130, 130};
    // Each button takes the current x and moves it 110 to the left for the next: 943 - 62 = 881,
    // then 771, then 661. The order of the add() calls is thus the order from the right edge.
    float x = rowSize.width - 62;
    auto add = [&](std::string_view name, std::string_view picture, std::string_view caption,
                   void (CFriendTableView::*action)(FriendData*)) {
        // The reference keeps the player's record alive for the button even after the row's list
        // has been replaced.
        auto press = [this, action, player = RefPtr(player)] {
            game().PlayEffect(Effect::Button);
            (this->*action)(player);
        };
        return drawCaptionedButton(box, picture, caption, {this, press},
                                   {.name = name, .x = std::exchange(x, x - 110)});
    };

    if (mode_ == FRIEND_TABLE_FRIENDS) {
        add("DeleteButton", blue, "05_main_friend_delete_btn.png", &CFriendTableView::deleteFriend);
        MenuItem* take = add("TakeButton", green, "05_main_friend_getgift_btn2.png", &CFriendTableView::take);
        MenuItem* give = add("GiveButton", green, "05_main_friend_sendgift_btn2.png", &CFriendTableView::give);
        // Taking needs a gift that waits, so a flag of 0 disables it. Giving is the other way
        // round: there a flag of 0 means it is still possible.
        if (player->takeFlag == 0) disable(take, done);
        if (player->giveFlag != 0) disable(give, done);
    } else if (mode_ == FRIEND_TABLE_HELP) {
        MenuItem* help = add("AskHelpButton", blue, "ui_btn_txt_help_call.png", &CFriendTableView::askForHelp);
        // Friends below level 10 stay in the list, but they can't be called.
        if (player->userLevel < lowestHelperLevel) disable(help, {100, 100, 100});
    } else if (mode_ == FRIEND_TABLE_REQUESTS) {
        add("RefuseButton", blue, "05_main_friend_reject_btn.png", &CFriendTableView::refuse);
        add("AcceptButton", green, "05_main_friend_accept_btn.png", &CFriendTableView::accept);
    } else if (player->accountId != CWebClient::getInstance()->accountId) {
        add("AskButton", green, "05_main_friend_ask_btn.png", &CFriendTableView::ask);
    }
}

// ---- Friendship points. Here and below the game state owns the replies: they count even when the list has gone.

void CFriendTableView::giveToAll() {
    givePoints(those(rows_, [](const FriendData& player) { return player.giveFlag == 0; }));
}

void CFriendTableView::takeFromAll() {
    takePoints(those(rows_, [](const FriendData& player) { return player.takeFlag == 1; }));
}

void CFriendTableView::givePoints(const Players& players) {
    // The reply marks exactly the players who were sent, from its own copy, even if the rows have
    // changed in the meantime.
    CWebClient::ask(&game(), [list = WeakPtr(this), players](int result) {
        if (result != 0) return;
        for (FriendData* player : players) player->giveFlag = 1;
        if (list) list->refresh();
    })->GiveNTakePoint(idsOf(players), FRIEND_SHIP_POINT_TYPE::Give);
}

void CFriendTableView::takePoints(const Players& players) {
    CWebClient::ask(&game(), [list = WeakPtr(this), players](int result) {
        if (result != 0) return;
        for (FriendData* player : players) player->takeFlag = 0;
        // Each player taken from adds 1 to the hero's acting count, so taking from 7 friends at
        // once adds 7.
        game().addCurrentHeroActingCount(static_cast<int>(players.size()));
        if (list) list->refresh();
    })->GiveNTakePoint(idsOf(players), FRIEND_SHIP_POINT_TYPE::Take);
}

// ---- Friendships

void CFriendTableView::deleteFriend(FriendData* player) {
    // The counter goes up with each successful deletion below. Once it stands at 11, the notice
    // comes without asking the server, and it is the same one that a refusal brings.
    if (game().userPoint->friendCheerups >= mostDeletionsADay) return notice("CFriendTableView_004");
    CWebClient::ask(&game(), [list = WeakPtr(this), player = RefPtr(player)](int result) {
        if (result != 0) return notice("CFriendTableView_004");
        ++game().userPoint->friendCheerups;
        if (list) list->remove(player);
    })->DeleteFriend(player, FRIEND_LIST_TYPE::Friends);
}

void CFriendTableView::accept(FriendData* player) {
    // Only accepted friends count towards the 50; players who have merely asked are in the same
    // list but have another type.
    if (std::ssize(ofType(IsFriend)) >= mostFriends) return notice("CFriendTableView_005");
    CWebClient::ask(&game(), [list = WeakPtr(this), player = RefPtr(player)](int result) {
        // If the server says they are friends already, the goal is reached, so it is treated like
        // a success.
        bool isFriend = result == 0 || result == Result::FriendsAlready;
        if (isFriend) player->friendType = IsFriend;
        if (result == Result::TooManyFriends) notice("CFriendTableView_005");
        // The request also leaves the list when there are too many friends, though the player
        // doesn't become one. After other failures it stays and can be tried again.
        if (list && (isFriend || result == Result::TooManyFriends)) list->remove(player);
        // Sent whatever the result was, so that whoever shows the open requests can look again.
        Events::send(requestsChanged);
    })->AddFriend(player, FRIEND_LIST_TYPE::Friends);
}

void CFriendTableView::refuse(FriendData* player) {
    CWebClient::ask(&game(), [list = WeakPtr(this), player = RefPtr(player)](int result) {
        if (list && result == 0) list->remove(player);
        Events::send(requestsChanged);
    })->DeleteFriend(player, FRIEND_LIST_TYPE::Requests);
}

void CFriendTableView::applyFriend(FriendData* player, Turned turned, Callback<void()> done, Callback<void()> failed) {
    // The list of friends also holds players who have asked for friendship themselves, so they too
    // are caught here and no request goes out. The player still counts as asked, and done() runs
    // at once, without waiting for a reply.
    if (std::ranges::count(friendInfo().friends, player->accountId, &FriendData::accountId) > 0) {
        notice("CFriendTableView_013");
        friendInfo().addRequestFriend(player->accountId);
        if (turned == Turned::Goes) remove(player);
        return done();
    }
    CWebClient::ask(&game(), [=, list = WeakPtr(this), player = RefPtr(player)](int result) {
        const Obstacle* obstacle = std::ranges::find(obstacles, result, &Obstacle::result);
        // This must come before the obstacle is used: past this line, a result other than 0 is
        // sure to have an entry in the table.
        if (result != 0 && obstacle == std::end(obstacles)) return failed();
        if (result == 0)
            std::erase(friendInfo().recommended, player);
        else
            notice(obstacle->notice);
        if (result == 0 || obstacle->countsAsAsked) friendInfo().addRequestFriend(player->accountId);
        // A request that went through always takes its row away. A refused one does so only with
        // Turned::Goes, which a run through the whole list depends on.
        if (list && (result == 0 || turned == Turned::Goes)) list->remove(player);
        // Refusals listed in the table end here too, so a run goes on to the next player after
        // them.
        done();
    })->AddFriend(player, FRIEND_LIST_TYPE::Requests);
}

void CFriendTableView::allApplyFriend(Callback<void()> done) {
    // The run ends when the rows are used up. Each step removes the front row, so three rows make
    // three steps, one after another.
    if (rows_.empty()) return done();
    // The next step waits 0.1 after the last one is settled. It also starts from a fresh call, so
    // a row of players settled without the server doesn't nest deeper and deeper.
    auto next = [this, done] { callAfter(0.1f, this, [this, done] { allApplyFriend(done); }); };
    // The caller's done serves as the failure callback as well: an unknown error stops the run
    // with rows left over, and the caller is told in the same way.
    applyFriend(rows_.front(), Turned::Goes, {this, next}, done);
}

void CFriendTableView::askForHelp(FriendData* player) {
    // The reply works on the log and the game state alone, so it doesn't need the list, which may
    // have closed by then.
    CWebClient::ask(&game(), [log = log_](int result) {
        if (result != 0) return;
        ++log->helpRequestCount;
        // The log has to be out of battleLogs before the event goes out, because the battle book
        // redraws its rows from there as soon as it hears it.
        std::erase(game().battleLogs, log);
        Events::send(helpAsked);
    })->SendHelpRevenge(player->accountId, log_);
}
