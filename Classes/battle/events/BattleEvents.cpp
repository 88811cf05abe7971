/*
 * Plays staged events as scripts of steps. start picks the script and sets the battle's status to
 * Event; doEvent then counts each step's wait frame by frame and calls its function; finishEvent
 * wakes the map and sets the status back to Play. The steps share the kind, the argument, the
 * letterbox layer and the one who enters, so an opening step has to set up what later ones use. An
 * opening step that finds nothing to do calls finishEvent, which drops the rest of the script. A
 * script without a closing step is finished by doEvent in the frame after its last one.
 */
#include "Classes/battle/events/BattleEvents.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/events/CutIns.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

namespace {

// What sets the three gate skills apart, as they share their opening and their cut-in.
struct GateSkill {
    std::string_view cutIn;
    int sound;
    int attackers;  // so many have to stand before the gate
};
const GateSkill& gateSkillOf(EventKind kind) {
    static constexpr GateSkill skills[] = {
        {"castle_cutin_01", BattleSound::ArrowRain, 3},
        {"castle_cutin_03", BattleSound::Barrier, 0},
        {"castle_cutin_05", BattleSound::Blast, 5},
    };
    // The rows follow the order of the kinds from ArrowRain on: Blast is 3, and 3 - 1 gives the
    // third row. Only these three kinds may ask.
    return skills[static_cast<int>(kind) - static_cast<int>(EventKind::ArrowRain)];
}

/// Before the enemy's end of the field.
constexpr int arrowRainDistance = 600;
// Share of a unit's full hit points that Heal gives back and Fire takes.
constexpr int battleSkillPercent = 20;

void playEffect(int sound) { game().PlayEffect(sound); }
Vec2 at(int x, float y = Lane::middle) { return {static_cast<float>(x), y}; }

void showOnScreen(Node* hudLayer, std::string_view figure, std::string_view animation) {
    drawSkeletonAction(hudLayer, {center, center}, {figure, animation});
}

}  // namespace

// ---- Running one

std::span<const BattleEvents::Step> BattleEvents::stepsOf(EventKind kind) {
    using E = BattleEvents;
    // Each wait counts from the step before. Steps without one still take a frame each, so here
    // the mark comes about 3 seconds after the opening and the rain half a second after the mark.
    static constexpr Step arrowRain[] = {
        {&E::openGateSkill}, {&E::showGateCutIn}, {&E::markArrowRain, 3}, {&E::startArrowRain, 0.5f}};
    static constexpr Step barrier[] = {
        {&E::openGateSkill}, {&E::showGateCutIn}, {&E::dropBarrier, 3}, {&E::finishEvent, 1}};
    static constexpr Step blast[] = {
        {&E::openGateSkill}, {&E::showGateCutIn}, {&E::showBlast, 3}, {&E::blast}, {&E::finishEvent, 1}};
    static constexpr Step reinforcement[] = {{&E::sendReinforcement}, {&E::finishEvent}};
    static constexpr Step gateGuard[] = {{&E::sendGateGuard}};
    // One script for all three who can enter; placeEntrant tells them apart. While the light and
    // the landing are waited for, the camera is sent to the entrant in every frame.
    static constexpr Step entry[] = {
        {&E::openEntry}, {&E::showEntryLight, 0.5f, 4}, {&E::land, 2.4f, 8}, {&E::closeEntry, 1}};
    static constexpr Step fever[] = {{&E::openFever}, {&E::showFeverBand, 0.5f}, {&E::startFever, 2.5f}};
    static constexpr Step battleSkill[] = {
        {&E::openBattleSkill}, {&E::showBattleSkill, 4}, {&E::applyBattleSkill, 3.5f}};

    using enum EventKind;
    // Scripts are static, so the span that is handed out, and later kept in steps_, stays valid.
    static constexpr std::pair<EventKind, std::span<const Step>> scripts[] = {
        {ArrowRain, arrowRain}, {Barrier, barrier},       {Blast, blast},           {Reinforcement, reinforcement},
        {GateGuard, gateGuard}, {EnemyUnitEnters, entry}, {EnemyHeroEnters, entry}, {MyHeroEnters, entry},
        {Fever, fever},         {Heal, battleSkill},      {Fire, battleSkill},
    };
    for (const auto& [each, steps] : scripts)
        if (each == kind) return steps;
    // An unknown kind gets no steps, and doEvent finishes it in its first frame.
    return {};
}

