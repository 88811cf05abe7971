#pragma once

#include "Classes/Components/Guild/members/CGuildMemberNode.h"
#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"

namespace GuildLayer {

class CSortOrderNode;

/// The members of the player's guild below its notice: the first tab of its home, and the base of its management.
class CGuildMemberLayer : public Layer, public TableSource {
public:
    static RefPtr<CGuildMemberLayer> create();
    CGuildMemberLayer();
    ~CGuildMemberLayer() override;
    bool initWithLayout(std::string_view layout);

    /// The lowest row first.
    const std::vector<RefPtr<CGuildMemberData>>& members() const { return members_; }

    /// The first time, it asks the server.
    void onEnter() override;
    int numberOfCells(TableView*) override { return static_cast<int>(members_.size()); }
    Size cellSize(TableView*, int) override { return {0, rowHeight}; }
    RefPtr<TableCell> cellAt(TableView* table, int index) override;

protected:
    /// What is listed: all that differs between the members and those who want to join.
    struct Listing {
        std::string_view title;
        /// The first two entries of the drop-down sort by this, the others by the time since a player was seen.
        int (*key)(const CGuildMemberData& member);
        std::string_view keyPicture;
        std::string_view timePicture;
    };
    /// It is empty until `showList`, and sorted by the first entry.
    void beginListing(const Listing& listing);
    void showList(std::vector<RefPtr<CGuildMemberData>> members);
    void removeGuildMemberNode(const CGuildMemberData* member);
    void loadGuildMemberDataFromServer();

    virtual void updateViewState();
    virtual CGuildMemberNode::EViewState rowState() const { return CGuildMemberNode::EViewState::Members; }
    virtual RefPtr<CGuildMemberNode> createGuildMemberNode();
    /// Whether the buttons of his row can be pressed.
    virtual bool isActive(const CGuildMemberData& member) const;

    RefPtr<TableView> table_;
    /// The game state lacks some while they load, when the server has refused them, and when one was just accepted.
    bool knowsAllMembers_ = false;

private:
    static constexpr float rowHeight = 110;

    void didLoadMembers(int result);
    void didReceiveSortCallback(int entry);
    void sortGuildMemberDataList();

    bool hasEntered_ = false;
    Listing listing_{};
    int sortType_ = 0;
    std::vector<RefPtr<CGuildMemberData>> members_;
    RefPtr<CSortOrderNode> sortOrder_;
};

}  // namespace GuildLayer
