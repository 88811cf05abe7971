#include "Classes/data/QuestDataManager.h"

#include "Classes/common/Later.h"

QuestDataManager* QuestDataManager::getInstance() {
    static RefPtr<QuestDataManager> instance(new QuestDataManager());
    return instance;
}
void QuestDataManager::destroyInstance() { notBuiltYet(); }
void QuestDataManager::setDatas() { notBuiltYet(); }
void QuestDataManager::addProgressValue(QUEST_TYPE, int64_t, int) { notBuiltYet(); }
void QuestDataManager::setProgressValueWithType(QUEST_TYPE, int64_t, int) { notBuiltYet(); }
void QuestDataManager::setObjectLevel(int, int) { notBuiltYet(); }
void QuestDataManager::buildObject(int) { notBuiltYet(); }
void QuestDataManager::exploreStageClear(int, int) { notBuiltYet(); }
void QuestDataManager::setProgressValueWithMissionData(CMissionData*, int64_t, Progress) { notBuiltYet(); }
bool QuestDataManager::isComplete(int) const { return notBuiltYet<bool>(); }
bool QuestDataManager::isComplete(const CMissionData*) const { return notBuiltYet<bool>(); }
void QuestDataManager::questComplete(CMissionData*) { notBuiltYet(); }
void QuestDataManager::nextSetQuestData(CMissionData*, Callback<void()>) { notBuiltYet(); }
int QuestDataManager::checkObjectQuestProgressValue(CMissionData*) { return notBuiltYet<int>(); }
void QuestDataManager::checkEnchantObject() { notBuiltYet(); }
std::vector<CMissionData*> QuestDataManager::getQuestListWithPeriodType(PERIOD_TYPE) const {
    return notBuiltYet<std::vector<CMissionData*>>();
}
bool QuestDataManager::isValidRewardWithBaseQuest() const { return notBuiltYet<bool>(); }
bool QuestDataManager::isValidRewardWithDevelopmentQuest() const { return notBuiltYet<bool>(); }
bool QuestDataManager::isValidRewardWithLevelUpRewardQuest() const { return notBuiltYet<bool>(); }
void QuestDataManager::onReward(int, Callback<void()>, Callback<void()>) { notBuiltYet(); }
void QuestDataManager::onLevelUpReward(int, Callback<void()>) { notBuiltYet(); }
void QuestDataManager::onDevelopmentQuestReward(int, Callback<void()>) { notBuiltYet(); }
void QuestDataManager::onRewardCollect(const _stRewardInfo&, Callback<void(bool)>) { notBuiltYet(); }
void QuestDataManager::showGetRewardNoticeAlert(CMissionData*) { notBuiltYet(); }
void QuestDataManager::showGetCollectionRewardNoticeAlert(const _stRewardInfo&) { notBuiltYet(); }
QuestDataManager::LordQuest QuestDataManager::getLordQuestHighChapterAndIndex() const {
    return notBuiltYet<QuestDataManager::LordQuest>();
}
void QuestDataManager::onLordQuestReward(LordQuest, Callback<void(bool lastOfChapter)>) { notBuiltYet(); }
CMissionData* QuestDataManager::createNextLordQuest(LordQuest) { return notBuiltYet<CMissionData*>(); }
