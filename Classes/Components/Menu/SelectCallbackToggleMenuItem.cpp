/*
 * Adds callbacks to the press of a toggle: the base class handles selected and unselected first,
 * then the matching Function is called with the toggle itself.
 */
#include "Classes/Components/Menu/SelectCallbackToggleMenuItem.h"

RefPtr<SelectCallbackToggleMenuItem> SelectCallbackToggleMenuItem::createWithCallback(
    Function function, std::vector<RefPtr<MenuItem>> items) {
    // initWithItems takes the items before the function.
    return makeWith<SelectCallbackToggleMenuItem>(&MenuItemToggle::initWithItems, std::move(items),
                                                  std::move(function));
}

void SelectCallbackToggleMenuItem::selected() {
    MenuItemToggle::selected();
    selectedCallback(this);
}

void SelectCallbackToggleMenuItem::unselected() {
    MenuItemToggle::unselected();
    unselectedCallback(this);
}
