/*
 * Builds the ready-made controls on a common base that turns touches into presses and clicks.
 * Widget's touch methods call the virtual pressed and, on a release inside, click, which runs the
 * virtual clicked before the handler, so that a subclass has changed its state by then. ImageView,
 * Button and LoadingBar draw pictures that aren't their children through drawPart, while
 * TextWidget, CheckBox and TextField add their parts as children.
 */
#include "engine/ui/Widgets.h"

#include "engine/data/Utf.h"
#include "engine/draw/Shapes.h"
#include "engine/ui/EditBox.h"

#include <algorithm>

// ---- Widget

Widget::Widget() { Node::setAnchor({0.5f, 0.5f}); }

void Widget::setTouchable(bool touchable) {
    if (!touches_) {
        touches_ = addOwnTouchListener();
        touches_->swallows = true;
        touches_->began = {this, &Widget::onTouchBegan};
        touches_->moved = {this, &Widget::onTouchMoved};
        touches_->ended = {this, &Widget::onTouchEnded};
        touches_->cancelled = {this, &Widget::onTouchCancelled};
    }
    touches_->enabled = touchable;
}

bool Widget::isTouchable() const { return touches_ && touches_->enabled; }

void Widget::setClickHandler(Callback<void(Widget*)> clicked) {
    clicked_ = std::move(clicked);
    // A listener that exists, even switched off, means that setTouchable has been called, and its
    // choice stands.
    if (clicked_ && !touches_) setTouchable(true);
}

void Widget::setTouchHandler(Callback<void(Widget*, Phase)> handler) {
    touched_ = std::move(handler);
    if (touched_ && !touches_) setTouchable(true);
}

void Widget::click() {
    if (!enabled_) return;
    clicked();
    clicked_(this);
}

bool Widget::onTouchBegan(Touch& touch) {
    Vec2 place = touch.position();
    // held_ keeps a second finger from starting another press.
    if (held_ || !enabled_ || !containsWorld(place) || !ScrollView::isInSight(this, place)) return false;
    held_ = true;
    pressed(true);
    touched_(this, Phase::Began);
    return true;
}

void Widget::onTouchMoved(Touch& touch) {
    // Leaving the rectangle only ends the pressed look; a finger that comes back before it is
    // lifted still clicks.
    pressed(containsWorld(touch.position()));
    touched_(this, Phase::Moved);
}

void Widget::onTouchEnded(Touch& touch) {
    // A screen that has disabled or hidden its buttons meanwhile doesn't expect a press any more.
    if (!enabled_ || !isVisibleWithParents() || !containsWorld(touch.position())) return onTouchCancelled();
    // Cleared before the handlers run, so that they find the widget released.
    held_ = false;
    pressed(false);
    touched_(this, Phase::Ended);
    // click asks enabled_ again, so a touch handler that disables the widget at Ended prevents the
    // click.
    click();
}

void Widget::onTouchCancelled() {
    held_ = false;
    pressed(false);
    touched_(this, Phase::Cancelled);
}

void Widget::drawPart(Node* part, Renderer& renderer, const Transform& world) const {
    part->setColor(displayedColor());
    part->setOpacity(displayedOpacity());
    // Passed as moved, since the part isn't in the tree and nothing here tells whether world has
    // changed since the last draw.
    part->visit(renderer, world, true);
}

// ---- ImageView

RefPtr<ImageView> ImageView::create(std::string_view picture) {
    auto image = make<ImageView>();
    image->setPicture(picture);
    return image;
}

ImageView::ImageView() = default;
ImageView::~ImageView() = default;

bool ImageView::setPicture(std::string_view picture) {
    RefPtr<SpriteFrame> frame = picture.empty() ? nullptr : Pictures::picture(picture);
    if (!frame && !picture.empty()) return false;
    setFrame(frame);
    return true;
}

void ImageView::setFrame(SpriteFrame* frame) {
    frame_ = frame;
    // setOwnSize takes the new frame's size and lays out itself; with a given size, only the
    // picture is fitted anew.
    ownSize_ ? setOwnSize(true) : layOut();
}

void ImageView::setMiddle(Rect middle) {
    middle_ = middle;
    layOut();
}

void ImageView::setOwnSize(bool own) {
    ownSize_ = own;
    if (!own) return;
    // Node's version, because ImageView's own would clear ownSize_.
    Node::setContentSize(frame_ ? frame_->fullSize() : Size());
    layOut();
}

void ImageView::setContentSize(Size size) {
    ownSize_ = false;
    Node::setContentSize(size);
    layOut();
}

void ImageView::setFlipX(bool flipped) {
    flipX_ = flipped;
    layOut();
}

void ImageView::setFlipY(bool flipped) {
    flipY_ = flipped;
    layOut();
}

