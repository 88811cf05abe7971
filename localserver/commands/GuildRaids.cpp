/*
 * Lets a guild buy a raid boss, fight it in turns until its health is gone or its time is over,
 * and look at a hall of fame. Raids are kept in the guild record, and a fight takes two commands:
 * the start reserves the boss for one player, and the result takes his score off its health and
 * frees it again. Raids are looked up through a function that first drops the expired ones, so no
 * timer is needed to end them.
 */
#include "localserver/commands/Commands.h"

#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/GuildBattles.h"
#include "localserver/world/Spoils.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// Stage types count from 1 and the list from 0, so type 1 is entry 0.
const Value& stageOf(int type, const World& world) {
    return world.tables["GUILD_RAID_INFO"]["STAGE_DATA"]["StageInfos"][type - 1];
}

/// Without those whose time is over.
std::vector<Raid>& openRaids(World& world) {
    // This changes the list, so a pointer or reference to a raid taken earlier may no longer be
    // valid after a call. A raid that ends at this very moment counts as over.
    std::vector<Raid>& raids = world.account.guild.raids;
    std::erase_if(raids, [&](const Raid& raid) { return raid.end <= world.now; });
    return raids;
}

// Null when the guild has no open raid of that type. The pointer lasts until the list changes
// again.
Raid* askedRaid(const Question& question, World& world) {
    return findBy(openRaids(world), &Raid::stageType, question.number("stageType"));
}

// The reservation runs out by itself, so a fight whose result never arrives blocks the boss only
// until fightEnd. 0 stands for nobody.
int64_t fighterOf(const Raid& raid, const World& world) { return world.now < raid.fightEnd ? raid.fighter : 0; }

Value describe(const Raid& raid, const World& world) {
    return Value::map({{"raidSeqId", keyOf(raid)},
                       {"allianceID", world.account.guild.id},
                       {"allianceName", world.account.guild.name},
                       {"raidPlayUserId", fighterOf(raid, world)},
                       {"stageType", raid.stageType},
                       {"raidBossHp", raid.bossHp},
                       {"raidExpiredTime", raid.end.text()}});
}

Answer listRaids(const Question&, World& world) {
    return document({{"raidList", listOf(openRaids(world), [&](const Raid& raid) { return describe(raid, world); })}});
}

Answer openRaid(const Question& question, World& world) {
    Guild& guild = world.account.guild;
    int type = question.number("stageType");
    const Value& stage = stageOf(type, world);
    // One raid of each type can be open at a time. As askedRaid drops expired raids first, an old
    // one of the same type doesn't stand in the way.
    if (stage.empty() || guild.level < stage["Level"].toInt() || askedRaid(question, world)) return refused();
    // The price is paid from the guild's coins, not from the player's own guildCoins.
    if ((guild.coins -= stage["Price"].toInt()) < 0) return refused(Result::TooPoor);
    // KeepingTime is given in hours. The boss starts with the full health of its stage.
    guild.raids.push_back({type, stage["BossHP"].toInt(), world.now + stage["KeepingTime"].toInt() * hour});
    return document({{"raidInfo", describe(guild.raids.back(), world)}});
}

// ---- A fight

Answer startRaid(const Question& question, World& world) {
    // Without a guild there are no raids in the account, so the lookup below also turns away a
    // player who has none.
    int64_t playerId = world.account.session.accountId;
    Raid* raid = askedRaid(question, world);
    if (!raid) return refused(Result::BossHasLeft);
    // The player is entered on his first fight against this boss. He is looked up again afterwards
    // because push_back may move the list.
    if (!findId(raid->raiders, playerId)) raid->raiders.push_back({.id = playerId});
    Raider& player = *findId(raid->raiders, playerId);
    if (raidPlaysLeft(player, world) <= 0) return refused(Result::NoPlaysLeft);
    // This holds for the player himself too: while his own fight is still reserved, he can't start
    // another. Nothing has been counted as a play up to here.
    if (fighterOf(*raid, world) != 0) return refused(Result::AnotherFights);
    ++player.playsToday;
    player.lastPlay = world.now;
    raid->fighter = playerId;
    // The boss stays reserved for the stage's time limit and one minute more, so a result sent
    // right at the limit still arrives within the reservation.
    raid->fightEnd = world.now + stageOf(raid->stageType, world)["TimeAtk"].toInt() + minute;
    return document();
}

