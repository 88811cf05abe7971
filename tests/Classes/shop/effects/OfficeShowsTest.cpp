/*
 * Runs the shows that follow work in the office, such as enchanting, combining, levelling,
 * breaking down and crafting, and checks that they finish once and leave the screen and the back
 * key as they should. Some shows are pushed as a scene of their own and have to be popped by the
 * test if no button ends them; others are added to the village as a child. Results are read from
 * named nodes, from the counter of ends and from the requests sent. The lock on the back key is
 * shared with the rest of the game, so tests of the added shows look at it too.
 */
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/crafting/weapons/CWeaponMakeEffectLayer.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/shop/effects/ShowTest.h"

using OfficeShowsTest = ShowTest;

TEST_F(OfficeShowsTest, AnEnchantmentBeginsWithTheOldLevelAndShowsItsResultOnce) {
    // The item handed in already has its new level, 4, so the show has to begin one below it, at
    // +3, and change to +4 with the result.
    EffectScene::push()->drawItemUpgradeEffect(true, item(2, 4), item(1));
    ASSERT_TRUE(play("wait 0.5\nexpect +3\nback\npress SkipButton\nexpect +4\ngone SkipButton\nwait 2"));
    // A weak reference notices if the result is built a second time: the first button would then
    // be gone after the wait, even if an equal one stood in its place.
    WeakPtr<Node> ok = all("OKButton").at(0);
    ASSERT_TRUE(play("wait 4"));
    EXPECT_TRUE(ok);
}

TEST_F(OfficeShowsTest, TheSecondResultIsOfferedOnlyForLessThanThePlayerHas) {
    int cash = static_cast<int>(game().GetCash());
    // The price must be below the cash, not equal to it: with 500 cash, 499 is offered and 500 is
    // not. A price of -1 means that no second result is on offer, although it is less than the
    // cash.
    for (auto [price, offers] : {std::pair{cash - 1, 1u}, {cash, 0u}, {-1, 0u}}) {
        EffectScene* effect = pushWithArmies(4);
        effect->retryPrice = price;
        effect->drawArmyCompound();
        ASSERT_TRUE(play("press SkipButton\nwait 7"));
        EXPECT_EQ(all("RetryButton").size(), offers) << price;
        EXPECT_EQ(all("OpenCard0").size(), 1u);
        // None of the show's closing buttons was pressed, so its scene has to be taken away before
        // the next case.
        Director::popScene();
    }
}

