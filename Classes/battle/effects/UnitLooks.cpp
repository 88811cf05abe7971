/*
 * Changes the look of a unit's skeleton and hangs short effects on the unit or on the field. The
 * red and green flashes share one tagged tint action on the skeleton, so the newest takes over,
 * while brightness and swelling run as actions of their own beside it. Effects drawn on the unit
 * are its children and go where it goes; drawOnField reads the position once and leaves the figure
 * there. Endless animations are paired with a timed removal or given a number of seconds.
 */
#include "Classes/battle/effects/UnitLooks.h"

#include "Classes/Shake/CBright.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Particles.h"
#include "engine/skeleton/Skeleton.h"

namespace {

constexpr Color3 untinted{};

// Dead and stopped units and gates keep their colours. ActPoisoned doesn't ask here and needs only
// a skeleton.
bool canFlash(const CBattleUnit& unit) {
    return unit.alive && unit.action != ActionCode::Stopped && unit.skeleton && unit.kind != UnitKind::Gate;
}

void flashTint(Skeleton* body, Action* flash) {
    constexpr int tintTag = 7100;
    // Two tints at once would both set the colour, and the older could end the newer one's flash
    // early.
    body->stopActionsByTag(tintTag);
    body->run(flash)->setTag(tintTag);
}

}  // namespace

void faceRight(Node* figure, bool right) {
    // A skew of 180 degrees turns the figure round and leaves its scale free for pulse.
    Vec2 skew{0, right ? 180.0f : 0};
    if (figure && figure->skew() != skew) figure->setSkew(skew);
}

void faceAhead(CBattleUnit& unit) {
    unit.setFlipX(unit.side == Side::Player);
    faceRight(unit.skeleton, unit.side == Side::Player);
}

// ---- Flashes

void ActionWhite(CBattleUnit& unit) {
    if (!canFlash(unit)) return;
    // Red comes at once and fades in 0.1 seconds, twice over: 0.2 seconds in all.
    flashTint(unit.skeleton, act::repeat(2, act::sequence({act::tintTo(0, {255, 0, 0}), act::tintTo(0.1f, untinted)})));
}

void ActPoisoned(CBattleUnit& unit) {
    if (unit.skeleton)
        flashTint(unit.skeleton, act::sequence({act::tintTo(0.1f, {0, 255, 0}), act::tintTo(0.1f, untinted)}));
}

void ActBright(CBattleUnit& unit, float riseSeconds, float fallSeconds) {
    if (!canFlash(unit)) return;
    setBright(unit.skeleton);
    // This action has no tag, so a tint that starts meanwhile doesn't stop it. The call at the end
    // takes the brightness off for good.
    unit.skeleton->run(
        act::sequence({CBright::create(riseSeconds, 1), CBright::create(fallSeconds, 0), act::call(normalSprite)}));
}

void setNormalEffect(CBattleUnit& unit) { normalSprite(unit.skeleton); }

void pulse(Node* body, UnitKind caster) {
    if (!body || (caster != UnitKind::Army && caster != UnitKind::Hero)) return;
    std::vector<act::ActionPtr> beats;
    for (float scale : caster == UnitKind::Army ? std::array{1.2f, 1.4f, 1.5f} : std::array{1.05f, 1.1f, 1.1f}) {
        // Between beats the body drops back to 1, but not after the last. An army's goes 1.2, 1,
        // 1.4, 1, 1.5 in 0.32 seconds and stays at 1.5.
        if (!beats.empty()) beats.push_back(act::scaleTo(0.01f, 1));
        beats.push_back(act::scaleTo(0.1f, scale));
    }
    body->run(act::sequence(std::move(beats)));
}

void setBrokenWall(CBattleUnit& gate) {
    for (Skeleton* half : {gate.skeleton, gate.secondSkeleton}) {
        if (!half) continue;
        half->setSkin("typeB");
        // Slots keep the old skin's pictures until they are set up anew.
        half->setSlotsToSetupPose();
    }
}

// ---- Effects

Skeleton* drawOnField(const CBattleUnit& unit, std::string_view figure, std::string_view animation, Blend blend) {
    return drawSkeletonAction(unit.scene->fieldNode(), unit.position(),
                              {.figure = figure, .animation = animation, .blend = blend});
}

void drawOnUnit(CBattleUnit& unit, std::string_view figure, std::string_view animation, float y) {
    drawSkeletonAction(&unit, {center, y}, {figure, animation});
}

void drawMark(CBattleUnit& unit, std::string_view figure, std::string_view animation, float y, float seconds) {
    drawSkeletonAction(&unit, {center, y},
                       {.figure = figure, .animation = animation, .seconds = seconds, .loop = Loop::Yes});
}

void drawHealing(CBattleUnit& unit) {
    // An aura may heal in every frame: one glitter at a time says as much.
    constexpr int healingTag = 104;
    if (unit.childByTag(healingTag)) return;
    Sprite* glitter =
        drawSprite(&unit, "eff_heal_01.png",
                   {.y = unit.skeleton->boundingBox().height / 2, .z = BattleZ::Effect, .tag = healingTag});
    // Brightens what lies behind, and the less so the brighter that is already.
    glitter->setBlend({BlendFactor::OneMinusDestinationColor, BlendFactor::One});
    glitter->run(act::forever(getAnimateFile("eff_heal_", 1, 11, 0.06f)));
    // The loop above has no end, so this second action takes the glitter away after 1.2 seconds.
    // Only then can the next one appear.
    glitter->run(act::sequence({act::wait(1), act::fadeOut(0.2f), act::removeSelf()}));
}

void drawRage(CBattleUnit& unit, UnitKind caster) {
    Sprite* flames =
        drawSprite(&unit, "h02_e_sp_a01.png", {.z = BattleZ::Effect, .scale = 1.6f, .anchor = {0.5f, 0.2f}});
    flames->setBlend(Blend::additive());
    flames->run(act::sequence({getAnimateFile("h02_e_sp_a", 1, 46, 0.03f), act::removeSelf()}));
    pulse(unit.skeleton, caster);
}

void drawTrap(CBattleUnit& unit, float seconds) {
    Skeleton* trap = drawSkeletonAction(&unit, {center, center},
                                        {.figure = "WarUnit511_effect_sk01", .animation = "sk01", .seconds = seconds});
    if (!trap) return;
    trap->queue(0, "sk01_loop", true);
    // The loop lasts until half a second before the end: with 3 seconds, the closing animation is
    // due at 2.5.
    drawNextAction(trap, seconds - 0.5f, "sk01_end");
}

void drawTeleport(CBattleUnit& unit) {
    ActBright(unit, 0.1f, 0);
    RefPtr<Particles> sparks = Particles::fromFile("eff_teleport.plist");
    if (!sparks) return;
    sparks->setPosition(unit.width() / 2, unit.skeleton->boundingBox().height / 3);
    unit.addChild(sparks, BattleZ::Effect);
    sparks->run(act::sequence({act::wait(1), act::removeSelf()}));
}

void onDelaySound(CBattleUnit& unit, float delay, int sound) {
    // The number is copied, as this function has returned long before the sound is played.
    auto onDelayToSound = [sound] { game().PlayEffect(sound); };
    callAfter(delay, &unit, onDelayToSound);
}
