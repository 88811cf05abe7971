/*
 * Draws the player's cards, battle skills and cost gauge on the HUD and keeps them in step with
 * the battle. The buttons are built off the screen and slid in; from then on `refresh` asks the
 * Deployer what can be played and enables, flashes or marks them accordingly. Taps go back to the
 * Deployer, which decides and pays. Refreshing and changing pages share one flag that tells which
 * five cards are in front.
 */
#include "Classes/battle/deploy/UnitButtons.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/deploy/CostGauge.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/hud/HudButtons.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/UnitTypes.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

namespace {

constexpr int slotsOnAPage = Deployer::slotsOnAPage;
constexpr int slotStep = 117;
constexpr float frontScale = 0.85f;
constexpr float backScale = 0.75f;
// First of five tags in a row, 3008 to 3012, one for each card of the first page. The arrows are
// removed by tag, so other children of `hudLayer` must keep out of this range.
constexpr int guideArrowTag = 3008;
// Movement and scaling have a tag each, so that replacing one leaves the other running: a card
// that swells because it is ready goes on sliding to its place.
constexpr int moveActionTag = 777;
constexpr int scaleActionTag = 778;

constexpr TextStyle levelStyle{.size = 22, .outline = {47, 2, 0}, .kerning = 4, .align = Align::Left};
constexpr TextStyle costStyle = levelStyle.sized(24).colored({74, 255, 255});
constexpr TextStyle autoStyle{.color = {254, 214, 49}, .outline = black, .kerning = 4};

/// A face is a plain node of the picture's size, so that the picture can lie in its middle at any scale.
RefPtr<Node> faceOf(Node* picture, float scale) {
    auto face = Node::create();
    // The size ignores `scale`, so a button's normal and pressed faces are equally large and the
    // pressed picture grows around the same middle.
    face->setContentSize(picture->contentSize() * 0.9f);
    face->setPassesOpacity(true);
    picture->setPassesOpacity(true);
    drawSprite(face, picture, {.scale = scale});
    return face;
}

// Hands back the same raw pointer without a reference of its own, so the temporary from `faceOf`
// must outlive its use; in the `SetButton` calls it lives until the call has returned.
Node* greyed(Node* face) {
    face->forEach([](Node& node) {
        if (!dynamic_cast<Sprite*>(&node)) return;
        setGray(&node);
        node.setColor({128, 128, 128});
    });
    return face;
}

RefPtr<Node> getMakeMercButton(int id) {
    RefPtr<EffSprite> face = GetSprite("ui_card_bg_00.png");
    face->setColor({64, 64, 64});
    drawSprite(face, formatted("war_unit_Icon%02d.png", id));
    return face;
}

void replaceAction(Node* node, int tag, Action* action) {
    node->stopActionsByTag(tag);
    node->run(action->setTag(tag));
}

// Home is the offset zero: a button's parent holds its place on the HUD, and the button's own
// position only shifts it from there.
act::TimedPtr slideHome(float delay) {
    return act::sequence({act::wait(delay), act::ease(Ease::In, act::moveTo(0.3f, {}), 0.2f)});
}

void parkBelow(Node* button) {
    button->setPosition(0, -MidY);
    button->setOpacity(0);
}

}  // namespace

RefPtr<Node> getMakeUnitButton(const _WAR_UNIT_INFO& card, CardFace look) {
    RefPtr<EffSprite> face = GetSprite(formatted("ui_card_bg_%02d.png", card.grade));
    face->setScale(0.9f);
    if (card.armyId <= 0) {
        drawSprite(face, "ui_main_unit_box.png", {.scale = 1.55f});
        return face;
    }
    float right = face->width() - 10;
    // The linked card record, when there is one, decides about the title; the unit's own flag
    // counts only without it.
    bool hasTitle = card.card ? card.card->titleAwarded : card.titleAwarded;
    drawSprite(face, formatted("war_unit_Icon%02d_%d.png", card.armyId, card.grade));
    drawSprite(face, formatted(hasTitle ? "ui_unit_rank_%02d_a.png" : "ui_unit_rank_%02d.png", card.grade),
               {.x = right, .y = face->height() - 8, .anchor = {1, 1}});
    drawSprite(face, formatted("ui_icon_unit_attibute_%02d.png", card.soldierType),
               {.x = right, .y = 25, .anchor = {1, 0.5f}});
    // Grade 6 is left out: at level 31, grades 5 and 7 get the orange level and the looping
    // effect, grade 6 doesn't, and at level 30 no grade does. `Plain` keeps the effect off the
    // greyed face.
    bool transcends = look == CardFace::WithEffect && card.level > 30 && (card.grade == 5 || card.grade > 6);
    _putStr(face, 10, 20, formatted("Lv.%d", card.level), transcends ? levelStyle.colored({255, 130, 0}) : levelStyle);
    _putStr(face, 10, face->height() - 20, std::to_string(card.summonCost), costStyle);
    if (transcends)
        drawSkeletonAction(
            face, {522, -12},
            {.figure = "effect_line", .animation = "animation", .loop = Loop::Yes, .z = 1, .tag = 1, .done = {}});
    return face;
}

