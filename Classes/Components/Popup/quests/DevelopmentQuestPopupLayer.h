#pragma once

#include "Classes/Components/Popup/quests/QuestPopupLayer.h"

class CNoneInteractionLayer;
class MenuItem;

/// Sells the two level-up packages, and lists their rewards. A list takes no touches until its package is bought.
class DevelopmentQuestPopupLayer : public QuestPopupLayer {
public:
    static RefPtr<DevelopmentQuestPopupLayer> create();
    DevelopmentQuestPopupLayer();
    ~DevelopmentQuestPopupLayer() override;

    /// Shows what the game state says of the packages now.
    void onPurchaseFinished(bool succeeded);

private:
    struct Offer {
        RefPtr<Node> banner;
        RefPtr<MenuItem> button;
        RefPtr<Label> price;
        RefPtr<Node> soldOut;
    };

    void createTabButton() override;
    void updateViewState() override;
    void drawOffer(int package);
    void drawLock();
    std::string getLevelUpPackagePrice() const;
    void onTouchPurchaseButton();
    /// Marks the levels that the player has reached already.
    void createLevelUpPackageInfo();

    std::vector<Offer> offers_;
    RefPtr<CNoneInteractionLayer> lock_;
};
