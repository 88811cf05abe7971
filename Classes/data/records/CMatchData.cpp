/*
 * Turns equipment items into the plain values of a match, and resets the match record by assigning
 * a new one.
 */
#include "Classes/data/records/CMatchData.h"

#include "Classes/data/records/CEquipItem.h"
#include "Classes/data/records/CGateData.h"

_stItemDat _stItemDat::of(const CEquipItem& item) {
    return {item.itemKey, item.itemId, item.grade, item.level, item.baseValue, item.options};
}

// Reading through a temporary CEquipItem leaves the packed layout to that class alone.
void _stItemDat::read(ByteReader& reader) {
    auto item = make<CEquipItem>();
    item->read(reader);
    *this = of(*item);
}

CMatchData::CMatchData() = default;
CMatchData::~CMatchData() = default;

void CMatchData::init() { *this = CMatchData(); }