// Whatever script was under way is replaced, and its waiting time with it. No step runs yet: the
// first one is up to doEvent.
void BattleEvents::start(EventKind kind, int argument) {
    kind_ = kind;
    argument_ = argument;
    steps_ = stepsOf(kind);
    stepTimer_ = 0;
    scene->battleStatus = BattleStatus::Event;
}

void BattleEvents::doEvent() {
    if (steps_.empty()) return finishEvent();
    scene->hud->setPlayingButtons(false);
    const Step& step = steps_.front();
    if (step.cameraSlowness > 0 && entrant_) scene->mapLayer->doMoveMap(entrant_->position(), step.cameraSlowness);
    // The wait has to be exceeded, not just reached. With a wait of 0.5 and frames of 0.25
    // seconds, the sums 0.25 and 0.5 still hold the step back, and it runs at 0.75.
    if (step.wait > 0 && (stepTimer_ += scene->frameStep) <= step.wait) return;
    stepTimer_ = 0;
    // The step is taken off before it runs, because it may call finishEvent, which empties the
    // list. The reference stays good, as it points into the static script.
    steps_ = steps_.subspan(1);
    (this->*step.act)();
}

void BattleEvents::finishEvent() {
    kelMorBattleMapLayer& map = *scene->mapLayer;
    // A slow motion may have left the map enlarged.
    if (map.scale().x > 1) map.run(act::scaleTo(0.3f, 1));
    _pauseActions(&map, false);
    // Lets any step call off the rest of its script.
    steps_ = {};
    scene->battleStatus = BattleStatus::Play;
    scene->hud->setPlayingButtons(true);
}

void BattleEvents::initEventLayer(float seconds, Letterbox look) {
    // Stops the map and those on it. The letterbox hangs on the scene instead, so its own fading
    // goes on.
    _pauseActions(scene->mapLayer, true);
    layer_ = drawLetterbox(scene, seconds, look);
}

/// The map alone wakes up for it; those on it rest on.
void BattleEvents::shake(int strength, float seconds) {
    scene->mapLayer->resume();
    scene->mapLayer->setWaveBG(strength, strength, seconds);
}

void BattleEvents::throwBack(Side side, const Shockwave& wave) {
    for (CBattleUnit* unit : scene->units) {
        // A hero beyond either end of the field who can't be targeted has yet to enter, and must
        // not be knocked about out there.
        bool waitsOutside = unit->kind == UnitKind::Hero && unit->untargetable &&
                            (unit->position().x < 0 || unit->position().x > static_cast<float>(scene->mapWidth));
        if (unit->side != side || !unit->alive || !unit->isFighter() || waitsOutside) continue;
        // The edge itself is out of reach: with a wave at 1000 that reaches 300, a unit at 1299 is
        // thrown and one at 1300 is not.
        if (unit->godTime || unit->action == ActionCode::Skill || std::abs(unit->position().x - wave.x) >= wave.reach)
            continue;
        // Event layers put everybody on the map to rest, so whoever is thrown has to be woken to
        // move at all.
        _pauseActions(unit, false);
        // Added to what is already waiting, so that hits of the same moment add up.
        unit->pendingDamage += wave.damage;
        unit->actionTimer = 0.5f;
        unit->SetKnockBack(wave.spread, wave.distance);
    }
}

// ---- Gate skills

bool BattleEvents::isGateSkillDue() const {
    if (!scene->enemyGate || !scene->enemyGate->alive) return false;
    auto width = static_cast<float>(scene->mapWidth);
    // The barrier looks at the hero alone: he must be past the middle. The other two count the
    // player's living units in the last 850 of the field. On a field 3000 wide that means beyond
    // 1500 for him and beyond 2150 for them, three for arrows and five for the blast.
    if (kind_ == EventKind::Barrier)
        return scene->myHero && scene->myHero->alive && scene->myHero->position().x > width / 2;
    return gateSkillOf(kind_).attackers <= std::ranges::count_if(scene->units, [=](const CBattleUnit* unit) {
               return unit->side == Side::Player && unit->alive && unit->position().x > width - 850;
           });
}

void BattleEvents::openGateSkill() {
    // Asked when the event begins, not when it was ordered, so attackers who have died or been
    // driven off since then no longer count.
    if (!isGateSkillDue()) return finishEvent();
    playEffect(gateSkillOf(kind_).sound);
    initEventLayer(5.2f, Letterbox::Red);
}

