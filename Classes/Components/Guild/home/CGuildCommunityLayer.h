#pragma once

#include "Classes/Components/Guild/home/CGuildMenuLayer.h"

namespace GuildLayer {

/// A member's home in his guild: the side menu, the tab that it has chosen, and the bottom bar.
class CGuildCommunityLayer : public Layer {
public:
    using EViewState = CGuildMenuLayer::EViewState;
    /// It begins with the members.
    static RefPtr<CGuildCommunityLayer> create();
    bool init();

    /// The tab that is shown already stays as it is.
    void resetState(EViewState viewState);

    void onEnter() override;

private:
    static RefPtr<Node> createContentLayer(EViewState viewState);
    void didUpdateGuildState();
    void didReceiveManagerCallback();
    void didReceiveWarCallback();
    static void didReceiveDropOutCallback();
    static void didReceiveDropOutOKCallback();

    EViewState viewState_ = EViewState::None;
    RefPtr<CGuildMenuLayer> menu_;
    RefPtr<Node> content_;
};

}  // namespace GuildLayer
