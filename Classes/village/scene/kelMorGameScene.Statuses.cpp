/*
 * Decides which screen of the village opens next, and closes or frees the village around it.
 * popQueue acts on the current status or, with no screen open, takes the next from the queue;
 * openPopup looks that one up in four tables and leaves what they don't hold to openOther.
 * openType marks a screen as open in screenOpen_ and shuts off what lies below, and backToVillage
 * undoes both. A screen that fails to open must push BackToVillage, or the village stays shut and
 * the queue waits.
 */
#include "Classes/village/scene/kelMorGameScene.h"
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/quests/DevelopmentQuestPopupLayer.h"
#include "Classes/Components/Popup/quests/LevelUpRewardPopupLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/medals/CMedalShopLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"

#include <algorithm>

namespace {

using enum VillageStatus;

struct BuildingRow {
    VillageStatus status;
    InfoKind kind;
};
// Statuses whose screen belongs to the chosen building; openBuilding checks that one is still
// chosen.
constexpr BuildingRow buildingRows[] = {
    {BuildingWorkBar, InfoKind::WorkBar}, {BuildingBar, InfoKind::Bar},         {Ritual, InfoKind::Ritual},
    {BuildingDetail, InfoKind::Detail},   {BuildingUpgrade, InfoKind::Upgrade},
};

struct OfficeRow {
    VillageStatus status;
    OfficeView view;
    // Run by the office after the view has opened, for a status that leads further than the view
    // itself. ArmyReturn opens the army manager and then the list for sending back several.
    void (*whenOpen)() = nullptr;
};
// Several statuses may share a view: Revenge and FindOpponent do, and openPopup tells them apart
// by isRevenge.
constexpr OfficeRow officeRows[] = {
    {AttackReady, OfficeView::AttackReady},
    {FindOpponent, OfficeView::FindOpponent},
    {Revenge, OfficeView::FindOpponent},
    {HeroManager, OfficeView::HeroManager},
    {HeroManagerShortcut, OfficeView::HeroManager},
    {ArmyManager, OfficeView::ArmyManager},
    {ArmyManagerShortcut, OfficeView::ArmyManager},
    {HeroPurchase, OfficeView::HeroPurchase},
    {StageMap, OfficeView::StageMap},
    {Guild, OfficeView::Guild},
    {CastleGate, OfficeView::CastleGate},
    {ResourceItemManager, OfficeView::ResourceItemManager},
    {ResourceItemProduction, OfficeView::ResourceItemProduction},
    {ArmyReturn, OfficeView::ArmyManager, Office::openViewArmyMultiBack},
    {ItemDisassembly, OfficeView::HeroManager, Office::openViewItemMultiDisassemble},
    {HeroUpgrade, OfficeView::HeroManager, [] { Office::openViewHeroUpgrade(Office::office().heroId); }},
    {Exploration, OfficeView::Exploration},
    {NextStage, OfficeView::NextStage},
    {NobleArmyChoice, OfficeView::NobleArmyChoice},
    {GuildWarChoice, OfficeView::GuildWarChoice},
    {GuildWarReady, OfficeView::GuildWar},
    {DefenceBattle, OfficeView::DefenceBattle},
    {GuildRaidChoice, OfficeView::GuildRaidChoice},
    {GuildRaidReady, OfficeView::GuildRaid},
    {DefenceFormation, OfficeView::DefenceFormation},
    {TimeCrevice, OfficeView::TimeCrevice},
    {TimeCreviceShortcut, OfficeView::TimeCrevice},
    {BattleModeChoice, OfficeView::BattleModeChoice},
};

struct ShopRow {
    VillageStatus status;
    int tab;
    // Matters for tab 4, which has five pages here: ShopGold is page 1, ShopActionPoints page 4.
    // The other tabs leave it at 0.
    int cashSubTab = 0;
};
constexpr ShopRow shopRows[] = {
    {ShopCash, 4, 0},      {ShopGold, 4, 1},
    {ShopCashPage2, 4, 2}, {ShopCashPage3, 4, 3},
    {ShopTab3, 3},         {ShopTab1, 1},
    {ShopTab2, 2},         {ShopActionPoints, 4, 4},
    {ShopEvents, 5},       {ShopActionPointsShortcut, 4, 4},
};

/// On the pop-up host, with the village put to rest below.
struct HostRow {
    VillageStatus status;
    // Gets the host as an argument, so the lambdas need no capture and the table can be constant.
    void (*open)(CPopViewLayer&);
};
constexpr HostRow hostRows[] = {
    {BattleBook, [](CPopViewLayer& host) { host.initBattleBook(); }},
    {Ranking, [](CPopViewLayer& host) { host.initRanking(); }},
    {Friends, [](CPopViewLayer& host) { host.initFriendManager(); }},
    {Settings, [](CPopViewLayer& host) { host.initSetting(); }},
    {Packages, [](CPopViewLayer& host) { host.initPackagePopup(1); }},
    {Roulette, [](CPopViewLayer& host) { host.initRoulette(); }},
};

template <class Row, size_t Count>
const Row* rowOf(const Row (&rows)[Count], VillageStatus status) {
    // Compares the status of each row in turn. The result points into the static table, or is
    // null, which sends openPopup on to the next table.
    const Row* found = std::ranges::find(rows, status, &Row::status);
    return found == std::end(rows) ? nullptr : found;
}

}  // namespace

