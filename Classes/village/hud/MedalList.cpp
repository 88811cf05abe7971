/*
 * Lays out a list of medal rows over a button as large as the screen. The rows and that button
 * both end in chosen_ with a kind of medal: a row passes its own, the button passes the kind that
 * was shown before. The counts are read from the game once, while the list is built.
 */
#include "Classes/village/hud/MedalList.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/hud/PictureCounter.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"

RefPtr<MedalList> MedalList::create(const CGlobalData& game, int shownKind, Callback<void(int)> chosen) {
    return makeWith<MedalList>(&MedalList::initWithKind, game, shownKind, std::move(chosen));
}

Sprite* MedalList::drawMedal(Node* panel, int kind) {
    return drawSprite(panel, medalPicture(kind), {.name = "Medal", .x = 0, .y = 20});
}

bool MedalList::initWithKind(const CGlobalData& game, int shownKind, Callback<void(int)> chosen) {
    constexpr std::string_view picture = "ui_main_gage_mini_bg.png";
    constexpr int kinds = 4;
    constexpr float gap = 10;
    chosen_ = std::move(chosen);

    auto everywhere = Node::create();
    everywhere->setContentSize(Director::size);
    SetButton(this, everywhere, nullptr, nullptr, choosing(shownKind),
              {.name = "BesideMedalsButton", .x = MidX, .y = MidY});

    Node* list = drawPanel(this, picture, {}, {138, 230}, {x, Height - 20});
    list->setAnchor(Anchor::top);
    // Row 0 repeats the shown kind, and the rows below it go through the kinds from 0. With
    // shownKind 2 they read 2, 0, 1, 2, 3, so the shown kind stands there twice.
    for (int row = 0; row <= kinds; ++row) {
        int kind = row == 0 ? shownKind : row - 1;
        RefPtr<MenuItemSprite> item = GetButtonImage(picture, choosing(kind), "");
        float y = list->height() - item->height() / 2 - static_cast<float>(row) * (item->height() + gap);
        addButton(list, item, {.name = formatted("MedalRow%d", row), .y = y});
        drawMedal(item, kind);
        PictureCounter::addTo(item, countMargin)->show(game.GetMedal(kind));
    }
    return true;
}

Callback<void(Node*)> MedalList::choosing(int kind) {
    return {this, [this, kind] { chosen_(kind); }};
}
