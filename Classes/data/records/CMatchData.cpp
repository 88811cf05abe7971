#include "Classes/data/records/CMatchData.h"

#include "Classes/data/records/CEquipItem.h"
#include "Classes/data/records/CGateData.h"

void _stItemDat::read(ByteReader& reader) {
    auto item = make<CEquipItem>();
    item->read(reader);
    *this = {item->itemKey, item->itemId, item->grade, item->level, item->baseValue, std::move(item->options)};
}

CMatchData::CMatchData() = default;
CMatchData::~CMatchData() = default;

void CMatchData::init() { *this = CMatchData(); }
