/*
 * Handles the office's buttons and decides where each one leads. ButtonCB takes a press, sorts out
 * back and close, and finds the action for other buttons by their tag. pressBack first drops the
 * view's back-key code, then looks up contentId in waysBack and runs the function found there.
 * Those functions share the office, its item list flags and the back-key codes, which have to stay
 * in step with the view on screen.
 */
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackKeyTarget.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/village/VillageStatus.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr ButtonPlace backPlace{.name = "BackButton", .x = 72, .y = Height - 45, .z = OfficeZ::Button};
constexpr std::string_view backPicture = "UI_back-button.png";

// ---- Where the back button leads

void dropCodeOfView() {
    using enum BackCode;
    // For these one code is removed. Otherwise the emblem editor's is tried, and GuildPopup's goes
    // only if that succeeded. Other codes stay for the functions in waysBack, such as
    // leaveRanking.
    constexpr BackCode codes[] = {WarOffice,   HeroChoice, ResourceItemProduction, ResourceItemComposition,
                                  Collections, GuildView,  ResourceItemExchange,   GuildManagerMenu};
    if (std::ranges::count(codes, backKey().checkSubSeq()))
        backKey().deleteSubSeq();
    else if (backKey().deleteSubSeq(GuildEmblemEditor))
        backKey().deleteSubSeq(GuildPopup);
}

// Shows the frame again after a view that hid it. Of the buttons only back is also enabled; where
// others were disabled, _enableButtons has to run as well.
void showFrame() {
    office().backButton->setVisible(true);
    office().backButton->setEnabled(true);
    office().closeButton->setVisible(true);
    office().getListLayer()->setVisible(true);
}

/// A layer that wants to be asked before its view is left. False when it isn't there.
bool leaveItTo(std::string_view layer) {
    auto* target = office().getBGLayer()->child<BackKeyTarget>(layer);
    // From here the layer decides about leaving, so callers change the view only when the answer
    // is false.
    if (target) target->didPressBackKey();
    return target;
}

// Closes the office, or goes back to the item manager if the player came from there. std::exchange
// reads each flag and clears it, so that a return is made once and the next press closes the
// office.
void leaveFront() {
    ItemListState& items = office().items();
    if (!std::exchange(items.backToItemManager, false)) {
        office().closeAction();
    } else {
        office().showView(OfficeView::ResourceItemManager, OfficeContent::Front);
        if (std::exchange(items.weaponListReturn, false)) _enableButtons(&office(), true);
        showFrame();
    }
    backKey().deleteSubSeq();
}

void leaveHeroChoice() {
    office().showView(OfficeView::HeroManager, OfficeContent::Front);
    // The flag is only read here, not cleared as in leaveFront, so the weapon list can still find
    // its own way back.
    office().items().weaponListReturn ? drawWeaponListLayer(game().currentHero) : showFrame();
}

void leaveArmyCollection() {
    game().removeAllSpriteCache();
    // Cleared here and in pressClose, so that leaving the collection by either button resets it.
    game().collectionRewardChecked = false;
    office().showView(OfficeView::ArmyManager, OfficeContent::Manager);
}

void leaveEquipmentCollection() {
    game().removeAllSpriteCache();
    office().showView(OfficeView::HeroManager, OfficeContent::Manager);
}

void leaveRanking() {
    backKey().deleteSubSeq(BackCode::OfficeNextView);
    // The first line took off the code that openPvpRanking pushed. The view itself changes later,
    // not in the middle of the press.
    Director::runLater(office().screen(), [] { office().initBG(OfficeView::FindOpponent); });
}

void leaveGuildSetup() {
    if (!leaveItTo("GuildEmblemLayer")) office().showView(OfficeView::Guild);
}

void leaveGuildManager() {
    bool showsRequests = backKey().checkSubSeq() == BackCode::GuildManagerRequest;
    // The layer is asked only while the requests' code is on top; otherwise the view changes
    // without asking it.
    if (!showsRequests || !leaveItTo("GuildManagerLayer")) office().showView(OfficeView::GuildCommunity);
}

/// The lord's book leads there without a guild too.
void leaveWarChoice() {
    game().m_hGuildID == 0 ? office().closeAction() : office().showView(OfficeView::GuildCommunity);
}

void leaveSummonOrder() {
    if (!leaveItTo("SummonSequenceLayer")) office().showView(OfficeView::DefenceFormation);
}