TEST_F(OfficeShowsTest, ARefusedPaymentOrChoiceStaysOnItsStep) {
    EffectScene* effect = pushWithArmies(2);
    effect->retryPrice = 50;
    effect->explosionArmyCompound(EffectScene::Results::One);
    // Both requests are made to fail once. Backing out of the payment question sends nothing.
    // After the failed payment, and again after the failed choice, the same step has to be usable,
    // so the card is still there at the end.
    ASSERT_TRUE(play(R"(trouble ArmyGradeUpRetry result=1
        trouble ChooseArmyGradeUpRetryInfo result=1
        press RetryButton
        back
        gone popup
        asked ArmyGradeUpRetry 0
        press RetryButton
        press OKButton
        expect *ErrorCode*
        press OKButton
        press OKButton
        expect *ErrorCode*
        press OKButton
        expect OpenCard0
        asked ArmyGradeUpRetry 1
        asked ChooseArmyGradeUpRetryInfo 1)"));
    Director::popScene();

    effect = pushWithArmies(2);
    // Starts in the state where two results are already waiting for a choice, as after a payment
    // that was made earlier.
    effect->retryChoiceMode = true;
    effect->drawArmyCompound();
    // The count of 2 includes the one request from the first half of the test. Keeping the second
    // card sent the other; keeping the first only opens its question and has not sent anything
    // yet.
    ASSERT_TRUE(play(R"(expect OpenCard1
        press OKButton
        press KeepSecondButton
        press OKButton
        expect *ErrorCode*
        press OKButton
        press KeepFirstButton
        expect popup
        asked ChooseArmyGradeUpRetryInfo 2)"));
}

TEST_F(OfficeShowsTest, MaterialsStandInCentredRowsOfFive) {
    auto effect = EffectScene::create();
    village->addChild(effect, 6000);
    for (int i = 0; i < 6; ++i) effect->setArmyData(army(0));
    effect->drawArmyLevelUpEffect();
    // The cards are 145 apart around 640, so a full row starts at 640 - 2 * 145 = 350. The sixth
    // stands alone in the middle of the next row, 152 below.
    EXPECT_EQ(placesOf("MaterialCard"),
              (std::vector<Vec2>{{350, 522}, {495, 522}, {640, 522}, {785, 522}, {930, 522}, {640, 370}}));
    EXPECT_TRUE(backKey().locked);
}

TEST_F(OfficeShowsTest, BreakingDownEndsOnceAndLeavesNothingAlsoWithoutCardsOrTargets) {
    auto screen = Layer::create();
    village->addChild(screen, 6000);
    // The only target given is for id 1, so a card with id 2 has nowhere to fly to. The end
    // callback adds to the same counter in both calls.
    auto crack = [&](std::vector<int> targetIds) {
        std::vector<EffectScene::Cracked> cards;
        for (int id : targetIds) cards.push_back({drawSprite(nullptr, "ui_army_slot_bg.png"), id});
        auto effect = EffectScene::create();
        screen->addChild(effect);
        effect->showCrackEffect({135, 171}, cards, {{1, {800, 90}}}, countEnd(), EffectScene::CrackKind::Armies);
    };
    // With no cards the end is reported within the call itself, before a frame has passed, and the
    // back key is not left locked.
    crack({});
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(backKey().locked);

    crack({1, 2});
    // Two cards but one star: the card without a target is still broken down, just without a star.
    ASSERT_EQ(all("ShootingStar").size(), 1u);
    // Keeps the star alive so that its last position can be read after the show has removed it.
    RefPtr<Node> star = all("ShootingStar")[0];
    ASSERT_TRUE(play("wait 3.1"));
    EXPECT_EQ(star->position(), (Vec2{137, 90}));
    // The star has arrived but the end is not reported yet. It follows within the next 0.3
    // seconds, so the caller goes on only after the flight is over.
    EXPECT_EQ(ends, 1);
    ASSERT_TRUE(play("wait 0.3"));
    EXPECT_EQ(ends, 2);
    EXPECT_TRUE(screen->children().empty());
    EXPECT_EQ(village->position(), Vec2{});
}

TEST_F(OfficeShowsTest, ANobleIsRevealedAlsoByAnAnimationWithoutEvents) {
    for (bool hasEvents : {true, false}) {
        EffectScene* effect = pushWithArmies(0);
        effect->drawMakeNoblesEffect(army(6, 501));
        // Normally an event in the animation triggers the reveal. Taking the listener from the
        // skeletons imitates an animation that has no such event.
        if (!hasEvents)
            effect->forEach([](Node& node) {
                if (auto* figure = dynamic_cast<Skeleton*>(&node)) figure->setEventListener({});
            });
        ASSERT_TRUE(play("wait 5\nback"));
        // After 5 seconds the event has brought the result, while without it the light is still
        // standing. Two seconds later both ways have led to the same card, so a time limit stands
        // in for the missing event.
        EXPECT_EQ(all("OKButton").size(), hasEvents ? 1u : 0u);
        EXPECT_EQ(all("StandLight").size(), hasEvents ? 0u : 1u);
        ASSERT_TRUE(play("wait 2\nexpect NobleCard"));
        EXPECT_EQ(all("OKButton").size(), 1u);
        // The card's parent must lie at the origin of the screen, or the card would appear
        // shifted.
        EXPECT_EQ(all("NobleCard")[0]->parent()->toWorld({}), Vec2{});
        ASSERT_TRUE(play("press OKButton"));
    }
    EXPECT_EQ(ends, 2);
}

TEST_F(OfficeShowsTest, AMadeWeaponIsHandedOverOnceWheneverOKComes) {
    const Value& weapon = tables().getCustomizeWeaponData()["ID_001"]["America"][0];
    CEquipItem* newest = game().equipItems.back();
    // The first case presses OK while the weapon is still being made, the second after it has
    // appeared. In both the same item has to be handed over.
    for (const char* lines : {"wait 1", "expect MadeWeapon\nwait 2"}) {
        auto effect = EffectLayer::CWeaponMakeEffectLayer::create(weapon, item(3));
        // The comparison is done before the addition, so the counter rises by 1 only if the item
        // handed over is the newest one.
        effect->setFinishCallback(unowned([&](CEquipItem* made) { ends += made == newest; }));
        effect->startWeaponMakeEffect();
        village->addChild(effect, 4'000'000);
        ASSERT_TRUE(play(lines));
        EXPECT_TRUE(backKey().locked);
        effect->didTouchOKButton();
        // A second touch straight after the first must neither call back again nor disturb the
        // lock that the first has released.
        effect->didTouchOKButton();
        EXPECT_FALSE(backKey().locked);
        ASSERT_TRUE(play("gone OKButton"));
    }
    EXPECT_EQ(ends, 2);
}
