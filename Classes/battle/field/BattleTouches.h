#pragma once

#include "Classes/battle/BattlePart.h"
#include "engine/base/Geometry.h"

#include <vector>

class AllTouchesListener;
class Touch;

/// Fingers that came down on the field, between the HUD's rows of buttons. While the hero is there, the last of them
/// steers him to the half of the screen where it came down; otherwise they drag the map.
class BattleTouches : public BattlePart {
public:
    /// Switched off at first.
    explicit BattleTouches(kelMorBattleScene* owner);
    void setTouch(bool on);
    /// Forgets the fingers that are down.
    void initBattleTouch();

    enum class Steering { None, Left, Right };
    Steering steering() const { return steering_; }
    /// For commands from outside, in place of a finger.
    void steer(Steering way) { steering_ = way; }
    bool isHeld() const { return steering_ != Steering::None; }

    /// Every frame: tells a flick from a finger that has come to rest.
    void update(float seconds) { sinceDrag_ += seconds; }

private:
    struct Finger {
        int id;
        Steering way;
    };

    void aboutToBeDestroyed() override;
    void onTouchesBegan(const std::vector<Touch*>& touches);
    void onTouchesMoved(const std::vector<Touch*>& touches);
    void onTouchesEnded(const std::vector<Touch*>& touches);
    void onTouchesCancelled(const std::vector<Touch*>& touches);
    void RevisionMapLayer();

    WeakPtr<AllTouchesListener> touchListener_;
    std::vector<Finger> fingers_;  // two at most
    Steering steering_ = Steering::None;
    Vec2 lastStep_;
    float sinceDrag_ = 0;
    bool dragged_ = false;
};
