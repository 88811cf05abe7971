/*
 * Shows what the office's hero wears and changes it. Every change goes through changeSlot, which
 * updates the local records and the view first and then tells the server, putting the old item
 * back if it refuses. Weapons and armour go straight to their own slot, while for an accessory a
 * panel asks which slot to use. Slots count from 0 in the code, but from 1 in the items and the
 * hero's records, where 0 means not worn.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

namespace Office {

namespace {

constexpr int slotBoxTag = 162, slotCount = std::tuple_size_v<WornItems>, slotChoiceSound = 17;

Node* slotBox() { return office().getBGLayer()->childByTag(slotBoxTag); }
CHeroData* shownHero() { return game().getHeroDataWithHeroId(office().heroId); }

void ButtonItemSlot(CEquipItem* item) {
    // With weaponListReturn set, a touch on a slot does nothing, not even a sound.
    if (office().items().weaponListReturn) return;
    game().PlayEffect(Effect::Button);
    openViewItemInfo(item);
}

/// In place of what he wears there; no item empties the slot.
void putInSlot(CHeroData& hero, int slot, CEquipItem* item) {
    // The old item is released before the new one is entered, so that no two items claim the slot.
    // The wearer is kept in the item and in the hero's records, and both have to change together.
    if (CEquipItem* old = heroEquipSlots(hero.heroId)[slot]) old->wearerHeroId = old->wearerSlot = 0;
    std::erase_if(hero.equipSlotRecords, [slot](const auto& record) { return record.slot == slot + 1; });
    if (!item) return;
    item->wearerHeroId = hero.heroId;
    item->wearerSlot = slot + 1;
    hero.equipSlotRecords.push_back({slot + 1, item->itemKey});
}

void showWhatHeWears() {
    // The server's answer may come when the slots are no longer on screen; then the records alone
    // have changed.
    if (!slotBox()) return;
    Node* stand = office().getBGLayer()->childByTag(OfficeTag::Hero);
    if (auto* figure = stand ? stand->child<Skeleton>(OfficeTag::Hero) : nullptr)
        setHeroEquipedItem(figure, office().heroId);
    redrawItems();
}

/// The hero wears it at once, and again what he wore if the server refuses.
void changeSlot(int slot, CEquipItem* item) {
    RefPtr<CHeroData> hero = shownHero();
    // Taken before putInSlot empties the slot. The references keep the hero and the item alive
    // until the server answers.
    RefPtr<CEquipItem> old = heroEquipSlots(hero->heroId)[slot];
    putInSlot(*hero, slot, item);
    office().closeViewPopup();
    showWhatHeWears();

    auto send = [&](Asking&& asking) {
        // Taking off sends the key of the item that was there, so with no new item the slot must
        // not be empty.
        asking->EquipItemToHero(hero->heroKey, (item ? item : old.get())->itemKey, slot,
                                item ? Wearing::PutOn : Wearing::TakeOff);
    };
    // The tutorial's keys are made up, so that a refusal means nothing.
    if (game().tutorialInfo->isRunning) return send(CWebClient::askQuietly());
    send(CWebClient::ask(&office(), [hero, slot, old](int result) {
        if (result == 0) return;
        // The hero is the one from the time of the request, as the office may show another by now.
        putInSlot(*hero, slot, old);
        showWhatHeWears();
        game().NoticeMessage(getErrorCodeMsg(result));
    }));
}

Node* drawSlotChoice(Node* content, int slot, Vec2 place, RefPtr<CEquipItem> item) {
    auto choose = [slot, item] {
        game().PlayEffect(slotChoiceSound);
        changeSlot(slot, item);
    };
    Node* button = SetButton(content, itemBoxPicture, {content, choose},
                             {.name = formatted("ChooseSlot%d", slot + 1), .x = place.x, .y = place.y});
    // Down 15 and up 15 again, so the arrow returns to its place each time and doesn't drift.
    drawSprite(button, "ui_army_slot_arrow.png", {.y = button->height() + 10, .z = OfficeZ::Popup})
        ->run(act::forever(act::sequence({act::moveBy(0.3f, {0, -15}), act::moveBy(0.5f, {0, 15})})));
    return button;
}

void openViewItemChoiceSlot(CEquipItem* accessory) {
    constexpr float rowY = 75;
    Node* content = setBottomPopupContent(openBottomPanel(), "ui_subtitle_item_set_slots.png", "")
                        ->childByTag(OfficeTag::PopupContent);
    WornItems worn = heroEquipSlots(office().heroId);
    float width = GetSprite(itemBoxPicture)->width();
    for (int slot = 0; slot < slotCount; ++slot) {
        // The boxes stand 5 apart after a margin of 43. With a width of 100 their centres are at
        // 93, 198, 303 and so on.
        float x = 43 + width / 2 + (width + 5) * static_cast<float>(slot);
        // Slots before the accessories are shown for completeness but are no buttons, so an
        // accessory can't be put there.
        Node* box = slot < ItemKind::Accessory ? drawSprite(content, itemBoxPicture, {.x = x, .y = rowY})
                                               : drawSlotChoice(content, slot, {x, rowY}, accessory);
        drawHeroSlot(box, slot, worn[slot]);
    }
    office().drawButton(content, {"ui_buy_btn03.png", "ui_txt_pop_itemcancel.png"}, OfficeButton::ClosePopup,
                        {.name = "CancelButton", .x = content->width() - 170, .y = rowY, .z = OfficeZ::Button});
    backKey().pushSubSeq(BackCode::ItemSlotChoice);
}

}  // namespace

// ---- The slots

void drawItemSlotBox() {
    drawWornStrip(office().getBGLayer(), {MidX - 380, MidY + 180}, slotCount)->setTag(slotBoxTag);
    drawItemSlot();
}

void drawItemSlot() {
    if (slotBox()) showWornItems(slotBox(), heroEquipSlots(office().heroId), "HeroSlot", ButtonItemSlot);
}

void dimEquipItemSlot(SlotLook look) {
    // Disabled leaves the colours as they are; the other two looks set them, so Usual also undoes
    // Grey.
    if (look != SlotLook::Disabled)
        SetAllChildrenColor(look == SlotLook::Grey ? Color3{150, 150, 150} : Color3{}, slotBox());
    _enableButtons(slotBox(), look == SlotLook::Usual);
}

// ---- Putting on and taking off

void setEquipItem(CEquipItem* item) {
    if (!item || !shownHero()) return;
    if (item->location >= ItemKind::Accessory) return openViewItemChoiceSlot(item);
    // Below the accessories, the number of an item's kind is also the number of its slot.
    changeSlot(item->location, item);
}

void setUnEquipItemSlot(CEquipItem* item) {
    // Just for an item that the hero in view wears. Its wearerSlot 3 is slot 2 here, and the
    // missing item empties it.
    if (item && shownHero() && item->wearerHeroId == office().heroId) changeSlot(item->wearerSlot - 1, nullptr);
}

}  // namespace Office
