/*
 * Improves the selected item by using up a material item, either by a level-up, which may be a
 * transcendence, or by a rank-up that composes two items into a new one. An open function starts
 * the picker, a set function checks material and gold and sends the request, and a recv function
 * changes the player's items and starts the effect scene. When the effect is over, showResult
 * gives the office back and opens the item's details. The steps share selectedItem and
 * materialItem in the office's list state, so both must stay set from picking to result.
 */
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/shop/effects/EffectScene.h"

#include <algorithm>

namespace Office {

namespace {

ItemListState& list() { return office().items(); }

/// A worn item finds its materials on the tab of its kind.
void openMaterialPicker(ItemSelectState purpose, BackCode code) {
    // Callers have checked that an item is selected. Worn slots count from 1 and tabs from 0, so
    // slot 1 gives the weapon tab, 2 the armour tab, and both 3 and 4 the accessory tab. Below 1
    // the tab stays as it was.
    const CEquipItem& item = *list().selectedItem;
    if (item.wearerSlot >= 1) list().heroTab = std::min<int>(item.wearerSlot - 1, ItemKind::Accessory);
    openItemPicker(purpose);
    addWaysOut(code, OfficeButton::CloseItemPanel);
}

/// Otherwise the player is told what he lacks, and `again` runs when he has bought the gold.
bool hasMaterialAndGold(std::string_view noMaterialKey, int price, void (*again)()) {
    if (!list().materialItem) {
        notice(noMaterialKey);
        return false;
    }
    return office().canPay(Lack::Gold, price, again);
}

void enableOffice(bool enabled) {
    office().setTouch(enabled);
    _enableButtons(&office(), enabled);
}

// Switches the office off beneath the effect scene. endPicking switches it on again, so an effect
// has to end in showResult.
EffectScene& pushEffect() {
    enableOffice(false);
    return *EffectScene::push();
}

// Forgets the material but keeps selectedItem, which showResult opens next.
void endPicking() {
    list().itemSelectState = ItemSelectState::None;
    list().materialItem = nullptr;
    enableOffice(true);
    redrawItems();
}

void showResult() {
    endPicking();
    ArmyEquipView* detail = findArmyDetailLayer();
    openViewItemInfo(list().selectedItem, ItemDetail::WithActions, detail ? detail->shownArmy() : nullptr);
}

// The first two have left the player's items by the time the effect draws them; the references in
// setItemRankUp's callback keep them alive. With the office closed the items still change, but no
// effect plays.
void recvItemRankUp(CEquipItem* first, CEquipItem* second) {
    // The server client has just appended it.
    CEquipItem* composed = game().equipItems.back();
    game().equipItems.remove(first);
    game().equipItems.remove(second);
    if (!office().isOpen()) return;

    list().selectedItem = composed;
    EffectScene& effect = pushEffect();
    for (CEquipItem* item : {first, second, composed}) effect.setEquipData(item);
    effect.drawArmyCompound();
}

}  // namespace

// ---- Level-up

void openViewItemLevelUp() {
    if (!list().selectedItem) return;
    bool transcends = isTranscendence(*list().selectedItem);
    openMaterialPicker(transcends ? ItemSelectState::Transcendence : ItemSelectState::LevelUp, BackCode::ItemLevelUp);
    drawItemLevelUp();
}

void drawItemLevelUp() {
    // Without a material its button looks grey, but tells what is missing.
    if (Node* frame = bottomPanel())
        drawLevelUpContent(frame, {pressing<OfficeButton::ConfirmItemLevelUp>, pressing<OfficeButton::CloseItemPanel>})
            ->setEnabled(true);
}

void setItemUpgrade() {
    const CEquipItem* item = list().selectedItem;
    if (!item || !hasMaterialAndGold("kelMorOfficeLayer_103", game().GetEquipItemEnchantPrice(item), setItemUpgrade))
        return;
    if (isTranscendence(*item))
        CWebClient::ask()->TranscendenceItem(item->itemKey, list().materialItem->itemKey);
    else
        CWebClient::ask()->EnchantItem(item->itemKey, list().materialItem->itemKey);
    closeItemPanel();
    // Counted as soon as the request is sent, so an attempt that fails counts too.
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::EquipmentUpgraded, 1);
}

// The material is used up whether or not the level-up succeeds; the level changes on success
// alone. The effect still draws the material, which stays in materialItem until endPicking.
void recvItemUpgrade(bool success, int level) {
    CEquipItem *item = list().selectedItem, *material = list().materialItem;
    if (!item || !material) return;
    if (success) item->level = level;
    game().equipItems.remove(material);
    pushEffect().drawItemUpgradeEffect(success, item, material);
}

void endItemUpgradeEffect() {
    showResult();
    list().itemUpSheetLoaded = true;
}

// ---- Rank-up

void openViewItemRankUp() {
    if (!list().selectedItem) return;
    openMaterialPicker(ItemSelectState::RankUp, BackCode::ItemRankUp);
    drawItemRankUp();
}

void drawItemRankUp() {
    if (Node* frame = bottomPanel())
        drawRankUpContent(frame, {pressing<OfficeButton::ConfirmItemRankUp>, pressing<OfficeButton::CloseItemPanel>});
}

void setItemRankUp() {
    // A missing material is caught by hasMaterialAndGold, before it is used below. Its retry runs
    // this function from the start, so item, material and price are all looked up again.
    RefPtr<CEquipItem> item = list().selectedItem, material = list().materialItem;
    if (!item || !hasMaterialAndGold("kelMorOfficeLayer_104", game().GetEquipItemMergePrice(item), setItemRankUp))
        return;
    CWebClient::ask(&office(), [item, material](int result) {
        if (result == 0) return recvItemRankUp(item, material);
        notice("kelMorOfficeLayer_218");
        endPicking();
    })->ComposeItem(item->itemKey, material->itemKey);
    closeItemPanel();
}

void itemRankUpEnd() { showResult(); }

}  // namespace Office
