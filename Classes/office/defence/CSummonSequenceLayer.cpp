/*
 * Lets the player set the order in which the defending armies are summoned, by tapping army slots
 * into numbered places. SummonOrderView opens the layer in the office and clears up after it. The
 * layer works directly on the formation's summonSequence, where a negative entry is an empty
 * place, and keeps the order last accepted in kept_. Each change ends in updateViewState, which
 * redraws slots, places, save button and lights from that order. Saving goes through saveDefence,
 * whose answer arrives in didSave.
 */
#include "Classes/office/defence/CSummonSequenceLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/defence/Defence.h"
#include "Classes/office/defence/SummonLights.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/Teams.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <ranges>

using FormationLayer::CSummonSequenceLayer;
using namespace Office;

namespace {

// Both rows share one numbering: the armies come first and the noble slots follow from slotsPerRow
// on.
constexpr int slotCount = 2 * slotsPerRow;
constexpr Color3 grey{100, 100, 100};
constexpr std::string_view iconName = "ArmySlotIconName", alertName = "SequenceCancelAlertPopup";

bool isNoble(int slot) { return slot >= slotsPerRow; }
/// The server's order may name any number.
bool isUsable(int slot) {
    // The range is tested first, as the two lookups after it would otherwise read outside their
    // arrays. A usable slot is open and has an army in it.
    return slot >= 0 && slot < slotCount && game().defenseSlotOpen[slot] && game().defenseArmySlots[slot];
}
// True when not one slot can be used, so that there is nothing to put in order.
bool isEmptyDefenseArmySlot() { return std::ranges::none_of(std::views::iota(0, slotCount), isUsable); }

void returnToFormation() { office().showView(OfficeView::DefenceFormation); }

/// The card of a slot, as wide as the button. One that is there already stays.
void showCard(Node* button, int slot) {
    Node* old = button->childByName(iconName);
    // The card's tag is the slot it was drawn for. A different slot replaces it, and an empty
    // place, being negative, fails isUsable below and is left without a card.
    if (old && old->tag() == slot) return;
    if (old) old->removeFromParent();
    if (!isUsable(slot)) return;
    auto icon = Node::create();
    drawSprite(button, icon, {.name = iconName, .z = 1, .tag = slot});
    // A card 120 wide on a button 90 wide is scaled to 0.75. One without a frame is not scaled, so
    // its width is not used as a divisor.
    if (Sprite* card = drawArmySlotIcon(icon, game().defenseArmySlots[slot]); card->frame())
        icon->setScale(button->width() / card->width());
}

class SummonOrderView : public OfficeScreen {
public:
    void drawView() override {
        office().clearLayers();
        office().contentId = OfficeContent::SummonOrder;
        office().backButton->setVisible(true);
        _enableButtons(&office(), true);
        // Drawing the view again while its code is on top doesn't add a second one.
        backKey().pushUnlessOnTop(BackCode::SummonOrder);
        auto order = CSummonSequenceLayer::create(game().summonFormation);
        // The layer is missing if its layout did not load; order_ is then empty and cleanup passes
        // over it.
        if (order) office().getBGLayer()->addChild(order, 0, "SummonSequenceLayer");
        order_ = order;
    }

    void cleanup() override {
        OfficeScreen::cleanup();
        // The order is edited in the shared formation itself, so leaving has to call dropChanges
        // while the layer can still be reached.
        if (order_) order_->dropChanges();
        backKey().deleteSubSeq(BackCode::SummonOrder);
    }

private:
    WeakPtr<CSummonSequenceLayer> order_;
};

}  // namespace

RefPtr<OfficeScreen> Office::makeSummonOrderView() { return make<SummonOrderView>(); }

RefPtr<CSummonSequenceLayer> CSummonSequenceLayer::create(CArmyFormationInfo* formation) {
    return makeWith<CSummonSequenceLayer>(&CSummonSequenceLayer::init, formation);
}

CSummonSequenceLayer::CSummonSequenceLayer() = default;
CSummonSequenceLayer::~CSummonSequenceLayer() = default;

