#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

class TextWidget;

namespace GuildLayer {

/// The question before joining a guild, and the notices after it.
class CGuildJoinAlertLayer : public GuildPopup {
public:
    /// A notice has only OK, which the back key presses too.
    enum class EViewState : int { Notice = 0, Question = 1 };
    /// On the war office.
    static CGuildJoinAlertLayer* show(EViewState viewState, Callback<void()> onOK = {});
    bool initWithViewState(EViewState viewState);

    TextWidget* getMessageText() const;
    /// With colours inside it, where the plain message would stand, and so many points smaller.
    void setRichMessage(std::string_view text, Size area, int shrink = 0);

    void didTouchCancelButton() override;

private:
    void didTouchOKButton();

    EViewState viewState_ = EViewState::Notice;
    Callback<void()> okCallback_;
};

}  // namespace GuildLayer
