/*
 * Reads the running scene as a flat list of items, each a node with its depth and the part of its
 * box that is in sight. `collect` walks the tree, parents before their children, and `keepSeen`
 * then removes what a pop-up hides. The searches, the check of texts, the tree and the summary are
 * all built on that list. Items hold plain node pointers, so a list is good only as long as its
 * nodes live.
 */
#include "desktop/script/Screen.h"

#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/text/RichText.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <optional>
#include <utility>

namespace {

using Screen::Item;
using Screen::Look;

constexpr size_t longestSummary = 40;
constexpr Rect screen{{}, Director::size};
/// Pictures from this size on hide what lies below them. Smaller ones are buttons, icons and pointers.
constexpr Size smallestFrame{300, 120};

// Where the two don't meet, the width or height comes out negative: 0 to 10 and 20 to 30 give -10.
// Callers have to test the sign before they use the result as an area.
Rect common(const Rect& a, const Rect& b) {
    float x = std::max(a.x, b.x);
    float y = std::max(a.y, b.y);
    return {x, y, std::min(a.maxX(), b.maxX()) - x, std::min(a.maxY(), b.maxY()) - y};
}

// Adds the node and then its descendants, so that a parent stands before its children. `sight` is
// the area that the windows around the node leave open.
void collect(Node& node, int depth, const Rect& sight, Look look, std::vector<Item>& items) {
    if (!node.isVisible()) return;
    const Rect box = common(node.worldBox(), sight);
    bool hasSize = node.contentSize() != Size();
    // A node without a size is only a point, for which an overlap of 0 is enough.
    bool isInSight = hasSize ? box.width > 0 && box.height > 0 : box.width >= 0 && box.height >= 0;
    bool isWindow = dynamic_cast<ScrollView*>(&node) || (hasSize && dynamic_cast<ClippingNode*>(&node));
    // Its children are cut to its box, so none of them could be in sight either.
    if (isWindow && !isInSight) return;

    // An index rather than a reference, since the recursion may make the vector move its items.
    size_t own = items.size();
    items.push_back({&node, depth, box});
    // Only windows narrow the sight; other nodes may have children that stick out of them.
    for (Node* child : node.children()) collect(*child, depth + 1, isWindow ? box : sight, look, items);

    // A group without a size is where its parts are.
    if (!hasSize && items.size() > own + 1) {
        isInSight = true;
        items[own].box = items[own + 1].box;
        for (size_t i = own + 2; i < items.size(); ++i) items[own].box = items[own].box.united(items[i].box);
    }
    // Removes this node alone. Children that were kept stay in the list with their depth
    // unchanged.
    if (!isInSight || (look != Look::Touchable && node.displayedOpacity() == 0))
        items.erase(items.begin() + static_cast<ptrdiff_t>(own));
}

/// A pop-up begins with a layer of colour over the whole screen.
bool isVeil(const Item& item) {
    return item.box.size() == Director::size && dynamic_cast<const ColorLayer*>(item.node);
}

bool isFrame(const Item& item) {
    return item.box.width >= smallestFrame.width && item.box.height >= smallestFrame.height &&
           item.node->displayedOpacity() > 127 && !Screen::pictureOf(*item.node).empty();
}

/// Takes away what is fully transparent, and what has its middle below the frame of a pop-up.
void keepSeen(std::vector<Item>& items) {
    struct Cover {
        Rect box;
        const Node* veil;
    };
    std::vector<Cover> covers;
    std::vector<Rect> frames;  // whose veil is still to come
    // Points into `items`, so nothing may be added or erased before the loop is over; hidden items
    // are only marked by a null node.
    std::vector<Item*> fromTop;
    for (Item& item : items) fromTop.push_back(&item);
    // The stable sort keeps the drawing order among equal values, and reversing it puts the later
    // node in front.
    std::ranges::stable_sort(fromTop, {}, [](const Item* item) { return item->node->globalZ(); });
    std::ranges::reverse(fromTop);

    for (Item* item : fromTop) {
        // A node that contains the veil is spared, or a pop-up would hide the very layer it is
        // built on. Asked before the item's own veil adds covers, so a veil can't hide itself.
        const bool isCovered = std::ranges::any_of(covers, [&](const Cover& cover) {
            return cover.box.contains(item->box.middle()) && !Screen::liesIn(cover.veil, item->node);
        });
        if (isFrame(*item)) frames.push_back(item->box);
        if (isVeil(*item)) {
            // An opaque veil hides the whole screen behind it, whatever the size of its frames.
            if (item->node->displayedOpacity() == 255) frames.push_back(screen);
            // The exchange empties the list, so a veil further back gets only the frames between
            // the two.
            for (const Rect& frame : std::exchange(frames, {})) covers.push_back({frame, item->node});
        }
        if (isCovered || item->node->displayedOpacity() == 0) item->node = nullptr;
    }
    std::erase_if(items, [](const Item& item) { return !item.node; });
}

bool liesInList(const Node* node) {
    for (; node; node = node->parent())
        if (dynamic_cast<const ScrollView*>(node)) return true;
    return false;
}

/// Where a label's letters are, without the room that a font leaves above and below them.
Rect lettersOf(const Label& label) {
    const Rect lines = label.textBox();
    const float room = lines.height / static_cast<float>(std::max(label.lineCount(), 1)) / 5;
    return label.worldTransform().apply(Rect(lines.x + 1, lines.y + room, lines.width - 2, lines.height - 2 * room));
}

std::string nameOf(const SpriteFrame* frame) {
    if (!frame) return "";
    return frame->name().empty() ? frame->texture()->file() : frame->name();
}

std::string withoutSpace(std::string_view text) {
    std::string result(text);
    // `std::isspace` is undefined for negative values, which the bytes of UTF-8 text can be where
    // `char` is signed; hence the unsigned parameter.
    std::erase_if(result, [](unsigned char c) { return std::isspace(c); });
    return result;
}

/// Both without white space; a star in the pattern stands for anything.
bool isLike(std::string_view text, std::string_view pattern) {
    size_t star = pattern.find('*');
    if (star == std::string_view::npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    // Runs up to and including the end, so that a star can stand for the whole rest: "Buy12" fits
    // "Buy*" only at the last step, where both remainders are empty.
    for (size_t from = star; from <= text.size(); ++from)
        if (isLike(text.substr(from), pattern.substr(star + 1))) return true;
    return false;
}

std::optional<int> readNumber(std::string_view text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text; "2a" is none.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

/// "Buy [2]"
struct Wanted {
    explicit Wanted(std::string_view what) : pattern(withoutSpace(what)) {
        // White space is gone by now, so "Buy [2]" is "Buy[2]": the bracket is at 3, `match`
        // becomes 2 and the pattern "Buy". "[2]" alone and "Buy[x]" stay patterns as they are. The
        // number is cut off before the tag is read, so "#7[2]" means the second node with tag 7.
        size_t bracket = pattern.rfind('[');
        if (bracket != std::string::npos && bracket > 0 && pattern.ends_with(']'))
            match = readNumber(std::string_view(pattern).substr(bracket + 1, pattern.size() - bracket - 2));
        if (match) pattern.resize(bracket);
        if (pattern.starts_with('#')) tag = readNumber(std::string_view(pattern).substr(1));
    }

    bool matches(const Node& node) const {
        if (tag) return node.tag() == *tag;
        std::string picture = Screen::pictureOf(node);
        // Only the file's own name counts, "buy.png" for "ui/buy.png". Without a slash `rfind`
        // gives `npos`, and adding 1 wraps it to 0, which keeps the whole name.
        for (const std::string& own : {node.name(), Screen::textOf(node), picture.substr(picture.rfind('/') + 1)})
            if (!own.empty() && isLike(withoutSpace(own), pattern)) return true;
        return false;
    }

    std::string pattern;
    std::optional<int> tag;
    std::optional<int> match;
};

}  // namespace

std::vector<Item> Screen::items(Look look) {
    std::vector<Item> items;
    // A veil may be transparent.
    const Look collected = look == Look::Seen ? Look::Touchable : look;
    for (Node* root : {Director::runningScene(), Director::topNode()})
        if (root) collect(*root, 0, screen, collected, items);
    if (look == Look::Seen) keepSeen(items);
    return items;
}

void Screen::arrange() {
    static Renderer renderer;
    Director::draw(renderer);
    renderer.clear();
}

bool Screen::fits(std::string_view text, std::string_view pattern) {
    return isLike(withoutSpace(text), withoutSpace(pattern));
}

std::vector<std::string> Screen::misplacedTexts() {
    std::vector<std::string> lines;
    std::vector<std::pair<const Label*, Rect>> earlier;
    for (const Item& item : items()) {
        // What came before a veil lies behind it, so texts in front of it may cover those.
        if (isVeil(item)) earlier.clear();
        auto* label = dynamic_cast<const Label*>(item.node);
        if (!label || withoutSpace(label->text()).empty()) continue;
        Rect letters = lettersOf(*label);
        // Up to one unit beyond the edge is let pass. In a list a text may leave the screen, and
        // only its visible part can cover others.
        const Rect onScreen = common(letters, screen);
        if (liesInList(label))
            letters = common(letters, item.box);
        else if (onScreen.width < letters.width - 1 || onScreen.height < letters.height - 1)
            lines.push_back(formatted("\"%s\" leaves the screen", label->text()));

        for (const auto& [other, otherLetters] : earlier) {
            const Rect both = common(letters, otherLetters);
            // Two labels with the same text are taken for a text and its shadow.
            const bool isShadow = other->text() == label->text();
            if (both.width > 0 && both.height > 0 && !isShadow)
                lines.push_back(formatted("\"%s\" covers \"%s\"", label->text(), other->text()));
        }
        earlier.emplace_back(label, letters);
    }
    return lines;
}

std::vector<Item> Screen::find(std::string_view what, Look look) {
    const Wanted wanted(what);
    std::vector<Item> found;
    for (const Item& item : items(look)) {
        if (!wanted.matches(*item.node)) continue;
        // Parents come first in the list, so an inner match replaces the outer ones: a button and
        // its label that both fit give just the label.
        std::erase_if(found, [&](const Item& outer) { return liesIn(item.node, outer.node); });
        found.push_back(item);
    }
    std::ranges::stable_sort(found, {}, [](const Item& item) { return item.node->globalZ(); });
    std::ranges::reverse(found);
    if (!wanted.match) return found;
    // Counts from 1, the frontmost. For 0 the subtraction wraps to the largest value, which finds
    // nothing.
    size_t index = static_cast<size_t>(*wanted.match) - 1;
    return index < found.size() ? std::vector{found[index]} : std::vector<Item>();
}

// A node lies in itself, too. A null node lies in nothing.
bool Screen::liesIn(const Node* node, const Node* around) {
    for (; node; node = node->parent())
        if (node == around) return true;
    return false;
}

std::string Screen::textOf(const Node& node) {
    if (auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (auto* box = dynamic_cast<const EditBox*>(&node)) return box->text();
    std::string text;
    // The pieces are joined without anything between them; a piece that is itself a block is read
    // the same way.
    if (dynamic_cast<const RichBlock*>(&node))
        for (Node* piece : node.children()) text += textOf(*piece);
    return text;
}

std::string Screen::pictureOf(const Node& node) {
    if (auto* sprite = dynamic_cast<const Sprite*>(&node)) {
        if (sprite->frame()) return nameOf(sprite->frame());
        return sprite->texture() ? sprite->texture()->file() : "";
    }
    if (auto* image = dynamic_cast<const ImageView*>(&node)) return nameOf(image->frame());
    if (auto* button = dynamic_cast<const Button*>(&node)) return nameOf(button->frame());
    if (auto* box = dynamic_cast<const NineSlice*>(&node)) return nameOf(box->frame());
    return "";
}

std::string Screen::tree() {
    std::string lines;
    for (const auto& [node, depth, box] : items(Look::Shown)) {
        lines.append(2 * depth, ' ');
        if (!node->name().empty()) lines += node->name() + " ";
        if (node->tag() != Node::noTag) lines += formatted("#%d ", node->tag());
        // The uncut box, unlike the item's own, so the numbers don't depend on how much of the
        // node is in sight.
        Rect whole = node->worldBox();
        lines += formatted("(%.0f, %.0f) %.0f x %.0f", whole.middle().x, whole.middle().y, whole.width, whole.height);
        if (std::string text = textOf(*node); !text.empty()) lines += formatted(" \"%s\"", text);
        if (std::string picture = pictureOf(*node); !picture.empty()) lines += " " + picture;
        lines += '\n';
    }
    return lines;
}

std::string Screen::summary() {
    std::vector<std::string> words;
    auto add = [&](const std::string& word) {
        if (!word.empty() && std::ranges::find(words, word) == words.end()) words.push_back(word);
    };
    auto all = items();
    // Later items come first, so that what is cut off at the end is what the list began with.
    std::ranges::reverse(all);
    for (const Item& item : all) {
        // Asked once for each item, which may add three words, so up to 42 can stand before the
        // dots.
        if (words.size() >= longestSummary) {
            add("...");
            break;
        }
        add(item.node->name());
        if (std::string text = textOf(*item.node); !text.empty()) add('"' + text + '"');
        add(pictureOf(*item.node));
    }
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : ", ") + word;
    return text.empty() ? "nothing" : text;
}
