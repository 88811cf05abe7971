#pragma once

#include "Classes/common/popups/SPopupLayer.h"

class CResourceItem;

/// Presents resource items that the player has received, five in a row. Without any, it is a frame for another gift.
class GetCrestPopupLayer : public SPopupLayer {
public:
    enum class Title { MysteryReward, RandomReward };
    static RefPtr<GetCrestPopupLayer> createWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items,
                                                              Title title = Title::MysteryReward);
    bool initWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items, Title title);
};