/// A current status is done at once; otherwise the next of the queue, unless a screen is open.
void kelMorGameScene::popQueue() {
    // Taken and cleared in one step, so a status acts once even if the code below pushes a new
    // one.
    VillageStatus current = std::exchange(game_->currentStatus, Nothing);
    bool returns = std::exchange(game_->returnPending, false) || current == BackToVillage;
    // An open mail screen holds the return back, though the request has been used up by then.
    if (returns && backKey().checkSubSeq() != BackCode::Mail) backToVillage();

    switch (current) {
        case BackToVillage:
        case Busy:
            return;
        case PlaceBuilding:
            // Frees the way first: the shop in which the building was bought had marked a screen
            // as open.
            screenOpen_ = false;
            return openPopup(PlaceBuilding);
        // As current statuses these just clear the mark, so that a later call can go on with the
        // queue. A NewAge taken from the queue gets to endAgeUp instead, by way of openOther.
        case NewAge:
        case ClosePopup:
        case Release7:
        case Release59:
        case Release162:
        case Release901:
            screenOpen_ = false;
            return;
        case ShowMap:
        case ShowMapAgain:
        case HideMap:
            // Leaves screenOpen_ alone, so showing or hiding the map lets no waiting screen
            // through.
            return game_->worldLayer->setVisible(current != HideMap);
        case Fire:
            return SetFireScreen();
        case AttackReport:
            game_->uiLayer->setVisible(true);
            openType(OpenType::Popup);
            return game_->popViewLayer->initAttacker();
        default:
            // Both tests are needed. LevelUp, for one, opens on the pop-up host without openType
            // and leaves screenOpen_ false. popStatus is called only when both pass, so a waiting
            // status isn't taken before its screen can open. After a return above, the next screen
            // opens in this same call.
            if (!screenOpen_ && !game_->popViewLayer->isShown()) openPopup(game_->popStatus());
    }
}

void kelMorGameScene::openType(OpenType type) {
    // Leaves before screenOpen_ is set: the bar of a building isn't a screen that others wait for.
    if (type == OpenType::BuildingPanel) return game_->uiLayer->setUIView(UIView::BuildingPanel);
    screenOpen_ = true;
    game_->infoLayer->ReleaseBuildInfo();  // the bar of a building doesn't keep others waiting
    // A full screen leaves the buttons enabled, since this call would go through all of the scene,
    // its own screens included.
    if (type == OpenType::Popup) _enableButtons(this, false);
    // HideOverlay differs from Popup in two ways: buttons and map go on taking touches.
    if (type != OpenType::HideOverlay) game_->worldLayer->setTouch(false);
    game_->uiLayer->setUIView(type == OpenType::FullScreen ? UIView::FullScreen : UIView::Hidden);
}

void kelMorGameScene::backToVillage() {
    // Lets the queue go on. The rest gives back what openType and the screens opened without it
    // have switched off.
    screenOpen_ = false;
    _enableButtons(this, true);
    game_->worldLayer->setTouch(true);
    game_->uiLayer->setVisible(true);
    game_->uiLayer->setUIView(UIView::Normal);
}

void kelMorGameScene::openPopup(VillageStatus status) {
    if (status == Nothing) return;
    if (const auto* building = rowOf(buildingRows, status)) {
        openBuilding(building->kind);
    } else if (const auto* view = rowOf(officeRows, status)) {
        kelMorOfficeLayer* office = game_->officeLayer;
        // Written for FindOpponent and BattleModeChoice too, where it becomes false, so an earlier
        // revenge doesn't linger. Other views leave it as it was.
        if (view->view == OfficeView::FindOpponent || status == BattleModeChoice)
            game_->battleInfo->isRevenge = status == Revenge;
        // Set before initBG, so that it is in place when the view opens.
        if (view->whenOpen) office->onOpenedCallback = view->whenOpen;
        openType(OpenType::Popup);
        office->initBG(view->view);
    } else if (const auto* page = rowOf(shopRows, status)) {
        openType(OpenType::FullScreen);
        // The tab has to be chosen before InitShop builds the page: ShopGold gives tab 4, page 1.
        game_->shopLayer->SetTabIndex(page->tab, page->cashSubTab);
        game_->shopLayer->InitShop();
    } else if (const auto* popup = rowOf(hostRows, status)) {
        openType(OpenType::Popup);
        popup->open(*game_->popViewLayer);
    } else {
        openOther(status);
    }
}

