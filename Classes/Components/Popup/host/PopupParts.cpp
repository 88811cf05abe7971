/*
 * Builds the small pieces that village pop-ups share, such as boxes, row grounds and buttons. The
 * drawing functions hang what they make on the node passed in and hand it back; showTab instead
 * repaints a button that exists already, and timeSince only makes a string.
 */
#include "Classes/Components/Popup/host/PopupParts.h"

#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/GameClockText.h"

namespace PopupParts {

Node* drawBox(Node* parent, std::string_view picture, Size size, Vec2 position, Vec2 anchor) {
    Node* box = drawPanel(parent, picture, {}, size, position);
    box->setAnchor(anchor);
    return box;
}

Node* drawListBox(Node* parent, Size size, Vec2 top) {
    return drawBox(parent, "ui_list_scroll_box.png", size, top, Anchor::top);
}

Label* drawEmptyNote(Node* parent, Vec2 position, std::string_view key) {
    // A middle tone, for lists on paper and on dark wood.
    Label* note = _putStr(parent, position.x, position.y, localizable(key), {.size = 28, .color = {158, 116, 66}});
    note->setVisible(false);
    return note;
}

Node* drawRowBox(Node* parent, int index, Size size, Vec2 position) {
    return drawPanel(parent, index == 0 ? "ui_common_list_box01.png" : "ui_common_list_box02.png", {20, 15, 1, 1}, size,
                     position);
}

MenuItemSprite* drawCaptionedButton(Node* parent, std::string_view picture, std::string_view caption,
                                    MenuItem::Function function, ButtonPlace place) {
    // A z chosen by the caller is overwritten.
    place.z = frontZ;
    MenuItemSprite* button = SetButton(parent, picture, std::move(function), place);
    Sprite* words = drawSprite(button, caption);
    // Keeps 16 of the button's width free and only ever shrinks: on a button 150 wide, words of
    // 200 are scaled by 134 / 200 = 0.67, while words of 100 keep their size.
    if (float room = button->width() - 16; words->width() > room) words->setScale(room / words->width());
    return button;
}

void showTab(MenuItemSprite* tab, std::string_view title, bool isOpen) {
    constexpr TextStyle open{.size = 34, .color = {255, 248, 233}, .outline = {137, 97, 36}, .kerning = 4};
    constexpr TextStyle closed{.size = 32, .color = {51, 39, 23}};
    // Makes a new picture at each call, because the pressed face gets additive blending that the
    // normal one must not share.
    auto face = [&] {
        RefPtr<EffSprite> picture = GetSprite(isOpen ? "ui_common_tap01.png" : "ui_common_tap02.png");
        _putTextScale(picture, center, whole(picture->height() / 2) + (isOpen ? 5 : 0), title, isOpen ? open : closed,
                      picture->width() - 20);
        return picture;
    };
    RefPtr<EffSprite> pressed = face();
    pressed->setBlend(Blend::additive());
    tab->setNormalImage(face());
    tab->setSelectedImage(pressed);
}

std::string timeSince(const _GAME_TIME& time) {
    return formatted(localizable("CFriendTableView_006"), getTimeToString(game().GetCurrentGTime(time)));
}

}  // namespace PopupParts
