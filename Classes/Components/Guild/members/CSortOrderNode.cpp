/*
 * Runs a drop-down whose entries are known by their index in the layout. A touch on the base
 * button opens or closes the list; a touch on an entry marks it, copies its picture and arrow to
 * the base, closes the list and then tells the owner. `resetState` goes the same way but doesn't
 * call back, so the owner has to reset its own sort type.
 */
#include "Classes/Components/Guild/members/CSortOrderNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

namespace GuildLayer {

static Sprite* titleOf(Button* button) { return Layouts::part<Sprite>(button, "TitleSprite"); }
static void turnArrow(Button* button, size_t entry) {
    // Entries 1 and 3 have the arrow flipped, 0 and 2 don't; this tells apart the two directions
    // of one key.
    Layouts::part<Sprite>(button, "ArrowSprite")->setFlipY(entry % 2 == 1);
}

RefPtr<CSortOrderNode> CSortOrderNode::create() { return makeWith<CSortOrderNode>(&CSortOrderNode::init); }

CSortOrderNode::CSortOrderNode() = default;
CSortOrderNode::~CSortOrderNode() = default;

bool CSortOrderNode::init() {
    addLayout(this, "SortOrderNode");
    base_ = Layouts::part<Button>(this, "BaseButton");
    list_ = Layouts::part<Node>(this, "OrderListNode");
    bindButton(this, "BaseButton", {this, [this] { list_->setVisible(!list_->isVisible()); }});
    for (Button* button : Layouts::parts<Button>(list_, "OrderButton")) {
        // The index is the number of buttons found before this one. It is captured by value, so
        // each handler keeps its own.
        size_t entry = entries_.size();
        entries_.push_back(button);
        turnArrow(button, entry);
        bindButton(list_, button->name(), {this, [this, entry] { didTouchOrderButton(entry); }});
    }

    TouchListener* touches = addOwnTouchListener();
    touches->kind = TouchListener::Kind::First;
    touches->began = {this, &CSortOrderNode::didBeginTouch};
    return true;
}

void CSortOrderNode::resetState(const std::array<std::string_view, 4>& pictures) {
    // Stops at the shorter of the two, in case the layout has other than four buttons.
    for (size_t entry = 0; entry < std::min(entries_.size(), pictures.size()); ++entry)
        titleOf(entries_[entry])->setFrame(GetPicture(pictures[entry]));
    // Must follow the pictures, because the base copies its own from the first entry.
    updateState(0);
}

void CSortOrderNode::updateState(size_t chosen) {
    for (size_t entry = 0; entry < entries_.size(); ++entry) {
        // The chosen entry is grey, but can still be touched.
        entries_[entry]->setColor(entry == chosen ? inactiveGrey : Color3{});
        if (entry == chosen) titleOf(base_)->setFrame(titleOf(entries_[entry])->frame());
    }
    turnArrow(base_, chosen);
    list_->setVisible(false);
}

void CSortOrderNode::didTouchOrderButton(size_t entry) {
    // The drop-down is up to date and closed before the owner hears of the choice.
    updateState(entry);
    callback(static_cast<int>(entry));
}

/// A touch elsewhere closes the list, and goes on to whatever lies there.
bool CSortOrderNode::didBeginTouch(const Touch& touch) {
    auto isTouched = [&](const Button* button) { return button->containsWorld(touch.position()); };
    // The base and the entries are left to their own handlers. Were the list closed here for a
    // touch on the base, the base's click would find it hidden and open it again.
    if (!isTouched(base_) && std::ranges::none_of(entries_, isTouched)) list_->setVisible(false);
    return false;
}

}  // namespace GuildLayer
