/*
 * Builds the army manager screen: the attack team's two rows of slots, their cost box, the frame
 * around the card list and the buttons, and also the panel in which a card gets its slot.
 * drawView() sets up the screen through drawArmyManager(), whose steps create the nodes that later
 * ones fill or recolour. After that drawArmySlot() can refill the open slots from
 * game().attackArmySlots by itself. Choosing a slot goes from openViewArmyChoiceSlot() through a
 * button's tag to ButtonArmyChoiceSlot(), which places the shared selectedArmy and returns to the
 * manager.
 */
#include "Classes/office/armies/ArmyManagerView.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/lists/ArmySorting.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/teams/TeamFrame.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

using namespace Office;

namespace {

constexpr Vec2 slotBoxPlace{25, 11};
constexpr int slotBoxTag = 52, slotCount = 2 * slotsPerRow;
constexpr float firstSlotX = 76, slotStep = 130, backRowOffset = 30, backRowScale = 0.85f;
constexpr std::string_view slotPicture = "ui_army_slot_bg.png";
constexpr Color4 brownOutline{100, 72, 32};
constexpr TextStyle costStyle{.size = 24, .outline = brownOutline, .kerning = 4};
constexpr TextStyle closedStyle{.size = 24, .color = {250, 199, 116}, .outline = brownOutline, .kerning = 4};
constexpr TextStyle emptyStyle{.size = 28, .color = {90, 85, 73}, .outline = {45, 42, 43, 128}, .kerning = 4};

/// The guide to nobles lends the player two full cards.
void addCardsOfNobleGuide() {
    constexpr int firstEntryHere = 4;
    // Does nothing unless the guide to nobles is running and its stepPhase is 4 or less.
    if (!isGuideAt(nobleGuide) || game().tutorialInfo->stepPhase > firstEntryHere) return;
    for (int armyId : {23, 24}) {
        auto card = make<CArmyData>();
        card->initData(armyId, lastNormalGrade, 40);
        card->armyKey = CArmyData::placeholderKey;
        game().AddArmyCard(card);
        card->level = std::max(card->level, card->maxLevel);
        game().stageRewardInfo->armies.push_back(card);
        game().newsInfo->newArmyKeys.push_back(card->armyKey);
    }
    CTutorialManager::jumpToEntry(firstEntryHere);
    armies().armySortKey = ArmySortKey::Newest;
    armies().armySortValue = 0;
}

/// It says which level of the army office opens it. The first three slots are open from the start.
Node* drawClosedSlot(Node* parent, int slot, Place place) {
    // The entries belong to the slots from the fourth on; slots 0 to 2 would be clamped to the
    // first entry. The text shows one more than the stored value: with these defaults slot 3 shows
    // 3 + 1 = 4 and slot 5 shows 8. An activeObject replaces as many entries as it has, up to
    // seven.
    std::array levels{3, 5, 7, 0, 0, 0, 0};
    if (const CActiveObject* active = game().activeObject)
        std::copy_n(active->unitSlots.begin(), std::min(active->unitSlots.size(), levels.size()), levels.begin());
    Node* box = drawSprite(parent, "ui_unit_lock2_box.png", place);
    _putText(box, center, 40, formatted(localizable("kelMorOfficeLayer_005"), levels[std::max(slot - 3, 0)] + 1),
             closedStyle, {.width = 140});
    return box;
}

void drawEmptySlot(Node* slot) {
    _putTextScale(slot, center, center, localizable("kelMorOfficeLayer_019"), emptyStyle, slot->width() - 10);
}

/// Swapping the rows returns to this scale.
void setSlotScale(Node* slot, float scale) {
    auto base = make<SlotScale>();
    // The unreduced scale is kept with the node, while the one applied depends on the row: 0.95
    // stays 0.95 in front and becomes 0.95 * 0.85 = 0.8075 behind. The node's z order must be set
    // before, since 0 marks the back row.
    base->scale = scale;
    slot->setUserObject(base);
    slot->setScale(slot->zOrder() == 0 ? scale * backRowScale : scale);
}

void ButtonArmySlot(Node* button) {
    bool isInFront = button->parent()->parent()->zOrder() != 0;
    if (isInFront) openViewArmyInfo(game().attackArmySlots[button->tag()]);
}

void drawCostTip() { notice("Cost_Notice_02"); }

void drawSlotToChoose(Node* box, int slot, int x) {
    if (!game().attackSlotOpen[slot]) {
        drawClosedSlot(box, slot, {.x = x, .tag = TeamFrame::firstSlotTag + slot});
        return;
    }
    MenuItemSprite* button = SetButton(box, slotPicture, [](Node* pressed) { ButtonArmyChoiceSlot(pressed->tag()); },
                                       {.name = formatted("ChooseSlot%d", slot + 1), .x = x, .tag = slot});
    // The button has a separate image for its pressed state, so both get the card's icon or, when
    // there is none, the words for an empty slot.
    for (Node* face : {button->normalImage(), button->selectedImage()})
        if (!drawArmySlotIcon(face, game().attackArmySlots[slot])) drawEmptySlot(face);
    drawSprite(button, "ui_army_slot_arrow.png", {.y = button->height() + 10, .z = OfficeZ::Popup})
        ->run(act::forever(act::sequence({act::moveBy(0.3f, {0, -15}), act::moveBy(0.3f, {0, 15})})));
}

}  // namespace

