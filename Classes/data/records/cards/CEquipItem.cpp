/*
 * Fills a piece of equipment from plain values or from the server's packed record, whose fields
 * have to be read in exactly this order.
 */
#include "Classes/data/records/cards/CEquipItem.h"

#include "engine/data/Bytes.h"

void CEquipItem::initData(int item, int itemGrade, int itemLevel) {
    itemId = item;
    grade = itemGrade;
    level = itemLevel;
}

void CEquipItem::read(ByteReader& reader) {
    itemKey = reader.read<int64_t>();
    itemId = reader.read<int32_t>();
    reader.skip(1);
    grade = reader.read<uint8_t>();
    baseValue = reader.read<int32_t>();
    level = reader.read<uint8_t>();
    effectValue = reader.read<uint8_t>();
    locked = reader.read<bool>();

    options.resize(3);
    for (int i = 0; i < 3; ++i) {
        int type = reader.read<uint8_t>();
        // The record has the minimum first, but the initializer names maxValue first and evaluates
        // in that order, so the minimum is read beforehand.
        int minimum = reader.read<int16_t>();
        options[i] = {.optionType = type, .index = i, .maxValue = reader.read<int16_t>(), .minValue = minimum};
    }
}
