/*
 * Animates the "VS" sign with parallel timed actions on its letters, glow, bolts and flashes.
 * reveal creates the sign, hangs it on the parent and starts its entrance; burst later uses the
 * letters and the glow kept from there, so it needs a sign that reveal has made. The flashes and
 * the shake act on the office itself, so they cover more than the sign.
 */
#include "Classes/office/plunder/VersusSign.h"

#include "Classes/Shake/CBright.h"
#include "Classes/Shake/Shake.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr float impact = 0.7f;  // seconds until the letters have landed

Node* addFlash(uint8_t opacity) {
    constexpr int flashTag = 1003;
    auto flash = ColorLayer::create({255, 255, 255, opacity});
    office().addChild(flash, OfficeZ::Popup, flashTag);
    return flash;
}

Sprite* drawGlare(Node* sign, float scale, uint8_t opacity) {
    Sprite* glare = drawSprite(sign, "ui_ready_dodge.png", {.z = OfficeZ::Panel, .scale = scale});
    glare->setBlend(Blend::additive());
    glare->setOpacity(opacity);
    return glare;
}

void ActionScale(Node* letter) {
    // Takes back the look that setBright gave the letter before the endless pulse between scales
    // 0.4 and 0.45 begins.
    normalSprite(letter);
    letter->run(act::forever(act::sequence({act::scaleTo(0.3f, 0.4f), act::wait(1.5f), act::scaleTo(0.1f, 0.45f)})));
}

Node* drawLetter(Node* sign, std::string_view picture, Vec2 anchor) {
    Node* letter = drawSprite(sign, picture, {.z = 1, .scale = 2, .anchor = anchor});
    setBright(letter);
    // Two sequences run side by side. The brightness is done after 0.4 + 0.1 + 0.1 + 0.3 = 0.9
    // seconds, before ActionScale resets the look at 0.7 + 0.5 = 1.2. The endless pulse is started
    // by a call, since a sequence could not finish with it inside.
    letter->run(act::sequence(
        {act::ease(Ease::Out, act::scaleTo(impact, 0.5f), 0.3f), act::wait(0.5f), act::call(ActionScale)}));
    letter->run(act::sequence({act::wait(0.4f), CBright::create(0.1f, 1), act::wait(0.1f), CBright::create(0.3f, 0)}));
    return letter;
}

void throwLetter(Node* letter, float degrees) {
    // Ends the pulse, which would otherwise set the scale against the throw.
    letter->stopAllActions();
    normalSprite(letter);
    letter->setScale(0.4f);
    letter->run(act::ease(Ease::Out, act::scaleTo(0.7f, 5), 0.3f));
    // Wait, turn and fade take 0.3 + 0.2 + 0.2 = 0.7 seconds, as long as the growth, so the letter
    // vanishes at its largest.
    letter->run(act::sequence({act::wait(0.3f), act::rotateBy(0.2f, degrees), act::fadeOut(0.2f)}));
}

}  // namespace

void VersusSign::reveal(Node* parent) {
    auto sign = make<VersusSign>();
    drawSprite(parent, sign, {.name = nodeName, .x = MidX, .y = MidY - 60, .z = 9999});
    sign->drawFire();
    sign->v_ = drawLetter(sign, "ui_ready_v.png", {0.8f, 0.35f});
    sign->s_ = drawLetter(sign, "ui_ready_s.png", {0.15f, 0.65f});
    sign->drawLightning();
    // The flash fades, then flares up to its peak at 0.8 seconds, just after the letters land and
    // the office shakes at 0.7.
    addFlash(128)->run(act::sequence(
        {act::fadeTo(0.3f, 0), act::wait(0.2f), act::fadeTo(0.3f, 192), act::fadeTo(0.1f, 0), act::removeSelf()}));
    sign->scheduleOnce("shake", impact, [] { office().run(Shake::actionWithDuration(0.1f, 5, 5)); });
}

/// A dark glow that lets the letters stand out.
void VersusSign::drawFire() {
    fire_ = drawSprite(this, "fire.png");
    stretchTo(fire_, 245, 245);
    fire_->setColor({0, 0, 0});
    fire_->setOpacity(0);
    fire_->run(act::sequence({act::wait(impact), act::fadeIn(0.1f)}));
}

void VersusSign::drawLightning() {
    for (std::string_view picture : {"ui_thunder01.png", "ui_thunder02.png"}) {
        Node* bolt = drawSprite(this, picture, {.z = -1, .scale = 2});
        bolt->setOpacity(0);
        bolt->run(act::sequence({act::wait(0.4f), act::fadeIn(0.1f),
                                 act::together({act::rotateBy(0.4f, 180), act::fadeOut(0.4f)}), act::removeSelf()}));
    }
    drawGlare(this, 8, 0)
        ->run(act::sequence({act::wait(0.5f), act::fadeTo(0.2f, 192), act::fadeOut(0.3f), act::removeSelf()}));
}

void VersusSign::burst() {
    // This flash has no removal of its own, so the white stays after it has faded in.
    addFlash(0)->run(act::fadeIn(1));
    // If the battle starts before the impact, the glow's fade-in is still waiting and would work
    // against this fade-out.
    fire_->stopAllActions();
    fire_->run(act::fadeOut(0.3f));
    drawGlare(this, 4, 128)->run(act::scaleTo(0.7f, 12));
    throwLetter(v_, -15);
    throwLetter(s_, 15);
}
