#pragma once

#include "engine/scene/Node.h"

class ClippingNode;
class Sprite;
struct EmblemParts;

/// A guild's emblem around the node's position: a frame, a background that is cut to its shape, and a mark.
class GuildEmblemNode : public Node {
public:
    /// Nothing shows until a part is set.
    static RefPtr<GuildEmblemNode> create();
    static RefPtr<GuildEmblemNode> create(int frame, int background, int mark);
    GuildEmblemNode();
    ~GuildEmblemNode() override;

    // Ids count from 1; others, and the one that is set already, change nothing. A part brings the first of those with
    // it that it can't be seen without.
    void setEmblemFrameID(int id);
    void setEmblemBgID(int id);
    void setEmblemMarkID(int id);
    void setEmblemWithData(int frame, int background, int mark);

    enum class Mark { Without, With };
    /// The first of each part that is not set yet.
    void setDefaultEmblem(Mark mark);

    static constexpr int notSet = -1;
    int frameId() const { return frameId_; }
    int backgroundId() const { return backgroundId_; }
    int markId() const { return markId_; }
    /// As requests take them.
    EmblemParts parts() const;

    Callback<void(int id)> frameChanged;
    Callback<void(int id)> backgroundChanged;
    Callback<void(int id)> markChanged;

    struct Background {
        Color3 color;
        std::string pattern;  // a picture, or none
    };
    static Background backgroundOf(int id);

    /// The level by which the editor unlocks parts; 1 at first.
    static int getTempGuildLevel();
    static void setTempGuildLevel(int level);

private:
    void setStencil(int frame);
    void setEmblemColor(Color3 color);
    void setPattern(std::string_view picture);

    int frameId_ = notSet;
    int backgroundId_ = notSet;
    int markId_ = notSet;
    RefPtr<ClippingNode> field_;
    RefPtr<Node> color_;
    RefPtr<Sprite> pattern_;
    RefPtr<Sprite> mark_;
    RefPtr<Sprite> frame_;
};
