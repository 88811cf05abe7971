/*
 * Works out point counts that refill with time: the stored number stays as it is while time
 * passes, and reading it adds the points regained since the stored time stamp, up to the maximum.
 * Spending and adding go through setCurrentHeroActingCountWrapper, which folds the regained points
 * into the stored number and moves the stamp along, so the two must change together. After a
 * change, updateActing calls the registered buttons.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/Components/Menu/ActingButtonItem.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/PointRefill.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>
#include <cmath>

using namespace PointRefill;

namespace {

/// A time that lies ahead counts like one that has passed: the server's clock and this one may differ a little.
double secondsBetween(const _GAME_TIME& a, const _GAME_TIME& b) {
    return std::abs(static_cast<double>(epochSeconds(a) - epochSeconds(b)));
}

/// A server may send any number.
int pointsLeft(int points) { return std::max(points, 0); }
// A count above the maximum is allowed: with 5 as the most, 7 misses 0 and -3 misses 5.
int pointsMissing(int points, int most) { return std::max(most - pointsLeft(points), 0); }

// The limit is applied before the cast, so a very long absence cannot overflow the int. The cast
// drops a begun point: at 300 seconds each, 750 seconds give 2, or 1 if just 1 is missing.
int pointsRegained(double seconds, int secondsEach, int most) {
    return static_cast<int>(std::min<double>(seconds / secondsEach, most));
}

/// Since when the next point has been coming back. A full bar has none on its way, so that begins now.
_GAME_TIME startOfNextPoint(const CGlobalData& game) {
    // The caller must have checked that there is a current hero.
    const CHeroData& hero = *game.currentHero;
    _GAME_TIME now = game.GetGameTime();
    bool isFull = game.getValidActingCount() >= hero.maxActingPoints;
    if (isFull || hero.lastActingTime > now) return now;
    // Moves the stamp on by whole points, which keeps the begun one: at 300 seconds each, a stamp
    // 750 seconds old ends up 150 seconds old.
    return game.AddGameTimeSec(hero.lastActingTime, game.getActingProgressCount() * secondsPerPoint);
}

}  // namespace

// ---- Action points of heroes

int CGlobalData::getValidActingCount(int heroId) const {
    // -1 stands for a hero that is not there, as opposed to one with 0 points.
    const CHeroData* hero = getHeroDataWithHeroId(heroId);
    return hero ? pointsLeft(hero->actingPoints) + getActingProgressCount(heroId) : -1;
}

int CGlobalData::getActingProgressCount(int heroId) const {
    if (!getHeroDataWithHeroId(heroId)) return -1;
    return pointsRegained(getUseActingElapsedTime(heroId), secondsPerPoint, getActingProgressMaxCount(heroId));
}

int CGlobalData::getActingProgressMaxCount(int heroId) const {
    const CHeroData* hero = getHeroDataWithHeroId(heroId);
    return hero ? pointsMissing(hero->actingPoints, hero->maxActingPoints) : -1;
}

double CGlobalData::getUseActingElapsedTime(int heroId) const {
    const CHeroData* hero = getHeroDataWithHeroId(heroId);
    return hero ? secondsBetween(GetGameTime(), hero->lastActingTime) : -1;
}

bool CGlobalData::useCurrentHeroActingCount(int points) {
    // Nothing to pay succeeds even without a hero, and a negative number must not add points.
    if (points <= 0) return true;
    if (!currentHero) return false;
    int left = getValidActingCount() - points;
    if (left < 0) {
        notice("CGlobalData_038");
        return false;
    }
    setCurrentHeroActingCountWrapper(left);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ActionPointsSpent, points);
    handleActingNotificationEvent(settingInfo->actionPointPush);
    return true;
}

// May go beyond the maximum; nothing is regained then until the count falls below it.
void CGlobalData::addCurrentHeroActingCount(int points) {
    setCurrentHeroActingCountWrapper(getValidActingCount() + points);
}

void CGlobalData::setCurrentHeroActingCountWrapper(int points) {
    if (!currentHero || points < 0) return;
    // A full bar that stays as it is keeps its time, as on the server: it is full at the next level, too.
    if (points == getValidActingCount() && points >= currentHero->maxActingPoints) return updateActing();
    // Must come before the new number is stored, as the points regained so far follow from the old
    // number and the old stamp.
    currentHero->lastActingTime = startOfNextPoint(*this);
    currentHero->actingPoints = points;
    updateActing();
}

// Unlike the wrapper, this starts the next point afresh and drops the time already waited.
void CGlobalData::setCurrentHeroActingCount(int points) {
    if (!currentHero || points < 0) return;
    currentHero->actingPoints = points;
    currentHero->lastActingTime = GetGameTime();
    updateActing();
}

// ---- Points for attacks on other players

int CGlobalData::getValidAttackActCount() const {
    // The same sum as for heroes, but from userPoint, which must be set, and with one fixed
    // maximum.
    return pointsLeft(userPoint->attackActPoint) + getAttackActProgressCount();
}

int CGlobalData::getAttackActProgressCount() const {
    return pointsRegained(getUseAttackActElapsedTime(), secondsPerAttackPoint, getAttackActProgressMaxCount());
}

int CGlobalData::getAttackActProgressMaxCount() const {
    return pointsMissing(userPoint->attackActPoint, maxAttackPoints);
}

double CGlobalData::getUseAttackActElapsedTime() const {
    return secondsBetween(GetGameTime(), userPoint->attackActChargeTime);
}

// ---- Gauges on the screen

void CGlobalData::updateActing() {
    // Empty entries go first, so the loop can call the buttons unchecked.
    std::erase_if(actingButtons, [](const auto& button) { return !button; });
    for (const auto& button : actingButtons) button->onTimer();
}

void CGlobalData::updateCurrentHero(int heroId) {
    for (const auto& button : actingButtons) {
        if (!button || button->uiType != ActingButtonItem::UiType::Acting) continue;
        button->setHeroId(heroId);
        button->onTimer();
    }
}

void CGlobalData::stopAction() {
    for (const auto& button : actingButtons)
        if (button) button->offTimer();
    actingButtons.clear();
    if (officeLayer) officeLayer->stopSchedule();
}
