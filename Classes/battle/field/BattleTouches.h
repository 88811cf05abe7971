#pragma once

#include "Classes/battle/BattlePart.h"
#include "engine/base/Geometry.h"

#include <vector>

class AllTouchesListener;
class Touch;

/// Fingers on the field: they steer the hero while he is there, and drag the map otherwise.
class BattleTouches : public BattlePart {
public:
    /// Switched off at first.
    explicit BattleTouches(kelMorBattleScene* owner);
    void setTouch(bool on);
    /// Forgets the fingers that are down.
    void initBattleTouch();

    /// A finger is held on the field, between the HUD's rows of buttons.
    bool isHeld() const { return heroMove_; }
    enum class Steering { None, Left, Right };
    Steering steering() const;
    /// For commands from outside, in place of a finger.
    void steer(Steering way);

    /// Every frame: tells a flick from a finger that has come to rest.
    void update(float seconds) { sinceDrag_ += seconds; }

private:
    struct Finger {
        int id;
        Vec2 place;
    };

    void aboutToBeDestroyed() override;
    void onTouchesBegan(const std::vector<Touch*>& touches);
    void onTouchesMoved(const std::vector<Touch*>& touches);
    void onTouchesEnded(const std::vector<Touch*>& touches);
    void drag(Vec2 to);
    void RevisionMapLayer();

    WeakPtr<AllTouchesListener> touchListener_;
    std::vector<Finger> fingers_;  // two at most
    Vec2 lastPoint_;
    Vec2 lastStep_;
    float sinceDrag_ = 0;
    bool dragged_ = false;
    bool heroMove_ = false;
    bool rightHalf_ = false;
};
