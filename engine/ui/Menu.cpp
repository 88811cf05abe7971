/*
 * Turns touches into presses of menu items and shows the state of each press. A menu looks up the
 * item under the finger, marks it selected while the finger is there, and on release unselects it
 * before activating it. Sprite items answer each change of state by choosing a face, while toggles
 * pass it on to the one item they show. The weakly held selected item carries the press from one
 * touch event to the next.
 */
#include "engine/ui/Menu.h"

#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"

#include <ranges>

// ---- MenuItem

RefPtr<MenuItem> MenuItem::create(Size size, Function function) {
    auto item = make<MenuItem>();
    item->setContentSize(size);
    item->setCallback(std::move(function));
    return item;
}

MenuItem::MenuItem() {
    Node::setAnchor({0.5f, 0.5f});
    setPassesOpacity(true);
    setPassesColor(true);
}

void MenuItem::activate() {
    if (enabled_) function_(this);
}

// ---- MenuItemSprite

RefPtr<MenuItemSprite> MenuItemSprite::create(Node* normal, Node* selected, Node* disabled, Function function) {
    return makeWith<MenuItemSprite>(&MenuItemSprite::initWithFaces, normal, selected, disabled, std::move(function));
}

RefPtr<MenuItemSprite> MenuItemSprite::fromPicture(std::string_view picture, Function function) {
    auto face = Sprite::withFrame(Pictures::picture(picture));
    return face ? create(face, nullptr, nullptr, std::move(function)) : nullptr;
}

MenuItemSprite::MenuItemSprite() = default;
MenuItemSprite::~MenuItemSprite() = default;

bool MenuItemSprite::initWithFaces(Node* normal, Node* selected, Node* disabled, Function function) {
    setNormalImage(normal);
    setSelectedImage(selected);
    setDisabledImage(disabled);
    setCallback(std::move(function));
    return true;
}

void MenuItemSprite::setNormalImage(Node* face) {
    exchange(normal_, face);
    // Without a face the former size stays.
    if (face) setContentSize(face->contentSize());
}
void MenuItemSprite::setSelectedImage(Node* face) { exchange(selectedFace_, face); }
void MenuItemSprite::setDisabledImage(Node* face) { exchange(disabled_, face); }

void MenuItemSprite::exchange(RefPtr<Node>& face, Node* with) {
    if (face == with) return;
    // `face` is one of the three members and already holds the new node here, so the test below
    // asks whether another state still needs the old one. `old` also keeps that node alive until
    // it is removed.
    RefPtr<Node> old = std::exchange(face, with);
    // One node may be the face of several states.
    if (old && old != normal_ && old != selectedFace_ && old != disabled_) removeChild(old);
    // A node that already serves another state is a child by now and must not be added twice.
    if (with && with->parent() != this) {
        with->setAnchor({});
        addChild(with);
    }
    showFace();
}

// The disabled face comes before the selected one, and a state without a face of its own falls
// back. A disabled item without a disabled face can thus still show its selected face.
void MenuItemSprite::showFace() {
    Node* shown = normal_;
    if (!isEnabled() && disabled_)
        shown = disabled_;
    else if (isSelected() && selectedFace_)
        shown = selectedFace_;
    // Compares nodes, not states, so a node shared by two states gets the same answer both times.
    for (Node* face : {normal_.get(), selectedFace_.get(), disabled_.get()})
        if (face) face->setVisible(face == shown);
}

void MenuItemSprite::setEnabled(bool enabled) {
    // The base goes first, because `showFace` reads the state that it sets.
    MenuItem::setEnabled(enabled);
    showFace();
}

void MenuItemSprite::selected() {
    MenuItem::selected();
    showFace();
}

void MenuItemSprite::unselected() {
    MenuItem::unselected();
    showFace();
}

// ---- MenuItemToggle

RefPtr<MenuItemToggle> MenuItemToggle::create(std::vector<RefPtr<MenuItem>> items, Function function) {
    return makeWith<MenuItemToggle>(&MenuItemToggle::initWithItems, std::move(items), std::move(function));
}

MenuItemToggle::MenuItemToggle() = default;
MenuItemToggle::~MenuItemToggle() = default;

bool MenuItemToggle::initWithItems(std::vector<RefPtr<MenuItem>> items, Function function) {
    std::erase(items, nullptr);
    items_ = std::move(items);
    for (MenuItem* item : items_) addChild(item);
    setIndex(0);
    setCallback(std::move(function));
    return true;
}

MenuItem* MenuItemToggle::shownItem() const { return items_.empty() ? nullptr : items_[index_].get(); }

