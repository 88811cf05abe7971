#pragma once

#include "engine/scene/Node.h"

/// The panel that tells of one stage: its name, enemies and rewards. Its arrows lead through the chapter. The stage
/// that it shows is the chosen one of the stage record.
class CExploreStageInfoNode : public Node {
public:
    static RefPtr<CExploreStageInfoNode> createWithStageNumer(int chapter, int stage);
    Callback<void(int stage)> stageChangedCallback;

private:
    bool initWithStageNumer(int chapter, int stage);
    void drawLayout(int stage);
    void drawField(const Value& entry);
    void drawRewards(const Value& rewards);
    void drawTitle(const Value& entry);
    void drawArrows();
    void drawDescription(const Value& entry);
    void moveStage(int step);

    int chapter_ = 0;
    int stage_ = 0;
};
