/*
 * Plays a one-shot animation of about 1.65 seconds, driven by a single action sequence that the
 * constructor starts. The node begins enlarged, a light crosses the background, and after the
 * sound it snaps to normal size and `land` adds the outline, the rays and a second sweep. Then it
 * fades, runs the finish callback and removes itself. The callback is read only at the end, so it
 * can be set after `create`.
 */
#include "Classes/office/detail/CAttributeNode.h"

#include "Classes/Shake/Shake.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/detail/LayoutLayer.h"
#include "engine/base/Random.h"

namespace DetailLayer {

namespace {

constexpr int landingSound = 64;
constexpr float sweepSeconds = 0.5f;

/// The picture, with a light that shows only on it. Answers the light.
Node* drawLit(Node* parent, int z, std::string_view picture, std::string_view light, Vec2 lightPlace) {
    Node* window = drawWindow(parent, picture, {.x = 0, .y = 0, .z = z}, 0.05f);
    drawSprite(window, picture);
    return drawSprite(window, detailPicture(light), {.x = lightPlace.x, .y = lightPlace.y, .z = 1});
}

Node* drawRay(Node* parent, float rotation, float secondsATurn) {
    Node* ray = drawSprite(parent, detailPicture("02.png"), {.x = 0, .y = 0, .anchor = {0.46f, 0.5f}});
    ray->setRotation(rotation);
    ray->run(act::forever(act::rotateBy(secondsATurn, 360)));
    return ray;
}

}  // namespace

std::string attributeIcon(int attribute) {
    // Attributes count from 1 and their pictures from 00: attribute 3 takes icon02.
    return detailPicture(formatted("01_c_unit_infopop_character_icon%02d.png", attribute - 1));
}

RefPtr<CAttributeNode> CAttributeNode::create(Node* shakeTarget, int attribute) {
    return make<CAttributeNode>(shakeTarget, attribute);
}

CAttributeNode::CAttributeNode(Node* shakeTarget, int attribute) : shakeTarget_(shakeTarget) {
    std::string back = detailPicture("01_c_unit_infopop_character_iconbg.png");
    // Drawn without a parent, just to measure it. Both lights start one full picture size away
    // from the middle.
    Size size = drawSprite(nullptr, back)->contentSize();
    corner_ = {size.width, size.height};
    backLight_ = drawLit(this, 1, back, "light01.png", corner_);
    iconLight_ = drawLit(this, 2, attributeIcon(attribute), "light02_03.png", corner_);
    iconLight_->setRotation(-30);

    setScale(1.2f);
    run(act::sequence({act::wait(0.1f), act::call(this, [this] { sweep(backLight_); }), act::wait(sweepSeconds),
                       act::call([] { game().PlayEffect(landingSound); }), act::scaleTo(0.05f, 1),
                       act::call(this, &CAttributeNode::land), act::wait(sweepSeconds), act::fadeOut(0.5f),
                       act::call(this, [this] { finishCallback_(); }), act::removeSelf()}));
}

void CAttributeNode::sweep(Node* light) const {
    // Going back to the corner first lets the same light sweep twice. With an 80 by 80 picture it
    // runs from (80, 80) to (-80, -80).
    light->setPosition(corner_);
    light->run(act::moveTo(sweepSeconds, Vec2{} - corner_));
}

void CAttributeNode::land() {
    drawSprite(this, detailPicture("outline01.png"), {.x = 0, .y = 0, .z = 4});
    // The target is held weakly and may be gone by the time the node lands.
    if (shakeTarget_) shakeTarget_->run(Shake::actionWithDuration(0.1f, 5));
    drawRay(this, Random::fraction() * 360, 1.5f);
    Node* faint = drawRay(this, 90, 0.5f);
    faint->setOpacity(100);
    faint->run(doFadeRepeat(50, 100, 0.25f));
    sweep(backLight_);
    sweep(iconLight_);
    // Comes last, when the outline and the rays are already children, and ahead of the fade that
    // the sequence runs on this node.
    SetAllPassOpacity(this);
}

}  // namespace DetailLayer
