/*
 * Holds a resource's id, count and type; init changes them locally, and updateResource passes the
 * item to the server client.
 */
#include "Classes/data/CResourceItem.h"

#include "Classes/net/CWebClient.h"

void CResourceItem::init(int resource, int count, int type) {
    resourceId = resource;
    resourceCount = count;
    itemType = type;
}

void CResourceItem::updateResource() { CWebClient::getInstance()->UpdateUserItem(this); }
