#pragma once

#include "Classes/office/OfficeIds.h"
#include "engine/base/Ref.h"

#include <span>
#include <string_view>

class Node;
class OfficeScreen;

// From view ids to views, and from button tags to what they do. Each folder defines its own share.

namespace Office {

// ---- Views

enum class Bar { Hidden, Usual, GuildCoins };

struct ViewRow {
    OfficeView view;
    RefPtr<OfficeScreen> (*make)() = nullptr;
    std::string_view title = {};
    /// Without one, that of the player's civilisation.
    std::string_view background = {};
    std::span<const std::string_view> sheets = {};
    Bar bar = Bar::Usual;
};
const ViewRow& rowOf(OfficeView view);

RefPtr<OfficeScreen> makeModeSelectView();
RefPtr<OfficeScreen> makeAttackReadyView();
RefPtr<OfficeScreen> makePvpRankingView();
RefPtr<OfficeScreen> makeTimeCreviceView();

RefPtr<OfficeScreen> makeStageMapView();
RefPtr<OfficeScreen> makeHuntingView();

RefPtr<OfficeScreen> makeExplorationView();
RefPtr<OfficeScreen> makeDefenceFormationView();
RefPtr<OfficeScreen> makeSummonOrderView();

RefPtr<OfficeScreen> makeArmyManagerView();
RefPtr<OfficeScreen> makeArmyCollectionView();
RefPtr<OfficeScreen> makeEquipmentCollectionView();

RefPtr<OfficeScreen> makeHeroManagerView();
RefPtr<OfficeScreen> makeHeroPurchaseView();
RefPtr<OfficeScreen> makeCastleGateView();
RefPtr<OfficeScreen> makeWorkshopView();
RefPtr<OfficeScreen> makeProductionView();

RefPtr<OfficeScreen> makeGuildEntranceView();
RefPtr<OfficeScreen> makeGuildView();
RefPtr<OfficeScreen> makeGuildRaidSelectView();

// ---- Buttons

struct ButtonAction {
    OfficeButton button;
    void (*act)(Node* sender);
};
using ButtonTable = std::span<const ButtonAction>;

/// None for a tag that does nothing.
const ButtonAction* actionOf(OfficeButton button);

ButtonTable frameButtons();
ButtonTable teamButtons();
ButtonTable plunderButtons();
ButtonTable stageButtons();
ButtonTable defenceButtons();
ButtonTable armyButtons();
ButtonTable heroButtons();
ButtonTable equipmentButtons();
ButtonTable craftingButtons();

}  // namespace Office
