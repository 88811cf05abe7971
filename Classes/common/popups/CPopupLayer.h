#pragma once

#include "Classes/common/popups/Popup.h"
#include "engine/ui/Layout.h"

#include <string_view>

namespace Utility {

/// A pop-up whose content comes from a layout file, after which it is named:
///
///     if (!initWithLayout("RankSelectPopupLayer")) return false;
///     part<Button>("OKButton")->setClickHandler({this, &CRankSelectPopupLayer::didTouchOKButton});
class CPopupLayer : public Popup {
public:
    CPopupLayer();
    ~CPopupLayer() override;

    /// Closes it audibly: the back key, and the "CloseButton" or "CancelButton" of its layouts.
    void didTouchCancelButton() override;

    /// The layout; none when it is missing.
    Node* getRootNode() const { return root_; }
    /// The movements that came with the layout, or none.
    Timeline* getActionTimeline() const;

protected:
    bool initWithLayout(std::string_view layout);
    /// From a layout that several pop-ups share, behind what it has so far. None when that is missing.
    Node* addFrame(std::string_view layout, std::string_view title);
    /// Of its own layout.
    template <class T = Node>
    T* part(std::string_view name) const {
        return Layouts::part<T>(root_, name);
    }

private:
    void addWithButtons(Node* layout);

    RefPtr<Node> root_;
};

}  // namespace Utility