// Builds picture_ anew from frame, middle, size and flips, so a change of any of these has to end
// here. A nine-slice takes the size itself and keeps a scale of 1; a sprite is scaled: a frame of
// 50 x 20 in a view of 100 x 10 gets 2 and 0.5. A flip turns the sign of the scale.
void ImageView::layOut() {
    picture_ = nullptr;
    if (!frame_) return;
    Size natural = frame_->fullSize();
    Vec2 stretch{1, 1};
    if (middle_ != Rect()) {
        picture_ = NineSlice::withFrame(frame_, middle_);
        picture_->setContentSize(contentSize());
    } else {
        picture_ = Sprite::withFrame(frame_);
        if (natural.width > 0 && natural.height > 0) stretch = {width() / natural.width, height() / natural.height};
    }
    picture_->setPosition(contentSize().middle());
    picture_->setScale(flipX_ ? -stretch.x : stretch.x, flipY_ ? -stretch.y : stretch.y);
}

void ImageView::draw(Renderer& renderer, const Transform& world) {
    if (picture_) drawPart(picture_, renderer, world);
}

// ---- TextWidget

RefPtr<TextWidget> TextWidget::create(std::string_view text, std::string_view font, float fontSize) {
    auto widget = make<TextWidget>();
    widget->label()->setFont(font, fontSize);
    widget->label()->setText(text);
    return widget;
}

TextWidget::TextWidget() : label_(Label::create("", "", 20)) {
    // The label is a child and doesn't go through drawPart, so colour and opacity have to be
    // passed down.
    setPassesColor(true);
    setPassesOpacity(true);
    label_->setAnchor({});
    addChild(label_);
}

TextWidget::~TextWidget() = default;

void TextWidget::setText(std::string_view text) { label()->setText(text); }
void TextWidget::setFont(std::string_view font) { label()->setFont(font, label_->fontSize()); }
void TextWidget::setArea(Size area) { label()->setBox(area); }

Label* TextWidget::label() {
    // The widget stands around its anchor, so it has to look at its size again.
    Node::setContentSize({});
    return label_;
}

Size TextWidget::contentSize() const {
    // A label of 100 x 20 at a scale of 0.5 gives 50 x 10.
    Size size = label_->contentSize();
    return {size.width * label_->scale().x, size.height * label_->scale().y};
}

void TextWidget::visit(Renderer& renderer, const Transform& parent, bool moved) {
    // label() hands the label out before the caller changes it, so the new size is noticed here.
    // The empty size doesn't matter, since contentSize is overridden: the call has Node work out
    // its place again.
    if (contentSize() != drawnSize_) Node::setContentSize({});
    drawnSize_ = contentSize();
    Widget::visit(renderer, parent, moved);
}

// ---- Button

RefPtr<Button> Button::create(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    auto button = make<Button>();
    button->setPictures(normal, pressed, disabled);
    return button;
}

Button::Button() {
    for (auto& face : faces_) {
        // The faces aren't added as children: draw picks one of them, and the corner anchor lays
        // it on the button's own rectangle.
        face = ImageView::create();
        face->setAnchor({});
    }
    setTouchable(true);
}

Button::~Button() = default;

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    setNormalPicture(normal);
    setPressedPicture(pressed);
    setDisabledPicture(disabled);
}

void Button::setNormalPicture(std::string_view picture) {
    faces_[Normal]->setPicture(picture);
    if (ownSize_) setOwnSize(true);
}

void Button::setPressedPicture(std::string_view picture) { faces_[Pressed]->setPicture(picture); }
void Button::setDisabledPicture(std::string_view picture) { faces_[Disabled]->setPicture(picture); }

void Button::setMiddle(Rect middle) {
    for (ImageView* face : faces_) face->setMiddle(middle);
}

void Button::setOwnSize(bool own) {
    ownSize_ = own;
    SpriteFrame* frame = faces_[Normal]->frame();
    if (own) resize(frame ? frame->fullSize() : Size());
}

void Button::setContentSize(Size size) {
    ownSize_ = false;
    resize(size);
}

void Button::resize(Size size) {
    // Goes past Button::setContentSize, which would clear ownSize_. The faces do get a given size,
    // so a pressed picture of another size is stretched to the button's.
    Widget::setContentSize(size);
    for (ImageView* face : faces_) face->setContentSize(size);
    if (title_) title_->setPosition(size.middle());
}

void Button::setTitle(std::string_view text, std::string_view font, float fontSize) {
    if (!title_) title_ = Label::create("", font, fontSize);
    // A title that was removed from the button comes back here.
    if (!title_->parent()) addChild(title_);
    title_->setFont(font, fontSize);
    title_->setText(text);
    title_->setPosition(contentSize().middle());
}

