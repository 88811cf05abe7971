/*
 * Shows what a battle has won and what the player owns now. slotsOf turns the reward record into a
 * list of ready nodes, and actionReward lays them out on a grid and times their entrance; it finds
 * a card's grade by the slot's index, so the armies have to come first in the list. initMyResource
 * builds the bar along the top from the totals in the game state. Both halves ask medalKindOf
 * which medals belong to the battle.
 */
#include "Classes/battle/results/ResultRewards.h"

#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/RareCardLights.h"
#include "Classes/common/effects/RewardSlots.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/village/hud/PictureCounter.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <optional>

namespace {

constexpr TextStyle amountStyle{.outline = black, .kerning = 2};
constexpr TextStyle capacityStyle{
    .size = 15, .color = {255, 153, 153}, .outline = {63, 35, 0}, .kerning = 2, .align = Align::Left};

// No value means that this kind of battle has no medals of its own: initMyResource then leaves the
// counter out, while slotsOf falls back to the picture of kind 0.
std::optional<int> medalKindOf(BattleMode mode) {
    switch (mode) {
        case BattleMode::Stage:
            return 0;
        case BattleMode::DefenceStage:
        case BattleMode::TimeCrevice:
            return 1;
        case BattleMode::Player:
            return 2;
        case BattleMode::GuildWar:
            return 3;
        default:
            return std::nullopt;
    }
}

// ---- The things won

constexpr float boxScale = 0.88f;

/// Each has the scale at which it is shown.
using Slots = std::vector<RefPtr<Node>>;

// The list holds a reference to the slot from here on, so the plain pointer that is answered stays
// good while the list lives. The scale is kept on the node itself, where actionReward reads it
// again.
Node* addSlot(Slots& slots, Node* slot, float scale) {
    slot->setScale(scale);
    return slots.emplace_back(slot);
}

void putAmount(Node* slot, int amount) {
    _putStr(slot, slot->width() - 6, 14, formatted("+%d", amount), amountStyle.aligned(Align::Right), 1);
}

// The light is drawn after the picture and so lies over it; the amount goes above both.
void addBoxed(Slots& slots, std::string_view picture, float scale, int amount) {
    Node* box = addSlot(slots, GetSprite("ui_hero_itembox.png"), boxScale);
    drawSprite(box, picture, {.scale = scale});
    drawSprite(box, "ui_hero_itembox_light.png");
    putAmount(box, amount);
}

// The armies come first and none is skipped, so slot i belongs to reward.armies[i]. Anything added
// before them would give the auras in actionReward to the wrong slots.
Slots slotsOf(const CStageRewardInfo& reward, BattleMode mode) {
    Slots slots;
    for (const CArmyData* army : reward.armies)
        drawArmySlotIcon(addSlot(slots, GetSprite("ui_main_unit_box.png"), 0.6f), army);
    for (const CEquipItem* item : reward.items) {
        Node* box = addSlot(slots, GetSprite("ui_hero_itembox.png"), boxScale);
        drawItemIcon(box, item, ItemSlot::Small);
        drawSprite(box, "ui_hero_itembox_light.png");
    }
    for (const CResourceItem* item : reward.resources) {
        // Entries without a proper id are dropped, and so are those for which no slot can be made.
        // The list may therefore be shorter than the reward record.
        if (item->resourceId < 1) continue;
        if (auto slot = ResourceItemSlotSprite::createWithResourceID(item->resourceId, item->resourceCount))
            addSlot(slots, slot, 0.65f);
    }
    if (reward.actionPoint > 0)
        putAmount(addSlot(slots, GetSprite("ui_reward_action_point.png"), 1), reward.actionPoint);
    // Each entry gets a box of its own; the amounts aren't added up.
    for (int gold : reward.amounts) addBoxed(slots, "ui_war_icon_gold.png", 1, gold);
    if (reward.cash > 0) putAmount(addSlot(slots, GetSprite("ui_reward_ruby.png"), 1), reward.cash);
    for (int medals : reward.medals)
        if (medals > 0) addBoxed(slots, medalPicture(medalKindOf(mode).value_or(0)), 1.2f, medals);
    return slots;
}

// ---- What the player has

constexpr int barY = Height - 39;

Sprite* drawCounter(Node* layer, std::string_view picture, int x, int64_t amount, float fromRight) {
    Sprite* panel = drawSprite(layer, picture, {.x = x, .y = barY, .z = 5003});
    PictureCounter::addTo(panel, fromRight)->show(amount);
    return panel;
}

Sprite* drawPurse(Node* layer, Icon kind, int x, int64_t amount) {
    Sprite* panel = drawCounter(layer, "ui_main_gage_bg.png", x, amount, 45);
    panel->setColor({73, 45, 16});
    // The icon may be missing, and the purse is then drawn without it. Its x makes up for its
    // width: an icon 60 wide is centred at 3, so its left edge lies at -27, as it would for any
    // other width.
    if (RefPtr<Sprite> icon = GetItemIcon(kind))
        drawSprite(panel, icon, {.x = icon->width() / 2 - 27, .y = 20, .z = 2});
    // Here the plus is a darkened picture without a button behind it.
    drawSprite(panel, "ui_main_icon_plus.png", {.x = panel->width() - 20, .y = 19, .z = 2})->setColor({75, 75, 75});
    return panel;
}

void drawMyResource(Node* layer) {
    int64_t gold = game().GetGold();
    // The village's own gold display is brought up to date too, if there is one.
    if (game().uiLayer) game().uiLayer->viewGold = static_cast<int>(gold);
    Sprite* purse = drawPurse(layer, Icon::Gold, 841, gold);
    drawSprite(purse, "ui_main_icon_max.png", {.x = 23, .y = purse->height() + 3, .z = 3});
    _putStr(purse, 40, purse->height() + 3, CommaNumber(game().getMaxGold()), capacityStyle, 3);

    int percent = _percenti64(game().getMaxGold(), gold);
    Sprite* bar = drawSprite(purse, "ui_main_gage_bar.png", {.x = 3, .anchor = Anchor::left});
    // Stretches the bar to the purse's width less 40: a bar 20 wide in a purse of 240 gets the
    // scale 10. The lower bound of 1 avoids a division by zero for an empty picture.
    bar->setScale((purse->width() - 40) / std::max(bar->width(), 1.0f), 1);
    cutGauge(bar, static_cast<float>(percent));
    // The gain is taken out of the game state as it is shown, so it doesn't play again the next
    // time the bar is built.
    if (game().pendingGoldGain != 0) doActAddGold(purse, std::exchange(game().pendingGoldGain, 0));
    // From here on the store is full: the bar turns red and a message hangs below it.
    if (percent < 100) return;
    bar->setColor({213, 35, 48});
    // Down and up by the same 5 points takes one second and ends where it began, so the message
    // doesn't drift. It shows for 10 seconds, then hides for 60.
    auto bob = act::sequence({act::moveBy(0.5f, {0, -5}), act::moveBy(0.5f, {0, 5})});
    drawSprite(purse, "gold_message.png",
               {.x = purse->width() / 2 - 5, .y = purse->height() / 2 - 5, .z = -1, .anchor = Anchor::top})
        ->run(act::forever(act::sequence({act::show(), act::repeat(10, bob), act::hide(), act::wait(60)})));
}

}  // namespace

