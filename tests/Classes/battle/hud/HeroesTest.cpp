/*
 * Plays the heroes of both sides: how they enter, walk, cast skills, start the fever, fall, return
 * and collect what is dropped. The player's hero is driven as a player would do it, through
 * buttons, touches and steering, while the enemy's is placed by hand and his decisions are called
 * directly. A pose or a fever stops part of the battle, so the tests wait for takesOrders or
 * unitsPaused before the next step. Many of them measure a limit from both sides, such as a reach
 * of 300 against 301.
 */
#include "Classes/battle/events/CutIns.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "tests/Classes/battle/hud/HudTest.h"

namespace {

using Steering = BattleTouches::Steering;

class HeroesTest : public HudTest {
protected:
    // The hero has to be chosen first, because his card is put into the battle's records when the
    // battle is prepared. On return he already takes orders.
    void openWith(int heroId) {
        useSampleHero(heroId, 15);
        openEmptyField();
        callHero();
    }
    // Fills the gauge instead of earning the points, and returns at the moment when the other
    // units freeze, so callers can look at the frozen field at once.
    void startFever() {
        battle->fever->points = battle->fever->maximum;
        ASSERT_TRUE(playUntil([&] { return canPress("FeverButton") && battle->heroes->takesOrders(); }));
        press("FeverButton");
        ASSERT_TRUE(playUntil([&] { return battle->unitsPaused; }));
    }
    // The kind travels as the node's tag, so a bare node is enough for onDropItem. The distance
    // counts from the hero, negative to his left. The field owns the item and may remove it, so a
    // caller who looks at it later should hold it weakly.
    Node* drop(DropKind kind, float distance) {
        auto item = Node::create();
        item->setPosition(battle->myHero->position() + Vec2{distance, 0});
        battle->fieldNode()->addChild(item, 0, static_cast<int>(kind));
        battle->drops->onDropItem(item);
        return item;
    }
};

class EachHeroTest : public HeroesTest, public testing::WithParamInterface<int> {};
// Range leaves out its end, so heroes 1 to 9 are tested.
INSTANTIATE_TEST_SUITE_P(Heroes, EachHeroTest, testing::Range(1, 10));

}  // namespace

// Casts the skills that the hero has, then the fever, and finally steers him to the left edge,
// which he only reaches if none of them left him locked.
TEST_P(EachHeroTest, CastsHisSkillsAndHisFeverAndStillObeys) {
    openWith(GetParam());
    CBattleUnit* hero = battle->myHero;
    // Gives the skills an enemy to aim at who does next to no harm with an attack of 1.
    addArmy(6, Side::Enemy, 700)->attack = 1;
    // The first skill of a hero with two stances brings out his third button.
    for (int index : {1, 0, 2}) {
        std::string name = "SkillButton" + std::to_string(index + 1);
        // A hero without this button is no failure, the skill is just passed over.
        if (!button(name)) continue;
        ASSERT_TRUE(playUntil([&] { return battle->heroes->takesOrders(); })) << name;
        press(name);
        // The pose holds the battle first, and heroSkill is not yet set after 0.25 seconds; after
        // 0.35 it has to be.
        play(0.35f);
        EXPECT_EQ(hero->heroSkill, battle->heroes->heroSkills.player[index]) << name;
        EXPECT_FALSE(canPress(name));
        EXPECT_TRUE(canPress("CameraButton"));
    }

    startFever();
    EXPECT_EQ(hero->heroSkill->slot, CSkillDat::specialSlot);
    EXPECT_EQ(battle->fever->points, 0);
    ASSERT_TRUE(playUntil([&] { return !battle->unitsPaused; }, 9));
    EXPECT_TRUE(canPress("CameraButton"));
    // He is protected during the fever, and both the protection and the lock on his orders must
    // end.
    EXPECT_TRUE(playUntil([&] { return !hero->godTime && battle->heroes->takesOrders() && canPress("SkillButton1"); }));
    battle->touches->steer(Steering::Left);
    EXPECT_TRUE(playUntil([&] { return hero->position().x < 20; }));
}