UnitButtons::UnitButtons(kelMorBattleScene* owner) : BattlePart(owner) {}
UnitButtons::~UnitButtons() = default;

// ---- Drawing them

void UnitButtons::initUnitButtons() {
    // Leaves the button and gauge pointers empty, which the slides, `refresh` and `unitSlotChange`
    // take as the sign to do nothing.
    if (scene->battleMode == BattleMode::TutorialPreview) return;
    Node* hud = scene->hudLayer;
    secondPage_ = false;
    armyBar_ = drawPanel(hud, "warUI_char_bg.png", {0, 0, 1, 8}, {614, 8}, {0, 4});
    armyBar_->setAnchor({0, 0});
    costGauge_ = CostGauge::create(scene->sides.player.populationLimit);
    hud->addChild(costGauge_, BattleZ::Effect);

    pageButton_ = SetButton(hud, "ui_war_unitslot_btn.png", {this, &UnitButtons::unitSlotChange},
                            {.name = "PageButton", .x = 55, .y = 194, .z = BattleZ::Effect});
    parkBelow(pageButton_);
    for (int index = 0; index < std::ssize(slots_); ++index) drawSlot(index);
    for (int index = 0; index < std::ssize(mercButtons_); ++index) drawMercButton(index);
}

void UnitButtons::drawSlot(int index) {
    // Resets the whole slot, with its gauge, its marker and a `coolPercent` of -1, so that they
    // are built afresh on the new button.
    Slot& slot = slots_[index] = {.deckIndex = scene->deployment->deckIndexAt(index)};
    bool inFront = index < slotsOnAPage;
    std::string name = formatted("UnitButton%d", index + 1);
    // Both pages share the columns: slot 7 stands at x = 72 + 117 * 2 = 306 like slot 2, but 25
    // higher and behind it.
    ButtonPlace place{.name = name,
                      .x = 72 + slotStep * (index % slotsOnAPage),
                      .y = inFront ? 82 : 107,
                      .z = inFront ? BattleZ::Effect : 0,
                      .tag = slot.deckIndex};
    if (const _WAR_UNIT_INFO* card = scene->cardOf(Side::Player, slot.deckIndex)) {
        slot.button = SetButton(scene->hudLayer, faceOf(getMakeUnitButton(*card, CardFace::WithEffect), 0.9f),
                                faceOf(getMakeUnitButton(*card, CardFace::WithEffect), 1),
                                greyed(faceOf(getMakeUnitButton(*card, CardFace::Plain), 0.9f)),
                                {this, [this, index] { unitButtonCB(index); }}, place);
    } else {
        bool locked = slot.deckIndex == Deployer::lockedSlot;
        RefPtr<Node> face = faceOf(GetSprite(locked ? "ui_battle_unitlock.png" : "ui_battle_unitblank.png"), 0.9f);
        slot.button = SetButton(scene->hudLayer, face, nullptr, nullptr, {}, place);
    }
    slot.button->setEnabled(false);
    slot.button->setScale(inFront ? frontScale : backScale);
    slot.button->setPosition(-Width, 0);
}

