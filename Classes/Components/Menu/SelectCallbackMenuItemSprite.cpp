/*
 * Forwards the moments of a press to callbacks that can be replaced: each override lets the base
 * class act first, then calls its own Function with the button itself. swellUnderFinger is built
 * on the same callbacks and fills all three, so it displaces handlers set earlier.
 */
#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"

#include "engine/scene/Actions.h"

RefPtr<SelectCallbackMenuItemSprite> SelectCallbackMenuItemSprite::create(Node* normal, Node* selected,
                                                                          Function function) {
    return makeWith<SelectCallbackMenuItemSprite>(&MenuItemSprite::initWithFaces, normal, selected, nullptr,
                                                  std::move(function));
}

void SelectCallbackMenuItemSprite::swellUnderFinger(float heldScale) {
    static constexpr int swellTag = 1;  // its screen may be moving it meanwhile
    selectedCallback = {this, [this, heldScale] { run(act::scaleTo(0.1f, heldScale))->setTag(swellTag); }};
    // The usual scale is read when swellUnderFinger is called, so the button needs its final scale
    // by then.
    unselectedCallback = activatedCallback = {this, [this, usualScale = scale().x] {
                                                  // A swelling still under way would go on changing
                                                  // the scale after the reset.
                                                  stopActionsByTag(swellTag);
                                                  setScale(usualScale);
                                              }};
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
