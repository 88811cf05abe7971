/*
 * Draws the shared parts of the settings' pop-ups: tinted panels, entry boxes, captioned buttons
 * and the frame around a page. The functions that draw into a parent place their node there, while
 * the two create functions return one without a parent for the caller to attach.
 */
#include "Classes/Components/Popup/settings/SettingsLooks.h"

#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/EditBox.h"

namespace SettingsLooks {

static NineSlice* drawTinted(Node* parent, std::string_view picture, Size size, Vec2 top, Color3 color) {
    NineSlice* panel = drawPanel(parent, picture, {}, size, top);
    // Makes the given place the middle of the upper edge, so a panel grows downwards when its
    // height changes.
    panel->setAnchor(Anchor::top);
    panel->setColor(color);
    return panel;
}

Node* drawBox(Node* parent, Size size, Vec2 top) {
    return drawTinted(parent, "UI_Box_Text01.png", size, top, {195, 170, 121});
}

Node* drawPlate(Node* parent, Size size, Vec2 top, Color3 color) {
    return drawTinted(parent, "UI_Box_white.png", size, top, color);
}

RefPtr<NineSlice> createField(Size size) {
    RefPtr<NineSlice> field = drawPanel(nullptr, "UI_Box_Text01.png", {}, size, {});
    field->setColor({36, 25, 7});
    return field;
}

RefPtr<EditBox> createEntryBox(Size size, NineSlice* ground) {
    RefPtr<EditBox> box = EditBox::create(size, ground);
    box->setFont(CLocalizable::getInstance()->font(), 28);
    box->setTextColor(white);
    box->setAlign(Align::Center);
    return box;
}

MenuItemSprite* drawButton(Node* parent, std::string_view picture, std::string_view captionKey, int captionSize,
                           MenuItem::Function function, const ButtonPlace& place) {
    ButtonPlace onTop = place;
    // Overrides whatever z the caller gave.
    onTop.z = frontZ;
    MenuItemSprite* button = SetButton(parent, picture, std::move(function), onTop);
    TextStyle style = Style::caption.sized(captionSize);
    style.outlineWidth = 3;
    style.kerning = 6;
    // Leaves 12 free on either side: a button 200 wide has 176 for its caption.
    _putTextScale(button, center, center, localizable(captionKey), style, button->width() - 24);
    return button;
}

}  // namespace SettingsLooks

Node* SettingsCover::drawFrame(std::string_view titleKey) {
    using SettingsLooks::frameSize;
    game().PlayEffect(Effect::Button);
    // Nodes of the page before leave the tree here, so a caller must draw into the node returned
    // by this call.
    removeAllChildren();
    return getMakePopup(this, whole(frameSize.width), whole(frameSize.height), localizable(titleKey), 0, 0, 0,
                        {this, &Popup::close}, 0);
}

void SettingsCover::closing() {
    Popup::closing();
    game().PlayEffect(Effect::Close);
}
