/*
 * Keeps the level and experience of an army card and ties the card to the shared game data. exp
 * counts from the start of the current level and needExp is what that level takes, so initData and
 * ArmyLevelUp look needExp up again after they set the level. addArmyExp decides whether a gain is
 * enough and leaves the carrying over to ArmyLevelUp.
 */
#include "Classes/data/CArmyData.h"

#include "Classes/data/CEquipItem.h"
#include "Classes/data/CGlobalData.h"
#include "Classes/data/CardValues.h"
#include "Classes/data/FormationRecords.h"
#include "Classes/data/GameDataManager.h"
#include "Classes/net/CWebClient.h"

void CArmyData::initData(int army, int cardGrade, int cardLevel, int64_t cardExp) {
    armyId = army;
    grade = cardGrade;
    level = cardLevel;
    exp = cardExp;
    // Looks up by armyId, grade and level, so it has to come after them.
    setArmyNeedExp();
    attackSlot = 0;
    setAttType(army);
}

void CArmyData::setArmyNeedExp() { needExp = CGlobalData::getInstance()->GetArmyEnchantInfo(armyId, grade, level).exp; }

void CArmyData::setAttType(int army) {
    // An army without a row keeps the soldierType it had.
    if (const ArmyRow* row = GameDataManager::getInstance()->armyRows()->army(army)) soldierType = row->soldierType;
}

void CArmyData::ArmyLevelUp(int64_t totalExp) {
    if (level >= maxLevel) {
        exp = needExp;  // the bar stays full
        return;
    }
    exp = totalExp;
    // Runs at least once, so totalExp must reach needExp or exp turns negative. With 250 points
    // and levels that take 100 and then 120, 150 are left after the first round and 30 after the
    // second, two levels up.
    do {
        exp -= needExp;
        ++level;
        setArmyNeedExp();
    } while (exp >= needExp && level < maxLevel);
}

bool CArmyData::addArmyExp(int64_t gain) {
    // On false the card is unchanged: the gain has not been added to exp.
    if (exp + gain <= needExp || level >= maxLevel) return false;
    ArmyLevelUp(exp + gain);
    return true;
}

void CArmyData::updateArmy() { CWebClient::getInstance()->UpdateArmyCard(this); }

void CArmyData::removeEquipItems() {
    // Takes the items out of the shared list; the card's own slots keep what they hold, and empty
    // ones are skipped.
    for (const auto& item : wornItems)
        if (item) CGlobalData::getInstance()->equipItems.remove(item);
}

bool CArmyData::isReadySummonSequence() const {
    const auto& sequence = CGlobalData::getInstance()->summonFormation->summonSequence;
    // Slots count from 1 and the sequence from 0, so slot 3 reads sequence[2]. The bounds must be
    // tested first, and a negative entry means not ready.
    return defenseSlot >= 1 && defenseSlot <= static_cast<int>(sequence.size()) && sequence[defenseSlot - 1] >= 0;
}
