#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class Sprite;

namespace WarLayer {

/// What the sweeps of a stage have brought, a row for each. Without sweeps it is an empty frame for others to fill.
class CClearTicketRewardPopupLayer : public Utility::CPopupLayer {
public:
    static RefPtr<CClearTicketRewardPopupLayer> create(int sweeps);
    /// On the running scene, where the back key finds it.
    void show();

    Node* getContainer() const;
    Sprite* getTitleImage() const;
    void onTouchCloseButton();

private:
    bool initWithSweeps(int sweeps);
    void drawRows(int sweeps);
    RefPtr<Node> createRootNode() const override;
    void takeCodeAway() override;
};

}  // namespace WarLayer
