/*
 * create passes on the pointer that notBuiltYet returns for it.
 */
#include "Classes/Components/Popup/QuestPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<QuestPopupLayer> QuestPopupLayer::create() { return notBuiltYet<RefPtr<QuestPopupLayer>>(); }
