/*
 * Checks the layers that other screens are built on: one that clips its children, one that holds
 * back touches, a list with several items in a row, and the loading gauge. Clipping is judged by
 * the pixels of a small drawing, the touches by a listener below the layer, and the other two by
 * their numbers and positions. Where something moves or leaves with a delay, frames have to pass
 * between the call and the check.
 */
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/common/drawing/ClippingLayer.h"
#include "Classes/common/popups/CLoadingGageLayer.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "tests/Classes/common/DrawingTest.h"
#include "tests/engine/draw/Drawn.h"

class BaseLayersTest : public DrawingTest {};

TEST_F(BaseLayersTest, ClipsToARectangleOfTheScreen) {
    auto layer = ClippingLayer::create();
    layer->setPosition(2, 0);
    layer->addChild(ColorLayer::create(red));
    EXPECT_EQ(Drawn(20, 10, layer).at(19, 9), red);
    // The area covers x from 4 to 9 and y from 4 to 5, so 10 and 6 are the first places outside.
    // It is counted from the corner of the screen, since the layer's own shift by 2 doesn't move
    // it.
    layer->setClip(4, 4, 6, 2);
    Drawn drawn(20, 10, layer);
    EXPECT_EQ(drawn.at(4, 4), red);
    EXPECT_EQ(drawn.at(3, 4), nothing);
    EXPECT_EQ(drawn.at(10, 4), nothing);
    EXPECT_EQ(drawn.at(4, 6), nothing);
    // A width of 0 hides everything; it doesn't switch the clipping off.
    layer->setClip(0, 0, 0, 10);
    EXPECT_EQ(Drawn(20, 10, layer).at(0, 0), nothing);
}

TEST_F(BaseLayersTest, KeepsTouchesFromWhatLiesBelow) {
    int heard = 0;
    TouchListener* below = scene->addTouchListener();
    below->began = unowned([&](Touch&) {
        ++heard;
        return true;
    });
    auto reaches = [&](Vec2 place) {
        heard = 0;
        tap(place);
        return heard > 0;
    };
    auto layer = CNoneInteractionLayer::create();
    scene->addChild(layer);
    EXPECT_FALSE(reaches({10, 10}));
    layer->setIgnoreInteraction(false);
    EXPECT_TRUE(reaches({10, 10}));

    layer->setIgnoreInteraction(true);
    layer->setIgnoreContentSize(false);
    layer->setContentSize({100, 100});
    layer->setPosition(200, 200);
    // The offset shifts the blocked area from 200–300 to 210–310, so 305 is held back while 205,
    // inside the layer itself, gets through.
    layer->setIgnoreOffset({10, 0});
    EXPECT_FALSE(reaches({305, 250}));
    EXPECT_TRUE(reaches({315, 250}));
    EXPECT_TRUE(reaches({205, 250}));

    layer->setIgnoreContentSize(true);
    layer->removeFromParent();
    frames(30);
    // The second call must not start the wait again: 30 and 32 frames together are just over a
    // second. Until then the layer still holds touches back.
    layer->removeFromParent();
    EXPECT_FALSE(reaches({10, 10})) << "it takes a second to leave";
    frames(32);
    EXPECT_FALSE(layer->parent());
    EXPECT_TRUE(reaches({10, 10}));
    scene->addChild(layer);
    EXPECT_FALSE(reaches({10, 10}));
    // After its return the layer has to wait its full second once more.
    layer->removeFromParent();
    frames(62);
    EXPECT_FALSE(layer->parent());
}

TEST_F(BaseLayersTest, AListHasSeveralItemsInACell) {
    auto list = make<CMyTableView>();
    scene->addChild(list);
    // Items are rounded up to full rows of four: 10 need three cells, 8 need two and 0 need none.
    // The single child shows that each call replaces the table before it.
    for (auto [items, cells] : {std::pair(10, 3), {8, 2}, {0, 0}}) {
        list->setTableView({400, 300}, {10, 20}, {400, 100}, items, 4, ScrollDirection::Vertical);
        EXPECT_EQ(list->numberOfCells(list->tableView()), cells);
        EXPECT_EQ(list->children().size(), 1);
    }
    // The 7 counts cells and not items: seven cells of 100 make the height of 700 after the
    // reload.
    list->setMaxSell(7);
    list->tableView()->reload();
    EXPECT_EQ(list->tableView()->innerSize(), Size(400, 700));
    EXPECT_EQ(list->itemsPerRow(), 4);
}

TEST_F(BaseLayersTest, TheLoadingGaugeFills) {
    addPicture("title_bar_background.png", 500, 40);
    addPicture("title_bar_background_color.png", 400, 20);
    addPicture("title_star_icon.png", 50, 50);
    auto gauge = CLoadingGageLayer::create();
    scene->addChild(gauge);
    EXPECT_TRUE(backKey().ignoresKey());
    Node* bar = gauge->children()[0];
    Node *fill = bar->children()[0]->children()[0], *star = bar->children()[1];
    // The empty fill lies its whole width of 400 to the left.
    EXPECT_EQ(fill->position(), Vec2(-400, 0));
    EXPECT_EQ(star->position(), Vec2(50, 20));

    gauge->setGagePercent(20);
    // This comes before the first move has had a frame, so the fill jumps to the end of that move,
    // -400 + 80 = -320, and goes on from there to -200. The star covers the same distance, from 50
    // to 250.
    gauge->setGagePercent(50);
    EXPECT_EQ(fill->position(), Vec2(-320, 0)) << "from where the last move would have ended";
    frames(61);
    EXPECT_EQ(fill->position(), Vec2(-200, 0));
    EXPECT_EQ(star->position(), Vec2(250, 20));
    gauge->removeLoadingGage();
    EXPECT_FALSE(backKey().ignoresKey());

    Pictures::removeEverything();
    // Nothing is compared here; the gauge just has to get through without its pictures.
    CLoadingGageLayer::create()->setGagePercent(10);
}
