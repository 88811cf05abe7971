#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"
#include "engine/base/Geometry.h"

#include <optional>

class CBattleUnit;

/// Decides when a battle is over, and shows its last moments until the report takes over.
class BattleFinish : public BattlePart {
public:
    using BattlePart::BattlePart;

    enum class GiveUp { No, Yes };
    /// Also brings a stage's bosses and its next sector, when the field is clear.
    void doGameOverCheck(GiveUp giveUp = GiveUp::No);

    bool hasLivingEnemies() const;
    /// True when a stage's very last enemy has just died.
    bool checkSlowAction() const;
    /// A close-up of him in slow motion; then play goes on.
    void setSlowAction(CBattleUnit* unit);
    /// One frame of the close-up, or of the camera's last pan.
    void doSlowAction();

private:
    enum class Focus { MyFront, MyGate, EnemyGate };
    struct End {
        BattleOutcome outcome;
        Focus focus = Focus::MyFront;
    };
    enum class Step { Pan, SlowDown, CloseUp, SpeedUp };

    std::optional<End> checkModeRule();
    std::optional<End> checkStage();
    std::optional<End> checkCrevice();
    bool isFieldClear() const;
    void end(const End& how);
    void poseUnits();
    void pan();
    Vec2 slowPlace() const;
    void slowDown();
    void closeUp();
    void speedUp();

    bool ended_ = false;
    Step step_ = Step::Pan;
    float stepTimer_ = 0;
    Focus endFocus_ = Focus::MyFront;
    WeakPtr<CBattleUnit> slowUnit_;
};
