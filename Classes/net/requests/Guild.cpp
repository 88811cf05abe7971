/*
 * Builds the guild's requests, from founding and membership to mercenaries, sieges and raids.
 * Requests that name a guild by its id go through sendForGuild, which places the id beside the
 * command's own fields; the rest build their record or document themselves. The caller supplies
 * the guild id each time, since no guild state is read or kept here. The methods return nothing,
 * so a caller learns nothing about the outcome from the call itself.
 */
#include "Classes/net/requests/Sending.h"

// Starts from GetSendDoc with the id as allianceID and adds the members after it. The default is
// an empty list, so a command that needs only the guild passes none; a new notice for guild 12
// carries allianceID 12 and notice.
static void sendForGuild(Command command, int64_t guildId, RequestDocument::Members members = {}) {
    SendJsonPacket(command, GetSendDoc({{"allianceID", guildId}}).add(members));
}

// Shared by founding and changing an emblem, which nest the result under different names: emblem
// in the first case and emblemInfo in the second.
static RequestDocument fieldsOf(EmblemParts emblem) {
    return RequestDocument({{"bg", emblem.background}, {"frameID", emblem.frame}, {"markID", emblem.mark}});
}

// ---- Finding, joining and leaving

void CWebClient::requestSetupGuild(std::string_view name, EmblemParts emblem, GuildJoinType joinType,
                                   ECostType costType) {
    // A guild that is being founded has no id yet, which is why this does not use sendForGuild. It
    // starts with an empty notice; requestUpdateGuildNotice can set one once the id is known.
    SendJsonPacket(Command::MakeAlliance, GetSendDoc({{"allianceName", name},
                                                      {"costType", costType},
                                                      {"emblem", fieldsOf(emblem)},
                                                      {"joinType", joinType},
                                                      {"notice", ""}}));
}

void CWebClient::requestGetRecommendGuildList() { sendQuery(Command::GetRecommendAllianceList); }
// The server chooses the range itself.
void CWebClient::requestGetGuildRanking() {
    SendDataPacket(Command::GetAllianceRanking, RequestRecord().i32(0).i32(0));
}

// Finds a guild by its name, for a caller that has no id; requestGuildInfo is the counterpart that
// takes the id.
void CWebClient::requestGetGuildInfo(std::string_view name) {
    SendJsonPacket(Command::GetAllianceInfoName, GetSendDoc({{"allianceName", name}}));
}

void CWebClient::requestJoinToGuild(int64_t guildId) { sendForGuild(Command::JoinAlliance, guildId); }
void CWebClient::requestWithdrawGuild(int64_t guildId) { sendForGuild(Command::WithDrawAlliance, guildId); }
void CWebClient::requestDeactivateGuild(int64_t guildId) { sendForGuild(Command::DeactivateAlliance, guildId); }
void CWebClient::requestGuildInfo(int64_t guildId) { sendForGuild(Command::GetAllianceInfo, guildId); }
void CWebClient::requestGuildMemberList(int64_t guildId) { sendForGuild(Command::GetAllianceMemberList, guildId); }
void CWebClient::requestGetGuildUserInfo(int64_t guildId) { sendForGuild(Command::GetAllianceUserInfo, guildId); }
// Sends a record without any values, where requestGetRecommendGuildList and other plain questions
// use sendQuery.
void CWebClient::requestGetGuildUserStatus() { SendDataPacket(Command::GetGuildUserStatus, RequestRecord()); }

void CWebClient::requestOtherGuildMemberList(int64_t guildId) {
    sendForGuild(Command::GetOtherAllianceMemberList, guildId);
}

// Expects the id of an owner and not of a guild. Both are int64_t, so the compiler will not notice
// if they are mixed up.
void CWebClient::requestGetGuildSelectedArmyList(int64_t ownerId) {
    SendJsonPacket(Command::GetAllianceSelectedArmyList, GetSendDoc({{"ownerID", ownerId}}));
}

// ---- Managing

void CWebClient::requestGuildFollowerList(int64_t guildId) { sendForGuild(Command::GetAllianceFollowerList, guildId); }

void CWebClient::requestGuildFollowerAnswer(int64_t guildId, int64_t applicantId, ApplicantAnswer answer) {
    // The applicant's id travels as followerID, and the answer as 1 to accept or 0 to refuse.
    sendForGuild(Command::AllianceFollowerAnswer, guildId, {{"answerType", answer}, {"followerID", applicantId}});
}

void CWebClient::requestUpdateGuildMemberType(int64_t guildId, int64_t memberId, int memberType) {
    sendForGuild(Command::UpdateAllianceMemberType, guildId, {{"memberID", memberId}, {"memberType", memberType}});
}

// Member 42 goes out here as the text "42", while requestUpdateGuildMemberType sends the number 42
// under the same field name.
void CWebClient::requestThrowOutGuildMember(int64_t guildId, int64_t memberId) {
    // Only this command wants the id as a text.
    sendForGuild(Command::KickOutAllianceMember, guildId, {{"memberID", std::to_string(memberId)}});
}

