#pragma once

#include "Classes/Components/Guild/ranking/GuildLists.h"
#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"

class Value;

namespace GuildLayer {

/// The best guilds for a player without one, who may also search one by its name, look at it, and join it.
class CGuildRankingLayer : public Layer, public TableSource, public TableDelegate {
public:
    static RefPtr<CGuildRankingLayer> create();
    CGuildRankingLayer();
    ~CGuildRankingLayer() override;
    virtual bool init();

    void onEnter() override;

protected:
    // ---- Which guilds it lists while nothing is searched
    virtual RefPtr<Node> createRootNode() const;
    virtual CGuildRankingWidget::EViewState rowViewState() const { return CGuildRankingWidget::EViewState::Search; }
    virtual void loadGuildListFromServer();
    virtual GuildList getGuildDataList() const { return rankedGuilds(); }
    /// From the lowest row up. The ranking comes in its order.
    virtual void sortGuildDataList(GuildList&) const {}

    Node* getRootNode() const { return root_; }
    void didLoadGuildList(int result);
    void clearSelection() { selected_ = nothing; }
    /// Sorts and shows the guilds that it has.
    void updateState();

private:
    static constexpr int nothing = -1;

    void showGuilds(GuildList guilds);
    void prepareSearchBox();
    void didEndEditing(EditBox* box, EditBox::End how);
    void didFindGuild(int result, const Value& document);
    void updateGuildInfo();
    void didTouchJoinButton(CGuildRankingWidget* row);

    int numberOfCells(TableView*) override;
    Size cellSize(TableView*, int) override;
    RefPtr<TableCell> cellAt(TableView* table, int index) override;
    void cellTouched(TableView* table, TableCell* touched) override;

    GuildList shown_;
    int selected_ = nothing;
    bool isStarted_ = false;
    RefPtr<Node> root_;
    RefPtr<Node> details_;
    RefPtr<GuildEmblemNode> emblem_;
    RefPtr<TableView> table_;
};

}  // namespace GuildLayer
