/*
 * Builds the glow for one card when it is created, taking the card's size and z order once; later
 * changes to the card aren't followed.
 */
#include "Classes/common/effects/ArmyCardBackendEffectNode.h"

#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/RareCardLights.h"
#include "Classes/data/records/cards/CArmyData.h"

#include <cmath>

RefPtr<ArmyCardBackendEffectNode> ArmyCardBackendEffectNode::create(const Node* card, const CArmyData* army) {
    return makeWith<ArmyCardBackendEffectNode>(&ArmyCardBackendEffectNode::initWithCard, card, army);
}

bool ArmyCardBackendEffectNode::initWithCard(const Node* card, const CArmyData* army) {
    if (!card || !army) return false;
    addPlistCache("gacha_imgs.plist");
    drawCardEffect(*card, army->grade);
    setZOrder(card->zOrder() - 1);
    return true;
}

void ArmyCardBackendEffectNode::drawCardEffect(const Node& card, int grade) {
    constexpr float sparkHeight = 365;
    auto auraHolder = Node::create();
    addChild(auraHolder, RareCardLights::z);
    // Lower grades leave with only the empty aura holder, so creation still succeeds for them.
    if (grade < RareCardLights::firstGrade) return;
    // The centre is cut to whole points: a card of 301 by 420 gives 148.5 and 209, so the lights
    // stand at 148, 209.
    RareCardLights lights{
        grade, {std::trunc(card.width() / 2 - 2), std::trunc(card.height() / 2 - 1)}, RareCardLights::largeCard};
    lights.drawRareLight(this, 1.2f);
    lights.drawAura(auraHolder, auraPictures(1), sparkHeight);
    lights.drawCardLight(this);
}