void CWebClient::requestUpdateGuildEmblem(int64_t guildId, EmblemParts emblem) {
    // The three parts are sent together, so a caller that changes only the mark must also fill in
    // the present background and frame. Parts left at their defaults go out as 0.
    sendForGuild(Command::UpdateAllianceEmblem, guildId, {{"emblemInfo", fieldsOf(emblem)}});
}

void CWebClient::requestUpdateGuildJoinType(int64_t guildId, GuildJoinType joinType) {
    sendForGuild(Command::UpdateAllianceJoinType, guildId, {{"joinType", joinType}});
}

void CWebClient::requestUpdateGuildName(int64_t guildId, std::string_view name) {
    // The name is called updateName here but allianceName when a guild is founded or looked up.
    sendForGuild(Command::UpdateAllianceName, guildId, {{"updateName", name}});
}

void CWebClient::requestUpdateGuildNotice(int64_t guildId, std::string_view notice) {
    sendForGuild(Command::UpdateAllianceNotice, guildId, {{"notice", notice}});
}

// ---- Rewards, skills and the store

void CWebClient::requestGuildDailyReward(int64_t guildId) { sendForGuild(Command::AllianceDailyReward, guildId); }
void CWebClient::requestGuildLevelUp(int64_t guildId) { sendForGuild(Command::AllianceLevelUp, guildId); }
void CWebClient::requestGuildStoreSkillList() { sendQuery(Command::GetUserAllianceSkillList); }

void CWebClient::requestGuildSkillLevelUp(int64_t guildId, ECostType priceType, int skillType) {
    // The currency is the same ECostType as in requestSetupGuild, but its field is priceType here
    // and costType there.
    sendForGuild(Command::AllianceSkillLevelUp, guildId, {{"priceType", priceType}, {"skillType", skillType}});
}

void CWebClient::requestBuyGuildShopItem(int64_t shopId) {
    SendJsonPacket(Command::BuyAllianceShopItem, GetSendDoc({{"shopID", shopId}}));
}

// ---- Mercenaries

void CWebClient::requestGetGuildRegisterArmyList() { sendQuery(Command::GetMyAllianceArmyInfo); }
void CWebClient::requestGetGuildMemberArmyList() { sendQuery(Command::GetOtherAllianceArmyInfoList); }

void CWebClient::requestRegisterArmy(int64_t armyKey, int slot) {
    // The slot comes first in the record although it is the second parameter.
    SendDataPacket(Command::RegisterAllianceArmy, RequestRecord().u8(slot).i64(armyKey));
}

void CWebClient::requestUnregisterArmy(int slot) {
    // Only the slot is sent, so the caller has to know where the army was registered; its key is
    // of no use here.
    SendDataPacket(Command::UnRegisterAllianceArmy, RequestRecord().u8(slot));
}

void CWebClient::requestGetUseGuildArmyInfo(int64_t ownerId, int ownerSlot, int64_t armyKey) {
    // The slot moves to the end of the record: owner 7, slot 2 and army 30 are written as 7, 30,
    // 2. Both ids are int64_t, so a swap would compile.
    SendDataPacket(Command::GetUseAllianceArmyInfo, RequestRecord().i64(ownerId).i64(armyKey).u8(ownerSlot));
}

// ---- The guild war

void CWebClient::requestGetGuildSiegeInfo(int64_t guildId) { sendForGuild(Command::GetAllianceSiegeInfo, guildId); }
void CWebClient::requestGetGuildSiegeReward() { sendQuery(Command::GetAllianceSiegeReward); }

void CWebClient::requestStartGuildSiege(int stageType) {
    // The start names only the stage type, in one byte, while requestGuildSiegeResult sends it as
    // a JSON field and names the guild as well.
    SendDataPacket(Command::StartAllianceSiege, RequestRecord().u8(stageType));
}

void CWebClient::requestGuildSiegeResult(int64_t guildId, int stageType, int score) {
    sendForGuild(Command::AllianceSiegeResult, guildId, {{"stageType", stageType}, {"score", score}});
}

void CWebClient::requestGetGuildSiegeRanking(int start, int end) {
    // The range is the caller's choice here, unlike in requestGetGuildRanking.
    SendJsonPacket(Command::GetAllianceSiegeRanking, GetSendDoc({{"start", start}, {"end", end}}));
}

// ---- Raids

void CWebClient::requestGetGuildRaidInfo(int64_t guildId) { sendForGuild(Command::GetAllianceRaidInfo, guildId); }

void CWebClient::requestCreateGuildRaid(int64_t guildId, int stageType) {
    // Creating a raid names the guild; starting it, reporting its result and asking for its hall
    // of fame carry no guild id.
    sendForGuild(Command::CreateAllianceRaid, guildId, {{"stageType", stageType}});
}

void CWebClient::requestStartGuildRaid(int stageType) {
    SendJsonPacket(Command::StartAllianceRaid, GetSendDoc({{"stageType", stageType}}));
}

void CWebClient::requestGuildRaidResult(int stageType, int score) {
    SendJsonPacket(Command::AllianceRaidResult, GetSendDoc({{"stageType", stageType}, {"score", score}}));
}

void CWebClient::requestGetGuildRaidHallOfHame(int stageType) {
    SendJsonPacket(Command::GetAllianceRaidHallOfHame, GetSendDoc({{"stageType", stageType}}));
}
