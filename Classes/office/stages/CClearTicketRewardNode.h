#pragma once

#include "engine/scene/Node.h"

class CStageRewardInfo;

namespace WarLayer {

/// What one sweep has brought.
class CClearTicketRewardNode : public Node {
public:
    static RefPtr<CClearTicketRewardNode> create();

    /// Without a reward it shows only its number. The first one that it gets pops in, icon by icon.
    void reset(int index, const CStageRewardInfo* reward);

private:
    bool init();
    void drawIcons(const CStageRewardInfo& reward);

    RefPtr<Node> layoutRoot_;
    RefPtr<Node> iconHolder_;
    bool animateOnFill_ = true;
};

}  // namespace WarLayer
