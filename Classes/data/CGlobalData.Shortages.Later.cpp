/*
 * Handles shortages and surpluses by calls of notBuiltYet alone. The callbacks passed in are not
 * called from here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::checkAddOverResource(RESOURCE_TYPE, int64_t, Callback<void(Node*)>, Node*) { notBuiltYet(); }
void CGlobalData::drawNeedBuyPopup(Node*, Callback<void()>, Callback<void()>, Lack, int64_t, Node*) { notBuiltYet(); }
void CGlobalData::NeedPopupBuy(Node*) { notBuiltYet(); }
void CGlobalData::NeedPopupClose(Node*) { notBuiltYet(); }
