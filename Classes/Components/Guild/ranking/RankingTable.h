#pragma once

#include "engine/ui/TableView.h"

namespace GuildLayer {

/// A ranking with the best at the top, which scrolls to there or to the player's own row.
class RankingTable : public Node, public TableSource {
public:
    void adjustFocusOnTop() { adjustFocus(0); }
    /// To the top when he is not listed.
    void adjustFocusOnUserIndex();

    Size cellSize(TableView*, int) override { return {0, rowHeight}; }

protected:
    static constexpr float rowHeight = 110;

    /// Over a part of a layout, which hangs from its upper left corner. The layout's "EmptyText" stands for a list
    /// without rows.
    void addTableOver(Node* root, std::string_view name);
    /// From a layout of its own, with a "ContentScrollView".
    void loadLayout(std::string_view name);
    void reload();

private:
    virtual bool isOwnRow(int index) const = 0;
    /// Brings a row as near to the middle as it can get.
    void adjustFocus(int index);

    RefPtr<TableView> table_;
    RefPtr<Node> emptyText_;
};

}  // namespace GuildLayer
