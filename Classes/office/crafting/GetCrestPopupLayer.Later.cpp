/*
 * Answers a request for the received-items pop-up with notBuiltYet(), using neither the items nor
 * the flag.
 */
#include "Classes/office/crafting/GetCrestPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<GetCrestPopupLayer> GetCrestPopupLayer::createWithResourceItems(const std::vector<RefPtr<CResourceItem>>&,
                                                                       bool) {
    return notBuiltYet<RefPtr<GetCrestPopupLayer>>();
}
