#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class Value;

namespace GuildLayer {

/// What the guild gives its members each day. It comes as mail.
class CGuildRewardAlertLayer : public Utility::CPopupLayer {
public:
    /// On the war office; nothing happens without a guild.
    static void show();
    bool initWithRewards(const Value& rewards);

    void didTouchRewardButton();
    void didTouchCloseButton();
    void didTouchCancelButton() override { didTouchCloseButton(); }

private:
    RefPtr<Node> createRootNode() const override;
    void drawRewards(const Value& rewards, const Node* box);
    void updateState();
    void setWaiting(bool isWaiting);
};

}  // namespace GuildLayer
