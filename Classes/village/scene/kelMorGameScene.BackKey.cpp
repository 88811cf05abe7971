/*
 * Turns a press of the back key into the closing of whatever lies on top. doBackKey first refuses
 * presses that come at a bad time, then asks the back manager for the code of the open screen.
 * With a code, closeByCode runs through tables that pair codes with a function, an office button
 * or a node's name. Without one, closeByLevel tries the screens known by level, then a building
 * being placed is cancelled, and at last the game offers to exit. A screen with a new code needs a
 * row in one of these tables.
 */
#include "Classes/village/scene/kelMorGameScene.h"
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackKeyTarget.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/detail/CEquipLayer.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/medals/CMedalShopLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <ranges>

namespace {

using enum BackCode;

kelMorOfficeLayer* office() { return game().officeLayer; }
CPopViewLayer* host() { return game().popViewLayer; }

// ---- Screens of the war office, which close by one of its buttons. Codes that nothing here opens have no name.

constexpr BackCode leftByBackButton[] = {WarOffice,           HeroChoice,           ResourceItemProduction,
                                         ResourceItemManager, BackCode{38},         ResourceItemComposition,
                                         Collections,         GuildWarChoice,       GuildWarReady,
                                         GuildView,           OfficeNextView,       OfficeBackground,
                                         SummonOrder,         ResourceItemExchange, GuildManagerMenu,
                                         GuildManagerRequest, GuildEmblemEditor};
// The back button of the attack manager closes these, if there is one.
constexpr BackCode ofAttackManager[] = {AttackTeam, StageTeam, HuntingTeam, ArmyTeamEdit};

struct ClosingButton {
    OfficeButton button;
    // The list only refers to its values. They last because the table below is static; a row
    // filled at run time would point at values already gone.
    std::initializer_list<BackCode> codes;
};
// Read from the top, and the first row with the code wins, so a code belongs in one row.
const ClosingButton officeButtons[] = {
    {OfficeButton::ClosePopup,
     {NobleArmy, ArmySale, ArmySlotChoice, ArmyDetail, ItemSale, ItemSlotChoice, HeroInfo, HeroUpgrade, WallUpgrade,
      MercenaryInfo}},
    {OfficeButton::CloseArmyPanel, {ArmyClassUp, ArmyLevelUp, MultipleArmySale, ArmyClassChoice}},
    {OfficeButton::CloseItemPanel, {ItemLevelUp, ItemRankUp, MultipleItemSale}},
    {OfficeButton::CloseWorkshopPanel, {ArmyReturn, ItemDisassembly}},
    {OfficeButton::CloseEquipSelect, {EquipmentChoice}},
    {OfficeButton::CancelMercenaries, {MercenaryHire}},
    {OfficeButton::BackToMapFromAttack, {HuntFromAttack, Hunting}},
    {OfficeButton::BackToMap, {HuntFromMap, StageMapChoice, StageMapSecondChoice}},
};

void leaveAttackManager(BackCode code) {
    if (CAttackManagerNode* manager = Office::attackManager()) return manager->didTouchBack();
    // With no manager to close, the code is taken off here, or the next press would meet it again.
    backKey().deleteSubSeq(code);
}

// ---- Screens that push only their code, and are found by their names

struct NamedScreen {
    // Two codes may share a name, as the army info does.
    BackCode code;
    std::string_view name;
};
constexpr NamedScreen namedScreens[] = {
    {Credits, "CreditLayer"},
    {MailArmy, "CArmyDetailLayer"},
    {SecretShop, "TreasureShop"},

    {BackCode{81}, "ArmyInfoPopupLayer"},
    {GuildArmyInfo, "ArmyInfoPopupLayer"},
    {BackCode{1009}, "GuildInfoPopupLayer"},
};

/// Of several, the one on top.
Node* find(std::string_view name) {
    // Looks at direct children only, first of the top node, then of the running scene, the village
    // and the office. Within a parent it goes backwards, so the child added last is met first. A
    // null parent is passed over.
    for (Node* parent :
         std::initializer_list<Node*>{Director::topNode(), Director::runningScene(), game().gameScene, office()}) {
        if (!parent) continue;
        std::vector<RefPtr<Node>> children = parent->children();
        for (Node* child : children | std::views::reverse)
            if (child->name() == name) return child;
    }
    return nullptr;
}

void tellOfBackKey(Node* screen) {
    // A null screen fails both casts, so a name that find didn't meet does nothing. A screen that
    // is both kinds is told as a BackKeyTarget.
    if (auto* target = dynamic_cast<BackKeyTarget*>(screen))
        target->didPressBackKey();
    else if (auto* popup = dynamic_cast<Popup*>(screen))
        popup->didTouchCancelButton();
}

// ---- Screens with a function that closes them, and pop-ups that leave something else to do

void cancelTopPopup() {
    if (Popup* popup = backKey().topPopup()) popup->didTouchCancelButton();
}

void closeEquipmentPanel() {
    if (auto* equipment = Office::detailEquipLayer()) equipment->closeItemEquip();
}

// Has to be the tag under which the office holds that child, as the row for code 92 finds it by
// nothing else.
constexpr int weaponEffectTag = 4'000'000;

struct Closer {
    BackCode code;
    // A plain function pointer, so the lambdas can't capture; they reach the screens through
    // game() when they are called.
    void (*close)();
};
// Searched before the office's tables and the named screens: a code given here never gets to
// those.
constexpr Closer closers[] = {
    {BuildingSale, [] { game().worldLayer->placement().popupNO(); }},
    {BuildingUpgrade, [] { game().infoLayer->closeButton(); }},
    {BuildingWork, [] { game().infoLayer->closeAction(); }},
    {RewardConfirmation, [] { backKey().removePopup(); }},

    {ShopPurchase, [] { game().shopLayer->BuyPopupNO(); }},
    {BackCode{12}, [] { game().shopLayer->BuyPopupNO(); }},
    {ShopArmyInfo, [] { game().shopLayer->closeArmyInfo(); }},
    {CashPurchase,
     [] {
         // Shop and buttons were blocked during the purchase and are freed here along with its
         // pop-up.
         game().shopLayer->setTouch(true);
         _enableButtons(game().gameScene, true);
         cancelTopPopup();
     }},
    {MedalShopSuccess, [] { game().medalShopLayer->BuyPopupNO(); }},
    {MedalShopPurchase, [] { game().medalShopLayer->BuyPopupNO(); }},

    {LevelUp, [] { host()->ButtonCB(); }},
    {Ranking, [] { host()->closeRanking(); }},
    {BattleBook, [] { host()->closeBattleBook(); }},
    {Mail, [] { host()->closePost(); }},
    {Friends, [] { host()->closeFriend(); }},
    {Settings, [] { host()->closeSetting(); }},
    {ActionPointShop, [] { host()->closeActing(); }},
    {ActionPointLimit, [] { host()->closeActing(); }},
    {NewBuildings, [] { host()->closeActiveBuilding(); }},
    {AttackReport, [] { host()->closeAttacker(); }},
    {Package,
     [] {
         // One code stands for both screens, so both are asked to close.
         host()->closePackagePopup();
         host()->closeRoulette();
     }},

    {WeaponList, Office::closeWeaponListLayer},
    {NobleArmyQuestion, Office::NoblePopupNO},
    {StageMap, [] { Office::closeStageMap(Office::MapExit::ToVillage); }},
    {StageInfo, Office::closeStagePop},
    {DefenceAlert,
     [] {
         cancelTopPopup();
         _enableButtons(office(), true);
     }},
    {EquipmentEnchant, closeEquipmentPanel},
    {EquipmentCompose, closeEquipmentPanel},
    {EquipmentEquip, closeEquipmentPanel},
    {BackCode{92}, [] { tellOfBackKey(office()->childByTag(weaponEffectTag)); }},
    {AttackManager, Office::leaveDefenceHeroList},
};

// The order decides. A pop-up that checkPopupSubSeq reports goes first, then the closers, then a
// pop-up with nothing over it, and only then the screens of the office. Hunting, for instance, has
// no closer: without a pop-up its code is taken off, and the row of BackToMapFromAttack presses
// that button.
void closeByCode(BackCode code) {
    logLine("backKey ===> subSeq : %d", static_cast<int>(code));
    if (backKey().checkPopupSubSeq()) return cancelTopPopup();
    for (const Closer& closer : closers)
        if (closer.code == code) return closer.close();
    if (Popup* popup = backKey().uncoveredPopup()) return popup->didTouchCancelButton();

    // For these three the code is taken off here, before the office's button is pressed.
    if (code == StageMapChoice || code == StageMapSecondChoice || code == Hunting) backKey().deleteSubSeq();
    if (std::ranges::count(leftByBackButton, code)) return office()->pressBack();
    if (std::ranges::count(ofAttackManager, code)) return leaveAttackManager(code);
    for (const ClosingButton& closing : officeButtons)
        if (std::ranges::count(closing.codes, code)) return office()->press(closing.button);
    for (const NamedScreen& screen : namedScreens)
        if (screen.code == code) return tellOfBackKey(find(screen.name));
    // Nothing has been closed and the code is still there, so further presses end here too until
    // something else removes it.
    logLine("backKey : no row of kelMorGameScene.BackKey.cpp closes %d", static_cast<int>(code));
}

/// The screens that cover the village without a code. False when none does.
bool closeByLevel() {
    VillageStatus level = backKey().level;
    logLine("backKey ===> seq : %d", static_cast<int>(level));
    if (level == VillageStatus::Ritual || level == VillageStatus::BuildingDetail)
        game().infoLayer->closeButton();
    else if (level == VillageStatus::ShopCash)
        game().shopLayer->ButtonCallback(game().shopLayer->backButton);
    else if (level == VillageStatus::MedalShop)
        game().medalShopLayer->ButtonCallback(game().medalShopLayer->backButton);
    else
        return false;
    // Forgotten once its screen is told to close, or the next press would close it again instead
    // of going on to the exit.
    backKey().level = VillageStatus::Nothing;
    return true;
}

}  // namespace

