/*
 * Shows a card's attributes as a text list and as slot buttons, and runs the rolls that replace
 * them. A tap leads through a question to payForRoll, while didRandomAttribute starts a free roll;
 * both go on to askForRoll, which asks the server, stores the answer in the card and ends in
 * showRolled. In the guide's step both skip the server and go straight to showRolled with a random
 * attribute. slotOptions_ holds what the slots show and can differ from the card, which is why
 * resetState copies from the card without clearing the rest.
 */
#include "Classes/office/detail/CAttributeLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/detail/AttributePopups.h"
#include "Classes/office/detail/CAttributeNode.h"
#include "engine/base/Random.h"
#include "engine/scene/Director.h"

#include <algorithm>

using namespace Office;

namespace DetailLayer {

namespace {

constexpr int openSlotSound = 52, closedSlotSound = 53;
constexpr int questionZ = 10;

// Guards the arrays indexed by slot: a slotIndex of -1 or of attributeSlots is turned away, and so
// is type 0, which stands for an empty slot.
bool isAttribute(const _stArmyOption& option) {
    return option.optionType > 0 && option.slotIndex >= 0 && option.slotIndex < attributeSlots;
}

// Overwrites the option of the same slot or appends a new one, so a roll never leaves two options
// for one slot.
void setOption(CArmyData& card, const _stArmyOption& option) {
    auto old = std::ranges::find(card.options, option.slotIndex, &_stArmyOption::slotIndex);
    (old == card.options.end() ? card.options.emplace_back() : *old) = option;
}

// Slot and attribute must both match. For an attribute that only the guide shows, the card has no
// such option and the result is 0.
int valueOf(const CArmyData& card, int slot, int attribute) {
    for (const _stArmyOption& option : card.options)
        if (option.slotIndex == slot && option.optionType == attribute) return option.optionValue;
    return 0;
}

// The added 1 keeps the result off 0, which would read as an empty slot.
int rollOfGuide() { return 1 + Random::below(9); }

}  // namespace

CAttributeLayer::CAttributeLayer() : LayoutLayer("AttributeLayer") {
    frameTitle();
    for (int slot = 0; slot < attributeSlots; ++slot) {
        // The layout's names count from 1: slot 0 is AttributeButton_01.
        slotButtons_[slot] = part<Button>(formatted("AttributeButton_%02d", slot + 1));
        slotButtons_[slot]->setClickHandler({this, [this, slot] { didTouchAttributeButton(slot); }});
    }
    part<Button>("ListButton")->setClickHandler({this, &CAttributeLayer::didTouchListButton});
}

CAttributeLayer::~CAttributeLayer() = default;

// ---- What it shows

void CAttributeLayer::resetState(CArmyData* army) {
    army_ = army;
    // Only slots for which the card has an option are overwritten, so an attribute shown by the
    // guide alone survives this call.
    for (const _stArmyOption& option : army->options)
        if (isAttribute(option)) slotOptions_[option.slotIndex] = option.optionType;
    updateTextState();
    updateButtonState();
}

void CAttributeLayer::updateTextState() {
    auto* list = part<ListView>("ListView");
    list->clear();
    for (int slot = 0; slot < attributeSlots; ++slot) {
        int attribute = slotOptions_[slot];
        if (attribute == 0) continue;
        // Rows are keyed by three digits: attribute 7 is found under "007".
        const Value& row = tables().getAttributeData()[formatted("%03d", attribute)];
        int value = valueOf(*army_, slot, attribute);
        auto line =
            TextWidget::create(formatted("%s. %s %d%%", slotNumeral(slot), localizable(row["Effect"].text()), value),
                               CLocalizable::getInstance()->font(), 22);
        if (value >= row["MaxValue"].toInt()) line->label()->setTextColor({255, 255, 0});
        line->setColor({205, 191, 153});
        line->label()->setMaxWidth(list->width() - 30);
        line->label()->setLineHeight(22);
        list->append(line);
    }
    list->layOut();
    part("HintText")->setVisible(list->entryCount() == 0);
}

void CAttributeLayer::updateButtonState() {
    for (int slot = 0; slot < attributeSlots; ++slot) {
        // A closed slot counts as unfilled even if it has an attribute, so it shows the lock and
        // no icon.
        bool isOpen = isSlotOpen(*army_, slot), isFilled = isOpen && slotOptions_[slot] != 0;
        std::string face = detailPicture(isFilled ? "01_c_unit_infopop_character_iconbg.png"
                                         : isOpen ? "01_c_unit_infopop_character_bg.png"
                                                  : "01_c_unit_infopop_character_lock.png");
        slotButtons_[slot]->setPictures(face, face);
        std::string mark = formatted("MarkSprite_%02d", slot + 1);
        part(mark)->setVisible(isFilled);
        if (isFilled) setPicture(mark, attributeIcon(slotOptions_[slot]));
    }
}

// ---- Buttons

void CAttributeLayer::didTouchAttributeButton(int slot) {
    if (!isSlotOpen(*army_, slot)) {
        game().PlayEffect(closedSlotSound);
        // The pop-ups go on the parent and not on this tab, so they aren't hidden along with it.
        return CAttributeAlertLayer::create(slot)->show(parent(), questionZ, BackCode::AttributeAlert);
    }
    game().PlayEffect(openSlotSound);
    CAttributeUseLayer::create(army_, slot, {this, [this, slot] { payForRoll(slot); }})
        ->show(parent(), questionZ, BackCode::AttributeUse);
}

void CAttributeLayer::didTouchListButton() {
    game().PlayEffect(Effect::Button);
    CAttributeListLayer::create()->show(parent(), questionZ, BackCode::AttributeList);
}

void CAttributeLayer::setSlotsTouchable(bool touchable) {
    for (Button* button : slotButtons_) button->setTouchable(touchable);
}

// ---- Rolling

void CAttributeLayer::payForRoll(int slot) {
    if (isGuideAt(attributeGuide)) return showRolled(slot, rollOfGuide());
    RollPrice price = rollPriceOf(*army_, slot);
    // The crests are checked only after the player has confirmed, and no request goes out when the
    // check fails.
    if (office().hasCrests(price.resourceId, price.count)) askForRoll(slot, Roll::Paid);
}

void CAttributeLayer::didRandomAttribute(int slotNumber) {
    int slot = slotNumber - 1;
    if (!isGuideAt(attributeGuide)) return askForRoll(slot, Roll::Free);
    // Whatever the guide's roll shows, it ends as the server will hand it out.
    setOption(*army_, {.optionType = 1, .slotIndex = slot, .optionValue = 10});
    showRolled(slot, rollOfGuide());
}

void CAttributeLayer::askForRoll(int slot, Roll roll) {
    bool isPaid = roll == Roll::Paid;
    // A free roll sends a price of zero. The price is fixed here and captured below, so what is
    // deducted is what was sent, even though the card changes in between.
    RollPrice price = isPaid ? rollPriceOf(*army_, slot) : RollPrice{};
    Callback<void(int)> show(this, [this, slot, isPaid](int attribute) {
        // Keeps a second roll from starting during the arrival; the finish callback in showRolled
        // opens the slots again.
        if (isPaid) setSlotsTouchable(false);
        showRolled(slot, attribute);
    });
    // The card is captured by itself, apart from the callback bound to this tab, so storing the
    // option doesn't depend on the tab. Crests and quest progress are booked only after result 0,
    // and only for a paid roll.
    auto didAnswer = [card = army_, price, isPaid, show](int result, const Value& reply) {
        if (result != 0) return;
        if (isPaid) {
            game().UseResource(price.resourceId, price.count);
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ArmyOptionChanged, 1);
        }
        _stArmyOption option = SetArmyOptionData(reply["option"]);
        if (!isAttribute(option)) return;
        setOption(*card, option);
        show(option.optionType);
    };
    CWebClient::ask(&office(), didAnswer)->LootArmyOption(price.count, price.resourceId, army_->armyKey, slot, !isPaid);
}

void CAttributeLayer::showRolled(int slot, int attribute) {
    // Must precede resetState, which draws from slotOptions_. If the card has an option for this
    // slot, that one replaces the value again.
    slotOptions_[slot] = attribute;
    resetState(army_);
    auto arrival = CAttributeNode::create(Director::runningScene(), attribute);
    arrival->setFinishCallback({this, [this] { setSlotsTouchable(true); }});
    const Node* button = slotButtons_[slot];
    // The button's middle goes through world coordinates, because button and arrival needn't have
    // the same parent.
    arrival->setPosition(fromWorld(button->toWorld(button->contentSize().middle())));
    addChild(arrival, 2);
}

}  // namespace DetailLayer
