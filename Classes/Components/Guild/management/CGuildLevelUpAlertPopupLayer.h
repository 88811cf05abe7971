#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

class CGuildData;

namespace GuildLayer {

/// Raises the guild's level by one, for its own score.
class CGuildLevelUpAlertPopupLayer : public GuildPopup {
public:
    /// On the war office. `raised` comes when the guild has its new level.
    static CGuildLevelUpAlertPopupLayer* show(CGuildData* guild, Callback<void()> raised);
    CGuildLevelUpAlertPopupLayer();
    ~CGuildLevelUpAlertPopupLayer() override;
    bool initWithGuild(CGuildData* guild);

private:
    void didTouchOKButton();

    RefPtr<CGuildData> guild_;
    Callback<void()> okCallback_;
};

}  // namespace GuildLayer