// All three places are drawn however few skills were bought; those beyond the end of `mercs` get
// an empty picture without a callback.
void UnitButtons::drawMercButton(int index) {
    const std::vector<CMercDat>& mercs = scene->deployment->mercs;
    std::string name = formatted("BattleSkillButton%d", index + 1);
    ButtonPlace place{.name = name, .x = 632 + 76 * index, .y = 94};
    MenuItemSprite* button = nullptr;
    if (index < std::ssize(mercs)) {
        int id = mercs[index].id;
        button = SetButton(scene->hudLayer, faceOf(getMakeMercButton(id), 1), faceOf(getMakeMercButton(id), 1.1f),
                           greyed(faceOf(getMakeMercButton(id), 1)),
                           {this, [this, index] { scene->deployment->useMerc(index); }}, place);
        button->setScale(0.54f);
    } else {
        button = SetButton(scene->hudLayer, "warUI_mercslot_bg.png", {}, place);
        button->setEnabled(false);
    }
    if (isStage(scene->battleMode)) {
        button->setColor({128, 128, 128});
        drawSprite(button, "warUI_mercslot_lock.png", {.z = 1, .scale = 0.8f});
    }
    parkBelow(button);
    mercButtons_[index] = button;
}

void UnitButtons::slideIn() {
    if (!pageButton_) return;
    float delay = 0;
    // Slot 9 starts after 0.1 s and slot 0 after 1 s, so the front cards come in after those
    // behind them.
    for (Slot& slot : slots_ | std::views::reverse) replaceAction(slot.button, moveActionTag, slideHome(delay += 0.1f));
    pageButton_->run(act::together({slideHome(0.6f), act::sequence({act::wait(0.6f), act::fadeIn(0.6f)})}));
    delay = 0;
    for (MenuItemSprite* button : mercButtons_) {
        delay += 0.1f;
        button->run(act::together({slideHome(delay), act::sequence({act::wait(delay), act::fadeIn(delay)})}));
    }
}

void UnitButtons::slideOut() {
    if (!pageButton_) return;
    removeArmyGuideArrow();
    disable();
    // Replacing by tag stops a slide-in or page change that is still running and would otherwise
    // pull the card back.
    for (Slot& slot : slots_) replaceAction(slot.button, moveActionTag, act::moveTo(0.3f, {-2 * Width, 0}));
    pageButton_->run(act::moveTo(0.3f, {-2 * Width, 0}));
    pageButton_->setEnabled(false);
    for (MenuItemSprite* button : mercButtons_) button->run(act::moveTo(0.3f, {0, -Height}));
    armyBar_->setVisible(false);
    costGauge_->hideCost();
}

// ---- Keeping them true

void UnitButtons::refresh() {
    if (!costGauge_) return;
    costGauge_->setCostButtons(scene->sides.player);
    for (int index = 0; index < std::ssize(slots_); ++index) setUnitButton(index);
    const std::vector<CMercDat>& mercs = scene->deployment->mercs;
    for (size_t index = 0; index < mercButtons_.size(); ++index)
        enableUnlessHeld(mercButtons_[index], index < mercs.size() && !mercs[index].used);
    // The order of the test matters: before the third second the flag stays untouched, and the
    // first refresh after it sets the flag and draws. A tap on a card before that sets it too, and
    // then the arrows never appear.
    if (scene->elapsedTime >= 3 && !std::exchange(guideArrowDone_, true)) drawArmyGuideArrow();
}

void UnitButtons::disable() {
    for (Slot& slot : slots_) enableUnlessHeld(slot.button, false);
    for (MenuItemSprite* button : mercButtons_) enableUnlessHeld(button, false);
}

void UnitButtons::setUnitButton(int index) {
    Slot& slot = slots_[index];
    _WAR_UNIT_INFO* card = scene->cardOf(Side::Player, slot.deckIndex);
    if (!card) return enableUnlessHeld(slot.button, false);

    const Deployer& deployment = *scene->deployment;
    bool inFront = (index >= slotsOnAPage) == secondPage_;
    bool deployable = deployment.canDeploy(slot.deckIndex, Side::Player);
    // `exchange` comes first so that `ready` is recorded for cards at the back as well. The flash
    // marks only the change to deployable, so a card that became ready at the back doesn't flash
    // when its page comes forward.
    if (!std::exchange(card->ready, deployable) && deployable && inFront) {
        flashBright(slot.button->normalImage(), 0.1f, 0.9f, 0.2f);
        replaceAction(slot.button, scaleActionTag,
                      act::sequence({act::scaleTo(0.1f, 1.2f), act::scaleTo(0.1f, frontScale)}));
    }
    enableUnlessHeld(slot.button, deployable && inFront);
    showCoolDown(slot, *card);
    showAutoMarker(slot, deployment.isAutoBattle() && deployment.autoSlot() == index);
}

