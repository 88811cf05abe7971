/*
 * Turns the place of a finger into a value within a range and shows it by up to three nodes. A
 * touch runs from onTouchBegan or onTouchMoved through follow to setValue, which clamps and calls
 * refresh; then the handler is called. The look is derived from value_ and the range, so a change
 * of either has to end in refresh.
 */
#include "engine/ui/Slider.h"

#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

RefPtr<Slider> Slider::create(Node* track, Node* progress, Node* thumb) {
    return makeWith<Slider>(&Slider::initWithFaces, track, progress, thumb);
}

Slider::Slider() {
    Node::setAnchor({0.5f, 0.5f});
    touches_ = addOwnTouchListener();
    touches_->swallows = true;
    touches_->began = {this, &Slider::onTouchBegan};
    touches_->moved = {this, &Slider::onTouchMoved};
    touches_->ended = {this, &Slider::letGo};
    touches_->cancelled = {this, &Slider::letGo};
}

Slider::~Slider() = default;

bool Slider::initWithFaces(Node* track, Node* progress, Node* thumb) {
    track_ = track;
    progress_ = progress;
    thumb_ = thumb;
    if (track_) setContentSize(track_->contentSize());
    for (Node* face : {track, progress, thumb}) {
        if (!face) continue;
        face->setAnchor({face == thumb ? 0.5f : 0, 0.5f});
        face->setPosition({0, height() / 2});
        addChild(face);
    }
    // Kept whole before the first refresh, which cuts the sprite's rectangle: cutting the already
    // cut one would shrink it further each time.
    if (auto* picture = dynamic_cast<Sprite*>(progress)) progressPicture_ = picture->textureRect();
    refresh();
    return true;
}

void Slider::setValue(float value) {
    value_ = std::clamp(value, smallest_, largest_);
    refresh();
}

void Slider::setRange(float smallest, float largest) {
    smallest_ = smallest;
    largest_ = std::max(smallest, largest);
    setValue(value_);
}

void Slider::refresh() {
    // In a range of 10 to 30, the value 15 gives 0.25, so the thumb stands at 50 on a track 200
    // wide. An empty range gives 0 instead of a division by zero.
    float part = largest_ > smallest_ ? (value_ - smallest_) / (largest_ - smallest_) : 0;
    if (thumb_) thumb_->setPosition({width() * part, height() / 2});
    if (auto* picture = dynamic_cast<Sprite*>(progress_.get())) {
        Rect shown = progressPicture_;
        shown.width *= part;
        picture->setTextureRect(shown);
    } else if (progress_) {
        progress_->setScale(part, 1);
    }
}

bool Slider::onTouchBegan(Touch& touch) {
    if (held_ || !enabled_ || !ScrollView::isInSight(this, touch.position())) return false;
    Rect area({}, contentSize());
    if (thumb_) area = area.united(thumb_->boundingBox());
    if (!containsWorld(touch.position(), area)) return false;
    held_ = true;
    follow(touch);
    return true;
}

void Slider::onTouchMoved(Touch& touch) {
    // A list around it doesn't scroll away under the finger.
    touches_->takeOver(touch);
    follow(touch);
}

void Slider::letGo() {
    // Cleared first, so that the handler finds isHeld() false on this last call.
    held_ = false;
    changed_(this);
}

void Slider::follow(const Touch& touch) {
    // A finger beyond the ends gives a part below 0 or above 1; setValue clamps the result.
    float part = width() > 0 ? fromWorld(touch.position()).x / width() : 0;
    setValue(smallest_ + part * (largest_ - smallest_));
    changed_(this);
}
