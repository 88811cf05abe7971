/*
 * Shows the game's own widgets and effects on four pages, outside the screens that normally use
 * them. The page functions first call startGame(), then fill a layer through small helpers. The
 * controls page also writes sample values into the shared game state, and its last widget reads
 * the hero stored there, so the order of its calls matters. Callbacks use bare pointers to labels
 * on the same page.
 */
#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/Components/Menu/CLeadTimer.h"
#include "Classes/Components/Menu/CRewardHorizontalListNode.h"
#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/Components/Menu/CTabButtonNode.h"
#include "Classes/Components/Menu/RScrollViewController.h"
#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"
#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/Components/Menu/TouchAreaMenu.h"
#include "Classes/Shake/CBright.h"
#include "Classes/Shake/ClipTo.h"
#include "Classes/Shake/Shake.h"
#include "Classes/ShatteredSprite/ShatteredSprite.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/effects/ActionSprite.h"
#include "Classes/common/effects/ArmyCardBackendEffectNode.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/FrontRotateSprite.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/effects/ShaderLayer.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "desktop/gallery/Pages.h"
#include "engine/data/Format.h"

// The game's own widgets and effects.

namespace {

// Puts sample values into the game state before the buttons are made. It also replaces the hero
// list and the current hero, which controlsPage() uses afterwards.
void drawPointGauges(Node* page, CGlobalData& game) {
    using UiType = ActingButtonItem::UiType;
    game.heroList = {make<CHeroData>()};
    game.currentHero = game.heroList.front();
    game.currentHero->initData(1, 5);
    game.currentHero->actingPoints = 42;
    // Both charge times are set to now, so no waiting time has passed when the page opens.
    game.currentHero->lastActingTime = game.GetGameTime();
    game.userPoint->attackActPoint = 7;
    game.userPoint->attackActChargeTime = game.GetGameTime();
    game.userPoint->stagePoint = 4;
    game.timeCrevicePlayCount = 3;

    addCaption(page, "action points, the same without a gauge, attacks, defences, time crevice", {640, 535});
    int x = 170;
    // The five buttons stand 240 apart, from x 170 to 1130.
    for (UiType type : {UiType::Acting, UiType::ActingSmall, UiType::AttackAct, UiType::Defence, UiType::TimeCrevice}) {
        ActingButtonItem::createWithParentNode(page, -1, type, [] {}, {.name = "ActingButton", .x = x, .y = 600});
        x += 240;
    }
}

// Makes one face of a tab: a picture with the text in its middle.
RefPtr<MenuItem> tabLook(std::string_view picture, std::string_view text, Color4 color) {
    auto look = MenuItemSprite::fromPicture(picture);
    _putStr(look, center, center, text, {.size = 24, .color = color});
    return look;
}

void drawTabs(Node* page) {
    Label* shown = _putStr(page, 250, 400, "tab 0", Style::plain);
    auto bar = CTabButtonNode::create();
    // The label is made before the bar because the callback writes the number of the chosen tab
    // into it.
    bar->tabChangeCallback = {shown, [shown](int tab) { shown->setText(formatted("tab %d", tab)); }};
    // A tab is a toggle with two faces, white text for its first state and dark text for its
    // second.
    for (const char* text : {"Daily", "Weekly", "Monthly"})
        bar->addChild(MenuItemToggle::create(
            {tabLook("00_common_tap06.png", text, white), tabLook("00_common_tap05.png", text, {51, 39, 24})}));
    // Lining up works on the children present, so it comes after the loop.
    bar->alignHorizontally();
    bar->setPosition(250, 460);
    page->addChild(bar);
}

void drawPressEffect(Node* page) {
    addCaption(page, "swells under the finger; only its left half takes touches", {250, 250});
    auto button = SelectCallbackMenuItemSprite::create(GetSprite("ui_buy_btn.png"), nullptr, {});
    button->swellUnderFinger();
    button->setPosition(250, 310);
    // The touch area reaches from x 0 to 250 and the button's centre is at 250, so the area ends
    // in the middle of the button.
    page->addChild(TouchAreaMenu::createWithArray({button}, {0, 0, 250, Height}));
}

void drawCountdown(Node* page, const CGlobalData& game) {
    addCaption(page, "a job of two hours", {250, 110});
    Label* left = _putStr(page, 250, 150, "", Style::outlined.sized(28));
    // 7200 seconds are two hours. The label starts empty and gets its text from the tick callback
    // alone, which is therefore set before the timer starts. Starting at the current game time
    // leaves the full two hours to run.
    auto timer = CLeadTimer::createWithLeadTimeSec(7200);
    timer->tickCallback = {
        left, [left](int seconds) { left->setText(getTimeToSecString(seconds, ClockText::HoursMinutesSeconds)); }};
    timer->startTimer(game.GetGameTime());
    page->addChild(timer);
}

// Opens the lists of a sort node right away, without a touch. The cast is not checked, so every
// child of the node must be a SelectBoxNode.
void addOpened(Node* page, AbstractionSortNode* node, float x) {
    node->setPosition(x, 430);
    page->addChild(node);
    for (Node* box : node->children()) static_cast<SelectBoxNode*>(box)->showListBox();
}

void drawRewardIcons(Node* page) {
    // Only the kind has to be given; the rest defaults to 0. The loop below unpacks the members by
    // position, so their order here must match the names there.
    struct Reward {
        int kind, subType = 0, itemId = 0, rank = 0;
    };
    constexpr Reward rewards[] = {{1},    {2},     {3},    {4, 0, 2, 3}, {5, 0, 11018}, {6, 0, 1}, {7, 2}, {7, 3},
                                  {7, 6}, {7, 15}, {8, 2}, {8, 3},       {8, 5},        {8, 15},   {9, 1}, {9, 4},
                                  {10},   {12},    {13},   {19},         {22},          {23},      {25},   {26}};
    int place = 0;
    for (auto [kind, subType, itemId, rank] : rewards) {
        auto icon = CRewardIconNode::createWithRewardInfo(MAIL_GIFT_TYPE{kind}, subType, itemId, rank,
                                                          CRewardIconNode::Badge::Shown);
        // Twelve icons fill a row. Place 13 is the second of the second row: x is 68 + 1 * 104 =
        // 172 and y is 600 - 1 * 140 = 460.
        drawSprite(page, icon, {.x = 68 + place % 12 * 104, .y = 600 - place / 12 * 140});
        // Reads the position that drawSprite() has just set, so it must follow it.
        addCaption(page, formatted("%d, %d", kind, subType).c_str(), icon->position() - Vec2{0, 68});
        ++place;
    }
}

// Lays out sample rewards in one row and returns the list, so that the caller can reach into its
// slots.
CRewardHorizontalListNode* addRewardList(Node* page, CRewardHorizontalListNode::Kind kind, int columns, int y) {
    auto reward = [](int type, int id, int rank) { return Value::map({{"Type", type}, {"ID", id}, {"Rank", rank}}); };
    Value rewards = Value::list({reward(0, 1, 0), reward(1, 11018, 2), reward(2, 3, 4), reward(3, 0, 0)});
    // Four rewards are enough for the fixed list of five columns; the list of seven gets three
    // more and so has seven.
    if (columns > 5)
        for (int more = 0; more < 3; ++more) rewards.add(reward(4, 0, 0));
    auto list = CRewardHorizontalListNode::createWithValueVector(rewards, 1, columns, kind);
    list->drawList();
    drawSprite(page, list, {.x = 800, .y = y});
    return list;
}

// The grade is what differs between the two cards. The effect becomes a child of the card and so
// shares its place and its scale of 0.8.
void drawGlowingCard(Node* page, int grade, int x) {
    auto army = make<CArmyData>();
    army->initData(2, grade, 30);
    Sprite* card = getCardIMG(page, army);
    card->setPosition(static_cast<float>(x), 430);
    card->setScale(0.8f);
    card->addChild(ArmyCardBackendEffectNode::create(card, army));
}

/// Breaks the picture anew every few seconds.
void drawShattering(Node* page) {
    // Clears the last pieces before adding new ones, so they never pile up. The node comes in as a
    // parameter because it is the one running the action.
    auto shatter = [](Node* holder) {
        holder->removeAllChildren();
        auto pieces = ShatteredSprite::shatterWithSprite(GetSprite("ui_opening_01.png"), 5, 7, 10, 0.1f,
                                                         ShatteredSprite::Flight::Radial);
        pieces->run(act::fadeOut(1.5f));
        holder->addChild(pieces);
    };
    auto holder = Node::create();
    // The scale sits on the holder, so it also applies to pieces made later.
    drawSprite(page, holder, {.x = 1040, .y = 430, .scale = 0.26f});
    // The pieces fade for 1.5 seconds of a round of 1.93, which leaves about 0.4 seconds of empty
    // space. As the wait comes first, nothing is seen until the first round is over.
    holder->run(act::forever(act::sequence({act::wait(1.93f), act::call(shatter)})));
    addCaption(page, "shattered", {1040, 260});
}

// Puts a picture above its caption and returns it, so that the caller can run an effect on it.
Sprite* drawSample(Node* page, std::string_view picture, const char* caption, float x) {
    addCaption(page, caption, {x, 40});
    return drawSprite(page, picture, {.x = x, .y = 120});
}

}  // namespace

