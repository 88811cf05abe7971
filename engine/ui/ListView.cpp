/*
 * Stacks entries in a column or row inside the scrolling container. The entry list keeps their
 * order, and changes made through these methods end in a fresh layout that measures the entries,
 * sets the inner size and places them. An entry counts only as long as the container is its
 * parent; one that left by another way is dropped at the next look.
 */
#include "engine/ui/Widgets.h"

#include <algorithm>

RefPtr<ListView> ListView::create(Size view, ScrollDirection direction) {
    return makeWith<ListView>(&ListView::initWithSize, view, direction);
}

ListView::ListView() = default;
ListView::~ListView() = default;

void ListView::addChild(Node* child, int z, int tag) {
    // Otherwise a node taken out and added again would still count as held and keep its old place.
    forgetRemoved();
    ScrollView::addChild(child, z, tag);
    enter(child);
}

void ListView::addChild(Node* child, int z, const std::string& name) {
    forgetRemoved();
    ScrollView::addChild(child, z, name);
    enter(child);
}

void ListView::enter(Node* child) {
    // A missing picture gives no child, and one that has a parent already was refused.
    if (!child || child->parent() != container() || holds(entries_, child)) return;
    entries_.push_back(child);
    layOut();
}

void ListView::append(const std::vector<RefPtr<Node>>& entries) {
    forgetRemoved();
    for (Node* entry : entries) {
        // Asked before the add, so that a node already in the container, or twice in the vector,
        // is not entered again.
        bool isFree = entry && !entry->parent();
        container()->addChild(entry);
        if (isFree && entry->parent() == container()) entries_.push_back(entry);
    }
    layOut();
}

void ListView::insert(Node* entry, int index) {
    if (!entry) return;
    int count = entryCount();
    addChild(entry);
    if (entryCount() == count) return;
    // The newcomer stands last and is rotated into place: D at index 1 of A, B, C gives A, D, B,
    // C.
    std::rotate(entries_.begin() + std::clamp(index, 0, count), entries_.end() - 1, entries_.end());
    layOut();
}

void ListView::removeChild(Node* child, bool cleanup) {
    ScrollView::removeChild(child, cleanup);
    layOut();
}

void ListView::removeAllChildren(bool cleanup) {
    ScrollView::removeAllChildren(cleanup);
    layOut();
}

Node* ListView::entry(int index) const {
    return index >= 0 && index < entryCount() ? entries_[static_cast<size_t>(index)].get() : nullptr;
}

int ListView::entryCount() const {
    forgetRemoved();
    return static_cast<int>(entries_.size());
}

void ListView::forgetRemoved() const {
    std::erase_if(entries_, [this](Node* entry) { return entry->parent() != container(); });
}

void ListView::setMargin(float points) {
    margin_ = points;
    layOut();
}

void ListView::layOut() {
    forgetRemoved();
    bool sideways = direction() == ScrollDirection::Horizontal;
    float length = 0;
    std::vector<Rect> boxes;
    for (Node* entry : entries_) {
        // At zero, the box's origin is its distance from the position; subtracting it below makes
        // up for the anchor.
        entry->setPosition(Vec2{});
        const Rect& box = boxes.emplace_back(entry->boundingBox());
        length += (sideways ? box.width : box.height) + margin_;
    }
    // No margin follows the last entry. An empty sideways list must not get a negative width,
    // which means "not given" to `ScrollView`.
    length = std::max(length - margin_, 0.0f);
    setInnerSize(sideways ? Size{length, height()} : Size{width(), length});

    // From the left, or from the top.
    float along = 0;
    for (size_t i = 0; i < boxes.size(); ++i) {
        const Rect& box = boxes[i];
        Vec2 corner = sideways ? Vec2{along, height() - box.height} : Vec2{0, length - along - box.height};
        entries_[i]->setPosition(corner - box.origin());
        along += (sideways ? box.width : box.height) + margin_;
    }
}
