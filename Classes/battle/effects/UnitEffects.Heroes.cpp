/*
 * Draws what goes with a hero's skills and attacks: flash and voice at the start, layers around
 * him, scenes over the whole screen and marks on those he reaches. Most of it is chosen by hero
 * id, through tables of rows or short switches. Skills are known by number, which drawHeroTalk
 * derives from the skill's index, while drawHeroSkillEffect is handed the number ready-made.
 * Things put on the map layer keep their place on the screen; things put on the field scroll with
 * it.
 */
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <cmath>

// ---- What he says

namespace {

/// His first skill only changes his stance, so the numbers of his others are one lower.
constexpr int heroWithTwoStances = 3;
// For the hero with two stances this is index and number at once, as his indexes aren't shifted.
constexpr int stanceSwitch = 0;

// Index 0 becomes number 1 for most heroes, but stays 0 for the one with two stances, so his index
// 1 is his first real skill. The special index is passed through for everybody, since it is
// compared as it stands later on.
int skillNumberOf(const CBattleUnit& hero, int skillIndex) {
    return hero.id == heroWithTwoStances || skillIndex == CSkillDat::specialIndex ? skillIndex : skillIndex + 1;
}

void PlayHeroTalk(const CBattleUnit& hero, int skillNumber) {
    static constexpr std::pair<int, HeroLine> lines[] = {
        {1, HeroLine::FirstSkill}, {2, HeroLine::SecondSkill}, {CSkillDat::specialIndex, HeroLine::SpecialSkill}};
    // A number without a row, such as that of the stance switch, is passed over in silence.
    for (auto [number, line] : lines)
        if (number == skillNumber) game().PlayVocTalk(heroVoice(hero.id, line), hero.soundGain);
}

}  // namespace

void drawHeroBeginEffect(CBattleUnit& hero) {
    game().PlayEffect(BattleSound::HeroSkill);
    const Node* field = hero.scene->fieldNode();
    // The flash hangs on the map layer, so the hero's x is turned from field into map coordinates
    // by scale and scroll: x 1000 on an unscaled field scrolled to -300 lands at 700.
    Sprite* flash = Flash{"eff_h_sk_", 7}.play(
        hero.scene->mapLayer, {.x = std::trunc(hero.position().x) * field->scale().x + field->position().x,
                               .y = whole(hero.bodySize.height + 50) / 2 + whole(hero.position().y),
                               .z = BattleZ::Effect,
                               .scale = 2,
                               .tag = EffectTag::HeroFlash});
    flash->setBlend(Blend::additive());
    flash->setFlipX(hero.isFlippedX());
}

void drawHeroTalk(CBattleUnit& hero, int skillIndex) {
    int number = skillNumberOf(hero, skillIndex);
    PlayHeroTalk(hero, number);
    // The voice is heard for both sides; the talking figure is for the player's heroes alone.
    if (hero.side != Side::Player) return;
    std::string animation = number == CSkillDat::specialIndex ? "super"
                            : number == stanceSwitch          ? "change"
                                                              : skillAnimation(number);
    playAt(hero, {heroFigure(hero.id, "talk"), animation + "_talk"});
}

// ---- His skills

