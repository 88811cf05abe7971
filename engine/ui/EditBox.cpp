/*
 * Shows a one-line text that can be edited, with a caret and a placeholder, and leads what the
 * keyboard sends to the box being edited. At most one box is edited at a time, recorded in
 * editedBox; input without such a box has no effect on any text. Editing starts in openKeyboard()
 * and ends in finish(), whatever the cause. Typed and erased text goes through change(), which
 * stores it, renews the label and reports it, while setText() stores without reporting.
 */
#include "engine/ui/EditBox.h"

#include "engine/data/Utf.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/text/FontFace.h"
#include "engine/text/Lines.h"
#include "engine/ui/ScrollView.h"

#include <cmath>

namespace {

// Weak, so being edited does not keep a box alive.
WeakPtr<EditBox> editedBox;
std::function<void(bool, Rect)> keyboardHandler;

void tellKeyboard(bool open, Rect screen) {
    if (keyboardHandler) keyboardHandler(open, screen);
}

// Counts characters and not bytes, so a character of several bytes goes as a whole.
std::string_view withoutLast(std::string_view text, int count) {
    return Utf::firstCharacters(text, Utf::length(text) - count);
}

/// Keyboards add a space behind a word that they have suggested, and in a name nobody would see it.
std::string_view withoutSpacesAtTheEnd(std::string_view text) {
    constexpr std::string_view wideSpace = "\u3000";
    for (;;) {
        if (text.ends_with(' '))
            text.remove_suffix(1);
        else if (text.ends_with(wideSpace))
            text.remove_suffix(wideSpace.size());
        else
            return text;
    }
}

}  // namespace

void Keyboard::setHandler(std::function<void(bool open, Rect screen)> handler) { keyboardHandler = std::move(handler); }

void Keyboard::pressBack() {
    if (EditBox* box = EditBox::edited())
        box->closeKeyboard();
    else
        Input::keyReleased(Key::Back);
}

RefPtr<EditBox> EditBox::create(Size size, NineSlice* background) {
    return makeWith<EditBox>(&EditBox::initWithSize, size, background);
}

EditBox::EditBox()
    : label_(Label::create("", "", 20)),
      placeholder_(Label::create("", "", 20)),
      caret_(ColorLayer::create({255, 255, 255}, {2, 20})) {
    setAnchor({0.5f, 0.5f});
    setPassesOpacity(true);
    addChild(placeholder_);
    addChild(label_);
    addChild(caret_);
    caret_->setVisible(false);

    TouchListener* touches = addOwnTouchListener();
    touches->swallows = true;
    touches->began = {this, [this](Touch& touch) {
                          Vec2 place = touch.position();
                          return enabled_ && containsWorld(place) && ScrollView::isInSight(this, place);
                      }};
    touches->ended = {this, [this](Touch& touch) {
                          if (containsWorld(touch.position())) openKeyboard();
                      }};
}

EditBox::~EditBox() = default;

bool EditBox::initWithSize(Size size, NineSlice* background) {
    background_ = background;
    if (background) {
        background->setAnchor({});
        background->setPosition(0, 0);
        addChild(background, -1);
    }
    // Needs background_ to be set already: the background gets its size here, and refresh()
    // chooses the margin by it.
    setContentSize(size);
    return true;
}

void EditBox::setContentSize(Size size) {
    Node::setContentSize(size);
    if (background_) background_->setContentSize(size);
    refresh();
}

// ---- Look

void EditBox::setText(std::string_view text) {
    text_ = text;
    refresh();
}

void EditBox::setFont(std::string_view font, float fontSize) {
    label_->setFont(font, fontSize);
    caret_->setContentSize({2, fontSize});
    refresh();
}

void EditBox::setTextColor(Color4 color) {
    label_->setTextColor(color);
    caret_->setColor(color.rgb());
    caret_->setOpacity(color.a);
}

void EditBox::setAlign(Align align) {
    align_ = align;
    refresh();
}

void EditBox::setPlaceholder(std::string_view text, std::string_view font, float fontSize, Color4 color) {
    placeholder_->setText(text);
    placeholder_->setFont(font, fontSize);
    placeholder_->setTextColor(color);
    refresh();
}

void EditBox::refresh() {
    const float margin = background_ ? 16 : 6;  // a background has a rim
    // Of a text too long for the box, the end shows while it is typed, and the beginning afterwards.
    auto fitsWithout = [&](int count) {
        // Each try also leaves its text in the label, so the last call decides what is shown.
        std::string_view text = text_;
        label_->setText(isEditing() ? text.substr(Utf::firstCharacters(text, count).size()) : withoutLast(text, count));
        return label_->width() <= width() - 2 * margin;
    };
    if (!fitsWithout(0)) {
        int tooFew = 0;
        int enough = Utf::length(text_);
        // Halves the range between a count known to leave the text too wide and one that is
        // enough. If 7 of 10 characters fit, it tries 5, 2 and 3 and stops with enough = 3. The
        // last try may have been one too few, hence the call after the loop.
        while (enough - tooFew > 1) {
            int count = (tooFew + enough) / 2;
            (fitsWithout(count) ? enough : tooFew) = count;
        }
        fitsWithout(enough);
    }

    float side = spaceBefore(align_);
    Vec2 place{margin + (width() - 2 * margin) * side, std::floor(height() / 2)};
    for (Label* label : {label_.get(), placeholder_.get()}) {
        label->setAnchor({side, 0.5f});
        label->setPosition(place);
    }
    placeholder_->setVisible(text_.empty());
    // The label is anchored at side, so a share of 1 - side of its width lies right of place:
    // centred and 80 wide, it ends 40 further, and the caret stands at 41.
    caret_->setPosition(place.x + label_->width() * (1 - side) + 1, place.y - std::floor(caret_->height() / 2));
}

