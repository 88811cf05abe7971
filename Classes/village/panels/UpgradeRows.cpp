/*
 * Draws how a building's figures grow from its present level to the next, as labelled gauges on a
 * banner. drawUpgradeRows picks one drawer, by the building's kind first and then by its id, and
 * draws nothing for the rest. The drawers for producers, storages and the two offices put their
 * figures into a Growth and hand it with a set of Bars to drawRow; the worker house writes two
 * counts instead. Nothing is kept between calls: the code reads the building and adds nodes to the
 * banner. It takes for granted that a next level exists.
 */
#include "Classes/village/panels/UpgradeRows.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace {

// Heights of a row's label, counted upwards on the banner; the gauge sits 46 lower. Two rows take
// the upper and the lower height, a single one the middle, so a change to one height has to leave
// room for the gauge of the row above.
constexpr int upperRow = 218, middleRow = 170, lowerRow = 112;
constexpr int rowWidth = 360;
constexpr TextStyle labelStyle{.size = 25, .color = {255, 240, 207}, .align = Align::Left};

/// A figure at the present level, at the next one and at the highest.
struct Growth {
    // The highest is the whole that both bars are measured against, so all three have to be in the
    // same unit.
    int current, next, highest;
};

// Grey and violet share one picture and differ in their tints alone; the cost bars use two
// pictures and leave the tints at their defaults.
struct Bars {
    std::string_view currentPicture;
    Color3 currentTint;
    std::string_view nextPicture;
    Color3 nextTint;
};
constexpr Bars orangeBars{"ui_upgrade_gage_s_bar.png", {}, "ui_upgrade_gage_s_bar.png", {255, 90, 0}};
constexpr Bars costBars{"Images/Temp/00_main_pop_gage_full03.png", {}, "Images/Temp/00_main_pop_gage_full04.png", {}};
constexpr Bars greyBars{"ui_upgrade_gage_s_wbar.png", {153, 153, 153}, "ui_upgrade_gage_s_wbar.png", {79, 79, 79}};
constexpr Bars violetBars{"ui_upgrade_gage_s_wbar.png", {186, 100, 254}, "ui_upgrade_gage_s_wbar.png", {112, 33, 167}};

// The highest figure is read by asking for the level that equals the list's size: at level 4, with
// a list of 20 entries, the answer holds the figures of levels 4, 5 and 20.
Growth growthOf(const CObjectManager& building, std::string_view list, decltype(figureOf)* figure = figureOf) {
    int level = building.getOBJ_Level();
    return {figure(building, list, level), figure(building, list, level + 1),
            figure(building, list, building.staticData[list].size())};
}

/// A label, and below it a gauge with the present level's bar over the next one's. Answers the gauge.
Node* drawRow(Node* banner, int y, std::string_view label, int size, Growth growth, const Bars& bars) {
    // Centres the row: on a banner 500 wide, the label starts at 70.
    float left = (banner->width() - rowWidth) / 2;
    _putTextScale(banner, left, y, label, labelStyle.sized(size), rowWidth);
    Sprite* gauge = drawSprite(banner, "ui_upgrade_gage_s_bg.png", {.y = y - 46});
    // The next level's bar goes first, so that the present one covers its start and the rest shows
    // the gain. With the figures 200, 300 and 1000 the bars reach 20 and 30 percent; in the other
    // order the longer bar would hide the shorter.
    _drawGage(gauge, bars.nextPicture, static_cast<float>(_percent(growth.highest, growth.next)), bars.nextTint);
    _drawGage(gauge, bars.currentPicture, static_cast<float>(_percent(growth.highest, growth.current)),
              bars.currentTint);
    return gauge;
}

// Writes both figures on the gauge as well. Rows that need other text there use the overload above
// and write on the gauge it answers.
void drawRow(Node* banner, int y, std::string_view label, int size, Growth growth, const Bars& bars, GaugeLook look) {
    _drawGageInfo(drawRow(banner, y, label, size, growth, bars), growth.current, growth.next, look);
}

// Both lists are read through agedFigureOf in place of the default figureOf. The second label has
// a gap that takes the product's name.
void drawProducer(Node* banner, const CObjectManager& building) {
    const Product& product = productOf(building.product);
    drawRow(banner, upperRow, localizable("kelMorInfoLayer_008"), 25,
            growthOf(building, "MaxProduceSave", agedFigureOf), orangeBars, GaugeLook::Orange);
    Growth speed = growthOf(building, "MakeProduceSpeed", agedFigureOf);
    logLine("MAX:%d SP1:%d, SP2:%d", speed.highest, speed.current, speed.next);
    drawRow(banner, lowerRow, formatted(localizable("kelMorInfoLayer_040"), product.text(product.nameText)), 25, speed,
            orangeBars, GaugeLook::Orange);
}

