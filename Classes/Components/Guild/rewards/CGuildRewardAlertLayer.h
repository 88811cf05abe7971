#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

class Value;

namespace GuildLayer {

/// What the guild gives its members each day. It comes as mail.
class CGuildRewardAlertLayer : public GuildPopup {
public:
    /// On the war office; nothing happens without a guild.
    static void show();
    bool initWithRewards(const Value& rewards);

private:
    void drawRewards(const Value& rewards, const Node* box);
    void updateState();
    void didTouchRewardButton();
    void setWaiting(bool isWaiting);
};

}  // namespace GuildLayer
