/*
 * Stages two scripted battles as tables of cues, whose small deeds place units, move the camera,
 * cast skills and let units fall at chosen moments. The stage has to be set first in each table,
 * because the later deeds look units up by kind and id and do nothing when none is found. Units
 * are placed by deck index but mostly struck down by card id, so card lists, rows and strikes have
 * to agree. The first table ends by rebuilding the battle for the second, and the second ends by
 * calling the preview's skip.
 */
#include "Classes/battle/results/PreviewScripts.h"

#include "Classes/app/GameStatus.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/UnitCaches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "engine/base/Random.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

using Battle = kelMorBattleScene;
constexpr int special = CSkillDat::specialIndex;

float middleOf(const Battle& battle) { return static_cast<float>(battle.mapWidth / 2); }

// ---- The stage

/// Units of one card, 50 points apart, from so far before the middle of the field.
struct Row {
    int deckIndex;
    int distance;
    int count = 3;
};
struct Star {
    int heroId;
    int weaponId;
};

// A larger distance stands farther back, because the offset is taken against the side's forward
// direction. The row {1, 600} with its usual count of 3 puts units 600, 650 and 700 points from
// the middle.
void placeRows(Battle& battle, Side side, std::initializer_list<Row> rows) {
    for (const Row& row : rows)
        for (int i = 0; i < row.count; ++i)
            battle.placement->setArmyMap(side, row.deckIndex,
                                         battle.mapWidth / 2 - forwardOf(side) * (row.distance + 50 * i), std::nullopt);
}

// The hero has to be added before the weapon can be shown, since setEquipItemView works on his
// skeleton. The weapon is handed to SetEquipItemInfo after initData has given it its id.
void placeStar(Battle& battle, const Star& star, Vec2 place) {
    initLoadHeroCache(star.heroId);
    _WAR_HERO_INFO card = game().GetBattleHeroInfo(star.heroId, 51);
    battle.heroes->initSkillData(card, Side::Player);
    CBattleUnit* hero = battle.placement->addHero(card, Side::Player, {place, place, ActionCode::Stand});
    auto weapon = make<CEquipItem>();
    weapon->initData(star.weaponId, 1, 1);
    game().SetEquipItemInfo(weapon);
    setEquipItemView(weapon, hero->skeleton, star.heroId);
}

// The player's three rows are the same in both sections; the enemy rows and the heroes differ.
// Deck index 2 is the player's front row, which loseTheFrontRow relies on.
void setStage(Battle& battle, std::initializer_list<Row> enemies, std::initializer_list<Star> stars) {
    battle.hud->setPlayingButtons(false);
    battle.hud->hideTopButtons();
    battle.battleStatus = BattleStatus::TutorialHold;
    battle.myGate->setPosition(-Width, 0);
    battle.myGate->secondSkeleton->setPosition(-Width, Lane::highest);
    placeRows(battle, Side::Player, {{2, 100}, {1, 600}, {0, 1100}});
    placeRows(battle, Side::Enemy, enemies);
    // x is lowered before it is used, so the heroes stand 400, 900 and 1400 points left of the
    // middle, in the order in which they are listed.
    for (float x = middleOf(battle) + 100; const Star& star : stars) placeStar(battle, star, {x -= 500, Lane::middle});
    battle.mapLayer->setMapFocus({static_cast<float>(-battle.mapWidth), 0}, 4);
}

// The target is an offset for the map, not a point on the field as doMoveMap gets. Adding the
// middle back gives 1.3 * MidX, so the middle of the field comes to rest to the right of the
// screen's centre.
void glideToTheFront(Battle& battle) { battle.mapLayer->setMapFocus({1.3f * MidX - middleOf(battle), 0}, 2); }

// Sends the player's fighters to the right end of the field and the others to x = 0; y is kept, so
// they stay at their height. As a cue's `meanwhile` it sets the same goals again in each frame,
// which also reaches fighters that join during the cue. The goals remain after the cue, until
// something like cheer replaces them.
void marchOn(Battle& battle) {
    for (CBattleUnit* unit : battle.units)
        if (unit->isFighter())
            unit->marchPoint.x = static_cast<float>(unit->side == Side::Player ? battle.mapWidth : 0);
}

// The curtain starts fully transparent and takes one second to close. The cue after it has to last
// at least that long, or the scene would change in plain sight; the two tables leave it 2 and 3
// seconds.
void fadeToBlack(Battle& battle) {
    auto curtain = ColorLayer::create({0, 0, 0, 0});
    battle.addChild(curtain, BattleZ::Effect);
    curtain->run(act::fadeIn(1));
}

// ---- The cast

