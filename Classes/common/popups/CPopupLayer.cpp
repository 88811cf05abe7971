/*
 * Fills a dimmed pop-up from a layout file and leads its closing buttons to the same handler as
 * the back key. Further shared layouts can be added as frames, and their buttons are connected in
 * the same way.
 */
#include "Classes/common/popups/CPopupLayer.h"

#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Widgets.h"

namespace Utility {

CPopupLayer::CPopupLayer() = default;
CPopupLayer::~CPopupLayer() = default;

bool CPopupLayer::initWithLayout(std::string_view layout) {
    if (!initWithDim(usualDim)) return false;
    setName(layout);
    // A missing layout doesn't make this fail: the root stays null, nothing is added, and the
    // result is still true.
    root_ = Layouts::load(layout);
    addWithButtons(root_);
    return true;
}

void CPopupLayer::addWithButtons(Node* layout) {
    if (!layout) return;
    addChild(layout);
    for (std::string_view name : {"CloseButton", "CancelButton"})
        if (auto* button = layout->findBelow<Button>(name))
            button->setClickHandler({this, &CPopupLayer::didTouchCancelButton});
}

Node* CPopupLayer::addFrame(std::string_view layout, std::string_view title) {
    // The content is raised first, so that the frame, which is added without a z of its own, comes
    // to lie behind it.
    for (Node* content : children()) content->setZOrder(1);
    RefPtr<Node> frame = Layouts::load(layout);
    addWithButtons(frame);
    showText(frame, "TitleText", title);
    return frame;
}

Timeline* CPopupLayer::getActionTimeline() const { return root_ ? Timeline::of(root_) : nullptr; }

void CPopupLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    close();
}

}  // namespace Utility
