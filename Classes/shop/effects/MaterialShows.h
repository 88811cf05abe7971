#pragma once

#include "Classes/shop/effects/EffectShow.h"

// The two effects that use up a selection of cards inside the war office. They draw onto the parent of their
// `EffectScene`, over the office's panel, and what they have drawn there goes by itself.

/// The materials of a level-up turn into gold, and streak into the card at the lower left.
class LevelUpShow : public EffectShow {
public:
    void play();

private:
    void drawCard(int index, Vec2 place);
    void endArmyLevelUpEffect();
};

/// Cards or items that are broken down glow, crack and burst.
class CrackShow : public EffectShow {
public:
    void play(Size slot, const std::vector<EffectScene::Cracked>& cards, const std::map<int, Vec2>& targets,
              EffectScene::CrackKind kind);

private:
    void end();
};
