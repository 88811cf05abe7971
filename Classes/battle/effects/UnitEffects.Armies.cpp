/*
 * Draws the extra figures that go with the blows and skills of armies and nobles. Each entry point
 * compares the unit's id with fixed lists and plays the figures named after that id, so a new unit
 * gets its effects by joining lists. Attack layers carry a tag made from layer, side and id, and
 * that tag is how they are found again to be hidden. What hangs on a target moves with it, while
 * what hangs on the field stays where it was drawn.
 */
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

// An army has up to two figures beside its own: the front layer, "effect", and the second one, "noscreen".

// ---- Attacks

namespace {

constexpr ArmyIds armiesWithSecondLayer{
    6,    15,   20,   21,   30,   34,   35,   36,   39,   40,   42,   49,   50,   51,   52,   53,   54,   58,   60,
    61,   63,   66,   67,   69,   70,   71,   72,   73,   82,   84,   85,   87,   90,   91,   92,   93,   96,   97,
    100,  101,  102,  103,  104,  106,  107,  110,  111,  112,  113,  114,  115,  116,  117,  118,  3004, 3005, 3006,
    3013, 3014, 3015, 3025, 3026, 3027, 3031, 3032, 3033, 3101, 3102, 3103, 3104, 3105, 3106, 3107, 3108, 3109};
constexpr ArmyIds armiesThatStrikeFromAbove{3015, 3027, 3033, 3109};
constexpr int armyWithFrontLayer = 105;
constexpr int armyWithSkull = 16;

constexpr ArmyIds noblesWithPlainFront{501, 503, 512, 1507};
constexpr ArmyIds noblesWithGlowingFront{509, 511, 1508};
constexpr ArmyIds noblesWithSecondLayer{502, 504,  505,  506,  507,  508,  509,  510,  511, 601,
                                        603, 1503, 1505, 1506, 1508, 1509, 1510, 1511, 1515};
constexpr int nobleWithGroundLayer = 1515;

// An enemy's tag also holds its id: for id 3 it is the layer's tag plus 4500. On the player's side
// the tag is the bare layer's, the same for each unit. Drawing and hiding must both go through
// here, or the layers won't be found.
int tagOf(const CBattleUnit& unit, int layerTag) { return layerTag + (unit.side == Side::Enemy ? 1500 * unit.id : 0); }

void drawFrontLayer(const CBattleUnit& unit, std::string_view animation, Blend blend) {
    playAt(unit, {.figure = armyFigure(unit.id, "effect"),
                  .animation = animation,
                  .blend = blend,
                  .tag = tagOf(unit, EffectTag::ArmyFront)});
}

void drawSecondLayer(const CBattleUnit& unit, std::string_view animation) {
    playAt(
        unit,
        {.figure = armyFigure(unit.id, "noscreen"), .animation = animation, .tag = tagOf(unit, EffectTag::ArmyScreen)});
}

void drawSkull(const CBattleUnit& unit) {
    Vec2 place;
    if (const CBattleUnit* target = unit.target) {
        Size body = target->bodySize;
        // Half the target's body up and half its width against the unit's own direction, which is
        // the side the blow comes from. A body of 80 by 120 and a forward of 1 give an offset of
        // -40, 60.
        place = target->position() + Vec2{body.width * static_cast<float>(-forwardOf(unit.side)), body.height} / 2;
    }
    drawSkeletonAction(unit.parent(), place, unit.side, {armyFigure(unit.id, "skull"), "effect"});
}

}  // namespace

// The front layer and the skull each replace the rest, so those two armies return early. For
// others the second layer and the strike from above are separate questions, and an army in both
// lists, such as 3015, gets both.
void drawArmyActionAttk(CBattleUnit& unit, std::string_view animation) {
    if (unit.id == armyWithFrontLayer) return drawFrontLayer(unit, animation, Blend::normal());
    if (unit.id == armyWithSkull) return drawSkull(unit);
    if (armiesWithSecondLayer.has(unit.id)) drawSecondLayer(unit, animation);
    // The strike is a child of the target, so it is drawn only while that target lives.
    if (armiesThatStrikeFromAbove.has(unit.id) && unit.target && unit.target->alive)
        drawSkeletonAction(unit.target, {center, 0}, unit.side,
                           {.figure = armyFigure(unit.id, "shoot"), .animation = "attk01", .z = BattleZ::Front});
}