bool CSummonSequenceLayer::init(CArmyFormationInfo* formation) {
    // The formation must not be null, as its order is read right away.
    formationInfo_ = formation;
    kept_ = formation->summonSequence;
    addPlistCache("UI_Hunt_Common.plist");
    RefPtr<Node> root = Layouts::load("SummonSequenceLayer");
    if (!root) return false;
    addChild(root);
    // So that a double tap on the way here doesn't clear the order: the button for that lies where the finger is.
    setTouchEnabled(true);

    auto bind = [&](std::string_view name, auto handler) {
        Button* button = Layouts::part<Button>(root, name);
        button->setClickHandler({this, handler});
        return button;
    };
    bind("AllCancelButton", &CSummonSequenceLayer::onTouchAllCancelButton);
    bind("AutoSaveButton", &CSummonSequenceLayer::onTouchAutoSaveButton);
    saveButton_ = bind("SaveButton", &CSummonSequenceLayer::onTouchSaveButton);
    for (int slot = 0; slot < slotCount; ++slot)
        slotButtons_.push_back(
            bind(formatted("%sSlotButton_%02d", isNoble(slot) ? "Noblesse" : "Army", slot % slotsPerRow + 1),
                 [this, slot] { onTouchSlotButton(slot); }));
    // There is a button for each place of the order, again with the place as index; its label
    // counts from 1.
    for (int place = 0; place < std::ssize(kept_); ++place) {
        sequenceButtons_.push_back(
            bind(formatted("SequenceButton_%02d", place + 1), [this, place] { onTouchSequenceButton(place); }));
        showText(sequenceButtons_.back(), "Text", std::to_string(place + 1));
    }

    lights_ = make<SummonLights>(std::vector<Node*>(sequenceButtons_.begin(), sequenceButtons_.end()),
                                 Layouts::part<Node>(root, "LineLightSprite_01"),
                                 Layouts::part<Node>(root, "LineLightSprite_02"));
    addChild(lights_);
    // This needs the save button, both lists of buttons and the lights, so it has to follow them
    // all.
    updateViewState();
    return true;
}

// ---- Changing the order

bool CSummonSequenceLayer::isEmptySummonSequence() const {
    // The order is empty when even its greatest entry is negative: -1, -1, 3 has the greatest
    // entry 3 and is not empty.
    return std::ranges::max(formationInfo_->summonSequence) < 0;
}

// The slot goes to the place that findSummonSequenceIndex gives; a negative answer means that none
// is free, and the player is told so before the slot is looked at. A noble slot is also refused
// when isReadySummonSequence holds for it. Army slots skip that test and may be entered several
// times.
void CSummonSequenceLayer::onTouchSlotButton(int slot) {
    game().PlayEffect(Effect::Button);
    int place = formationInfo_->findSummonSequenceIndex();
    if (place < 0) return notice("DEFENSE_FORMATION_03");
    if (!isUsable(slot)) return;
    if (isNoble(slot) && formationInfo_->isReadySummonSequence(slot)) return notice("DEFENSE_FORMATION_04");
    formationInfo_->summonSequence[place] = slot;
    updateViewState();
}

void CSummonSequenceLayer::onTouchSequenceButton(int place) {
    // The place is emptied and its old entry tested in one step. A tap on an empty place makes no
    // sound and redraws nothing. The later entries do not move up, so a gap can remain.
    if (std::exchange(formationInfo_->summonSequence[place], CArmyFormationInfo::none) < 0) return;
    updateViewState();
    game().PlayEffect(Effect::Button);
}

void CSummonSequenceLayer::onTouchAllCancelButton() {
    game().PlayEffect(Effect::Button);
    formationInfo_->resetSummonSequence();
    updateViewState();
}

// This fills the order through summonMissingArmies but doesn't save it; saving is left to
// onTouchSaveButton.
void CSummonSequenceLayer::onTouchAutoSaveButton() {
    game().PlayEffect(Effect::Button);
    if (isEmptyDefenseArmySlot()) return notice("DEFENSE_FORMATION_05");
    formationInfo_->summonMissingArmies();
    updateViewState();
}

// ---- Saving and leaving

void CSummonSequenceLayer::onTouchSaveButton() {
    game().PlayEffect(Effect::Button);
    // The checks go from the armies to the order: without armies there is nothing to arrange, and
    // with armies but no order the player is offered an automatic one instead of saving an empty
    // one.
    if (isEmptyDefenseArmySlot()) return notice("DEFENSE_FORMATION_05");
    if (isEmptySummonSequence()) return offerToArrange();
    saveDefence({this, &CSummonSequenceLayer::didSave});
    updateViewState();
}

void CSummonSequenceLayer::didSave(bool accepted) {
    // Only an accepted order becomes the kept one. After a refusal the edited order stays on
    // screen beside the older kept_.
    if (accepted) kept_ = formationInfo_->summonSequence;
    updateViewState();
}

