/*
 * Puts a question together from a brown pop-up, a box with the texts, and two buttons. Both
 * answers go through the same steps: sound, close, then the callback they were given. The pop-up
 * is shown only after everything has been drawn on it.
 */
#include "Classes/office/BrownQuestion.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/BrownAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/text/RichText.h"

SPopupLayer* Office::showBrownQuestion(std::string_view title, std::string_view message, Callback<void()> yes,
                                       std::string_view warning) {
    BrownAlertPopupLayer* popup = BrownAlertPopupLayer::createWithSize({772, 504});
    Node* frame = popup->frameNode();
    Node* box =
        drawPanel(frame, "ui_hero_markcount_box.png", {}, {700, 264}, frame->contentSize().middle() + Vec2{0, 15});
    box->setColor({190, 180, 168});
    _putTextScale(box, center, box->height() + 40, title, {.size = 45, .color = {240, 219, 195}}, 650);
    Vec2 middle = box->contentSize().middle();
    // Alone, the message stands at half the box's height of 264, at y = 132. With a warning it
    // moves up to 198, and the warning takes y = 52.
    _putStrRich(box, middle.x, warning.empty() ? middle.y : middle.y + 66, message,
                {.size = 35, .color = {209, 158, 98}}, {.width = 640})
        ->setLineSpacing(4);
    if (!warning.empty())
        _putStrRect(box, center, middle.y - 80, warning, {.size = 24, .color = {255, 110, 100}}, {640});

    auto drawAnswer = [&](std::string_view name, const ButtonPicture& picture, float part, int sound,
                          Callback<void()> goOn) {
        // Captured by value, since the press comes long after these parameters are gone. Cancel
        // passes an empty callback, which is called without a test, so this relies on Callback
        // allowing that.
        auto answer = [popup, sound, goOn] {
            game().PlayEffect(sound);
            popup->close();
            goOn();
        };
        // Below the box, at x = 210 and x = 490 of its 700.
        SetButton(box, picture, {popup, answer},
                  {.name = name, .x = box->width() * part, .y = -60, .z = OfficeZ::Panel});
    };
    drawAnswer("CancelButton", {"ui_buy_btn03.png", "popup-txt-cancel.png"}, 0.3f, Effect::Close, {});
    drawAnswer("OKButton", {"ui_buy_btn02.png", "popup-txt-yes.png"}, 0.7f, Effect::Button, yes);

    popup->show(BackCode::Confirmation);
    return popup;
}
