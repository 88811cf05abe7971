#pragma once

#include "engine/scene/Node.h"

#include <optional>

class Label;

/// The war's panel: the stage and its boss, how the guild and the player stand, the time, and the rewards.
class GuildDailyDungeonReadyInfoNode : public Node {
public:
    static RefPtr<GuildDailyDungeonReadyInfoNode> createWithStageID(int stage);
    GuildDailyDungeonReadyInfoNode();
    ~GuildDailyDungeonReadyInfoNode() override;
    bool initWithStageID(int stage);

    /// A stage that is not today's shows as over. So does 0, with the looks of today's.
    void setStageID(int stage);
    /// Of each day. The time until then shows from now on.
    void setWarStartTime(int hour, int minute);

    struct Standing {
        int64_t score = 0;
        int rank = 0;
        int64_t rankedCount = 0;
    };
    void showGuildStanding(const Standing& standing);
    void showUserStanding(const Standing& standing);
    void setRewardWaiting(bool isWaiting);

    Callback<void()> rewardGetCallback;
    Callback<void()> rewardShowCallback;

private:
    void drawStage(int stage);
    void showStanding(std::string_view scoreText, std::string_view percentText, const Standing& standing);
    void remainTimeSchedule();
    void setRamainTime();
    void showTimeUntilStart();

    int stageNumber_ = -1;
    std::optional<int> startMinuteOfDay_;
    std::string descriptionTemplate_;
    RefPtr<Node> root_;
    RefPtr<Node> stage_;
    RefPtr<Label> remainTime_;
};
