#pragma once

#include "engine/base/Ref.h"

/// An entry of the game state: a card, an item, a guild. Unlike other objects it can be copied, with all its fields;
/// the copy has no owner yet: `RefPtr<CEquipItem> before = make<CEquipItem>(*item);`
class Record : public Ref {
public:
    Record() = default;
    Record(const Record&) : Ref() {}
    Record& operator=(const Record&) { return *this; }
};
