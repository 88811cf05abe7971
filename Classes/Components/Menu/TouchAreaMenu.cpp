/*
 * Fills a menu with ready items in their given order, then limits its touches.
 */
#include "Classes/Components/Menu/TouchAreaMenu.h"

RefPtr<TouchAreaMenu> TouchAreaMenu::createWithArray(const std::vector<MenuItem*>& items, const Rect& area) {
    auto menu = make<TouchAreaMenu>();
    for (MenuItem* item : items) menu->addChild(item);
    menu->setTouchArea(area);
    return menu;
}
