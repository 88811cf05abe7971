#include "Classes/Components/Guild/CGuildDataManager.h"

#include "Classes/common/Later.h"
#include "Classes/common/Singleton.h"

GuildLayer::CGuildDataManager* GuildLayer::CGuildDataManager::getInstance() {
    return Singleton<CGuildDataManager>::get();
}
CGuildArmyData* GuildLayer::CGuildDataManager::findGuildArmyData(const CArmyData*) const {
    return notBuiltYet<CGuildArmyData*>();
}
void GuildLayer::showServerErrorCodeMessage(int, Callback<void()>) { notBuiltYet(); }
