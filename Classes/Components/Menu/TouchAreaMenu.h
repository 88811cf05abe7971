#pragma once

#include "engine/ui/Menu.h"

/// A menu whose items can be touched only inside a rectangle of the screen; the empty one is no limit.
class TouchAreaMenu : public Menu {
public:
    static RefPtr<TouchAreaMenu> createWithArray(const std::vector<MenuItem*>& items, const Rect& area);
};
