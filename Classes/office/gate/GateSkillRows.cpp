/*
 * Draws the gate's skills, both in the three slots beside the gate and as rows of the list, and
 * handles the buttons on them. A button carries its skill's id as its tag, which lets one handler
 * serve every row. The handlers change the skill through the functions of Gate.h and then call
 * drawWallManager, which comes back to drawGateSlot and add_WallList to draw the new state.
 * Nothing here keeps a state of its own.
 */
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/gate/Gate.h"
#include "Classes/office/gate/GateDrawing.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

constexpr int useSound = 16, removeSound = 17;
constexpr std::string_view rowPicture = "ui_gate_list_box_bg.png", slotPicture = "ui_gate_sk_slot_bg.png";
constexpr TextStyle descriptionStyle{.size = 22, .color = {197, 153, 90}, .align = Align::Left};
constexpr TextStyle neededLevelStyle{.size = 30, .color = {244, 54, 16}, .outline = {32, 32, 32}, .kerning = 4};

// ---- What the buttons do. Their tag is their skill.

void setSlotGateSkill(Node* button) {
    game().PlayEffect(useSound);
    // With all slots taken nothing has changed, so a notice is enough and the view isn't redrawn.
    if (!useGateSkill(button->tag())) return notice("kelMorOfficeLayer_012");
    drawWallManager(GateGauges::Full);
}

// Serves both the button in a skill's row and the small one on its slot.
void closeSlotGateSkill(Node* button) {
    game().PlayEffect(removeSound);
    removeGateSkill(button->tag());
    drawWallManager(GateGauges::Full);
}

// Works from the id and not from a skill, because canPay may run it again after the player has
// bought gold, and skill and price are then looked up afresh. A skill that isn't in the gate's
// data can't be raised, though its row shows level 1.
void setGateSkillUpgrade(int skillId) {
    CGateSkill* skill = findGateSkill(skillId);
    if (!skill) return;
    if (!office().canPay(Lack::Gold, gateSkillUpgradeCost(skillId, skill->skillLevel),
                         unowned([skillId] { setGateSkillUpgrade(skillId); })))
        return;
    raiseGateSkill(*skill);
    // The redraw builds the list anew, so its place is kept and set again, and the player still
    // sees the row he has pressed.
    Vec2 scrolled = office().getListLayer()->position();
    drawWallManager(GateGauges::Full);
    office().getListLayer()->setPosition(scrolled);
}

// The sound is played here and not in setGateSkillUpgrade, so the second run after buying gold
// stays silent.
void gateSkillUpgrade(Node* button) {
    game().PlayEffect(Effect::Button);
    setGateSkillUpgrade(button->tag());
}

// ---- Drawing

std::string skillPicture(int skillId) { return formatted("ui_gate_skill%02d.png", skillId); }

MenuItemSprite* drawRowButton(Node* parent, const ButtonPicture& picture, void (*function)(Node*),
                              std::string_view name, int skillId, Vec2 place) {
    MenuItemSprite* button = SetButton(
        parent, picture, function,
        {.name = formatted("%s%d", name, skillId), .x = place.x, .y = place.y, .z = OfficeZ::Panel, .tag = skillId});
    // Keeps presses inside the visible part of the list. The cast relies on SetButton putting a
    // button directly under a Menu.
    static_cast<Menu*>(button->parent())->setTouchArea(gateSkillWindow);
    return button;
}

// Lays the row's own picture over it in black at 192 of 255, so that slot and description still
// show through. The text hangs on the row and not on the cover, whose colour and opacity it would
// otherwise share.
void drawLock(Node* row, int neededLevel) {
    Node* cover = drawPanel(row, rowPicture, {}, row->contentSize(), row->contentSize().middle(), OfficeZ::Panel);
    cover->setColor({0, 0, 0});
    cover->setOpacity(192);
    _putStr(row, center, center, formatted(localizable("kelMorOfficeLayer_011"), neededLevel),
            {.size = 28, .color = {252, 63, 52}}, OfficeZ::Panel);
}

void drawMaximumMark(Node* levelBox, Vec2 place) {
    constexpr std::string_view markPicture = "ui_gate_skill_max.png";
    Place above{.x = place.x, .y = place.y, .z = OfficeZ::Panel};
    // The shine starts one width of the mark to its left, glides to one width to its right in 1.5
    // seconds, and jumps back. For a mark 120 wide that is from -120 to 120, so it passes over the
    // whole mark.
    float reach = drawSprite(levelBox, markPicture, above)->width();
    Node* shine = drawSprite(drawWindow(levelBox, markPicture, above), "ui_gate_skill_shining.png");
    shine->setOpacity(100);
    shine->run(act::forever(act::sequence({act::place({-reach, 0}), act::moveTo(1.5f, {reach, 0})})));

    drawPanel(levelBox, "ui_gate_skill_maxring.png", {}, {levelBox->width() + 20, levelBox->height() + 20},
              levelBox->contentSize().middle())
        ->run(doFadeRepeat(150, 255, 0.6f));
}

