#pragma once

#include "engine/ui/Menu.h"

/// A toggle whose screen hears when the finger comes and goes.
class SelectCallbackToggleMenuItem : public MenuItemToggle {
public:
    static RefPtr<SelectCallbackToggleMenuItem> createWithCallback(Function function,
                                                                   std::vector<RefPtr<MenuItem>> items);

    Function selectedCallback;
    Function unselectedCallback;

    void selected() override;
    void unselected() override;
};
