#pragma once

#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"

/// A stage's point on the map. Scripts press it as "Stage7".
class CExploreStageNode : public SelectCallbackMenuItemSprite {
public:
    enum class Status : int { Cleared = 0, Locked = 1, Next = 2 };
    enum class StageType : int { Normal = 0, Exp = 1, Gold = 2, Boss1 = 3, Boss2 = 4 };

    /// None for a stage that doesn't exist.
    static RefPtr<CExploreStageNode> createWithStageInfo(Status status, int chapter, int stage, Function handler);

    /// A locked one stays disabled.
    void setEnabled(bool enabled) override;

private:
    bool initWithStageInfo(Status status, int chapter, int stage, Function handler);
    void drawStatusDescImage();
    void drawStageTypeDescImage(const Value& entry);
    void drawChapterNStageNumber(int chapter, int stage);
    bool isBoss() const { return type_ == StageType::Boss1 || type_ == StageType::Boss2; }

    Status status_ = Status::Cleared;
    StageType type_ = StageType::Normal;
};
