/*
 * Follows one finger and decides whether it taps the view or drags its list. A touch is bound to
 * its target at the beginning; later moves count only while that target is still in the scene and
 * the office is open. A drag shifts the list layer and records its steps, from which the end works
 * out a glide to a resting place.
 */
#include "Classes/office/OfficeTouches.h"

#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

using namespace Office;

namespace {

bool isHorizontal(const ListSliding& sliding) { return sliding.axis == ListSliding::Axis::Horizontal; }
float& along(const ListSliding& sliding, Vec2& point) { return isHorizontal(sliding) ? point.x : point.y; }

}  // namespace

void OfficeTouches::begin(const Touch& touch, OfficeScreen* view) {
    // The attack manager lies over the view, so it takes the touch first.
    target_ = view && attackManager() ? attackManager() : view;
    if (!target_) return;
    finger_ = touch.id();
    sliding_ = target_->listSliding();
    touchStart_ = touch.position();
    moveDeltas_.clear();
    dragging_ = false;
    // A glide still running would pull the list away from the finger.
    if (sliding_.cell > 0) office().getListLayer()->stopAllActions();
}

bool OfficeTouches::follows(const Touch& touch) const {
    return target_ && target_->parent() && touch.id() == finger_ && office().isOpen();
}

void OfficeTouches::move(const Touch& touch) {
    if (!follows(touch)) return;
    Vec2 way = touchStart_ - touch.position();
    float delta = along(sliding_, way);
    // Until this is passed the start stays put, so slow steps add up: 5 and then 4 make 9, and the
    // drag begins with all 9. After that each step counts, however small.
    if (std::abs(delta) > OfficeScreen::tapReach) dragging_ = true;
    if (!dragging_) return;
    touchStart_ = touch.position();
    if (sliding_.cell == 0) return;

    Node* list = office().getListLayer();
    Vec2 place = list->position();
    // The delta is start minus finger, so it is subtracted: a finger going from y = 300 to 320
    // gives -20, and the list rises by 20.
    along(sliding_, place) -= delta;
    list->setPosition(place);
    moveDeltas_.push_back(whole(delta));
}

void OfficeTouches::end(const Touch& touch) {
    if (!follows(touch)) return;
    if (!dragging_) return target_->didTap(touch.position());
    if (sliding_.cell == 0) return;

    Node* list = office().getListLayer();
    Vec2 place = list->position();
    Glide glide = RevisionViewLayer(sliding_, whole(along(sliding_, place)), moveDeltas_);
    along(sliding_, place) = static_cast<float>(glide.target);
    list->run(act::ease(Ease::ExponentialOut, act::moveTo(glide.seconds, place)));
}

Glide OfficeTouches::RevisionViewLayer(const ListSliding& sliding, int position, const std::vector<int>& moveDeltas) {
    int length = sliding.count * sliding.cell;
    // Horizontal lists move towards negative x, vertical ones towards positive y. Ten rows of 100
    // may rise to 900, which keeps the last one in reach. An empty vertical list stays at 0.
    int end = isHorizontal(sliding) ? std::min(MidX - length, 0) : std::max(length - sliding.cell, 0);
    return glideAfter(moveDeltas, position, sliding.cell, end);
}
