/*
 * Builds a pop-up about one item in a single pass: the frame is sized for the item and view type,
 * then facts, options and description are drawn on a sheet that hangs from the top, and the action
 * buttons on the frame itself. The item and the optional army are stored first, because every
 * drawing step reads them; an army switches captions, values and wearing rules from hero to card.
 * Afterwards just the option rows and the lock are redrawn, each removing its old node by tag or
 * name. Actions are left to callbacks that the opener sets.
 */
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/weapons/WeaponPopup.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CItemTableView.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr Size usualSize{781, 563};
// What the frame loses without action buttons, and gains for an item with a unique army.
constexpr float buttonsHeight = 67, uniqueBoxHeight = 110;
constexpr int firstOptionTag = 1'000'000, optionRows = 3, wearSound = 16;

constexpr Color4 yellow{255, 252, 0}, armyGreen{75, 255, 75};
constexpr TextStyle captionStyle{
    .size = 28, .color = {249, 237, 213}, .outline = {44, 34, 24}, .kerning = 4, .align = Align::Left};
constexpr TextStyle factStyle{.size = 28, .color = {154, 140, 110}, .align = Align::Left};
constexpr TextStyle storyStyle{.size = 22, .color = {198, 154, 85}, .align = Align::Left};

/// The three weapons of each hero, from hero 1 on.
constexpr int heroWeapons[][3] = {
    {13030, 13032, 13036}, {11030, 11031, 11032}, {11028, 11033, 11036}, {13026, 13029, 13035}, {12026, 12027, 12036},
    {12024, 12028, 12029}, {13037, 13038, 13039}, {12037, 12038, 12039}, {11037, 11038, 11039},
};

std::string_view statKeyOf(const CEquipItem& item) {
    if (item.location == ItemKind::Weapon) return "EquipItemDetailPopupLayer_002";
    return item.location == ItemKind::Armour ? "EquipItemDetailPopupLayer_005" : "EquipItemDetailPopupLayer_003";
}

// A translated pattern may name the effect once or twice. If the first and the last "%d" are at
// the same place there is one at most, and one argument is enough; otherwise both get the same
// number.
std::string uniqueEffectText(const CEquipItem& item) {
    std::string pattern = localizable(game().getItemUniqueArmyContents(item.itemId));
    int effect = uniqueEffectOf(item);
    return pattern.find("%d") == pattern.rfind("%d") ? formatted(pattern, effect) : formatted(pattern, effect, effect);
}

// Entries of type 0 are empty places, so a list that isn't empty can still hold no options.
bool hasOptions(const CEquipItem& item) {
    return std::ranges::any_of(item.options, [](const auto& option) { return option.optionType > 0; });
}

}  // namespace

RefPtr<EquipItemDetailPopupLayer> EquipItemDetailPopupLayer::create(CEquipItem* item, ViewType type, CArmyData* army) {
    return makeWith<EquipItemDetailPopupLayer>(&EquipItemDetailPopupLayer::initWithEquipItem, item, type, army);
}

EquipItemDetailPopupLayer::EquipItemDetailPopupLayer() = default;
EquipItemDetailPopupLayer::~EquipItemDetailPopupLayer() = default;

bool EquipItemDetailPopupLayer::initWithEquipItem(CEquipItem* item, ViewType type, CArmyData* army) {
    // Refused before anything is stored or drawn, as all later steps use the item without checking
    // it.
    if (!item) return false;
    equipItem_ = item;
    armyData_ = army;

    bool hasButtons = type == ViewType::Everything || type == ViewType::WithoutLock;
    // A view without buttons gives -67, so the frame is 496 high; with buttons and a unique army
    // it is 563 + 110 = 673.
    float growth = (hasButtons ? 0 : -buttonsHeight) + (item->uniqueArmyId > 0 ? uniqueBoxHeight : 0);
    // The frame and its close button are used right after this, so it must come before any
    // drawing.
    if (!initWithSize({usualSize.width, usualSize.height + growth}, CloseButton::Yes, Corners::Both)) return false;
    closeButton()->setCallback({this, &EquipItemDetailPopupLayer::didTouchCancelButton});
    addPlistCache("WeaponLayer_Texture_01.plist");

    sheet_ = Node::create();
    sheet_->setContentSize(usualSize);
    // All places on the sheet are measured for a frame 563 high. Moving it by the growth keeps
    // them at the same distance from the upper edge: at 673 the sheet starts at 110, at 496 it
    // starts at -67.
    sheet_->setPosition(0, growth);
    frameNode()->addChild(sheet_, OfficeZ::Button);

    drawItemIcon(drawSprite(sheet_, "ui_hero_list_box.png", {.x = 137, .y = 375, .scale = 1.6f}), item,
                 ItemSlot::Large);
    drawFacts();
    drawOptions();
    drawDescription();
    if (type == ViewType::Everything) drawLock();
    // Views without buttons end here, so they get neither the option buttons nor the action
    // buttons.
    if (!hasButtons) return true;
    drawOptionButtons();
    drawActionButtons();
    return true;
}

void EquipItemDetailPopupLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    close();
}

// ---- What it is

std::string EquipItemDetailPopupLayer::ownerText() const {
    // The first match wins: a weapon in the heroes' table names its hero, then a unique army is
    // named, and the general wearer text comes last. Item 11030 is in the second row, so it gives
    // hero 2.
    const CEquipItem& item = *equipItem_;
    for (int hero = 1; hero <= std::ssize(heroWeapons); ++hero)
        if (std::ranges::count(heroWeapons[hero - 1], item.itemId)) return getHeroString(hero);
    if (item.uniqueArmyId > 0) return getArmyNameString(item.uniqueArmyId);
    return armyData_ && isAccessory(item) ? localizable("ARMY_EQUIP_POPUP_02") : getItemWearTypeString(item.itemType);
}

void EquipItemDetailPopupLayer::drawFacts() {
    const CEquipItem& item = *equipItem_;
    // A caption and its value on one line, each with a width limit. The caption has 150; the room
    // for the value is given by the caller.
    auto drawFact = [this](int y, std::string_view captionKey, Color4 captionColor, std::string_view fact, Color4 color,
                           float room) {
        _putTextScale(sheet_, 292, y, localizable(captionKey), captionStyle.colored(captionColor), 150);
        _putTextScale(sheet_, 452, y, fact, factStyle.colored(color), room);
    };
    drawFact(516, "EquipItemDetailPopupLayer_000", captionStyle.color, getItemWearString(item.itemType),
             factStyle.color, 230);
    drawFact(470, armyData_ ? "ARMY_EQUIP_POPUP_01" : "EquipItemDetailPopupLayer_001", captionStyle.color, ownerText(),
             yellow, 230);
    drawPanel(sheet_, "ui_popup_width_line.png", {}, {464, 2}, {292, 440})->setAnchor(Anchor::left);

    // A base value below 1 means that there is no single number yet, so the range is shown as
    // text. Otherwise valueFor works out the number for this army, or without one.
    std::string value = item.baseValue < 1 ? item.valueRange : CommaNumber(valueFor(armyData_, item), "+");
    // The range text is given twice the room of a number.
    drawFact(405, statKeyOf(item), {253, 114, 86}, value, armyData_ ? armyGreen : factStyle.color,
             item.baseValue < 1 ? 300 : 145);
}

void EquipItemDetailPopupLayer::drawDescription() {
    auto drawBox = [this](float height, float y) {
        return drawPanel(sheet_, "ui_pop_line_box.png", {26, 26, 1, 1}, {734, height}, {usualSize.width / 2, y});
    };
    _putStrRect(drawBox(70, 162), 18, center, localizable(equipItem_->contents), storyStyle, {700});
    // The second box is just for items with a unique army, for which the frame has been made
    // higher.
    if (equipItem_->uniqueArmyId < 1) return;

    Node* box = drawBox(120, 62);
    // The heroes' table comes first in ownerText, so an item listed there names its hero here too.
    _putStr(box, 18, 92, formatted(localizable("Equip_INFO_546"), ownerText()), storyStyle.colored(yellow));
    _putStrRect(box, 18, 44, uniqueEffectText(*equipItem_), storyStyle, {700});
}

// ---- Options

void EquipItemDetailPopupLayer::drawOptions() {
    Node* box = drawPanel(sheet_, "ui_hero_itembox_bg.png", {}, {467, 155}, {292, 287});
    box->setAnchor(Anchor::left);
    if (!hasOptions(*equipItem_))
        _putStr(box, center, center, localizable("EquipItemDetailPopupLayer_NoOptions"),
                factStyle.sized(22).aligned(Align::Center));
    // Each of the three rows is tried even when there are no options; a row without an option
    // draws nothing.
    for (int index = 0; index < optionRows; ++index) updateEquipOptionState(index);
}

// Also called by the customising pop-up when an option has changed.
void EquipItemDetailPopupLayer::updateEquipOptionState(int index) {
    const auto& options = equipItem_->options;
    // Options are found by their own index and not by their place in the list, which may have gaps
    // or another order.
    auto option = std::ranges::find(options, index, &_stItem_option::index);
    // The old row goes before the checks below, so an option that has become empty also disappears
    // from the sheet.
    sheet_->removeChildByTag(firstOptionTag + index);
    if (option == options.end() || option->optionType == 0) return;
    RefPtr<Node> row = Layouts::load("OptionNode");
    if (!row) return;
    // Rows go downwards, 45 apart: 352, 307 and 262.
    row->setPosition(302, 352 - 45 * static_cast<float>(index));
    sheet_->addChild(row, 1, firstOptionTag + index);

    WeaponLayer::showOption(row, *option, option->minValue, armyData_);
}