// Unlike with armies, nothing returns early here and layers add up: 509 gets a glowing front and a
// second layer.
void drawNobleActionAttk(CBattleUnit& unit, std::string_view animation) {
    if (noblesWithPlainFront.has(unit.id)) drawFrontLayer(unit, animation, Blend::normal());
    if (noblesWithGlowingFront.has(unit.id)) drawFrontLayer(unit, animation, Blend::additive());
    // The ground layer borrows the front layer's tag, so hideAttackLayers finds it too. That works
    // as long as 1515 stays out of both front lists; otherwise two figures would share one tag.
    if (unit.id == nobleWithGroundLayer)
        playAt(unit, {.figure = armyFigure(unit.id, "noscreen"),
                      .animation = "attk01_bottom",
                      .z = BattleZ::Ground,
                      .tag = tagOf(unit, EffectTag::ArmyFront)});
    if (noblesWithSecondLayer.has(unit.id)) drawSecondLayer(unit, animation);
}

// The layers are made invisible and not removed, so they still run out in their own time. A layer
// that isn't there is skipped.
void hideAttackLayers(CBattleUnit& noble) {
    for (int layerTag : {EffectTag::ArmyFront, EffectTag::ArmyScreen})
        if (Node* layer = noble.scene->fieldNode()->childByTag(tagOf(noble, layerTag))) layer->setVisible(false);
}

void drawArmyAdditionEffect(CBattleUnit& unit, std::string_view animation) {
    struct AddOn {
        int armyId;
        std::string_view figure;
        Restart restart;
    };
    static constexpr AddOn addOns[] = {{105, "WarUnit105_effect", Restart::OnChange},
                                       {507, "WarUnit507_effect", Restart::OnChange},
                                       {1507, "WarUnit1507_effect", Restart::Always},
                                       {1515, "WarUnit1515_noscreen", Restart::Always}};
    // The unit's own animation name is handed on to the add-on, so the figure must have an
    // animation of the same name.
    for (const AddOn& addOn : addOns)
        if (addOn.armyId == unit.id) loopAddOn(unit, {addOn.figure, animation, Blend::additive()}, addOn.restart);
}

// ---- Skills that take the place of a blow

namespace {

constexpr float flashScale = 2.5f;

/// `reach` is in sizes of the unit's figure: ahead, and up.
Sprite* flashAhead(const CBattleUnit& unit, const Flash& flash, Vec2 reach, float lower = 0) {
    // Ahead is to the right for a flipped unit and to the left otherwise. A flipped figure of 200
    // by 160 with a reach of 0.5, 0.5 and a lower of 10 puts the flash 100 to the right and 70 up;
    // its bottom edge stands there.
    Size size = figureSize(unit);
    Vec2 place =
        unit.position() + Vec2{size.width * (unit.isFlippedX() ? reach.x : -reach.x), size.height * reach.y - lower};
    Sprite* sprite = flash.play(unit.scene->fieldNode(), {.x = whole(place.x),
                                                          .y = whole(place.y),
                                                          .z = BattleZ::Topmost,
                                                          .scale = flashScale,
                                                          .anchor = Anchor::bottom});
    sprite->setFlipX(unit.isFlippedX());
    return sprite;
}

void drawStamp(const CBattleUnit& unit) {
    shakeMap(*unit.scene, {0, 25, 0.5f});
    game().PlayEffectGain(BattleSound::Quake, unit.soundGain);
    drawSkeletonAction(unit.scene->fieldNode(), unit.position(),
                       {.figure = "WarUnit001_hit", .animation = "hit", .z = BattleZ::Topmost});
}

void drawDoubleCut(const CBattleUnit& unit) {
    constexpr Flash cut{"a25_eff_a", 10};
    flashAhead(unit, cut, {0.5f, 0.5f}, 10);
    CBattleUnit* target = unit.target;
    if (!target) return;
    // The echo on the target is the same cut a moment later: it waits unseen for 0.1 seconds,
    // shows itself, plays its frames once and goes. As the target's child it uses the target's own
    // coordinates.
    Sprite* echo = cut.draw(target, {.y = target->bodySize.height / 2,
                                     .z = BattleZ::Effect,
                                     .scale = target->kind == UnitKind::Hero ? 4 : flashScale});
    echo->setFlipX(target->isFlippedX());
    echo->setOpacity(0);
    echo->run(act::sequence({act::wait(0.1f), act::setOpacity(255), cut.frames(), act::removeSelf()}));
}

void drawCurse(const CBattleUnit& unit) {
    constexpr Flash curse{"a15_eff_d_", 6};
    flashAhead(unit, {"a15_eff_a", 7}, {0.5f, 0});
    CBattleUnit* target = unit.target;
    if (!target) return;
    Sprite* mark = curse.draw(target, {.y = whole(getRandPoint({}, _section(whole(target->bodySize.width), 70)).y),
                                       .z = BattleZ::Effect,
                                       .scale = flashScale});
    // The frames repeat without end, so this action can't finish the mark. The second one runs
    // beside it and takes the mark away once the skill's time and a short fade are over. It reads
    // chosenSkill unchecked, as drawArmyActionEffect calls this only when there is one.
    mark->run(act::forever(curse.frames()));
    mark->run(act::sequence({act::wait(unit.chosenSkill->durationTime), act::fadeOut(0.1f), act::removeSelf()}));
}

struct SkillLook {
    int skillId;
    void (*draw)(const CBattleUnit&);
};
// The lambdas capture nothing, so they turn into plain function pointers and can stand beside the
// named functions.
constexpr SkillLook skillLooks[] = {
    {2,
     [](const CBattleUnit& unit) {
         flashAhead(unit, {"a02_eff_", 10}, {1, 0})->setBlend(Blend::additive());
     }},
    {5,
     [](const CBattleUnit& unit) {
         flashAhead(unit, {"a05_eff_", 7}, {1, 0}, 8)->setBlend(Blend::additive());
     }},
    {1001, drawStamp},
    {1002, drawDoubleCut},
    {1004, drawCurse},
};

constexpr ArmyIds armiesThatHitTheBody{15, 54, 55, 72, 92, 108};
constexpr ArmyIds armiesThatHitTheGround{60, 102};

}  // namespace

