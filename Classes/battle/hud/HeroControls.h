#pragma once

#include "engine/scene/Node.h"

#include <vector>

class CSkillDat;
class MenuItemSprite;
class ProgressPicture;
class Sprite;
class kelMorBattleScene;

/// The lower right corner: first the button that calls the hero, then his skills and his fever.
class HeroControls : public Node {
public:
    HeroControls(kelMorBattleScene* scene, int heroId);
    ~HeroControls() override;

    /// The button that calls him, unless he is there already.
    void offerHero();
    void ViewHeroButton(bool show);
    void doAppearSKUI();
    void appearWithLight();
    void slideOut();

    /// Brings the buttons to the state of the battle. Only what has changed is touched.
    void refresh();
    /// Until the next `refresh`.
    void disable();
    void flashFever();
    void hideFeverButton();

private:
    struct SkillButton {
        RefPtr<CSkillDat> skill;
        int index = 0;  // among the hero's skills
        RefPtr<MenuItemSprite> button;
        RefPtr<ProgressPicture> coolDown;
        int secondsLeft = -1;
        bool ready = false;
    };

    void initHeroButton();
    void initFeverButton(int heroId);
    void initSkillButtons();
    void setFeverButton();
    void setSkillButton(SkillButton& each);
    void skillButtonCB(int index);
    void showStance(bool second);

    const WeakPtr<kelMorBattleScene> scene_;
    RefPtr<MenuItemSprite> heroButton_;
    RefPtr<Sprite> panel_;
    std::vector<SkillButton> skillButtons_;
    RefPtr<Sprite> feverFrame_;
    RefPtr<ProgressPicture> feverProgress_;
    RefPtr<Sprite> feverFlash_;
    RefPtr<MenuItemSprite> feverButton_;
};
