/*
 * Draws the castle gate's screen: the gate with its level, skill slots and two gauges on one side,
 * the sliding list of skills on the other, and the buttons for upgrade and defence below.
 * drawWallManager clears the layers and builds the whole view from the current game state, so
 * whoever changes the gate or a skill does that first and then calls it. The gauges fill slowly
 * when the view opens and stand full at once when it is redrawn after a small change.
 */
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/gate/Gate.h"
#include "Classes/office/gate/GateDrawing.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

constexpr int gateX = MidX - 350;
constexpr TextStyle lightStyle{.size = 25, .color = {249, 237, 215}, .outline = black, .kerning = 4};

class CastleGateView : public OfficeScreen {
public:
    void drawView() override { drawWallManager(GateGauges::Filling); }
    // The length of the slide follows from the table's size and the same step by which
    // add_WallList places its rows, so a new skill in the table needs no change here.
    ListSliding listSliding() const override {
        return {ListSliding::Axis::Vertical, gateSkillRowStep, gateSkillTable().size()};
    }
};

// The bar shows the value as a share of the highest level's value, and the word MAX joins the
// number when that share reaches 100 percent.
void drawStat(Node* box, int y, std::string_view titleKey, GateLevel::Stat stat, GateGauges gauges) {
    _putTextScale(box, 23, y, localizable(titleKey), lightStyle.aligned(Align::Left), 135);
    Node* gauge = drawSprite(box, "ui_army_pop_gage_bg.png", {.x = 150, .y = y, .anchor = Anchor::left});
    int percent = _percent(stat.top, stat.value);
    _drawGage(gauge, "ui_army_pop_gage_bar1.png", static_cast<float>(percent), {},
              gauges == GateGauges::Filling ? Fill::Slowly : Fill::AtOnce);
    _putStr(gauge, 12, center, CommaNumber(stat.value), Style::outlined.aligned(Align::Left), 1);
    if (percent == 100)
        _putStr(gauge, gauge->width() - 12, center, "MAX",
                Style::outlined.colored({255, 250, 55}).aligned(Align::Right), 1);
}

void drawGate(Node* layer, GateGauges gauges) {
    drawSprite(layer, gatePicture(), {.x = gateX, .y = MidY - 55, .anchor = Anchor::bottom});
    drawGateLevelBadge(layer, {gateX, MidY - 65});
    drawGateSlot(layer, {70, Height - 195});

    GateLevel level(game().GetWallLevel());
    // The description belongs to this box but stands 35 above its top edge, while the two gauges
    // lie inside it at heights 57 and 23.
    Node* box = drawPanel(layer, "ui_gate_gage_box_bg.png", {42, 33, 1, 1}, {472, 80}, {gateX, 175});
    _putText(box, 24, box->height() + 35, level.description, {.color = {203, 174, 129}, .align = Align::Left},
             {420, 54})
        ->setLineHeight(21);
    drawStat(box, 57, "kelMorOfficeLayer_006", level.hp, gauges);
    drawStat(box, 23, "kelMorOfficeLayer_217", level.attack, gauges);
}

void drawSkills(Node* layer) {
    Node* corner = drawDecoBox(layer, {548, 591}, {720, 535});
    Node* lining = drawPanel(corner, "ui_armyList_bg2.png", {}, {720, 535}, {5, corner->height() - 7}, -2);
    lining->setAnchor(Anchor::topLeft);
    lining->setColor({64, 48, 36});
    // drawRowButton gives the same rectangle to the buttons as their touch area. If the two
    // differed, a row that has slid out of sight could still be pressed.
    auto [x, y, width, height] = gateSkillWindow;
    office().getListLayer()->setClip(whole(x), whole(y), whole(width), whole(height));
    int index = 0;
    // A key such as "07" becomes the id 7, which gateSkillRow turns back into "07". The index is
    // the row's place from the top and has nothing to do with the id.
    for (const Value::Entry& skill : gateSkillTable().entries()) add_WallList(Value(skill.key).toInt(), index++);
}

MenuItemSprite* drawWideButton(OfficeButton tag, std::string_view name, float x, std::string_view caption) {
    return office().drawButton(office().getBGLayer(), {"ui_wr_btn01_bg.png", caption}, tag,
                               {.name = name, .x = x, .y = 72, .z = OfficeZ::Button, .press = Press::Grow});
}

void drawButtons() {
    MenuItemSprite* upgrade =
        drawWideButton(OfficeButton::WallUpgrade, "GateUpgradeButton", 168.5f, "ui_txt_pop_upgrade.png");
    // From level 60 on there is nothing left to buy. setWallUpgrade checks the same limit once
    // more.
    if (game().GetWallLevel() >= highestGateLevel) {
        upgrade->setColor({64, 64, 64});
        upgrade->setEnabled(false);
    }
    Node* defence = drawWideButton(OfficeButton::DefenceFormation, "DefenceButton", 406, "setting_butten_text.png");
    // From here on the player is still below the level of the first battle. The button gets a
    // shade and a lock but isn't disabled, so it still takes a press.
    if (game().GetLevel() >= CGlobalData::firstBattleLevel) return;
    defence->setColor({128, 128, 128});
    constexpr int lockTag = 2111;
    // Beside the button, whose shade it would share.
    Node* lock =
        drawSprite(defence->parent(), "ui_object_lock.png", {.x = 0, .y = 0, .z = OfficeZ::Panel, .tag = lockTag});
    _putTextScale(lock, center, lock->height() - 24,
                  formatted(localizable("CObjectManager_000"), CGlobalData::firstBattleLevel),
                  Style::outlined.colored({216, 188, 125}), lock->width() - 8);
}

}  // namespace

void drawGateLevelBadge(Node* parent, Vec2 place) {
    Node* badge = drawPanel(parent, "ui_starbox_bg.png", {}, {100, 40}, place);
    _putStr(badge, center, center, formatted("Lv.%02d", game().GetWallLevel()), lightStyle.sized(28));
}

// The check for the screen comes first because a server's refusal may arrive when the player has
// moved on to another view, whose layers must not be cleared.
void drawWallManager(GateGauges gauges) {
    if (!office().screen<CastleGateView>()) return;
    office().clearLayers();
    office().background()->setColor({96, 96, 96});
    drawGate(office().getBGLayer(), gauges);
    drawSkills(office().getBGLayer());
    drawButtons();
}

RefPtr<OfficeScreen> makeCastleGateView() { return make<CastleGateView>(); }

}  // namespace Office
