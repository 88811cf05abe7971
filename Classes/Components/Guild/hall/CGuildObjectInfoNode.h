#pragma once

#include "engine/scene/Node.h"

#include <array>

class CGuildData;
class CGuildObjectSkillNode;
class GuildEmblemNode;
class Label;

/// Above the guild hall: the name and emblem of the player's guild, and the skills that he has bought.
class CGuildObjectInfoNode : public Node {
public:
    static RefPtr<CGuildObjectInfoNode> create();
    CGuildObjectInfoNode();
    ~CGuildObjectInfoNode() override;

    /// In every frame; it touches only what has changed.
    void updateState();

private:
    void showEmblem(const CGuildData* guild);
    void showSkills();

    RefPtr<Label> name_;
    RefPtr<GuildEmblemNode> emblem_;
    std::array<int, 3> emblemIds_{};
    std::array<RefPtr<CGuildObjectSkillNode>, 3> skills_;
};
