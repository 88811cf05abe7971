/*
 * Fills a counted item and reports its count to the server. Reading a packed record also sets
 * itemType back to 0, init's default, since the record holds only id and count.
 */
#include "Classes/data/records/cards/CResourceItem.h"

#include "Classes/net/CWebClient.h"
#include "engine/data/Bytes.h"

void CResourceItem::init(int resource, int count, int type) {
    resourceId = resource;
    resourceCount = count;
    itemType = type;
}

void CResourceItem::read(ByteReader& reader) {
    auto id = reader.read<int32_t>();
    init(id, reader.read<int32_t>());
}

void CResourceItem::updateResource() { CWebClient::getInstance()->UpdateUserItem(this); }
