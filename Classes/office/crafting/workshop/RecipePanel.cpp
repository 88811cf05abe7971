/*
 * Runs the circle from the choice of a target to the tap that pays. A tap on the grid leads
 * through selectTargetResourceItem and chooseRecipe to showRecipe, which draws hidden cards on a
 * fresh stage and reveals them step by step, with the pay button last. A change of count goes
 * through showRecipe again, so cards, slider and button are replaced rather than updated. ButtonCB
 * then checks items and gold and hands over to the subclass's playEffect.
 */
#include "Classes/office/crafting/workshop/RecipePanel.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Slider.h"

#include <algorithm>

using namespace Office;

namespace {

// The corners of a triangle 150 from the middle (150 * cos 30° = 129.9). showRecipe takes a place
// for each material by its number, so a recipe may have three at most.
constexpr Vec2 materialPlaces[] = {{0, 150}, {-129.9038f, -75}, {129.9038f, -75}};
constexpr int mostAtOnce = 99;
constexpr float beat = 0.06f, popSeconds = 0.1f;

constexpr TextStyle countStyle{.size = 27, .outline = black, .kerning = 2};
constexpr TextStyle priceStyle{.size = 27, .outline = {76, 38, 24}, .kerning = 4, .align = Align::Right};
constexpr TextStyle tooDearStyle{
    .size = 27, .color = {244, 54, 16}, .outline = {32, 32, 32}, .kerning = 4, .align = Align::Right};

const Value& rowOfItem(int id) { return tables().getResourceData(id); }

}  // namespace

// Only a reference is kept, so the kind must outlive the panel, as a static constant does.
RecipePanel::RecipePanel(const Kind& kind) : kind_(kind) {}
RecipePanel::~RecipePanel() = default;

bool RecipePanel::initWithResourceItemTableView(CResourceItemTableView* table) {
    table_ = table;
    table->setViewType(kind_.viewType);
    sheets_.load({"ResourceItemComposeEffect.plist"});
    magicCircle_ = Skeleton::create("masic_circle");
    magicCircle_->setToSetupPose();
    addChild(magicCircle_);
    // Makes the first stage, on which everything later is drawn.
    refresh();
    return true;
}

// Also gives input back if the panel goes away in the middle of an effect, and returns the grid to
// showing what is owned.
void RecipePanel::cleanup() {
    block_.reset();
    sheets_.unload();
    if (table_) table_->setViewType(CResourceItemTableView::ViewType::Owned);
    Node::cleanup();
}

// ---- The target and its recipe

const Value& RecipePanel::recipes() const { return rowOfItem(targetId_)[kind_.recipesKey]; }

void RecipePanel::selectTargetResourceItem(int id) {
    const Value& offered = rowOfItem(id)[kind_.recipesKey];
    bool isShown = targetSlot_ && id == targetId_;
    // Taps are ignored during the reveal, for an item without recipes, and for the shown target if
    // it has no other recipe. With several recipes, a tap on the shown target asks again.
    if (!isSelectable_ || offered.empty() || (isShown && offered.size() == 1)) return;
    if (offered.size() == 1) return chooseRecipe(id, 0);

    // The circle is emptied before the question, so it stays empty if no recipe is chosen.
    refresh();
    auto choice = ChoiceResourceItemPopupLayer::create(offered, kind_.mode);
    // The id travels with the callback, because targetId_ changes only once a recipe is chosen.
    choice->selectCallback = {this, [this, id](int recipe) { chooseRecipe(id, recipe); }};
    choice->show(BackCode::Confirmation, SPopupLayer::Entrance::AtOnce);
}

void RecipePanel::chooseRecipe(int id, int recipe) {
    // This must be set before recipes() is called, which looks the recipes up by it.
    targetId_ = id;
    recipe_ = recipe;
    count_ = 1;
    materials_ = materialsOf(recipes()[recipe]);
    showRecipe();
}

void RecipePanel::refresh() {
    if (table_) table_->refresh();
    // Cards, slider and button go with the old stage, and so do the steps of a reveal that is
    // still running.
    if (stage_) stage_->removeFromParent();
    stage_ = Node::create();
    addChild(stage_);
    targetSlot_ = nullptr;
    materialSlots_.clear();
    // A reveal that was cut off can't set this any more, so it is set here.
    isSelectable_ = true;
}

