/*
 * The request for guild info goes to notBuiltYet, without its callback.
 */
#include "Classes/Components/Guild/CGuildDataManager.h"

#include "Classes/common/Later.h"

void GuildLayer::requestGuildInfoFromServer(Callback<void(int)>) { notBuiltYet(); }
