#pragma once

#include "engine/scene/Node.h"

class Label;
class Sprite;

/// The level that a card will reach and its way to the next. It runs through all levels between one preview and
/// another.
class LevelUpGauge : public Node {
public:
    /// It stands where the card does, and blinks above that level.
    LevelUpGauge(int level, float percent);
    ~LevelUpGauge() override;

    void drawArmyLevelUpGage(int level, float percent);

    void update(float seconds) override;

private:
    Vec2 barPlace(float percent) const;
    void setArmyLevelUpGage_level(int step);
    void setBlinking(bool blinks);

    const int startLevel_;
    int level_;
    bool blinks_ = false;
    RefPtr<Sprite> frame_, bar_;
    RefPtr<Label> levelLabel_, percentLabel_;
};
