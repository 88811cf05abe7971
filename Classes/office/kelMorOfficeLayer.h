#pragma once

#include "engine/scene/Layer.h"

class ScrollView;
namespace DetailLayer {
class CEquipLayer;
}

/// Views of the war office.
enum class OfficeView : int {
    None = -1,
    AttackReady = 0,
    HeroManager = 1,
    ArmyManager = 2,
    HeroPurchase = 3,
    ResourceItemManager = 4,
    ResourceItemProduction = 5,
    CastleGate = 8,
    FindOpponent = 9,
    Hunting = 10,
    Guild = 11,
    GuildWarChoice = 18,
    GuildWar = 19,
    StageMap = 21,
    Exploration = 22,
    NextStage = 23,
    GuildRaidChoice = 24,
    GuildRaid = 25,
    NobleArmyChoice = 28,
    DefenceBattle = 30,
    DefenceFormation = 32,
    BattleModeChoice = 34,
    TimeCrevice = 36,
};

/// The war office: heroes, armies, equipment, stages and battles.
class kelMorOfficeLayer : public Layer {
public:
    static RefPtr<kelMorOfficeLayer> create() { return make<kelMorOfficeLayer>(); }

    void initBG(OfficeView view);
    /// Set before it opens; runs once when it has.
    Callback<void()> onOpenedCallback;
    enum class Draw { View, Background };
    void drawBG(Draw what);
    void closeAction();
    /// What the views draw on; none while it is closed.
    Node* getBGLayer() const;

    OfficeView viewId = OfficeView::None;
    int heroId = 0;  // the hero that it shows
    WeakPtr<Node> closeButton;
    WeakPtr<Node> backButton;

    /// Acts on any of its buttons, by their tags.
    void ButtonCB(Node* button);
    void stopSchedule();

    // ---- Its views

    void openViewArmyMultiBack();
    void openViewItemMultiDisassemble();
    void openViewHeroUpgrade(int heroId, bool afterUpgrade);
    /// Goes back from the choice of a place to the attack manager's list.
    void returnToAttackManager();

    void closeWeaponListLayer();
    void NoblePopupNO();
    /// Forced, it closes the whole office wherever the map was opened from.
    void closeStageMap(bool force);
    void closeStagePop();
    void closeGuildArmyEdit();
    /// Of the army detail screen, while that is open.
    DetailLayer::CEquipLayer* detailEquipLayer() const;

    // ---- What the server client tells it

    void recvNoblessPacket(int result);
    void recvItemUpgrade(bool success, int level);
    /// Adds the game state's received resource items to the player's own, and shows them.
    void openViewResourceItemRewardConfirm(Node* sender);
    enum class Compound { First, Retry };
    /// Presents the results of a grade-up.
    void setArmyCompound(Compound compound);
    /// What the player has chosen for the new card, from 0; -1 for any.
    int selectedCivil = -1;
    int selectedSoldierType = -1;

    /// The army collection's list, and whose armies it shows.
    WeakPtr<ScrollView> collectionTable;
    int collectionCivil = 0;
    void drawCollection_armyList(Node* container, int civil);
};