void MenuItemToggle::setIndex(int index) {
    // Keeps `index_` valid whenever there are items. With an empty list even 0 is refused, so
    // `shownItem` is not null below.
    if (index < 0 || index >= static_cast<int>(items_.size())) return;
    index_ = index;
    for (MenuItem* item : items_) item->setVisible(item == shownItem());
    setContentSize(shownItem()->contentSize());
    shownItem()->setPosition(contentSize().middle());
}

void MenuItemToggle::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    for (MenuItem* item : items_) item->setEnabled(enabled);
}

void MenuItemToggle::selected() {
    MenuItem::selected();
    if (shownItem()) shownItem()->selected();
}

void MenuItemToggle::unselected() {
    MenuItem::unselected();
    if (shownItem()) shownItem()->unselected();
}

void MenuItemToggle::activate() {
    // Moves on before the call, so the callback reads the new index; after the last of three, (2 +
    // 1) % 3 leads back to 0. Only the toggle's own callback is called, not that of the item
    // shown.
    if (isEnabled() && !items_.empty()) setIndex((index_ + 1) % static_cast<int>(items_.size()));
    MenuItem::activate();
}

// ---- Menu

RefPtr<Menu> Menu::create(std::vector<MenuItem*> items) {
    auto menu = makeWith<Menu>(&Menu::init);
    for (MenuItem* item : items) menu->addChild(item);
    return menu;
}

Menu::Menu() {
    setPassesOpacity(true);
    setPassesColor(true);
    TouchListener* touches = addOwnTouchListener();
    touches->swallows = true;
    touches->began = {this, &Menu::onTouchBegan};
    touches->moved = {this, &Menu::onTouchMoved};
    touches->ended = {this, &Menu::onTouchEnded};
    touches->cancelled = {this, &Menu::onTouchCancelled};
}

bool Menu::onTouchBegan(Touch& touch) {
    // While one finger is tracked, a second one is refused, so `selectedItem_` belongs to a single
    // touch.
    if (tracking_ || !enabled_ || !isVisibleWithParents()) return false;
    selectedItem_ = getItemForTouch(touch);
    if (!selectedItem_) return false;
    tracking_ = true;
    selectedItem_->selected();
    return true;
}

void Menu::onTouchMoved(Touch& touch) {
    // Holds the item strongly while its `unselected` runs, since `selectedItem_` is only a weak
    // pointer.
    RefPtr<MenuItem> left = selectedItem_.get();
    MenuItem* entered = getItemForTouch(touch);
    // Also true when both are null. Items hear only of a change, not of each movement.
    if (entered == left) return;
    selectedItem_ = entered;
    if (left) left->unselected();
    if (entered) entered->selected();
}

void Menu::onTouchEnded(Touch&) {
    tracking_ = false;
    RefPtr<MenuItem> item = selectedItem_.get();
    if (!item) return;
    // Comes before the activation: a toggle passes this on to the item it shows, which would be
    // the next one afterwards.
    item->unselected();
    // A screen that has locked, hidden or removed its buttons meanwhile doesn't expect a press any more.
    if (enabled_ && item->parent() == this && item->isVisibleWithParents()) item->activate();
}

void Menu::onTouchCancelled(Touch&) {
    tracking_ = false;
    if (selectedItem_) selectedItem_->unselected();
    selectedItem_ = nullptr;
}

MenuItem* Menu::getItemForTouch(const Touch& touch) const {
    Vec2 place = touch.position();
    if (touchArea_ != Rect() && !touchArea_.contains(place)) return nullptr;
    if (!ScrollView::isInSight(this, place)) return nullptr;
    // Goes backwards through the children, so that of overlapping items the later one wins.
    for (MenuItem* item : std::views::reverse(items()))
        if (item->isVisible() && item->isEnabled() && item->containsWorld(place)) return item;
    return nullptr;
}

std::vector<MenuItem*> Menu::items() const {
    std::vector<MenuItem*> found;
    for (Node* child : children())
        if (auto* item = dynamic_cast<MenuItem*>(child)) found.push_back(item);
    return found;
}

void Menu::alignHorizontally(float gap) {
    // Starts one gap short, as the loop adds a gap for each item. Widths 40 and 60 with a gap of 5
    // give 105, so the row runs from -52.5 to 52.5.
    float whole = -gap;
    for (MenuItem* item : items()) whole += item->boundingBox().width + gap;
    float left = -whole / 2;
    for (MenuItem* item : items()) {
        item->setPosition({0, 0});
        Rect box = item->boundingBox();
        // Measured at zero, `box.x` is the distance from the position to the left edge. A centred
        // item 40 wide has -20, so a left edge at -52.5 needs position -32.5.
        item->setPosition({left - box.x, 0});
        left += box.width + gap;
    }
}
