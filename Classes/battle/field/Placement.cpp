/*
 * Puts units on the field, both at the opening of a battle and when cards are played during it.
 * initBattleUnit places heroes and gates and then whatever the mode starts with; setMyArmy and
 * SetEnemyArmy check a card and send it out through deploy. Armies, heroes, gates and blocks all
 * end in add(), which gives them their position, drawing order and entry in scene->units. Cards
 * are named by their index in a side's deck, which cardStats follows, and each side walks through
 * the lanes with its own counter.
 */
#include "Classes/battle/field/Placement.h"

#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/field/UnitCaches.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

// The order in which a side's units are spread over the lanes, starting in the middle; see
// nextLane.
constexpr std::array<float, 5> lanes{Lane::middle, 195, 165, Lane::highest, Lane::lowest};
/// How far inside the field a gate opens, and where a hero takes his stand.
constexpr int gateDepth = 116;
constexpr int heroPost = 350;

Vec2 at(int x, float y = Lane::middle) { return {static_cast<float>(x), y}; }

const CBattleInfo& battleRecord() { return *game().battleInfo; }

}  // namespace

_WAR_UNIT_INFO warCardOf(int armyId, int grade, int level, bool titleAwarded) {
    _WAR_UNIT_INFO card;
    card.armyId = armyId;
    card.grade = grade;
    card.level = level;
    game().SetArmyBattleInfo(card, titleAwarded);
    return card;
}

// ---- The opening

void Placement::initBattleUnit() {
    // The order matters: placeHeroes clears enemyHero, which placeBoss may set later, and lineUp
    // asks entryX, which depends on the gates being there.
    placeHeroes();
    placeGates();
    for (Side side : bothSides) {
        for (const _WAR_UNIT_INFO& card : scene->decks[side]) initLoadArmyCache(card);
        if (scene->battleMode == BattleMode::Player) lineUp(side);
    }
    setStartingUnit();
    scene->hud->doBattleUI();
}

void Placement::placeHeroes() {
    const CBattleInfo& battle = battleRecord();
    BattleMode mode = scene->battleMode;
    int width = scene->mapWidth;
    scene->myHero = scene->enemyHero = nullptr;
    // Until they are called, they wait beyond the ends of the field.
    if (battle.hero.heroId > 0) scene->myHero = addHero(battle.hero, Side::Player, {at(-MidX), at(-MidX)});
    if (battle.enemyHero.heroId > 0 && mode == BattleMode::PlayerWithoutReport) {
        // On a field 2000 wide he starts at 2175, outside it, and marches to 1650.
        scene->enemyHero = addHero(battle.enemyHero, Side::Enemy, {at(width + 175), at(width - heroPost)});
        scene->heroes->controlled.enemy = true;
    } else if (battle.enemyHero.heroId > 0 && isAgainstPlayer(mode)) {
        // With ActionCode::None, add() starts no action, so this hero is merely put beyond the end
        // of the field.
        scene->enemyHero = addHero(battle.enemyHero, Side::Enemy, {at(width + MidX), at(0), ActionCode::None});
    }
    if (isGuildBattle(mode) || mode == BattleMode::TimeCrevice || mode == BattleMode::PlayerWithoutReport)
        letHeroWalkIn(-175);
}

// Moves the hero from the waiting place that placeHeroes gave him. Once controlled.player is set,
// touches steer him instead of dragging the map, and deploy brings the player's units in beside
// him.
void Placement::letHeroWalkIn(float fromX) {
    CBattleUnit* hero = scene->myHero;
    if (!hero) return;
    hero->setPosition(fromX, Lane::middle);
    hero->marchPoint = at(heroPost);
    hero->SetActions(ActionCode::Walk);
    scene->heroes->controlled.player = true;
    scene->hud->showHeroControls();
}

void Placement::placeGates() {
    constexpr int ofItsLevel = 0;
    constexpr int defenceGateHp = 5;
    BattleMode mode = scene->battleMode;
    // Without gates, entryX uses the very ends of the field. Defence stages and the time crevice
    // get the player's gate only, so enemies there enter at the full map width.
    if (mode == BattleMode::Stage || isGuildBattle(mode)) return;
    scene->myGate =
        addGate(Side::Player, battleRecord().wallLevel, mode == BattleMode::DefenceStage ? defenceGateHp : ofItsLevel);
    if (mode != BattleMode::DefenceStage && mode != BattleMode::TimeCrevice)
        scene->enemyGate = addGate(Side::Enemy, game().matchData->wallLevel, ofItsLevel);
}

