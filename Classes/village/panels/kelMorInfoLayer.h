#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

/// What opens for the selected building.
enum class InfoKind : int {
    None = -1,
    WorkBar = 0,  // while it is built or upgraded
    Bar = 1,
    Ritual = 2,
    Detail = 4,
    Upgrade = 6,
};

/// The selected building's bar of buttons, and the pop-ups that these lead to.
class kelMorInfoLayer : public ClippingLayer {
public:
    static RefPtr<kelMorInfoLayer> create();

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
    /// Only empties it, for another screen that takes over.
    void ReleaseBuildInfo();

    // ---- What its buttons do, and the tutorial in the player's place

    void initUpGradeInfo();
    void actUpgrade();
    void upGradeComplete();
    /// Starts a ritual.
    void EventButton();
    void upGradeCompleteMYS(Node* sender = nullptr);

private:
    int shownBuilding_ = -1;
};
