/*
 * create returns what notBuiltYet gives for this class's pointer type.
 */
#include "Classes/Components/Popup/LevelUpRewardPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<LevelUpRewardPopupLayer> LevelUpRewardPopupLayer::create() {
    return notBuiltYet<RefPtr<LevelUpRewardPopupLayer>>();
}
