/*
 * Works out from the player's record, the clock and the table of draws whether a draw is free and
 * what it costs otherwise. drawPrice takes its percent from drawSalePercent, which in turn asks
 * drawSaleSeconds, so the lower price ends together with the sale's time. Nothing is stored here,
 * so the answers change as the clock runs.
 */
#include "Classes/shop/market/Draws.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/ui/Menu.h"

#include <algorithm>

namespace Shop {

static const CUserPointData& points() { return *game().userPoint; }

bool isDrawFree(int kind) {
    if (isAlwaysFree(kind)) return freeDrawsLeft(kind) > 0 && secondsToFreeDraw(kind) == 0;
    // The kinds of eleven match neither test and so are never free.
    return (kind == Draw::Army && points().getHighArmyLotteryCount() < 1) ||
           (kind == Draw::Item && points().getHighItemLotteryCount() < 1);
}

Price drawPrice(int kind) {
    if (isAlwaysFree(kind)) return {};
    return {Currency::Cash, cardsOf(kind) == 1 ? 300 : 3000, drawSalePercent(kind)};
}

int drawSaleSeconds(int kind) {
    if (kind < 0 || isAlwaysFree(kind)) return 0;
    // A time still to come counts as negative: 90 seconds before the end, -90 becomes 90.
    return std::max(-game().GetCurrentGTime(points().drawSaleEndTimes[kind]), 0);
}

int drawSalePercent(int kind) {
    if (drawSaleSeconds(kind) == 0) return 0;
    return tables().GameDataByIndex(kind, Page::Draws)["timeSailValue"].toInt();
}

int freeDrawsLeft(int kind) {
    int used = kind == Draw::FreeArmy ? points().freeArmyLotteryCount : points().freeItemLotteryCount;
    return std::max(freeDrawsADay - used, 0);
}

int secondsToFreeDraw(int kind) {
    constexpr int wait = 600;
    // With none of the day's draws used there is no wait, whatever the last time was.
    if (freeDrawsLeft(kind) >= freeDrawsADay) return 0;
    const _GAME_TIME& last = kind == Draw::FreeArmy ? points().lastArmyLotteryTime : points().lastItemLotteryTime;
    // With the last draw 240 seconds ago, 600 - 240 leaves 360.
    return std::max(wait - game().GetCurrentGTime(last), 0);
}

void drawLotterySailTime(MenuItemSprite* button, int seconds) {
    constexpr int timeTag = 99'999;
    constexpr TextStyle style{
        .size = 18, .color = {253, 255, 255}, .outline = {44, 34, 24}, .kerning = 4, .align = Align::Right};
    seconds = std::max(seconds, 0);
    std::string time = formatted(localizable("CGameUtil_019"), seconds / 60, seconds % 60);
    // The tag lets later calls rewrite the same label instead of stacking new ones.
    if (auto* label = button->child<Label>(timeTag)) return label->setText(time);
    _putStrShadow(button, button->width() - 19, button->height() - 19, time, style, timeTag);
}

}  // namespace Shop
