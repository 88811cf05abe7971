/*
 * Runs the story stages, the hunts and the time crevice, each as a start command and an end
 * command. A start checks that the battle is open to the player, takes its price and calls
 * beginBattle with a name. The end command must lead to the same name before endBattle accepts it,
 * and then hands out gold, medals and guild score. Stage, rebuilt from the question both times,
 * supplies that name, the table row and the rules for what is open. Progress is kept in
 * account.stages, and loot has to be drawn before a victory moves it on.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/world/Spoils.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer listStages(const Question&, World& world) {
    const Stages& stages = world.account.stages;
    // Of the story it names the last stage that was won, of the hunts the next one.
    Value story = Value::map({{"stageType", 0}, {"chapter", stages.chapter}, {"stageID", stages.stage}});
    Value hunts = Value::map({{"stageType", 1}, {"chapter", 1}, {"stageID", stages.hunt + 1}});
    return document({{"stageList", Value::list({story, hunts})}});
}

// ---- Stages and hunts

constexpr size_t keyUnits = 18;
/// Before the name of a stage that is swept.
constexpr std::string_view sweepOf = "s";

// IDs are padded to three digits, so chapter 2 is ID_002. The size of the row is taken below as
// the number of the chapter's stages.
const Value& chapterRow(const World& world, int chapter) {
    return world.tables["STAGE"]["DESTORY_DATA"][formatted("ID_%03d", chapter)];
}

/// The stage or hunt that a question names.
struct Stage {
    enum Kind { Story, Hunt };

    Stage(Kind stageKind, const Question& question, const World& world)
        : kind(stageKind),
          chapter(kind == Story ? question.number("chapter") : 0),
          number(question.number("stage")),
          row((kind == Story ? chapterRow(world, chapter)
                             : world.tables["STAGE"]["DEFENCE_DATA"])[formatted("ID_%03d", number)]) {}

    // Story stage 5 of chapter 2 is "0-2-5", and hunt 7 is "1-0-7", as hunts have no chapter.
    // Start and end must build the same text, or the battle cannot be ended.
    std::string name() const { return formatted("%d-%d-%d", static_cast<int>(kind), chapter, number); }
    // Progress is a single point, the furthest victory, and everything up to it counts as cleared.
    // Pairs compare the chapter first: with progress at 2-3, stage 1-9 is cleared although 9 is
    // more than 3.
    bool isCleared(const Stages& progress) const {
        return kind == Hunt ? number <= progress.hunt
                            : std::pair(chapter, number) <= std::pair(progress.chapter, progress.stage);
    }
    bool isOpen(const World& world) const {
        const Stages& progress = world.account.stages;
        // A stage without a table row is never open, and a cleared one can always be played again.
        if (row.empty() || isCleared(progress)) return !row.empty();
        // Hunts open with progress in the story, not with the hunt before them.
        if (kind == Hunt)
            return std::pair(row["OpenChapter"].toInt(), row["OpenStage"].toInt()) <=
                   std::pair(progress.chapter, progress.stage);
        // The tutorial plays most of its chapter without the server, and may be skipped.
        if (progress.chapter == 0) return chapter == 0 || (chapter == 1 && number == 1);
        // While the chapter has stages left, the next one opens. After its last one, the first
        // stage of the next chapter does. In a chapter of ten, winning 1-9 opens 1-10, and winning
        // that opens 2-1.
        if (progress.stage < chapterRow(world, progress.chapter).size())
            return chapter == progress.chapter && number == progress.stage + 1;
        return chapter == progress.chapter + 1 && number == 1;
    }
    /// Rounded as the game does.
    int actionPoints(const World& world) const {
        // The fraction is dropped after the discount: 7 points less 10 percent are 6.3, so the
        // stage costs 6. A discount above 100 percent makes it free and does not give points back.
        float price = row["NeedActivePoint"].toFloat();
        float discount = static_cast<float>(bonusPercent(world, Bonus::ActionPointDiscount)) / 100;
        return std::max(static_cast<int>(price - discount * price), 0);
    }

    // Members are initialised in the order of their declaration. The row is looked up from the
    // three before it, so it has to stay last.
    Kind kind;
    int chapter;
    int number;
    // Refers into the world's tables, so a Stage is meant to live no longer than the handling of
    // one question.
    const Value& row;
};

Answer startStage(const Question& question, World& world) {
    Account& account = world.account;
    Stage stage(Stage::Story, question, world);
    Hero* hero = account.currentHero();
    bool sweeps = question.flag("sweep");
    // A sweep takes a stage that was won before. For a normal battle it is enough that the stage
    // is open.
    if (!hero || !stage.isOpen(world) || (sweeps && !stage.isCleared(account.stages))) return refused();
    // A sweep costs a ticket on top of the action points, and the ticket is taken first.
    if ((sweeps && account.tickets-- < 1) || !account.spendActionPoints(*hero, stage.actionPoints(world)))
        return refused(Result::TooPoor);
    // A sweep of 2-5 is begun as "s0-2-5". The mark is how endStage later knows a sweep, since its
    // own question does not say so.
    return Packed()
        .text(beginBattle(world, sweeps ? formatted("%s%s", sweepOf, stage.name()) : stage.name()), keyUnits)
        .i64(hero->key)
        .i32(hero->actionPoints)
        .time(hero->lastAction)
        .skip(4);
}

Answer startHunt(const Question& question, World& world) {
    Stage hunt(Stage::Hunt, question, world);
    Account& account = world.account;
    Hero* hero = account.currentHero();
    if (!hero || !hunt.isOpen(world)) return refused();
    // A hunt takes one of the day's hunt points as well as action points.
    if (account.today.huntPoints-- < 1 || !account.spendActionPoints(*hero, hunt.actionPoints(world)))
        return refused(Result::TooPoor);
    return Packed().text(beginBattle(world, hunt.name()), keyUnits).i32(account.today.huntPoints);
}

/// Each costs twice as much as the one before.
Answer buyHuntPoint(const Question& question, World& world) {
    constexpr int forSale = 5;
    Today& today = world.account.today;
    // One at a time, because each has a price of its own.
    if (question.number("count") != 1 || today.huntPointsBought >= forSale) return refused();
    // Each earlier purchase shifts the price left by one bit. From a base of 10, the five cost 10,
    // 20, 40, 80 and 160.
    int64_t price = world.tables["STAGE"]["PRICE_DATA"]["StagePointPrice"].toInt64() << today.huntPointsBought++;
    if (!world.account.spend(Currency::Cash, price)) return refused(Result::TooPoor);
    return Packed().i32(++today.huntPoints);
}

// What a victory brought. By the time it is returned, all of it has been added to the account, and
// endStage just reports it.
struct Loot {
    int64_t gold = 0;
    int experience = 0;
    std::vector<Army> armies;
    std::vector<Item> items;
    std::vector<Count> crests;
};

/// Crests always come. Cards and items come with the first victory, and now and then with a later one.
Loot drawLoot(const Stage& stage, World& world) {
    // In the order of the table's Type values: 0 is a crest, 1 an item, 2 an army.
    enum { crest, item, army };
    Account& account = world.account;
    const Value& reward = stage.row["Reward"];
    Loot loot;
    int gold = reward["Gold"].toInt(), experience = reward["winXP"].toInt();
    bool isStory = stage.kind == Stage::Story;
    // Bonuses on gold and experience apply to the story alone. The loot keeps what gain() answers,
    // so the record reports that figure.
    loot.gold = account.gain(Currency::Gold, isStory ? withBonus(world, Bonus::StageGold, gold) : gold);
    loot.experience = isStory ? withBonus(world, Bonus::Experience, experience) : experience;
    account.gainExperience(loot.experience);
    for (const Value& entry : reward["Rewards"].items()) {
        int type = entry["Type"].toInt(), id = entry["ID"].toInt();
        if (type == crest) {
            // The number of crests is rolled once, stored in the loot and read back from there, so
            // the account and the answer agree.
            account.gainCrests(id, loot.crests.emplace_back(Count{id, world.dice.between(1, 3)}).count);
        } else if (!stage.isCleared(account.stages) || world.dice.chance(35)) {
            if (type == item) loot.items.push_back(account.add(Item{.id = id}));
            if (type == army) loot.armies.push_back(account.add(Army{.id = id, .grade = entry["Rank"].toInt()}));
        }
    }
    return loot;
}

void noteVictory(const Stage& stage, Account& account) {
    Stages& progress = account.stages;
    if (stage.kind == Stage::Hunt) {
        account.count(Deed::HuntWon);
        // Replaying hunt 3 after winning hunt 7 leaves progress at 7.
        progress.hunt = std::max(progress.hunt, stage.number);
        return;
    }
    // Called for repeated victories too, unlike the step below, which only ever moves progress
    // forward.
    account.countClearedStage(stage.chapter, stage.number);
    if (!stage.isCleared(progress)) std::tie(progress.chapter, progress.stage) = std::pair(stage.chapter, stage.number);
}

template <Stage::Kind Kind>
Answer endStage(const Question& question, World& world) {
    Account& account = world.account;
    Stage stage(Kind, question, world);
    // Read from the stored key before endBattle is called, so nothing that call does to the key
    // can change the answer.
    bool isSwept = account.stages.key.starts_with(sweepOf);
    // Two checks: the key sent back must be the stored one, and the chapter and stage in the
    // question must give the name under which the battle began. Loot is therefore drawn for the
    // stage that was started.
    if (question.text("stageKey") != account.stages.key ||
        !endBattle(world, isSwept ? formatted("%s%s", sweepOf, stage.name()) : stage.name()))
        return refused();
    bool won = question.flag("won");
    // Must come before noteVictory. Once progress includes this stage, drawLoot would treat a
    // first victory as a repeated one and its cards and items would no longer be certain. A defeat
    // leaves the loot empty, so its counts and lists are too.
    Loot loot = won ? drawLoot(stage, world) : Loot();
    int medals = gainMedals(world, Kind == Stage::Story ? Medal::Stage : Medal::Hunt, won ? 2 : 0);
    // Guild score comes from the action points of a fought battle, won or lost. Sweeps add none
    // and do not move progress.
    if (!isSwept) addGuildScore(world, stage.actionPoints(world));
    if (won && !isSwept) noteVictory(stage, account);

    Packed record;
    record.u8(won).at(7).i64(account.gold).skip(8).i32(medals).i32(account.tickets).i32(loot.experience).i32(loot.gold);
    // The three counts precede the lists and follow the same order, which lets a reader tell where
    // one list ends.
    record.skip(4).u8(0).u8(0).u8(std::ssize(loot.armies)).u8(std::ssize(loot.items)).u8(std::ssize(loot.crests));
    return record.all(loot.armies).all(loot.items).all(loot.crests);
}

// ---- The time crevice

constexpr std::string_view creviceRun = "crevice";

// Returned by value, so that startCrevice can add the cash to the end of the same record.
Packed creviceOf(const Account& account) {
    return Packed().u8(account.today.creviceRuns).i32(account.crevice.best).at(7).u8(account.crevice.rewardTaken);
}

Answer tellCrevice(const Question&, World& world) { return creviceOf(world.account); }

Answer startCrevice(const Question&, World& world) {
    constexpr int freeRuns = 3;
    Account& account = world.account;
    if (world.countsScores()) return refused(Result::RankingCounted);
    // The reward for the last ranking has to be taken before a new run begins.
    if (!account.crevice.rewardTaken) return refused(Result::RewardWaits);
    // The run is counted first. The first three give 0 or less and are free; the fourth gives 4 -
    // 3 = 1 and costs the price of level 1.
    int paidRun = ++account.today.creviceRuns - freeRuns;
    const Value& prices = world.tables["GUILD_INFO"]["PRICE_DATA"]["TimeCrevicePrices"];
    if (paidRun > 0 && !account.spend(Currency::Cash, atLevel(prices, paidRun))) return refused(Result::TooPoor);
    account.count(Deed::CreviceEntered);
    beginBattle(world, creviceRun);
    return creviceOf(account).i64(account.cash);
}

Answer endCrevice(const Question& question, World& world) {
    Account& account = world.account;
    int score = question.number("score");
    if (score < 0 || !endBattle(world, creviceRun)) return refused();
    // Settled before the best score is overwritten, because the record reports it. Equalling the
    // old best is not a new one.
    bool isBest = score > account.crevice.best;
    if (isBest) account.crevice.best = score;
    // Whole tens count: a score of 1,234 brings 123 gold.
    account.gain(Currency::Gold, score / 10);
    int medals = gainMedals(world, Medal::Hunt, score > 0 ? question.number("value") : 0);
    addGuildScore(world);
    return Packed().i32(score).u8(isBest).i64(account.gold).skip(1).i32(medals);
}

}  // namespace

// Whether a story stage or a hunt is meant follows from the command's name: its handler, or the
// template argument of endStage, fixes the kind.
const CommandTable stageCommands = {
    {"GetAllStageList", Document, "", listStages},
    {"StageStart", Record, "chapter:u8 type:u8 stage:u8 sweep:u8", startStage},
    {"StageSocreUpdate", Record, "won:u8 stageKey:text18 chapter:u8 type:u8 stage:u8", endStage<Stage::Story>},

    {"DefenseBattleStart", Record, "chapter:u8 type:u8 stage:u8", startHunt},
    {"DefenseBattleSocreUpdate", Record, "won:u8 stageKey:text18 chapter:u8 type:u8 stage:u8", endStage<Stage::Hunt>},
    {"BuyDefenceStagePoint", Record, "count:u8", buyHuntPoint},

    {"GetCrackOfTimeInfo", Record, "0", tellCrevice},
    {"StartCrackOfTime", Record, "0", startCrevice},
    {"EndCrackOfTime", Record, "score:i32 value:u8", endCrevice},
};

}  // namespace Server