void RecipePanel::showRecipe() {
    refresh();
    if (materials_.empty()) return;
    // The lower bound wins: a count of 5 becomes 3 if three are possible, but with none possible
    // the recipe is still shown for 1.
    count_ = std::max(std::min(count_, maxCount()), 1);
    targetSlot_ = drawCard(targetId_, count_, {}, 3);
    if (!targetSlot_) return;
    for (const ResourceAmount& material : materials_) {
        Vec2 place = materialPlaces[materialSlots_.size()];
        RefPtr<ResourceItemSlotSprite> card = drawCard(material.id, material.count * count_, place, 1);
        // A recipe with a material that can't be drawn isn't shown at all; this clears the cards
        // already made.
        if (!card) return refresh();
        card->isLacking = isLacking(material);
        card->circleSprite = drawSprite(stage_, "Item_circle_bg.png", {.x = place.x, .y = place.y});
        card->circleSprite->setVisible(false);
        card->setScale(0.8f);
        materialSlots_.push_back(card);
    }
    showComposeListAction();
}

RefPtr<ResourceItemSlotSprite> RecipePanel::drawCard(int id, int count, Vec2 place, int z) {
    auto card = ResourceItemSlotSprite::createWithResourceID(id, count);
    if (!card) return nullptr;
    drawSprite(stage_, card, {.name = formatted("RecipeCard%d", id), .x = place.x, .y = place.y, .z = z});
    // Hidden until popIn shows it in its turn.
    card->setVisible(false);
    return card;
}

// Reveals each material's circle and card, then the target, then the pay button. With two
// materials the button comes after 4 * 0.06 + 0.06 + 0.12 = 0.42 seconds. Grid taps and count
// controls are off meanwhile, since either could replace the stage halfway through. The steps run
// on the stage, so they end with it.
void RecipePanel::showComposeListAction() {
    isSelectable_ = false;
    drawCountControls();
    enableCountControls(false);

    std::vector<act::ActionPtr> steps;
    auto addStep = [&](auto step, float seconds) {
        steps.push_back(act::call(this, step));
        steps.push_back(act::wait(seconds));
    };
    for (ResourceItemSlotSprite* card : materialSlots_) {
        addStep([card] { card->circleSprite->setVisible(true); }, beat);
        addStep([this, card] { popIn(card, 1, 0.7f); }, beat);
    }
    steps.push_back(act::wait(beat));
    addStep([this] { popIn(targetSlot_, 1.3f, 0.8f); }, 2 * beat);
    steps.push_back(act::call(this, [this] {
        drawComposeButton();
        enableCountControls(true);
        isSelectable_ = true;
    }));
    stage_->run(act::sequence(std::move(steps)));
}

void RecipePanel::popIn(ResourceItemSlotSprite* card, float fromScale, float toScale) {
    // The outline is a sibling one step behind the card, not its child, so it has to be scaled and
    // hidden separately.
    card->outlineSprite = drawPanel(stage_, "out_line.png", {25, 25, 45, 45}, {card->width() + 33, card->height() + 32},
                                    card->position(), card->zOrder() - 1);
    for (Node* node : std::initializer_list<Node*>{card, card->outlineSprite}) {
        node->setScale(fromScale);
        node->setVisible(true);
        node->run(act::scaleTo(popSeconds, toScale));
    }
    coverInList(*card);
}

void RecipePanel::coverInList(const ResourceItemSlotSprite& card) {
    using enum ResourceItemSlotSprite::CoverType;
    // Marks the same item in the grid: the target as selected, a lacking material in black, other
    // materials with a check. refresh() wipes these marks, so they are set anew at each reveal.
    if (ResourceItemSlotSprite* listed = table_ ? table_->getItemSlotWithId(card.resourceId()) : nullptr)
        listed->setCoverType(&card == targetSlot_.get() ? Select : card.isLacking ? Black : Check);
}

// ---- How many times

int RecipePanel::maxCount() const { return std::min(possibleCount(), mostAtOnce); }

