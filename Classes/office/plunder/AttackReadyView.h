#pragma once

#include "Classes/net/requests/Choices.h"
#include "Classes/office/OfficeScreen.h"

class MenuItem;
class MenuItemSprite;

/// The plunder: the player on the left, and on the right an opponent whom the server finds for him.
class AttackReadyView : public OfficeScreen {
public:
    AttackReadyView();
    ~AttackReadyView() override;

    void drawView() override;
    void didOpen() override;
    void didTap(Vec2 point) override;
    void didCloseTeamScreen() override;

    /// Slides in with the opponent that the game state holds; only without one it searches.
    void resume();

    /// Asks what must be asked, then the server. The button is given back whenever the battle doesn't start.
    void checkBattleStart(MenuItem* attackButton);
    /// Nothing more is asked of the player.
    bool isStartingBattle() const { return isStarting_; }

    /// No battle starts in the last minutes of a season.
    static bool isSeasonEnding();

private:
    void drawAttackReady();
    void drawMercIcon();
    void slideIn();

    // The search (AttackReadyView.Search.cpp)
    void ackRecon(MatchSearch search, Cooldown cooldown = Cooldown::Over);
    void requestMatch(MatchSearch search, Cooldown cooldown);
    void recvReconSoon();
    void recvRecon();
    void checkMatchTime();
    void askToSkipCooldown();
    enum class Reveal { No, Yes };
    void drawEnemy(Reveal reveal);

    // The start (BattleStart.cpp)
    void checkAttackPoints();
    void reportMercenary(AttackFee fee);
    void requestStart(AttackFee fee);
    void didAnswerStart(int result);
    void enableAttackButton(bool enabled = true);

    bool matchLocked_ = false;    // the season ends, or the server matches nobody
    bool matchReceived_ = false;  // there is something to show on the right
    bool searchRepeat_ = false;   // it has been shown before
    bool isStarting_ = false;
    WeakPtr<MenuItemSprite> mercButton_;
    WeakPtr<MenuItem> attackButton_;
};
