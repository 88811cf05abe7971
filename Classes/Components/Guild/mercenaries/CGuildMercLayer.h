#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

class CAllMercLayer;
class CMyMercLayer;

/// The mercenaries' tab of the guild's home: the cards that the player lends, or those of the whole guild.
class CGuildMercLayer : public Layer {
public:
    enum class EViewState : int { Mine = 0, All = 1 };

    static RefPtr<CGuildMercLayer> create();
    CGuildMercLayer();
    ~CGuildMercLayer() override;

    void updateViewState(EViewState state);
    void onEnter() override;

private:
    void updateSummaries();

    RefPtr<Node> root_;
    RefPtr<CMyMercLayer> mine_;
    RefPtr<CAllMercLayer> all_;
};

}  // namespace GuildLayer
