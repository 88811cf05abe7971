#pragma once

#include "Classes/common/drawing/CMyTableView.h"

#include <optional>

/// The grid of one kind of an emblem's parts, with a lock on those that the guild is too low for. A part's id is one
/// more than its slot.
class CGuildEmblemPartsTableView : public CMyTableView {
public:
    enum class PartsType : int { Frame = 0, Background = 1, Mark = 2 };
    static RefPtr<CGuildEmblemPartsTableView> create(PartsType type);
    bool initWithType(PartsType type);

    /// The part under a point of the screen.
    std::optional<int> slotAt(Vec2 point) const;
    bool isUnlocked(int slot) const;
    /// Moves the marker.
    void selectSlot(int slot);

    RefPtr<TableCell> cellAt(TableView* table, int row) override;

private:
    int needLevel(int slot) const;
    Node* draw_Item(Node* cell, int slot) const;
    Vec2 getPartsSlotPosition(int slot) const;

    PartsType type_ = PartsType::Frame;
    int partCount_ = 0;
    WeakPtr<Node> marker_;
};