void kelMorGameScene::openOther(VillageStatus status) {
    constexpr int battleSound = 12;
    switch (status) {
        case BackToVillage:
            return backToVillage();
        case PlaceBuilding:
            // Both ways of PlaceBuilding end here, as a current status and from the queue.
            return placeBoughtBuilding();
        case StartPlacement:
            if (!game_->worldLayer->placement().isPlacing()) return;  // it has ended before its turn came
            game_->infoLayer->ReleaseBuildInfo();
            return game_->uiLayer->setUIView(UIView::Placement);
        case AgeUp:
            return beginAgeUp();
        case NewAge:
            return endAgeUp();
        case Battle:
            openType(OpenType::Popup);
            game_->PlayEffect(battleSound);
            // Opens nothing itself; the change of GameStatus is all that this scene does to leave
            // for the battle.
            GameStatus = G_STATUS_GO_BATTLE;
            return;

        case VillageStatus::Shop:
        case ShopBuildings:
            openType(OpenType::FullScreen);
            // A plain Shop sets no tab here, while ShopBuildings starts on tab 0 at position 4.
            if (status == ShopBuildings) {
                game_->shopLayer->SetTabIndex(0, 0);
                game_->shopLayer->SetMovePosition(4);
            }
            return game_->shopLayer->InitShop();
        case MedalShop:
            openType(OpenType::FullScreen);
            return game_->medalShopLayer->InitShop();
        case ActionPointShop:
            return openActionPointShop();

        case LevelUp:
            // Like NewBuildings, it goes without openType, so the map and the buttons aren't
            // switched off here.
            return game_->popViewLayer->initLevelUp();
        case NewBuildings:
            return game_->popViewLayer->initActiveBuilding();
        case Guide:
            return openGuide();
        case Mail:
            return openMail();
        case Quests:
        case DevelopmentQuests:
        case LevelUpRewards:
            return openQuests(status);
        default:
            // A status that no table and no case knows is used up without effect.
            return;
    }
}

void kelMorGameScene::openBuilding(InfoKind kind) {
    // A tap may have chosen another building since the screen was asked for.
    const CObjectManager* building = game_->GetSelectedObject(game_->selectedObject);
    // Nothing has been opened yet. The push brings the usual view and touches back instead of just
    // dropping the request.
    if (!building || (kind == InfoKind::Ritual && !building->isMystery)) return game_->PushStatus(BackToVillage);
    bool isBar = kind == InfoKind::WorkBar || kind == InfoKind::Bar;
    openType(isBar ? OpenType::BuildingPanel : OpenType::Popup);
    // A bar leaves the map in use: WorkBar gives BuildingPanel and true, Upgrade gives Popup and
    // false.
    game_->worldLayer->setTouch(isBar);
    game_->infoLayer->initInfoBG(kind);
}

void kelMorGameScene::placeBoughtBuilding() {
    int objectId = game_->shopLayer->selectedBox;
    // Less than 1 means that nothing was chosen in the shop.
    if (objectId < 1) return;
    game_->uiLayer->setVisible(false);
    game_->worldLayer->setVisible(true);
    game_->worldLayer->placement().SetReadyBuilding(objectId);
    // The shop's openType had switched the map's touches off, and the new building is to be placed
    // there.
    game_->worldLayer->setTouch(true);
}

void kelMorGameScene::openActionPointShop() {
    // Shuts off buttons and map itself, without openType, so the view of the uiLayer stays and
    // screenOpen_ isn't set.
    _enableButtons(this, false);
    game_->worldLayer->setTouch(false);
    // With 3 of 5 charges used the shop opens; with 5 of 5 a pop-up says that no more can be had.
    if (game_->userPoint->chargeCount < game_->userPoint->maxChargeCount())
        game_->popViewLayer->initActingShop();
    else
        game_->popViewLayer->drawBuyImpossibleActingChargingPopup();
}

void kelMorGameScene::openGuide() {
    constexpr int pageAboutAttacks = 5;
    // This page is shown with the village on fire behind it.
    if (game_->guidePage == pageAboutAttacks) game_->worldLayer->SetFireEffect(true);
    game_->worldLayer->setTouch(false);
    _enableButtons(this, false);
    game_->popViewLayer->GuidePopup(true);
}

void kelMorGameScene::openMail() {
    openType(OpenType::Popup);
    // Without new post the list opens at once. Otherwise it waits for the server, with the village
    // already shut off by openType.
    if (!game_->getNewPost()) return game_->popViewLayer->initPost();
    CWebClient::ask(this, [this](int result) {
        // Any result but 0 opens no list, so the village has to be given back here.
        result == 0 ? game_->popViewLayer->initPost() : game_->PushStatus(BackToVillage);
    })->GetPostList();
}

void kelMorGameScene::openQuests(VillageStatus list) {
    openType(OpenType::Popup);
    RefPtr<QuestPopupLayer> popup;
    if (list == Quests) popup = QuestPopupLayer::create();
    if (list == DevelopmentQuests) popup = DevelopmentQuestPopupLayer::create();
    if (list == LevelUpRewards) popup = LevelUpRewardPopupLayer::create();
    // All three lists share one code. closeByCode has no row for it, so the back key closes them
    // as pop-ups.
    if (popup) popup->show(this, popupZ, BackCode::Quests);
}
