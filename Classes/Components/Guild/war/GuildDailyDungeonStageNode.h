#pragma once

#include "engine/scene/Node.h"

/// One stage on the map of the guild war: open, with its boss and the way in, or closed, with the time until its day.
class GuildDailyDungeonStageNode : public Node {
public:
    enum class Status : int { Closed = 0, Open = 1 };
    /// At its place on the map.
    static RefPtr<GuildDailyDungeonStageNode> createWithStageID(int stage, Status status);
    bool initWithStageID(int stage, Status status);

    int stageNumber() const { return stageNumber_; }
    Status status() const { return status_; }
    void setStatus(Status status);
    /// For a closed one.
    void setRemainTime(std::string_view text);

    Callback<void()> selectCallback;

private:
    void drawLayout();
    void setFlipX(bool isFlipped);
    void drawBossIcon();
    void drawBossTexts();
    void toggleBubble();

    int stageNumber_ = 0;
    Status status_ = Status::Closed;
    RefPtr<Node> root_;
};
