#pragma once

#include "Classes/office/OfficeIds.h"
#include "Classes/office/OfficeScreen.h"

class CArmyData;
class CArmyTableView;
class Label;
class MenuItem;

/// The panel over a view in which the player chooses his hero and his armies, for an attack or for the defence. It
/// takes the view's touches while it is there. Each tab is a panel of its own.
///
/// In the guild's views and the time crevice it only tells that it is left: whoever listens takes it away.
class CAttackManagerNode : public OfficeScreen {
public:
    static constexpr std::string_view finishEvent = "FinishArmyEdit";

    CAttackManagerNode();
    ~CAttackManagerNode() override;
    /// Builds it, once it lies on the office's content layer.
    void updateState();

    /// Drops the changes to the attack team.
    void didTouchBack();
    /// The list of cards, from its top.
    void drawAttackManagerArmy();
    /// The defence can be saved while it differs from the saved one.
    void updateSaveButton();

    ListSliding listSliding() const override;
    void didTap(Vec2 point) override;
    void cleanup() override;

private:
    enum class EViewState { AttackReady, OverMap, Event, Defence };

    void drawTabs();
    void didTouchTab(AttackManagerTab tab);
    void drawButtons();
    void drawDefenceButtons();
    void didTouchSave();
    void finish();

    // CAttackManagerNode.Lists.cpp
    void drawArmyTab(Node* box);
    void listArmies();
    void drawAttackManagerArmySlots();
    void didTapCard(CArmyData& card);
    void didTapSlots(Vec2 point);
    void didChangeTeam();

    void drawAttackManagerHero();
    void add_AttackHeroList(int heroId);
    void choiceHero(int heroId);

    AttackManagerTab tab_ = AttackManagerTab::None;
    EViewState viewState_ = EViewState::AttackReady;
    int heroCount_ = 0;
    RefPtr<Node> slotPanel_;
    WeakPtr<Label> slotCountLabel_, emptyNote_;
    WeakPtr<CArmyTableView> table_;
    WeakPtr<MenuItem> saveButton_;
    /// What it has put above the list layer, which goes with it.
    std::vector<WeakPtr<Node>> onOffice_;
};

namespace Office {

/// The one that is open, or none.
CAttackManagerNode* attackManager();

enum class Backup { No, Yes };
/// Opens it a moment later, with the hero and the team's frame beside it where the view has none. With a backup, its
/// back button returns to the attack team as it is now.
void onAttackManager(AttackManagerTab tab, Backup backup = Backup::Yes);
/// At once, on the tab that was open last.
void drawAttackManager(Backup backup = Backup::Yes);
/// From the choice of the defending hero back to his settings.
void leaveDefenceHeroList();

int GetAttackManagerTabButtonCount();

}  // namespace Office
