#pragma once

#include "engine/scene/Node.h"

#include <optional>

class CGuildStoreSkillData;
class Label;
class ProgressPicture;

/// A bought skill above the guild hall: its icon, which darkens as its time runs, and the time that is left.
class CGuildObjectSkillNode : public Node {
public:
    static RefPtr<CGuildObjectSkillNode> create();
    /// In every frame. Without a skill it is empty.
    void updateState(const CGuildStoreSkillData* skill);

private:
    void drawSkill(int type);
    void showTime(int secondsLeft);

    std::optional<int> type_;
    std::optional<int> secondsLeft_;
    int64_t keepingTime_ = 0;
    WeakPtr<Label> time_;
    WeakPtr<ProgressPicture> ring_;
};
