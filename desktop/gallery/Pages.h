#pragma once

#include "engine/scene/Layer.h"

#include <vector>

class CGlobalData;

/// One page shows one family of nodes. Read its function to see how they are made.
struct Page {
    const char* name;
    RefPtr<Layer> (*make)();
    /// When its picture is taken: pages that move are best seen after a while.
    float seconds = 0.5f;
};

const std::vector<Page>& allPages();

RefPtr<Layer> picturesPage();
RefPtr<Layer> clippingPage();
RefPtr<Layer> effectsPage();
RefPtr<Layer> textPage();
RefPtr<Layer> richTextPage();
RefPtr<Layer> widgetsPage();
RefPtr<Layer> listsPage();
RefPtr<Layer> layoutPage();
RefPtr<Layer> skeletonPage();
RefPtr<Layer> popupPage();
RefPtr<Layer> alertPage();
RefPtr<Layer> ownPopupPage();
RefPtr<Layer> gaugePage();
RefPtr<Layer> cardsPage();
RefPtr<Layer> pricesPage();
RefPtr<Layer> shortagePage();
RefPtr<Layer> overflowPage();
RefPtr<Layer> controlsPage();
RefPtr<Layer> rewardsPage();
RefPtr<Layer> cardEffectsPage();
RefPtr<Layer> scrollControllerPage();

/// The game's state with all its tables and pictures, for a player of level 12.
CGlobalData& startGame();

/// A small text under a thing that says what it is.
void addCaption(Node* page, const char* text, Vec2 position);
