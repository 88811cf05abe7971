/*
 * Shows one page of five attack slots in a frame that slides, with an arrow and a page switch at
 * its end. Flipping, paging and opening a slot of the other page all go through drawSlots, which
 * rebuilds the page from the game state. firstSlot_ is 0 or 5 and picks the page; drawSlots puts
 * it back to 0 while no slot of the second page is open.
 */
#include "Classes/village/hud/ArmyFrame.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr int columns = 5;
constexpr int leftEdge = 108;  // under the hero's face
// Closed, the frame of width 470 reaches from -300 to 170, so its end with the arrow stays right
// of the clip edge at 108 and can open it again.
constexpr Vec2 openPlace{leftEdge, 75}, closedPlace{-300, 75};
constexpr float slideSeconds = 0.1f, turnSeconds = 0.3f;
constexpr std::string_view boxPicture = "ui_main_unit_box.png", lockedSwitch = "00_main_ui_unit_slotlock.png";

/// In the frame.
Vec2 placeOf(int column) { return {82 + 86 * static_cast<float>(column), 54}; }

}  // namespace

RefPtr<ArmyFrame> ArmyFrame::create(CGlobalData* game, MenuItem::Function pressed) {
    return makeWith<ArmyFrame>(&ArmyFrame::initWithGame, game, std::move(pressed));
}

bool ArmyFrame::initWithGame(CGlobalData* game, MenuItem::Function pressed) {
    game_ = game;
    pressed_ = std::move(pressed);
    setClip(leftEdge, 0, MidX, MidY);
    frame_ = drawPanel(this, "ui_main_unit_frame.png", {}, {470, 107}, openPlace);
    frame_->setAnchor(Anchor::left);
    // A node of their own, so that drawSlots can remove every slot and leave the end piece and an
    // opening lock alone.
    auto slots = Node::create();
    frame_->addChild(slots, 1, "Slots");
    slots_ = slots;

    Sprite* end = drawSprite(frame_, "00_main_ui_unit_frame_btn02_3.png", {.x = frame_->width() + 33, .z = -1});
    arrow_ = SetButton(end, "00_main_ui_unit_frame_arrow.png", pressed_,
                       {.name = "FrameArrowButton", .x = 23, .y = 29, .tag = arrowTag, .press = Press::Nothing});
    switch_ = SetButton(end, lockedSwitch, pressed_,
                        {.name = "SlotSwitchButton", .x = 37, .y = 78, .tag = switchTag, .press = Press::Nothing});
    return true;
}

void ArmyFrame::inspectNoblesSlot() {
    hasNoblePage_ = std::ranges::any_of(game_->attackSlotOpen | std::views::drop(columns), std::identity());
    if (!hasNoblePage_) firstSlot_ = 0;
    switch_->setNormalImage(GetSprite(hasNoblePage_ ? "00_main_unitslot_change01.png" : lockedSwitch));
    switch_->setSelectedImage(nullptr);
}

void ArmyFrame::drawSlots() {
    inspectNoblesSlot();
    // Drops the second half of a flip that is still waiting, which would draw and turn the slots
    // once more.
    slots_->stopAllActions();
    slots_->removeAllChildren();
    for (int column = 0; column < columns; ++column) drawSlot(column);
    SetAllPassOpacity(this);  // it may be faded out just now
}

void ArmyFrame::drawSlot(int column) {
    int index = firstSlot_ + column;
    auto slot = Node::create();
    slot->setPosition(placeOf(column));
    slots_->addChild(slot);
    // A closed slot gets a lock but no button, so it can't be pressed.
    if (!game_->attackSlotOpen[index]) {
        drawSprite(slot, "ui_main_unit_frame_lock.png");
        return;
    }

    MenuItemSprite* button = SetButton(
        slot, boxPicture, pressed_,
        {.name = formatted("SlotButton%d", index + 1), .z = -1, .tag = slotTag, .press = Press::GrowAndLight});
    // The same bounds as the clip, so that a slot takes no touches where it is cut off.
    static_cast<Menu*>(button->parent())->setTouchArea({leftEdge, 0, MidX, MidY});
    Sprite* box = drawSprite(slot, boxPicture);
    const CArmyData* army = game_->attackArmySlots[index];
    if (!army || GuildLayer::CGuildDataManager::getInstance()->findGuildArmyData(army)) return box->setOpacity(50);
    drawArmySlotIcon(box, army);
    box->setName("Army");
    box->setScale(0.6f);
    box->setOpacity(255);
}

void ArmyFrame::flipSlots() {
    slots_->stopAllActions();
    for (const RefPtr<Node>& slot : slots_->children()) {
        slot->stopAllActions();
        // After 0.3 seconds the slots stand edge-on and can be replaced unseen; the new ones start
        // at -90 and turn by 90 to face the front.
        slot->run(act::turnTo(turnSeconds, {0, 90}));
    }
    callAfter(turnSeconds, slots_, {this, &ArmyFrame::flipCardAction});
}

void ArmyFrame::flipCardAction() {
    drawSlots();
    for (const RefPtr<Node>& slot : slots_->children()) {
        slot->setTurn({0, -90});
        slot->run(act::turnBy(turnSeconds, {0, 90}));
    }
}

void ArmyFrame::turnPage() {
    if (!hasNoblePage_) return;
    // 5 - 0 = 5 and 5 - 5 = 0.
    firstSlot_ = columns - firstSlot_;
    flipSlots();
}

void ArmyFrame::doSlotOpenAction(int slot) {
    if (slot >= columns && firstSlot_ == 0) {
        firstSlot_ = columns;
        drawSlots();
    }
    // Worked out after drawSlots, which may have put firstSlot_ back to 0. Slot 7 on the second
    // page is column 2, at x 82 + 2 * 86 = 254. A slot of the page that isn't shown gets no
    // animation.
    int column = slot - firstSlot_;
    if (column < 0 || column >= columns) return;
    // On the frame, so that it outlasts a new drawing of the slots.
    Vec2 place = placeOf(column);
    Skeleton* lock = drawSkeletonAction(frame_, place, {"sp_slot_lock", "animation"});
    if (lock) lock->setName("OpeningLock");
}

void ArmyFrame::doActFrame() {
    isOpen_ = !isOpen_;
    frame_->stopAllActions();
    frame_->run(isOpen_ ? act::moveTo(slideSeconds, openPlace)
                        : act::ease(Ease::BackIn, act::moveTo(slideSeconds, closedPlace)));
    arrow_->setTurn({0, isOpen_ ? 0.0f : 180.0f});
}
