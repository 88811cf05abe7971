#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

class CGuildData;
class EditBox;

namespace GuildLayer {

/// Gives the guild another name, for cash.
class CGuildNameEditPopupLayer : public GuildPopup {
public:
    /// On the war office. `renamed` comes when the guild has its new name.
    static CGuildNameEditPopupLayer* show(CGuildData* guild, Callback<void()> renamed);
    CGuildNameEditPopupLayer();
    ~CGuildNameEditPopupLayer() override;
    bool initWithGuild(CGuildData* guild);

private:
    void addNameBox();
    void showName();
    /// Not at every letter: when the typing has ended.
    void updateViewState();
    void didTouchOKButton();

    RefPtr<CGuildData> guild_;
    RefPtr<EditBox> nameBox_;
    Callback<void()> eventCallback_;
};

}  // namespace GuildLayer