CBattleUnit* lastOf(const Battle& battle, UnitKind kind, int id) {
    // The search doesn't stop at the first match: of several living units with this id, the one
    // latest in battle.units is taken. The side isn't compared. The answer is null once the last
    // of them has fallen.
    CBattleUnit* found = nullptr;
    for (CBattleUnit* unit : battle.units)
        if (unit->kind == kind && unit->id == id && unit->alive) found = unit;
    return found;
}

// The hero is a template argument because a cue's Deed is a plain function pointer and can't
// capture an id. Run in each frame, it keeps aiming the camera at a moving hero, and leaves the
// camera alone when he isn't found.
template <int HeroId>
void follow(Battle& battle) {
    if (CBattleUnit* hero = lastOf(battle, UnitKind::Hero, HeroId)) battle.mapLayer->doMoveMap(hero->position(), 8);
}

/// Answers the hero; none when he isn't there.
CBattleUnit* cast(Battle& battle, int heroId, int skillId, int index) {
    const auto& skills = battle.heroes->heroSkills.player;
    CBattleUnit* hero = lastOf(battle, UnitKind::Hero, heroId);
    // The empty list has to be ruled out here, because the fallback below takes skills.back().
    if (!hero || skills.empty()) return nullptr;
    auto skill = std::ranges::find(skills, skillId, [](const CSkillDat* each) { return each->id; });
    // When no skill has the wanted id, the last one in the list is cast instead, so the scene
    // still gets its action. The index is passed on apart from the skill and isn't checked against
    // it.
    hero->doActHeroSK(index, skill != skills.end() ? *skill : skills.back());
    return hero;
}

/// Nobody loses hit points here: they fall on cue.
template <class Which>
void strikeDown(Battle& battle, Which which) {
    // Units that are no longer alive are passed over, so deeds that run in each frame may call
    // this again and again. The loop walks battle.units itself: SetDamage must not add to or
    // remove from that list.
    for (CBattleUnit* unit : battle.units) {
        if (!unit->alive || !which(*unit)) continue;
        // The protection is lifted and the hit points are emptied before the blow, and the blow is
        // as large as maxHp, so the outcome doesn't depend on how the fight has gone so far.
        unit->godTime = false;
        unit->hp = 0;
        unit->SetDamage(unit->maxHp);
    }
}

// The side is compared as well as the id, since both sides may field the same card.
void strikeDownArmy(Battle& battle, Side side, int id) {
    strikeDown(battle, [=](const CBattleUnit& unit) {
        return unit.kind == UnitKind::Army && unit.side == side && unit.id == id;
    });
}

void strikeDownEnemyArmies(Battle& battle) {
    strikeDown(battle, [](const CBattleUnit& unit) { return unit.kind == UnitKind::Army && unit.side == Side::Enemy; });
}

// ---- The first section: three heroes turn a battle that seems lost

constexpr int enemyLeader = 507;

void setFirstStage(Battle& battle) {
    game().ga_send_view("PROLOGUE_BATTLE");
    setStage(battle, {{2, 100}, {1, 600}, {0, 1100}, {3, 400, 1}, {4, 900, 1}}, {{5, 12030}, {4, 13026}, {1, 13020}});
}

void lookAtLeader(Battle& battle) {
    if (CBattleUnit* leader = lastOf(battle, UnitKind::Army, enemyLeader))
        battle.mapLayer->doMoveMap(leader->position(), 16);
}

// Forces the leader's second skill: the chance of all his skills goes to 0, then that of skills[1]
// to 100, and its clock is pushed far ahead. His AI is then run by hand for one step, because the
// units only idle during this cue. With fewer than two skills nothing is changed.
void letLeaderStrike(Battle& battle) {
    CBattleUnit* leader = lastOf(battle, UnitKind::Army, enemyLeader);
    if (!leader || leader->skills.size() < 2) return;
    for (SkillSlot& skill : leader->skills) skill.activeChance = 0;
    leader->skills[1].activeChance = 100;
    leader->skills[1].clock.elapsed = 100;
    leader->AI(battle.frameStep);
}

// The id is read from the card at deck index 2, the row that setStage puts nearest to the middle,
// so the deed still fits when the player's deck changes.
void loseTheFrontRow(Battle& battle) {
    if (const _WAR_UNIT_INFO* card = battle.cardOf(Side::Player, 2)) strikeDownArmy(battle, Side::Player, card->armyId);
}

void rally(Battle& battle) {
    cast(battle, 1, 18, 1);
    cast(battle, 4, 11, 0);
}

// Without the archer nothing is paused. Otherwise the order matters: all units are frozen first,
// then his actions are released again, so that he alone can move while he casts. The end of the
// skill is timed on hudLayer, not on a unit.
void rainArrows(Battle& battle) {
    CBattleUnit* archer = lastOf(battle, UnitKind::Hero, 5);
    if (!archer) return;
    battle.setPauseUnits(true, Battle::Freeze::Quietly);
    _pauseActions(archer, false);
    drawHeroBeginEffect(*archer);
    cast(battle, 5, 7, special);
    callAfter(8, battle.hudLayer, {battle.heroes.get(), &BattleHeroes::doEndHeroSK});
}

