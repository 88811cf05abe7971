#pragma once

#include "engine/scene/Layer.h"

class CGlobalData;

/// How much of the overlay gives way to another screen.
enum class UIView : int {
    Normal = 0,
    BuildingPanel = 1,
    Placement = 2,
    FullScreen = 3,
    Hidden = 9,
};

/// What always shows over the village map: the player, his resources, and the buttons.
class kelMorUILayer : public Layer {
public:
    /// For a village that the player visits, or for his own.
    static RefPtr<kelMorUILayer> create(CGlobalData* game = nullptr);
    void setUIView(UIView view);

    // ---- Counters

    /// In every frame.
    void drawMyInfo();
    void drawMyResource();
    void drawMyRankInfo();

    /// The gold that is shown. Each call brings it a step nearer to what the player has.
    int GetViewGold();
    int GetViewFood();
    int viewGold = 0;
    /// What the storages held when the counters were last drawn.
    int maxGold = 0;
    /// The action points and the four counters, which the medal shop has its own for.
    void setCountersVisible(bool visible);

    // ---- The hero and his armies

    enum class Flip { No, Yes };
    void drawFrame(Flip flip = Flip::No);
    /// Slots count from 0.
    void doSlotOpenAction(int slot);

    // ---- Buttons and panels

    void openAttackBtn();
    /// Shows while the village says that a burning time is running; none before it is built.
    WeakPtr<Node> burningTimeButton;
    /// None unless the player came as a guest.
    WeakPtr<Node> platformLoginButton;
    void drawGoogleBtn(Vec2 position);
    void drawPlatformLoginBtn();
    static constexpr int pendingPurchaseTag = 531;

    /// Opens or closes the panel with the player's rank.
    void doActViewRank();
    bool isRankPanelOpen = false;

private:
    bool initData(CGlobalData* game);

    WeakPtr<CGlobalData> game_;
};
