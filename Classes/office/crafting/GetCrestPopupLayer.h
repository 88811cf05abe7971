#pragma once

#include "Classes/common/popups/SPopupLayer.h"

class CResourceItem;

/// Presents resource items that the player has received. Without any, it is a frame for another gift.
class GetCrestPopupLayer : public SPopupLayer {
public:
    static RefPtr<GetCrestPopupLayer> createWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items,
                                                              bool titleFlag = false);
};