CBattleUnit* Placement::addGate(Side side, int level, int hp) {
    auto gate = make<CBattleUnit>();
    gate->initMission(level, side, hp);
    Vec2 place = at(side == Side::Player ? 0 : scene->mapWidth, Lane::highest);
    add(gate, {place, {}, ActionCode::None});
    // Must follow add(), which has just given the gate the drawing order of its lane.
    gate->setZOrder(BattleZ::Effect);
    // Units come out between its two halves.
    if (Skeleton* back = gate->secondSkeleton) {
        // The enemy's back half is shifted 5 to the left of the front one; the player's sits
        // exactly behind it.
        back->setPosition(place - Vec2{side == Side::Player ? 0.0f : 5, 0});
        scene->fieldNode()->addChild(back, 0);
    }
    return gate;
}

void Placement::lineUp(Side side) {
    for (int index = 0; index < std::ssize(scene->decks[side]); ++index) {
        if (isNoble(scene->decks[side][index])) continue;
        // Each army marches towards the opposite end of the field. The result is null for a card
        // without an army id, which must not be counted.
        CBattleUnit* unit = setArmyMap(side, index, entryX(side), side == Side::Player ? scene->mapWidth : 0);
        if (!unit) continue;
        // The flag and the side's population are raised together, as in deploy, but here without
        // asking isFull() or looking at the card's summon type.
        unit->counted = true;
        ++scene->sides[side].population;
    }
}

void Placement::setStartingUnit() {
    if (isGuildBattle(scene->battleMode))
        placeBoss();
    else if (scene->battleMode == BattleMode::TimeCrevice)
        openPortal();
    else if (scene->battleMode == BattleMode::Stage)
        placeSector();
    else
        placeStartingUnits();
}

void Placement::placeBoss() {
    // The boss is the first card of the enemy deck, and his march leads past the player's end, to
    // -350. Without such a card enemyHero becomes null.
    CBattleUnit* boss = stand(Side::Enemy, 0, scene->mapWidth - heroPost, -heroPost);
    scene->enemyHero = boss;
    if (!boss) return;
    if (scene->battleMode == BattleMode::GuildWar) {
        constexpr float forEver = 99999;
        boss->conditions.add({.type = ConditionType::Grown, .remaining = forEver, .value = 50});
        boss->conditions.add({.type = ConditionType::Unstoppable, .remaining = forEver, .value = 100});
    } else {
        boss->attack = 1000;
        // Both are set, so the boss starts at full health whatever his card says.
        boss->hp = boss->maxHp = 100000;
    }
}

void Placement::openPortal() {
    constexpr std::string_view name = "battle_portal";
    Node* field = scene->fieldNode();
    // The portal is found by its name, so calling this again on the same field adds no second one.
    if (!field->childByName(name)) {
        Skeleton* portal = drawSkeletonAction(field, at(scene->mapWidth - 30),
                                              {.figure = name, .animation = "stand", .loop = Loop::Yes, .done = {}});
        if (portal) {
            portal->setName(name);
            portal->setSkin("01");
        }
    }
    for (int index = 0; index < std::ssize(scene->decks.enemy); ++index) {
        int id = scene->decks.enemy[index].armyId;
        // Ids from FirstBoss up to, but not including, FirstMonster are held back here. The others
        // go out only if hasRoomFor lets them.
        if (id < ArmyId::FirstBoss || id >= ArmyId::FirstMonster) SetEnemyArmy(index);
    }
}

void Placement::placeSector() {
    enum { Army = 0, StrongArmy = 1, Block = 2 };
    const std::vector<_WAR_UNIT_INFO>& blocks = game().stageInfo->objectUnits;
    for (const Value& entry : scene->waves->stageEntry["Sector"][scene->waves->waveSetNo]["Wave"].items()) {
        // EIndex points into the stage's blocks or into the enemy deck, depending on Type. The
        // block index is checked here, while an army's goes through cardOf, and a null result is
        // passed over.
        int index = entry["EIndex"].toInt(), x = entry["POS"].toInt(), type = entry["Type"].toInt();
        if (type == Block && index >= 0 && index < std::ssize(blocks)) {
            addBlock(blocks[index], at(x));
        } else if (type == Army || type == StrongArmy) {
            // Without a marchX the unit's march point is its own place, so it has nowhere to walk
            // to.
            if (CBattleUnit* unit = setArmyMap(Side::Enemy, index, x, std::nullopt)) unit->holds = true;
        }
    }
}

