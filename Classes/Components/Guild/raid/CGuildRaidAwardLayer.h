#pragma once

#include "Classes/data/records/GameTime.h"
#include "engine/scene/Layer.h"

class Value;

namespace GuildLayer {

/// The records of one raid's stage among all guilds. One without an id has not been set yet.
struct STRaidAwardInfo {
    STRaidAwardInfo() = default;
    explicit STRaidAwardInfo(const Value& json);

    struct Guild {
        int64_t id = 0;
        std::string name;
        int emblemFrame = 0;
        int emblemBackground = 0;
        int emblemMark = 0;
    };
    struct Member {
        int64_t id = 0;
        std::string name;
        int cardId = 0;
        int64_t score = 0;
    };

    Guild firstClear;
    _GAME_TIME firstClearTime;
    Guild shortestClear;
    int64_t shortestClearSeconds = 0;
    Member bestFight;
    Member bestTotal;
};

/// The raid's hall of fame: a slot for each of the four records.
class CGuildRaidAwardLayer : public Layer {
public:
    static RefPtr<CGuildRaidAwardLayer> create() { return make<CGuildRaidAwardLayer>(); }
    CGuildRaidAwardLayer();

    void updateViewState(const STRaidAwardInfo& records);

private:
    RefPtr<Node> root_;
};

}  // namespace GuildLayer