void drawArmyActionEffect(CBattleUnit& unit) {
    // Skill looks come before the target check because they can be drawn without a target; the
    // hits below can't.
    for (const SkillLook& look : skillLooks)
        if (unit.chosenSkill && unit.chosenSkill->id == look.skillId) look.draw(unit);

    CBattleUnit* target = unit.target;
    if (!target) return;
    // A hit on the body follows the target about, while one on the ground stays where the target
    // stood.
    if (armiesThatHitTheBody.has(unit.id))
        drawSkeletonAction(target, {center, target->bodySize.height / 2}, unit.side,
                           {armyFigure(unit.id, "hit"), "hit"});
    else if (armiesThatHitTheGround.has(unit.id))
        drawSkeletonAction(unit.scene->fieldNode(), target->position(), unit.side, {armyFigure(unit.id, "hit"), "hit"});
}

void drawAuraRing(CBattleUnit& unit, int width) {
    constexpr int ringTag = 103;
    // The tag keeps rings from piling up when this is called again. The first ring stays as it is,
    // even if the new width differs.
    if (unit.childByTag(ringTag)) return;
    Sprite* ring = drawSprite(&unit, "ui_battle_buff_ring.png", {.z = -1, .tag = ringTag});
    // Stretches the width alone: a width of 120 over a picture of 60 gives a scale of 2, with the
    // height unchanged. A picture without width is left as it is, which avoids a division by zero.
    if (ring->width() > 0) ring->setScale(static_cast<float>(width) / ring->width(), 1);
    ring->run(act::forever(act::sequence({act::fadeTo(0.5f, 255), act::wait(3), act::fadeTo(0.3f, 64)})));
}

// ---- Skills of nobles

void drawNobleActionSkillEffect(CBattleUnit& unit, int skillNumber) {
    static constexpr ArmyIds withFrontLayer{501, 503, 506, 507, 509, 511, 512};
    static constexpr ArmyIds withSecondLayer{501, 502, 503, 506, 507, 508, 509, 510, 511, 601, 603};
    std::string animation = skillAnimation(skillNumber), secondLayer = armyFigure(unit.id, "noscreen");

    // 508 draws nothing from its third skill on. Its second is drawn twice, once on the unit
    // itself and once more below, because 508 is also in withSecondLayer.
    if (unit.id == 508 && skillNumber > 2) return;
    if (unit.id == 508 && skillNumber == 2)
        drawSkeletonAction(&unit, {center, center}, unit.side, {secondLayer, animation});
    if (withFrontLayer.has(unit.id)) playAt(unit, {armyFigure(unit.id, "effect"), animation, Blend::additive()});
    if (withSecondLayer.has(unit.id)) playAt(unit, {secondLayer, animation});
    if (unit.id == 510 && skillNumber == 2) playAt(unit, {"WarUnit510_drone", animation});
    // 603 has a further part at depth 0, beside the second layer it already got above.
    if (unit.id == 603) playAt(unit, {.figure = secondLayer, .animation = animation + "_bottom", .z = 0});
}

void drawNobleTalk(CBattleUnit& unit, int skillNumber) {
    if (unit.side == Side::Player) playAt(unit, {armyFigure(unit.id, "talk"), skillAnimation(skillNumber) + "_talk"});
}
