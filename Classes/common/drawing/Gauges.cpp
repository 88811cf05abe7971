/*
 * Draws progress bars, writes the numbers on them and plays short effects when a value changes. A
 * bar is filled either by sliding it inside a window of its own shape, as `_drawGage` does, or by
 * cutting its texture with `cutGauge`. The numbers are ordinary labels that stay on the gauge,
 * whereas shine, sparkles and gold amounts remove themselves once their actions have run.
 */
#include "Classes/common/drawing/Gauges.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"

#include <cstdlib>

namespace {

// One above the z that `doActAddGold` uses, so sparkles on the same panel cover the amount.
constexpr int aboveZ = 5005;

// The node leaves its parent at the end, so callers should not keep the pointer beyond that time.
void fadeAway(Node* node, float seconds) { node->run(act::sequence({act::fadeOut(seconds), act::removeSelf()})); }

}  // namespace

Sprite* _drawGage(Node* parent, std::string_view picture, float percent, Color3 tint, Fill fill) {
    RefPtr<EffSprite> bar = GetSprite(picture);
    if (!parent || percent <= 0 || !bar->frame()) return nullptr;
    bar->setColor(tint);
    float width = bar->textureRect().width;
    // The bar moves instead of being scaled, so its picture is not distorted. At 25 percent a bar
    // 200 wide stands at 50 - 200 = -150, which leaves its right quarter inside the window.
    Vec2 filled{width * percent / 100 - width, 0};
    bar->setPosition(fill == Fill::AtOnce ? filled : Vec2{-width, 0});
    if (fill == Fill::Slowly) bar->run(act::moveTo(0.3f, filled));
    drawWindow(parent, picture)->addChild(bar);
    return bar;
}

void cutGauge(Sprite* bar, float percent) {
    if (!bar->frame()) return;
    // Starts from the frame's full rectangle and not from the part shown now, so repeated calls do
    // not cut further. A bar 120 wide at 33 percent shows 39 points, rounded down from 39.6.
    Rect part = bar->frame()->rect();
    part.width = std::trunc(part.width * std::clamp(percent, 0.0f, 100.0f) / 100);
    bar->setTextureRect(part);
}

void _drawGageInfo(Node* gauge, int64_t current, int64_t next, GaugeLook look) {
    struct Colors {
        Color4 gain, outline, value;
        int fontSize;
        float lower;
    };
    // Indexed by the value of `GaugeLook`, so the rows must stay in the order of that enum.
    static constexpr Colors looks[] = {
        {{255, 237, 37}, {62, 59, 49}, white, 15, 0}, {{245, 30, 0}, white, {193, 39, 22}, 15, 2},
        {{255, 58, 0}, white, {47, 46, 42}, 16, 2},   {{255, 237, 37}, {62, 59, 49}, white, 20, 4},
        {{0, 66, 255}, white, {0, 180, 255}, 16, 0},  {{186, 100, 254}, white, {112, 33, 167}, 16, 2},
    };
    if (!gauge) return;
    const Colors& colors = looks[static_cast<int>(look)];
    int y = whole(gauge->height() - colors.lower);
    TextStyle style{
        .size = colors.fontSize, .color = colors.value, .outline = colors.outline, .kerning = 4, .align = Align::Left};
    // With 1200 now and 1500 next, "+300" stands at the right end. When `next` is not larger, only
    // the present value is written.
    if (next > current)
        _putStrShadow(gauge, whole(gauge->width()) - 1, y, CommaNumber(next - current, "+"),
                      style.colored(colors.gain).aligned(Align::Right));
    _putStrShadow(gauge, 1, y, CommaNumber(current), style);
}

void doActGageEffect(Node* panel) {
    constexpr int gaugeTag = 111, shineTag = 107;
    Node* gauge = panel ? panel->childByTag(gaugeTag) : nullptr;
    if (!gauge) return;
    // A shine that is still fading from an earlier call is replaced, so shines do not pile up.
    gauge->removeChildByTag(shineTag);
    Sprite* shine = drawSprite(gauge, "ui_gage_effect.png",
                               {.x = whole(gauge->width()), .y = center, .z = aboveZ, .tag = shineTag});
    // Only the width is squeezed: a shine 200 wide on a gauge of 150 gets 0.75 across and keeps
    // its height.
    if (shine->width() > gauge->width()) shine->setScale(gauge->width() / shine->width(), 1);
    fadeAway(shine, 0.7f);
    for (int i = 0; i < 3; ++i) {
        int x = whole(gauge->width() - 50 + static_cast<float>(Random::below(100)));
        int y = whole(gauge->height() - 35 + static_cast<float>(Random::below(75)));
        float scale = Random::below(20) < 10 ? 1 : 2;
        Sprite* sparkle = drawSprite(panel, "ui_main_img_shop_tk01.png", {.x = x, .y = y, .z = aboveZ, .scale = scale});
        sparkle->setBlend(Blend::additive());
        fadeAway(sparkle, 0.7f);
    }
}

void doActAddGold(Node* panel, int64_t amount) {
    if (!panel) return;
    // Zero counts as no gain and takes the sinking, red form.
    bool gains = amount > 0;
    int x = whole(panel->width() - 45);
    Vec2 low{static_cast<float>(x), -12}, high{static_cast<float>(x), panel->height() / 2};
    Vec2 from = gains ? low : high;
    constexpr TextStyle gain{
        .size = 19, .color = {255, 255, 0}, .outline = {63, 35, 0}, .kerning = 4, .align = Align::Right};
    constexpr int amountZ = 5004;
    // The sign comes from the prefix, hence the absolute value: -1500 is written as 1500 behind a
    // "-".
    Label* label = _putStrShadow(panel, whole(from.x), whole(from.y), CommaNumber(std::abs(amount), gains ? "+" : "-"),
                                 gains ? gain : gain.colored({255, 0, 0}), amountZ);
    // One second of movement, then half a second of fading, after which the label removes itself.
    label->run(act::sequence({act::moveTo(1, gains ? high : low), act::fadeOut(0.5f), act::removeSelf()}));
}
