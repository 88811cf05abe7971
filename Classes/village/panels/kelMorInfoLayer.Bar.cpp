/*
 * Builds the bar of buttons for a chosen building and carries out what they are pressed for.
 * drawBar takes its list from buttonsAtWork or buttonsOf, and drawBarButton makes each button with
 * a tag that ties a later press back to it. ButtonCB turns the tag into an action: collecting,
 * asking about a cancel, handing the building to the map through lift, or pushing the village
 * status that the button's row names. shownBuilding_ holds the building for the bar, and
 * game().selectedObject carries it on to the map or the next screen.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "Classes/village/panels/ProductionGauge.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

/// They are the buttons' tags.
enum class BarButton : int {
    // The values are written to tags and read back by ButtonCB, so they must differ from each
    // other. The order on the bar comes from the lists in buttonsAtWork and buttonsOf, not from
    // here.
    Detail = 0,
    Move = 1,
    Collect = 2,
    Upgrade = 3,
    Sell = 4,
    Cancel = 5,
    Ritual = 6,
    Heroes = 7,
    Armies = 8,
    Workshop = 11,
    Explore = 12,
    Guild = 13,
    Finish = 101,
    HighestLevel = 10'000,  // in the place of `Upgrade`
};

namespace {

using enum BarButton;

constexpr int barSound = 5;
// From the middle of one button to the middle of the next.
constexpr int buttonStep = 130;
constexpr int buttonY = 85;
constexpr std::string_view buttonPicture = "ui_sbu_btn-bg.png";
constexpr TextStyle titleStyle{.size = 34, .outline = {79, 49, 24}, .kerning = 2};

// `opens` stays Nothing for the buttons that ButtonCB deals with by itself; they have to return
// there before it pushes a status.
struct ButtonRow {
    BarButton button;
    std::string_view name;
    std::string_view caption;
    std::string_view icon;
    VillageStatus opens = VillageStatus::Nothing;
};
constexpr ButtonRow buttonRows[] = {
    {Detail, "DetailButton", "kelMorInfoLayer_054", "btn-icon-info.png", VillageStatus::BuildingDetail},
    {Move, "MoveButton", "kelMorInfoLayer_055", "btn-icon-move.png"},
    {Collect, "CollectButton", "kelMorInfoLayer_056", ""},  // with the icon of what the building makes
    {Upgrade, "UpgradeButton", "kelMorInfoLayer_058", "btn-icon-upgrade.png", VillageStatus::BuildingUpgrade},
    {HighestLevel, "HighestLevelButton", "kelMorInfoLayer_058", "btn-icon-upgrade.png"},
    {Sell, "SellButton", "kelMorInfoLayer_060", "btn-icon-sell.png"},
    {Cancel, "CancelWorkButton", "kelMorInfoLayer_061", "btn-icon-cancel.png"},
    {Ritual, "RitualButton", "kelMorInfoLayer_062", "btn-icon-mys.png", VillageStatus::Ritual},
    {Heroes, "HeroOfficeButton", "kelMorInfoLayer_063", "btn-icon-hero.png", VillageStatus::HeroManager},
    {Armies, "ArmyOfficeButton", "kelMorInfoLayer_064", "btn-icon-unit.png", VillageStatus::ArmyManager},
    {Workshop, "WorkshopButton", "kelMorInfoLayer_067", "btn-icon-work.png", VillageStatus::ResourceItemManager},
    {Explore, "ExplorersCampButton", "kelMorInfoLayer_068", "btn-icon-work.png", VillageStatus::Exploration},
    {Guild, "GuildHallButton", "GuildMenuLayer_000", "btn-icon-guild.png", VillageStatus::Guild},
};

// The result of the search is used without a check, so each button needs a row in the table.
// Finish has none and must not be passed in.
const ButtonRow& rowOf(BarButton button) { return *std::ranges::find(buttonRows, button, &ButtonRow::button); }

/// That opens the building's screen; most have none.
std::optional<BarButton> ownButtonOf(const BuildingType& type) {
    const auto* row = std::ranges::find(buttonRows, type.screen, &ButtonRow::opens);
    return row == std::end(buttonRows) ? std::nullopt : std::optional(row->button);
}

// The order of the tests matters. A building with levels and a screen of its own keeps Cancel even
// at level 0, where AskCancelPopup answers the press with a notice. For the others a first
// construction, below level 1, has no Cancel at all.
std::vector<BarButton> buttonsAtWork(const CObjectManager& building) {
    const BuildingType& type = building.type();
    if (auto own = ownButtonOf(type); own && type.hasLevels()) return {Detail, Move, *own, Cancel, Finish};
    if (building.getOBJ_Level() < 1) return {Detail, Move, Finish};
    return {Detail, Move, Cancel, Finish};
}

// Mysteries are settled first, since a running ritual swaps Sell and Ritual for Cancel and Finish.
// What does not belong to the village has no details to show. The remaining lists are put together
// step by step: a producer without a screen of its own, below its highest level, gets Detail,
// Move, Collect and Upgrade.
std::vector<BarButton> buttonsOf(const CObjectManager& building) {
    if (building.isMystery && building.isRitualRunning()) return {Detail, Move, Cancel, Finish};
    if (building.isMystery) return {Detail, Move, Sell, Ritual};
    const BuildingType& type = building.type();
    if (!type.belongsToVillage()) return {Move, Sell};

    std::vector<BarButton> buttons{Detail, Move};
    if (type.kind == BuildingKind::Producer) buttons.push_back(Collect);
    if (auto own = ownButtonOf(type)) buttons.push_back(*own);
    if (type.hasLevels()) buttons.push_back(isAtHighestLevel(building) ? HighestLevel : Upgrade);
    return buttons;
}

/// 0 for those whose title is only their name.
int levelInTitle(const CObjectManager& building) {
    // The guild hall takes its level from the player's guild, not from the building.
    const CGuildData* guild = game().GetPlayerGuildData();
    if (building.objectId() == Building::GuildHall) return guild ? guild->level : 0;
    return building.type().hasLevels() ? building.getOBJ_Level() : 0;
}

constexpr int restSeconds = 60;

/// A time that lies ahead counts like one that has passed: the game may have met another clock since.
int secondsToNextCollection() {
    // A collection 20 seconds ago leaves 40, and so does a time 20 seconds ahead; 75 either way
    // gives -15. Zero or less means that the rest is over, so a time that lies a day ahead does
    // not lock the button.
    return restSeconds - std::abs(game().GetCurrentGTime(game().userPoint->goldProductionTime));
}

/// After a collection from any producer.
void letRest(MenuItem* button) {
    // Runs when the button is drawn as well as after a collection, so a bar opened during the rest
    // starts with the button off.
    if (secondsToNextCollection() <= 0) return;
    button->setEnabled(false);
    // The cooldown gets the function and not its present answer, so the seconds left can be asked
    // for again as time goes on.
    drawCooldown(button, buttonPicture, "CollectionRest", restSeconds, secondsToNextCollection,
                 {button, [button] { button->setEnabled(true); }});
}

void AddBtnIcon(MenuItem* item, const CObjectManager& building, BarButton button) {
    // A copy, since the icon and the caption may be replaced below while the table is constant.
    ButtonRow row = rowOf(button);
    if (button == Collect) row.icon = productOf(building.product).buttonIcon;
    // The tests before the lookup matter: its answer is used without a check, and buttonsOf offers
    // Upgrade only below the highest level, where there is a next one to look up.
    if (button == Upgrade && building.objectId() == Building::Temple &&
        game().GetActiveData(building.getOBJ_Level() + 1)->evolution)
        row.caption = "kelMorInfoLayer_057";

    bool upgrades = button == Upgrade || button == HighestLevel;
    TextStyle style{.size = 22, .color = button == HighestLevel ? Color4{150, 150, 150} : white};
    _putText(item, center, 24, localizable(row.caption), style,
             {.width = item->width(), .height = item->height(), .shrink = upgrades ? 2 : 3}, frontZ);
    Sprite* icon = drawSprite(item, row.icon);
    if (button == Collect) letRest(item);
    if (button != HighestLevel) return;
    icon->setColor({100, 100, 100});
    drawSprite(item, "Images/Temp/00_main_ui_maxlevel.png");
}

}  // namespace

void kelMorInfoLayer::drawBar(CObjectManager& building) {
    game().PlayEffect(barSound);
    bool atWork = openingKind == InfoKind::WorkBar;
    std::vector<BarButton> buttons = atWork ? buttonsAtWork(building) : buttonsOf(building);

    // Only buttonsOf offers Collect, so a bar for a building at work never has the production
    // gauge.
    bool produces = std::ranges::count(buttons, Collect) > 0;
    // A producer's title stands 60 higher, which leaves the place below it to the gauge.
    Node* title =
        _putStrShadow(this, MidX, produces ? MidY - 110 : MidY - 170,
                      titleOf(building, atWork ? building.getOBJ_Level() : levelInTitle(building)), titleStyle);
    // Keeps it apart from the names of the buildings behind it.
    drawPanel(this, "ui_enchant_bg.png", {}, {title->width() + 32, 44}, title->position(), -1);
    if (produces)
        drawSprite(this, make<ProductionGauge>(building),
                   {.x = MidX - (building.isRising() ? 50 : 0), .y = MidY - 180});

    // Centres the row whatever its length: four buttons start at MidX - 195 and go on at -65, 65
    // and 195. The exchange below hands out the present x and moves it one step on.
    int x = MidX - buttonStep / 2 * static_cast<int>(buttons.size() - 1);
    for (BarButton button : buttons) drawBarButton(building, button, std::exchange(x, x + buttonStep));

    // The layer starts below its place and slides up while its parts fade in. This has to come
    // after all the drawing, as a part added later would miss the fade.
    setPosition(0, -MidY / 2);
    run(act::moveTo(0.2f, {0, 0}));
    for (Node* part : children()) {
        part->setOpacity(0);
        part->run(act::fadeIn(0.3f));
    }
    // checkWork reads this entry to tell whether the bar is on top. The test keeps a bar that is
    // drawn again from adding a second one.
    if (backKey().checkSubSeq() != BackCode::BuildingWork) backKey().pushSubSeq(BackCode::BuildingWork);
}

void kelMorInfoLayer::drawBarButton(const CObjectManager& building, BarButton button, int x) {
    ButtonPlace place{.name = "FinishButton",
                      .x = x,
                      .y = buttonY,
                      .tag = static_cast<int>(button),
                      .press = button == HighestLevel ? Press::Nothing : Press::Grow};
    // Has to leave before rowOf, which finds no row for Finish.
    if (button == Finish) {
        constexpr float checkSeconds = 0.5f;
        MenuItem* finish = SetButton(this, "ui_sub_btn-finish.png", {this, &kelMorInfoLayer::doCheckComplete}, place);
        drawNowBtnIMG(finish, Currency::Cash, building.getFinishPrice());
        // The work can end by itself, so the button looks twice a second. The price on it stays as
        // drawn; upGradeComplete and upGradeCompleteMYS read it anew.
        finish->schedule("CheckWork", checkSeconds, {this, &kelMorInfoLayer::checkWork});
        return;
    }
    place.name = rowOf(button).name;
    AddBtnIcon(SetButton(this, buttonPicture, {this, &kelMorInfoLayer::ButtonCB}, place), building, button);
}

void kelMorInfoLayer::ButtonCB(Node* sender) {
    game().PlayEffect(barSound);
    auto button = static_cast<BarButton>(sender->tag());
    // The rest relies on this test: collect uses building() without one of its own.
    if (!building() || button == HighestLevel) return;
    if (button == Collect) return collect(static_cast<MenuItem*>(sender));
    if (button == Cancel) return AskCancelPopup();

    // Collect and Cancel have returned by now, so the back key is reset only for presses that
    // leave the bar.
    backKey().initVal();
    switch (button) {
        case Move:
            game().uiLayer->setUIView(UIView::Placement);
            if (lift()) backKey().doBackDelay2(0.5f);
            return;
        case Sell:
            game().worldLayer->initWorldTouch();
            if (lift()) game().worldLayer->placement().Building_DELETE();
            return;
        case Detail:
        case Upgrade:
        case Ritual:
            // These three screens are told which building is meant; the ones under `default` get
            // the status alone, after ReleaseBG.
            game().selectedObject = shownBuilding_;
            break;
        default:
            ReleaseBG();
    }
    game().PushStatus(rowOf(button).opens);
}

void kelMorInfoLayer::collect(MenuItem* button) {
    CObjectManager& producer = *building();
    // Comes before the test for room, so an empty producer gets this notice even when the storage
    // is full.
    if (producer.record.itemCount == 0) return notice("kelMorInfoLayer_082");
    if (producer.roomForProduct() <= 0)
        return game().drawNeedBuyPopup({}, {this, &kelMorInfoLayer::closeActionBuildInfo},
                                       productOf(producer.product).fullStorage, 0);
    // The callback may run after the producer has gone, so it holds a weak pointer and tests it.
    // The rest starts only if something was really moved.
    producer.askToEmpty({button, [button, producer = WeakPtr(&producer)] {
                             if (producer && producer->MoveProduct() > 0) letRest(button);
                         }});
}

/// Hands the building over to the map. The village comes back when the map can't take it.
bool kelMorInfoLayer::lift() {
    // SetMoveBuild gets no argument, so the building has to be in selectedObject before that call.
    // Callers may place or delete only after a true answer.
    game().selectedObject = std::exchange(shownBuilding_, -1);
    ReleaseBuildInfo();
    if (game().worldLayer->placement().SetMoveBuild()) return true;
    game().PushStatus(VillageStatus::BackToVillage);
    return false;
}
