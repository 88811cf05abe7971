/*
 * Fills gallery pages with cards, icons, prices, timers and two pop-ups, made by the game's own
 * drawing functions. Each page relies on `startGame`, which loads tables and pictures and then
 * sets the player's level, gold and cash. That state is shared by the pages, so the amounts are
 * set anew for each one. Cards and prices are drawn while the page is being made, whereas the two
 * pop-up pages put their work off through `pageThen`.
 */
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/SpriteSheets.h"
#include "Classes/data/tables/TableIds.h"
#include "desktop/gallery/Pages.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"

// What the game draws of its own account: cards, equipment, prices, and what the player lacks.

CGlobalData& startGame() {
    game().loadImageList(CGlobalData::Load::Everything);
    for (const char* sheet : {"ShopUI.plist", "GuildLayer_Texture_01.plist"}) Pictures::addSheet(sheet);
    SpriteSheets::loadVillage();
    game().SetLevel(12);
    // The prices page leans on this amount: a price of 1500 can just be paid, and one of 1501
    // cannot.
    game().SetGold(1500);
    game().SetCash(300);
    return game();
}

static RefPtr<CArmyData> armyOf(int id, int grade, int level) {
    auto army = make<CArmyData>();
    army->initData(id, grade, level);
    return army;
}

RefPtr<Layer> cardsPage() {
    CGlobalData& game = startGame();
    auto page = Layer::create();

    addCaption(page, "army cards", {300, 660});
    // `armyOf` takes id, grade and level, so this is army 1 at grade 1 and level 7. The card is
    // drawn onto the frame that `drawSprite` returns.
    getCardIMG(drawSprite(page, "ui_card_frame_00.png", {.x = 160, .y = 460}), armyOf(1, 1, 7));
    getCardIMG(drawSprite(page, "ui_card_frame_00.png", {.x = 440, .y = 460}), armyOf(501, 6, 40));

    addCaption(page, "armies in slots: usual, locked, beyond the highest level", {900, 660});
    int x = 680;
    for (const RefPtr<CArmyData>& army : {armyOf(1, 0, 3), armyOf(2, 3, 12), armyOf(3, 5, 99)}) {
        // The armies stand at 680, 880 and 1080, so this locks the second one. A change of the
        // start or the step has to change 880 too.
        army->locked = x == 880;
        drawArmySlotIcon(drawSprite(page, "ui_army_slot_bg.png", {.x = x, .y = 570}), army);
        x += 200;
    }

    addCaption(page, "equipment: large, small", {760, 470});
    CEquipItem* sword = game.AddEquipItem(11018, CGlobalData::Quests::Ignore, 7);
    CEquipItem* armour = game.AddEquipItem(12006, CGlobalData::Quests::Ignore, 8);
    // The 7 is the one given with the sword above. The armour has 8, which is not listed, so only
    // the sword counts as new.
    game.newsInfo->newItemKeys = {7};
    // Either item may be null. Its box is then left out too, since it is drawn within the same
    // call as the icon.
    if (sword) sword->level = 3;
    if (sword) drawItemIcon(drawSprite(page, "ui_hero_list_box.png", {.x = 680, .y = 350}), sword, ItemSlot::Large);
    if (armour) drawItemIcon(drawSprite(page, "ui_hero_itembox.png", {.x = 840, .y = 350}), armour, ItemSlot::Small);

    addCaption(page, "players", {1080, 470});
    Node* left = drawPlainBox(page, {300, 110}, {1080, 390}, Color3{});
    drawUserInfo(left, 12, Civil::Asia, "", "Ironbeard", PhotoSide::Left);
    Node* right = drawPlainBox(page, {300, 110}, {1080, 270}, Color3{});
    drawUserInfo(right, 34, Civil::America, "", "Windfoot", PhotoSide::Right);

    addCaption(page, "icons", {640, 180});
    // Sixteen icons, 77 apart, reach from 60 to 60 + 15 * 77 = 1215.
    x = 60;
    for (Icon icon : {Icon::Gold, Icon::Food, Icon::Cash, Icon::Item, Icon::Villager, Icon::Shield, Icon::Experience,
                      Icon::ActionPoints, Icon::GuildCoins, Icon::AttackPoints, Icon::Defence, Icon::Crevice,
                      Icon::Attack, Icon::Life, Icon::GoldAndFood, Icon::Ranking}) {
        drawSprite(page, GetItemIcon(icon), {.x = x, .y = 110});
        x += 77;
    }
    return page;
}