void Placement::placeStartingUnits() {
    for (const auto& [key, entry] : scene->waves->stageEntry["StartingUnit"].entries()) {
        // A count of 6 with a deck of 4 cards places 4 units. They share one x and differ only in
        // their lanes. As they come from stand() and not from setArmyMap, they do not raise
        // deployCount.
        int count = std::min<int>(entry["count"].toInt(), std::ssize(scene->decks.enemy));
        for (int i = 0; i < count; ++i) stand(Side::Enemy, entry["idx"].toInt(), entry["pos"].toInt(), 0);
    }
}

// ---- Cards of the decks

int Placement::addUnitData(const _WAR_UNIT_INFO& card, Side side) {
    std::vector<_WAR_UNIT_INFO>& deck = scene->decks[side];
    // Growing the deck may move its cards in memory, so pointers and references to them must not
    // be kept across this call.
    deck.push_back(card);
    // A full clock makes the card ready at once, since setMyArmy refuses it while coolClock is
    // below coolTime.
    deck.back().coolClock = card.coolTime;
    // Keeps one entry of statistics for each card, at the same index.
    scene->cardStats[side].resize(deck.size());
    for (const WarSkill& skill : deck.back().skills) scene->getArmySKDat(skill.id);
    return static_cast<int>(deck.size()) - 1;
}

// Each summon type has its own limit: the side's population, a single use, or one living unit of
// that id. Types not listed in the switch have none.
bool Placement::hasRoomFor(const _WAR_UNIT_INFO& card, Side side) const {
    if (card.armyId < 1) return false;
    switch (SummonType{card.summonType}) {
        case SummonType::Counted:
            return !scene->sides[side].isFull();
        case SummonType::OncePerBattle:
            return !card.used;
        case SummonType::OneAtATime:
            return !FindUniqArmy(card.armyId, 1, side);
    }
    return true;
}

bool Placement::FindUniqArmy(int armyId, int count, Side side) const {
    return count <= std::ranges::count_if(scene->units, [=](const CBattleUnit* unit) {
               return unit->id == armyId && unit->side == side && unit->kind == UnitKind::Army && unit->alive;
           });
}

bool Placement::setMyArmy(int deckIndex) {
    _WAR_UNIT_INFO* card = scene->cardOf(Side::Player, deckIndex);
    // hasRoomFor refuses ids below 1, the one case in which addArmy returns null; that is why
    // deploy's result can be used unchecked.
    if (!card || !hasRoomFor(*card, Side::Player) || card->coolClock < card->coolTime) return false;
    // In the time crevice the clock stays full, so the same card can be played again without
    // waiting.
    if (scene->battleMode != BattleMode::TimeCrevice) card->coolClock = 0;
    // Until it has walked in.
    deploy(Side::Player, deckIndex, std::nullopt)->untargetable = true;
    return true;
}

bool Placement::SetEnemyArmy(int deckIndex, const EnemyEntry& entry) {
    _WAR_UNIT_INFO* card = scene->cardOf(Side::Enemy, deckIndex);
    // Unlike setMyArmy, this does not look at the cool-down; entry only decides whether the clock
    // starts anew.
    if (!card || !hasRoomFor(*card, Side::Enemy)) return false;
    if (entry.restartsCoolDown) card->coolClock = 0;
    CBattleUnit* unit = deploy(Side::Enemy, deckIndex, entry.appear);
    if (entry.skillsReady)
        for (SkillSlot& skill : unit->skills) skill.clock.elapsed += 100;
    if (scene->battleMode == BattleMode::Stage) {
        // Later cards hold nearer to the enemy's end. With 4 cards on a field 2000 wide, index 1
        // is 3 places out and holds at 2000 - 350 - 135 = 1515, index 3 at 1605.
        int placeInRow = static_cast<int>(scene->decks.enemy.size()) - deckIndex;
        unit->holdPoint.x = static_cast<float>(scene->mapWidth - heroPost - 45 * placeInRow);
        unit->holds = true;
    }
    return true;
}