RefPtr<OfficeScreen> Office::makeArmyManagerView() { return make<ArmyManagerView>(); }
ArmyManagerView* Office::armyManager() { return office().screen<ArmyManagerView>(); }

// The header only forward-declares Button, Label and CArmyTableView, to which members point.
// Defaulting both here keeps the making and releasing of these members in this file instead of in
// each one that includes the header.
ArmyManagerView::ArmyManagerView() = default;
ArmyManagerView::~ArmyManagerView() = default;

void ArmyManagerView::drawView() {
    drawArmyManager();
    // For a noble from a mail the class choice opens over the finished manager, with no card
    // selected. returnToArmyManager() later sets viewId back, so that a redrawn manager doesn't
    // offer it again.
    if (office().viewId != OfficeView::NobleArmyChoice) return;
    armies().selectedArmy = nullptr;
    ActionOpenNoble();
    openViewArmyClassChoice();
}

void ArmyManagerView::drawArmyManager() {
    game().ga_send_view("ARMY_OFFICE");
    // The order matters from here on. The guide's cards must be in the game before doSortArmy(),
    // which must run before the list copies the order of the cards. The list also sets the count
    // label and recolours the two buttons that the steps above it create. drawCostBox() and
    // drawArmySlot() need the slotBox_ that drawSlotBox() makes.
    addCardsOfNobleGuide();
    office().clearLayers();
    office().background()->setColor({});
    armies().armyManagerShown = true;

    drawSlotBox();
    drawCostBox();
    drawListFrame();
    drawCountButton();
    drawButtons();
    doSortArmy();
    Office::drawArmyList(ArmySelectMode::None);
    drawArmySlot();
}

void ArmyManagerView::drawListFrame() {
    Node* corner = drawDecoBox(office().getBGLayer(), {MidX - 550, MidY + 265}, {1080, 366});
    drawPanel(corner, "ui_armyList_bg2.png", {}, {1080, 314}, {5, corner->height() - 59}, -2)
        ->setAnchor(Anchor::topLeft);
    drawPanel(corner, "ui_army_deco02.png", {}, {1090, 15}, {2, corner->height() - 370}, -1)
        ->setAnchor(Anchor::topLeft);
    float y = corner->height() / 2 + 13;
    drawSprite(corner, "ui_armyList_title.png", {.x = 355, .y = y});
    sellButton_ = office().drawButton(corner, {"00_common_list_btn_3bg.png", "ui_txt_btn_selectSell.png"},
                                      OfficeButton::ArmyMultiSale,
                                      {.name = "SelectSellButton", .x = 698, .y = y, .z = OfficeZ::Button});
}

void ArmyManagerView::drawButtons() {
    auto draw = [](OfficeButton tag, std::string_view name, int x, std::string_view words) {
        return office().drawButton(office().getBGLayer(), {"ui_wr_btn01_bg.png", words}, tag,
                                   {.name = name, .x = x, .y = 67, .z = OfficeZ::Button});
    };
    draw(OfficeButton::DrawShop, "UnitButton", Width - 129, "ui_txt_unit_rootbtn.png");
    Node* collection = draw(OfficeButton::ArmyCollection, "CollectionButton", 925, "01_c_unitpage_collect_btn2.png");
    if (game().isCollectionRewardReady())
        drawSprite(collection, "ui_main_icon_new.png", {.name = "RewardBadge", .x = 0, .y = collection->height()})
            ->setFlipX(true);
}

// ---- The slots

void ArmyManagerView::drawSlotBox() {
    slotBox_ = drawPanel(office().getBGLayer(), "ui_unit_slotbox_bg.png", {90, 70, 1, 1}, {670, 190}, slotBoxPlace,
                         OfficeZ::Panel, slotBoxTag);
    slotBox_->setAnchor(Anchor::bottomLeft);
    for (int i = 0; i < slotCount; ++i) {
        bool isBehind = i >= slotsPerRow;
        // Both rows share their columns: slots i and i + slotsPerRow have the same x, which for
        // the second column is 76 + 130 = 206. The back row stands 30 higher and has z order 0.
        Place place{.x = firstSlotX + slotStep * static_cast<float>(i % slotsPerRow),
                    .y = slotBox_->height() / 2 - 15 + (isBehind ? backRowOffset : 0),
                    .z = isBehind ? 0 : 1,
                    .tag = TeamFrame::firstSlotTag + i};
        setSlotScale(
            game().attackSlotOpen[i] ? drawSprite(slotBox_, slotPicture, place) : drawClosedSlot(slotBox_, i, place),
            0.95f);
    }
    MenuItemToggle* toggle = createArmySlotTitleButton(slotBox_);
    toggle->setPosition(160, slotBox_->height());
    toggle->setCallback({this, &ArmyManagerView::swapArmyMangerArmySlots});
}