RefPtr<Layer> controlsPage() {
    CGlobalData& game = startGame();
    auto page = Layer::create();
    drawPointGauges(page, game);
    drawTabs(page);
    drawPressEffect(page);
    drawCountdown(page, game);
    addOpened(page, ArmySortNode::createWithType(AbstractionSortNode::SORT_BASIC_TYPE, 3), 570);
    addOpened(page, SelectAllNode::createWithType(2, SelectAllNode::Kind::Armies), 875);
    // Needs the current hero that drawPointGauges() has set, so this must stay after that call.
    addOpened(page, EquipItemSortNode::createWithType(2, 6, 0, game.currentHero), 1040);
    return page;
}

RefPtr<Layer> rewardsPage() {
    using Kind = CRewardHorizontalListNode::Kind;
    startGame();
    auto page = Layer::create();
    drawRewardIcons(page);
    addCaption(page, "a fixed list; one slot is held", {250, 240});
    // Puts the slot into its pressed look without a touch. The slot is found by name, which works
    // because the list has already been drawn.
    addRewardList(page, Kind::Fixed, 5, 240)->findBelow<MenuItem>("RewardSlot_1")->selected();
    addCaption(page, "a list that scrolls", {250, 90});
    addRewardList(page, Kind::Scrolling, 7, 90);
    return page;
}

