#pragma once

#include "Classes/common/popups/CPopupLayer.h"

namespace GuildLayer {

/// Offers a skill's next level for the player's cash or the guild's score. It takes neither itself.
class CSkillBuyAlertLayer : public Utility::CPopupLayer {
public:
    /// On the war office.
    static CSkillBuyAlertLayer* show(int skillType, int level);
    bool initWithSkill(int skillType, int level);

    /// It has closed by then.
    Callback<void()> cashCallback, scoreCallback;

    /// Its close button.
    void didTouchCancelButton() override;

protected:
    RefPtr<Node> createRootNode() const override;

private:
    void showPrices(int skillType);
    void answer(const Callback<void()>& callback);
};

}  // namespace GuildLayer
