/*
 * Fills the raid's panel with the boss's remaining health, the time left and the player's own
 * damage. Each update is a snapshot of the raid it is given; the caller must call again to show a
 * change. Health and time share one way of drawing, a bar with a text, and both are measured
 * against the stage's table. The stage's tip is drawn with the first raid shown and then stays.
 */
#include "Classes/Components/Guild/raid/CGuildRaidInfoNode.h"

#include "Classes/Components/Guild/raid/RaidRules.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

static double percentOf(int64_t part, int64_t all) {
    // A total of zero gives 0 instead of a division by zero. The parts become doubles before
    // dividing, so 1500 of 6000 is 25 and fractions survive.
    return all > 0 ? 100.0 * static_cast<double>(part) / static_cast<double>(all) : 0;
}

CGuildRaidInfoNode::CGuildRaidInfoNode() {
    // The picture sheet goes into the cache before the layout is built, so that its frames are at
    // hand.
    addPlistCache("UI_GuildDailyDungeon.plist");
    root_ = addLayout(this, "GuildRaidInfoNode");
}

void CGuildRaidInfoNode::updateViewState(const CGuildRaidData* raid) {
    // Null both without a raid and when the player has no part in it; either way his damage reads
    // 0.
    const CGuildMemberRaidData* own = raid ? playersPartIn(*raid) : nullptr;
    showNumber(root_, "BestDamageText", own ? own->bestScore : 0);
    showNumber(root_, "CumulateDamageText", own ? own->score : 0);
    if (!raid) {
        // Without a raid there is no stage to look up, so both bars are emptied and the rest is
        // skipped.
        showGauge("HPLoadingBar", 0, "HPText", localizable("KGuildLayerDefine_034"));
        return showGauge("TimeLoadingBar", 0, "TimeText", "");
    }

    // Stage types count from 1 but the table from 0, so type 3 reads entry 2.
    const Value& stage = tables().getGuildRaidStageInfo(raid->stageType - 1);
    double hp = percentOf(raid->bossHp, stage["BossHP"].toInt64());
    // The text keeps one decimal, the bar the finer value: 1234 of 5000 is 24.68 and reads
    // "24.7%".
    showGauge("HPLoadingBar", hp, "HPText", formatted("%.1f%%", hp));
    // Read once, so that the bar and its text agree.
    int seconds = raidSecondsLeft(*raid);
    showGauge("TimeLoadingBar", percentOf(seconds, tables().getGuildRaidKeepingTime(raid->stageType - 1)), "TimeText",
              raidDurationText(seconds, "CGuildRaidInfoNode_000", "CGuildRaidInfoNode_001"));
    // Drawn only once, since the node stays with one stage for its whole life.
    if (!tip_) drawTip(stage["Tip"].text());
}

void CGuildRaidInfoNode::showGauge(std::string_view bar, double percent, std::string_view label,
                                   std::string_view text) {
    Layouts::part<LoadingBar>(root_, bar)->setPercent(static_cast<float>(percent));
    showText(root_, label, text);
}

void CGuildRaidInfoNode::drawTip(std::string_view key) {
    auto* place = Layouts::part<TextWidget>(root_, "TipText");
    // The layout's text is only a template: it is hidden and lends the rich text its place, size
    // and font size.
    place->setVisible(false);
    RichText* tip = _putStrRich(root_, place->position().x, place->position().y, localizable(key),
                                {.size = whole(place->label()->fontSize()), .color = {205, 190, 150}},
                                {place->width(), place->height()}, 1);
    tip->setAlign(Align::Center, AlignV::Center);
    // Kept to tell the next update that the tip is already there.
    tip_ = tip;
}

}  // namespace GuildLayer
