/*
 * Shows what the next level of the selected building needs, and starts the upgrade.
 * initUpGradeInfo() refuses buildings that can't rise now and otherwise picks the wonder's layout
 * or the common one. Both lead their button to actUpgrade(), which works on the game state's
 * selection instead of the building shown. Cash finishes the work without a villager, while gold
 * and food need one, who is chosen before the price is checked.
 */
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "Classes/village/panels/LevelCapStrip.h"
#include "Classes/village/panels/PanelParts.h"
#include "Classes/village/panels/UpgradeRows.h"
#include "engine/data/Format.h"

namespace {

constexpr int firstStatue = 3001;  // shows the wonder's level, although that sets it no cap

// The table's number is cast straight to the enum, so the values of Currency must agree with
// upgradeResID in the data.
Currency currencyOf(const CObjectManager& building) {
    return static_cast<Currency>(building.staticData["upgradeResID"].toInt());
}

Offer upgradeOffer(const CObjectManager& building, std::string_view caption, bool blocked) {
    return {.buttonName = "StartUpgradeButton",
            .caption = caption,
            .currency = currencyOf(building),
            .price = building.upgradePrice(),
            .canBuy = blocked ? CanBuy::No : CanBuy::Yes};
}

/// A cloth that hangs from a rod.
Node* drawBanner(Node* frame, float rodY, float rodWidth, Size size) {
    Node* rod = drawPanel(frame, "ui_build_pop_bar.png", {}, {rodWidth, 40}, {MidX + 135, rodY});
    // The cloth is a child of the rod, so its position is in the rod's own coordinates. Anchored
    // at its top, it hangs from y = 38 of the rod's 40 and overlaps it by 2.
    Node* banner = drawPanel(rod, "ui_build_pop_bg.png", {}, size, {rodWidth / 2, rod->height() - 2});
    banner->setAnchor(Anchor::top);
    return banner;
}

void drawLevelStep(Node* banner, int y, int level, int fontSize) {
    Sprite* plate = drawSprite(banner, "ui_build_level_bg.png", {.y = y});
    _putStrShadow(plate, 45, 59, std::to_string(level),
                  {.size = fontSize, .color = {255, 232, 187}, .outline = {255, 232, 187, 32}, .kerning = 4});
    _putStrShadow(plate, 232, 59, std::to_string(level + 1),
                  {.size = fontSize, .color = {255, 222, 37}, .outline = {255, 222, 37, 32}, .kerning = 4});
    drawSprite(banner, "ui_build_dotline.png", {.y = y - 64});
}

/// The level that somebody else must have first: the player, or the wonder.
struct Requirement {
    std::string_view heading = "ui_build_txt_up.png";
    std::string_view sign;
    std::string_view caption;
    int level;
    bool isMet;
};

void drawRequirement(Node* panel, const Requirement& needed) {
    Node* box = drawPanel(panel, "ui_build_txt_boxbg.png", {}, {204, 71}, placeOn(panel, 125, center));
    drawSprite(box, needed.heading, {.x = 50});
    Sprite* sign = drawSprite(box, needed.sign, {.x = 148, .y = 42});
    TextStyle style{
        .size = 32, .color = needed.isMet ? white : Color4{254, 46, 46}, .outline = {50, 34, 2}, .kerning = 4};
    // The label is named so that it can be found in the node tree. Its colour alone tells whether
    // the level is reached: white if it is, red if not.
    _putStrShadow(sign, center, 38, std::to_string(needed.level), style)->setName("NeededLevel");
    _putTextShadow(sign, center, 5, localizable(needed.caption), style.sized(24), {.width = 120, .shrink = 6});
}

// The level passed in is the one that the wonder would reach, not the one it has:
// initUpGradeWonder() adds 1.
void drawLevelCaps(Node* banner, int wonderLevel) {
    float middle = banner->width() / 2;
    drawSprite(banner, "ui_build_deco_left.png", {.x = 2, .y = whole(banner->height() / 2 - 5), .z = -1});
    drawSprite(banner, "ui_build_deco_right.png",
               {.x = banner->width() - 2, .y = whole(banner->height() / 2 - 5), .z = -1});
    drawSprite(banner, "ui_build_deco_up.png", {.y = 12, .z = -1});

    Node* box = drawPanel(banner, "ui_build_sc_box3.png", {}, {426, 222}, {middle, 55});
    box->setAnchor(Anchor::bottom);
    _putTextScale(box, 12, box->height() - 18, localizable("kelMorInfoLayer_032"),
                  {.size = 18, .color = {246, 232, 185}, .align = Align::Left}, 380);
    Node* shadow = drawPanel(banner, "ui_popup_scroll_shadow.png", {32, 32, 2, 2}, {416, 222}, {middle, 55}, frontZ);
    shadow->setAnchor(Anchor::bottom);
    shadow->setColor(brownBox);

    auto strip = make<LevelCapStrip>(wonderLevel);
    strip->setClip(571, 205, 412, 228);
    banner->addChild(strip);
}

}  // namespace