void CSummonSequenceLayer::didPressBackKey() {
    // An empty order is dealt with first, whether changed or not: without usable armies the player
    // leaves at once, otherwise he is offered an arrangement. An order with entries leaves freely
    // if unchanged, and asks first if changed.
    if (isEmptySummonSequence()) return isEmptyDefenseArmySlot() ? returnToFormation() : offerToArrange();
    if (!isChanged()) return returnToFormation();
    // The alert's own back-key code lies on top until it has closed.
    ask("DEFENSE_FORMATION_02", [] { Director::runLater(office().screen(), returnToFormation); });
}

// A yes runs the two button handlers in turn, so their checks and sounds apply here as well. The
// filling has to come first, because saving an empty order would lead back to this question.
void CSummonSequenceLayer::offerToArrange() {
    auto arrangeAndSave = [this] {
        onTouchAutoSaveButton();
        onTouchSaveButton();
    };
    ask("DEFENSE_FORMATION_01", {this, arrangeAndSave});
}

void CSummonSequenceLayer::ask(std::string_view textKey, Callback<void()> yes) {
    // The alert is found by its name on the office, so pressing back again while it is open
    // doesn't stack a second one.
    if (office().childByName(alertName)) return;
    askOnOffice(textKey, std::move(yes))->setName(alertName);
}

// ---- Drawing

void CSummonSequenceLayer::updateViewState() {
    // The save button is grey and disabled as long as isChanged finds nothing to save.
    SetAllChildrenColor(isChanged() ? Color3{} : grey, saveButton_);
    saveButton_->setEnabled(isChanged());
    for (int slot = 0; slot < slotCount; ++slot) updateSlotButton(slot);

    // Collects the places in use, not the slots in them: the order 4, -1, 2 gives the places 0 and
    // 2, in rising order.
    std::vector<int> occupied;
    for (int place = 0; place < std::ssize(sequenceButtons_); ++place) {
        updateSequenceButton(place);
        if (formationInfo_->summonSequence[place] >= 0) occupied.push_back(place);
    }
    lights_->restart(std::move(occupied));
}

// There are three looks: a lock for a closed slot, an empty box for an open one without an army,
// and otherwise the card. The card is greyed when no place is free, or when a noble slot can't be
// entered again. Grey does not disable the button, so a tap still brings the notice that says why.
void CSummonSequenceLayer::updateSlotButton(int slot) {
    Button* button = slotButtons_[slot];
    if (!game().defenseSlotOpen[slot]) return button->setNormalPicture("ui_unit_lock_box.png");
    if (!game().defenseArmySlots[slot]) {
        button->setNormalPicture("ui_battle_army_slot_bg.png");
        return button->setScale(1);
    }
    showCard(button, slot);
    bool isFull = formationInfo_->findSummonSequenceIndex() < 0;
    bool isSpent = (isFull && isUsable(slot)) || (isNoble(slot) && formationInfo_->isReadySummonSequence(slot));
    SetAllChildrenColor(isSpent ? grey : Color3{}, button);
}

/// The next free place turns over and shows its number, which is mirrored so that it reads well on the back.
void CSummonSequenceLayer::updateSequenceButton(int place) {
    Button* button = sequenceButtons_[place];
    Node* number = Layouts::part<TextWidget>(button, "Text");
    Node* face = Layouts::part<Node>(button, "Sprite");
    auto showNumber = [number, face](bool shown) {
        number->setVisible(shown);
        face->setVisible(!shown);
    };
    showCard(button, formationInfo_->summonSequence[place]);
    // An unfinished turn is stopped first, or it would go on changing the scale set below.
    button->stopAllActions();

    bool isNext = place == formationInfo_->findSummonSequenceIndex();
    // The button ends at a horizontal scale of -1, and the number's own -1 cancels it: -1 * -1 =
    // 1.
    number->setScale(isNext ? -1 : 1, 1);
    if (!isNext) {
        button->setScale(1);
        // A place that is not next shows its front again, without a turn.
        showNumber(false);
    } else if (number->isVisible()) {
        // It has turned over already, or was stopped in the second half of its turn, so it goes
        // straight to the final position and doesn't turn again at each redraw.
        button->setScale(-1, 1);
    } else {
        // The width shrinks to 0 in 0.15 seconds, the number replaces the face while the button
        // can't be seen, and the back opens in another 0.15 seconds.
        button->run(act::sequence({act::scaleTo(0.15f, 0, 1), act::call(button, [showNumber] { showNumber(true); }),
                                   act::scaleTo(0.15f, -1, 1)}));
    }
}
