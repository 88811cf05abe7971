/*
 * Lays a half-transparent white rectangle over the item's whole area, from corner to corner.
 */
#include "Classes/Components/Menu/RScrollViewItem.h"

#include "engine/draw/Shapes.h"

void RScrollViewItem::testTouchAreaDraw() {
    auto area = Shapes::create();
    area->polygon({{0, height()}, {width(), height()}, {width(), 0}, {0, 0}}, {255, 255, 255, 128});
    addChild(area);
}
