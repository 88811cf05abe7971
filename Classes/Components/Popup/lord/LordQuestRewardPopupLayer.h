#pragma once

#include "Classes/common/popups/AlertPopupLayer.h"

/// Presents the reward of a quest or a collection.
class LordQuestRewardPopupLayer : public AlertPopupLayer {
public:
    /// The reward is a `MAIL_GIFT_TYPE`. The title begins both of its texts.
    static RefPtr<LordQuestRewardPopupLayer> createWithRewardInfo(std::string_view title, int reward, int subType,
                                                                  int itemId, int itemRank, int count);

private:
    bool initWithRewardInfo(std::string_view title, int reward, int subType, int itemId, int itemRank, int count);
    void drawReward(int reward, int subType, int itemId, int itemRank, int count);
    void didTouchOKButton();
};