TEST_F(HeroesTest, HeEntersAtTheFrontWithAFeverPointForEachSecondThatHeWaited) {
    openEmptyField();
    CBattleUnit* friendly = addArmy(6, Side::Player, 600);
    CBattleUnit* enemy = addArmy(6, Side::Enemy, 1200);
    play(0.1f);
    // The waiting time is set, not played. The fraction is dropped, so 41.7 seconds give 41
    // points.
    battle->elapsedTime = 41.7f;
    EXPECT_FALSE(canPress("SkillButton1"));
    press("HeroButton");
    EXPECT_EQ(battle->fever->points, 41);
    ASSERT_TRUE(playUntil(BattleStatus::Play));
    EXPECT_NEAR(battle->myHero->position().x, friendly->position().x, 1);
    EXPECT_FALSE(battle->myHero->untargetable);
    // His entrance throws the enemy back: from 1200 to beyond 1700, at least 500.
    EXPECT_GT(enemy->position().x, 1700);
    EXPECT_FALSE(canPress("HeroButton"));
}

// An army at 116 is still inside the gate, so its own place is no use as the front and he enters
// at 235 instead.
TEST_F(HeroesTest, WhileHisArmyStandsInItsGateHeEntersBeforeIt) {
    openEmptyField();
    addArmy(6, Side::Player, 116);
    play(0.1f);
    press("HeroButton");
    ASSERT_TRUE(playUntil(BattleStatus::Play));
    EXPECT_NEAR(battle->myHero->position().x, 235, 1);
}

TEST_F(HeroesTest, HeWalksWhileAFingerIsHeldAndThenStandsFacingTheEnemy) {
    openWith(2);
    CBattleUnit* hero = battle->myHero;
    battle->touches->steer(Steering::Right);
    play(2);
    float far = hero->position().x;
    EXPECT_GT(far, 700);
    battle->touches->steer(Steering::Left);
    play(0.5f);
    battle->touches->steer(Steering::None);
    // He may need a moment to stop; from then on his place must not change.
    play(0.1f);
    float rest = hero->position().x;
    play(1);
    EXPECT_LT(rest, far - 100);
    EXPECT_EQ(hero->position().x, rest);
    // He walked to the left last, so he has to turn round by himself when he stops.
    EXPECT_TRUE(hero->isFlippedX());

    // The finger stays down at the edge, where he must stand and not walk on the spot.
    battle->touches->steer(Steering::Left);
    ASSERT_TRUE(playUntil([&] { return hero->position().x < 10; }));
    play(0.1f);
    EXPECT_EQ(hero->action, ActionCode::Stand);
}

TEST_F(HeroesTest, ATouchOnTheFeversIconDoesNotSendHimOff) {
    openWith(2);
    // Both touches have the same height; the one at 1170 hits the icon and must not steer, the one
    // at 1000 beside it does. A step of 0 handles the touch without letting time pass.
    for (auto [x, way] : {std::pair{1170.0f, Steering::None}, {1000.0f, Steering::Right}}) {
        Input::touchBegan(0, {x, 165});
        Director::step(0);
        EXPECT_EQ(battle->touches->steering(), way);
        Input::touchEnded(0, {x, 165});
        Director::step(0);
    }
}

// Time stands still during the pose, while the 10 fever points are booked at once. The cool-down
// is measured in elapsedTime, so the pose does not count towards it.
TEST_F(HeroesTest, ASkillStopsTheBattleForItsPoseAndComesBackAfterItsCoolDown) {
    openWith(1);
    int points = battle->fever->points;
    press("SkillButton1");
    float time = battle->elapsedTime;
    play(0.25f);
    EXPECT_EQ(battle->elapsedTime, time);
    EXPECT_FALSE(battle->myHero->heroSkill);
    EXPECT_EQ(battle->fever->points, points + 10);
    ASSERT_TRUE(playUntil([&] { return canPress("SkillButton1"); }));
    EXPECT_NEAR(battle->elapsedTime - time, battle->heroes->heroSkills.player[0]->coolTime, 0.05f);
}

