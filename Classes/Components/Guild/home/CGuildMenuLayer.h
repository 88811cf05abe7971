#pragma once

#include "engine/scene/Layer.h"

class Button;

namespace GuildLayer {

class GuildCardNode;

/// The side menu of the guild's home. It only tells its owner what was chosen; the tabs lock it while they load.
class CGuildMenuLayer : public Layer {
public:
    enum class EViewState : int { Members = 0, Mercenaries = 1, Store = 2, Skills = 3, None = 4 };
    static RefPtr<CGuildMenuLayer> create(EViewState viewState);
    CGuildMenuLayer();
    ~CGuildMenuLayer() override;
    bool initWithViewState(EViewState viewState);

    EViewState getViewState() const { return viewState_; }
    /// Calls `eventCallback`, also for the view that is chosen already.
    void resetState(EViewState viewState);
    /// Without a guild, it keeps what it shows.
    void updateViewState();

    Callback<void(EViewState chosen)> eventCallback;
    Callback<void()> managerCallback;
    Callback<void()> dropOutCallback;

    void onEnter() override;

private:
    Button* button(std::string_view name);
    void didTouchManagerButton();
    void didReceiveMenuState(const Value& state);

    EViewState viewState_ = EViewState::None;
    RefPtr<GuildCardNode> card_;
};

}  // namespace GuildLayer