RefPtr<Layer> cardEffectsPage() {
    startGame();
    auto page = Layer::create();
    drawGlowingCard(page, 3, 220);
    drawGlowingCard(page, 5, 600);
    drawShattering(page);

    constexpr std::string_view coin = "ui_main_icon_gold.png";
    drawSample(page, coin, "shaken", 100)->run(act::forever(TargetPositionShake::actionWithDuration(1, 6)));
    Sprite* bright = drawSample(page, coin, "brighter", 300);
    setBright(bright);
    bright->run(act::forever(act::sequence({CBright::create(3, 1), CBright::create(1, 0)})));
    Sprite* bar = drawSample(page, "ui_buy_btn.png", "clipped", 500);
    // The clip closes to a width of 0 at full height and then opens to the full width again, so a
    // round ends as it began.
    bar->run(act::forever(
        act::sequence({ClipTo::create(4, 0, bar->height()), ClipTo::create(1, bar->width(), bar->height())})));

    // One blink takes 0.6 seconds, half of it fading out and half fading in; startAction() below
    // sets it going.
    auto lamp = ActionSprite::createWithSpriteFrameName(coin, act::sequence({act::fadeOut(0.3f), act::fadeIn(0.3f)}),
                                                        act::fadeOut(0));
    drawSprite(page, lamp, {.x = 700, .y = 120});
    lamp->startAction();
    addCaption(page, "blinking", {700, 40});

    auto star = FrontRotateSprite::create("shooting.png", 180);
    star->setPosition(850, 90);
    // The second move ends at the star's starting point, so the loop runs without a jump.
    star->run(act::forever(act::sequence({act::moveTo(3, {1000, 180}), act::moveTo(3, {850, 90})})));
    page->addChild(star);
    addCaption(page, "head first", {900, 40});

    auto gray = ShaderLayer::create("CSGray.fsh", "gray.vsh");
    // Picture and caption are both added to the shader layer instead of the page, so the program
    // covers them both.
    drawSample(gray, coin, "a grey layer", 1130);
    page->addChild(gray);
    return page;
}

RefPtr<Layer> scrollControllerPage() {
    startGame();
    auto map = Layer::create();
    // The two halves of the map lie side by side, each stretched to one screen, and together fill
    // the content width of two screens set below.
    for (int half : {0, 1})
        stretchTo(drawSprite(map, formatted("stageMap_01_%02d.png", half + 1), {.x = MidX + half * Width}), Width,
                  Height);

    auto controller = RScrollViewController::create();
    controller->setScrollViewSize({Width, Height});
    controller->setScrollViewContentSize({2 * Width, Height});
    controller->setScrollDirection(RScrollViewControllerDirection::Horizontal);
    controller->setScrollViewBackgroundLayer(map);
    // The items stand 400 apart, from x 200 to 2200, and so spread over both halves of the map.
    for (int i = 0; i < 6; ++i) {
        auto item = make<RScrollViewItem>();
        item->setContentSize({120, 120});
        item->setPosition(static_cast<float>(200 + 400 * i), 300);
        item->testTouchAreaDraw();
        _putStr(item, center, center, formatted("item %d", i), Style::outlined);
        controller->addScrollViewItem(item);
    }
    // A negative x moves the content left, here by half a screen. The sizes and the direction are
    // set before this.
    controller->scrollBy({-MidX, 0}, RScrollViewController::Motion::Animated);

    auto page = Layer::create();
    page->addChild(controller->getScrollView());
    // The page has only the scroll view as a child. The controller is kept separately, or it would
    // lose its last reference here when the function returns.
    page->keep(controller);
    return page;
}
