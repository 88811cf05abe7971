#include "Classes/Components/Guild/CGuildDataManager.h"

#include "Classes/common/Later.h"

void GuildLayer::showServerErrorCodeMessage(int, Callback<void()>) { notBuiltYet(); }
