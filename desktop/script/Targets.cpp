/*
 * Walks the visible nodes of the running scene and of the director's top node, parents before
 * children, and lists what a finger could press. Each visited node also goes into nodes_, and a
 * target's order is its index there, which lets drop tell what lies below the node that took a
 * touch. Classes are examined once per type and remembered for later lists. The result is a
 * snapshot: nodes that appear afterwards are not in it.
 */
#include "desktop/script/Targets.h"

#include "desktop/script/Screen.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Menu.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widgets.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <unordered_map>

namespace {

constexpr Rect wholeScreen{{}, Director::size};

/// Asking each node for its class would cost more than the frames between two presses.
struct Class {
    enum class Kind { Other, Item, Widget, Box, Cell };

    Kind kind;
    /// Of a game's own layer or list, after which the targets in it are named.
    std::string screenName;
};

std::string nameOfClass(const Node& node) {
    char* readable = abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr);
    const std::string name = readable ? readable : "";
    std::free(readable);
    return name.substr(name.rfind(':') + 1);
}

// Kind and screen name are worked out at the first node of a type and kept for the whole run.
// References into the map stay good when it grows, which collect needs, as it holds one while its
// children add more classes.
const Class& classOf(const Node& node) {
    static std::unordered_map<const std::type_info*, Class> known;
    auto [entry, isNew] = known.try_emplace(&typeid(node));
    Class& found = entry->second;
    if (!isNew) return found;

    using enum Class::Kind;
    found.kind = dynamic_cast<const MenuItem*>(&node)    ? Item
                 : dynamic_cast<const ::Widget*>(&node)  ? Widget
                 : dynamic_cast<const EditBox*>(&node)   ? Box
                 : dynamic_cast<const TableCell*>(&node) ? Cell
                                                         : Other;
    const bool isScreen = dynamic_cast<const Layer*>(&node) || dynamic_cast<const TableSource*>(&node);
    if (isScreen && typeid(node) != typeid(Layer) && typeid(node) != typeid(ColorLayer))
        found.screenName = nameOfClass(node);
    return found;
}

// An item counts only when its menu is enabled too; edit boxes and cells count as they are.
bool takesTouches(const Node& node, Class::Kind kind) {
    if (kind == Class::Kind::Item) {
        auto* menu = dynamic_cast<const Menu*>(node.parent());
        return menu && menu->isEnabled() && static_cast<const MenuItem&>(node).isEnabled();
    }
    if (kind != Class::Kind::Widget) return kind != Class::Kind::Other;
    const auto& widget = static_cast<const Widget&>(node);
    return widget.isTouchable() && widget.isEnabled();
}

std::string firstPictureIn(const Node& node) {
    std::string picture = Screen::pictureOf(node);
    for (const Node* child : node.children())
        if (picture.empty()) picture = firstPictureIn(*child);
    return picture;
}

/// Long numbers in names are the keys of cards and mails, which would make one button a thousand.
std::string nameOfTarget(const Node& node, Class::Kind kind) {
    constexpr size_t longestNumber = 2;
    if (kind == Class::Kind::Cell) return "cell";
    std::string name = node.name().empty() ? firstPictureIn(node) : node.name();
    // A name of digits alone gives 0 here, as npos + 1 wraps around. "card_12345" becomes "card_",
    // "tab12" stays, and "12345" is emptied and falls back on the class.
    const size_t number = name.find_last_not_of("0123456789") + 1;
    if (name.size() - number > longestNumber) name.resize(number);
    return name.empty() ? nameOfClass(node) : name;
}

}  // namespace

Targets::Targets(const OwnTargets& own) {
    for (Node* root : {Director::runningScene(), Director::topNode()})
        if (root) collect(*root, "", own);
}

void Targets::collect(Node& node, const std::string& screen, const OwnTargets& own) {
    if (!node.isVisible()) return;
    const Class& type = classOf(node);
    const std::string& inner = type.screenName.empty() ? screen : type.screenName;
    const std::string name = takesTouches(node, type.kind) ? nameOfTarget(node, type.kind) : own(node);
    // A target whose middle is off the screen is left out, but its children are still visited.
    if (!name.empty())
        if (const Rect box = node.worldBox(); wholeScreen.contains(box.middle()))
            targets_.push_back({&node, box, inner + "/" + name, static_cast<int>(nodes_.size())});
    nodes_.push_back(&node);
    for (Node* child : node.children()) collect(*child, inner, own);
}

void Targets::drop(const Target& target, const Node* taker) {
    // Copied first, since target may lie in targets_ itself, whose elements erase_if moves.
    const int dropped = target.order;
    const auto found = std::ranges::find(nodes_, taker);
    // A menu takes touches for its own items, so as the taker it covers nothing. Nor does a null
    // or unlisted taker; then only the target itself goes.
    const bool covers = found != nodes_.end() && !dynamic_cast<const Menu*>(taker);
    // A taker without a size is taken to cover the whole screen.
    const Rect cover = !covers ? Rect() : taker->contentSize() == Size() ? wholeScreen : taker->worldBox();
    std::erase_if(targets_, [&](const Target& other) {
        return other.order == dropped ||
               (covers && other.order < found - nodes_.begin() && cover.contains(other.box.middle()));
    });
}