RefPtr<Layer> pricesPage() {
    startGame();
    auto page = Layer::create();
    // The rows below are filled in by position, so the order of the fields matters. A row that
    // stops after the amount can be bought and has no sale.
    struct Price {
        const char* name;
        Currency currency;
        int64_t amount;
        CanBuy canBuy = CanBuy::Yes;
        int sale = 0;
    };
    constexpr Price prices[] = {
        {"usual", Currency::Gold, 1500},
        {"not enough", Currency::Gold, 1501},
        {"more than fits", Currency::Food, 99'000},
        {"disabled", Currency::Cash, 120, CanBuy::No},
        {"sale", Currency::Cash, 1000, CanBuy::Yes, 25},
        {"great sale", Currency::Gold, 12'000, CanBuy::Yes, 50},
        {"medals", Currency::Medal2, 5},
        {"weapon points", Currency::WeaponPoints, 300},
    };
    // The 8 is the number of rows in `prices` and has to follow it.
    for (int i = 0; i < 8; ++i) {
        // Four prices stand in a row: number 5 is in column 1 of the lower row, at 170 + 310 = 480
        // across and 420 up.
        Vec2 place{170.0f + 310 * static_cast<float>(i % 4), i < 4 ? 580.0f : 420.0f};
        const Price& price = prices[i];
        drawBuyBtnIMG(SetButton(page, "ui_buy_btn.png", {}, {.name = "Button", .x = place.x, .y = place.y, .z = 1}),
                      price.currency, price.amount, price.canBuy, price.sale);
        addCaption(page, price.name, place - Vec2{0, 65});
    }

    addCaption(page, "finish now: usual, not enough, a longer price, not now, sale", {420, 150});
    float x = 120;
    // The first element names the type for the whole list, so the others can do with braces alone.
    for (const Price& price : {Price{"", Currency::Cash, 35},
                               {"", Currency::Cash, 1000},
                               {"", Currency::Gold, 123'456},
                               {"", Currency::Cash, 1000, CanBuy::No},
                               {"", Currency::Cash, 80, CanBuy::Yes, 40}}) {
        drawNowBtnIMG(SetButton(page, "ui_sub_btn-finish.png", {},
                                {.name = "Button", .x = x, .y = 250, .z = 1, .press = Press::Grow}),
                      price.currency, price.amount, price.canBuy, price.sale);
        x += 150;
    }
    addCaption(page, "timers", {1050, 150});
    drawTimerIMG(drawPanel(page, "ui_pricebox.png", {}, {240, 60}, {1050, 280}), 5000);
    // The same panel with 0, to show what a timer draws when no time is left.
    drawTimerIMG(drawPanel(page, "ui_pricebox.png", {}, {240, 60}, {1050, 210}), 0);
    return page;
}

/// The pop-up stands on the running scene, so the page shows it when it is there.
static RefPtr<Layer> pageThen(void (*show)(CGlobalData&)) {
    auto page = Layer::create();
    // The page is returned empty, and `startGame` waits as well until the call comes. `show` is a
    // plain function pointer, so the lambdas passed to `pageThen` cannot capture anything.
    Director::runLater(page.get(), [show] { show(startGame()); });
    return page;
}

RefPtr<Layer> shortagePage() {
    return pageThen([](CGlobalData& game) { game.drawNeedBuyPopup({}, {}, Lack::Gold, 1000); });
}

RefPtr<Layer> overflowPage() {
    return pageThen([](CGlobalData& game) { game.checkAddOverResource(RESOURCE_TYPE::Gold, 5000, {}, nullptr); });
}