namespace {

constexpr Vec2 screenMiddle{MidX, MidY};

/// "effect" is the layer that glows.
Skeleton* drawLayer(const CBattleUnit& hero, std::string_view layer, std::string_view animation, int tag = 0) {
    // The result can be null, so a caller who wants to go on with the layer has to check it first.
    return playAt(hero, {.figure = heroFigure(hero.id, layer),
                         .animation = animation,
                         .blend = layer == "effect" ? Blend::additive() : Blend::normal(),
                         .tag = tag});
}

void drawTotem(CBattleUnit& hero, int) {
    float seconds = hero.heroSkill->durationTime;
    // All three layers share the hero's x, the middle of the lane and the same lifetime, and
    // differ in depth, so the totem has parts behind and in front. The loop is given half a second
    // less than the lifetime, which leaves room for the closing animation: 7.5 of 8 seconds.
    auto draw = [&](std::string_view figure, const std::string& animation, Blend blend, int z) {
        Skeleton* layer =
            drawSkeletonAction(hero.scene->fieldNode(), {hero.position().x, Lane::middle}, hero.side,
                               {.figure = figure, .animation = animation, .blend = blend, .seconds = seconds, .z = z});
        loopThenEnd(layer, animation + "_loop", animation + "_end", seconds - 0.5f);
    };
    draw("HeroUnit01_totem", "sk02", Blend::normal(), BattleZ::Ground);
    draw("HeroUnit01_effect", "sk02", Blend::additive(), 0);
    draw("HeroUnit01_effect", "sk02_firering", Blend::additive(), BattleZ::Effect);
}

/// The skill's fire carries it along with him.
void drawAura(const CBattleUnit& hero, Side looksLike, float seconds) {
    // The side that sets the look is separate from the side in the tag. Hero 2 is always drawn
    // with the enemy's look, yet his aura still has to be found under his real side.
    loopThenEnd(drawSkeletonAction(hero.scene->fieldNode(), hero.position(), looksLike,
                                   {.figure = heroFigure(hero.id, "effect"),
                                    .animation = "sk02",
                                    .blend = Blend::additive(),
                                    .seconds = seconds,
                                    .tag = EffectTag::ofSide(EffectTag::HeroAura, hero.side)}),
                "sk02_loop");
}

// The player's side has an animation of its own for this.
void drawSixCuts(CBattleUnit& hero, int) { drawLayer(hero, "noscreen", hero.side == Side::Player ? "sk01_r" : "sk01"); }

void drawFlyingBlade(CBattleUnit& hero, int) {
    // The lifetime is the sum of both steps: the blade fades in on the spot for 0.7 seconds, then
    // flies 1024 points ahead in one more. Change a step and the lifetime follows.
    constexpr float appears = 0.7f, flies = 1;
    Skeleton* blade = playAt(
        hero, {.figure = "HeroUnit03_shoot", .animation = "sk02_shoot", .seconds = appears + flies, .loop = Loop::Yes});
    if (!blade) return;
    blade->setOpacity(0);
    blade->run(act::sequence(
        {act::fadeIn(appears), act::moveBy(flies, {1024 * static_cast<float>(forwardOf(hero.side)), 0})}));
}

void drawFalconSkill(CBattleUnit& hero, int number) {
    // What was left on him by an ordinary attack goes first, or it would play on over the skill's
    // figure. The attack layer is found by the tag that drawHeroEffectSkeleton gives it.
    if (hero.skeleton) hero.skeleton->removeChildByTag(EffectTag::AddOn);
    hero.scene->fieldNode()->removeChildByTag(EffectTag::HeroAttack);
    std::string animation = skillAnimation(number) + (hero.variant == AnimationVariant::SuperWithAura ? "_super" : "");
    // The first skill is played beside him through drawLayer; the other hangs on the hero himself
    // and so moves with him.
    if (number == 1)
        drawLayer(hero, "noscreen", animation);
    else
        drawSkeletonAction(&hero, {center, 0}, hero.side,
                           {.figure = "HeroUnit06_noscreen", .animation = animation, .z = 1});
}

// A row holds for each hero from firstHero to lastHero, both included. Simple skills need layers
// alone; more is for what layers can't express, and gets the number so that one function can serve
// several skills.
struct SkillEffect {
    int firstHero;
    int lastHero;
    int number;
    std::vector<std::pair<std::string_view, std::string_view>> layers;  // with their animations
    void (*more)(CBattleUnit& hero, int number) = nullptr;
};

constexpr int special = CSkillDat::specialIndex;
// The rows hold vectors, so the table is const and not constexpr.
const SkillEffect skillEffects[] = {
    {1, 1, 2, {}, drawTotem},
    {2, 2, 1, {{"effect", "sk01"}, {"noscreen", "sk01"}}},
    {2, 2, 2, {}, [](CBattleUnit& hero, int) { drawAura(hero, Side::Enemy, hero.heroSkill->durationTime); }},
    {2, 2, special, {{"effect", "super_intro"}, {"noscreen", "super_intro"}}},
    {3, 3, 2, {{"effect", "sk01"}}, drawSixCuts},
    {3, 3, 3, {{"effect", "sk02"}, {"noscreen", "sk02"}}, drawFlyingBlade},
    {4, 4, 1, {{"effect", "sk01"}}},
    {4, 4, 2, {}, [](CBattleUnit& hero, int) { drawAura(hero, hero.side, hero.heroSkill->durationTime + 0.5f); }},
    {5, 5, 1, {{"noscreen", "sk01"}}},
    {5, 5, 2, {{"noscreen", "sk02"}, {"noscreen", "sk02_shoot"}}},
    {6, 6, 1, {}, drawFalconSkill},
    {6, 6, 2, {}, drawFalconSkill},
    {7, 9, 1, {{"noscreen", "sk01"}}},
    {7, 9, 2, {{"noscreen", "sk02"}}},
    {7, 9, special, {{"noscreen", "super"}}},
};

}  // namespace

// Plain layers are drawn before the extra function runs. A hero and number without a row draw
// nothing.
void drawHeroSkillEffect(CBattleUnit& hero, int effectNumber) {
    for (const SkillEffect& effect : skillEffects) {
        if (hero.id < effect.firstHero || hero.id > effect.lastHero || effect.number != effectNumber) continue;
        for (auto [layer, animation] : effect.layers) drawLayer(hero, layer, animation);
        if (effect.more) effect.more(hero, effectNumber);
    }
}

