/*
 * Runs the actions of all nodes from one flat list, and also chains each action to its node, so
 * that a node's own can be found without searching the list. Ending an action leaves an empty
 * place, because a step may be walking through the list just then; the step closes the gaps
 * afterwards.
 */
#include "engine/scene/Node.h"
#include "engine/scene/Stage.h"

#include <algorithm>

void ActionRunner::run(Action* action, Node* node) {
    if (action->target()) stop(action);
    RefPtr<Action> held = action;
    action->place_ = actions_.size();
    actions_.push_back(held);
    action->nextOnNode_ = nullptr;
    Action** last = &node->firstAction_;
    while (*last) last = &(*last)->nextOnNode_;
    *last = action;
    node->clean_ = false;
    action->start(node);
}

void ActionRunner::end(Action* action) {
    // The list may have the last reference, and the action is still needed below.
    RefPtr<Action> held = action;
    Node* node = action->target();
    actions_[action->place_] = nullptr;
    for (Action** link = &node->firstAction_; *link; link = &(*link)->nextOnNode_) {
        if (*link != action) continue;
        *link = action->nextOnNode_;
        break;
    }
    action->stop();
}

void ActionRunner::stop(Action* action) {
    // An ended action keeps its old place number, where another may sit by now, so the place must
    // really hold this one.
    if (action->place_ < actions_.size() && actions_[action->place_].get() == action) end(action);
}

void ActionRunner::stopAll(Node* node) {
    while (node->firstAction_) end(node->firstAction_);
}

void ActionRunner::step(float seconds) {
    // What starts during this step first acts in the next one.
    size_t count = actions_.size();
    for (size_t i = 0; i < count; ++i) {
        // Actions and nodes lie anywhere in memory; asking for the ones ahead saves half of the waiting.
        if (i + 8 < count) __builtin_prefetch(actions_[i + 8].get());
        if (i + 4 < count && actions_[i + 4]) __builtin_prefetch(actions_[i + 4]->target_);
        Action* action = actions_[i].get();
        if (!action || !action->target_->acts()) continue;
        unsigned session = action->session_;
        float left = action->advance(seconds);
        if (left != Action::running && session == action->session_) end(action);
    }

    size_t kept = 0;
    // With places A, empty, C, the last moves to place 1 and learns its new number, by which `end`
    // finds it.
    for (size_t i = 0; i < actions_.size(); ++i) {
        if (!actions_[i]) continue;
        if (kept != i) actions_[kept] = std::move(actions_[i]);
        actions_[kept]->place_ = kept;
        ++kept;
    }
    actions_.resize(kept);

    // By index, as `animate` may add nodes, which then have their turn in this same step. Removed
    // ones leave a null until the end.
    for (size_t i = 0; i < animated_.size(); ++i)
        if (Node* node = animated_[i]; node && node->acts()) node->animate(seconds);
    std::erase(animated_, nullptr);
}

void ActionRunner::addAnimated(Node* node) { animated_.push_back(node); }

void ActionRunner::removeAnimated(Node* node) { std::ranges::replace(animated_, node, static_cast<Node*>(nullptr)); }

Action* Node::actionByTag(int tag) const {
    for (Action* action = firstAction_; action; action = action->nextOnNode_)
        if (action->tag() == tag) return action;
    return nullptr;
}