std::vector<_WAR_UNIT_INFO> cardsOf(std::initializer_list<std::pair<int, int>> idsAndGrades) {
    std::vector<_WAR_UNIT_INFO> cards;
    for (auto [id, grade] : idsAndGrades) cards.push_back(warCardOf(id, grade, 1));
    return cards;
}

// The match and both card lists are written before initBattle, which starts the new battle. The
// order of enemyArmies gives the deck indices used in setSecondStage: 0 is id 49, 1 is 50, 2 is 2,
// 3 is 15, 4 is 504 and 5 is 511. Whoever changes an id here has to change the strikes that name
// it.
void openSecondSection(Battle& battle) {
    game().tutorialInfo->goTo(BattlePreview::secondSection);
    game().matchData->civil = 2;
    game().matchData->wallLevel = 70;
    game().battleInfo->mapSize = 3560;
    game().battleInfo->armies = cardsOf({{42, 5}, {36, 5}, {40, 5}});
    game().battleInfo->enemyArmies = cardsOf({{49, 5}, {50, 5}, {2, 5}, {15, 5}, {504, 5}, {511, 2}});
    // GameStatus is kept over the clearing and put back before initBattle, so whatever the two
    // calls leave in it doesn't count.
    G_STATUS phase = GameStatus;
    battle.clearScene();
    battle.releaseBattle();
    GameStatus = phase;
    CPlatform::getInstance()->viewIndicate();
    battle.initBattle();
    game().PlayBGM(Music::PreviewBattle2);
}

constexpr PreviewCue talk{.talks = true};
// fightsFrom is -1 here, which lies before the first moment of a cue, so the fight goes on from
// its first frame. The default of 1e9 seconds is never reached.
constexpr PreviewCue fight(float seconds, PreviewCue::Deed then = nullptr) {
    return {.fightsFrom = PreviewCue::atOnce, .seconds = seconds, .then = then};
}
constexpr PreviewCue fightWith(PreviewCue::Deed meanwhile, float seconds, PreviewCue::Deed then = nullptr) {
    return {.meanwhile = meanwhile, .fightsFrom = PreviewCue::atOnce, .seconds = seconds, .then = then};
}

// Cues that don't set fightsFrom hold the units idle, which is how the camera can travel and the
// talks can run over a still field. Leaving out the talks, the given times add up to 24 seconds.
constexpr PreviewCue firstSection[] = {
    {.then = setFirstStage},
    {.seconds = 3, .then = glideToTheFront},
    {.seconds = 3},
    talk,
    fightWith(marchOn, 5),
    talk,
    {.meanwhile = lookAtLeader, .seconds = 1, .then = letLeaderStrike},
    {.seconds = 1},
    fightWith(
        [](Battle& battle) {
            battle.mapLayer->doMoveMap({middleOf(battle), 0}, 8);
        },
        0.5f, loseTheFrontRow),
    fight(2),
    talk,
    {.seconds = 0.5f, .then = rally},
    fight(2),
    talk,
    {.seconds = 1, .then = rainArrows},
    fight(0, strikeDownEnemyArmies),
    fightWith(
        [](Battle& battle) {
            // MidX to the right of the middle, which is the enemy's half of the field.
            battle.mapLayer->doMoveMap({middleOf(battle) + MidX, 0}, 8);
        },
        2),
    talk,
    fight(1, fadeToBlack),
    fight(2, openSecondSection),
};

// ---- The second section: three others storm the gate

void setSecondStage(Battle& battle) {
    // Takes away the indicator that openSecondSection put up before it rebuilt the battle.
    CPlatform::getInstance()->hideIndicate();
    setStage(battle, {{0, 100}, {1, 500}, {3, 800}, {2, 1100}, {4, 350, 1}, {5, 1400, 1}},
             {{2, 11032}, {3, 11036}, {6, 12030}});
    // This has to follow setStage, which has just placed hero 3. The flag stays set until shoot
    // clears it.
    lastOf(battle, UnitKind::Hero, 3)->secondAction = true;
}

// Runs in each frame and goes by the time in the cue. At 0.6 seconds the armies 49 and 504 fall,
// which stand 100 and 350 points from the middle; after 0.7 seconds 50 follows, from 500 points
// on. The blow thus seems to travel outwards.
void fallToTheFirstBlow(Battle& battle) {
    if (battle.holdTime <= 0.5f) return;
    strikeDownArmy(battle, Side::Enemy, 49);
    strikeDownArmy(battle, Side::Enemy, 504);
    if (battle.holdTime > 0.7f) strikeDownArmy(battle, Side::Enemy, 50);
}

