#pragma once

#include "Classes/common/popups/CPopupLayer.h"

class CGuildData;
class EditBox;

namespace GuildLayer {

/// Gives the guild another name, for cash.
class CGuildNameEditPopupLayer : public Utility::CPopupLayer {
public:
    /// On the war office. `renamed` comes when the guild has its new name.
    static CGuildNameEditPopupLayer* show(CGuildData* guild, Callback<void()> renamed);
    CGuildNameEditPopupLayer();
    ~CGuildNameEditPopupLayer() override;
    bool initWithGuild(CGuildData* guild);

    void didTouchOKButton();
    void didTouchCancelButton() override;

protected:
    RefPtr<Node> createRootNode() const override;

private:
    void addNameBox();
    void showName();
    /// Not at every letter: when the typing has ended.
    void updateViewState();

    RefPtr<CGuildData> guild_;
    RefPtr<EditBox> nameBox_;
    Callback<void()> eventCallback_;
};

}  // namespace GuildLayer