void Button::visit(Renderer& renderer, const Transform& parent, bool moved) {
    bool grows = down_ && pressEffect_ && !faces_[Pressed]->frame();
    // The first draw after growing counts as moved too, or what is on the button could keep its
    // enlarged place.
    moved |= grown_ || grows;
    grown_ = grows;
    if (!grows) return Widget::visit(renderer, parent, moved);

    // Around its middle, with all that is on it.
    constexpr float factor = 1.1f;
    // Scaling takes a middle at 200 to 220, and the shift of -20 brings it back, so the button
    // grows evenly to all sides.
    Vec2 shift = boundingBox().middle() * (1 - factor);
    Widget::visit(renderer, parent * Transform{factor, 0, 0, factor, shift.x, shift.y}, moved);
}

void Button::draw(Renderer& renderer, const Transform& world) {
    // Disabled goes before pressed, and a state without a picture falls back to the normal one.
    ImageView* face = faces_[!isEnabled() ? Disabled : down_ ? Pressed : Normal];
    drawPart(face->frame() ? face : faces_[Normal].get(), renderer, world);
}

// ---- CheckBox

RefPtr<CheckBox> CheckBox::create(std::string_view box, std::string_view mark) {
    auto widget = make<CheckBox>();
    widget->setPictures(box, mark);
    return widget;
}

CheckBox::CheckBox() : box_(ImageView::create()), mark_(ImageView::create()) {
    setPassesColor(true);
    setPassesOpacity(true);
    addChild(box_);
    addChild(mark_);
    mark_->setVisible(false);
    setTouchable(true);
}

CheckBox::~CheckBox() = default;

void CheckBox::setPictures(std::string_view box, std::string_view mark) {
    box_->setPicture(box);
    mark_->setPicture(mark);
    // The box alone gives the size; a larger mark sticks out around the middle.
    setContentSize(box_->contentSize());
    box_->setPosition(contentSize().middle());
    mark_->setPosition(contentSize().middle());
}

void CheckBox::setChecked(bool checked) {
    checked_ = checked;
    mark_->setVisible(checked);
}

// ---- LoadingBar

RefPtr<LoadingBar> LoadingBar::create(std::string_view picture, float percent) {
    auto bar = make<LoadingBar>();
    bar->setPicture(picture);
    bar->setPercent(percent);
    return bar;
}

LoadingBar::LoadingBar() = default;
LoadingBar::~LoadingBar() = default;

void LoadingBar::setPicture(std::string_view picture) {
    RefPtr<SpriteFrame> frame = picture.empty() ? nullptr : Pictures::picture(picture);
    if (!frame) return;
    picture_ = ProgressPicture::create(Sprite::withFrame(frame), ProgressPicture::Kind::Bar);
    picture_->setAnchor({});
    picture_->setChangeRate({1, 0});
    // The new ProgressPicture knows nothing of earlier settings, so percent and side are given to
    // it again.
    picture_->setPercent(percent_);
    setFromRight(fromRight_);
    // Taken only while the size is zero, so that a given one outlasts a change of picture.
    if (contentSize() == Size()) setContentSize(frame->fullSize());
}

void LoadingBar::setPercent(float percent) {
    percent_ = std::clamp(percent, 0.0f, 100.0f);
    if (picture_) picture_->setPercent(percent_);
}

void LoadingBar::setFromRight(bool fromRight) {
    fromRight_ = fromRight;
    if (picture_) picture_->setMidpoint({fromRight ? 1.0f : 0.0f, 0.5f});
}

void LoadingBar::draw(Renderer& renderer, const Transform& world) {
    if (!picture_ || picture_->width() <= 0 || picture_->height() <= 0) return;
    // Worked out at each draw, so a change of size needs nothing else: a picture 200 wide in a bar
    // of 100 gets 0.5. The check above keeps the divisors from being 0.
    picture_->setScale(width() / picture_->width(), height() / picture_->height());
    drawPart(picture_, renderer, world);
}

// ---- TextField

TextField::TextField() : box_(EditBox::create({})) {
    box_->setAnchor({});
    addChild(box_);
    setPlaceholder("", "", 20);
}

TextField::~TextField() = default;

const std::string& TextField::text() const { return box_->text(); }
void TextField::setText(std::string_view text) { box_->setText(text); }
int TextField::length() const { return Utf::length(text()); }

void TextField::setPlaceholder(std::string_view placeholder, std::string_view font, float fontSize) {
    // What is typed gets the placeholder's font and size as well.
    box_->setFont(font, fontSize);
    box_->setPlaceholder(placeholder, font, fontSize, {160, 160, 160});
}

void TextField::setEnabled(bool enabled) {
    Widget::setEnabled(enabled);
    // The box has a switch of its own, which Widget's flag doesn't reach.
    box_->setEnabled(enabled);
}

void TextField::setContentSize(Size size) {
    Widget::setContentSize(size);
    box_->setContentSize(size);
}
