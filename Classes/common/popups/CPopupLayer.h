#pragma once

#include "Classes/common/popups/Popup.h"

class Timeline;

namespace Utility {

/// A pop-up whose content comes from a layout file:
///
///     RefPtr<Node> CRankSelectPopupLayer::createRootNode() const { return Layouts::load("RankSelectPopupLayer"); }
class CPopupLayer : public Popup {
public:
    CPopupLayer();
    ~CPopupLayer() override;

    /// The layout, for `Layouts::part`; none when it is missing.
    Node* getRootNode() const { return root_; }
    /// The movements that came with the layout, or none.
    Timeline* getActionTimeline() const;

protected:
    virtual bool init();
    virtual RefPtr<Node> createRootNode() const;

private:
    RefPtr<Node> root_;
};

}  // namespace Utility
