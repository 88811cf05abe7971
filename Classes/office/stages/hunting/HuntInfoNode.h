#pragma once

#include "engine/scene/Node.h"

/// The panel that tells of a hunt or a raid: its name, enemies, time and rewards.
class HuntInfoNode : public Node {
public:
    /// The first two show the same hunts, but lead to other battles.
    enum class Type : int { Destruction = 0, Defence = 1, GuildRaid = 2 };

    static RefPtr<HuntInfoNode> createWithType(Type type, const Value& stage);

private:
    bool initWithType(Type type, const Value& stage);
    void drawField(const Value& stage);
    void drawRewards(const Value& rewards);
    void drawTimeLimit(int seconds);
    void drawTitle(Type type, std::string_view name);
};
