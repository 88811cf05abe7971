/*
 * create hands back the result of notBuiltYet, typed for this class.
 */
#include "Classes/Components/Popup/LordQuestPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<LordQuestPopupLayer> LordQuestPopupLayer::create() { return notBuiltYet<RefPtr<LordQuestPopupLayer>>(); }