void kelMorInfoLayer::initUpGradeInfo() {
    const CObjectManager* shown = building();
    if (!shown) return;
    // If both reasons hold, the notice about the highest level wins. closeAction() marks the panel
    // as closing, and initInfoBG() then leaves out its opening movement.
    bool isHighest = isAtHighestLevel(*shown);
    if (isHighest || shown->isRising()) {
        notice(isHighest ? "kelMorInfoLayer_036" : "kelMorInfoLayer_081");
        return closeAction();
    }
    // The temple is tested first, so its bUpgrade flag is not consulted.
    if (shown->objectId() == Building::Temple)
        initUpGradeWonder(*shown);
    else if (shown->staticData["bUpgrade"].toBool())
        drawUpgradeInfo(*shown);
    // Pushed only after the refusals above have returned, so a refused upgrade leaves no entry for
    // the back key. closeButton() takes the entry away again.
    backKey().pushSubSeq(BackCode::BuildingUpgrade);
}

void kelMorInfoLayer::drawUpgradeInfo(const CObjectManager& building) {
    Node* frame = getMakePopup(this, 765, 422, formatted(localizable("kelMorInfoLayer_031"), titleOf(building)), 0, 0,
                               50, {this, &kelMorInfoLayer::closeButton}, panelDim);
    drawBuildObjectWithTime(drawPictureHolder(frame, {MidX - 220, MidY + 25}), building);
    Node* banner = drawBanner(frame, MidY + 180, 464, {420, 374});
    drawLevelStep(banner, 314, building.getOBJ_Level(), 55);
    drawUpgradeRows(banner, building);

    Node* lower = drawMakeBox(frame, 752, 140, MidX, MidY - 256);
    // A cap of 0 or less means that there is none. With a cap of 5, a building at level 4 may
    // still rise, and one at level 5 is blocked.
    int cap = levelCapOf(building.objectId(), *game().activeObject);
    bool blocked = cap > 0 && building.getOBJ_Level() >= cap;
    // Without a temple there is no level to show, so the box is left out, although a cap still
    // blocks the button. A blocked building asks for one level more than the wonder has: at wonder
    // level 4 it shows a red 5. Otherwise the wonder's present level stands there in white.
    if (game().temple && (cap > 0 || building.objectId() == firstStatue))
        drawRequirement(lower, {.sign = "ui_build_icon_wonder.png",
                                .caption = "kelMorInfoLayer_050",
                                .level = game().temple->getOBJ_Level() + (blocked ? 1 : 0),
                                .isMet = !blocked});
    Offer offer = upgradeOffer(building, "kelMorInfoLayer_035", blocked);
    offer.captionSize = 30;
    offer.margin = 20;
    drawOffer(lower, offer, {this, &kelMorInfoLayer::actUpgrade});
}

