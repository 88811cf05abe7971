#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

class AlertPopupLayer;
class CObjectManager;
class MenuItem;
enum class BarButton : int;
enum class Lack : int;

/// What opens for the selected building.
enum class InfoKind : int {
    None = -1,
    WorkBar = 0,  // while it is built or upgraded
    Bar = 1,
    Ritual = 2,
    Detail = 4,
    Upgrade = 6,
};

/// The selected building's bar of buttons, and the pop-ups that these lead to. It shows one of them at a time.
class kelMorInfoLayer : public ClippingLayer {
public:
    static RefPtr<kelMorInfoLayer> create();

    // ---- Opening and closing (kelMorInfoLayer.cpp)

    void initInfoBG(InfoKind kind);
    InfoKind openingKind = InfoKind::None;
    /// The building that it shows, by position in the game state's list; -1 for none.
    int shownBuilding() const { return shownBuilding_; }

    /// These give the village back when their movement has ended.
    void closeButton();
    void closeAction();
    void closeActionInfo();
    /// The same at once.
    void ReleaseBG();
    /// Only empties it, for something else that takes over: the village isn't given back.
    void ReleaseBuildInfo();

    // ---- What its buttons do, and the tutorial in the player's place

    void initUpGradeInfo();
    /// Of the game state's selected building. The wonder's cap is the pop-up's matter.
    void actUpgrade();
    /// These two finish a timer for cash.
    void upGradeComplete();
    void upGradeCompleteMYS();
    /// Starts a ritual.
    void EventButton();

private:
    CObjectManager* building() const;
    void beginClosing();
    void closeActionBuildInfo();
    /// False, with the pop-up that helps, when the player has less than the price.
    bool hasEnough(Lack lack, int64_t price, Callback<void()> retry = {});
    /// Selects the nearest idle villager. False, with the same pop-up, when there is none.
    bool findWorker(const CObjectManager& building, Callback<void()> retry);

    // kelMorInfoLayer.Bar.cpp
    void drawBar(CObjectManager& building);
    void drawBarButton(const CObjectManager& building, BarButton button, int x);
    void ButtonCB(Node* sender);
    void collect(MenuItem* button);
    bool lift();

    // kelMorInfoLayer.Finish.cpp
    CObjectManager* buildingAtWork();
    void checkWork(float seconds);
    void closeAfterWork(AlertPopupLayer* question);
    void doCheckComplete();
    void AskCancelPopup();
    void BuildCancel();

    // kelMorInfoLayer.Detail.cpp, .Upgrade.cpp and .Ritual.cpp
    void drawDetailInfo(const CObjectManager& building);
    void drawUpgradeInfo(const CObjectManager& building);
    void initUpGradeWonder(const CObjectManager& wonder);
    void initMYS(const CObjectManager& building);
    void StartEvent(CObjectManager& building, int villager);

    int shownBuilding_ = -1;
    bool closing_ = false;
};
