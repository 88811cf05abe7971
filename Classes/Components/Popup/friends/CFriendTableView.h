#pragma once

#include "Classes/common/drawing/CMyTableView.h"

#include <vector>

class CBattleLogData;
class FriendData;
class Label;

enum FRIEND_LIST_TABLE_TYPE : int {
    FRIEND_TABLE_FRIENDS = 0,
    FRIEND_TABLE_HELP = 1,
    FRIEND_TABLE_REQUESTS = 2,
    FRIEND_TABLE_RECOMMEND = 3,
    FRIEND_TABLE_SEARCH = 4,
};

/// A list of players, with the buttons of its mode. The rows are the game state's own records.
class CFriendTableView : public CMyTableView {
public:
    using Players = std::vector<RefPtr<FriendData>>;
    enum SortType { SORT_LAST_LOGIN_ASC, SORT_LAST_LOGIN_DESC, SORT_LEVEL_DESC, SORT_LEVEL_ASC };

    static constexpr Size areaSize{976, 494};
    /// Posted when a friend has been called for help, and the log has left the list.
    static constexpr std::string_view helpAsked = "Notification_Update_BattleHelp";

    /// Fills an area of that size with a list, its ground and, for friends, the buttons that sort it. The log is the
    /// attack that help is wanted against.
    static CFriendTableView* fill(Node* area, FRIEND_LIST_TABLE_TYPE mode, CBattleLogData* log = nullptr);
    CFriendTableView(FRIEND_LIST_TABLE_TYPE mode, CBattleLogData* log);
    ~CFriendTableView() override;

    const Players& rows() const { return rows_; }
    void setData(Players rows);
    void sortDatas(SortType order);

    void giveToAll();
    void takeFromAll();
    /// Asks all rows to be friends, one after the other, until none is left or the server fails.
    void allApplyFriend(Callback<void()> done);

private:
    enum class Turned { Stays, Goes };

    void drawTitle();
    void drawSortButton(Node* area, std::string_view name, int x, std::string_view caption, SortType first,
                        SortType second);
    void updateListCountLb();
    void refresh();
    void remove(const FriendData* player);

    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void drawButtons(Node* box, FriendData* player);

    void give(FriendData* player) { givePoints({player}); }
    void take(FriendData* player) { takePoints({player}); }
    void givePoints(const Players& players);
    void takePoints(const Players& players);
    void deleteFriend(FriendData* player);
    void accept(FriendData* player);
    void refuse(FriendData* player);
    void ask(FriendData* player) { applyFriend(player, Turned::Stays, {}, {}); }
    void askForHelp(FriendData* player);
    /// `turned` is what becomes of the row of one who can't be asked.
    void applyFriend(FriendData* player, Turned turned, Callback<void()> done, Callback<void()> failed);

    const FRIEND_LIST_TABLE_TYPE mode_;
    const RefPtr<CBattleLogData> log_;
    Players rows_;
    RefPtr<Label> countLabel_;
    RefPtr<Label> emptyNote_;
};
