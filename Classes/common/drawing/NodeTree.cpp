/*
 * Applies one change to a whole tree of nodes, and moves rows of nodes to their places. The tree
 * functions go through forAll, which picks nodes of one kind by dynamic_cast and does nothing for
 * a null tree. Some calls form pairs: what _getEnableButtons disables and lists,
 * _EnableButtonsArray enables again, and _pauseGetActions lists the figures that _pauseActions
 * would otherwise thaw along with the rest.
 */
#include "Classes/common/drawing/NodeTree.h"

#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

/// Calls a function for everything of one kind in a tree.
template <class T, class F>
void forAll(Node* tree, F function) {
    if (!tree) return;
    tree->forEach([&](Node& node) {
        if (auto* found = dynamic_cast<T*>(&node)) function(*found);
    });
}

}  // namespace

// ---- Look and movement

void SetAllStopAction(Node* tree) {
    forAll<Node>(tree, [](Node& node) { node.stopAllActions(); });
}

void SetAllFadeOut(Node* tree, float seconds, float delay) {
    forAll<Node>(tree, [=](Node& node) { node.run(act::sequence({act::wait(delay), act::fadeTo(seconds, 0)})); });
}

void SetAllFadeIn(Node* tree, float seconds, float delay, FadeFrom from) {
    forAll<Node>(tree, [=](Node& node) {
        // Done at once and not after the delay, so the nodes are already invisible while they
        // wait.
        if (from == FadeFrom::Nothing) node.setOpacity(0);
        node.run(act::sequence({act::wait(delay), act::fadeTo(seconds, 255)}));
    });
}

void SetAllPassOpacity(Node* tree) {
    forAll<Node>(tree, [](Node& node) { node.setPassesOpacity(true); });
}

void SetAllChildrenColor(Color3 color, Node* tree) {
    forAll<Node>(tree, [=](Node& node) {
        // What gets the colour from its parent would be tinted twice.
        bool inherits = &node != tree && node.parent()->passesColor();
        node.setColor(inherits ? Color3{} : color);
    });
}

void SetAllChildrenFunction(Node* tree, const std::function<void(Node*)>& function) {
    forAll<Node>(tree, [&](Node& node) { function(&node); });
}

void _pauseActions(Node* tree, bool pause) {
    // Skeletons have a freeze of their own besides the paused actions. Resuming thaws every
    // figure, including those that were frozen before the pause.
    forAll<Skeleton>(tree, [=](Skeleton& figure) { figure.setFrozen(pause); });
    if (tree) pause ? tree->pauseAll() : tree->resumeAll();
}

void _pauseGetActions(Node* tree, std::vector<RefPtr<Node>>& frozenBefore) {
    // Must come before the pause, after which every figure counts as frozen. The list is added to,
    // not cleared.
    forAll<Skeleton>(tree, [&](Skeleton& figure) {
        if (figure.isFrozen()) frozenBefore.emplace_back(&figure);
    });
    _pauseActions(tree, true);
}

// ---- Buttons

void _enableButtons(Node* tree, bool enabled) {
    forAll<MenuItem>(tree, [=](MenuItem& button) { button.setEnabled(enabled); });
}

void _cancelButtons(Node* tree) {
    forAll<MenuItem>(tree, [](MenuItem& button) {
        button.unselected();
        // Switches off the menu and not the button, whose own enabled state stays as it was.
        if (auto* menu = dynamic_cast<Menu*>(button.parent())) menu->setEnabled(false);
    });
}

int _isPressedButtons(Node* tree) {
    int pressed = 0;
    forAll<MenuItem>(tree, [&](const MenuItem& button) { pressed += button.isSelected(); });
    return pressed;
}

void _getEnableButtons(Node* tree, std::vector<RefPtr<MenuItem>>& disabled) {
    forAll<MenuItem>(tree, [&](MenuItem& button) {
        // Buttons that are already disabled stay off the list, so giving back doesn't enable them.
        // For the same reason a second call lists nothing twice.
        if (!button.isEnabled()) return;
        button.setEnabled(false);
        disabled.emplace_back(&button);
    });
}

void _EnableButtonsArray(std::vector<RefPtr<MenuItem>>& disabled) {
    // The exchange empties the caller's list before the first button is enabled; the loop runs
    // over the old contents.
    for (const RefPtr<MenuItem>& button : std::exchange(disabled, {})) button->setEnabled(true);
}

// ---- Places

float GetAngleWithPoint2(Vec2 a, Vec2 b) { return std::atan2(a.y - b.y, a.x - b.x); }
// Undoes GetAngleWithPoint2: b plus this vector, for the angle and distance from b to a, leads
// back to a.
Vec2 GetDistanceWithAngle(float radians, float length) {
    return {std::cos(radians) * length, std::sin(radians) * length};
}

void sortMidPositionX(const std::vector<Node*>& nodes, const Node* parent) {
    float width = 0;
    for (const Node* node : nodes) width += node->width();
    // The left edge of the row. In a parent 200 wide, nodes of 40 and 60 start at 50 and get their
    // centres at 70 and 120.
    float x = (parent->width() - width) / 2;
    for (Node* node : nodes) {
        if (auto* label = dynamic_cast<Label*>(node)) label->setAlign(Align::Center, label->alignV());
        node->setAnchor({0.5f, node->anchor().y});
        node->setPosition(x + node->width() / 2, node->position().y);
        x += node->width();
    }
}

void runActionArmySwap(const std::vector<Node*>& slots, Vec2 start, float step, float rowOffset) {
    constexpr size_t columns = 5;
    constexpr float seconds = 0.2f;
    for (size_t i = 0; i < std::min(slots.size(), 2 * columns); ++i) {
        Node& slot = *slots[i];
        auto column = static_cast<float>(i % columns);
        const auto* base = dynamic_cast<SlotScale*>(slot.userObject());
        float scale = base ? base->scale : 1;

        // The z holds which row is in front, and each call flips it between 0 and 1. The rows must
        // therefore start with different values.
        slot.setZOrder((slot.zOrder() + 1) % 2);
        slot.stopAllActions();
        // The row that comes to the front swings out above, the other one below.
        bool toFront = slot.zOrder() == 1;
        Vec2 target = start + Vec2{column * step, toFront ? 0 : rowOffset};
        Vec2 swing = target + (toFront ? Vec2{20, 20} : Vec2{-20, -20});
        // The columns follow one another: the first starts at once, the fifth after 0.12 seconds.
        float delay = column * 0.03f;
        slot.run(act::sequence({act::wait(delay), act::scaleTo(seconds, toFront ? scale : scale * 0.85f)}));
        slot.run(act::sequence({act::wait(delay), act::curveTo(seconds, swing, swing, target)}));
    }
}