void RecipePanel::drawCountControls() {
    constexpr std::string_view bar = "ui_control_bar_long.png";
    // changeComposeCount can call this without a new stage, so the old slider must be taken away
    // first.
    if (slider_) slider_->removeFromParent();
    auto slider = Slider::create(drawSprite(nullptr, bar), drawSprite(nullptr, bar),
                                 drawSprite(nullptr, "ui_control_button_2.png"));
    drawSprite(stage_, slider, {.name = "CountSlider", .x = 0, .y = -219.5f});
    slider_ = slider.get();
    slider->setRange(0, static_cast<float>(maxCount()));
    slider->setValue(static_cast<float>(count_));
    slider->setHandler({this, [this](Slider* moved) {
                            // Nothing happens until the knob is let go, because a new count
                            // replaces the slider that is being held.
                            if (moved->isHeld()) return;
                            game().PlayEffect(Effect::Button);
                            changeComposeCount(countAtSlider(moved->value()));
                        }});

    float end = slider->width();
    drawSprite(slider, "ui_control_button_1.png", {.x = 0, .z = -1, .anchor = Anchor::right});
    drawSprite(slider, "ui_control_button_1.png", {.x = end, .z = -1, .anchor = Anchor::left});
    SetButton(slider, "ui_button_minus.png", {this, [this] { stepCount(-1); }},
              {.name = "MinusButton", .x = -37, .z = OfficeZ::Panel});
    SetButton(slider, "ui_button_plus.png", {this, [this] { stepCount(1); }},
              {.name = "PlusButton", .x = end + 37, .z = OfficeZ::Panel});
    Label* number = _putStr(drawSprite(slider, "ui_number_edge.png", {.x = end + 104}), center, center,
                            std::to_string(count_), countStyle);
    // Two digits are squeezed to 70 percent of their width to stay inside the frame.
    if (count_ >= 10) number->setScale(0.7f, 1);
}

void RecipePanel::enableCountControls(bool enabled) {
    slider_->setEnabled(enabled);
    _enableButtons(slider_, enabled);
}

void RecipePanel::stepCount(int step) {
    game().PlayEffect(Effect::Button);
    // A step below 1 or above the maximum makes the sound but changes nothing.
    if (count_ + step >= 1 && count_ + step <= maxCount()) changeComposeCount(count_ + step);
}

void RecipePanel::changeComposeCount(int count) {
    // With the count unchanged, redrawing the controls is enough, and puts a knob that was let go
    // between two counts back on its place.
    if (count == count_) return drawCountControls();
    count_ = count;
    showRecipe();
}

// ---- Paying

int64_t RecipePanel::price() const { return rowOfItem(targetId_)[kind_.priceKey].toInt64() * count_; }

void RecipePanel::drawComposeButton() {
    MenuItemSprite* button = SetButton(stage_, "ui_buy_btn.png", {this, &RecipePanel::ButtonCB},
                                       {.name = kind_.buttonName, .x = 0, .y = -301.5f, .z = OfficeZ::Panel});
    // The parent is kept, as it is what beginEffect removes to take the button away.
    button_ = button->parent();
    if (RefPtr<Sprite> gold = GetItemIcon(Icon::Gold)) drawSprite(button, gold, {.x = 35, .scale = 15.0f / 22});
    // A price above the player's gold is shown in red, but the button stays active for it:
    // ButtonCB deals with missing gold.
    _putTextScale(button, button->width() - 14, center,
                  formatted("%s %s", CommaNumber(price()), localizable(kind_.captionKey)),
                  price() <= game().GetGold() ? priceStyle : tooDearStyle, button->width() - 68);
    // Even one time isn't possible, so the button is darkened and switched off.
    if (possibleCount() > 0) return;
    button->setEnabled(false);
    SetAllChildrenColor({75, 75, 75}, button);
}

void RecipePanel::ButtonCB() {
    if (!targetSlot_ || block_) return;
    // The items may have become fewer since the recipe was drawn, so the count is checked again
    // here.
    if (possibleCount() < count_) return notice("ResourceItemComposeNode_001");
    game().PlayEffect(Effect::Button);
    // ButtonCB hands itself over as the callback, so a second attempt goes through all the checks
    // again.
    if (game().canPay(Lack::Gold, price(), leaveCallback, {this, &RecipePanel::ButtonCB})) playEffect();
}