void BattleEvents::showGateCutIn() {
    if (kind_ == EventKind::ArrowRain) playEffect(BattleSound::GateCutIn);
    drawGateCutIn(layer_, gateSkillOf(kind_).cutIn);
}

void BattleEvents::markArrowRain() {
    // The same distance as in startArrowRain, so that the warning lies where the arrows will fall.
    drawDangerZone(scene->fieldNode(), static_cast<float>(scene->mapWidth - arrowRainDistance));
}

void BattleEvents::startArrowRain() {
    // This is the script's last step, so the battle goes on in the next frame while the fire still
    // has its delay of 3 seconds before it.
    scene->fires->add({.kind = FireKind::ArrowRain,
                       .side = Side::Enemy,
                       .delay = 3,
                       .duration = 6,
                       .interval = 0.2f,
                       .pos = at(scene->mapWidth - arrowRainDistance),
                       .range = 350,
                       .value = argument_});
}

void BattleEvents::dropBarrier() {
    if (!scene->myHero) return;
    // A block is built from a unit's card, so one is made up here with just a size and the
    // argument as hit points.
    _WAR_UNIT_INFO card;
    card.unitWidth = 250;
    card.unitHeight = 300;
    card.hp = argument_;
    Vec2 place = scene->myHero->position();
    CBattleUnit* barrier = scene->placement->addBlock(card, place);
    if (Skeleton* wall = barrier->skeleton) {
        wall->run(act::fadeTo(0.1f, 232));
        wall->play(0, "start", false);
    }
    onDelaySound(*barrier, 1, BattleSound::BarrierLands);
    // Centred on the wall, to clear those within 300 out of its way. It does no damage.
    throwBack(Side::Player, {.x = place.x, .reach = 300, .spread = 250, .distance = 300});
}

void BattleEvents::showBlast() { showOnScreen(scene->hudLayer, "castle_effect05", "sk"); }

void BattleEvents::blast() {
    auto gateX = static_cast<float>(scene->mapWidth);
    // The wave starts at the right end. On a field 3000 wide it catches those beyond 1825 and adds
    // the argument to their pending damage.
    throwBack(Side::Player, {.x = gateX, .reach = 1175, .spread = 600, .distance = 1000, .damage = argument_});
}

void BattleEvents::sendReinforcement() {
    constexpr float y = Lane::highest + 1;
    // Without such a card nobody comes, and the next step closes the event all the same.
    if (const _WAR_UNIT_INFO* card = scene->cardOf(Side::Enemy, 2))
        scene->placement->addArmy(*card, Side::Enemy, noDeckIndex,
                                  {at(scene->mapWidth, y), at(scene->mapWidth - 600, y)});
}

void BattleEvents::sendGateGuard() {
    scene->placement->SetEnemyArmy(4, {.appear = at(scene->mapWidth - 200), .skillsReady = true});
}

// ---- Somebody enters

CBattleUnit* BattleEvents::placeEntrant() {
    // Nearer to their end of the field, they would come down inside their own gate.
    constexpr int usualDepth = 235;
    int width = scene->mapWidth;
    if (kind_ == EventKind::EnemyUnitEnters) {
        constexpr float y = Lane::middle + 1;
        // This one is built from the battle's own data and given the far left end as its goal,
        // while heroes below are already among the units and are only moved.
        return scene->placement->addArmy(game().battleInfo->enemyUnit, Side::Enemy, noDeckIndex,
                                         {at(width - usualDepth, y), at(0, y)});
    }

    CBattleUnit* hero = scene->heroOf(kind_ == EventKind::MyHeroEnters ? Side::Player : Side::Enemy);
    // With no living hero to bring in, openEntry ends the event.
    if (!hero || !hero->alive) return nullptr;
    game().PlayVocTalk(heroVoice(hero->id, HeroLine::Entrance));
    hero->godTime = false;
    if (hero->side == Side::Player) {
        // He lands at his side's front, but never nearer than 235 to his own end: a front at 100
        // gives 235, one at 900 stays 900. His march point is the same spot.
        hero->setPosition(hero->marchPoint = at(std::max(scene->myFrontX, usualDepth)));
        hero->SetActions(ActionCode::Stand);
    } else {
        int x = width - (hero->id == 3 ? 115 : usualDepth);
        // In defense mode 0 the depth is fixed. Otherwise he lands at his side's front if that is
        // further left: on a field 3000 wide, a front at 2400 gives 2400, but one at 2950 gives
        // 2765.
        hero->setPosition(at(game().matchData->defenseMode == 0 ? x : std::min(scene->enemyFrontX, x)));
        hero->SetActions(ActionCode::Walk);
    }
    faceAhead(*hero);
    return hero;
}

