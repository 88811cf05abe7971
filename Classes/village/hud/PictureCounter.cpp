/*
 * Shows a number or a "part/whole" pair as right-aligned picture digits. Both show methods compare
 * with shown_ and go through setText, which replaces the digits and fits them into room_.
 */
#include "Classes/village/hud/PictureCounter.h"

#include "Classes/common/drawing/Place.h"
#include "Classes/common/drawing/PictureNumbers.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/data/Format.h"

#include <algorithm>

PictureCounter* PictureCounter::addTo(Node* panel, float margin, float iconEnd) {
    auto counter = make<PictureCounter>();
    counter->setPosition(panel->width() - margin, panel->height() / 2);
    // On a panel 140 wide with a margin of 12 and an icon end of 30, the digits end at 128 and
    // have 98 to fill.
    counter->room_ = counter->position().x - iconEnd;
    panel->addChild(counter, frontZ, "Counter");
    return counter;
}

void PictureCounter::show(int64_t number) {
    std::pair value{std::max<int64_t>(number, 0), 0};
    // shown_ starts empty, which differs from any value, so the first call draws even a 0.
    if (std::exchange(shown_, value) != value) setText(CommaNumber(value.first));
}

void PictureCounter::show(int part, int whole) {
    std::pair<int64_t, int> value{part, whole};
    if (std::exchange(shown_, value) != value) setText(formatted("%d/%d", part, whole));
}

void PictureCounter::setText(std::string text) {
    constexpr int closer = -1;
    text_ = std::move(text);
    removeAllChildren();
    auto length = static_cast<float>(_putStrImg(this, 0, 0, Align::Right, text_, "_base_num", 0, 1, closer));
    setScale(length > room_ ? room_ / length : 1);
}
