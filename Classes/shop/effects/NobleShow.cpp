/*
 * Stages the reveal of one army card as a cutscene whose pace is set by the named events of a lead
 * animation. play() builds the background, the figure, the particles and the hidden card, and
 * didHear() then turns each known event into a camera step, the removal of the figure or the
 * reveal. A timer as long as the lead animation also ends in reveal(), which acts just once.
 * Shakes move the stage and its background, while the slower walk moves the scene around them. The
 * button that reveal() draws is the way out.
 */
#include "Classes/shop/effects/NobleShow.h"

#include "Classes/Shake/CBright.h"
#include "Classes/Shake/Shake.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/effects/ArmyCardBackendEffectNode.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/shop/effects/ShowParts.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

using namespace act;

namespace {

constexpr std::string_view animation = "animation";
// Home of the background, which is anchored at its bottom edge. The shakes put it back here, so it
// must match where drawBackground() places it.
constexpr Vec2 backgroundPlace{MidX, 0};
/// How far the camera looks up.
constexpr float headroom = 400;

Skeleton* drawAnimation(Node* stage, std::string_view name, Blend blend = Blend::normal(), Loop loop = Loop::No) {
    auto figure = Skeleton::create(name);
    figure->setPosition(screenMiddle);
    figure->setBlend(blend);
    figure->play(0, animation, loop == Loop::Yes);
    stage->addChild(figure);
    return figure;
}

/// Without a pause, and harder each time, until the node's actions are stopped.
void shakeAccelerationWithNode(Node* node, Vec2 home, float seconds, float strength, float step) {
    // Going home first drops whatever offset the last round left, so the node cannot drift. The
    // next round is started by an action of the same node, which is why stopping the node's
    // actions breaks the chain.
    node->run(sequence({place(home), TargetPositionShake::actionWithDuration(seconds, strength),
                        call(node, [=] { shakeAccelerationWithNode(node, home, seconds, strength + step, step); })}));
}

}  // namespace

void NobleShow::play(const CArmyData* noble) {
    playSound(ShowSound::Noble);
    sheets_.load({"compound_imgs.plist", "Effect_YellowCard.plist", "Merc2UI.plist"});
    drawBackground();
    drawFigure(*noble);
    particles_ = drawParticles(this, "Particle_blueRotate.plist", screenMiddle, 0);

    Skeleton* lead = drawAnimation(this, "noblesse_effcet_ver07", Blend::additive());
    lead->setEventListener({this, &NobleShow::didHear});
    // An animation that never says so must not keep the player here.
    callAfter(lead->length(animation), lead, {this, &NobleShow::reveal});

    card_ = getCardIMG(this, noble);
    card_->setName("NobleCard");
    card_->setScale(1.3f);
    // Being hidden is also the state that reveal() checks, so nothing else may show the card
    // earlier.
    card_->setVisible(false);
    card_->addChild(ArmyCardBackendEffectNode::create(card_, noble));

    drawAnimation(this, "noblesse_effcet_ver07_ring");
    drawAnimation(this, "noblesse_effcet_ver04_light", Blend::additive());
}

void NobleShow::drawBackground() {
    background_ = drawSprite(this, "ui_noblesse_main_bg.png",
                             {.x = backgroundPlace.x, .y = backgroundPlace.y, .anchor = Anchor::bottom});
    // The extra height is what lookUp() brings into view, and the extra width keeps the sides
    // covered while the picture shakes.
    stretchTo(background_, Width + 200, Height + headroom);
    background_->setColor({63, 63, 63});
}

void NobleShow::drawFigure(const CArmyData& noble) {
    standLight_ = drawSprite(this, "ui_hero_stand_light_01.png", {.name = "StandLight", .y = 150});
    // The figure hangs on the light, so removeFigure() takes both away at once. Without a skeleton
    // for this armyId the light stands alone.
    Skeleton* unit = drawSkeleton(standLight_, formatted("WarUnit%03d", noble.armyId), center,
                                  whole(standLight_->height() - 25), 0, 0);
    if (!unit) return;
    setBright(unit);
    unit->run(sequence({CBright::create(0, 1), CBright::create(3, 0)}));
}

void NobleShow::didHear(const SkeletonEvent& event) {
    // As the animation spells them.
    constexpr std::pair<std::string_view, void (NobleShow::*)()> steps[] = {
        {"apear", &NobleShow::reveal},
        {"disapear", &NobleShow::removeFigure},
        {"camera_shake", &NobleShow::jolt},
        {"start_camera_shake", &NobleShow::startTrembling},
        {"end_camera_shake", &NobleShow::stopTrembling},
        {"start_camera_walking", &NobleShow::lookUp},
        {"end_camera_walking", &NobleShow::lookDown},
    };
    // An event with another name falls through without effect. The names differ, so at most one
    // step runs for an event.
    for (auto [name, step] : steps)
        if (name == event.name) (this->*step)();
}

