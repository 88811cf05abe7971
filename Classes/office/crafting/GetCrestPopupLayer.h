#pragma once

#include "Classes/common/drawing/BorrowedSheets.h"
#include "Classes/common/popups/SPopupLayer.h"

class CResourceItem;

/// Presents resource items that the player has received, five in a row. Without any, it is a frame for another gift.
class GetCrestPopupLayer : public SPopupLayer {
public:
    /// With the flag its title speaks of a random reward, without it of a mystery.
    static RefPtr<GetCrestPopupLayer> createWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items,
                                                              bool titleFlag = false);
    bool initWithResourceItems(const std::vector<RefPtr<CResourceItem>>& items, bool titleFlag);
    void cleanup() override;

private:
    BorrowedSheets sheets_;
};
