/*
 * Gives a slot a name box that shows only while the slot is selected; initWithFileName makes the
 * box and so has to run before setRewardName, which writes into it.
 */
#include "Classes/Components/Menu/RewardSlotButton.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"

#include <algorithm>

constexpr float nameBoxWidth = 180;

// Calls getIndex, so a derived class has to know its index by then.
bool RewardSlotButton::initWithFileName(std::string_view picture, Function function) {
    constexpr int slotsInARow = 5;
    initWithFaces(GetSprite(picture), nullptr, nullptr, std::move(function));
    nameBox_ = drawPanel(this, "06_c-1_stage_iteminfobox.png", {}, {nameBoxWidth, 0}, {width() / 2, height() - 5}, 100);
    // Left of a row's first slot there is no room for it.
    nameBox_->setAnchor(getIndex() % slotsInARow == 0 ? Anchor::bottomLeft : Anchor::bottomRight);
    nameBox_->setName("NameBox");
    nameBox_->setVisible(false);
    return true;
}

void RewardSlotButton::setRewardName(std::string_view name) {
    Label* label = _putStr(nameBox_, center, center, name, {.size = 18, .color = {209, 158, 98}});
    // A name 170 wide makes the box 200 wide, while one of 100 leaves it at 180. The label was
    // centred in the old width, so it is centred again afterwards.
    nameBox_->setContentSize({std::max(label->width() + 30, nameBoxWidth), nameBox_->height()});
    label->setPosition(nameBox_->width() / 2, label->position().y);
}

void RewardSlotButton::selected() {
    MenuItemSprite::selected();
    nameBox_->setVisible(true);
}

void RewardSlotButton::unselected() {
    MenuItemSprite::unselected();
    nameBox_->setVisible(false);
}
