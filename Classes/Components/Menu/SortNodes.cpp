/*
 * Builds rows of one or two select boxes and turns a pick in either into a single report of filter
 * and sort. The node classes differ in the options they fill in; addFilterBox and addSortBox make
 * the boxes from them, and both end in addBox. That places the box in the scene and also records
 * it, so that setEnabledButtons reaches it.
 */
#include "Classes/Components/Menu/SortNodes.h"

#include "engine/data/Format.h"

constexpr float boxOffset = 75;

static std::string filterPicture(std::string_view word) { return formatted("00_common_list_btn_%s.png", word); }

void AbstractionSortNode::addFilterBox(const SelectBoxNode::Options& options, int filter, std::string_view name) {
    // The picked key goes into the filter's place, so picking 3 reports (3, -1).
    addBox(SelectBoxNode::createWithButtonList(options, filter, SelectBoxNode::Arrows::No, name), -boxOffset,
           {this, [this](int key) { reportCallback(key, unchanged); }});
}

void AbstractionSortNode::addSortBox(int sort) {
    constexpr const char* orders[] = {"ui_txt_btn_sort_new.png", "ui_txt_btn_sort_rank.png", "ui_txt_btn_sort_lv.png"};
    SelectBoxNode::Options options;
    // Two neighbouring keys share a picture: 2 and 3 both divide to 1 and show the rank. The
    // arrows tell them apart.
    for (int key = 0; key < 2 * std::ssize(orders); ++key) options[key] = orders[key / 2];
    addBox(SelectBoxNode::createWithButtonList(options, sort, SelectBoxNode::Arrows::Yes, "SortButton"), boxOffset,
           {this, [this](int key) { reportCallback(unchanged, key); }});
}

void AbstractionSortNode::addBox(SelectBoxNode* box, float x, Callback<void(int)> changed) {
    box->setPosition(x, 0);
    box->changeCallback = std::move(changed);
    addChild(box);
    boxes_.push_back(box);
}

void AbstractionSortNode::setEnabledButtons(bool enabled) {
    for (SelectBoxNode* box : boxes_) box->setEnabledButtons(enabled);
}

// ---- Armies

RefPtr<ArmySortNode> ArmySortNode::createWithType(int filter, int sort) {
    return makeWith<ArmySortNode>(&ArmySortNode::initWithType, filter, sort);
}

bool ArmySortNode::initWithType(int filter, int sort) {
    // The options are sorted by key, so SORT_BASIC_TYPE with its 999 is listed last.
    addFilterBox({{1, filterPicture("warrior")},
                  {2, filterPicture("archer")},
                  {3, filterPicture("magician")},
                  {SORT_BASIC_TYPE, filterPicture("basic")}},
                 filter);
    addSortBox(sort);
    return true;
}

// ---- Equipment

RefPtr<EquipItemSortNode> EquipItemSortNode::createWithType(int slotGroup, int filter, int sort,
                                                            const CHeroData* hero) {
    return makeWith<EquipItemSortNode>(&EquipItemSortNode::initWithType, slotGroup, filter, sort, hero);
}

bool EquipItemSortNode::initWithType(int slotGroup, int filter, int sort, const CHeroData* hero) {
    constexpr const char* types[] = {"sword", "bow", "stick", "suit", "armor", "mail", "necklace", "ring", "brooch"};
    constexpr int typesInAGroup = 3;
    SelectBoxNode::Options options;
    // Without a hero the options stay empty. The box is still added, but its list does not open.
    if (hero) {
        // Integer division finds the group: type 4 gives 4 / 3 = 1, so "armor" belongs to slot
        // group 1. The key stays the index in the whole table, not the place within the group.
        for (int type = 0; type < std::ssize(types); ++type)
            if (type / typesInAGroup == slotGroup) options[type] = filterPicture(types[type]);
        options[SORT_BASIC_TYPE] = filterPicture("basic");
    }
    addFilterBox(options, filter);
    addSortBox(sort);
    return true;
}

// ---- All of a rank

RefPtr<SelectAllNode> SelectAllNode::createWithType(int selectedKey, Kind kind) {
    return makeWith<SelectAllNode>(&SelectAllNode::initWithType, selectedKey, kind);
}

bool SelectAllNode::initWithType(int selectedKey, Kind kind) {
    constexpr int grades = 6;
    SelectBoxNode::Options options;
    // Keys run from 1 to 6 but the pictures from 00 to 05: grade 2 has key 3 and, for armies,
    // "ui_unit_rank_02.png".
    for (int grade = 0; grade < grades; ++grade)
        options[grade + 1] =
            formatted(kind == Kind::Equipment ? "ui_item_rank_%02d.png" : "ui_unit_rank_%02d.png", grade);
    addFilterBox(options, selectedKey, "SelectAllButton");
    return true;
}
