#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"

RefPtr<SelectCallbackMenuItemSprite> SelectCallbackMenuItemSprite::create(Node* normal, Node* selected,
                                                                          Function function) {
    return makeWith<SelectCallbackMenuItemSprite>(&MenuItemSprite::initWithFaces, normal, selected, nullptr,
                                                  std::move(function));
}

void SelectCallbackMenuItemSprite::selected() {
    MenuItemSprite::selected();
    selectedCallback(this);
}

void SelectCallbackMenuItemSprite::unselected() {
    MenuItemSprite::unselected();
    unselectedCallback(this);
}

void SelectCallbackMenuItemSprite::activate() {
    MenuItemSprite::activate();
    activatedCallback(this);
}
