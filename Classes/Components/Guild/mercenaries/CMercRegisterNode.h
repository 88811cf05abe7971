#pragma once

#include "engine/scene/Node.h"

class CArmyRegisterData;

namespace GuildLayer {

/// One of the player's two slots: empty, or a lent card with its time, its coins and those who have hired it. It hangs
/// from the middle of its upper edge.
class CMercRegisterNode : public Node {
public:
    CMercRegisterNode(Callback<void()> registerCallback, Callback<void()> unregisterCallback);

    /// None makes it empty.
    void resetState(const CArmyRegisterData* lent);

private:
    void showTime(const CArmyRegisterData& lent);
    void drawHireLog(const CArmyRegisterData& lent);

    RefPtr<Node> root_;
};

}  // namespace GuildLayer
