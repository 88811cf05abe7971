/*
 * Draws the progress of a production as a bar, a percentage and the time left. initWithLook()
 * builds the nodes and hands the lead time to CLeadTimer, which counts it down. start() and
 * update() then pass through drawTimerInfo(), which redraws all three from `remainingTime_`.
 */
#include "Classes/office/crafting/workshop/ResourceItemProductionTimer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

RefPtr<ResourceItemProductionTimer> ResourceItemProductionTimer::create(int leadSeconds, Color4 captionColor, int age) {
    return makeWith<ResourceItemProductionTimer>(&ResourceItemProductionTimer::initWithLook, leadSeconds, captionColor,
                                                 age);
}

bool ResourceItemProductionTimer::initWithLook(int leadSeconds, Color4 captionColor, int age) {
    constexpr int barY = 17;
    setContentSize({244, 66});
    setAnchor(Anchor::middle);
    drawSprite(this, "ui_resourceItem_gage_empty.png", {.y = barY});
    bar_ = drawSprite(this, formatted("ui_resourceItem_gage_full0%d.png", age), {.anchor = Anchor::left});
    bar_->setPosition((width() - bar_->width()) / 2, barY);
    // The uncut picture, from which drawTimerInfo() cuts the filled part.
    fullBar_ = bar_->textureRect();
    percentLabel_ = _putStr(this, center, barY, "", Style::outlined.sized(16));
    drawCaption(captionColor);
    // At least one second, as drawTimerInfo() divides by the lead time.
    return initWithLeadTimeSec(std::max(leadSeconds, 1));
}

void ResourceItemProductionTimer::drawCaption(Color4 color) {
    constexpr TextStyle style{.align = Align::Left};
    auto row = Node::create();
    Label* caption = _putStr(row, 0, 0, localizable("ResourceItemProductionTimer_000"), style.colored(color));
    // The row has room for the longest time, so that it stands still.
    timeLabel_ = _putStr(row, caption->width() + 5, 0, "3d 33m 33s", style);
    row->setContentSize({caption->width() + timeLabel_->width(), 0});
    // Shrinks a row wider than 250, as a long translation may make it, and never enlarges one.
    drawSprite(this, row, {.y = 55, .scale = std::min(1.0f, 250 / row->width())});
}

void ResourceItemProductionTimer::start(const _GAME_TIME& startTime) {
    finished_ = false;
    startTimer(startTime);
    drawTimerInfo();
}

void ResourceItemProductionTimer::update(float seconds) {
    // Redraws when the remaining time has changed, not at each frame.
    int shown = remainingTime_;
    CLeadTimer::update(seconds);
    if (!finished_ && remainingTime_ != shown) drawTimerInfo();
}

void ResourceItemProductionTimer::drawTimerInfo() {
    // With 200 s in all and 50 left, 150 are done: the bar shows three quarters of its picture and
    // the label 75%. Clamping keeps the bar between empty and full.
    int64_t done = leadTime_ - std::clamp(remainingTime_, 0, leadTime_);
    Rect filled = fullBar_;
    filled.width *= static_cast<float>(done) / static_cast<float>(leadTime_);
    bar_->setTextureRect(filled);
    percentLabel_->setText(formatted("%d%%", done * 100 / leadTime_));
    timeLabel_->setText(getTimeToString(remainingTime_));
}
