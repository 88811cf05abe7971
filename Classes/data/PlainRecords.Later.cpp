/*
 * Gives five plain records their read and write bodies, which call notBuiltYet. Neither direction
 * touches its reader or writer, so no bytes are consumed or produced by these bodies themselves.
 */
#include "Classes/data/PlainRecords.h"

#include "Classes/common/Later.h"

void OBJECT_INFO::read(ByteReader&) { notBuiltYet(); }
void OBJECT_INFO::write(ByteWriter&) const { notBuiltYet(); }
void POPULATION_INFO::read(ByteReader&) { notBuiltYet(); }
void POPULATION_INFO::write(ByteWriter&) const { notBuiltYet(); }
void ARMY_INFO::read(ByteReader&) { notBuiltYet(); }
void ARMY_INFO::write(ByteWriter&) const { notBuiltYet(); }
void EQUIPMENT_ITEM::read(ByteReader&) { notBuiltYet(); }
void EQUIPMENT_ITEM::write(ByteWriter&) const { notBuiltYet(); }
void _stBATTLE_LOG::read(ByteReader&) { notBuiltYet(); }
void _stBATTLE_LOG::write(ByteWriter&) const { notBuiltYet(); }
