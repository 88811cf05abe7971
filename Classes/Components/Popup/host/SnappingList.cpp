/*
 * Scrolls a column of rows by moving the whole layer: at y = index * span, that row stands where
 * the first one began. Drags on the parent move it, and letting go starts a glide to the target
 * that glideAfter works out from the recorded moves. setPosition is the place where rows get
 * drawn, so moving the list is what fills it.
 */
#include "Classes/Components/Popup/host/SnappingList.h"

#include "Classes/common/drawing/Place.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <cmath>

SnappingList* SnappingList::addTo(Node* parent, Rect window) {
    auto list = make<SnappingList>();
    list->window_ = window;
    list->setClip(whole(window.x), whole(window.y), whole(window.width), whole(window.height));
    parent->addChild(list, frontZ);

    TouchListener* drags = parent->addTouchListener();
    drags->swallows = true;
    drags->began = {list, &SnappingList::grab};
    drags->moved = {list, &SnappingList::MoveViewLayer};
    drags->ended = {list, &SnappingList::letGo};
    return list;
}

void SnappingList::setRows(int count, int span, float firstY, DrawRow drawRow) {
    removeAllChildren();
    rows_.assign(count, nullptr);
    span_ = span;
    firstY_ = firstY;
    drawRow_ = std::move(drawRow);
    // The last row may have gone.
    setPosition(0, std::min(position().y, static_cast<float>(std::max(count - 1, 0) * span)));
}

void SnappingList::jumpToTop() {
    stopAllActions();
    setPosition(0, 0);
}

void SnappingList::setPosition(Vec2 position) {
    ClippingLayer::setPosition(position);
    showRowsInSight();
}

void SnappingList::showRowsInSight() {
    // The distance between middles at which a row still counts: for a window 400 high and rows of
    // 100 it is 200 + 55 = 255, just past the 250 where the row has left the window.
    float middle = window_.y + window_.height / 2, reach = window_.height / 2 + static_cast<float>(span_) * 0.55f;
    for (int index = 0; index < std::ssize(rows_); ++index) {
        float y = firstY_ - static_cast<float>(index * span_);
        bool isInSight = std::abs(y + position().y - middle) < reach;
        RefPtr<Node>& row = rows_[index];
        if (row) row->setVisible(isInSight);
        if (row || !isInSight) continue;

        row = Node::create();
        row->setPosition(MidX, y);
        addChild(row, 0, index);
        drawRow_(row, index);
        // Keeps buttons on the clipped part of a row from being pressed outside the window. The
        // menus exist only after drawRow_ has run.
        row->forEach([&](Node& node) {
            if (auto* menu = dynamic_cast<Menu*>(&node)) menu->setTouchArea(window_);
        });
    }
}

// ---- Dragging

bool SnappingList::grab(Touch& touch) {
    finger_ = touch.id();
    moves_.clear();
    stopAllActions();
    return true;
}

void SnappingList::MoveViewLayer(Touch& touch) {
    if (touch.id() != finger_) return;
    setPosition(position() + Vec2{0, touch.moved().y});
    // Kept with the sign turned round: a move of 12 shifts the list by 12 but is recorded as -12.
    moves_.push_back(whole(-touch.moved().y));
}

void SnappingList::letGo(Touch& touch) {
    if (touch.id() != finger_) return;
    Glide glide = RevisionViewLayer(whole(position().y), moves_, static_cast<int>(rows_.size()), span_);
    run(act::ease(Ease::ExponentialOut, act::moveTo(glide.seconds, {0, static_cast<float>(glide.target)})));
}

Glide SnappingList::RevisionViewLayer(int y, const std::vector<int>& moves, int rowCount, int rowSpan) {
    int extent = rowCount * rowSpan;
    return glideAfter(moves, y, rowSpan, extent > MidY ? extent - rowSpan : extent);
}
