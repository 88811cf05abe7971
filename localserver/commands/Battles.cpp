#include "localserver/commands/Commands.h"

#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// How a log shows the ten armies of an attacker.
Packed portraitsOf(const Stranger& attacker, const World& world) {
    std::vector<Army> team = teamOf(attacker, world);
    team.resize(10);
    Packed record;
    for (const Army& army : team) record.i32(army.id).u8(army.level).u8(army.grade);
    for (const Army& army : team) record.u8(army.titled);
    return record;
}

Answer listAttacks(const Question&, World& world) {
    std::vector<Packed> log;
    for (const Attack& attack : world.account.attacks) {
        Stranger attacker(attack.attacker);
        Packed& entry = log.emplace_back();
        entry.i64(attack.key).u8(attack.state).i32(attack.points).i32(attack.plunder).i32(attack.reward);
        entry.i32(attack.helpRequests)
            .i64(attacker.id)
            .text(attacker.name, 18)
            .u8(attacker.heroId)
            .u8(attacker.heroLevel);
        entry.i16(attack.message).i16(attack.message).time(attack.time).put(portraitsOf(attacker, world));
    }
    return Packed().counted(log);
}

Answer listRevengeRequests(const Question&, World& world) {
    std::vector<Packed> requests;
    for (const RevengeRequest& request : world.account.revengeRequests) {
        Stranger target(request.target);
        Packed& entry = requests.emplace_back();
        entry.i64(request.key)
            .i64(request.from)
            .text(Stranger(request.from).name, 18)
            .i64(target.id)
            .text(target.name, 18);
        entry.u8(target.heroId).u8(target.heroLevel).at(104).put(portraitsOf(target, world));
    }
    return Packed().counted(requests);
}

Answer tellBattleRecord(const Question&, World& world) {
    const Season& season = world.account.season;
    auto score = [](const Score& each) { return Packed().i32(each.wins).i32(each.losses).i32(each.value); };
    // The game divides the rank by the number of players.
    Packed record;
    record.at(4).i32(strangerCount).i32(season.rank).i32(0);
    return record.u8(season.rewardTaken).put(score(season.attack)).skip(4).put(score(season.defence));
}

Answer tellDefence(const Question&, World& world) { return Packed().put(world.account.defence); }

}  // namespace

const CommandTable battleCommands = {
    {"GetBattleLog", Record, "0*8", listAttacks},
    {"GetUserBattleRecord", Record, "0", tellBattleRecord},
    {"GetBattleDefenceReward", Record, "log:i64"},
    {"GetDefenseInfo", Record, "0", tellDefence},
    {"UpdateDefenseInfo", Record, "team:i64*10 summonOrder:u8*20 plunderTime:i16 wallHp:u8 mode:u8 hero:i64"},

    {"GetMatch", Record, "choice:u8 flag:u8"},
    {"BuyBattleSkill", Document, "itemID count"},
    {"BattleStart", Record, "opponent:i64 flag:u8"},
    {"BattleResult", Record, "opponent:i64 result:u8"},
    {"GetBattleReward", Document, "civil battleResult battlePoint battleUserID"},
    {"UpdateBattleMessage", Record, "battle:i64 emoticon:i16 message:i16"},

    {"RevengeBattleInfo", Record, "log:i64 opponent:i64"},
    {"RevengeBattleStart", Record, "log:i64 opponent:i64 flag:u8"},
    {"RevengeBattleResult", Record, "log:i64 opponent:i64 result:u8"},
    {"SendHelpRevenge", Record, "log:i64 friend:i64"},
    {"GetRevengeRequestMessage", Record, "0*8", listRevengeRequests},
    {"HelpRevengeBattleInfo", Record, "log:i64 opponent:i64"},
    {"HelpRevengeBattleStart", Record, "log:i64 opponent:i64 flag:u8"},
    {"HelpRevengeBattleResult", Record, "log:i64 opponent:i64 result:u8"},
};

}  // namespace Server
