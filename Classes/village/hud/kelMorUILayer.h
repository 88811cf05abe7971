#pragma once

#include "engine/scene/Layer.h"

#include <array>

class ArmyFrame;
class CGlobalData;
class GoldGauge;
class Label;
class MenuItemSprite;
class PictureCounter;
class Sprite;
struct ButtonPlace;

/// How much of the overlay gives way to another screen.
enum class UIView : int {
    Normal = 0,
    BuildingPanel = 1,
    Placement = 2,
    FullScreen = 3,
    Hidden = 9,
};

/// What always shows over the village map: the player, his resources, and the buttons.
///
/// It looks at the game state in every frame, and touches a node only when its value has changed. In a village that the
/// player visits it has only the owner, his armies and the way home.
class kelMorUILayer : public Layer {
public:
    /// For a village that the player visits, or for his own.
    static RefPtr<kelMorUILayer> create(CGlobalData* game = nullptr);
    /// The buttons answer only in the normal view. Whoever has hidden the overlay shows it again.
    void setUIView(UIView view);
    bool isInNormalView() const { return view_ == UIView::Normal; }

    // ---- Counters (kelMorUILayer.TopBar.cpp)

    /// In every frame.
    void drawMyInfo();
    void drawMyResource();
    void drawMyRankInfo();

    /// The gold that is shown. Each call brings it a step nearer to what the player has.
    int GetViewGold();
    int GetViewFood();
    int viewGold = 0;
    /// The action points and the four counters, which the medal shop has its own for.
    void setCountersVisible(bool visible);

    /// Opens or closes the panel with the player's rank.
    void doActViewRank();
    bool isRankPanelOpen() const { return rankPanel_ != nullptr; }

    // ---- The hero and his armies

    enum class Flip { No, Yes };
    void drawFrame(Flip flip = Flip::No);
    /// Slots count from 0.
    void doSlotOpenAction(int slot);

    // ---- Buttons (kelMorUILayer.Buttons.cpp)

    /// The player has reached the level from which he may fight others.
    void openAttackBtn();
    /// Shows while the village says that a burning time is running; none before it is built.
    WeakPtr<Node> burningTimeButton;
    /// None unless the player came as a guest.
    WeakPtr<Node> platformLoginButton;
    void drawGoogleBtn(Vec2 position);
    void drawPlatformLoginBtn();
    static constexpr int pendingPurchaseTag = 531;

    void onEnter() override;

private:
    /// Each is at home at (0, 0) of a menu that has its place.
    enum class Element {
        PlayerInfo,
        RankBox,
        ActionPoints,
        Gold,
        Cash,
        Villagers,
        Medals,
        Hero,
        ArmyFrame,
        Battle,
        Stage,
        Shop,
        PendingPurchase,
        TreasureStore,
        MedalShop,
        Settings,
        EventPage,
        Chat,
        Attendance,
        NewUserAttendance,
        Friends,
        Mail,
        Quests,
        PlatformLogin,
        Platform,
        Achievements,
        Packages,
        Roulette,
        DevelopmentQuests,
        LevelUpRewards,
        WarBook,
        LordQuests,
        BurningTime,
        Count,
    };
    /// What the labels and gauges say now.
    struct Shown {
        int level = -1;
        int experience = -1;  // percent
        int trophy = -1;
        int battlePoints = -1;
    };

    bool initData(CGlobalData* game);
    void initUI();
    /// None when this overlay doesn't have it.
    Node* element(Element which) const { return elements_[static_cast<size_t>(which)]; }
    void setElement(Element which, Node* node) { elements_[static_cast<size_t>(which)] = node; }
    void removeElement(Element which);
    void initArmyFrame();
    void drawHeroFace();

    // kelMorUILayer.TopBar.cpp
    void initInfoButtons();
    void initRankBox();
    void initCounters();
    /// Those of the current hero. Without one their gauge stays hidden.
    void showActionPoints();
    void initMyInfo();
    void drawLevel();
    void doActMedalView();
    void MedalButtonCB(int kind);

    // kelMorUILayer.Buttons.cpp
    void initButtons();
    MenuItemSprite* addElement(Element which, std::string_view picture, const ButtonPlace& place);
    void initBattleButtons();
    void initShopButtons();
    void initRightButtons();
    void initLeftButtons();
    void initBurningTimeButton();
    void drawAchievementsBtn(Vec2 position);

    // kelMorUILayer.Presses.cpp
    void ButtonCB(Node* sender);
    void press(Element pressed);
    void didTouchLordQuestButton();
    void didTouchBurningTimeButton();
    void openFriends();
    void openChat();
    void openTreasureStore();

    // kelMorUILayer.Badges.cpp
    void initBadges();
    void showBadge(Element on, bool shown);
    void updateChatButtonNoticeIcon();
    void updatePostButtonNoticeIcon();
    void updateFriendButtonNoticeIcon();
    void updateQuestButtonNoticeIcon();
    void updateLordQuestButtonNoticeIcon();
    struct Notice;
    static const Notice notices[5];

    WeakPtr<CGlobalData> game_;
    std::array<WeakPtr<Node>, static_cast<size_t>(Element::Count)> elements_;
    std::array<WeakPtr<Node>, static_cast<size_t>(Element::Count)> badges_;
    WeakPtr<ArmyFrame> armyFrame_;
    WeakPtr<Node> chatPreview_;

    Shown shown_;
    UIView view_ = UIView::Normal;
    int viewFood_ = 0;
    int medalKind_ = 0;
    WeakPtr<Label> levelLabel_, experienceLabel_, battlePointLabel_;
    WeakPtr<Sprite> experienceBar_, trophy_, medalIcon_;
    WeakPtr<GoldGauge> gold_;
    WeakPtr<PictureCounter> cashCounter_, villagerCounter_, medalCounter_;
    WeakPtr<Node> rankPanel_, medalList_;
};