void drawStorage(Node* banner, const CObjectManager& building) {
    const Product& product = productOf(building.type().stores);
    int level = building.getOBJ_Level();
    // The bars and the text on them measure different things: the bars show the level out of
    // MaxUpgradeLv, the text the capacity. At level 4 of 20 the bars stand at 20 and 25 percent,
    // whatever the capacities are.
    Node* gauge = drawRow(banner, middleRow, product.text(product.storageText), 24,
                          {level, level + 1, building.staticData["MaxUpgradeLv"].toInt()}, orangeBars);
    _drawGageInfo(gauge, storageCapacity(building, level), storageCapacity(building, level + 1), GaugeLook::Orange);
}

void drawArmyOffice(Node* banner, const CObjectManager& building) {
    // The list is searched for the present level, and one match is enough. The extra text and the
    // dotted line then need the middle of the banner, so the cost row moves down to the lower
    // height.
    bool opensSlot = std::ranges::count(game().activeObject->unitSlots, building.getOBJ_Level());
    if (opensSlot) {
        _putTextScale(banner, center, 202, localizable("kelMorInfoLayer_046"), labelStyle.aligned(Align::Center),
                      rowWidth);
        drawSprite(banner, "ui_build_dotline.png", {.y = 152});
    }
    drawRow(banner, opensSlot ? lowerRow : middleRow, localizable("kelMorInfoLayer_047"), 25,
            growthOf(building, "CostLevel"), costBars, GaugeLook::Blue);
}

void drawHeroOffice(Node* banner, const CObjectManager& building) {
    // The two colours repeat the tints of greyBars, 153 for the present level and 79 for the next,
    // so that each text matches its bar.
    constexpr TextStyle present{
        .size = 18, .color = {153, 153, 153}, .outline = black, .kerning = 4, .align = Align::Left};
    constexpr TextStyle next{.size = 18, .color = {79, 79, 79}, .outline = white, .kerning = 4, .align = Align::Right};
    Growth tech = growthOf(building, "HeroTech");
    Node* gauge = drawRow(banner, upperRow, localizable("kelMorInfoLayer_048"), 22, tech, greyBars);
    _putStr(gauge, 1, gauge->height() - 2, formatted("Lv %d", tech.current), present);
    _putStr(gauge, gauge->width() - 1, gauge->height() - 2, formatted("Lv %d", tech.next), next);
    drawSprite(banner, "ui_build_dotline.png", {.y = 140});
    drawRow(banner, lowerRow, localizable("kelMorInfoLayer_092"), 22, growthOf(building, "Leadership"), violetBars,
            GaugeLook::Violet);
}

// The level is itself the count, so no list is read: level 3 shows 3 and 4.
void drawWorkerHouse(Node* banner, int level) {
    int lift = hasLongWords() ? 8 : 0, y = hasLongWords() ? 184 : 170;
    _putText(banner, center, y, localizable("kelMorInfoLayer_043"), labelStyle.sized(32).aligned(Align::Center),
             {.width = 240});
    for (float side : {-140.0f, 140.0f})
        drawSprite(banner, "ui_build_dot.png", {.x = banner->width() / 2 + side, .y = y});

    Node* box = drawPanel(banner, "ui_build_sc_box3.png", {}, {322, 58}, {banner->width() / 2, 105});
    drawSprite(box, "ui_build_arrow.png");
    auto drawCount = [&](int x, int count, Color4 color) {
        _putTextScale(box, x, 24 + lift, formatted(localizable("kelMorInfoLayer_044"), count),
                      {.size = 34, .color = color}, 120);
    };
    // 70 and 252 each lie 91 from the middle of the 322 wide box.
    drawCount(70, level, {255, 232, 187});
    drawCount(252, level + 1, {255, 252, 242});
}

}  // namespace

void drawUpgradeRows(Node* banner, const CObjectManager& building) {
    BuildingKind kind = building.type().kind;
    if (kind == BuildingKind::Producer) return drawProducer(banner, building);
    if (kind == BuildingKind::Storage) return drawStorage(banner, building);
    switch (building.objectId()) {
        case Building::ArmyOffice:
            return drawArmyOffice(banner, building);
        case Building::HeroOffice:
            return drawHeroOffice(banner, building);
        case Building::WorkerHouse:
            return drawWorkerHouse(banner, building.getOBJ_Level());
        default:
            return;
    }
}
