#pragma once

#include "Classes/shop/effects/EffectShow.h"

class MenuItem;
class MenuItemSprite;

/// Drawn cards or items. A single one turns up by itself; several fly in face down, and the player opens them.
class DrawShow : public EffectShow {
public:
    static constexpr int cardsAtOnce = 11;

    void play(int count);
    /// Opens all cards; when they are open, it is the OK button.
    void doBackKey() override;

private:
    struct Card {
        int index;  // in the queue
        Vec2 place;
        bool isCentre;
        WeakPtr<MenuItem> back = {};
        std::vector<WeakPtr<Node>> lights = {};  // those that turn with it
        bool isOpen = false;

        float scale() const { return isCentre ? 0.81f : 0.53f; }
    };

    void beginRound();
    void drawGachaArmyCard();
    Sprite* drawArrivingLight(Vec2 place, float scale, int z);
    void drawGachaParticle();
    void drawBackdrop();
    Node* drawFace(Node* parent, int index);
    void drawSingleCard();

    // ---- Several cards (DrawShow.Cards.cpp)
    void dealCards();
    void drawBack(Card& card, int turn);
    void gachaArmyButtonActive();
    int getGachaRank(int index) const;
    void drawRareLights();
    void gachaArmyOpen(size_t number);
    void gachaArmyAllOpen();
    void checkGachaAmyAllOpen();

    // ---- The end
    bool hasNextRound() const { return firstOfRound_ + cardsAtOnce < cardCount_; }
    bool offersRetry() const;
    void drawGachaEndButton();
    void drawRetryButtons();
    void updateSailTimer();
    void didTouchOKButton();
    enum class Again { No, Yes };
    void endGachaArmyEffect(Again again);

    int cardCount_ = 0;
    int firstOfRound_ = 0;
    int saleSecondsShown_ = 0;
    std::vector<Card> cards_;
    WeakPtr<MenuItem> openAllButton_;
    WeakPtr<MenuItem> okButton_;
    WeakPtr<MenuItemSprite> retryButton_;
    WeakPtr<MenuItemSprite> saleButton_;
};
