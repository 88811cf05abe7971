/*
 * Turns the server's guild replies into game state: the guild itself, its members and followers,
 * war, raids and the armies that members lend each other. guildCases() ties commands to handlers,
 * and those tied with always look at reply.result themselves, many of them through refill. Records
 * end in reply.game or in CGuildDataManager. The members come in two steps: takeMembers fills the
 * list and asks for the player's own record, which takeOwnMembership then puts in place of the
 * listed one.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/Result.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/login/StartUp.h"
#include "Classes/net/replies/GuildReplies.h"
#include "engine/services/Settings.h"

#include <algorithm>

namespace {

using GuildLayer::CGuildDataManager;
using MemberType = CGuildMemberData::EType;

/// A refusal leaves the list empty.
template <class Record>
void refill(auto& list, const ServerReply& reply, std::string_view key) {
    list.clear();
    if (reply.result != 0) return;
    for (const Value& json : reply.document[key].items()) list.push_back(make<Record>(json));
}

// ---- Guilds

void takeFoundedGuild(ServerReply& reply) {
    auto guild = make<CGuildData>(reply.document["alliance"]);
    reply.game.m_hGuildID = guild->guildId;
    reply.game.guildName = guild->name;
    CGuildDataManager::getInstance()->addGuildData(guild);
    // Set to 1 rather than added, so founding a guild after an earlier one doesn't raise the
    // progress further.
    QuestDataManager::getInstance()->setProgressValueWithType(QUEST_TYPE::GuildJoined, 1,
                                                              QuestDataManager::Progress::Set);
}

void takeGuild(ServerReply& reply) {
    // Without an object under "info" nothing changes, neither name nor grade nor what the manager
    // holds.
    if (!reply.document["info"].isMap()) return;
    CGlobalData& game = reply.game;
    auto guild = make<CGuildData>(reply.document["info"]);
    // The reply may describe the player's guild or another; name and grade change only when the
    // IDs agree. A stored SubMaster keeps his grade unless the guild names him its master. A
    // stored Master whose account no longer matches masterId becomes a Member.
    if (guild->guildId == game.m_hGuildID) {
        game.guildName = guild->name;
        // A guild names only its master; that the player is a sub-master, the list of members has said.
        if (guild->masterId == CWebClient::getInstance()->accountId)
            game.guildGrade = static_cast<int>(MemberType::Master);
        else if (game.guildGrade != static_cast<int>(MemberType::SubMaster))
            game.guildGrade = static_cast<int>(MemberType::Member);
    }
    CGuildDataManager::getInstance()->addGuildData(guild);
}

void takeRanking(ServerReply&, const GuildRankingReply& ranking) {
    for (CGuildData* guild : ranking.guilds) CGuildDataManager::getInstance()->addRankedGuild(guild);
}

void takeRecommended(ServerReply& reply) { refill<CGuildData>(reply.game.recommendedGuilds, reply, "allianceList"); }

// ---- Members

/// The list's handler waits until the player's own record has come too. After a refusal the list stays empty: with
/// that record alone it would look like a guild of one.
void takeMembers(ServerReply& reply) {
    // Fetched before refill clears the list. The RefPtr keeps the old record alive after the list
    // has let go of it, so that keepUnlisted can still read it.
    RefPtr<CGuildMemberData> before = reply.game.GetPlayerGuildMemberData();
    refill<CGuildMemberData>(reply.game.guildMembers, reply, "member");
    if (reply.result != 0) return;
    // His own record may be refused.
    if (CGuildMemberData* player = reply.game.GetPlayerGuildMemberData(); player && before)
        player->keepUnlisted(*before);
    // Sent only once the list is filled: an own record filed before refill would be lost to its
    // clear().
    CWebClient::getInstance()->requestGetGuildUserInfo(reply.game.m_hGuildID);
}

void takeOwnMembership(ServerReply& reply) {
    CGlobalData& game = reply.game;
    const Value& user = reply.document["user"];
    // A server may say it beside his record or in it.
    const Value& players = (user.has("siegeTotalUserCnt") ? user : reply.document)["siegeTotalUserCnt"];
    GuildDailyDungeon::setGuildWarTotalPlayUserCount(players.toInt64());
    auto member = make<CGuildMemberData>(user);
    game.guildGrade = static_cast<int>(member->memberType);
    game.SetSlotToHero();

    // From here on the client's own state overrules the server's record, so that the list shows
    // the player with the name, level and hero that the game has for him now.
    FriendData& player = *member->player;
    member->civil = game.civil;
    player.nickName = game.nickname;
    player.accountId = CWebClient::getInstance()->accountId;
    player.userLevel = game.GetLevel();
    player.profileId = game.currentHero->heroId;
    // The listed record of the same account gives way, so the player appears only once. Its
    // connection time is copied before remove, after which `listed` must not be used. If he isn't
    // listed, his record is simply added with the time it came with.
    if (const CGuildMemberData* listed = game.guildMembers.find(player.accountId)) {
        player.lastConnectionTime = listed->player->lastConnectionTime;
        game.guildMembers.remove(listed);
    }
    game.guildMembers.push_back(member);
}

// A list apart from guildMembers, so looking at another guild leaves the player's own list alone.
void takeOtherMembers(ServerReply& reply) { refill<CGuildMemberData>(reply.game.otherGuildMembers, reply, "member"); }

void takeFollowers(ServerReply& reply) { refill<CGuildFollowerData>(reply.game.guildFollowers, reply, "followers"); }

/// The last reply of the start-up.
void takeStoreSkills(ServerReply& reply) {
    refill<CGuildStoreSkillData>(reply.game.guildStoreSkills, reply, "skillList");
    // Called whatever the result was, so a refusal ends the start-up with an empty list of skills
    // instead of holding it up.
    finishStartUp();
}

// ---- War and raids

void takeWarStage(ServerReply& reply) {
    GuildDailyDungeon::setCurrentStageNumber(reply.document["currentStage"].toInt());
}

void takeWarResult(ServerReply& reply) {
    constexpr int medalOfHarmony = 3;
    // The stage number is the one that setCurrentStageNumber was last given, for example by
    // takeWarStage; this reply isn't asked for it.
    Settings::save("LastPlaySiegeStageNumber", GuildDailyDungeon::getCurrentStageNumber());
    // The reply gives the new total, not the gain. Without the key the count stays as it is and no
    // reward is listed.
    if (const Value& medals = reply.document["updatedMedalOfHarmonyCount"]; !medals.isNone())
        SetMedalsAfterBattle(reply.game, medalOfHarmony, medals.toInt());
}

void takeRaids(ServerReply& reply) {
    CGlobalData& game = reply.game;
    refill<CGuildRaidData>(game.guildRaids, reply, "raidList");
    // The boundary counts as expired: a result of 0 drops the raid, -1 keeps it.
    std::erase_if(game.guildRaids,
                  [&](const CGuildRaidData* raid) { return game.GetCurrentGTime(raid->expiredTime) >= 0; });
}

void takeNewRaid(ServerReply& reply) {
    auto raid = make<CGuildRaidData>(reply.document["raidInfo"]);
    // A raid with the same raidSeqId is taken out first, so a repeated reply replaces it instead
    // of listing it twice.
    std::erase_if(reply.game.guildRaids,
                  [&](const CGuildRaidData* each) { return each->raidSeqId == raid->raidSeqId; });
    reply.game.guildRaids.push_back(raid);
}

// ---- Armies that members lend each other

void takeLentArmies(ServerReply& reply, const LentArmiesReply& list) {
    CGlobalData& game = reply.game;
    game.registeredArmies.clear();
    if (reply.result != 0) return;
    // Both keys are narrowed to 32 bits before they are compared: 4294967301, which is 2^32 + 5,
    // becomes 5 and so matches a card whose key is 5.
    for (CArmyRegisterData* lent : list.armies) {
        // Only the lower half of this key can be relied on.
        auto card = std::ranges::find(game.armyList, static_cast<int32_t>(lent->armyKey),
                                      [](const CArmyData* army) { return static_cast<int32_t>(army->armyKey); });
        if (card != game.armyList.end()) lent->army = *card;
        // With a card the record takes over the card's full key. Without one it keeps the lower
        // half as a signed number, so 4294967301 turns into 5. This happens before the record is
        // filed, so it is filed under its final key.
        lent->armyKey = lent->army ? lent->army->armyKey : static_cast<int32_t>(lent->armyKey);
        game.AddArmyRegisterData(lent);
    }
}

void takeWithdrawal(ServerReply& reply, const WithdrawnArmyReply& withdrawal) {
    // The figure is the new total and replaces the old one.
    reply.game.userPoint->guildCoins = withdrawal.guildCoins;
}

/// Who is in the team stays there, if he is still for hire: his new card takes the place of the old one.
void keepInTeam(CGlobalData& game, const CArmyData& before) {
    // The search runs in the new list. If he is missing there or has a hire time, the slot keeps
    // its WeakPtr to the old card, which empties once the last owner lets that card go.
    CGuildArmyData* mercenary = game.guildArmyList.find(before.armyKey);
    if (!mercenary || !mercenary->hireTime.empty()) return;
    for (WeakPtr<CArmyData>& slot : game.attackArmySlots)
        if (slot.get() == &before) slot = mercenary->army;
    mercenary->army->attackSlot = before.attackSlot;
}

void takeMercenaries(ServerReply& reply, const MercenaryListReply& list) {
    CGlobalData& game = reply.game;
    // Must be found before the list is cleared. The RefPtr keeps him and his card alive, since
    // keepInTeam compares the team's slots with the address of that old card.
    RefPtr<CGuildArmyData> chosen = CGuildDataManager::getInstance()->findEquipGuildArmyData();
    game.guildArmyList.clear();
    if (reply.result != 0) return;
    for (CGuildArmyData* mercenary : list.mercenaries) {
        CArmyData& card = *mercenary->army;
        card.maxLevel = game.GetArmyEnchantInfo(card.armyId, card.grade, card.level).maxLevel;
        card.setAttType(card.armyId);
        game.AddGuildArmyData(mercenary);
    }
    // Only now is the new list complete, so that the old card's key can be looked up in it.
    if (chosen) keepInTeam(game, *chosen->army);
}

/// The card stays the same object, for the team looks at it.
void renewCard(CArmyData& card, const CArmyData& sent) {
    // A level below 1 is raised to 1. The fields below are written after initData, so they hold
    // whatever it sets.
    card.initData(sent.armyId, sent.grade, std::max(sent.level, 1), sent.exp);
    card.armyKey = sent.armyKey;
    card.attackSlot = sent.attackSlot;
    card.guildLent = true;
    // A title once awarded stays so, even if the record sent says otherwise.
    card.titleAwarded |= sent.titleAwarded;
    card.options = sent.options;
    card.equipSlotRecords = sent.equipSlotRecords;
}

void takeHiredMercenary(ServerReply& reply, const CNetRetGetUseAllianceArmyInfo& hired) {
    // MercenaryChanged brings a card as well and is handled like a success; without a card there
    // is nothing to renew.
    if ((reply.result != 0 && reply.result != Result::MercenaryChanged) || !hired.army) return;
    CGuildArmyData* mercenary = CGuildDataManager::getInstance()->findEquipGuildArmyData();
    if (!mercenary) return;
    // Compared before renewCard overwrites the ID. A success with a different army is turned into
    // MercenaryChanged for whoever reads the result afterwards.
    if (mercenary->army->armyId != hired.army->armyId) reply.result = Result::MercenaryChanged;
    mercenary->ownerId = hired.ownerId;
    mercenary->slot = hired.slot;
    // renewCard changes armyKey, by which the list finds its mercenaries, so it has to run inside
    // changeKey.
    reply.game.guildArmyList.changeKey([&] { renewCard(*mercenary->army, *hired.army); });
    // Appended: items already in the match data stay.
    std::ranges::copy(hired.items, std::back_inserter(reply.game.matchData->items));
}

}  // namespace

// The table is static, so it outlives the call that returns it.
ReplyCases guildCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::onSuccess<takeFoundedGuild>(Command::MakeAlliance),
        ReplyCase::onSuccess<takeGuild>(Command::GetAllianceInfo),
        ReplyCase::onSuccess<takeRanking>(Command::GetAllianceRanking),
        ReplyCase::always<takeRecommended>(Command::GetRecommendAllianceList),
        ReplyCase::always<takeMembers>(Command::GetAllianceMemberList),
        ReplyCase::onSuccess<takeOwnMembership>(Command::GetAllianceUserInfo),
        ReplyCase::always<takeOtherMembers>(Command::GetOtherAllianceMemberList),
        ReplyCase::always<takeFollowers>(Command::GetAllianceFollowerList),
        ReplyCase::always<takeStoreSkills>(Command::GetUserAllianceSkillList),
        ReplyCase::onSuccess<takeWarStage>(Command::GetAllianceSiegeInfo),
        ReplyCase::onSuccess<takeWarResult>(Command::AllianceSiegeResult),
        ReplyCase::always<takeRaids>(Command::GetAllianceRaidInfo),
        ReplyCase::onSuccess<takeNewRaid>(Command::CreateAllianceRaid),
        ReplyCase::always<takeLentArmies>(Command::GetMyAllianceArmyInfo),
        ReplyCase::onSuccess<takeWithdrawal>(Command::UnRegisterAllianceArmy),
        ReplyCase::always<takeMercenaries>(Command::GetOtherAllianceArmyInfoList),
        ReplyCase::always<takeHiredMercenary>(Command::GetUseAllianceArmyInfo),
    };
    return cases;
}