void UnitButtons::showCoolDown(Slot& slot, const _WAR_UNIT_INFO& card) {
    bool cools = card.coolClock < card.coolTime && SummonType{card.summonType} != SummonType::OncePerBattle;
    // Multiplying first keeps hundredths through the cut to whole numbers: 2.5 becomes 250. No
    // cooling gives -1, which is also the slot's starting value, so a card that has never cooled
    // gets no gauge.
    int percent = cools ? _percent(static_cast<int>(card.coolTime * 100), static_cast<int>(card.coolClock * 100)) : -1;
    if (percent == std::exchange(slot.coolPercent, percent)) return;
    if (!slot.coolGauge) {
        slot.coolGauge = drawSprite(slot.button, "w_ui_card_gage_bg.png", {.y = 20, .z = 1});
        slot.coolBar = drawSprite(slot.coolGauge, "w_ui_card_gage_bar.png", {.x = 0, .anchor = {0, 0.5f}});
    }
    slot.coolGauge->setVisible(cools);
    cutGauge(slot.coolBar, static_cast<float>(percent));
}

void UnitButtons::showAutoMarker(Slot& slot, bool shown) {
    // Built when the automatic battle first reaches the slot and from then on only shown or
    // hidden, so the spin is started once.
    if (slot.autoMarker) return slot.autoMarker->setVisible(shown);
    if (!shown) return;
    slot.autoMarker = drawSprite(slot.button, "ui_blank.png", {.z = 2});
    spin(drawSprite(slot.autoMarker, "ui_battle_unit_auto.png"), 1.2f);
    _putStr(slot.autoMarker, center, center, localizable("kelMorBattleScene_004"), autoStyle, 1);
}

// ---- Taps

void UnitButtons::unitButtonCB(int index) {
    if (scene->unitsPaused) return;
    removeArmyGuideArrow();
    game().PlayEffect(BattleSound::Deploy);
    scene->deployment->retUnitButton(slots_[index].deckIndex, Side::Player);
    // Blocks a second tap until the next refresh, which enables the button again if the card can
    // still be deployed.
    slots_[index].button->setEnabled(false);
}

void UnitButtons::unitSlotChange() {
    if (scene->unitsPaused || !pageButton_) return;
    removeArmyGuideArrow();
    secondPage_ = !secondPage_;
    for (int index = 0; index < std::ssize(slots_); ++index) {
        MenuItemSprite* button = slots_[index].button;
        bool onFirstPage = index < slotsOnAPage;
        bool inFront = onFirstPage != secondPage_;
        float sign = onFirstPage ? 1 : -1;
        // The rows trade heights: first-page cards rise by 25 from 82 to 107 while the others sink
        // from 107 to 82. On the way back both return to offset zero.
        Vec2 place = secondPage_ ? Vec2{0, 25} * sign : Vec2{};
        Vec2 bend = (secondPage_ ? Vec2{-20, -20} : Vec2{20, 40}) * sign;
        // The columns follow each other from left to right, the fifth 0.12 s after the first.
        float delay = 0.03f * static_cast<float>(index % slotsOnAPage);
        replaceAction(button, moveActionTag, act::sequence({act::wait(delay), act::curveTo(0.2f, bend, bend, place)}));
        replaceAction(button, scaleActionTag,
                      act::sequence({act::wait(delay), act::scaleTo(0.2f, inFront ? frontScale : backScale)}));
        button->parent()->setZOrder(inFront ? BattleZ::Front : 0);
    }
}

void UnitButtons::drawArmyGuideArrow() {
    for (int index = 0; index < slotsOnAPage; ++index) {
        // `blankSlot` and `lockedSlot` are both negative, so places without a card get no arrow.
        if (slots_[index].deckIndex < 0) continue;
        Skeleton* arrow = drawSkeletonAction(scene->hudLayer, {102.0f + slotStep * index, 140},
                                             {.figure = "tuto_arrow2",
                                              .animation = "animation",
                                              .loop = Loop::Yes,
                                              .tag = guideArrowTag + index,
                                              .scale = 0.8f,
                                              .done = {}});
        // It lies to the right of its card and has to point back at it.
        if (arrow) arrow->setSkew({0, 180});
    }
}

void UnitButtons::removeArmyGuideArrow() {
    guideArrowDone_ = true;
    for (int index = 0; index < slotsOnAPage; ++index) scene->hudLayer->removeChildByTag(guideArrowTag + index);
}
