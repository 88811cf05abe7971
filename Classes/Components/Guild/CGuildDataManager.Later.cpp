#include "Classes/Components/Guild/CGuildDataManager.h"

#include "Classes/common/Later.h"

GuildLayer::CGuildDataManager* GuildLayer::CGuildDataManager::getInstance() {
    static CGuildDataManager instance;
    return &instance;
}
CGuildArmyData* GuildLayer::CGuildDataManager::findGuildArmyData(const CArmyData*) const {
    return notBuiltYet<CGuildArmyData*>();
}
void GuildLayer::showServerErrorCodeMessage(int, Callback<void()>) { notBuiltYet(); }