void ArmyManagerView::drawCostBox() {
    Node* box = SetButton(
        slotBox_, "ui_soldierM_Cost_text_Box.png", drawCostTip,
        {.name = "CostButton", .x = slotBox_->width() - 192, .y = slotBox_->height() + 16, .z = OfficeZ::Button});
    drawSprite(box, "ui_soldierM_Cost_Box.png", {.x = 26});
    _putTextScale(box, 54, center, localizable("Cost_Notice_01"),
                  costStyle.colored({68, 244, 255}).aligned(Align::Left), box->width() - 120);
    _putStr(box, box->width() - 14, center, formatted("%d", armyCostCapacity()), costStyle.aligned(Align::Right));
}

std::vector<Node*> ArmyManagerView::slots() const {
    std::vector<Node*> found;
    // The tag, not the order of the children, ties a node to its slot. Closed slots carry one as
    // well, so the result has an entry for every slot.
    for (int i = 0; i < slotCount; ++i) found.push_back(slotBox_->childByTag(TeamFrame::firstSlotTag + i));
    return found;
}

void ArmyManagerView::drawArmySlot() {
    for (int i = 0; i < slotCount; ++i) {
        if (!game().attackSlotOpen[i]) continue;
        Node* slot = slotBox_->childByTag(TeamFrame::firstSlotTag + i);
        const CArmyData* card = game().attackArmySlots[i];
        slot->removeAllChildren();
        // An occupied slot's own picture turns invisible, because the button put on it brings the
        // same picture along.
        slot->setOpacity(card ? 0 : 255);
        // The row is read from the z order on every call, so a slot that stands behind gets its
        // smaller size again: with a card that is 0.9 * 0.85 = 0.765.
        setSlotScale(slot, card ? 0.9f : 0.95f);
        if (!card) {
            drawEmptySlot(slot);
            continue;
        }
        MenuItemSprite* button = SetButton(slot, slotPicture, ButtonArmySlot,
                                           {.name = formatted("ArmySlot%d", i + 1), .tag = i, .press = Press::Nothing});
        button->setScale(1.05f);
        drawArmySlotIcon(drawSprite(button, slotPicture, {.z = 1, .scale = 0.95f}), card);
    }
}

void ArmyManagerView::swapArmyMangerArmySlots() {
    constexpr int swapSound = 53;
    game().PlayEffect(swapSound);
    runActionArmySwap(slots(), {firstSlotX, 77.5f}, slotStep, backRowOffset);
}

void ArmyManagerView::slideSlotBox(bool away) {
    // Ends a slide that is still running, so that two moves don't pull the box towards different
    // places.
    slotBox_->stopAllActions();
    slotBox_->run(act::moveTo(0.3f, {slotBoxPlace.x, away ? -100 : slotBoxPlace.y}));
}

void Office::drawArmySlot() {
    if (ArmyManagerView* view = armyManager()) view->drawArmySlot();
}

// ---- Choosing a slot for a card

void Office::openViewArmyChoiceSlot() {
    const CArmyData* card = armies().selectedArmy;
    if (!card) return;
    // A card that already has a slot may go on to change it; for any other card hasSameArmy()
    // decides whether the attack team can take it.
    if (!armies().armySlotChoiceMode && hasSameArmy(*card, TeamKind::Attack)) return notice("kelMorOfficeLayer_215");
    leaveArmyDetail();
    Node* panel = setBottomPopupContent(openBottomPanel(233), "ui_title_army_setslot.png", "")
                      ->childByTag(OfficeTag::PopupContent);
    Node* box =
        drawPanel(panel, "ui_hero_itembox_bg.png", {24, 24, 1, 1}, {770, 160}, {49, 92}, OfficeZ::Panel, slotBoxTag);
    box->setAnchor(Anchor::left);
    // Only one row is offered, beginning at the slot that firstSlotFor() gives for the card.
    // Column 2 stands at 85 + 300 = 385 and means that first slot + 2.
    for (int column = 0; column < slotsPerRow; ++column)
        drawSlotToChoose(box, firstSlotFor(*card) + column, 85 + 150 * column);

    office().drawButton(panel, {"ui_buy_btn03.png", "ui_txt_pop_itemcancel.png"}, OfficeButton::ClosePopup,
                        {.name = "CancelButton", .x = panel->width() - 170, .y = 92, .z = OfficeZ::Button});
    addWaysOut(BackCode::ArmySlotChoice, OfficeButton::ClosePopup);
}

void Office::ButtonArmyChoiceSlot(int slot) {
    constexpr int placeSound = 22;
    CArmyData* card = armies().selectedArmy;
    game().PlayEffect(placeSound);
    // The card is placed before the return, since returnToArmyManager() redraws the slots from the
    // team as it then stands.
    setEquipArmySlot(card, slot);
    returnToArmyManager();
    if (card && card->armyId > 500) game().specialArmySlotted = true;
}
