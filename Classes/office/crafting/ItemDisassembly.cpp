/*
 * Takes picked equipment apart for crests. openViewItemMultiDisassemble() opens the picker and has
 * drawItemMultiDisassemble() show the expected yield, which is drawn anew after the picks change.
 * The panel's button passes a check for high-grade material and then calls
 * setItemMultiDisassemble(), which asks the server. On success the items crack in an effect that
 * ends with the view opened again and the gains on top; on failure just the view opens again. The
 * steps share the office's selectedItems, but the request keeps its own copy.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/ItemReplies.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/shop/effects/EffectScene.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <map>

namespace Office {

namespace {

using Items = std::vector<RefPtr<CEquipItem>>;

// yieldGradeOf() gives 0 to 2, so yields fill three of the five places at most and the others show
// blanks.
constexpr int yieldPlaces = 5, rowY = 91;
constexpr Size slotSize{135, 171};

/// How many crests of each grade, the highest first.
std::map<int, int, std::greater<>> yieldByGrade(const Items& items) {
    // Items of one grade are added up: two of grade 1 with values 3 and 5 make a single entry of
    // 8.
    std::map<int, int, std::greater<>> yield;
    for (const CEquipItem* item : items)
        yield[yieldGradeOf(*item)] += tables().getItemData(item->itemId)["MakeResourceItemValue"].toInt();
    return yield;
}

Vec2 placeOfYield(int index) { return {static_cast<float>(111 + 139 * index), rowY}; }
// crack() finds a grade's slot by this name, so drawing and searching must both go through here.
std::string nameOfYield(int grade) { return formatted("Yield%d", grade); }

/// Which crests of the grade they are, only the server knows.
void drawYield(Node* content, int index, int grade, int count) {
    // Grades count from 0 but the pictures from 1: grade 0 uses the one with 01.
    Node* slot = drawPanel(content, formatted("ui_resourceItem_grade0%d_bg.png", grade + 1), {62, 43, 2, 2}, {136, 171},
                           placeOfYield(index));
    slot->setName(nameOfYield(grade));
    Node* frame = drawSprite(slot, "08_item_frame.png");
    drawSprite(frame, formatted("ui_resourceItem_grade0%d.png", grade + 1), {.x = 55, .y = 17});
    drawSprite(frame,
               grade == 0 ? "00_main_top_random_mark.png" : formatted("00_main_top_random_mark0%d.png", grade + 1),
               {.y = whole(frame->height() / 2 + 8), .scale = 0.85f});
    _putStr(frame, 126, 43, formatted("x%d", count), {.color = black, .align = Align::Right});
    _putStr(frame, center, 150, "?", {.size = 18, .color = {255, 241, 212}});
}

void checkItemMultiDisassembleMaterial(Node* sender) {
    // If the check finds something, only the alert comes up, and no request is sent from here.
    if (checkHighGradeMaterial(Material::ItemMultiSale)) return showHighGradeMaterialAlert("CGlobalData_044", sender);
    setItemMultiDisassemble();
}

void crack(const Items& items, const std::vector<CCrestInfo>& gains) {
    // Input is shut off before the effect starts, so that the picks can't be changed under it.
    office().setTouch(false);
    _enableButtons(&office(), false);

    std::vector<EffectScene::Cracked> pictures;
    std::map<int, Vec2> targets;
    for (const CEquipItem* item : items) {
        Sprite* box = drawSprite(nullptr, itemBoxPicture);
        drawItemIcon(box, item, ItemSlot::Small);
        // The smaller ratio wins, so the whole box fits into 135 by 142 undistorted: one of 270 by
        // 142 is halved. Without a frame the scale is left alone.
        if (box->frame()) box->setScale(std::min(135 / box->width(), 142 / box->height()));
        int grade = yieldGradeOf(*item);
        pictures.push_back({box, grade});
        // The panel still shows the slots drawn for these picks. Items of one grade share a
        // target, and a grade without a slot gets none.
        if (const Node* slot = bottomPanel()->findBelow(nameOfYield(grade))) targets[grade] = slot->worldBox().middle();
    }

    std::vector<RefPtr<CResourceItem>> received;
    for (const CCrestInfo& gain : gains)
        received.emplace_back(make<CResourceItem>())->init(gain.resourceId, gain.count);
    // Holds the list by value, because it runs when this function has long returned. The view is
    // opened first, so that the gains appear over it.
    auto showGains = [received] {
        openViewItemMultiDisassemble();
        showReceivedItems(received);
    };
    auto effect = EffectScene::create();
    office().popup()->addChild(effect);
    effect->showCrackEffect(slotSize, pictures, targets, {office().screen(), showGains},
                            EffectScene::CrackKind::Equipment);
}

}  // namespace

void openViewItemMultiDisassemble() {
    addPlistCache("UI_ResourceItem.plist");
    addPlistCache("UI_Common_RewardListView.plist");
    openItemPicker(ItemSelectState::Disassembly, 239);
    // The backdrop has to be among the background layer's children by now.
    office().getBGLayer()->childByTag(OfficeTag::PopupBackdrop)->setOpacity(170);
    dimResourceBar();
    enableHeroTabs();
    SetAllChildrenColor({70, 70, 70}, office().getBGLayer()->findBelow("MultiSellButton"));
    addWaysOut(BackCode::ItemDisassembly, OfficeButton::CloseWorkshopPanel);
    drawItemMultiDisassemble();
    // The back key is released last, when the ways out and the panel are in place.
    backKey().locked = false;
}

void drawItemMultiDisassemble() {
    Node* frame =
        setBottomPopupContent(bottomPanel(), "ui_title_itemDisassemble.png", localizable("kelMorOfficeLayer_124"),
                              pressing<OfficeButton::CloseWorkshopPanel>);
    if (!frame) return;
    Node* content = frame->childByTag(OfficeTag::PopupContent);
    // Counts the filled places, and so is also the index of the first blank one.
    int used = 0;
    for (auto [grade, count] : yieldByGrade(office().items().selectedItems)) drawYield(content, used++, grade, count);
    for (int index = used; index < yieldPlaces; ++index)
        drawSprite(content, "08_item_blank_bg.png", {.x = placeOfYield(index).x, .y = rowY});

    MenuItemSprite* button =
        SetButton(content, {"ui_buy_btn02.png", "popup-txt-yes.png"}, checkItemMultiDisassembleMaterial,
                  {.name = "DisassembleButton", .x = content->width() - 170, .y = rowY, .z = OfficeZ::Button});
    // Each picked item makes an entry for its grade even if its value is 0, so this is 0 only when
    // nothing is picked.
    if (used > 0) return;
    disable(button);
}

/// The server client adds the crests.
void setItemMultiDisassemble() {
    const Items& items = office().items().selectedItems;
    if (items.empty()) return;
    game().PlayEffect(Effect::Button);
    std::vector<int64_t> keys;
    for (const CEquipItem* item : items) keys.push_back(item->itemKey);

    // The list is copied because the reference points at the office's live selection, which may
    // change before the reply. The view is held weakly, as the player may have left it by then.
    CWebClient::ask(&game(), [items = items, view = WeakPtr<Node>(office().screen())](int result,
                                                                                      const DisassemblyReply& reply) {
        // The items go from the inventory even if the screen is gone, since the server has already
        // taken them. Only the display below depends on the view.
        if (result == 0)
            for (const CEquipItem* item : items) game().equipItems.remove(item);
        if (!view || !view->parent() || !bottomPanel()) return;
        result == 0 ? crack(items, reply.gains) : openViewItemMultiDisassemble();
    })->Disassemble(Disassembly::Equipment, keys);
}

}  // namespace Office
