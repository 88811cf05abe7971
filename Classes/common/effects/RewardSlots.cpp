/*
 * Animates reward slots and puts the aura of a rare card behind them.
 */
#include "Classes/common/effects/RewardSlots.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/RareCardLights.h"
#include "engine/scene/Actions.h"

void actionRweardItems(Node* slot, float delay, float scale) {
    SetAllFadeIn(slot, 0.1f, delay, FadeFrom::Nothing);
    // The slot is enlarged at once, while it is still unseen, and shrinks to its real scale after
    // the delay as it fades in.
    slot->setScale(2.5f * scale);
    runAfter(delay, slot, {act::ease(Ease::Out, act::scaleTo(0.3f, scale), 0.2f)});
}

void doBounce(Node* slot) {
    // Scaling by 1.1 and then by its inverse ends at the scale the slot had, so the endless bounce
    // doesn't make it drift.
    auto bounce = act::sequence({act::scaleBy(0.1f, 1.1f), act::scaleBy(0.1f, 1 / 1.1f)});
    slot->run(act::forever(act::sequence({act::repeat(2, bounce), act::wait(1.5f)})));
}

void setAura(Node* slot, int grade, int place) {
    auto behind = Node::create();
    drawSprite(slot, behind, {.z = -1});
    behind->setScale(1, 0.8f);
    RareCardLights{grade}.drawAura(behind, auraPictures(place));
}