void EquipItemDetailPopupLayer::drawOptionButtons() {
    constexpr float x = 707, y = 400;
    auto customise = [this](Node* sender) {
        // It is handed the row update, so that a changed option shows here without the pop-up
        // being opened again.
        openCustomize(this, equipItem_, armyData_, {this, &EquipItemDetailPopupLayer::updateEquipOptionState});
        customizeCallback(sender);
    };
    MenuItemSprite* button = SetButton(sheet_, "08_specialitem_itembtn01.png", {this, customise},
                                       {.name = "CustomiseButton", .x = x, .y = y});
    // The button stays visible without options, but grey and without effect.
    if (!hasOptions(*equipItem_)) disable(button, {96, 96, 96});

    auto listOptions = [this](Node* sender) {
        openCustomizeList(this);
        optionListCallback(sender);
    };
    // Placed from the width of the first button: if that is 100 wide, this one is at 707 - 50 - 30
    // = 627.
    SetButton(sheet_, "Images/WeaponLayer/08_specialitem_characterinfo.png", {this, listOptions},
              {.name = "OptionListButton", .x = x - button->width() / 2 - 30, .y = y - 7.5f});
}

// ---- What can be done with it

void EquipItemDetailPopupLayer::drawActionButtons() {
    using Self = EquipItemDetailPopupLayer;
    const CEquipItem& item = *equipItem_;
    int heroId = game().currentHero ? game().currentHero->heroId : 0;
    // Worn by anyone counts, not just by the hero or card in view. It decides whether the last
    // button takes the item off or puts it on.
    bool isOn = armyData_ ? item.wearerArmyKey > 0 : item.wearerHeroId > 0;
    // Both forms of the last button depend on this, so an item that doesn't suit the card or hero
    // can't be taken off here either.
    bool fits = armyData_ ? canArmyWear(item, *armyData_) : suitsHero(item, heroId);

    struct Action {
        std::string_view name, picture, caption;
        int sound;
        // A pointer to the member and not a copy of the callback: the opener sets the callbacks
        // after create() has already drawn the buttons, so they have to be read at the press.
        MenuItem::Function Self::*callback;
        bool isPossible;
    };
    constexpr std::string_view improving = "ui_btn_common_pop_bg01.png", other = "ui_btn_common_pop_bg02.png";
    const Action actions[] = {
        {"EnchantButton", improving, isTranscendence(item) ? "01_c_unit_infopop_btn01.png" : "ui_txt_pop_upgrade.png",
         Effect::Button, &Self::upgradeCallback, canLevelUp(item)},
        {"ComposeButton", improving, "ui_txt_pop_compose.png", Effect::Button, &Self::composeCallback, canRankUp(item)},
        {"SellButton", other, "ui_txt_pop_itemsell.png", Effect::Button, &Self::sellCallback,
         !item.isWorn() && !armyData_},
        isOn ? Action{"UnequipButton", other, "ui_txt_btn_off.png", wearSound, &Self::unequipCallback, fits}
             : Action{"EquipButton", other, "ui_txt_pop_itemequip.png", wearSound, &Self::equipCallback, fits},
    };

    // Four buttons 188 apart span 3 * 188 = 564, so the first is half of that, 282, left of the
    // middle.
    int x = whole(usualSize.width / 2 - 282);
    for (const Action& action : actions) {
        auto act = [this, sound = action.sound, callback = action.callback](Node* sender) {
            game().PlayEffect(sound);
            (this->*callback)(sender);
        };
        // These hang from the frame and not from the sheet, so they stay 59 above its lower edge
        // whatever the growth.
        MenuItemSprite* button = SetButton(frameNode(), {action.picture, action.caption}, {this, act},
                                           {.name = action.name, .x = x, .y = 59, .z = OfficeZ::Button});
        if (!action.isPossible) disable(button);
        x += 188;
    }
}

void EquipItemDetailPopupLayer::drawLock() {
    constexpr std::string_view menuName = "LockButtonParent";
    // Called again after each change of the lock, so the previous button has to go first.
    if (Node* old = sheet_->childByName(menuName)) old->removeFromParent();
    Node* menu = SetButton(sheet_, equipItem_->locked ? "lock.png" : "lock_open.png",
                           {this, &EquipItemDetailPopupLayer::toggleLock}, {.name = "LockButton", .x = 709, .y = 496})
                     ->parent();
    // The name goes to the menu around the button, so that the next call removes both together.
    menu->setName(menuName);
    menu->setScale(0.65f);
}

void EquipItemDetailPopupLayer::toggleLock() {
    // The item's lock follows the server even when this pop-up has gone.
    auto didAnswer = [item = equipItem_, locked = !equipItem_->locked,
                      showLock = Callback<void()>(this, &EquipItemDetailPopupLayer::drawLock)](int result) {
        if (result != 0) return;
        // Set before showLock, which picks its picture from this field. Until the server has
        // agreed, the item and the picture keep the old state, so a refusal needs no undoing.
        item->locked = locked;
        notice(locked ? "kelMorOfficeLayer_224" : "kelMorOfficeLayer_225");
        showLock();
        // Lists that show this item learn of the change through this event.
        Events::send(CItemTableView::itemsChanged);
    };
    CWebClient::ask(&game(), didAnswer)->requestUpdateEquipItemLockState(equipItem_, !equipItem_->locked);
}
