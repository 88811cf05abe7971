/*
 * createWithRewardInfo reads neither the title nor the five numbers, and returns what notBuiltYet
 * gives for its pointer type.
 */
#include "Classes/Components/Popup/LordQuestRewardPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<LordQuestRewardPopupLayer> LordQuestRewardPopupLayer::createWithRewardInfo(std::string_view, int, int, int, int,
                                                                                  int) {
    return notBuiltYet<RefPtr<LordQuestRewardPopupLayer>>();
}
