/*
 * Counts down from five seconds in a small box and calls back at the end. addTo() builds the node
 * and update() does the rest on each frame.
 */
#include "Classes/battle/results/HuntingCountdown.h"

#include "Classes/battle/BattleTypes.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

#include <cmath>

// From the middle of the window, where it would hide the spoils.
static constexpr Vec2 besideTheRibbon{430, 190};

HuntingCountdown* HuntingCountdown::addTo(Node* parent, Callback<void()> done) {
    auto countdown = make<HuntingCountdown>();
    countdown->done_ = std::move(done);
    countdown->setPosition(MidX, MidY);
    countdown->box_ = drawPanel(countdown, "notice-box.png", {20, 20, 2, 2}, {}, besideTheRibbon);
    countdown->label_ = _putStr(countdown, besideTheRibbon.x, besideTheRibbon.y, "", {.size = 28}, 1);
    parent->addChild(countdown, BattleZ::Popup, "AutoHuntingNoticeNode");
    // Fills in text and box size at once, so the empty label never shows.
    countdown->update(0);
    countdown->scheduleUpdate();
    return countdown;
}

void HuntingCountdown::update(float seconds) {
    left_ -= seconds;
    if (left_ <= 0) {
        removeFromParent();
        return done_();
    }
    // Rounds up: 4.2 seconds left read as 5, and 1 stands for the whole last second.
    auto whole = static_cast<int>(std::ceil(left_));
    if (whole == std::exchange(shown_, whole)) return;
    label_->setText(formatted(localizable("Auto_mode_004"), whole));
    box_->setContentSize({label_->width() + 60, 66});
    // Reached at most once, thanks to the return above. A second pass would note the buttons when
    // they are already disabled.
    if (whole == 1) _getEnableButtons(parent(), game().savedEnabledButtons);
}
