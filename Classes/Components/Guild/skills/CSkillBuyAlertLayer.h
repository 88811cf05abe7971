#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

namespace GuildLayer {

/// Offers a skill's next level for the player's cash or the guild's score. It takes neither itself.
class CSkillBuyAlertLayer : public GuildPopup {
public:
    /// On the war office.
    static CSkillBuyAlertLayer* show(int skillType, int level);
    bool initWithSkill(int skillType, int level);

    /// It has closed by then.
    Callback<void()> cashCallback, scoreCallback;

private:
    void showPrices(int skillType);
    void answer(const Callback<void()>& callback);
};

}  // namespace GuildLayer
