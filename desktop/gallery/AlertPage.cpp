/*
 * Builds a gallery page with four kinds of alert pop-up in two rows of two, each made by its own
 * class, then scaled, moved and added to the page by `place`.
 */
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/BrownAlertPopupLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "desktop/gallery/Pages.h"
#include "engine/draw/Pictures.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

/// Pop-ups are as large as the window. Here they are half of that, so that four fit.
static void place(Layer* page, Popup* popup, float x, float y) {
    // At this scale a box of 773 by 524 takes about 371 by 252. The places below are 640 apart
    // across and 350 down, so such boxes do not touch.
    popup->setScale(0.48f);
    popup->setPosition(x, y);
    page->addChild(popup);
}

RefPtr<Layer> alertPage() {
    auto page = Layer::create();
    Pictures::addSheet("PopupUI.plist");

    auto question = CAlertPopupLayer::create(EAlertType::Question);
    question->setTitle("A question");
    question->setMessage("It closes with its buttons or the back key.");
    question->setOKCallback([] {});
    place(page, question, -320, 160);

    auto notice = CAlertPopupLayer::create(EAlertType::Notice);
    notice->setMessage("A notice has to be answered.\nThe back key does nothing until then.");
    place(page, notice, 320, 160);

    auto framed = AlertPopupLayer::create({773, 524}, "AlertPopupLayer", "With a box to draw on", CloseButton::Yes);
    place(page, framed, -320, -190);

    auto brown =
        BrownAlertPopupLayer::createWithSize({773, 504}, CloseButton::Yes, BrownAlertPopupLayer::Corners::Both);
    // This kind is created without a title, so its name is written onto the frame node.
    _putStr(brown->frameNode(), center, center, "BrownAlertPopupLayer", {.size = 40, .color = {240, 219, 195}});
    place(page, brown, 320, -190);
    return page;
}
