#pragma once

#include "engine/scene/Node.h"

#include <cstdint>

class CBattleUnit;
class Label;
class Sprite;
struct _WAR_HERO_INFO;

/// The face and the hit points of the player's hero. It waits beside the screen until he comes.
class HeroPanel : public Node {
public:
    explicit HeroPanel(const _WAR_HERO_INFO& hero);
    ~HeroPanel() override;

    void slideIn();
    /// Only a change is drawn.
    void showHp(const CBattleUnit& hero);

private:
    RefPtr<Sprite> bar_;
    RefPtr<Label> myHeroHpLabel_;
    int64_t hp_ = -1;
    int64_t maxHp_ = -1;
};
