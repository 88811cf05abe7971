/*
 * Gives the bottom panels of the army manager their common frame, and the army views the helpers
 * they share for the selection, the back key and used-up cards. open() puts a panel into a new
 * bottom popup, switches the list to the panel's mode and draws the fixed parts; after a pick,
 * updateState() redraws only what depends on the selection. returnToArmyManager() ends such a step
 * by closing the popup and redrawing the list and the slots.
 */
#include "Classes/office/armies/ArmyPanel.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr std::string_view panelName = "ArmyPanel";
constexpr TextStyle payStyle{.size = 30, .color = {209, 158, 98}};

}  // namespace

ArmyPanel* ArmyPanel::current() {
    return office().popup() ? office().popup()->findBelow<ArmyPanel>(panelName) : nullptr;
}

void ArmyPanel::open(const Look& look) {
    leaveArmyDetail();
    Node* frame = openBottomPanel(look.height);
    office().popup()->setOpacity(0);
    setBottomPopupContent(frame, look.title, localizable(look.descriptionKey),
                          {&office(), &kelMorOfficeLayer::ButtonCB}, static_cast<int>(look.close));
    addWaysOut(look.code, look.close);
    // Setting the mode also drops earlier picks, so it has to come before the panel first draws
    // its state.
    drawArmyList(look.mode);
    office().setTouch(true);

    Node* content = frame->childByTag(OfficeTag::PopupContent);
    // The panel and its state node both take the size of the popup's content, because the drawing
    // helpers place their parts by the parent's width.
    setContentSize(content->contentSize());
    content->addChild(this, 1, std::string(panelName));
    state_ = Node::create();
    state_->setContentSize(contentSize());
    addChild(state_, 1);
    drawFixedParts();
    updateState();
}

void ArmyPanel::updateState() {
    // What drawState() adds to state_ lasts until the next pick, while parts drawn elsewhere in
    // the panel stay.
    state_->removeAllChildren();
    drawState(state_);
}

void ArmyPanel::drawCard(Node* parent, int x, const CArmyData* card) {
    drawArmySlotIcon(drawSprite(parent, "ui_army_slot_bg.png", {.x = x, .y = rowY}), card);
}

MenuItemSprite* ArmyPanel::drawPayButton(Node* parent, int y, std::string_view wordKey, OfficeButton button,
                                         int64_t gold) {
    _putTextScale(drawPayBox(parent, y), 74, center, localizable(wordKey), payStyle, 135);
    MenuItemSprite* pay =
        office().drawButton(parent, "ui_buy_btn.png", button,
                            {.name = "PayButton", .x = parent->width() - 171, .y = y, .z = OfficeZ::Panel});
    drawBuyBtnIMG(pay, Currency::Gold, gold);
    return pay;
}

void ArmyPanel::drawCrests(Node* parent, const CrestLook& look, int crestId, int needed, Node* payButton) {
    int owned = game().GetResource(crestId);
    Node* box = drawPanel(parent, look.box, {19, 19, 1, 1}, {215, 40}, look.rightEnd);
    box->setAnchor(Anchor::right);
    drawSprite(box, tables().getResourceData(crestId)["img"].text(), {.x = -16, .scale = 0.7f});
    _putStr(box, 20, box->height() + 8, localizable("kelMorOfficeLayer_041") + CommaNumber(owned),
            look.owned.aligned(Align::Left));
    _putStr(box, box->width() - look.margin, center, CommaNumber(needed), look.needed.aligned(Align::Right));
    // Equal numbers are enough: 50 of 50 leaves the button as it is, 49 of 50 greys it. Only its
    // colour changes here.
    if (owned < needed) payButton->setColor({128, 128, 128});
}

namespace Office {

bool isGuideAt(int step) { return game().tutorialInfo->isRunning && game().tutorialInfo->step == step; }

ArmyListState& armies() { return office().armies(); }

std::vector<int64_t> keysOf(const Armies& cards) {
    std::vector<int64_t> keys;
    // Keeps the order of the cards. An entry must not be null here, unlike in useUp(), which skips
    // those.
    for (const CArmyData* card : cards) keys.push_back(card->armyKey);
    return keys;
}

void leaveArmyDetail() {
    backKey().deleteSubSeq(BackCode::ArmyDetail);
    office().showLayers();
}

void returnToArmyManager() {
    if (!office().isOpen()) return;
    // The level-up step is removed only if there was no class-up step to remove.
    if (!backKey().deleteSubSeq(BackCode::ArmyClassUp)) backKey().deleteSubSeq(BackCode::ArmyLevelUp);
    // A mail's noble is offered once; from now on a class-up is the player's own.
    if (office().viewId == OfficeView::NobleArmyChoice) office().viewId = OfficeView::ArmyManager;
    office().showLayers();
    office().closeViewPopup();
    office().setTouch(true);
    _enableButtons(&office(), true);
    drawArmyList(ArmySelectMode::None);
    drawArmySlot();
}

void useUp(const Armies& cards) {
    for (CArmyData* card : cards) {
        if (!card) continue;
        // Others may hold the card a while longer, so the teams would not notice its end.
        for (CGlobalData::Team* team : {&game().attackArmySlots, &game().defenseArmySlots})
            for (WeakPtr<CArmyData>& slot : *team)
                if (slot.get() == card) slot = nullptr;
        card->removeEquipItems();
        // The passed list holds its own reference, so the card stays valid even when armyList
        // gives up the other one.
        game().armyList.remove(card);
    }
}

}  // namespace Office
