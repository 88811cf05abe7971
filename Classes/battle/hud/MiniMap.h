#pragma once

#include "engine/scene/Node.h"

class Sprite;
enum class BattleMode : int;
struct BattleState;

/// The plate at the top of a battle. It shows the time that is left and, by the mode, where everybody stands, the
/// sectors of a stage, or how the fight against a guild's boss goes.
class MiniMap : public Node {
public:
    static RefPtr<MiniMap> create(BattleMode mode);
    MiniMap();
    ~MiniMap() override;

    /// Every played frame. Only what has changed is touched.
    virtual void drawMiniMap(const BattleState& battle) = 0;

protected:
    /// With a flash for each of the last seconds.
    void drawClock(const BattleState& battle);
    void drawCover();

    RefPtr<Sprite> plate_;

private:
    void flashCountdown();

    int shownSeconds_ = -1;
};
