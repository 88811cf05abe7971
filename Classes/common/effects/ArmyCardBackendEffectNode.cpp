#include "Classes/common/effects/ArmyCardBackendEffectNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/CArmyData.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <cmath>

namespace {

constexpr int lightZ = 4;
constexpr float auraScale = 1.8679245f;

struct Colors {
    Color3 light;
    Color3 sparks;
};

Colors colorsOf(int grade) {
    constexpr Color3 purple{200, 95, 255}, red{255, 95, 95};
    if (grade == 3) return {purple, purple};
    if (grade == 4) return {red, red};
    return {{255, 210, 0}, {253, 255, 95}};
}

/// Transparent at first.
Sprite* drawLight(Node* parent, std::string_view picture, Color3 color, const Place& place) {
    Sprite* light = drawSprite(parent, picture, place);
    light->setColor(color);
    light->setOpacity(0);
    return light;
}

void doFadeRepeat(Node* node, uint8_t first, uint8_t second, float seconds, float pause) {
    node->run(
        act::forever(act::sequence({act::fadeTo(seconds, first), act::fadeTo(seconds, second), act::wait(pause)})));
}

void doScaleRepeat(Node* node, float first, float second, float seconds) {
    node->run(act::forever(act::sequence({act::scaleTo(seconds, first), act::scaleTo(seconds, second)})));
}

/// One of `count` whole numbers from `least` on.
float randomFrom(int least, int count) { return static_cast<float>(least + Random::below(count)); }

}  // namespace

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
    constexpr int firstShiningGrade = 3;
    auto auraHolder = Node::create();
    addChild(auraHolder, lightZ);
    if (grade < firstShiningGrade) return;
    Vec2 middle{std::trunc(card.width() / 2 - 2), std::trunc(card.height() / 2 - 1)};
    drawRareLight(middle, colorsOf(grade).light);
    drawAura(auraHolder, middle, grade);
    drawCardLight(middle, colorsOf(grade).light);
}

void ArmyCardBackendEffectNode::drawRareLight(Vec2 middle, Color3 color) {
    constexpr float large = 1.2f, small = large * 3 / 5;
    Sprite* light =
        drawLight(this, "gacha_rare_light.png", color, {.x = middle.x, .y = middle.y, .z = lightZ, .scale = large});
    doFadeRepeat(light, 200, 255, 0.8f, 0);
    doScaleRepeat(light, small, large, 1.5f);
}

/// Its pictures light up one after the other, each with a glow of the same shape. The first carries all the others.
void ArmyCardBackendEffectNode::drawAura(Node* holder, Vec2 middle, int grade) {
    static constexpr int pictures[] = {1, 2, 3, 4, 2, 1, 0};
    static constexpr float beat = 1.5f;
    auto flicker = [](Node* node) { doFadeRepeat(node, 255, 0, beat, (std::size(pictures) - 2) * beat); };
    Color3 color = colorsOf(grade).light;

    Sprite* first = nullptr;
    float delay = 0;
    for (int number : pictures) {
        std::string picture = formatted("gacha_card_aura%d.png", number);
        Sprite* aura =
            first ? drawLight(first, picture, color, {.z = lightZ})
                  : drawLight(holder, picture, color, {.x = middle.x, .y = middle.y, .z = lightZ, .scale = auraScale});
        Sprite* glow = drawLight(aura, picture, color, {});
        glow->setBlend(Blend::additive());
        for (Sprite* each : {aura, glow}) each->run(act::sequence({act::wait(delay), act::call(flicker)}));
        delay += beat;
        if (first) continue;
        first = aura;
        glow->run(act::call(this, [this, grade](Node* node) { drawAuraEffect(node, grade); }));
    }
}

void ArmyCardBackendEffectNode::drawCardLight(Vec2 middle, Color3 color) {
    drawLight(this, "gacha_card_light_white.png", color,
              {.x = middle.x, .y = middle.y, .z = lightZ, .scale = auraScale})
        ->run(act::fadeTo(0.8f, 255));
}

void ArmyCardBackendEffectNode::drawAuraEffect(Node* glow, int grade) {
    Sprite* spark =
        drawSprite(glow, "gacha_light_round.png", {.x = randomFrom(80, 87), .y = 365, .z = INT_MAX, .scale = 0});
    spark->setColor(colorsOf(grade).sparks);
    spark->setBlend(Blend::additive());

    float growing = randomFrom(1, 10) / 10;
    float size = randomFrom(1, 10) / 10;
    float life = growing + randomFrom(5, 10) / 10;
    float rise = randomFrom(30, 80);
    float fading = life * 2 / 3;
    spark->run(act::scaleTo(growing, 2 * size, size));
    spark->run(act::sequence({act::wait(growing), act::moveBy(life, {0, rise})}));
    spark->run(
        act::sequence({act::wait(life / 3), act::together({act::scaleBy(fading, 0.1f, 5), act::fadeTo(fading, 0)}),
                       act::removeSelf()}));

    auto next = [this, grade](Node* node) { drawAuraEffect(node, grade); };
    glow->run(act::sequence({act::wait(randomFrom(1, 10) / 50), act::call(this, next)}));
}
