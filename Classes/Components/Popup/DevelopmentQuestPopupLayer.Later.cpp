/*
 * Both functions go straight to notBuiltYet, and the outcome of a purchase is not read.
 */
#include "Classes/Components/Popup/DevelopmentQuestPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<DevelopmentQuestPopupLayer> DevelopmentQuestPopupLayer::create() {
    return notBuiltYet<RefPtr<DevelopmentQuestPopupLayer>>();
}
void DevelopmentQuestPopupLayer::onPurchaseFinished(bool) { notBuiltYet(); }
