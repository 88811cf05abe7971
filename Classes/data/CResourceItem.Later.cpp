/*
 * Gives init and updateResource bodies that just call notBuiltYet.
 */
#include "Classes/data/CResourceItem.h"

#include "Classes/common/Later.h"

void CResourceItem::init(int, int, int) { notBuiltYet(); }
void CResourceItem::updateResource() { notBuiltYet(); }