TEST_F(HeroesTest, TheGuildsStoreShortensOnlyThePlayersCoolDownsOneAfterTheOther) {
    openEmptyField();
    for (int type : {5, 4, 5}) game->guildStoreSkills.emplace_back(make<CGuildStoreSkillData>())->skillType = type;
    _WAR_HERO_INFO card;
    card.skills.emplace_back().coolTime = 30;
    // The skills are appended, so back() is the one just added on each side.
    for (Side side : bothSides) battle->heroes->initSkillData(card, side);
    // The player's 30 seconds shrink by 3 to 27 and by 3.7 to 23.3. His sinceUse still begins at
    // the full 30, so he can cast at once, while the enemy has to wait.
    EXPECT_FLOAT_EQ(battle->heroes->heroSkills.player.back()->coolTime, 30 - 3 - 3.7f);
    EXPECT_EQ(battle->heroes->heroSkills.player.back()->sinceUse, 30);
    EXPECT_FALSE(battle->heroes->heroSkills.enemy.back()->isReady());
}

TEST_F(HeroesTest, APauseDuringTheFeverKeepsTheOthersFrozen) {
    openWith(4);
    CBattleUnit* enemy = addArmy(6, Side::Enemy, 1500);
    startFever();
    float x = enemy->position().x;
    press("PauseButton");
    // These 20 seconds are longer than the fever's freeze, so the enemy would be moving by now if
    // the freeze ran on during the pause.
    play(20);
    press("ContinueButton");
    play(1);
    EXPECT_EQ(enemy->position().x, x);
    EXPECT_FALSE(canPress("UnitButton1"));
    EXPECT_TRUE(playUntil([&] { return enemy->position().x < x && canPress("UnitButton1"); }, 9));
}

// No time is played between the button and the checks, so giving up must itself lift the freeze at
// once.
TEST_F(HeroesTest, GivingUpDuringTheFeverEndsIt) {
    openWith(4);
    startFever();
    press("PauseButton");
    press("GiveUpButton");
    EXPECT_FALSE(battle->unitsPaused);
    EXPECT_FALSE(battle->hudLayer->isActing()) << "nothing gives the controls back later";
    EXPECT_EQ(battle->battleStatus, BattleStatus::SlowMotion);
}

TEST_F(HeroesTest, InAStageAFallenHeroCanComeAgainOnce) {
    open();
    callHero();
    // The first round brings him back, the second does not, although the same callback is called.
    // While he is dead his buttons stand beyond 1280, to the right of the screen.
    for (bool comes : {true, false}) {
        kill(battle->myHero);
        play(1);
        EXPECT_GT(button("SkillButton1")->worldBox().x, 1280);
        battle->heroes->SetHeroRevivalButtonCB();
        play(6);
        EXPECT_EQ(battle->myHero && battle->myHero->alive, comes);
        EXPECT_EQ(canPress("SkillButton1") && button("SkillButton1")->worldBox().x < 1280, comes);
    }
}

