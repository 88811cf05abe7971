#pragma once

#include "Classes/Components/Menu/SelectBoxNode.h"

class CHeroData;

/// The select boxes above a list of cards or items: the filter on the left, the sort order on the right.
class AbstractionSortNode : public Node {
public:
    /// The filter that lets everything through.
    static constexpr int SORT_BASIC_TYPE = 999;
    static constexpr int unchanged = -1;

    /// One of the two is `unchanged`. It may remove or replace this node.
    Callback<void(int filter, int sort)> reportCallback;

    void setEnabledButtons(bool enabled);

protected:
    void addFilterBox(const SelectBoxNode::Options& options, int filter, std::string_view name = "FilterButton");
    /// The "SortButton": 0 and 1 by age, 2 and 3 by rank, 4 and 5 by level.
    void addSortBox(int sort);

private:
    void addBox(SelectBoxNode* box, float x, Callback<void(int)> changed);

    std::vector<RefPtr<SelectBoxNode>> boxes_;
};

/// Filters by the soldier type, 1 to 3.
class ArmySortNode : public AbstractionSortNode {
public:
    static RefPtr<ArmySortNode> createWithType(int filter, int sort);
    bool initWithType(int filter, int sort);
};

/// Filters by the item type: 0 to 2 among weapons (slot group 0), 3 to 5 among armours, 6 to 8 among accessories.
/// Without a hero there is nothing to filter by.
class EquipItemSortNode : public AbstractionSortNode {
public:
    static RefPtr<EquipItemSortNode> createWithType(int slotGroup, int filter, int sort, const CHeroData* hero);
    bool initWithType(int slotGroup, int filter, int sort, const CHeroData* hero);
};

/// The "SelectAllButton" picks all cards or items of one rank. It reports that as the filter: the grade and 1.
class SelectAllNode : public AbstractionSortNode {
public:
    enum class Kind : int { Armies = 0, Equipment = 1 };
    static RefPtr<SelectAllNode> createWithType(int selectedKey, Kind kind);
    bool initWithType(int selectedKey, Kind kind);
};
