#pragma once

#include "Classes/common/popups/SPopupLayer.h"

class CHeroData;

/// All the player's heroes side by side, for him to pick the one who goes exploring. The current hero stays at home.
class CExploreChoiceHeroPopupLayer : public SPopupLayer {
public:
    static RefPtr<CExploreChoiceHeroPopupLayer> create();
    bool init() override;

    /// When it has closed.
    Callback<void(CHeroData* hero)> choiceCallback;

private:
    void add_HeroList(Node* list, const CHeroData& hero, int index);
    void choose(int heroId);
};
