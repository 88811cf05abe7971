/*
 * Keeps a node's name, timers, listeners and callbacks in a block of their own; the search for
 * touch listeners passes over a node without one.
 */
#pragma once

#include "engine/scene/Node.h"
#include "engine/scene/Stage.h"

/// What most nodes never have.
struct Node::Extras {
    std::string name;
    RefPtr<Ref> userObject;
    std::vector<RefPtr<Ref>> kept;
    std::vector<RefPtr<Timer>> timers;
    std::vector<RefPtr<TouchListener>> touches;
    std::vector<RefPtr<TouchListener>> ownTouches;
    std::vector<RefPtr<AllTouchesListener>> allTouches;
    Callback<void(Key)> keys;
    Callback<void()> onEnter;
    Callback<void()> onExit;
    bool animated = false;
};
