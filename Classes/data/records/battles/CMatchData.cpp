/*
 * Turns equipment into plain rows for an opponent and builds whole pieces from them on request.
 * Both ways copy, so a built piece can change without touching its row.
 */
#include "Classes/data/records/battles/CMatchData.h"

#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/state/CGlobalData.h"

_stItemDat _stItemDat::of(const CEquipItem& item) {
    return {item.itemKey, item.itemId, item.grade, item.level, item.baseValue, item.options};
}

void _stItemDat::read(ByteReader& reader) {
    auto item = make<CEquipItem>();
    item->read(reader);
    *this = of(*item);
}

CMatchData::CMatchData() = default;
CMatchData::~CMatchData() = default;

void CMatchData::init() { *this = CMatchData(); }

RefPtr<CEquipItem> CMatchData::makeItem(int64_t itemKey) const {
    auto found = std::ranges::find(items, itemKey, &_stItemDat::itemKey);
    // A key of 0 or less gives nothing, even when a row carries it.
    if (itemKey <= 0 || found == items.end()) return nullptr;
    auto item = make<CEquipItem>();
    item->initData(found->itemId, found->grade, found->level);
    item->baseValue = found->baseValue;
    item->options = found->options;
    // The rows lack the table values. Without levelUpValue, value() would ignore the item's level.
    game().SetEquipItemInfo(item);
    return item;
}