TEST_F(HeroesTest, TheEnemysHeroWaitsForTheRightOccasion) {
    // One occasion: the distance from the target at 500, the number of enemy armies in company,
    // the hero's hp in percent, and whether the skill at index is cast.
    struct Case {
        int heroId, index;
        float distance;
        int company, hpPercent;
        bool casts;
    };
    openEmptyField();
    CBattleUnit* target = addArmy(6, Side::Player, 500);
    // The rows lie in pairs around a limit. Hero 9 reaches 300 but not 301, hero 1 needs four
    // armies and not three, even with 10 percent hp, and hero 4 casts at 90 percent but not at 92.
    for (Case each : std::initializer_list<Case>{{9, 1, 300, 1, 100, true},
                                                 {9, 1, 301, 1, 100, false},
                                                 {5, 0, 301, 1, 100, false},
                                                 {5, 1, 900, 1, 100, true},
                                                 {1, 0, 100, 3, 10, false},
                                                 {1, 0, 100, 4, 100, true},
                                                 {4, 0, 100, 1, 90, true},
                                                 {4, 0, 100, 1, 92, false},
                                                 {2, 2, 100, 9, 100, false}}) {
        useSampleHero(each.heroId, 15);
        // Only the records are prepared anew to get this hero's card; the open battle and its
        // target serve all the cases.
        prepareSampleBattle({BattleMode::NoReport});
        const _WAR_HERO_INFO& card = game->battleInfo->hero;
        CBattleUnit* hero = battle->placement->addHero(card, Side::Enemy, {{500 + each.distance, 180}, {}});
        battle->enemyHero = hero;
        hero->target = target;
        hero->hp = hero->maxHp * each.hpPercent / 100;
        battle->enemyArmyCount = each.company;
        // Skills are appended, so without this the index would find those of the case before.
        battle->heroes->heroSkills.enemy.clear();
        battle->heroes->initSkillData(card, Side::Enemy);
        // A skill of the enemy's starts out not ready, so its waiting time is pushed on by one.
        battle->heroes->heroSkills.enemy[each.index]->sinceUse += 1;
        // A refusal must hold through all 200 calls, while a cast has to come in just one of them.
        for (int tries = 0; tries < 200; ++tries) battle->heroes->checkEnemyHeroSK(*hero);
        EXPECT_EQ(hero->heroSkill != nullptr, each.casts) << "hero " << each.heroId << ", skill " << each.index;
    }
}

TEST_F(HeroesTest, AnOpponentFromOutsideIsSteeredAsHeSeesTheField) {
    openEmptyField();
    const _WAR_HERO_INFO& card = game->battleInfo->hero;
    CBattleUnit* hero = battle->enemyHero = battle->placement->addHero(card, Side::Enemy, {{2000, 180}, {}});
    // He sees the field mirrored: his 600 is mapWidth - 600 here, and his way to the right leads
    // to x = 0.
    battle->heroes->retHeroMove(Steering::Right, Side::Enemy, 600);
    battle->heroes->doMoveEnmyHero();
    EXPECT_EQ(hero->position().x, battle->mapWidth - 600);
    EXPECT_EQ(hero->marchPoint.x, 0);

    battle->heroes->initSkillData(card, Side::Enemy);
    battle->heroes->doActEnemyHero();
    EXPECT_EQ(hero->heroSkill->slot, CSkillDat::specialSlot);
    EXPECT_TRUE(battle->unitsPaused);
    EXPECT_TRUE(playUntil([&] { return !battle->unitsPaused; }));
}

// The reach ends below 150 on either side. The heal at 149 fills the missing tenth and the fever
// potion at -100 brings 10 points, while the one at 150 gives nothing, still lies there after half
// a second and is gone after ten more.
TEST_F(HeroesTest, PotionsWithinReachFlyToTheHeroAndOthersFade) {
    openWith(2);
    CBattleUnit* hero = battle->myHero;
    hero->hp = hero->maxHp * 9 / 10;
    battle->fever->points = 0;
    drop(DropKind::LargeHeal, 149);
    drop(DropKind::LargeFever, -100);
    WeakPtr<Node> tooFar = drop(DropKind::SmallFever, 150);
    play(0.5f);
    EXPECT_EQ(hero->hp, hero->maxHp);
    EXPECT_EQ(battle->fever->points, 10);
    EXPECT_TRUE(tooFar);
    play(10);
    EXPECT_FALSE(tooFar);
}

TEST_F(HeroesTest, AGhostBringsAFeverPointAndAZoneFades) {
    openWith(1);
    battle->fever->points = 0;
    battle->fever->doActionGhost({600, 200});
    doActionAreaZone(battle->fieldNode(), 500, 1);
    // At 1.3 seconds the ghost is still on his way and the zone still visible; a second later the
    // point is booked and the zone removed.
    play(1.3f);
    EXPECT_EQ(battle->fever->points, 0);
    EXPECT_TRUE(battle->findBelow("AreaZone"));
    play(1);
    EXPECT_EQ(battle->fever->points, 1);
    EXPECT_FALSE(battle->findBelow("AreaZone"));
}
