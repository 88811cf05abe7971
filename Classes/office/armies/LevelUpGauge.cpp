/*
 * Draws a level bar that runs to a previewed level and percentage, passing through each level in
 * between. The fill is a picture that slides sideways within a window, and its position is the
 * only record of the percentage: update reads the text back from it while it moves. The level
 * number is counted by the steps of the same action sequence, so bar and number stay together.
 */
#include "Classes/office/armies/LevelUpGauge.h"

#include "Classes/Shake/CBright.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/NodeLooks.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace {

constexpr std::string_view barPicture = "ui_army_pop_gage_bar1.png";
constexpr float runSeconds = 0.5f;
constexpr TextStyle numberStyle{.size = 22};

}  // namespace

LevelUpGauge::LevelUpGauge(int level, float percent) : startLevel_(level), level_(level) {
    frame_ = drawSprite(this, "ui_army_pop_gage_bg.png", {.x = 0, .y = 0, .anchor = Anchor::left});
    bar_ = drawSprite(drawWindow(frame_, barPicture), barPicture);
    bar_->setPosition(barPlace(percent));

    levelLabel_ = _putStr(frame_, 12, center, formatted("%d", level), numberStyle.aligned(Align::Left), 1);
    levelLabel_->setName("PreviewLevel");
    percentLabel_ = _putStr(frame_, frame_->width() - 12, center, formatted("%.1f%%", percent),
                            numberStyle.aligned(Align::Right), 1);
}

LevelUpGauge::~LevelUpGauge() = default;

// At 100 percent the picture sits at 0, at 0 percent a full width to the left, at 50 percent half
// a width.
Vec2 LevelUpGauge::barPlace(float percent) const { return {bar_->width() * (percent / 100 - 1), 0}; }

void LevelUpGauge::drawArmyLevelUpGage(int level, float percent) {
    setBlinking(level > startLevel_);
    // Counts from the level that is shown now, so a call during a run goes on from where that one
    // had got to.
    int step = level > level_ ? 1 : -1, rounds = std::abs(level - level_);
    float end = step > 0 ? 100 : 0;
    std::vector<act::ActionPtr> runs;
    // From level 3 to 5 the bar fills twice, in a third of runSeconds each, jumping back to empty
    // and adding a level each time. Downwards it empties and jumps to full instead.
    for (int round = 0; round < rounds; ++round)
        runs.insert(runs.end(), {act::moveTo(runSeconds / static_cast<float>(rounds + 1), barPlace(end)),
                                 act::place(barPlace(100 - end)),
                                 act::call(this, [this, step] { setArmyLevelUpGage_level(step); })});
    runs.push_back(act::moveTo(runSeconds, barPlace(percent)));
    // Stops the old run first, or two sequences would move the bar and count levels at once.
    bar_->stopAllActions();
    bar_->run(act::sequence(std::move(runs)));
    scheduleUpdate();
}

/// The percentage follows the bar while that moves.
void LevelUpGauge::update(float) {
    // The reverse of barPlace.
    float percent = 100 + 100 * bar_->position().x / std::max(bar_->width(), 1.0f);
    percentLabel_->setText(formatted("%.1f%%", std::max(percent, 0.0f)));
    // Checked after the text is set, so the resting place is still written before the updates end.
    if (!bar_->isActing()) unscheduleUpdate();
}

void LevelUpGauge::setArmyLevelUpGage_level(int step) {
    level_ += step;
    levelLabel_->setText(formatted("%d", level_));
    // Only a gained level makes the number swell.
    if (step < 0) return;
    levelLabel_->stopAllActions();
    levelLabel_->run(act::sequence({act::scaleTo(0.1f, 2), act::scaleTo(0.3f, 1)}));
}

void LevelUpGauge::setBlinking(bool blinks) {
    // Acts only on a change, so repeated previews do not restart the blinking.
    if (std::exchange(blinks_, blinks) == blinks) return;
    for (Node* part : {frame_.get(), bar_.get()}) blinks ? setBright(part) : normalSprite(part);
    frame_->stopAllActions();
    if (blinks) frame_->run(act::forever(act::sequence({CBright::create(0.5f, 0.3f), CBright::create(0.5f, 0)})));
}
