#pragma once

#include "Classes/Components/Guild/GuildPopup.h"

namespace GuildLayer {

/// Asks whether a battle is to start for cash: of a guild war, the time crevice or the plunder. It takes none itself,
/// and its OK is grey while the player has too little.
class CGuildWarAlertLayer : public GuildPopup {
public:
    /// On the war office.
    static CGuildWarAlertLayer* show(int price, Callback<void()> onOK);
    bool initWithPrice(int price);

    void didTouchOKButton();
    void didTouchCancelButton() override;
    void onEnter() override;

private:
    void drawMessage();

    int price_ = 0;
    Callback<void()> okCallback_;
};

}  // namespace GuildLayer
