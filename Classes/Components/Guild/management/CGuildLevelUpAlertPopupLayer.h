#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class CGuildData;

namespace GuildLayer {

/// Raises the guild's level by one, for its own score.
class CGuildLevelUpAlertPopupLayer : public Utility::CPopupLayer {
public:
    /// On the war office. `raised` comes when the guild has its new level.
    static CGuildLevelUpAlertPopupLayer* show(CGuildData* guild, Callback<void()> raised);
    CGuildLevelUpAlertPopupLayer();
    ~CGuildLevelUpAlertPopupLayer() override;
    bool initWithGuild(CGuildData* guild);

    void didTouchOKButton();
    void didTouchCancelButton() override;

protected:
    RefPtr<Node> createRootNode() const override;

private:
    void drawLine(Vec2 place, std::string_view markup);

    RefPtr<CGuildData> guild_;
    Callback<void()> okCallback_;
};

}  // namespace GuildLayer
