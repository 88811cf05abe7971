/*
 * Loads one layout as the layer's content and lets subclasses fill it: texts, pictures and title
 * ornaments are found by name under the shared root node, which the constructor sets up before any
 * of them can be used.
 */
#include "Classes/office/detail/LayoutLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"

namespace DetailLayer {

std::string detailPicture(std::string_view name) { return formatted("Images/DetailLayer/%s", name); }

LayoutLayer::LayoutLayer(std::string_view layout, int z) {
    addPlistCache("DetailLayer_Texture_01.plist");
    setPassesColor(true);
    setPassesOpacity(true);
    rootNode_ = Layouts::load(layout);
    // An empty node takes the place of a layout that can't be loaded, so that addChild and later
    // lookups still have a root.
    if (!rootNode_) rootNode_ = Node::create();
    addChild(rootNode_, z);
}

TextWidget* LayoutLayer::setText(std::string_view name, std::string_view text) const {
    return showText(rootNode_, name, text);
}

void LayoutLayer::setPicture(std::string_view name, std::string_view picture) const {
    if (RefPtr<SpriteFrame> frame = GetPicture(picture)) part<Sprite>(name)->setFrame(frame);
}

void LayoutLayer::frameTitle(std::string_view title, float gap) const {
    const Node* text = part(title);
    for (auto [name, side] : {std::pair{"LeftDecoSprite", -1.0f}, {"RightDecoSprite", 1.0f}}) {
        Node* ornament = part(name);
        // With a text 200 wide at x 300 and a gap of 10, the ornaments go to 190 and 410.
        ornament->setPosition(text->position().x + side * (text->width() / 2 + gap), ornament->position().y);
    }
}

}  // namespace DetailLayer
