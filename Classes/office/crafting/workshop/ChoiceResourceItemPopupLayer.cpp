/*
 * Builds a row of cards, one for each recipe, on a panel as wide as the row needs, and reports the
 * index of the card whose button is pressed. Each card lists the recipe's materials from top to
 * bottom with a plus sign between them. The index is the recipe's position in the list given to
 * create, so the caller must use it on that same list.
 */
#include "Classes/office/crafting/workshop/ChoiceResourceItemPopupLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace {

constexpr int cardWidth = 228, cardGap = 26;
constexpr TextStyle titleStyle{.size = 27, .color = {255, 250, 55}};
constexpr TextStyle nameStyle{.size = 18, .color = {208, 157, 102}, .align = Align::Left};

// Returns the row, because the caller needs its height to place the plus sign.
Node* drawMaterial(Node* card, const ResourceAmount& material, int y) {
    const Value& item = tables().getResourceData(material.id);
    Node* row = drawPanel(card, "08_item_pop_itembox.png", {34, 28, 1, 1}, {201, 0}, placeOn(card, center, y));
    Node* icon = drawSprite(row, item["img"].text(), {.x = 31, .y = whole(row->height() / 2 + 1)});
    // Fits the icon into the row with 8 to spare, but at no more than 0.8 of its size. In a row 56
    // high, an icon 96 high gets 48 / 96 = 0.5, and one 40 high would get 1.2 and is held at 0.8.
    // The lower bound of 1 keeps an icon without height from dividing by zero.
    icon->setScale(std::min(0.8f, (row->height() - 8) / std::max(icon->height(), 1.0f)));
    _putTextScale(row, 61, 38, localizable(item["name"].text()), nameStyle, 132);
    _putStr(row, 61, 16, std::to_string(material.count), {.size = 16, .align = Align::Left});
    return row;
}

}  // namespace

RefPtr<ChoiceResourceItemPopupLayer> ChoiceResourceItemPopupLayer::create(const Value& recipes, Mode mode) {
    return makeWith<ChoiceResourceItemPopupLayer>(&ChoiceResourceItemPopupLayer::initWithData, recipes, mode);
}

bool ChoiceResourceItemPopupLayer::initWithData(const Value& recipes, Mode mode) {
    if (!SPopupLayer::init()) return false;
    // There is one gap fewer than cards: three cards take 254 * 3 - 26 = 736.
    int count = static_cast<int>(recipes.size()), rowWidth = (cardWidth + cardGap) * count - cardGap;
    Node* panel = drawPanel(contentNode(), "lv_up_dim_text_bg.png", {82, 54, 1, 1},
                            {static_cast<float>(rowWidth + 163), 385}, {MidX, 166});
    panel->setAnchor(Anchor::bottom);
    drawSprite(panel, mode == Mode::Compose ? "08_item_pop_title.png" : "08_item_pop_title2.png",
               {.y = panel->height()});
    // x is the middle of a card. With three cards the first lies (736 - 228) / 2 = 254 left of the
    // middle, the second on it and the third 254 to the right.
    for (int index = 0; index < count; ++index)
        drawCard(recipes[index], index, MidX - (rowWidth - cardWidth) / 2 + (cardWidth + cardGap) * index);
    return true;
}

void ChoiceResourceItemPopupLayer::drawCard(const Value& recipe, int index, int x) {
    constexpr int firstRowY = 243;
    Node* card =
        drawPanel(contentNode(), "08_item_pop_bg.png", {35, 55, 1, 1}, {cardWidth, 333}, placeOn(this, x, 342));
    _putTextScale(card, center, 302, localizable(recipe["Title"].text()), titleStyle, 204);

    int y = firstRowY;
    for (const ResourceAmount& material : Office::materialsOf(recipe)) {
        Node* row = drawMaterial(card, material, y);
        // The first row has nothing above it to be added to. For the others the sign sits just
        // over the row's upper edge.
        if (y != firstRowY) drawSprite(card, "08_item_pop_plus.png", {.y = whole(row->height() / 2 + 3) + y});
        y -= 61;
    }

    // The callback is a member of this layer, so it is called before the layer starts to close.
    auto choose = [this, index] {
        game().PlayEffect(Effect::Button);
        selectCallback(index);
        close();
    };
    SetButton(card, {"ui_common_btn07.png", "08_item_pop_choosebtn.png"}, {this, choose},
              {.name = formatted("RecipeButton%d", index + 1), .y = 49, .z = frontZ});
}