CBattleUnit* Placement::deploy(Side side, int deckIndex, std::optional<Vec2> appear) {
    _WAR_UNIT_INFO& card = scene->decks[side][deckIndex];
    float y = nextLane(side);
    // The march point lies 50 past the opponent's end, so the unit has the whole field to cross.
    int beyondTheEnd = side == Side::Player ? scene->mapWidth + 50 : -50;
    CBattleUnit* unit = addArmy(card, side, deckIndex, {at(entryX(side), y), at(beyondTheEnd, y)});
    unit->counted = SummonType{card.summonType} == SummonType::Counted;
    // Adds 1 or 0, so units with another summon type take no room from counted ones.
    scene->sides[side].population += unit->counted;
    card.used |= SummonType{card.summonType} == SummonType::OncePerBattle;
    if (_META_INFO* stats = unit->stats()) ++stats->deployCount;

    const CBattleUnit* hero = scene->heroOf(side);
    // An entry point given by the caller wins. Otherwise the unit appears one body width behind a
    // living, controlled hero, and failing that at the side's entrance.
    if (!appear && scene->heroes->controlled[side] && hero && hero->alive)
        appear = hero->position() - Vec2{unit->bodySize.width * static_cast<float>(forwardOf(side)), 0};
    unit->SetUnitAppear(Entrance{card.summonPosition}, appear.value_or(unit->position()));
    return unit;
}

CBattleUnit* Placement::setArmyMap(Side side, int deckIndex, int x, std::optional<int> marchX) {
    CBattleUnit* unit = stand(side, deckIndex, x, marchX.value_or(x));
    // This count is the difference from stand(), which places a unit without recording it.
    if (_META_INFO* stats = unit ? unit->stats() : nullptr) ++stats->deployCount;
    return unit;
}

CBattleUnit* Placement::stand(Side side, int deckIndex, int x, int marchX) {
    const _WAR_UNIT_INFO* card = scene->cardOf(side, deckIndex);
    if (!card) return nullptr;
    float y = nextLane(side);
    return addArmy(*card, side, deckIndex, {at(x, y), at(marchX, y), ActionCode::Stand});
}

// On a field 2000 wide the enemy's units start at 1884 with a gate and at 2000 without one; the
// player's start at 116 or 0.
int Placement::entryX(Side side) const {
    if (side == Side::Player) return scene->myGate ? gateDepth : 0;
    return scene->mapWidth - (scene->enemyGate ? gateDepth : 0);
}

// Wraps round after five units: the sixth of a side is in the middle lane again.
float Placement::nextLane(Side side) { return lanes[laneIndex_[side]++ % lanes.size()]; }

// ---- Any unit

CBattleUnit* Placement::addArmy(const _WAR_UNIT_INFO& card, Side side, int deckIndex, const Post& post) {
    if (card.armyId < 1) return nullptr;
    auto unit = make<CBattleUnit>();
    // The unit must be initialised before add(), which reads its side to turn it and may start an
    // action.
    unit->initArmyUnit(card, side, deckIndex);
    add(unit, post);
    return unit;
}

CBattleUnit* Placement::addHero(const _WAR_HERO_INFO& card, Side side, const Post& post) {
    auto hero = make<CBattleUnit>();
    hero->initHeroUnit(card, side);
    add(hero, post);
    return hero;
}

CBattleUnit* Placement::addBlock(const _WAR_UNIT_INFO& card, Vec2 position) {
    auto block = make<CBattleUnit>();
    // The foot in the lowest lane becomes the march and hold point, while the block itself stands
    // at the given position.
    Vec2 foot{position.x, Lane::lowest};
    block->initBlockObject(card, foot);
    add(block, {position, foot, ActionCode::None});
    // After add(), which would otherwise overwrite it with the order of the lane.
    if (block->objectType == BlockType::Scenery) block->setZOrder(BattleZ::Ground);
    if (Skeleton* shield = block->secondSkeleton) {
        shield->setPosition(position);
        shield->play(0, "ani", true);
        scene->fieldNode()->addChild(shield, BattleZ::Effect);
    }
    return block;
}

// The action comes last, when the unit already has its place and march point and belongs to the
// scene. Being in scene->units is also what lets the end-of-battle checks find it.
void Placement::add(CBattleUnit* unit, const Post& post) {
    unit->setPosition(post.position);
    unit->marchPoint = unit->holdPoint = post.marchPoint;
    unit->setFlipX(unit->side == Side::Player);
    scene->fieldNode()->addChild(unit, zOnLane(post.position.y));
    scene->units.add(unit);
    if (post.action != ActionCode::None) unit->SetActions(post.action);
}
