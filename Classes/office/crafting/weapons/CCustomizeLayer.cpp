/*
 * Shows the options of one item and lets the player pay crests and gold to roll one again.
 * initWithItem() ties each present option to a layout row by the option's index, and updateState()
 * redraws the price and the rows from the item. A roll runs from didTouchCustomizeButton() through
 * the server's reply, which stores the option and books the payment, to a fade-out and then
 * revealOption(). openCustomize() is the way in: it creates the layer, sets its callback and shows
 * it on a pop-up.
 */
#include "Classes/office/crafting/weapons/CCustomizeLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/ItemReplies.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Actions.h"

#include <algorithm>

using namespace Office;

namespace WeaponLayer {

namespace {

constexpr const char* fadingParts[] = {"IconSprite", "OptionText", "ValueText"};
constexpr const char* blinds[] = {"BlindImageView1", "BlindImageView2"};

// Options are matched by index, not by place. Rolling index 5 in a list of 3 and 5 replaces the
// second entry and keeps the order; an index not yet there is added at the end.
void takeOption(CEquipItem& item, const _stItem_option& rolled) {
    auto old = std::ranges::find(item.options, rolled.index, &_stItem_option::index);
    if (old == item.options.end())
        item.options.push_back(rolled);
    else
        *old = rolled;
}

}  // namespace

RefPtr<CCustomizeLayer> CCustomizeLayer::create(CEquipItem* item, CArmyData* army) {
    return makeWith<CCustomizeLayer>(&CCustomizeLayer::initWithItem, item, army);
}

CCustomizeLayer::CCustomizeLayer() = default;
CCustomizeLayer::~CCustomizeLayer() = default;

bool CCustomizeLayer::initWithItem(CEquipItem* item, CArmyData* army) {
    equipItem_ = item;
    armyData_ = army;
    auto isPresent = [](const _stItem_option& option) { return option.optionType > 0; };
    // tier() reads equipItem_, so the member is set before this line and a null item is ruled out
    // first. An item with no present option or no tier data gets no layer.
    if (!item || std::ranges::none_of(item->options, isPresent) || tier().empty()) return false;
    if (!initWithLayout("CustomizeLayer")) return false;

    std::vector<Node*> nodes = Layouts::parts<Node>(getRootNode(), "OptionNode");
    for (const _stItem_option& option : item->options) {
        size_t row = rows_.size();
        // Absent options take no row, so rows and options can differ in number: types 2, 0 and 4
        // fill rows 0 and 1 with the first and third option. Options beyond the layout's rows are
        // left out.
        if (!isPresent(option) || row == nodes.size()) continue;
        rows_.push_back({option.index, nodes[row]});
        nodes[row]->setVisible(true);
        Layouts::part<Button>(nodes[row], "OptionButton")->setClickHandler({this, [this, row] {
                                                                                didTouchOptionButton(row);
                                                                            }});
    }
    part<Button>("CustomizeButton")->setClickHandler({this, &CCustomizeLayer::didTouchCustomizeButton});
    // Selects the first row and, through updateState(), fills the layer for the first time. It
    // also plays the button sound.
    didTouchOptionButton(0);
    return true;
}

// ---- What it shows

const Value& CCustomizeLayer::tier() const {
    return tables().getItemOptionTierData(equipItem_->location)[equipItem_->grade];
}

ResourceAmount CCustomizeLayer::crestCost() const { return {tier()["type"].toInt(), tier()["value"].toInt()}; }

void CCustomizeLayer::updateState() {
    showCost(part("ResourceIconNode"), crestCost());
    showPrice(part<TextWidget>("PriceText"), tier()["Goldvalue"].toInt());
    // The grey shows only that crests are lacking. The button can still be pressed, and canPay()
    // then deals with the shortage.
    SetAllChildrenColor(crestCost().isOwned() ? Color3{} : Color3{128, 128, 128}, part("CustomizeButton"));
    for (size_t row = 0; row < rows_.size(); ++row) showRow(rows_[row], row == selectedRow_);
}

void CCustomizeLayer::showRow(const Row& row, bool isSelected) {
    auto* button = Layouts::part<Button>(row.node, "OptionButton");
    button->setPictures(isSelected ? "Images/WeaponLayer/08_specialitem_character_choose.png"
                                   : "Images/WeaponLayer/08_specialitem_character_list.png");
    button->setContentSize(isSelected ? Size{720, 118} : Size{715, 94});

    // Looked up at each drawing, because adding an option can move the list's storage. The index
    // must still be in the list; takeOption() replaces and adds but removes nothing.
    const _stItem_option& option = *std::ranges::find(equipItem_->options, row.index, &_stItem_option::index);
    for (const char* name : {"OptionText", "ValueText"})
        Layouts::part<TextWidget>(row.node, name)->label()->setTextColor({232, 218, 190});
    showOption(row.node, option, option.maxValue, armyData_);
}

// ---- Rolling

void CCustomizeLayer::didTouchOptionButton(size_t row) {
    game().PlayEffect(Effect::Button);
    selectedRow_ = row;
    updateState();
}

void CCustomizeLayer::didTouchCustomizeButton() {
    int gold = tier()["Goldvalue"].toInt();
    // canPay() gets this method as its callback, so a later call reads the price and checks
    // everything again.
    if (rows_.empty() || !canPay({crestCost()}, gold, {this, &CCustomizeLayer::didTouchCustomizeButton})) return;

    // The reply belongs to the game, not to this layer, and works with captured values. Option and
    // payment are therefore booked at the price of the request, even if the layer has been closed
    // meanwhile. Only reveal refers to the layer.
    auto didAnswer = [item = equipItem_, gold, crests = crestCost(), changed = optionChanged,
                      reveal = Callback<void()>(this, &CCustomizeLayer::startCustomizeAction)](
                         int result, const ItemOptionReply& reply) {
        if (result == 0) {
            takeOption(*item, reply.option);
            game().UseGold(gold);
            game().UseResource(crests.id, crests.count);
            changed(reply.option.index);
        } else {
            GuildLayer::showServerErrorCodeMessage(result);
        }
        // Runs after a refusal too: the row then fades out and comes back with its old option.
        reveal();
    };
    CWebClient::ask(&game(), didAnswer)->ChangeItemOption(equipItem_->itemKey, rows_[selectedRow_].index);
}

void CCustomizeLayer::setButtonTouchEnable(bool enabled) {
    part<Button>("CustomizeButton")->setTouchable(enabled);
    for (const Row& row : rows_) Layouts::part<Button>(row.node, "OptionButton")->setTouchable(enabled);
}

void CCustomizeLayer::startCustomizeAction() {
    // The fade and the reveal both read selectedRow_, so no other row may be chosen in between.
    // revealOption() turns the buttons on again.
    setButtonTouchEnable(false);
    Node* row = rows_[selectedRow_].node;
    for (const char* name : fadingParts) Layouts::part<Node>(row, name)->run(act::fadeOut(0.5f));
    // The delay equals the fade's length, so the texts change while they can't be seen.
    callAfter(0.5f, row, {this, &CCustomizeLayer::revealOption});
}

void CCustomizeLayer::revealOption() {
    using namespace act;
    game().PlayEffect(Effect::Button);
    updateState();
    Node* row = rows_[selectedRow_].node;
    for (const char* name : fadingParts) {
        // A fade that has not quite finished would lower the opacity again after it is reset, so
        // it is stopped first.
        Layouts::part<Node>(row, name)->stopAllActions();
        Layouts::part<Node>(row, name)->setOpacity(255);
    }
    for (const char* name : blinds) {
        Node* blind = Layouts::part<Node>(row, name);
        // The last roll left the blinds at zero width. They start at full size again and shrink
        // sideways for a second, uncovering the row.
        blind->setScale(1);
        blind->run(scaleTo(1, 0, 1));
    }
    Node* icon = Layouts::part<Node>(row, "IconSprite");
    // Overrides the full opacity set above: the icon alone comes in from transparent and double
    // size.
    icon->setOpacity(0);
    icon->setScale(2);
    icon->run(together({fadeIn(0.25f), scaleTo(0.25f, 1)}));
    Layouts::part<Node>(row, "OutlineImageView")->run(repeat(2, sequence({fadeIn(0.25f), fadeOut(0.25f)})));
    // By then the blinds have taken their second and the outline has flashed twice for half a
    // second each.
    callAfter(1, row, {this, [this] { setButtonTouchEnable(true); }});
}

}  // namespace WeaponLayer

void Office::openCustomize(Node* popup, CEquipItem* item, CArmyData* army, Callback<void(int)> optionChanged) {
    auto customising = WeaponLayer::CCustomizeLayer::create(item, army);
    // An item that can't be customised opens nothing, and the caller isn't told.
    if (!customising) return;
    customising->optionChanged = std::move(optionChanged);
    customising->show(popup, OfficeZ::Popup, BackCode::Customising);
}
