/*
 * Pairs the office's stage and hunt buttons with handlers that switch the office's view. The
 * handlers go by the view the office shows at the press and keep the back key's entries in step
 * with it. The way into the hunt leaves either HuntFromMap or HuntFromAttack there, together with
 * a matching back button, and goBack clears both again.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/hunting/HuntingView.h"

namespace Office {

namespace {

// The origin is read first, before the office is set up for the hunt. StageMap and NextStage count
// as the map; from any other view the hunt gets HuntFromAttack and the BackToMapFromAttack button.
void openHunting(Node*) {
    constexpr int huntingGuide = 680;
    bool isFromMap = office().viewId == OfficeView::StageMap || office().viewId == OfficeView::NextStage;
    game().PlayEffect(Effect::Button);
    backKey().pushUnlessOnTop(isFromMap ? BackCode::HuntFromMap : BackCode::HuntFromAttack);
    office().initOfficeBG(OfficeView::Hunting, OfficeContent::Manager);
    if (!game().tutorialInfo->isRunning) game().tutorialInfo->startIfDue(huntingGuide);

    // The guide points at it by these names.
    MenuItem* back =
        office().drawBackButton(&office(), isFromMap ? OfficeButton::BackToMap : OfficeButton::BackToMapFromAttack);
    back->setName("WarPrevButton");
    back->parent()->setName("WarPrevButtonParent");
    office().drawCloseButton();
    office().closeButton->parent()->setPosition(Width - 42, Height - 40);
}

void startHunt(Node* button) {
    // Whatever follows keeps touches away by itself.
    if (auto* item = dynamic_cast<MenuItem*>(button)) item->setEnabled(true);
    // Nothing more happens when the current screen is no HuntingView, as the lookup then gives
    // null.
    if (auto* view = office().screen<HuntingView>()) view->didTouchBattleButton();
}

/// From the preparation of a guild's battle the way leads to its choice first.
template <OfficeView Map>
void goBack(Node*) {
    using enum BackCode;
    game().PlayEffect(Effect::Close);
    OfficeView view = office().viewId;
    // The guild views return early: they give up the Hunting entry that goToRaid pushed, and leave
    // the map's entries alone.
    if (view == OfficeView::GuildWar || view == OfficeView::GuildRaid) {
        backKey().deleteSubSeq(Hunting);
        _enableButtons(&office(), true);
        return office().showView(
            view == OfficeView::GuildWar ? OfficeView::GuildWarChoice : OfficeView::GuildRaidChoice,
            OfficeContent::Manager);
    }
    // All five codes are dropped whichever way the player came, so both instances of the template
    // share this loop and differ in the map view they open.
    for (BackCode code : {GuildWarChoice, HuntFromAttack, HuntFromMap, StageMapChoice, StageMapSecondChoice})
        backKey().deleteSubSeq(code);
    office().initOfficeBG(Map, OfficeContent::Manager);
}

}  // namespace

ButtonTable stageButtons() {
    using enum OfficeButton;
    // Static, so the array lives on after the return, whatever the table keeps of it.
    static constexpr ButtonAction actions[] = {
        {Hunting, openHunting},
        {StartHunt, startHunt},
        {BackToMapFromAttack, goBack<OfficeView::StageMapFromAttack>},
        {BackToMap, goBack<OfficeView::StageMap>},
        {StartStage, [](Node*) { GoStageAttack(StageKind::TimeAttack); }},
    };
    return actions;
}

}  // namespace Office