// The flag is cleared after the cast, so the skill still starts with it set.
void shoot(Battle& battle) {
    if (CBattleUnit* hero = cast(battle, 3, 3, 2)) hero->secondAction = false;
}

// Both moments have to lie within the cue's 1.1 seconds, or they would never come. The second
// strike goes by isNoble alone; army 15 falls when the cue ends.
void fallToTheShot(Battle& battle) {
    if (battle.holdTime > 0.9f) strikeDownArmy(battle, Side::Enemy, 2);
    if (battle.holdTime > 1) strikeDown(battle, [](const CBattleUnit& unit) { return unit.isNoble(); });
}

void letHunterWalk(Battle& battle) {
    if (CBattleUnit* hero = lastOf(battle, UnitKind::Hero, 6)) hero->SetActions(ActionCode::Walk);
}

// With a duration of 3 and an interval of 0.2 the fire has about 15 turns, and it is set to
// outlast the 2 seconds of fight that lead to sallyOut.
void defendTheGate(Battle& battle) {
    battle.fires->add({.kind = 1,
                       .side = Side::Enemy,
                       .duration = 3,
                       .interval = 0.2f,
                       .pos = {static_cast<float>(battle.mapWidth - 600), Lane::middle},
                       .range = 350,
                       .value = 34});
}

void sallyOut(Battle& battle) {
    float x = battle.enemyGate->position().x;
    drawSkeletonAction(battle.fieldNode(), {x, Lane::middle},
                       {.figure = "effect_hero_appear", .animation = "hero_appear", .scale = 2});
    battle.mapLayer->setWaveBG(10, 10, 0.5f);
    battle.events->throwBack(Side::Player, {.x = x, .reach = 800, .spread = 350, .distance = 600});
    // The draw gives a deck index from 0 to 5, matching the six enemy cards set in
    // openSecondSection. A shorter list there needs a smaller bound here.
    for (int i = 0; i < 10; ++i) battle.placement->SetEnemyArmy(Random::below(6));
}

// The fight still runs while they cheer, so each unit's goal becomes the place where it stands;
// otherwise marchOn's goals would keep them walking. The pose is for living heroes, and the loop
// flag holds it until the curtain has closed.
void cheer(Battle& battle) {
    for (CBattleUnit* unit : battle.units) {
        unit->marchPoint = unit->position();
        if (unit->kind != UnitKind::Hero || !unit->alive) continue;
        unit->variant = AnimationVariant::Plain;
        unit->pose("victory", true);
    }
}

// Skills are started by one cue and their victims fall in a later one, so changing a cue's length
// means checking the moments in the deeds beside it. The lambdas must not capture anything, or
// they wouldn't convert to a Deed.
constexpr PreviewCue secondSection[] = {
    {.then = setSecondStage},
    {.seconds = 3, .then = glideToTheFront},
    {.seconds = 3},
    talk,
    fightWith(marchOn, 2),
    talk,
    {.seconds = 0.5f, .then = [](Battle& battle) { cast(battle, 2, 8, 0); }},
    {.meanwhile = fallToTheFirstBlow, .fightsFrom = 0.5f, .seconds = 3},
    {.meanwhile = follow<3>, .seconds = 1},
    talk,
    {.then = shoot},
    fightWith(follow<3>, 1),
    fightWith(fallToTheShot, 1.1f, [](Battle& battle) { strikeDownArmy(battle, Side::Enemy, 15); }),
    talk,
    {.then = [](Battle& battle) { cast(battle, 6, 16, special); }},
    {.meanwhile = follow<6>, .seconds = 2.5f, .then = letHunterWalk},
    fight(4),
    talk,
    {.then = defendTheGate},
    fight(2, sallyOut),
    fight(2),
    talk,
    fight(PreviewCue::atOnce, [](Battle& battle) { cast(battle, 2, 10, special); }),
    fightWith(follow<2>, 3, strikeDownEnemyArmies),
    fight(2, [](Battle& battle) { cast(battle, 3, 4, special); }),
    fight(5,
          [](Battle& battle) { strikeDown(battle, [](const CBattleUnit& unit) { return unit.side == Side::Enemy; }); }),
    talk,
    fight(PreviewCue::atOnce, cheer),
    fight(3, fadeToBlack),
    {.seconds = 3, .then = [](Battle& battle) { battle.preview->doPreViewSkip(); }},
};

}  // namespace

// The spans point into constant arrays that live as long as the program, so they may be kept.
std::span<const PreviewCue> firstPreviewSection() { return firstSection; }
std::span<const PreviewCue> secondPreviewSection() { return secondSection; }
