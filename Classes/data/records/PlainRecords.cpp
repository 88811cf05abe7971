/*
 * Gives each plain record one field list, which its read runs through a FieldReader and its write
 * through a FieldWriter. Order, widths and gaps of a list are the stored format: a change makes
 * records written earlier load with shifted values. The lists take auto& so that they accept a
 * const record when writing and a changeable one when reading.
 */
#include "Classes/data/records/PlainRecords.h"

#include "Classes/data/records/PackedFields.h"

// 11 bytes: two for the year, one each for month to second, four for the microseconds.
static void timeFields(auto& time, auto& packed) {
    packed(time.year);
    packed(time.month);
    packed(time.day);
    packed(time.hour);
    packed(time.minute);
    packed(time.second);
    packed(time.microseconds);
}

// 64 bytes, which must match OBJECT_INFO::packedSize: 19 up to itemCount, 11 for the time, 30 from
// runTime to helpKey, then the gap of 2 and two single bytes.
static void objectFields(auto& object, auto& packed) {
    packed(object.objectId);
    packed(object.objectKey);
    packed(object.objectType);
    packed(object.state);
    packed(object.level);
    packed(object.itemCount);
    timeFields(object.startTime, packed);
    packed(object.runTime);
    packed(object.x);
    packed(object.y);
    packed(object.direction);
    packed(object.layerIndex);
    packed(object.workerKey);
    packed(object.helpKey);
    packed.gap(2);
    packed(object.helpStarted);
    packed(object.recordType);
}

// 8 + 1 + 2 + 2 + 8 + 1 + 2 = 24 bytes, as POPULATION_INFO::packedSize says.
static void villagerFields(auto& villager, auto& packed) {
    packed(villager.villagerKey);
    packed(villager.kind);
    packed(villager.x);
    packed(villager.y);
    packed(villager.buildingKey);
    packed(villager.workState);
    packed(villager.exploreIndex);
}

static void armyFields(auto& army, auto& packed) {
    packed(army.armyId);
    packed(army.level);
    packed(army.attackSlot);
    packed(army.grade);
    packed(army.armyKey);
    packed(army.exp);
}

static void itemFields(auto& item, auto& packed) {
    packed(item.itemKey);
    packed(item.itemId);
    packed.gap(1);
    packed(item.grade);
    packed(item.wearerSlot);
    packed.gap(2);
    packed(item.baseValue);
    // Stored in eight bytes though the field is an int. Reading narrows it, and writing widens it
    // again.
    packed.template as<int64_t>(item.wearerHeroId);
    packed(item.level);
}

// The name has a fixed 256 bytes, so an entry has the same size however short its name is.
static void battleFields(auto& battle, auto& packed) {
    packed(battle.state);
    packed.text(battle.name, 256);
    packed(battle.amount);
    packed(battle.emoticonId);
    timeFields(battle.time, packed);
    packed.gap(1);
}

void OBJECT_INFO::read(ByteReader& reader) {
    FieldReader packed(reader);
    objectFields(*this, packed);
}
void OBJECT_INFO::write(ByteWriter& writer) const {
    FieldWriter packed(writer);
    objectFields(*this, packed);
}

void POPULATION_INFO::read(ByteReader& reader) {
    FieldReader packed(reader);
    villagerFields(*this, packed);
}
void POPULATION_INFO::write(ByteWriter& writer) const {
    FieldWriter packed(writer);
    villagerFields(*this, packed);
}

void ARMY_INFO::read(ByteReader& reader) {
    FieldReader packed(reader);
    armyFields(*this, packed);
}
void ARMY_INFO::write(ByteWriter& writer) const {
    FieldWriter packed(writer);
    armyFields(*this, packed);
}

void EQUIPMENT_ITEM::read(ByteReader& reader) {
    FieldReader packed(reader);
    itemFields(*this, packed);
}
void EQUIPMENT_ITEM::write(ByteWriter& writer) const {
    FieldWriter packed(writer);
    itemFields(*this, packed);
}

void _stBATTLE_LOG::read(ByteReader& reader) {
    FieldReader packed(reader);
    battleFields(*this, packed);
}
void _stBATTLE_LOG::write(ByteWriter& writer) const {
    FieldWriter packed(writer);
    battleFields(*this, packed);
}