// ---- Editing

EditBox* EditBox::edited() { return editedBox; }

void EditBox::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (!enabled) closeKeyboard();
}

void EditBox::openKeyboard() {
    // A phone's player may have put it away.
    if (isEditing()) return tellKeyboard(true, worldBox());
    // Must come before editedBox is set, since finish() empties it. The other box thus reports its
    // end before this one reports its beginning.
    if (EditBox* other = edited()) other->finish(End::TouchElsewhere);

    editedBox = this;
    lengthsBefore_.clear();
    caret_->setVisible(true);
    caret_->run(act::forever(act::sequence({act::show(), act::wait(0.5f), act::hide(), act::wait(0.5f)})));
    // Only now does isEditing() hold, so a long text changes from showing its beginning to showing
    // its end.
    refresh();
    // The scene listens, since a hidden box hears nothing.
    scene_ = Director::runningScene();
    if (scene_) {
        touchesElsewhere_ = scene_->addTouchListener();
        touchesElsewhere_->kind = TouchListener::Kind::First;
        touchesElsewhere_->began = {this, [this](Touch& touch) {
                                        // A hidden box ends its editing at any touch, even one at
                                        // its own place. The listener answers false in both cases,
                                        // as it only watches and does not claim the touch.
                                        if (!isVisibleWithParents() || !containsWorld(touch.position()))
                                            finish(End::TouchElsewhere);
                                        return false;
                                    }};
    }
    tellKeyboard(true, worldBox());
    began(this);
}

void EditBox::closeKeyboard() {
    if (isEditing()) finish(End::ByCode);
}

void EditBox::finish(End how) {
    // Emptied first, so that refresh() shows the beginning again and the functions called below
    // find the editing over. They may then open this or another box.
    editedBox = nullptr;
    if (scene_) scene_->removeTouchListener(touchesElsewhere_);
    caret_->stopAllActions();
    caret_->setVisible(false);
    // Needed besides change(), which does nothing when there are no spaces to remove and would
    // leave the end of a long text showing.
    refresh();
    tellKeyboard(false, {});
    // Comes before ended and returned, so both see the text without the spaces.
    change(std::string(withoutSpacesAtTheEnd(text_)));
    ended(this);
    returned(this, how);
}

void EditBox::onExit() {
    closeKeyboard();
    Node::onExit();
}

void EditBox::cleanup() {
    // If onExit() has already ended the editing, this does nothing, and the end is reported once.
    closeKeyboard();
    Node::cleanup();
}

void EditBox::change(std::string text) {
    // Text that stays the same is not reported, for instance when all typed characters were
    // refused.
    if (text == text_) return;
    setText(text);
    changed(this, text);
}

void EditBox::type(std::string_view text) {
    EditBox* box = edited();
    if (!box) return;
    FontFace& face = FontFace::named(box->label_->font());
    std::string typed = box->text_;
    int length = Utf::length(typed);
    while (!text.empty()) {
        // An emoji is taken back in two steps. Some phones also hand it over in halves, which are no characters.
        auto firstByte = static_cast<uint8_t>(text.front());
        // The first byte tells the kind: from 0xF0 a character of four bytes, which takes two
        // backspaces; below 0x80 or from 0xC0 one; a byte from the middle of a character none.
        int backspaces = firstByte >= 0xF0 ? 2 : firstByte >= 0xC0 || firstByte < 0x80 ? 1 : 0;
        // Notes the length before the character once for each backspace it will take, even if it
        // is refused below, so that takeBack() can tell the two apart.
        box->lengthsBefore_.insert(box->lengthsBefore_.end(), backspaces, length);

        char32_t character = Utf::next(text);
        if (character == '\n') character = ' ';  // or the words of two lines would become one
        // Goes on instead of stopping, so that the characters beyond the limit are noted as well.
        // A limit of 0 means none.
        if (box->maxLength_ != 0 && length >= box->maxLength_) continue;
        bool fits = box->digitsOnly_ ? character >= '0' && character <= '9' : Lines::canShow(character, face);
        if (!fits) continue;
        Utf::append(typed, character);
        ++length;
    }
    // All of the input is reported as one change.
    box->change(std::move(typed));
}

void EditBox::eraseBackwards() {
    EditBox* box = edited();
    if (box && !box->text_.empty()) box->change(std::string(withoutLast(box->text_, 1)));
}

void EditBox::takeBack() {
    EditBox* box = edited();
    if (!box) return;
    std::vector<int>& lengths = box->lengthsBefore_;
    // The text is longer than before that character only if it was accepted. With a limit of 3,
    // "abcd" notes 0, 1, 2, 3 and leaves "abc": the first backspace finds 3 > 3 false and erases
    // nothing, the second finds 3 > 2 and erases "c". An empty list means text from before the
    // editing, which is simply erased.
    bool wasTaken = lengths.empty() || Utf::length(box->text_) > lengths.back();
    if (!lengths.empty()) lengths.pop_back();
    if (wasTaken) eraseBackwards();
}

void EditBox::pressReturn() {
    if (EditBox* box = edited()) box->finish(End::ReturnKey);
}