void kelMorInfoLayer::initUpGradeWonder(const CObjectManager& wonder) {
    int level = wonder.getOBJ_Level();
    // The row of the level to be reached decides: a wonder at 4 reads row 5. If that row has its
    // evolution flag set, title, heading and button caption change together.
    bool newAge = game().GetActiveData(level + 1)->evolution;
    std::string title = formatted(localizable(newAge ? "kelMorInfoLayer_030" : "kelMorInfoLayer_031"), titleOf(wonder));
    Node* frame = getMakePopup(this, 804, 422, title, 0, 0, 50, {this, &kelMorInfoLayer::closeButton}, panelDim);
    Node* lower = drawMakeBox(frame, 789, 140, MidX, MidY - 258);
    drawBuildObjectWithTime(drawPictureHolder(frame, {MidX - 240, MidY + 25}), wonder);
    Node* banner = drawBanner(frame, MidY + 202, 548, {476, 429});
    drawLevelStep(banner, whole(banner->height()) - 75, level, 48);
    drawLevelCaps(banner, level + 1);

    // Here the player's own level counts. If 12 is needed, a player at 11 is blocked and sees a
    // red 12, while one at 12 may go on.
    int neededLevel = game().activeObject->wonderLevel;
    bool blocked = game().GetLevel() < neededLevel;
    drawRequirement(lower, {.heading = newAge ? "ui_build_txt_evo.png" : "ui_build_txt_up.png",
                            .sign = "ui_build_star.png",
                            .caption = "kelMorInfoLayer_033",
                            .level = neededLevel,
                            .isMet = !blocked});
    drawOffer(lower, upgradeOffer(wonder, newAge ? "kelMorInfoLayer_034" : "kelMorInfoLayer_035", blocked),
              {this, &kelMorInfoLayer::actUpgrade});
}

void kelMorInfoLayer::actUpgrade() {
    CObjectManager* selected = game().GetSelectedObject(game().selectedObject);
    if (!selected) return;
    // Checked again although initUpGradeInfo() did so, because this method is also its own retry,
    // and the building's state may have changed since the pop-up was drawn.
    if (selected->isRising()) {
        notice("kelMorInfoLayer_081");
        return closeAction();
    }
    game().PlayEffect(Effect::Button);
    Currency currency = currencyOf(*selected);
    int price = selected->upgradePrice();

    // Cash needs no villager, so this branch comes before findWorker() and leaves the selected
    // unit alone. No retry is passed, so after a lack of cash the player has to press the button
    // again.
    if (currency == Currency::Cash) {
        if (!hasEnough(Lack::Cash, price)) return;
        // The rest is handed over as a callback. Price and building are captured, so the upgrade
        // uses the price that was checked, even if the selection changes before it runs.
        return selected->collectBefore({this, [this, price, selected] {
                                            selected->doUpgrade(price);
                                            // The house is finished by its own reply.
                                            if (selected->objectId() != Building::WorkerHouse)
                                                selected->EndBuild(Completion::TimeUp);
                                            closeAction();
                                        }});
    }
    // The retry starts from the top, so the selection, the rising state and the price are all read
    // anew.
    Callback<void()> retry{this, &kelMorInfoLayer::actUpgrade};
    if (!findWorker(*selected, retry)) return;
    // Only gold and food can be paid from here on; with another currency the panel closes and
    // nothing is charged.
    if (currency != Currency::Gold && currency != Currency::Food) return closeAction();
    if (!hasEnough(currency == Currency::Gold ? Lack::Gold : Lack::Food, price, retry)) return;
    // findWorker() left its choice in the shared selection. It is copied now and put back when the
    // callback runs, since GetSelectedUnit() reads it there and another choice could have replaced
    // it.
    auto begin = [this, price, selected, villager = game().selectedUnit] {
        game().selectedUnit = villager;
        game().SetObjToWorker(selected, game().GetSelectedUnit(), CGlobalData::Work::Assign);
        selected->doUpgrade(price);
        closeAction();
    };
    selected->collectBefore({this, begin});
}
