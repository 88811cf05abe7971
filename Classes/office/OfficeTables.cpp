/*
 * Ties the ids of views and buttons to the code behind them. One table holds a row for each view
 * with its maker, title, background, picture sheets and resource bar; the button actions come from
 * the tables that the folders supply. Both lookups go from front to back and take the first match,
 * so a second entry for the same id would never be reached.
 */
#include "Classes/office/OfficeTables.h"

#include <algorithm>

namespace Office {

namespace {

using enum OfficeView;

// The last one, homeland, has no initialiser and so is empty, which stands for the background of
// the player's civilisation. It has a name because rows are filled by position: a row with sheets
// must put something in the background's place.
constexpr std::string_view hall = "il_warbg.png", guildHall = "guild_bg.png", homeland;

// A row keeps only a span of its sheets, so these arrays must live as long as the table does.
constexpr std::string_view guildSheets[] = {"GuildText.plist", "GuildImageText.plist"};
constexpr std::string_view raidSheets[] = {"GuildText.plist", "GuildImageText.plist", "UI_Hunt_Common.plist"};
constexpr std::string_view stageSheets[] = {"UI_Hunt_Common.plist"};
constexpr std::string_view workshopSheets[] = {"UI_ResourceItem.plist", "gacha_imgs.plist"};
constexpr std::string_view heroSheets[] = {"collectionImageText.plist", "WeaponLayer_Texture_01.plist"};
constexpr std::string_view armySheets[] = {"gacha_imgs.plist", "collectionImageText.plist"};

// Several views may share a maker. ResourceItemCompose and ResourceItemExchange have no row, so
// rowOf answers the empty one for them. A row that sets its bar has to give the background and the
// sheets before it.
constexpr ViewRow views[] = {
    {BattleModeChoice, makeModeSelectView, "ui_title_readywar.png", guildHall},
    {AttackReady, makeAttackReadyView, "ui_title_readywar.png", hall},
    {FindOpponent, makeAttackReadyView, "ui_title_readywar.png"},
    {UnreportedAttack, makeAttackReadyView, "ui_title_readywar.png"},
    {PvpRanking, makePvpRankingView, "ranking_title.png"},
    {TimeCrevice, makeTimeCreviceView, "time_title.png", hall},

    {StageMapFromAttack, makeStageMapView, "", homeland, stageSheets},
    {StageMap, makeStageMapView, "", homeland, stageSheets},
    {NextStage, makeStageMapView, "", homeland, stageSheets},
    {DefenceBattle, makeStageMapView, "", homeland, stageSheets},
    {Hunting, makeHuntingView, "battletype_c_title01.png", homeland, stageSheets},

    {Exploration, makeExplorationView, "07_heroexplo_title.png", "07_heroexplo_bg.png"},
    {DefenceFormation, makeDefenceFormationView, "setting_text_tite_ui.png", hall},
    {SummonOrder, makeSummonOrderView, "setting_text_tite_ui.png"},

    {ArmyManager, makeArmyManagerView, "ui_title_army.png", hall, armySheets},
    {NobleArmyChoice, makeArmyManagerView, "ui_title_army.png", hall, armySheets},
    {ArmyCollection, makeArmyCollectionView, "ui_title_collection_army.png", hall, armySheets},
    {EquipmentCollection, makeEquipmentCollectionView, "ui_title_collection_equipment.png", homeland, heroSheets},

    {HeroManager, makeHeroManagerView, "ui_title_hero2.png", hall, heroSheets},
    {HeroPurchase, makeHeroPurchaseView, "ui_title_hero.png", hall},
    {CastleGate, makeCastleGateView, "ui_title_wall.png", hall},
    {ResourceItemManager, makeWorkshopView, "ui_title_resourceItem_manager.png", hall, workshopSheets},
    {ResourceItemProduction, makeProductionView, "ui_title_resourceItem_producion.png", hall, workshopSheets},

    {Guild, makeGuildEntranceView, "09_a_guildcenter_title02.png", guildHall, guildSheets},
    {GuildJoin, makeGuildView, "09_a_guildjoin_title01.png", homeland, guildSheets},
    {GuildRanking, makeGuildView, "09_a_guildlank_title01.png", homeland, guildSheets},
    {GuildSetup, makeGuildView, "09_a_guildcenter_title.png", homeland, guildSheets},
    {GuildCommunity, makeGuildView, "09_a_guildcenter_title02.png", homeland, guildSheets, Bar::GuildCoins},
    {GuildManager, makeGuildView, "09_a_guildcenter_title03.png", homeland, guildSheets, Bar::GuildCoins},
    {GuildEmblem, makeGuildView, "09_a_guildlank_title04.png", homeland, guildSheets, Bar::GuildCoins},
    {GuildWarChoice, makeGuildView, "10_a_guildbattle_map_title.png", homeland, guildSheets, Bar::Hidden},
    {GuildWar, makeGuildView, "10_a_guildbattle_map_title.png", guildHall, guildSheets, Bar::GuildCoins},
    {GuildRaidChoice, makeGuildRaidSelectView, "11_title.png", homeland, raidSheets},
    {GuildRaid, makeGuildView, "11_title.png", guildHall, guildSheets},
};

// Functions instead of finished spans: they are called at each lookup, so nothing here depends on
// which source file's data is set up first. A new table must be added here, or its buttons are not
// found.
constexpr ButtonTable (*buttonTables[])() = {
    frameButtons, teamButtons, plunderButtons,   stageButtons,    defenceButtons,
    armyButtons,  heroButtons, equipmentButtons, craftingButtons,
};

}  // namespace

const ViewRow& rowOf(OfficeView view) {
    // Static, because the answer is a reference. Its maker is null and its view is None, whatever
    // id was asked for, so test the maker before calling it.
    static constexpr ViewRow empty{None};
    const ViewRow* row = std::ranges::find(views, view, &ViewRow::view);
    return row == std::end(views) ? empty : *row;
}

// The answer points into a folder's own table, beyond the life of the span, so those tables need
// static storage.
const ButtonAction* actionOf(OfficeButton button) {
    for (auto table : buttonTables)
        for (const ButtonAction& action : table())
            if (action.button == button) return &action;
    return nullptr;
}

}  // namespace Office
