#pragma once

#include "Classes/common/drawing/CMyTableView.h"

#include <map>

class ResourceItemSlotSprite;

/// The workshop's grid of all crests and essences, with how many the player has of each. It doesn't scroll.
class CResourceItemTableView : public CMyTableView {
public:
    /// Which items are bright.
    enum class ViewType { Owned = 1, Composable = 2 };

    static RefPtr<CResourceItemTableView> create();
    bool init() override;

    void setViewType(ViewType type);
    /// Counts and colours anew, and no covers.
    void refresh();

    /// The item under a point of the screen, or 0.
    int itemIdAt(Vec2 point) const;
    /// None for an item that isn't shown.
    ResourceItemSlotSprite* getItemSlotWithId(int id) const;
    /// (0, 0) for such an item.
    Vec2 getItemSlotWolrdPosition(int id) const;

private:
    RefPtr<TableCell> cellAt(TableView* table, int row) override;
    void updateSlotViewType(ResourceItemSlotSprite& slot) const;

    ViewType viewType_ = ViewType::Owned;
    std::vector<int> ids_;
    std::map<int, WeakPtr<ResourceItemSlotSprite>> slotMap_;
};
