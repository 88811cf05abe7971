#pragma once

#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/Components/Popup/offers/RouletteReel.h"

class MenuItemSprite;

/// The wheel of fortune. The server draws the prize and mails it; the reel only shows it.
class RoulettePopup : public VillagePopup {
public:
    RoulettePopup() : VillagePopup({.code = BackCode::Package, .view = "PACKAGE_POP"}) {}

    /// While the reel runs.
    void update(float seconds) override;

private:
    void build() override;
    void drawPrizeList();
    void drawReel();
    void placeReel();
    void drawBuyButton();
    void drawSkipButton();
    void didBeginDay();
    MenuItemSprite* replaceButton(std::string_view name, void (RoulettePopup::*action)());

    void buyRoulette();
    void spinTo(int prize);
    void skipRoulette();
    void showPrize();

    RouletteReel reel_;
    RefPtr<Node> board_;
    RefPtr<Node> button_;                 // buys or skips
    std::vector<RefPtr<Node>> pictures_;  // by prize
};