void actionReward(Node* panel, kelMorBattleScene& battle) {
    struct Shelf {
        int columns;
        float size, left, top, step, drop;
    };
    // Slot 4, counted from 0, lies in column 1 of row 1: on the usual shelf that is x = 74 + 104 =
    // 178 and y = 188 - 114 = 74. The full shelf has its rows at 200, 118 and 36, which is room
    // for 15 slots.
    constexpr Shelf usualShelf{3, 1, 74, 188, 104, 114}, fullShelf{5, 0.75f, 62, 200, 80, 82};
    const CStageRewardInfo& reward = *game().stageRewardInfo;
    drawSprite(panel, "war_ui_txt_reward.png", {.x = 30, .y = panel->height() - 45, .anchor = Anchor::left});
    // Loaded before slotsOf, which makes the resource slots.
    addPlistCache("UI_ResourceItem.plist");
    Slots slots = slotsOf(reward, battle.battleMode);
    if (slots.empty() && battle.battleMode == BattleMode::GuildRaid)
        _putText(panel, center, center, localizable("GuildBattle_020"), Style::outlined.sized(24), {290});
    // The first slot comes after 0.5 seconds, the fourth after 1.1.
    auto delayOf = [](size_t index) { return 0.5f + 0.2f * static_cast<float>(index); };

    // A third row of the usual size would lie on the buttons below the panel.
    const Shelf& shelf = slots.size() > 6 ? fullShelf : usualShelf;
    for (int i = 0, rareCards = 0; i < std::ssize(slots); ++i) {
        Node* slot = slots[i];
        // The slot's own scale times the shelf's: a box of 0.88 ends at 0.66 on the full shelf. It
        // is read before the slot is drawn and then passed to the entrance.
        float scale = slot->scale().x * shelf.size;
        drawSprite(panel, slot,
                   {.x = shelf.left + shelf.step * static_cast<float>(i % shelf.columns),
                    .y = shelf.top - shelf.drop * static_cast<float>(i / shelf.columns)});
        actionRweardItems(slot, delayOf(i), scale);
        // The delay is the same for all slots, so they bounce together once the last has come in.
        // With four slots that is 0.5 + 0.8 + 1 = 2.3 seconds.
        callAfter(delayOf(slots.size()) + 1, slot, doBounce);
        // Slots past the armies count as grade 0.
        int grade = i < std::ssize(reward.armies) ? reward.armies[i]->grade : 0;
        if (grade < RareCardLights::firstGrade) continue;
        // The battle remembers that the pictures are loaded, so further rare cards don't load them
        // again.
        if (!std::exchange(battle.gachaImagesLoaded, true)) addPlistCache("gacha_imgs.plist");
        // The count goes up for rare cards alone, which numbers their auras 0, 1, 2 without gaps.
        // The values are copied into the call, because it runs long after this loop has ended.
        callAfter(delayOf(i) + 0.2f, slot, [slot, grade, place = rareCards++] { setAura(slot, grade, place); });
    }
}

void initMyResource(Node* layer, BattleMode mode) {
    using UiType = ActingButtonItem::UiType;
    if (std::optional<int> kind = medalKindOf(mode)) {
        Sprite* medals = drawCounter(layer, "ui_main_gage_mini_bg.png", 420, game().GetMedal(*kind), 14);
        drawSprite(medals, medalPicture(*kind), {.x = 0, .y = 20});
    }
    // The gauge needs a chosen hero and is left out without one. Its kind follows the battle:
    // attack points against players, defence points in defence stages, acting points otherwise.
    if (game().currentHero) {
        UiType type = mode == BattleMode::Player         ? UiType::AttackAct
                      : mode == BattleMode::DefenceStage ? UiType::Defence
                                                         : UiType::Acting;
        ActingButtonItem::createWithParentNode(layer, game().currentHero->heroId, type, {},
                                               {.name = "PointGauge", .x = 624, .y = barY, .z = 5003},
                                               ActingButtonItem::Tint::Brown);
    }
    drawMyResource(layer);
    drawPurse(layer, Icon::Cash, 1065, game().GetCash());
}
