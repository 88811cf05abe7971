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

    /// It swells as a whole under the finger, with all that lies on it.
    void swellUnderFinger(float heldScale = 1.15f);

    void selected() override;
    void unselected() override;
    void activate() override;
};
