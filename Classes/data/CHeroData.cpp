/*
 * Sets up a hero from the hero table and sends it to the server. The id and level are stored
 * first, because updateMaxActingPoints reads both.
 */
#include "Classes/data/CHeroData.h"

#include "Classes/common/GameClockText.h"
#include "Classes/data/AccountRecords.h"
#include "Classes/data/CGlobalData.h"
#include "Classes/data/GameDataManager.h"
#include "Classes/net/CWebClient.h"

void CHeroData::initData(int hero, int heroLevel) {
    heroId = hero;
    level = heroLevel;
    isCurrent = false;
    // A hero without a table entry keeps its former lastActingTime.
    if (updateMaxActingPoints())
        lastActingTime = stringToGAME_TIME(GameDataManager::getInstance()->getHeroData(hero)["UseActingTime"].text());
}

bool CHeroData::updateMaxActingPoints() {
    const Value& hero = GameDataManager::getInstance()->getHeroData(heroId);
    if (hero.empty()) return false;
    // Each level after the first adds a point: 5 in the table at level 3 gives 5 + 3 - 1 = 7.
    maxActingPoints = hero["Acting"]["MaxActing"].toInt() + level - 1;
    return true;
}

void CHeroData::updateHeroData() {
    constexpr int firstStepWithOwnHeroes = 524;
    const auto& tutorial = CGlobalData::getInstance()->tutorialInfo;
    // While the tutorial runs, steps up to 523 send nothing.
    if (tutorial->isRunning && tutorial->step < firstStepWithOwnHeroes) return;
    CWebClient::getInstance()->UpdateHeroCard(this);
}
