#pragma once

#include "Classes/village/people/Walker.h"

/// The wandering merchant, who strolls through the village and praises his goods.
class CSecretUnit : public Walker {
public:
    /// From this level of the player on he is seen.
    static constexpr int firstLevel = 10;

    void SetUNIT();
    /// Says one of his lines, above all buildings: he often walks behind one.
    void SetTalk();

private:
    void updateframe(float seconds);
    void placeBubble();

    WeakPtr<Node> bubble_;
    Vec2 overHead_;      // where it hangs
    float silence_ = 0;  // seconds that he has been seen since he last spoke
};
