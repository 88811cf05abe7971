#pragma once

#include "Classes/common/popups/SPopupLayer.h"

class Label;
class MenuItemSprite;
class TeamFrame;

/// Before a stage: the team, the stage's panel, and the buttons that attack it or sweep it with tickets.
class CExploreStagePopupLayer : public SPopupLayer {
public:
    static constexpr std::string_view nodeName = "stagePop";
    /// After each sweep.
    static constexpr std::string_view ticketEvent = "UpdateClearTicketCount";

    /// It switches the automatic hunting off.
    static RefPtr<CExploreStagePopupLayer> create(int chapter, int stage);
    CExploreStagePopupLayer();
    ~CExploreStagePopupLayer() override;

    /// The player wants to change his team. The pop-up has closed by then.
    Callback<void()> armyManagerCallback;

    /// Without a look at the inventories.
    void goAttackStage();
    void didTouchCancelButton() override;

private:
    bool initWithStageInfo(int chapter, int stage);
    const Value& entry() const;
    int actingCost() const;
    MenuItemSprite* drawButton(std::string_view picture, std::string_view name, Vec2 place,
                               Callback<void(Node*)> function);
    void drawTeam();
    void drawStageInfo();
    void drawBattleButton();
    void drawArmyManagerButton();
    void didChangeStage(int stage);
    void updateActingLabel();

    void drawAutoButton();
    void onTouchAutoHunting();
    void setAutoHunting(bool isOn);

    void showStartButtons(bool shown);
    /// Goes on when there is room for what the stage may give.
    void checkInventoryVolume(Callback<void()> goOn);
    bool checkActingPoints(int cost);
    void didRefuseMercenary();
    void requestStart();
    void startBattle();

    // CExploreStagePopupLayer.Sweep.cpp
    void drawSweepPanel(Vec2 boxPlace);
    void updateSweepPanel();
    bool maySweep(int count) const;
    void checkInventoryVolumeToClear(Node* button);
    void goStageSweep(int count);

    int chapter_ = 0;
    int stage_ = 0;
    WeakPtr<TeamFrame> team_;
    RefPtr<MenuItemSprite> battleButton_;
    RefPtr<MenuItemSprite> autoButton_;  // none in the tutorial and in the first chapter
    RefPtr<Node> battleCaption_;
    RefPtr<Node> sweepPanel_;
    RefPtr<Label> ticketLabel_;
    std::vector<RefPtr<MenuItemSprite>> sweepButtons_;  // the tag is the number of sweeps
};