// ---- His special skill

namespace {

void drawThunderbird(CBattleUnit& hero) {
    drawSkeletonAction(hero.scene->mapLayer, screenMiddle, {"HeroUnit01_super", "super", Blend::additive()});
}

void drawBlossomStorm(CBattleUnit& hero) {
    const CSkillDat& skill = *hero.heroSkill;
    // If the particles can't be loaded, only the petals are left out and the storm still comes.
    if (auto petals = Particles::fromFile("blossom_flutter.plist")) {
        petals->blend = Blend::additive();
        petals->removesItself = true;
        drawSprite(hero.scene->mapLayer, petals, {.x = Width / 4, .y = Height, .z = BattleZ::Effect, .scale = 2.5f});
    }
    // The storm's centre lies half the skill's range ahead of the hero: a range of 400 puts it 200
    // points in front of him.
    Vec2 eye = hero.position() + Vec2{static_cast<float>(skill.rangeValue / 2 * forwardOf(hero.side)), 0};
    Skeleton* storm = drawSkeletonAction(
        hero.scene->fieldNode(), eye,
        {.figure = "HeroUnit03_noscreen", .animation = "super_start", .seconds = skill.durationTime + 2.5f});
    // The storm outlasts the skill. With a duration of 5 seconds the figure has 7.5 and the loop
    // 6.8, so the closing animation gets the last 0.7.
    loopThenEnd(storm, "super_loop", "super_end", skill.durationTime + 1.8f);
}

void drawAngel(CBattleUnit& hero) {
    for (const char* figure : {"HeroUnit04_effect", "HeroUnit04_angel"})
        drawSkeletonAction(hero.scene->mapLayer, screenMiddle, {figure, "super", Blend::additive()});
}

/// The camera follows him up: the nearer a layer, the farther it sinks.
void lookAtTheSky(kelMorBattleMapLayer& map) {
    // Each layer goes down and comes back by the same depth, so it ends where it began. Without
    // the resume the actions would stand still along with the frozen field.
    auto sink = [](Node* layer, float depth, float secondsBack) {
        layer->resume();  // the field is frozen for his skill
        layer->run(act::sequence({act::moveBy(0.2f, {0, -depth}), act::wait(5), act::moveBy(secondsBack, {0, depth})}));
    };
    sink(map.fieldNode, Height, 0.1f);
    sink(map.frontLayer, Height / 5, 0.2f);
    sink(map.secondLayer, Height / 3, 0.2f);
    sink(map.thirdLayer, Height / 5, 0.2f);
    Sprite* stars = drawSprite(&map, "ui_special05_bg.png");
    if (stars->width() > 0) stars->setScale(Width / stars->width());
    stars->setOpacity(0);
    // The stars begin to fade after 5 seconds, just before the layers start to rise at 5.2, and
    // are gone after 6.
    stars->run(act::sequence({act::fadeIn(0.3f), act::wait(4.7f), act::fadeOut(1), act::removeSelf()}));
}

void drawLeapToTheSky(CBattleUnit& hero) {
    kelMorBattleMapLayer& map = *hero.scene->mapLayer;
    lookAtTheSky(map);

    constexpr float top = 2.5f * Height;
    float scroll = map.fieldNode->position().x, x = hero.position().x;
    // The spot on the field that lies 250 points inside the left edge of the screen, plus a
    // correction for the field's scale. With a scroll of -400 an unscaled field gives 400 + 0 +
    // 250 = 650; a scale of 1.25 gives 400 + 100 + 250 = 750.
    float landing = std::trunc(std::abs(scroll) + std::abs(scroll - scroll * map.fieldNode->scale().x) + 250);
    hero.setOpacity(0);
    // Timed against lookAtTheSky: he becomes visible again after 5.1 seconds and stands on the
    // lane after 5.3, the moment the field is back in place. Change the waits in one and the other
    // has to follow.
    hero.run(act::sequence({act::moveTo(0.5f, {x, top}), act::moveTo(0.1f, {landing, top}), act::wait(1.2f),
                            act::moveTo(0.3f, {landing, MidY + Height + 100}), act::wait(3), act::setOpacity(255),
                            act::moveTo(0.2f, {landing, Lane::middle})}));

    shakeMap(*hero.scene, {5, 5, 1, 2.9f});
    shakeMap(*hero.scene, {15, 15, 0.5f, 4.3f});
    // The first figure is on the field and sinks away with it; the two after it are on the map and
    // stay in the middle of the screen.
    drawSkeletonAction(map.fieldNode, {x, MidY}, hero.side, {"HeroUnit05_super", "super_up"});
    drawSkeletonAction(&map, screenMiddle, hero.side, {.figure = "HeroUnit05_super", .animation = "super", .z = 0});
    drawSkeletonAction(&map, screenMiddle, hero.side, {"HeroUnit05_super", "super_effect"});
}

void drawWildHunt(CBattleUnit& hero) {
    drawSkeletonAction(hero.scene->mapLayer, screenMiddle, hero.side, {"HeroUnit06_super", "super_intro"});
}

}  // namespace