void kelMorGameScene::doBackKey() {
    // Another scene may lie on top, and before Done the layers used below may not exist yet.
    if (!isRunning() || loadingStage_ != LoadingStage::Done) return;
    if (CPlatform::getInstance()->isShowing() || backKey().ignoresKey() || backKey().repeatGuard) return;
    // Swallows a single press: the flag is cleared as it is read, so the next one counts. It
    // stands after the other tests, so a press refused above doesn't use it up.
    if (std::exchange(backKeyConsumed, false)) return;
    backKey().repeatGuard = true;
    // The shop takes its time to close. The director keeps this timer, so that it ends whatever becomes of the village.
    Director::scheduleOnce(&backKey(), "repeatGuard", backKey().level == VillageStatus::ShopCash ? 1 : 0.3f,
                           [] { backKey().repeatGuard = false; });
    // The guard is already set, so during a tutorial a press still starts the waiting time.
    if (game_->tutorialInfo->isRunning) return;
    if (BackCode code = backKey().checkSubSeq(); code != None) return closeByCode(code);

    bool closed = closeByLevel();
    BuildingPlacement& placement = game_->worldLayer->placement();
    // Done even when a screen has just been closed, so one press can end both.
    if (placement.isPlacing()) return placement.Building_CANCEL();
    if (closed) return;
    MarketType store = CWebClient::getInstance()->marketType;
    logLine("kelMorGameScene.doBackKey : %d", static_cast<int>(store));
    // This store has its own way out; for the others the exit pop-up comes a quarter of a second
    // later.
    if (store == MarketType::CcStore) return cc_exit();
    scheduleOnce("showExitPop", 0.25f, [] { backKey().showExitPop(); });
}
