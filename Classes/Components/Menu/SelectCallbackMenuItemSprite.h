#pragma once

#include "engine/ui/Menu.h"

/// A button whose screen hears when the finger comes and goes, to give it a press effect of its own.
class SelectCallbackMenuItemSprite : public MenuItemSprite {
public:
    static RefPtr<SelectCallbackMenuItemSprite> create(Node* normal, Node* selected, Function function);

    Function selectedCallback;
    Function unselectedCallback;
    /// After the button's own function.
    Function activatedCallback;

    void selected() override;
    void unselected() override;
    void activate() override;
};