// Restores the defence before the gate is drawn, and enables the buttons before the frame is shown
// again.
void returnToGate() {
    restoreDefence();
    backKey().deleteSubSeq(BackCode::OfficeBackground);
    // The frame's, which the defence has disabled. The gate draws its own as they have to be.
    _enableButtons(&office(), true);
    office().showView(OfficeView::CastleGate, OfficeContent::Front);
    showFrame();
}

void leaveDefence() {
    constexpr std::string_view alertName = "SequenceCancelAlertPopup";
    // The order of the checks matters: an open hero list is closed first, an unchanged defence is
    // left at once, and only a changed one brings up the question.
    if (backKey().checkSubSeq() == BackCode::AttackManager) return leaveDefenceHeroList();
    if (!isDefenceChanged()) return returnToGate();
    // A second press while the question is open must not stack another; the name set below is what
    // this looks for.
    if (office().childByName(alertName)) return;
    // The alert's own back-key code lies on top until it has closed.
    auto leave = [] { Director::runLater(office().screen(), returnToGate); };
    askOnOffice("DEFENSE_FORMATION_02", leave)->setName(alertName);
}

// Makes a plain function for each view, since the table below holds pointers to functions without
// arguments.
template <OfficeView View>
void goTo() {
    office().showView(View);
}

void goToWorkshop() { office().showView(OfficeView::ResourceItemManager, OfficeContent::Front); }

// Pairs a content with the function that leaves it.
struct WayBack {
    OfficeContent from;
    void (*go)();
};
// One row for each content, as the first match wins. For a content without a row the back button
// changes no view.
constexpr WayBack waysBack[] = {
    {OfficeContent::Front, leaveFront},
    {OfficeContent::Manager, leaveFront},
    {OfficeContent::HeroChoice, leaveHeroChoice},
    {OfficeContent::Production, goToWorkshop},
    {OfficeContent::Compose, goToWorkshop},
    {OfficeContent::Exchange, goToWorkshop},
    {OfficeContent::GuildJoin, goTo<OfficeView::Guild>},
    {OfficeContent::GuildRanking, goTo<OfficeView::Guild>},
    {OfficeContent::GuildSetup, leaveGuildSetup},
    {OfficeContent::GuildManager, leaveGuildManager},
    {OfficeContent::GuildWarChoice, leaveWarChoice},
    {OfficeContent::GuildEmblem, goTo<OfficeView::GuildManager>},
    {OfficeContent::GuildWar, goTo<OfficeView::GuildWarChoice>},
    {OfficeContent::GuildRaid, goTo<OfficeView::GuildRaidChoice>},
    {OfficeContent::ArmyCollection, leaveArmyCollection},
    {OfficeContent::EquipmentCollection, leaveEquipmentCollection},
    {OfficeContent::PvpRanking, leaveRanking},
    {OfficeContent::DefenceFormation, leaveDefence},
    {OfficeContent::SummonOrder, leaveSummonOrder},
};

// ---- Buttons that lead from view to view

void openHeroManager(Node*) { office().showView(OfficeView::HeroManager, OfficeContent::Manager); }

/// The shop leads back to the manager that it was opened from.
void openDrawShop(Node*) {
    // Read before the view is released. Any view other than the hero manager counts as the army
    // manager.
    bool fromHeroes = office().viewId == OfficeView::HeroManager;
    office().ReleaseBG();
    game().PushStatus(VillageStatus::ShopTab3);
    game().PlayEffect(Effect::Button);
    backKey().clearSubSeqAndPopupNode();
    backKey().returnStatus = fromHeroes ? VillageStatus::HeroManager : VillageStatus::ArmyManager;
    backKey().locked = true;
}

void closeOfficePopup(Node*) {
    // A weapon list under the pop-up keeps the close button and the list layer hidden, and the
    // player returns to it. Otherwise both come back.
    bool showsWeapons = office().getBGLayer()->childByTag(OfficeTag::WeaponList);
    office().closeButton->setVisible(!showsWeapons);
    office().getListLayer()->setVisible(!showsWeapons);
    if (showsWeapons) returnToWeaponList();
    office().getBGLayer()->setVisible(true);
    office().closeViewPopup();
    game().PlayEffect(Effect::Close);
}

void openPvpRanking(Node*) {
    game().PlayEffect(Effect::Button);
    CWebClient::ask(office().screen(), [] {
        // Runs when the reply arrives, so the old view stays until then. The code isn't pushed
        // again if it is already on top.
        office().showView(OfficeView::PvpRanking);
        backKey().pushUnlessOnTop(BackCode::OfficeNextView);
    })->GetBattleRecrod();
}

