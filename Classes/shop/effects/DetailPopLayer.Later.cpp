/*
 * Each body only calls `notBuiltYet`, giving it the method's return type where one is needed.
 */
#include "Classes/shop/effects/DetailPopLayer.h"

#include "Classes/common/Later.h"

RefPtr<DetailPopLayer> DetailPopLayer::create() { return notBuiltYet<RefPtr<DetailPopLayer>>(); }
Node* DetailPopLayer::showPopup(Frame, Size, MenuItem::Function, int) { return notBuiltYet<Node*>(); }
void DetailPopLayer::closePopup() { notBuiltYet(); }
