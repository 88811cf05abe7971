#pragma once

#include "engine/scene/Layer.h"

class CheckBox;
class GuildEmblemNode;
class TextField;
enum class ECostType : int;

/// Founding a guild: its name, its emblem, whether everybody may join, and the price in gold or cash.
class GuildFoundLayer : public Layer {
public:
    static RefPtr<GuildFoundLayer> create();
    GuildFoundLayer();
    ~GuildFoundLayer() override;
    bool init();

private:
    bool hasEmblem() const;
    void didTouchEmblemButton();
    void didMakeEmblem(int frame, int background, int mark);

    void didTouchFoundButton();
    void didReceiveCashCallback();
    void setupGuild(ECostType costType);
    void didSetUpGuild();
    void enterGuild();

    RefPtr<TextField> nameField_;
    RefPtr<CheckBox> freeJoinBox_;
    RefPtr<GuildEmblemNode> emblem_;
};
