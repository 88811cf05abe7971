#include "Classes/common/popups/CPopupLayer.h"

#include "engine/ui/Layout.h"

namespace Utility {

CPopupLayer::CPopupLayer() = default;
CPopupLayer::~CPopupLayer() = default;

bool CPopupLayer::init() {
    if (!initWithDim(usualDim)) return false;
    root_ = createRootNode();
    if (root_) addChild(root_);
    return true;
}

RefPtr<Node> CPopupLayer::createRootNode() const { return nullptr; }

Timeline* CPopupLayer::getActionTimeline() const { return root_ ? Timeline::of(root_) : nullptr; }

}  // namespace Utility
