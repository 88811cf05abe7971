#include "localserver/commands/Commands.h"

#include "localserver/world/Spoils.h"
#include "localserver/world/Strangers.h"

#include <algorithm>

namespace Server {

using enum Wrapping;

namespace {

constexpr size_t listedPlayers = 50;

/// The best by one of their scores, with the player at his rank if that is among them.
std::vector<Stranger> bestBy(int Stranger::*score, const Account& account, int ownScore, int ownRank) {
    std::vector<Stranger> players;
    for (int i = 0; i < strangerCount; ++i) players.emplace_back(firstStranger + i);
    std::ranges::stable_sort(players, std::greater(), score);
    if (ownRank >= 1 && ownRank <= strangerCount) {
        Stranger& player = *players.emplace(players.begin() + ownRank - 1, account.session.accountId);
        player.name = account.nickname;
        player.level = account.level;
        player.civil = account.civil;
        player.heroId = account.profile;
        player.*score = ownScore;
    }
    players.erase(players.begin() + listedPlayers, players.end());
    return players;
}

/// Nobody at the top is left out of the per cents.
Packed standing(int score, int rank) { return Packed().i32(score).i32(strangerCount).i32(rank).i32(0); }

int rewardOf(const World& world, std::string_view table, int rank, double percent) {
    return rewardRowOf(world, table, rank, percent)["Value"].toInt();
}

int rewardOfRank(const World& world, std::string_view table, int rank) {
    return rewardOf(world, table, rank, std::min(100.0 * rank / strangerCount, 100.0));
}

/// Their kind, and how many he has then.
Packed winMedals(World& world, Medal kind, int count) {
    return Packed().u8(static_cast<int>(kind)).i32(gainMedals(world, kind, count));
}

// ---- The plunder

Answer listBestPlunderers(const Question&, World& world) {
    const Stored::Season& season = world.account.season;
    std::vector<Packed> rows;
    for (const Stranger& player : bestBy(&Stranger::battlePoints, world.account, season.points, season.rank)) {
        Packed& row = rows.emplace_back();
        row.i64(std::ssize(rows)).i64(player.id).text(player.name, 18);
        row.u8(player.heroId).i16(player.level).u8(player.civil).i32(player.battlePoints);
    }
    return Packed().counted(rows);
}

Answer tellSeasonRank(const Question&, World& world) {
    return standing(world.account.season.points, world.account.season.rank);
}

Answer paySeasonReward(const Question&, World& world) {
    Account& account = world.account;
    Stored::Season& season = account.season;
    if (season.rank < 1 || std::exchange(season.rewardTaken, true)) return refused(Result::NoReward);
    account.gain(Currency::Cash, rewardOfRank(world, "PVPRewards", season.rank));
    int battles = season.attack.wins + season.attack.losses;
    return standing(season.points, season.rank)
        .i32(season.attack.wins)
        .i32(season.attack.losses)
        .i32(season.defence.wins)
        .i32(season.defence.losses)
        .i64(account.cash)
        .put(winMedals(world, Medal::Plunder, rewardOf(world, "PVPJoinRewards", battles, battles)));
}

// ---- The time crevice

/// 0 without a score.
int creviceRankOf(const Account& account) {
    return account.crevice.best > 0 ? rankAmongStrangers(account.crevice.best, &Stranger::creviceScore) : 0;
}

Answer listBestRunners(const Question&, World& world) {
    const Account& account = world.account;
    std::vector<Packed> rows;
    for (const Stranger& player :
         bestBy(&Stranger::creviceScore, account, account.crevice.best, creviceRankOf(account))) {
        Packed& row = rows.emplace_back();
        row.i32(std::ssize(rows)).i64(player.id).text(player.name, 18);
        row.u8(player.heroId).u8(1).i16(player.level).u8(player.civil).i32(player.creviceScore);
    }
    return Packed().at(3).counted(rows);
}

Answer tellCreviceRank(const Question&, World& world) {
    return Packed().at(3).put(standing(world.account.crevice.best, creviceRankOf(world.account)));
}

Answer showRunnersTeam(const Question& question, World& world) {
    return Packed().at(11).put(portraitsOf(Stranger(question.key("player")), world));
}

Answer payCreviceReward(const Question&, World& world) {
    if (world.countsScores()) return refused(Result::RankingCounted);
    Stored::Crevice& crevice = world.account.crevice;
    int rank = creviceRankOf(world.account);
    if (rank < 1 || std::exchange(crevice.rewardTaken, true)) return refused(Result::NoReward);
    return standing(crevice.best, rank)
        .skip(2)
        .put(winMedals(world, Medal::Hunt, rewardOfRank(world, "TimeCreviceRewards", rank)));
}

}  // namespace

const CommandTable rankingCommands = {
    {"GetRangeRankList", Record, "0*8", listBestPlunderers},
    {"MyRank", Record, "0", tellSeasonRank},
    {"GetRankReward", Record, "0", paySeasonReward},

    {"GetCrackOfTimeRankingList", Record, "flag:u8 start:i32", listBestRunners},
    {"GetMyCrackOfTimeRanking", Record, "flag:u8", tellCreviceRank},
    {"GetCrackOfTimeRankingArmyInfo", Record, "flag:u8 player:i64", showRunnersTeam},
    {"GetCrackOfTimeRankReward", Record, "0", payCreviceReward},
};

}  // namespace Server
