/*
 * Leads the player from a quest to the screen where its goal is met. Two tables turn a shortcut
 * type into a village status to push, and some entries add a step that waits until the office has
 * opened. shortcut() asks the building table first, because only there can a refusal keep the
 * pop-up open, then the plain roads, then the stage map. A type found nowhere, such as Village,
 * just closes the pop-up.
 */
#include "Classes/Components/Popup/lord/LordQuestPopupLayer.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/ExploreChapterNode.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/kelMorMapLayer.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

#include <algorithm>

namespace {

using Office::office;
using Type = LordQuestPopupLayer::ShortcutType;

// A plain destination. Without a step in `then`, pushing the status is all that happens.
struct Road {
    Type type;
    VillageStatus status;
    /// When the war office has opened.
    void (*then)() = nullptr;
    int fromLevel = 1;
};
// Two types may share a status and differ in the step: HeroManager and WeaponMaking both open the
// hero manager, but the latter goes on to the weapon list. The lambdas capture nothing, so they
// convert to plain function pointers and the table can stay constexpr.
constexpr Road roads[] = {
    {Type::HeroManager, VillageStatus::HeroManager},
    {Type::CrestProduction, VillageStatus::ResourceItemProduction},
    {Type::ArmyReturn, VillageStatus::ArmyReturn},
    {Type::WeaponMaking, VillageStatus::HeroManager,
     [] { Office::drawWeaponListLayer(game().getHeroDataWithHeroId(office().heroId)); }},
    {Type::ItemDisassembly, VillageStatus::ItemDisassembly},
    {Type::CastleGate, VillageStatus::CastleGate},
    {Type::CrestComposition, VillageStatus::ResourceItemManager, [] { Office::openViewResourceItemCompose(); }},
    {Type::GuildWar, VillageStatus::GuildWarChoice},
    {Type::Hunting, VillageStatus::StageMap, [] { office().press(OfficeButton::Hunting); },
     kelMorMapLayer::huntingLevel},
    {Type::Plunder, VillageStatus::FindOpponent, nullptr, CGlobalData::firstBattleLevel},
    {Type::TimeCrevice, VillageStatus::TimeCreviceShortcut, nullptr, 18},
    {Type::Mysteries, VillageStatus::ShopTab1},
    {Type::Decorations, VillageStatus::ShopTab2},
    {Type::Draws, VillageStatus::ShopTab3},
    {Type::CashShop, VillageStatus::ShopCash},
    {Type::BattleBook, VillageStatus::BattleBook},
};

// A destination tied to a building of the village. With a null notOpenKey, a missing building is
// passed over without a notice.
struct RoadToBuilding {
    Type type;
    int objectId;
    VillageStatus status = VillageStatus::BuildingUpgrade;
    /// For a building that has to be open.
    const char* notOpenKey = nullptr;
};
constexpr RoadToBuilding roadsToBuildings[] = {
    {Type::ArmyManager, Building::ArmyOffice, VillageStatus::ArmyManager, "LordQuestPopupLayer_002"},
    {Type::GoldStorage, Building::GoldStorage, VillageStatus::BuildingUpgrade, "LordQuestPopupLayer_003"},
    {Type::GoldProduction, Building::GoldProduction, VillageStatus::BuildingUpgrade, "LordQuestPopupLayer_004"},
    {Type::Temple, Building::Temple},
    {Type::ArmyOffice, Building::ArmyOffice},
    {Type::HeroOffice, Building::HeroOffice},
};

// The office holds a single callback, so a second call replaces a step that hasn't run yet. The
// step itself is put off with runLater() and doesn't run inside the office's own callback.
void afterOfficeOpens(Callback<void()> step) {
    office().onOpenedCallback = {&office(), [step = std::move(step)] { Director::runLater(step); }};
}

// Below the level the player gets a message and no status is pushed, but shortcut() still closes
// the pop-up. TimeCrevice starts at 18: level 17 gets the message, level 18 goes there.
void follow(const Road& road) {
    if (game().GetLevel() < road.fromLevel)
        return game().NoticeMessage(formatted(localizable("WAR_OFFICE_HUNTING_000"), road.fromLevel));
    game().PushStatus(road.status);
    if (road.then) afterOfficeOpens({&office(), road.then});
}

/// False when the player is only told that it isn't open yet.
bool follow(const RoadToBuilding& road) {
    const auto& buildings = game().buildings;
    auto building = std::ranges::find(buildings, road.objectId, &CObjectManager::objectId);
    bool isThere = building != buildings.end();
    if (road.notOpenKey && (!isThere || game().GetLevel() < (*building)->staticData["ActiveLevel"].toInt())) {
        notice(road.notOpenKey);
        return false;
    }
    // Nothing to open and nothing to say: true lets the pop-up close.
    if (!isThere) return true;
    // The selection is a position in the list of buildings, not an object id: the third building
    // gives 2. It is set before the status that opens the upgrade is pushed.
    if (road.status == VillageStatus::BuildingUpgrade)
        game().selectedObject = static_cast<int>(building - buildings.begin());
    game().PushStatus(road.status);
    return true;
}

// The busy indicator is left to the office: a pop-up that has its turn first must still take touches.
void goToStage(int chapter, int stage) {
    game().PushStatus(VillageStatus::StageMap);
    afterOfficeOpens({&office(), [chapter, stage] {
                          // The map is looked up when the step runs, not when it is registered.
                          // Without a map, or with -1 for chapter or stage, the player simply
                          // stays where the office opened.
                          kelMorMapLayer* map = Office::stageMap();
                          if (!map || chapter == -1 || stage == -1) return;
                          map->chapterNode()->setChapter(chapter, ExploreChapterNode::Notify::Yes);
                          map->moveFocusMapOffset(stage);
                          map->openStageInfoPopup(chapter, stage);
                      }});
}

}  // namespace

void LordQuestPopupLayer::shortcut(ShortcutType type, int chapter, int stage) {
    for (const RoadToBuilding& road : roadsToBuildings)
        if (road.type == type && !follow(road)) return;
    for (const Road& road : roads)
        if (road.type == type) follow(road);
    if (type == Type::Stage) goToStage(chapter, stage);
    // closing() pushes a status of its own, so closing before the roads are followed could change
    // the order of the two.
    close();
}
