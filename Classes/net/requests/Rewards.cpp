/*
 * Reports mission progress and claims rewards for quests, collections, level-ups, attendance,
 * roulette and treasure boxes. None of these methods passes an `onSuccess`, so what follows from
 * an answer is left to the handler of its reply. Only `UpdateMission` touches the game's own data,
 * and only to keep progress from being negative.
 */
#include "Classes/data/quests/CMissionData.h"
#include "Classes/net/requests/Sending.h"

#include <algorithm>

// Just the two quest types named here are reported. For any other type the method returns before
// it changes or sends anything.
void CWebClient::UpdateMission(CMissionData* mission) {
    QUEST_TYPE type = mission->questType;
    if (type != QUEST_TYPE::VillageAtHour1 && type != QUEST_TYPE::VillageAtHour2) return;
    // The clamp is written back to the mission, not only to the packet: a progress of -1 becomes 0
    // in both, while 5 stays 5.
    mission->progress = std::max(mission->progress, 0);
    SendDataPacket(Command::UpdateMission,
                   RequestRecord().i32(mission->questId).u8(type).u8(mission->periodType).u8(0).i32(mission->progress));
}

void CWebClient::GetMissionReward(int questId) {
    SendDataPacket(Command::GetQuestReward, RequestRecord().i32(questId));
}

void CWebClient::GetArmyCollectionReward(int collectionId) {
    SendDataPacket(Command::ReqArmyCollectionReward, RequestRecord().i32(collectionId));
}

void CWebClient::requestLevelUpPackageReward(ELevelupPackageType package, int step) {
    SendDataPacket(Command::GetLevelupPackageReward, RequestRecord().u8(package).u8(step));
}

void CWebClient::requestLevelUpReward(int step) { SendDataPacket(Command::LevelupReward, RequestRecord().u8(step)); }
void CWebClient::requestPackageReward() { sendQuery(Command::PackageReward); }
void CWebClient::requestAttendanceReward() { sendQuery(Command::AttendanceReward); }
void CWebClient::requestRoulette() { sendQuery(Command::UseRoulette); }
void CWebClient::OpenTreasureBox() { sendQuery(Command::OpenTreasureBox); }

void CWebClient::requestUseMileagePoint(int reward) {
    // The number travels in 16 bits, so it has to fit that range.
    SendDataPacket(Command::UseLotteryMileagePoint, RequestRecord().i16(reward));
}

void CWebClient::requestUseRouletteMileagePoint(int reward) {
    SendDataPacket(Command::UseRouletteMileagePoint, RequestRecord().i16(reward));
}