/// From the stage map, to which its back button returns.
template <OfficeView View>
void openGuildBattle(Node*) {
    // Read before initOfficeBG replaces the view. A plain map and an attack map need different
    // buttons to return.
    bool isPlainMap = office().viewId == OfficeView::StageMap || office().viewId == OfficeView::NextStage;
    game().PlayEffect(Effect::Button);
    office().initOfficeBG(View, OfficeContent::Manager);
    office().drawBackButton(&office(), isPlainMap ? OfficeButton::BackToMap : OfficeButton::BackToMapFromAttack);
}

}  // namespace

ButtonTable Office::frameButtons() {
    // Static, so that the rows outlive the call. Front and HeroManager share one action.
    static constexpr ButtonAction actions[] = {
        {OfficeButton::Front, openHeroManager},
        {OfficeButton::HeroManager, openHeroManager},
        {OfficeButton::ArmyManager, [](Node*) { office().showView(OfficeView::ArmyManager, OfficeContent::Manager); }},
        {OfficeButton::DrawShop, openDrawShop},
        {OfficeButton::ClosePopup, closeOfficePopup},
        {OfficeButton::Close, [](Node*) { office().closeAction(); }},
        {OfficeButton::PvpRanking, openPvpRanking},
        {OfficeButton::GuildWar, openGuildBattle<OfficeView::GuildWarChoice>},
        {OfficeButton::GuildRaid, openGuildBattle<OfficeView::GuildRaidChoice>},
    };
    return actions;
}

// ---- Pressing

void kelMorOfficeLayer::ButtonCB(Node* button) {
    if (!button) return;
    // Tested before the line that disables the sender, so the back button stays usable. Other
    // items stay disabled after a press until something enables them again, as setHeroUpgrade
    // does.
    if (button == backButton.get()) return pressBack();
    if (auto* item = dynamic_cast<MenuItem*>(button)) item->setEnabled(false);
    if (button == closeButton.get()) return pressClose();

    // A tag without an action is passed over.
    if (const ButtonAction* action = actionOf(static_cast<OfficeButton>(button->tag()))) action->act(button);
    // Comes after the action; clearing the flag makes sure the sheet is dropped once for each
    // load.
    if (std::exchange(items_->itemUpSheetLoaded, false)) removePlistCache("itemUp_imgs.plist");
}

// Presses a button from code. The throwaway item carries only the tag, so ButtonCB disables it and
// not the button on screen, and the branches for back and close are never taken.
void kelMorOfficeLayer::press(OfficeButton button) {
    auto sender = MenuItem::create({});
    sender->setTag(static_cast<int>(button));
    ButtonCB(sender);
}

void kelMorOfficeLayer::pressBack() {
    dropCodeOfView();
    game().PlayEffect(Effect::Close);
    // Without a screen, contentId is ignored and the press counts as Front.
    const WayBack* way = std::ranges::find(waysBack, screen_ ? contentId : OfficeContent::Front, &WayBack::from);
    if (way != std::end(waysBack)) way->go();
}

void kelMorOfficeLayer::pressClose() {
    if (contentId == OfficeContent::ArmyCollection) game().collectionRewardChecked = false;
    closeAction();
}

// ---- Drawing

MenuItemSprite* kelMorOfficeLayer::drawButton(Node* parent, const ButtonPicture& picture, OfficeButton button,
                                              ButtonPlace place) {
    // Overwrites a tag set by the caller, because ButtonCB turns the tag back into the
    // OfficeButton.
    place.tag = static_cast<int>(button);
    return SetButton(parent, picture, {this, &kelMorOfficeLayer::ButtonCB}, place);
}

// Goes through ButtonCB by its tag, unlike the frame's own back button below, which calls
// pressBack directly and is kept in backButton.
MenuItemSprite* kelMorOfficeLayer::drawBackButton(Node* parent, OfficeButton button) {
    return drawButton(parent, backPicture, button, backPlace);
}

void kelMorOfficeLayer::drawBackButton() {
    backButton = SetButton(this, backPicture, {this, &kelMorOfficeLayer::pressBack}, backPlace);
}

void kelMorOfficeLayer::drawCloseButton() {
    closeButton = SetButton(this, "ui_page_close.png", {this, &kelMorOfficeLayer::pressClose},
                            {.name = "OfficeCloseButton", .x = Width - 48, .y = Height - 45, .z = OfficeZ::Button});
}
