#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

#include <string_view>

namespace GuildLayer {

/// The alert of the founding screen: a notice, or the choice between the price in cash and in gold. It takes neither.
class CGuildSetupAlertLayer : public GuildPopup {
public:
    enum class EViewState : int { Notice = 0, Payment = 1 };
    /// On the war office.
    static CGuildSetupAlertLayer* show(EViewState viewState, std::string_view title, std::string_view message);
    bool initWithViewState(EViewState viewState, std::string_view title);

    // Each button closes it. The back key is its close button.
    Callback<void()> okCallback;
    Callback<void()> closeCallback;
    Callback<void()> cashCallback;
    Callback<void()> goldCallback;
    void didTouchCancelButton() override;

private:
    void showPrices();
};

}  // namespace GuildLayer
