#pragma once

#include "engine/scene/Layer.h"

class GuildDailyDungeonStageNode;

/// The map of the guild war's stages, of which one is open each day. The calendar says which, until the server has.
class GuildDailyDungeonStageChoiceLayer : public Layer {
public:
    static RefPtr<GuildDailyDungeonStageChoiceLayer> create();
    GuildDailyDungeonStageChoiceLayer();
    ~GuildDailyDungeonStageChoiceLayer() override;
    bool init();

private:
    void loadGuildWarInfoFromServer();
    void didLoadWarInfo(int result);
    /// 0 for none.
    void setOpenStage(int stage);
    void remainSchedule();
    void setRemainTime();
    int secondsUntilOpen(int stage) const;
    void didReceiveSelectCallback();

    int openStage_ = 0;
    int calendarStage_ = 0;  // at the last look
    std::vector<RefPtr<GuildDailyDungeonStageNode>> markers_;
};