/// A skill stays at or below the gate's level.
void drawUpgrade(Node* row, int skillId, int level) {
    Node* box = drawPanel(row, "ui_gage_list_box2.png", {}, {390, 88}, {row->width() - 218, 68});
    _putTextScale(box, 78, center, localizable("kelMorInfoLayer_035"), {.size = 32, .color = {255, 170, 35}}, 135);
    Vec2 place{box->width() - 124, box->height() / 2};
    // The table has one price for each level, the last of which is never asked for here. With 20
    // prices, a skill at 19 can still be raised with the one at index 18, and at 20 it counts as
    // highest.
    bool isHighest = level >= gateSkillRow(skillId)["SkUpCost"].size();
    if (!isHighest && level < game().GetWallLevel())
        return drawBuyBtnIMG(drawRowButton(box, "ui_buy_btn.png", gateSkillUpgrade, "UpgradeSkill", skillId, place),
                             Currency::Gold, gateSkillUpgradeCost(skillId, level));

    // The same picture, darkened and without a button, stands where the price would be. For a
    // skill at level 12 under a gate at level 12 it reads "Level 13", the gate level from which
    // the button returns.
    Node* shadow = drawSprite(box, "ui_buy_btn.png", {.x = place.x, .y = place.y, .z = OfficeZ::Panel});
    shadow->setColor({20, 7, 2});
    shadow->setOpacity(212);
    if (isHighest) return drawMaximumMark(box, place);
    _putStr(shadow, center, center, formatted("Level %d", level + 1), neededLevelStyle);
}

// The two buttons share one place in the row, so putting a skill in and taking it out swaps one
// for the other.
void drawUse(Node* row, int skillId, bool isUsed) {
    constexpr Vec2 place{119, 68};
    if (!isUsed) {
        drawRowButton(row, {"ui_btn_common_pop_bg02.png", "ui_txt_pop_itemequip.png"}, setSlotGateSkill, "UseSkill",
                      skillId, place);
        return;
    }
    drawSprite(row, "ui_gage_list_used.png", {.x = 6, .y = row->height() - 3, .anchor = Anchor::topLeft});
    Node* button = drawRowButton(row, {"ui_btn_common_pop_bg03.png", "ui_txt_btn_off.png"}, closeSlotGateSkill,
                                 "RemoveSkill", skillId, place);
    drawPanel(button, "ui_gage_list_used_light.png", {}, {button->width() - 18, button->height() - 13}, {9, 11})
        ->setAnchor(Anchor::bottomLeft);
}

}  // namespace

// The slots fill in the order of the gate's skills, not in the order in which they were put in.
// Taking out the first therefore moves the others up, and slots left over stay empty frames. They
// lie 0, 94 and 188 below the given place.
void drawGateSlot(Node* parent, Vec2 first) {
    std::vector<int> used;
    for (const CGateSkill* skill : game().gateData->gateSkills)
        if (skill->useFlag) used.push_back(skill->skillId);

    for (int i = 0; i < gateSkillSlots; ++i) {
        Node* slot = drawSprite(parent, slotPicture, {.x = first.x, .y = whole(first.y) - 94 * i});
        if (i >= std::ssize(used)) continue;
        drawSprite(slot, skillPicture(used[i]), {.scale = 0.75f});
        SetButton(slot, "ui_btn_gate_skill_close.png", closeSlotGateSkill,
                  {.name = "SkillCloseButton", .x = 78, .y = 64, .z = OfficeZ::Panel, .tag = used[i]});
    }
}

void add_WallList(int skillId, int index) {
    const Value& entry = gateSkillRow(skillId);
    // Rows go downwards from 450 in steps of 245, to 205, then -40. The visible window begins at
    // 48, so the third row has to be slid into view.
    Node* row = drawPanel(office().getListLayer(), rowPicture, {}, {713, 248},
                          {915, static_cast<float>(450 - gateSkillRowStep * index)});
    float y = row->height() - 72;
    Node* slot = drawSprite(row, slotPicture, {.x = 67, .y = y});
    drawSprite(slot, skillPicture(skillId), {.scale = 0.8f});
    _putText(row, 125, y, localizable(entry["SkContents"].text()), descriptionStyle, {550, 80})->setLineHeight(23);
    // A locked skill ends here, with its picture and description but neither level nor buttons.
    if (int needed = entry["SkNeedLv"].toInt(); game().GetWallLevel() < needed) return drawLock(row, needed);

    // Without data for the skill, the row shows it at level 1 and not in use.
    const CGateSkill* skill = findGateSkill(skillId);
    int level = skill ? skill->skillLevel : 1;
    _putStr(slot, center, 10, formatted("Lv.%d", level), Style::outlined.sized(24));
    drawUpgrade(row, skillId, level);
    drawUse(row, skillId, skill && skill->useFlag);
}

}  // namespace Office
