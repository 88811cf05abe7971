/*
 * Draws a team as two rows of slots with a button that swaps them, the player's own on the left or
 * an opponent's mirrored on the right. Both ways first let drawFrame hang the node on its parent
 * with plate and toggle, then hand a team and its open flags to drawSlots. The sign in direction_
 * turns the layout round, so it is set before anything is drawn. Slots are found again by their
 * tags, which is how redrawing and swapping reach them.
 */
#include "Classes/office/teams/TeamFrame.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr Size frameSize{572, 185};
constexpr float slotStep = 108, backRowOffset = 25, backRowScale = 0.85f;
constexpr int slotCount = 2 * slotsPerRow;

RefPtr<MenuItem> rowTitle(std::string_view row) {
    Sprite* plate = drawSprite(nullptr, formatted("01_c_unitpage_unitbox_title_%s_b.png", row), {.x = 0, .y = 0});
    drawSprite(plate, formatted("01_c_unitpage_unitbox_title_%s.png", row), {.x = plate->width() / 2 - 22});
    return MenuItemSprite::create(plate);
}

}  // namespace

TeamFrame* Office::teamFrame() { return office().getBGLayer()->child<TeamFrame>(OfficeTag::TeamFrame); }

Node* Office::drawTeamPlate(Node* parent, float height, Vec2 place) {
    Node* plate = drawPanel(parent, "ui_br_unit_frame.png", {220, 80, 1, 1}, {frameSize.width, height}, place);
    plate->setAnchor(Anchor::bottomLeft);
    return plate;
}

// The lock is tested first, so a card in a closed slot stays unseen.
Node* Office::drawTeamSlot(Node* parent, const CArmyData* card, bool isOpen, Vec2 place, int z, int tag) {
    if (!isOpen)
        return drawSprite(parent, "ui_unit_lock_box.png",
                          {.x = place.x, .y = place.y, .z = z, .scale = 0.72f, .tag = tag});
    if (!card)
        return drawSprite(parent, "ui_battle_army_slot_bg.png", {.x = place.x, .y = place.y - 1, .z = z, .tag = tag});
    Node* slot =
        drawSprite(parent, "ui_army_slot_bg.png", {.x = place.x, .y = place.y, .z = z, .scale = 0.75f, .tag = tag});
    drawArmySlotIcon(slot, card);
    return slot;
}

MenuItemToggle* Office::createArmySlotTitleButton(Node* parent) {
    constexpr int toggleTag = 403;
    auto toggle = MenuItemToggle::create({rowTitle("normal"), rowTitle("noble")});
    toggle->setName("RowToggleButton");
    toggle->setTag(toggleTag);
    // The menu sits at the parent's origin, so a position given to the toggle counts in the
    // parent's own coordinates.
    auto menu = Menu::create({toggle});
    menu->setPosition(0, 0);
    parent->addChild(menu, OfficeZ::Title);
    return toggle;
}

TeamFrame* TeamFrame::drawOwn(Node* parent, int z) {
    auto frame = make<TeamFrame>();
    frame->setTag(OfficeTag::TeamFrame);
    frame->drawFrame(parent, {2, usualY}, z);
    frame->drawAttackSlot();
    return frame;
}

TeamFrame* TeamFrame::drawOpponent(Node* parent, const CMatchData& match, float y) {
    auto frame = make<TeamFrame>();
    frame->direction_ = -1;
    frame->drawFrame(parent, {Width - 3 - frameSize.width, y}, 0);

    // A team holds its cards weakly, so this array keeps them alive until the slots are drawn.
    std::array<RefPtr<CArmyData>, slotCount> cards;
    CGlobalData::Team team;
    for (const _stArmyDat& army : match.armies) {
        // Numbers run from 1 to 10 here; others are skipped, and of two armies with the same
        // number the later one is shown.
        if (army.slot < 1 || army.slot > slotCount) continue;
        RefPtr<CArmyData>& card = cards[army.slot - 1] = make<CArmyData>();
        card->initData(army.armyId, army.grade, army.level);
        card->titleAwarded = army.titleAwarded;
        if (match.showUnit) card->level = unknownLevel;
        team[army.slot - 1] = card;
    }
    CGlobalData::OpenSlots allOpen;
    allOpen.fill(true);
    frame->drawSlots(team, allOpen);
    return frame;
}

void TeamFrame::drawFrame(Node* parent, Vec2 place, int z) {
    bool isMirrored = direction_ < 0;
    setContentSize(frameSize);
    setPosition(place);
    parent->addChild(this, z);
    // A scale of -1 flips the plate about its lower left corner, so the mirrored one starts at the
    // right edge, 572, and reaches back to 0.
    drawTeamPlate(this, frameSize.height, {isMirrored ? frameSize.width : 0, 0})->setScale(direction_, 1);

    toggle_ = createArmySlotTitleButton(this);
    toggle_->setAnchor(isMirrored ? Anchor::right : Anchor::left);
    toggle_->setPosition(isMirrored ? frameSize.width - 5 : 5, frameSize.height + 8);
    toggle_->setCallback({this, &TeamFrame::swapRows});
}

Vec2 TeamFrame::firstPlace() const { return {direction_ < 0 ? frameSize.width - 68 : 68, 86}; }

void TeamFrame::drawAttackSlot() { drawSlots(slotsOf(editedTeam()), openSlotsOf(editedTeam())); }

void TeamFrame::drawSlots(const CGlobalData::Team& team, const CGlobalData::OpenSlots& open) {
    for (Node* old : slots()) old->removeFromParent();
    // Index 0 is the ordinary title, which fits the row that is drawn in front below.
    toggle_->setIndex(0);
    for (int i = 0; i < slotCount; ++i) {
        bool isBehind = i >= slotsPerRow;
        // Slot 7 is the third of the back row: 216 along the direction and 25 up, which puts a
        // mirrored one at 504 - 216 = 288 and 86 + 25 = 111.
        Vec2 way{direction_ * slotStep * static_cast<float>(i % slotsPerRow), isBehind ? backRowOffset : 0};
        Node* slot = drawTeamSlot(this, team[i], open[i], firstPlace() + way, isBehind ? 0 : 1, firstSlotTag + i);
        // Keeps the full scale before the back row shrinks the slot: a card's 0.75 is shown there
        // as 0.6375.
        auto base = make<SlotScale>();
        base->scale = slot->scale().x;
        slot->setUserObject(base);
        if (isBehind) slot->setScale(base->scale * backRowScale);
    }
}

std::vector<Node*> TeamFrame::slots() const {
    std::vector<Node*> found;
    // Tags without a node are left out, so the list is empty before the first drawing.
    for (int i = 0; i < slotCount; ++i)
        if (Node* slot = childByTag(firstSlotTag + i)) found.push_back(slot);
    return found;
}

// The cast relies on createArmySlotTitleButton having put the toggle straight into a Menu.
void TeamFrame::setSwapping(bool swaps) { static_cast<Menu*>(toggle_->parent())->setEnabled(swaps); }

void TeamFrame::swapRows() {
    constexpr int swapSound = 53;
    game().PlayEffect(swapSound);
    runActionArmySwap(slots(), firstPlace(), direction_ * slotStep, backRowOffset);
}
