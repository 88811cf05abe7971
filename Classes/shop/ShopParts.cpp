/*
 * Draws what rows of goods and their pop-ups share: a place goes into the list first, and the
 * pictures and buttons hung on it then move along with it.
 */
#include "Classes/shop/ShopParts.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/text/RichText.h"

namespace Shop {

Node* addPlace(Node* list, int x) {
    RefPtr<Node> place = Node::create();
    place->setPosition(static_cast<float>(x), MidY);
    list->addChild(place);
    return place;
}

Sprite* drawTallPicture(Node* place, std::string_view picture) {
    Sprite* sprite = drawSprite(place, picture, {.y = -338, .anchor = Anchor::bottom});
    // A sprite without a frame stays on the place all the same, and the caller has to be ready for
    // null.
    if (sprite->frame()) return sprite;
    logLine("ERROR falseT IMAGE = %s", picture);
    return nullptr;
}

MenuItemSprite* drawBuyButton(Node* place, int index, int y, MenuItem::Function buy, Press press) {
    return SetButton(place, "ui_buy_btn.png", std::move(buy),
                     {.name = formatted("BuyButton_%02d", index), .y = y, .z = 5003, .tag = index, .press = press});
}

// The menu around the button is switched, not the button, which therefore has to be a direct child
// of its menu.
void setUsable(MenuItem* button, bool usable) { static_cast<Menu*>(button->parent())->setEnabled(usable); }

void writeInBox(Node* box, std::string_view text, int fontSize, float left, float rise) {
    constexpr float margin = 20;
    // With a box 500 wide and `left` 100, the text is centred on 300 and 360 wide, so it runs from
    // 120 to 480.
    RichText* words = _putStrRich(box, (left + box->width()) / 2, box->height() / 2 + rise, text,
                                  Style::onPaper.sized(fontSize), {.width = box->width() - left - 2 * margin});
    words->setLineSpacing(4);
}

}  // namespace Shop
