#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/world/Presents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

constexpr int lordPeriod = 4, levelPeriod = 8;
constexpr int firstLordQuest = 1'000'000;

Packed recordOf(int questId, const World& world) {
    Quest quest = world.account.standingOf(questId);
    int period = world.tables.quest(questId)["PeriodType"].toInt();
    return Packed().i32(quest.id + quest.step).skip(1).u8(period).u8(quest.claimed).i32(quest.progress);
}

std::vector<int> questsOf(int period, const Tables& tables) {
    std::vector<int> ids;
    for (const Value::Entry& row : tables["QUEST_INFO"]["Quests"].entries())
        if (row.value["PeriodType"].toInt() == period) ids.push_back(Tables::idOf(row));
    std::ranges::sort(ids);
    return ids;
}

Answer listQuests(const Question& question, World& world) {
    int period = question.number("period");
    if (period > lordPeriod) return refused();
    std::vector<Packed> quests;
    for (int id : questsOf(period, world.tables))
        if (period != lordPeriod || id == world.account.lordQuest) quests.push_back(recordOf(id, world));
    return Packed().u8(period).counted(quests);
}

/// Only the game knows when the player is in his village; all other progress the server counts.
Answer takeProgress(const Question& question, World& world) {
    int type = world.tables.quest(question.number("id"))["Type"].toInt();
    if (type != 58 && type != 59) return refused();
    world.account.quest(question.number("id")).progress = question.number("progress");
    return Packed();
}

/// Grants every claim that has not been made before. The answer has the quest's next step, or the next lord quest.
Answer claimQuest(const Question& question, World& world) {
    Account& account = world.account;
    int named = question.number("id");
    bool isLordQuest = named >= firstLordQuest;
    int step = isLordQuest ? 0 : named % 1000;
    int id = named - step;
    const Value& row = world.tables.quest(id);
    const Value& goal = row["Items"][formatted("step_%03d", step)];
    if (goal.empty() || row["PeriodType"].toInt() > lordPeriod) return refused(Result::NotFound);
    Quest& quest = account.quest(id);
    if (quest.claimed || quest.step != step || (isLordQuest && id != account.lordQuest)) return refused();

    const Value rewards = goal.isList() ? goal : Value::list({goal});
    for (const Value& reward : rewards.items()) account.sendReward(reward, "A quest is done");
    if (step + 1 < row["Items"].size()) {
        ++quest.step;
        // The goals of a quest with several gifts are totals; others count on from what is left over.
        if (!goal.isList()) quest.progress = std::max(quest.progress - goal["Value"].toInt(), 0);
        return Packed().at(4).u8(true).put(recordOf(id, world));
    }
    quest.claimed = true;
    std::vector<int> story = questsOf(lordPeriod, world.tables);
    auto next = std::ranges::upper_bound(story, id);
    if (!isLordQuest || next == story.end()) return Packed().at(16);
    account.lordQuest = *next;
    return Packed().at(4).u8(true).put(recordOf(*next, world));
}

Answer tellLevelPackages(const Question&, World& world) {
    return Packed().bits(world.account.marks.firstPackage, 8).bits(world.account.marks.secondPackage, 8);
}

Answer tellLevelRewards(const Question&, World& world) { return Packed().bits(world.account.marks.levelRewards, 8); }

/// Of the rewards for levels only the claims are kept. Steps count from 1.
Answer claimLevel(int period, int step, std::vector<int>& claims, World& world) {
    std::vector<int> levels = questsOf(period, world.tables);
    if (step < 1 || step > std::ssize(levels)) return refused(Result::NotFound);
    if (std::ranges::count(claims, step)) return refused();
    claims.push_back(step);
    const Value& goal = world.tables.quest(levels[step - 1])["Items"]["step_000"];
    world.account.sendReward(goal, formatted("For level %d", goal["Value"].toInt())).bought = period != levelPeriod;
    return Packed();
}

Answer claimPackageLevel(const Question& question, World& world) {
    constexpr int firstPackagePeriod = 6;
    int package = question.number("package");
    if (package > 1) return refused(Result::NotFound);
    Marks& marks = world.account.marks;
    return claimLevel(firstPackagePeriod + package, question.number("step"),
                      package == 0 ? marks.firstPackage : marks.secondPackage, world);
}

Answer claimLevelReward(const Question& question, World& world) {
    return claimLevel(levelPeriod, question.number("step"), world.account.marks.levelRewards, world);
}

Answer payPackages(const Question&, World& world) { return Packed().u8(payDailyPackages(world)); }

/// There is no second calendar.
Answer givePresent(const Question&, World& world) { return Packed().u8(giveAttendancePresent(world)).u8(false); }

}  // namespace

const CommandTable questCommands = {
    {"GetQuest", Record, "period:u8", listQuests},
    {"UpdateMission", Record, "id:i32 type:u8 period:u8 0 progress:i32", takeProgress},
    {"GetQuestReward", Record, "id:i32", claimQuest},
    {"GetLevelupPackageInfo", Record, "first:u8 second:u8", tellLevelPackages},
    {"GetLevelupPackageReward", Record, "package:u8 step:u8", claimPackageLevel},
    {"SelectLevelupRewardAr", Record, "0", tellLevelRewards},
    {"LevelupReward", Record, "step:u8", claimLevelReward},
    {"PackageReward", Record, "0", payPackages},
    {"AttendanceReward", Record, "0", givePresent},
};

}  // namespace Server
