/*
 * Carries out what the player chooses to do with the selected item. Putting on and taking off ask
 * first, then send a request and redraw when the answer comes. Enchanting, composing and selling
 * open a pop-up whose confirm button is passed to the office. One such pop-up is open at a time:
 * `bottomPopup_` holds it and `panelCode_` the back-key code pushed for it, and
 * `removeBottomPopup` undoes both. The office's `itemSelectState` decides what the panel shows and
 * whether a tap in the list picks a material.
 */
#include "Classes/office/detail/CEquipLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/CArmyDetailLayer.h"
#include "Classes/office/detail/DetailRules.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/scene/Director.h"

using namespace Office;

namespace DetailLayer {

namespace {

constexpr int smallerFont = 8;

// `shrink` is taken off the message's font size, so 0 keeps it as it is.
void askPlayer(std::string_view question, float shrink, Callback<void()> agreed) {
    auto* alert = Utility::CAlertPopupLayer::show(Utility::EAlertType::Question, "", game().gameScene, OfficeZ::Alert);
    Label* message = alert->getMessageText()->label();
    message->setFontSize(message->fontSize() - shrink);
    alert->setRichMessage(question);
    // What follows may open a pop-up, whose back-key code has to wait for this one's to go.
    alert->setOKCallback({&office(), [agreed] { Director::runLater(agreed); }});
}

// Clamped, because the result indexes both the questions and the card's slots; a location outside
// the range goes to the nearest kind.
int slotOf(const CEquipItem& item) { return std::clamp<int>(item.location, ItemKind::Weapon, ItemKind::Accessory); }

void giveUp() {
    drawFailRecvPopup();
    office().closeAction();
}

}  // namespace

// ---- Putting on

void CEquipLayer::handleEquipMessage() {
    constexpr std::string_view questions[] = {"ARMY_EQUIP_POPUP_04", "ARMY_EQUIP_POPUP_05", "ARMY_EQUIP_POPUP_06"};
    // Held by reference, so that the item outlasts the questions even if the selection changes
    // meanwhile.
    RefPtr<CEquipItem> item = office().items().selectedItem;
    Callback<void()> equip(this, [this, item] { equipEquipmentItem(item); });
    Callback<void()> askAgain(this, [equip] { askPlayer(localizable("ARMY_EQUIP_POPUP_08"), smallerFont, equip); });
    int slot = slotOf(*item);
    // A free slot takes one question. A filled one takes two, the second being
    // ARMY_EQUIP_POPUP_08, since the item worn there is lost on success.
    askPlayer(localizable(questions[slot]), smallerFont, army_->wornItems[slot] ? askAgain : equip);
}

void CEquipLayer::equipEquipmentItem(CEquipItem* item) {
    // Has to be read before `wear`, which overwrites the slot.
    RefPtr<CEquipItem> replaced = army_->wornItems[slotOf(*item)].get();
    // The request is handed the card and not the item, so the card must already wear it when the
    // request is made.
    wear(*army_, slotOf(*item), item);
    CWebClient::ask(&office(), [replaced](int result) {
        if (result != 0) return giveUp();
        // The replaced item doesn't return to the list: it leaves the player's items.
        if (replaced) game().equipItems.remove(replaced);
        redrawItems();
    })->requestEquipArmyItem(army_);
}

// ---- Taking off

int CEquipLayer::getReleasePrice() const { return tables().getArmyEquipReleasePrice(army_->grade); }

void CEquipLayer::handleDisableMessage() {
    askPlayer(formatted(localizable("ARMY_EQUIP_POPUP_07"), getReleasePrice()), 0,
              {this, [this, item = office().items().selectedItem] { unequipEquipmentItem(item); }});
}

void CEquipLayer::unequipEquipmentItem(CEquipItem* item) {
    // The price is worked out again here, after the question, and nothing is sent if it can't be
    // paid.
    if (!office().canPay(Lack::Cash, getReleasePrice())) return;
    // The card is captured instead of read from `army_` later, because `resetState` may have put
    // another card there before the answer arrives.
    CWebClient::ask(&office(), [card = army_, taken = RefPtr<CEquipItem>(item)](int result) {
        // Tested before the general failure, which would also close the office's action.
        if (result == Result::NotEnough) return notice("KGuildLayerDefine_001");
        if (result != 0) return giveUp();
        // Unlike putting on, the card changes only after success. The slot is found by the item
        // itself, so a slot that holds something else by now stays untouched.
        for (int slot = 0; slot < std::ssize(card->wornItems); ++slot)
            if (card->wornItems[slot].get() == taken.get()) wear(*card, slot, nullptr);
        redrawItems();
    })->requestUnequipArmyItem(army_, item);
}

// ---- Enchanting and composing. The office sends both.

void CEquipLayer::handleEnchantMessage() {
    openPanel(
        isTranscendence(*office().items().selectedItem) ? ItemSelectState::Transcendence : ItemSelectState::LevelUp,
        BackCode::EquipmentEnchant);
}

void CEquipLayer::handleComposeMessage() { openPanel(ItemSelectState::RankUp, BackCode::EquipmentCompose); }

void CEquipLayer::openPanel(ItemSelectState purpose, BackCode code) {
    // Must come before `panelCode_` is overwritten, as it takes the old panel's code off the back
    // key.
    removeBottomPopup();
    backKey().pushSubSeq(panelCode_ = code);
    // Set before the drawing below: `drawPanelContent` chooses its content by it, and
    // `drawEquipTableView` lists by it. The former material and picks are dropped so that the new
    // panel starts empty.
    office().items().itemSelectState = purpose;
    office().items().materialItem = nullptr;
    office().items().selectedItems.clear();

    Node* frame = drawPopupFrame(host_, PopupStyle::Lined, {Width, lowPanelHeight});
    frame->setZOrder(OfficeZ::Alert);
    frame->setName("BottomPopup");
    bottomPopup_ = raiseFromBottom(frame);
    drawPanelContent();
    drawEquipTableView();
    // Stays off until `removeBottomPopup` turns it on again.
    host_->setInteractionEnable(false);
}

void CEquipLayer::drawPanelContent() {
    // Runs again after each pick. Picking can outlast the panel, because `removeBottomPopup`
    // leaves `itemSelectState` as it is.
    if (!bottomPopup_) return;
    MenuItem::Function close(this, [this] {
        game().PlayEffect(Effect::Close);
        closeItemEquip();
    });
    // Level-up and transcendence share the second content; rank-up alone has its own.
    if (office().items().itemSelectState == ItemSelectState::RankUp)
        drawRankUpContent(bottomPopup_, {pressing<OfficeButton::ConfirmItemRankUp>, close});
    else
        drawLevelUpContent(bottomPopup_, {pressing<OfficeButton::ConfirmItemLevelUp>, close});
}

// ---- Sale

void CEquipLayer::handleSellMessage() {
    // Ends an open enchant or compose panel first, along with its picking, and so frees
    // `bottomPopup_` and `panelCode_` for the sale.
    closeItemEquip();
    backKey().pushSubSeq(panelCode_ = BackCode::EquipmentEquip);
    auto layer = Layer::create();
    layer->setTouchEnabled(true);
    host_->addChild(layer, OfficeZ::Alert, "SellPopup");
    bottomPopup_ = layer;
    drawSaleContent(drawPopupFrame(layer, PopupStyle::Plain, saleFrameSize),
                    {pressing<OfficeButton::ConfirmItemSale>, {this, &CEquipLayer::removeBottomPopup}});
}

// ---- Closing

void CEquipLayer::removeBottomPopup() {
    // Without a pop-up there is no code to take back, so a second call changes nothing.
    if (!bottomPopup_) return;
    backKey().deleteSubSeq(panelCode_);
    // The member is emptied before the node goes, so whatever runs during the removal finds no
    // pop-up.
    std::exchange(bottomPopup_, nullptr)->removeFromParent();
    host_->setInteractionEnable(true);
}

void CEquipLayer::closeItemEquip() {
    // Tested here too: without a pop-up, the selection state and the list stay as they are.
    if (!bottomPopup_) return;
    removeBottomPopup();
    // Must precede the redraw, which clears the picked items only in state `None`.
    office().items().itemSelectState = ItemSelectState::None;
    drawEquipTableView();
}

}  // namespace DetailLayer