void NobleShow::removeFigure() {
    if (standLight_) standLight_->removeFromParent();
}

// ---- The camera. The stage shakes and the layer around it walks, so that neither undoes the other.

void NobleShow::jolt() {
    // The background is a child of the stage, so it moves by its own shake on top of the stage's.
    // Both end with an explicit return home.
    background_->run(sequence({TargetPositionShake::actionWithDuration(0.5f, 6), place(backgroundPlace)}));
    run(sequence({TargetPositionShake::actionWithDuration(0.5f, 6), place({})}));
}

void NobleShow::startTrembling() {
    // The strength grows by 1.2 every 0.6 seconds: 0.5, 1.7, 2.9 and so on. It has no end of its
    // own and relies on stopTrembling().
    shakeAccelerationWithNode(background_, backgroundPlace, 0.6f, 0.5f, 1.2f);
    shakeAccelerationWithNode(this, {}, 0.6f, 0.5f, 1.2f);
}

void NobleShow::stopTrembling() {
    if (particles_) particles_->removeFromParent();
    for (auto [node, home] : {std::pair<Node*, Vec2>{background_, backgroundPlace}, {this, {}}}) {
        // Takes every action off the node, not just the trembling. The three shakes that follow
        // die away from 50 over 25 to 10 within 0.45 seconds.
        node->stopAllActions();
        node->run(sequence({place(home), TargetPositionShake::actionWithDuration(0.25f, 50),
                            TargetPositionShake::actionWithDuration(0.1f, 25),
                            TargetPositionShake::actionWithDuration(0.1f, 10)}));
    }
    // Ends a camera walk that is still under way and puts the scene level again.
    scene().stopAllActions();
    scene().setPosition(0, 0);
}

// The scene sinks so that the top of the background comes into view. The move is relative and
// expects the scene at home, whereas lookDown() goes to a fixed place from anywhere.
void NobleShow::lookUp() { scene().run(moveBy(0.3f, {0, -headroom})); }
void NobleShow::lookDown() { scene().run(ease(Ease::CubicIn, moveTo(0.65f, {0, 0}))); }

// ---- The card

void NobleShow::reveal() {
    // Both the event and the timer lead here. Whichever comes second must not draw another button
    // and more lights.
    if (card_->isVisible()) return;
    drawAnimation(this, "card_bg_light", Blend::normal(), Loop::Yes);
    // The light just added would otherwise cover the card, as it joined the stage later.
    card_->setZOrder(1);
    card_->setVisible(true);
    card_->run(scaleTo(0.5f, 1));

    MenuItem* ok = drawYesButton(this, "OKButton", {this, &NobleShow::didTouchOKButton}, 1150, 0.5f);
    ok->setOpacity(150);
    ok->run(fadeIn(0.5f));

    Skeleton* feathers = drawAnimation(this, "feather");
    feathers->setZOrder(1);
    feathers->setTrackSpeed(0, 2);
    // Skips the beginning, so that the feathers are already on their way when first seen.
    feathers->advance(0.25f);

    drawLight(this, "yellow_buaaang.png", {.z = 1, .scale = 0.8f, .opacity = 180})
        ->run(sequence({fadeOut(0.2f), removeSelf()}));
    drawLight(this, "yellow_buaaang.png", {.at = {MidX, 0}, .z = 1, .scale = 7, .opacity = 150})
        ->run(sequence({fadeOut(0.5f), removeSelf()}));
    drawRisingLights();
}

void NobleShow::drawRisingLights() {
    constexpr int alpha = 3;
    for (float x : {MidX * 0.5f, MidX * 1.5f}) {
        Particles* lights = drawParticles(this, "eff_ylight.plist", {x, -10}, 0);
        lights->setScale(1.5f);
        lights->speed = {0, 30};
        lights->gravity = {0, 5};
        lights->angle.variance = 15;
        // Only the opacity is changed, and the colours of the particle file stay. It starts at 0.3
        // give or take 0.2, so between 0.1 and 0.5.
        lights->startColor.value[alpha] = 0.3f;
        lights->endColor.value[alpha] = 0.1f;
        lights->startColor.variance[alpha] = lights->endColor.variance[alpha] = 0.2f;
    }
}

void NobleShow::didTouchOKButton() {
    // The scene is still needed after leave(), to report the end to whoever opened it.
    leave();
    scene().endCallback();
}