void drawHeroSpScreen(CBattleUnit& hero) {
    // Heroes 2, 7, 8 and 9 have no row here; their special skills are rows of skillEffects.
    static constexpr std::pair<int, void (*)(CBattleUnit&)> screens[] = {
        {1, drawThunderbird}, {3, drawBlossomStorm}, {4, drawAngel}, {5, drawLeapToTheSky}, {6, drawWildHunt}};
    for (auto [heroId, draw] : screens)
        if (heroId == hero.id) draw(hero);
}

// ---- On those whom his skills reach

namespace {

void wear(const CBattleUnit& unit, std::string_view slot, std::string_view figure, std::string_view animation) {
    // A missing figure means that nothing is worn. Otherwise it loops in a slot of the unit's
    // skeleton and so follows its movements; no end is set for it here.
    RefPtr<Skeleton> worn = getSkeleton(figure);
    if (!worn) return;
    worn->play(0, animation, true);
    addSlotSkeleton(unit.skeleton, slot, worn);
}

}  // namespace

void drawHeroSkillMark(const CBattleUnit& hero, CBattleUnit& target, float conditionSeconds) {
    // Two times are at work: the blessing and the god's shield last as long as the condition
    // passed in, while the marks last as long as the skill itself.
    float seconds = hero.heroSkill->durationTime, height = target.bodySize.height;
    switch (hero.heroSkill->condition) {
        using enum HeroSkillKind;
        case Blessing:
            drawSkeletonAction(&target, {center, height / 2}, hero.side,
                               {"HeroUnit04_effect", "super_buff", Blend::additive(), conditionSeconds, Loop::Yes});
            return pulse(&target, hero.kind);
        case GodShield:
            // The shield is fitted to the target through its height: a figure 256 high gets a
            // scale of 2.
            drawSkeletonAction(&target, {center, 0},
                               {.figure = "HeroUnit01_super_shield",
                                .animation = "super",
                                .blend = Blend::additive(),
                                .seconds = conditionSeconds,
                                .scale = figureSize(target).height / 128});
            return;
        case Berserk:
            return game().PlayEffect(BattleSound::Berserk);
        case Mark:
            return drawMark(target, "HeroUnit07_sk02_debuff", "sk02_debuff", height, seconds);
        case PureDamage:
            drawSkeletonAction(&target, {center, height / 2}, {"HeroUnit08_hit", "sk01_hit"});
            return;
        case EnchantBow:
            return wear(target, "_swords", "HeroUnit08_super", "super_effect");
        case Weaken:
            drawMark(target, "HeroUnit09_sk01_debuff", "animation", height, seconds);
            return shakeMap(*hero.scene, {0, 10, 0.5f});
        case MirrorShield:
            return wear(target, "sub_root", "HeroUnit09_sk02_shield", "sk02_shield");
        case FireSword:
            return wear(target, "_swords", "HeroUnit09_super_fire_sword", "sk03_fire_sword");
        case AntiHeal:
            // This mark has a fixed height of 35, whatever the target's size.
            return drawMark(target, "effect_debuff_antiheal", "effect_debuff_antiheal", 35, seconds);
        default:
            return;
    }
}

// ---- His attacks

void drawHeroEffectSkeleton(CBattleUnit& hero, std::string_view animation) {
    constexpr int lastWithGlowingBlows = 4;
    // The layer's name also settles the blend: "effect" glows for heroes 1 to 4, "noscreen" is
    // plain for the rest. Heroes 2 and 3 get both, the second under the next tag so that the two
    // can be told apart.
    drawLayer(hero, hero.id <= lastWithGlowingBlows ? "effect" : "noscreen", animation, EffectTag::HeroAttack);
    if (hero.id == 2 || hero.id == 3) drawLayer(hero, "noscreen", animation, EffectTag::HeroAttack + 1);
}

void drawHeroActionEffect(CBattleUnit& hero, std::string_view animation) {
    // The falcon's figure starts anew with each call, while the wings restart only on a change and
    // lie behind the hero.
    if (hero.id == 6) loopAddOn(hero, {"HeroUnit06_noscreen", animation}, Restart::Always);
    if (hero.id == 4)
        loopAddOn(hero, {.figure = "HeroUnit04_wing", .animation = animation, .blend = Blend::additive(), .z = -1},
                  Restart::OnChange);
}

void drawExtEffect(CBattleUnit& hero) {
    if (hero.target)
        drawSkeletonAction(hero.scene->fieldNode(), hero.target->position(), hero.side,
                           {"HeroUnit01_hit_attk04", "animation"});
}