void BattleEvents::openEntry() {
    // Has to come first, as the camera and all later steps need the entrant's position.
    entrant_ = placeEntrant();
    if (!entrant_) return finishEvent();
    scene->mapLayer->stopMapLayer();
    scene->mapLayer->doMoveMap(entrant_->position(), kind_ == EventKind::MyHeroEnters ? 2 : 8);
    initEventLayer(3, Letterbox::Red);
    // Must follow initEventLayer, which has just put the entrant to rest along with the map.
    _pauseActions(entrant_, false);
    entrant_->action = ActionCode::Dropped;
    // Hidden until land, while the light marks the place.
    entrant_->setVisible(false);
}

void BattleEvents::showEntryLight() { drawEntryLight(scene->fieldNode(), entrant_->position().x); }

void BattleEvents::land() {
    CBattleUnit& unit = *entrant_;
    float x = unit.position().x;
    bool isMine = unit.side == Side::Player;
    playEffect(BattleSound::HeroLands);
    unit.setVisible(true);
    Skeleton* impact =
        drawSkeletonAction(scene->fieldNode(), {x, Lane::middle},
                           {.figure = "effect_hero_appear", .animation = "hero_appear", .scale = isMine ? 1.0f : 2.0f});
    faceRight(impact, isMine);
    shake(10, 0.5f);
    // Ends the Dropped state that openEntry set.
    unit.SetActions(ActionCode::Attack);
    throwBack(otherSide(unit.side), {.x = x, .reach = 800, .spread = 350, .distance = 600});
}

void BattleEvents::closeEntry() {
    // Cleared only now, so nobody can target the newcomer during the show.
    entrant_->untargetable = false;
    if (entrant_->side == Side::Enemy) doActionWarning(scene->hudLayer);
    finishEvent();
}

// ---- The player's own

void BattleEvents::openFever() {
    if (!scene->myHero) return finishEvent();
    initEventLayer(3.5f, Letterbox::Black);
    playEffect(BattleSound::Fever);
    drawStripCutIn(layer_, 1, 2.5f);
    drawHeroPortrait(scene->hudLayer, scene->myHero->id);
}

void BattleEvents::showFeverBand() { drawHeroBand(scene->hudLayer, scene->myHero->id); }

void BattleEvents::startFever() {
    // The event is closed first, so that finishEvent can't overwrite what the start of the fever
    // sets.
    finishEvent();
    scene->fever->doStartFever();
}

void BattleEvents::openBattleSkill() {
    // Fades out just after the script: its waits add up to 7.5 seconds, and the layer goes after
    // 7.9.
    initEventLayer(7.2f, Letterbox::Black);
    playEffect(kind_ == EventKind::Heal ? BattleSound::HealCutIn : BattleSound::FireCutIn);
    drawStripCutIn(layer_, 2, 3.5f);
}

void BattleEvents::showBattleSkill() {
    bool heals = kind_ == EventKind::Heal;
    playEffect(heals ? BattleSound::HealSkill : BattleSound::FireSkill);
    showOnScreen(scene->hudLayer, heals ? "sp_water_effect" : "sp_tree_effect", "sk01");
    if (heals) return;
    // Actions left on the resting map would go on as soon as shake wakes it.
    scene->mapLayer->stopAllActions();
    shake(5, 3.2f);
}

void BattleEvents::applyBattleSkill() {
    for (CBattleUnit* unit : scene->units) {
        if (!unit->alive) continue;
        // Measured by full hit points, not by what is left: of 5000 it is 1000, however wounded
        // the unit.
        int64_t amount = _sectioni64(unit->maxHp, battleSkillPercent);
        if (kind_ == EventKind::Heal && unit->side == Side::Player && unit->isFighter()) unit->doActionHpUp(amount);
        // Burns armies only; enemy heroes, nobles and gates are spared, while healing reaches all
        // the player's living fighters.
        if (kind_ == EventKind::Fire && unit->side == Side::Enemy && unit->kind == UnitKind::Army)
            unit->AddFireDamage(amount, FireKind::Plain);
    }
}
