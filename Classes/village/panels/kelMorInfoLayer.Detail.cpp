/*
 * Draws the pop-up with a building's details: its picture on the left and a panel of words and
 * figures on the right. drawDetailInfo sets up the frame, then calls drawWords for the description
 * and the remarks that go by id, and drawFigures for the rows that go by kind, id or the mystery
 * flag. Heights in the panel are fixed, most of them counted down from descriptionY, so the room
 * for the description and the rows under it have to be changed together. The temple also gets a
 * button that leads on to the upgrade screen.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "Classes/village/panels/PanelParts.h"

namespace {

constexpr Size panelSize{427, 320};
constexpr int descriptionY = 275;  // the rows count down from here
constexpr Color4 yellow{255, 221, 0};
constexpr TextStyle descriptionStyle = Style::onPaper.sized(28).aligned(Align::Left);
// Light letters need an edge on the tan panel.
constexpr TextStyle labelStyle{.color = {241, 233, 210}, .outline = {88, 62, 28}, .kerning = 4, .align = Align::Left};
// Built from labelStyle, so a change of outline or spacing there reaches the figures too.
constexpr TextStyle figureStyle = labelStyle.colored(yellow).aligned(Align::Right);
constexpr TextStyle boxLabelStyle{.size = 24, .color = {255, 252, 242}, .align = Align::Left};
constexpr TextStyle gaugeStyle{.size = 15, .color = {47, 46, 42}, .outline = white, .kerning = 3};

/// A sentence below the description.
struct Remark {
    std::string_view key;
    // Distance under descriptionY: 112 puts the sentence at 275 - 112 = 163.
    int below;
    int size;
    int x = 25;
    Color4 color = labelStyle.color;
};
// Picked by kind in drawFigures, while the table below goes by the building's id.
constexpr Remark ofProducers{"kelMorInfoLayer_007", 112, 18}, ofStorages{"kelMorInfoLayer_010", 105, 18};
// Pairs in a plain list, since an id may come more than once: the worker house has two remarks,
// and drawWords goes through the whole list to find both.
constexpr std::pair<int, Remark> remarks[] = {
    {Building::ArmyOffice, {"kelMorInfoLayer_020", 95, 20, 45}},
    {Building::Temple, {"kelMorInfoLayer_018", 88, 24}},
    {Building::HeroOffice, {"kelMorInfoLayer_025", 107, 24, 45}},
    {Building::WorkerHouse, {"kelMorInfoLayer_022", 90, 26, 45, {255, 211, 0}}},
    {Building::WorkerHouse, {"kelMorInfoLayer_023", 220, 22}},
    {Building::Workshop, {"kelMorInfoLayer_026", 122, 24}},
    {Building::GuildHall, {"kelMorInfoLayer_027", 107, 24}},
};

std::string_view descriptionKey(const CObjectManager& building) {
    // The keys given here take the place of the table's. Contents holds a key as well and not the
    // finished text, as drawWords passes every answer through localizable.
    switch (building.objectId()) {
        case Building::ArmyOffice:
            return "kelMorInfoLayer_001";
        case Building::WorkerHouse:
            return "kelMorInfoLayer_002";
        case Building::Temple:
            return "kelMorInfoLayer_003";
        case Building::ExplorersCamp:
            return "kelMorInfoLayer_004";
        default:
            return building.staticData["Contents"].text();
    }
}

void drawRemark(Node* panel, const Remark& remark) {
    // The width makes each remark end at 411, inside the panel's 427: one that starts at 25 is 386
    // wide, one at 45 only 366.
    _putText(panel, remark.x, descriptionY - remark.below, localizable(remark.key),
             labelStyle.sized(remark.size).colored(remark.color), {.width = 411 - remark.x});
}

void drawWords(Node* panel, const CObjectManager& building) {
    constexpr int top = 312;
    // The text is placed by its middle, half the room under the top, which keeps its upper edge at
    // 312. For a mystery it reaches down to 152, above the first row at 128; for a producer down
    // to 256, above the row at 240.
    int room = building.isMystery ? 160 : building.product > 0 ? 56 : 70;  // above the first row
    // Translations differ in length; a long one is made smaller instead of running over the rows
    // below.
    _putText(panel, 25, top - room / 2, localizable(descriptionKey(building)), descriptionStyle,
             {.width = panelSize.width - 35, .height = room})
        ->setShrinksToFit(true);
    for (const auto& [id, remark] : remarks)
        if (id == building.objectId()) drawRemark(panel, remark);
}

// The label starts at 25 and the figure ends at 405, so figures of different lengths line up on
// the right.
void drawFigure(Node* panel, int below, std::string_view key, int figure) {
    _putStr(panel, 25, descriptionY - below, localizable(key), labelStyle);
    _putStr(panel, 405, descriptionY - below, CommaNumber(figure), figureStyle);
}

/// Its gauge tells how far the building has grown, not how full it is.
void drawStorageBox(Node* panel, const CObjectManager& building, std::string_view label, int figure) {
    // Only the box is made see-through. The label and the gauge are added to the panel and not to
    // the box, and after it, so they lie on top at full strength.
    drawPanel(panel, "UI_Box_02.png", {15, 15, 1, 1}, {386, 118}, {215, descriptionY - 200})->setOpacity(150);
    _putStr(panel, 36, descriptionY - 170, label, boxLabelStyle);
    Sprite* gauge =
        drawSprite(panel, "ui_upgrade_gage_s_bg.png", {.x = 36, .y = descriptionY - 228, .anchor = Anchor::left});
    int grown = _percent(building.staticData["MaxUpgradeLv"].toInt(), building.getOBJ_Level() + 1);
    _drawGage(gauge, "ui_upgrade_gage_s_bar.png", static_cast<float>(grown));
    _putStrShadow(gauge, center, center, CommaNumber(figure), gaugeStyle, 1);
}

// `icon` may be null, as it is for the time. The value starts at 281 either way, so the three rows
// stay in line.
void drawRitualRow(Node* panel, int y, std::string_view key, std::string_view value, Node* icon, float iconScale = 1) {
    _putTextScale(panel, 45, y, localizable(key), labelStyle.sized(24), 180);
    drawSprite(panel, icon, {.x = 252, .y = y, .scale = iconScale});
    _putTextScale(panel, 281, y, value, labelStyle.sized(24).colored(yellow), 135);
}

void drawRitual(Node* panel, const Value& ritual) {
    // PlayTime counts minutes: 90 gives 5400 seconds.
    int seconds = ritual["PlayTime"].toInt() * 60;
    drawRitualRow(panel, 128, "kelMorInfoLayer_012", CommaNumber(ritual["PlayRewardXP"].toInt()),
                  GetItemIcon(Icon::Experience), 0.8f);
    drawRitualRow(panel, 80, "kelMorInfoLayer_013", CommaNumber(ritual["PlayNeedRes"].toInt()),
                  GetItemIcon(Icon::Gold));
    // A ritual that takes no time shows a phrase here in place of a time.
    drawRitualRow(panel, 32, "CGameUtil_033", seconds == 0 ? localizable("CGameUtil_034") : getTimeToString(seconds),
                  nullptr);
}

void drawFigures(Node* panel, const CObjectManager& building) {
    const BuildingType& type = building.type();
    if (type.kind == BuildingKind::Producer) {
        // If either list is missing there is nothing to tell, and the remark, both rows and the
        // box are left out together.
        if (building.staticData["MakeProduceSpeed"].empty() || building.staticData["MaxProduceSave"].empty()) return;
        drawRemark(panel, ofProducers);
        // Asked for once, as the row and the box have to show the same figure.
        int store = building.storeCapacity();
        drawFigure(panel, 35, "kelMorInfoLayer_005", building.productionSpeed());
        drawFigure(panel, 63, "kelMorInfoLayer_006", store);
        const Product& product = productOf(building.product);
        drawStorageBox(panel, building, product.text(product.storeText), store);
    } else if (type.kind == BuildingKind::Storage) {
        drawRemark(panel, ofStorages);
        // The present level's capacity goes into both the row and the box; the upgrade pop-up sets
        // the same figure beside the next level's.
        int capacity = storageCapacity(building, building.getOBJ_Level());
        drawFigure(panel, 45, "kelMorInfoLayer_091", capacity);
        const Product& product = productOf(type.stores);
        drawStorageBox(panel, building, product.text(product.storageText), capacity);
    } else if (building.objectId() == Building::ArmyOffice) {
        drawStorageBox(panel, building, localizable("kelMorInfoLayer_047"), building.kindValue);
    } else if (building.isMystery) {
        // Only the static data is passed on: these rows tell what a ritual costs and gives, not
        // how far a running one has come.
        drawRitual(panel, building.staticData);
    }
}

}  // namespace

void kelMorInfoLayer::drawDetailInfo(const CObjectManager& building) {
    bool isHouse = building.objectId() == Building::WorkerHouse;  // whose level only counts villagers
    // During building work the level is shown for any building, the worker house included.
    // Otherwise the 0 passed to titleOf stands for a title without a level.
    bool showsLevel = (building.type().hasLevels() && !isHouse) || building.isRising();
    Node* frame = getMakePopup(this, 804, 422, titleOf(building, showsLevel ? building.getOBJ_Level() : 0), 1, 0, 16,
                               {this, &kelMorInfoLayer::closeButton}, panelDim);
    drawBuildObject(drawPictureHolder(frame, {MidX - 220, MidY - 30}), building);
    Node* panel = drawPlainBox(frame, panelSize, {MidX + 140, MidY - 15});
    drawWords(panel, building);
    drawFigures(panel, building);
    if (building.objectId() != Building::Temple) return;

    // The order counts: the upgrade entry is taken off the back key and this pop-up closes before
    // the next screen is asked for. The function keeps the layer and not the building, which it
    // does not need.
    auto goToUpgrade = [this] {
        game().PlayEffect(Effect::Button);
        backKey().deleteSubSeq(BackCode::BuildingUpgrade);
        closeAction();
        game().PushStatus(VillageStatus::BuildingUpgrade);
    };
    MenuItemSprite* upgrade =
        SetButton(panel, {"ui_buy_btn02.png", "00_main_pop_wonderup_directbtn.png"}, {this, goToUpgrade},
                  {.name = "WonderUpgradeButton", .y = panel->height() / 2 - 90, .z = frontZ});
    // Without a next level there is nothing to open, so the button stays in sight but is switched
    // off.
    if (isAtHighestLevel(building)) disable(upgrade, {96, 96, 96});
}
