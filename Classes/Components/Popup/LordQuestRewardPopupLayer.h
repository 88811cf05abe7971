#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

/// Presents the reward of a quest or a collection.
class LordQuestRewardPopupLayer : public AlertPopupLayer {
public:
    /// The reward is a `MAIL_GIFT_TYPE`.
    static RefPtr<LordQuestRewardPopupLayer> createWithRewardInfo(std::string_view title, int reward, int subType,
                                                                  int itemId, int itemRank, int count);
};
