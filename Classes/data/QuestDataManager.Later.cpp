/*
 * Gives the two reward notices bodies that just call notBuiltYet.
 */
#include "Classes/data/QuestDataManager.h"

#include "Classes/common/Later.h"

void QuestDataManager::showGetRewardNoticeAlert(CMissionData*) { notBuiltYet(); }
void QuestDataManager::showGetCollectionRewardNoticeAlert(const _stRewardInfo&) { notBuiltYet(); }