// Each entry of the stage's rewards goes out as a separate mail to the player.
void sendLoot(int stageType, World& world) {
    for (const Value& loot : stageOf(stageType, world)["Reward"]["Rewards"].items())
        world.account.send({.gift = Mail::Crest,
                            .itemId = loot["ID"].toInt(),
                            .title = "The raid's loot",
                            .message = "Your guild has beaten the boss."});
}

/// Only a fight that was started hurts the boss.
Answer endRaid(const Question& question, World& world) {
    int64_t playerId = world.account.session.accountId;
    if (world.account.guild.id == 0 || question.amount("score") < 0) return refused();
    // Comes before the raid is looked up, so it also happens when the boss has left in the
    // meantime.
    addGuildScore(world);
    Raid* raid = askedRaid(question, world);
    // Looks at the stored fighter, not at fighterOf: a result that comes after the reservation
    // still counts, provided that the raid is open and nobody else has started since.
    Raider* player = raid && raid->fighter == playerId ? findId(raid->raiders, playerId) : nullptr;
    if (!player) return document();

    // A score can't take more than the health that is left: 1000 against a boss with 300 counts as
    // 300. This keeps the value within an int and lets the health end at exactly 0, which the test
    // below needs.
    int damage = static_cast<int>(std::min<int64_t>(question.amount("score"), raid->bossHp));
    player->score += damage;
    player->bestScore = std::max(player->bestScore, damage);
    // Frees the boss for the next fight. A repeated result then finds no fighter and does no
    // damage.
    raid->fighter = 0;
    if ((raid->bossHp -= damage) == 0) {
        // With its end set to now, the raid is dropped by the next openRaids.
        raid->end = world.now;
        sendLoot(raid->stageType, world);
    }
    return document();
}

// ---- The hall of fame

Value recordOf(const Guild& guild, Value clearTime) {
    // The emblem is taken apart by position, so these names must follow the order in which its
    // fields are declared.
    const auto& [background, frame, mark] = guild.emblem;
    return Value::map({{"allianceID", guild.id},
                       {"allianceName", guild.name},
                       {"clearTime", clearTime},
                       {"emblemInfo", Value::map({{"bg", background}, {"markID", mark}, {"frameID", frame}})}});
}

Value recordOf(const Stranger& player, int score) {
    return Value::map({{"score", score},
                       {"accountID", player.id},
                       {"userInfo", Value::map({{"level", player.level},
                                                {"accountID", player.id},
                                                {"name", player.name},
                                                {"selectCard", Value::map({{"CardID", player.heroId}})}})}});
}

/// Other guilds have beaten only the first bosses.
Answer tellHallOfFame(const Question& question, World& world) {
    constexpr int beatenStages = 2;
    constexpr int64_t ticksPerSecond = 10'000'000;
    int type = question.number("stageType");
    if (type < 1 || type > beatenStages) return refused(Result::NoHallOfFame);
    // Type 1 shows guilds 1 and 3, type 2 shows guilds 2 and 4, so guildCount must be at least 4.
    Guild first = *findGuild(type, world), fastest = *findGuild(type + beatenStages, world);
    // The records are worked out from the stage type, not from fights. The shortest time is in
    // ticks: type 1 gives 7 hours, 12 minutes and 41 seconds, which is 25,961 seconds, and type 2
    // gives 28 hours, 12 minutes and 41 seconds. The best single scores are 98,766 and 97,532. The
    // 64-bit tick constant keeps the product from overflowing an int.
    Value records = Value::map(
        {{"stageType", type},
         {"firstClearAlliance", recordOf(first, (first.founded + 9 * day + 14 * hour).text())},
         {"shortestClearAlliance", recordOf(fastest, (type * type * 7 * hour + 12 * minute + 41) * ticksPerSecond)},
         {"oneTimeBestScoreUser", recordOf(Stranger(firstStranger + type), 100'000 - 1234 * type)},
         {"cumulativeBestScoreUser", recordOf(Stranger(firstStranger + 10 * type), 287'650 * type)}});
    return document({{"hallOfHame", records}});
}

}  // namespace

// Starting a fight and sending its result carry no allianceID, which from would need, so those
// handlers see to a player without a guild themselves.
const CommandTable guildRaidCommands = {
    {"GetAllianceRaidInfo", Document, "allianceID", from<Member::Plain, listRaids>},
    {"CreateAllianceRaid", Document, "allianceID stageType", from<Member::SubMaster, openRaid>},
    {"StartAllianceRaid", Document, "stageType", startRaid},
    {"AllianceRaidResult", Document, "stageType score", endRaid},
    {"GetAllianceRaidHallOfHame", Document, "stageType", tellHallOfFame},
};

}  // namespace Server
