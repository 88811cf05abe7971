/*
 * Builds two gallery pages with the game's drawing helpers: a pop-up with buttons, a box and
 * texts, and a page of gauges, picture numbers, sprite looks and figures. Both add their sprite
 * sheets first and then place things at fixed points. Each helper gets the node it draws on, so
 * the returned page carries the whole tree.
 */
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/effects/EffSprite.h"
#include "desktop/gallery/Pages.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

// What the game's own screens are drawn with, on the pictures of the sample pack.

RefPtr<Layer> popupPage() {
    auto page = Layer::create();
    Pictures::addSheet("PopupUI.plist");
    Pictures::addSheet("MainUI.plist");

    // The closing function holds a plain pointer to the page. The page owns the pop-up and with it
    // this function, so a counted reference would make a ring that keeps both alive.
    Node* popup = getMakePopup(page, 960, 440, "Barracks", popupTag, 0, 0,
                               unowned([page = page.get()] { closePopup(page); }), 60);

    // While they are held, buttons show it in different ways.
    struct Look {
        Press press;
        const char* name;
    };
    // Four buttons, 232 apart, stand at 290, 522, 754 and 986.
    int x = 290;
    for (auto [press, name] : {Look{Press::Nothing, "usual"},
                               {Press::Grow, "grows"},
                               {Press::Light, "light"},
                               {Press::GrowAndLight, "both"}}) {
        MenuItemSprite* button =
            SetButton(popup, "ui_btn_common_pop_bg04.png", {},
                      {.name = "Button", .x = static_cast<float>(x), .y = 460, .z = frontZ, .press = press});
        _putStrShadow(button, center, center, name, {.size = 28, .outline = {50, 60, 20}, .kerning = 4}, 1);
        // Puts the button into its held state without a touch, so that the looks can be compared
        // in a still picture.
        button->selected();
        x += 232;
    }
    MenuItemSprite* disabled = SetButton(popup, "ui_btn_common_pop_bg04.png", {},
                                         {.name = "Button", .x = 290, .y = 360, .z = frontZ, .press = Press::Grow});
    _putStrShadow(disabled, center, center, "disabled", {.size = 28, .outline = {50, 50, 50}, .kerning = 4}, 1);
    // The label is already on the button here, so the helper gets it complete.
    drawDisableBtn(disabled);

    drawMakeBox(popup, 320, 120, 880, 300);
    // The text's width of 310 stays just under the box's 320, so that lines break before its edge.
    _putText(popup, 880, 295, "A text that does not fit on one line is wrapped in its box.", Style::onPaper,
             {.width = 310, .shrink = 2}, 1);

    _putStr(popup, 190, 220, "left", {.size = 24, .color = {70, 39, 13}, .align = Align::Left}, 1);
    _putStrShadow(popup, 370, 220, "with an outline",
                  {.size = 24, .color = {255, 237, 37}, .outline = {62, 59, 49}, .kerning = 4}, 1);
    _putTextScale(popup, 650, 220, "as narrow as it must be",
                  {.size = 24, .color = {70, 39, 13}, .align = Align::Right}, 170, 1);
    return page;
}

RefPtr<Layer> gaugePage() {
    auto page = Layer::create();
    for (const char* sheet : {"MainUI.plist", "QZ_Mid.plist", "PopupUI.plist", "EffectUI.plist"})
        Pictures::addSheet(sheet);

    addCaption(page, "gauges", {330, 480});
    int y = 620;
    // Bar and numbers are set by separate calls and need not agree: the bars stand at 30 and 75
    // percent, while both texts get 1000 of 1250, which is 80 percent.
    for (auto [percent, look] : {std::pair(30.0f, GaugeLook::Yellow), {75.0f, GaugeLook::LargeYellow}}) {
        Sprite* frame = drawSprite(page, "title_bar_background.png", {.x = 330, .y = y, .scale = 0.8f});
        _drawGage(frame, "title_bar_background_color.png", percent, {255, 180, 60});
        _drawGageInfo(frame, 1000, 1250, look);
        y -= 80;
    }

    addCaption(page, "numbers and short texts in pictures", {960, 480});
    _putImgNumBase(page, 960, 620, Align::Right, 1234567, "_base_num", 1, 0, 1);
    _putStrImg(page, 1060, 620, Align::Center, "12/30", "_base_num", 2);
    _putImgNumSize(page, 880, 540, Align::Left, 9876, "_number_", 32, 3, {}, Commas::No, DigitSize::Varied);

    addCaption(page, "looks: usual, grey, brighter", {250, 150});
    // The same picture three times, 100 apart in the order of the caption, so that only the look
    // differs.
    drawEffSprite(page, "ui_popup_close.png", {.x = 150, .y = 260});
    drawEffSprite(page, "ui_popup_close.png", {.x = 250, .y = 260})->setGray();
    EffSprite* bright = drawEffSprite(page, "ui_popup_close.png", {.x = 350, .y = 260});
    bright->setBright();
    bright->setBrightTo(0.4f);

    addCaption(page, "figures: an army's grades, heroes with a weapon", {860, 150});
    // The grades are 0, 2 and 4, for figures at 560, 640 and 720.
    for (int i = 0; i < 3; ++i) setArmySkin(drawSkeleton(page, "WarUnit001", 560 + 80 * i, 200, 1, 0), 2 * i);
    // The number picks both figure and weapon: HeroUnit01 to HeroUnit03 stand at 880, 1020 and
    // 1160, each with the weapon of its own number.
    for (int hero = 1; hero <= 3; ++hero)
        setEquipBaseItem(drawSkeleton(page, formatted("HeroUnit%02d", hero), 740 + 140 * hero, 200, 1, 0), hero);
    return page;
}
