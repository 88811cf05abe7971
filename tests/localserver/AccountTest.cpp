/*
 * Checks the text format that accounts are written in, the rules by which an Account gains, spends
 * and recovers, and how a GameServer keeps an account on disk. Tests of single rules write a few
 * lines of text, read them into an Account at the moment in `now`, and call its methods. Tests of
 * whole accounts go through the fixture's server or the generated strangers, and one shared helper
 * checks that buildings, keys and table rows fit together.
 */
#include "localserver/Folders.h"
#include "localserver/account/AccountText.h"
#include "localserver/account/AccountValue.h"
#include "localserver/world/Strangers.h"
#include "localserver/world/World.h"
#include "tests/localserver/ServerTest.h"
#include "tests/support/TestFolder.h"

#include <filesystem>

using namespace Stored;

namespace {

class AccountTest : public ServerTest {
protected:
    // On failure the result is empty and `complaint` holds the reason, which the test of mistakes
    // searches.
    std::optional<AccountData> read(std::string_view text) {
        folder.write("account", text);
        return readAccountFile(folder / "account", tables, now, complaint);
    }
    // For text that must be readable: value() throws on a failed read, so the test ends here
    // instead of going on with an empty account.
    Account accountWith(std::string_view text) { return {read(text).value(), tables, now}; }

    const Tables& tables = Tables::sample();
    TestFolder folder;
    std::string complaint;
};

TEST_F(AccountTest, AVariantSaysOnlyWhatDiffers) {
    // The # inside the quoted guild name belongs to the name, while the one after Veteran starts a
    // comment.
    Account account = accountWith(R"(like Veteran  # and not "Newcomer"
        gold 7
        buildings.id=5001.level 4
        guild name="Geese, # 1 = best" emblem.mark=9
        remove mails
        remove buildings.id=4063
        remove armies
        add armies id=1..3 grade=4..5 x5
        add heroes id=7 worn=401,402 lastAction=now-20m
        add items id=11021..11022
        villagers 5)");
    EXPECT_EQ(account.nickname, "Veteran");
    EXPECT_EQ(account.gold, 7);
    EXPECT_EQ(account.levelOf(Building::Wonder), 4);
    EXPECT_EQ(account.guild.name, "Geese, # 1 = best");
    // Only the mark was written, so the emblem's other two parts keep Veteran's values.
    EXPECT_EQ(account.guild.emblem, (Emblem{1, 1, 9}));
    EXPECT_TRUE(account.mails.empty());
    EXPECT_FALSE(findId(account.buildings, 4063));
    ASSERT_EQ(account.armies.size(), 5u);
    // Both ranges start over on their own until x5 is reached: the card at index 3 has id 1 + 3 %
    // 3 = 1 and grade 4 + 3 % 2 = 5.
    EXPECT_EQ(std::pair(account.armies[3].id, account.armies[3].grade), std::pair(1, 5));
    // Two of the four places were given; the others are filled with 0, which stands for nothing
    // worn.
    EXPECT_EQ(account.heroes.back().worn, (Worn{401, 402, 0, 0}));
    EXPECT_EQ(account.heroes.back().lastAction, now - 1200);
    EXPECT_EQ(std::pair(account.items.back().id, account.items.back().grade), std::pair(11022, 5));
    EXPECT_EQ(account.villagers, std::vector<int64_t>{5});
}

TEST_F(AccountTest, MistakesInAFileAreNamed) {
    // Each text is paired with a word that the complaint must contain, so that the writer of a
    // file can find the place. 5000000000 is a well-formed number but too large for 32 bits.
    const std::pair<const char*, const char*> cases[] = {
        {"like Nobody", "Nobody"},         {"golt 5", "golt"},
        {"gold plenty", "gold"},           {"gold", "missing"},
        {"level 5000000000", "level"},     {"add armies grde=1", "armies.grde"},
        {"medals 1,2,3,4,5", "medals"},    {"shield.end now+3w", "3w"},
        {"shield.end soon", "shield.end"}, {"heroes.id=9.level 3", "id=9"},
        {"remove heroes.id=9", "id=9"},
    };
    for (auto [text, named] : cases) {
        EXPECT_FALSE(read(text)) << text;
        EXPECT_NE(complaint.find(named), std::string::npos) << complaint;
    }
}

TEST_F(AccountTest, PathsLeadIntoTheAccount) {
    play("Collector");
    EXPECT_EQ(number("armies.count"), 250);
    EXPECT_EQ(number("items.count"), 500);
    EXPECT_EQ(number("medals.2"), 45);
    EXPECT_EQ(number("heroes.current=false.id"), 4);
    // A path that leads nowhere gives a none value and not an error: an unknown field, an index
    // past the four medals, an id nobody has, a count of something that isn't a list.
    for (const char* nowhere : {"golt", "medals.4", "heroes.id=9.level", "gold.count"})
        EXPECT_TRUE(valueAt(server.account(), nowhere).isNone()) << nowhere;
}

// Checks what must hold between the parts of any account. An ASSERT in here only leaves this
// function, so the caller goes on with its next account.
void expectSound(const AccountData& account, const Tables& tables) {
    std::set<std::tuple<int, int, int>> cells;
    for (const Building& building : account.buildings) {
        const Value& row = tables.building(building.id);
        ASSERT_FALSE(row.empty()) << building.id;
        // Types 0, 1 and 2 cover squares with sides of 1, 2 and 3 cells; from 3 on the type is the
        // side itself, so types 2 and 3 are equally large.
        int side = row["type"].toInt() < 3 ? row["type"].toInt() + 1 : row["type"].toInt();
        for (int x = building.x; x < building.x + side; ++x)
            for (int y = building.y; y < building.y + side; ++y) {
                EXPECT_TRUE(x >= 13 && x <= 36 && y >= 13 && y <= 36) << building.id;
                // insert reports false for a cell that is already taken. The layer is part of the
                // cell, so buildings may overlap only if their layers differ.
                EXPECT_TRUE(cells.insert({row["layer"].toInt(), x, y}).second)
                    << building.id << " at " << x << "," << y;
            }
    }
    // Both sets are shared by all four calls of check: a key may not appear twice even in
    // different lists, and no item may be worn by two cards or heroes.
    std::set<int64_t> keys, worn;
    auto check = [&](const auto& things, const auto& rowOf) {
        for (const auto& thing : things) {
            EXPECT_TRUE(thing.key > 0 && keys.insert(thing.key).second) << thing.key;
            EXPECT_FALSE((tables.*rowOf)(thing.id).empty()) << thing.id;
            // Compiles the loop only for things that have a `worn` field. An entry of 0 is an
            // empty place and passes.
            if constexpr (requires { thing.worn; }) {
                for (int64_t item : thing.worn)
                    EXPECT_TRUE(!item || (findKey(account.items, item) && worn.insert(item).second)) << item;
            }
        }
    };
    check(account.buildings, &Tables::building);
    check(account.heroes, &Tables::hero);
    check(account.armies, &Tables::army);
    check(account.items, &Tables::item);
    // Searching the written text also reaches keys in lists that the four calls above don't visit.
    EXPECT_EQ(writeJson(valueOf(account)).find("\"key\":0,"), std::string::npos) << "something has no key";
    // The step is an index into the quest's Items, so it must stay below their number.
    for (const Quest& quest : account.quests) EXPECT_LT(quest.step, tables.quest(quest.id)["Items"].size()) << quest.id;
    Account rules(account, tables, {});
    EXPECT_LE(account.gold, rules.capacity(Currency::Gold));
    EXPECT_LE(account.food, rules.capacity(Currency::Food));
}

TEST_F(AccountTest, AllSamplesAndStrangersAreSound) {
    for (const auto& file : std::filesystem::directory_iterator(sampleAccountFolder())) {
        SCOPED_TRACE(file.path());
        ASSERT_TRUE(server.loadSample(file.path()));
        expectSound(server.accountData(), tables);
    }
    World world({}, tables, now);
    std::set<std::string> names;
    // The names of all strangers go into one set; two equal names would make it smaller than
    // strangerCount. Only the first 40 are then built and checked in full.
    for (int i = 0; i < strangerCount; ++i) names.insert(Stranger(firstStranger + i).name);
    EXPECT_EQ(std::ssize(names), strangerCount);
    for (int i = 0; i < 40; ++i) expectSound(accountOf(Stranger(firstStranger + i), world), tables);
}

TEST_F(AccountTest, GainsEndAtTheStoragesThatAreOpenAndFinished) {
    const std::pair<const char*, int> cases[] = {
        {"level 1\nadd buildings id=1003", 3000},
        {"level 2\nadd buildings id=1003", 8000},
        {"level 2\nadd buildings id=1003 level=2 state=2", 8000},
    };
    for (auto [text, capacity] : cases) {
        Account account = accountWith(text);
        account.gold = 100;
        // gain returns what found room, not what was offered: with 100 in store and a capacity of
        // 3000 it adds 2900. The third case shows that a storage with level=2 and state=2 holds no
        // more than the plain one before it.
        EXPECT_EQ(account.gain(Currency::Gold, 1'000'000), capacity - 100) << text;
        EXPECT_EQ(account.gold, capacity);
        // The gold storage adds nothing for food, which ends at 500 in every case.
        EXPECT_EQ(account.gain(Currency::Food, 1'000'000), 500);
    }
}

TEST_F(AccountTest, NothingIsTakenThatIsNotThere) {
    Account account = accountWith("cash 10\nadd crests id=4 count=2");
    // Negative amounts must be refused too, since taking -1 would add one.
    EXPECT_FALSE(account.spend(Currency::Cash, 11) || account.spend(Currency::Cash, -1));
    EXPECT_FALSE(account.spendCrests(4, 3) || account.spendCrests(5, 1) || account.spendCrests(4, -1));
    EXPECT_TRUE(account.spend(Currency::Cash, 10) && account.spendCrests(4, 2));
    EXPECT_EQ(account.cash + account.crestCount(4), 0);
    // This quest counts the cash that was really spent: the 10, and nothing for the two refused
    // attempts.
    EXPECT_EQ(account.standingOf(15000).progress, 10);
}

TEST_F(AccountTest, ExperienceRaisesTheLevelUpToTheHighest) {
    Account account = accountWith("level 1");
    account.gainExperience(59);
    EXPECT_EQ(account.level, 1);
    // 59 + 341 = 400 points lift the account by three levels in a single gain.
    account.gainExperience(341);
    EXPECT_EQ(account.level, 4);
    account.gainExperience(1'000'000'000);
    EXPECT_EQ(account.level, 60);
    account.gainExperience(5);
    // The gain that reaches level 60 is kept whole, 400 + 1,000,000,000, but at the highest level
    // later gains add nothing.
    EXPECT_EQ(account.experience, 1'000'000'400);
}

TEST_F(AccountTest, ActionPointsComeBackAndThePointOnItsWayKeepsItsTime) {
    Account account =
        accountWith("add heroes id=2 actionPoints=10 lastAction=now-12m\nadd heroes id=3 lastAction=now-9d");
    Hero& tired = account.heroes[0];
    EXPECT_FALSE(account.spendActionPoints(tired, 13));
    EXPECT_TRUE(account.spendActionPoints(tired, 5));
    // A point returns every five minutes, so twelve minutes make 10 + 2 = 12 points, too few for
    // 13. After spending 5, seven are left, and the two minutes already waited still count for the
    // next point.
    EXPECT_EQ(std::pair(tired.actionPoints, now - tired.lastAction), std::pair(7, 2 * minute));
    Hero& rested = account.heroes[1];
    // Spending nothing must not pin a full hero to the maximum of his present level. One level
    // higher he has 61, and 61 - 5 leaves 56.
    EXPECT_TRUE(account.spendActionPoints(rested, 0));
    ++rested.level;  // and he still has all
    EXPECT_TRUE(account.spendActionPoints(rested, 5));
    // A hero who was full has no point on its way, so his waiting starts at `now`.
    EXPECT_EQ(std::pair(rested.actionPoints, rested.lastAction), std::pair(56, now));
}

TEST_F(AccountTest, ANewLevelGivesEveryHeroHisActionPointsBackAndTakesNoneAway) {
    Account account =
        accountWith("add heroes id=2 actionPoints=10 lastAction=now\nadd heroes id=3 actionPoints=99 lastAction=now");
    account.gainExperience(59);
    EXPECT_EQ(account.actionPoints(account.heroes[0]), 10);
    // The 60th point brings level 2 and fills the first hero up. The second has more than his
    // maximum and keeps it.
    account.gainExperience(1);
    EXPECT_EQ(account.actionPoints(account.heroes[0]), 60);
    EXPECT_EQ(account.actionPoints(account.heroes[1]), 99);
}

TEST_F(AccountTest, TheTimeBeforeANewLevelCountsForTheHerosNextOne) {
    Account account = accountWith("add heroes id=2 actionPoints=10 lastAction=now-12m");
    Hero& hero = account.heroes[0];
    // The rise fills the hero but leaves his twelve minutes standing, and they supply the extra
    // point that his own next level makes room for.
    account.riseTo(account.level + 1);
    const int all = account.actionPoints(hero);
    ++hero.level;
    EXPECT_EQ(account.actionPoints(hero), all + 1) << "as the game counts it";
}

TEST_F(AccountTest, OfTheLordQuestsOnlyTheCurrentOneCounts) {
    Account account = accountWith("lordQuest 1001000");
    account.countClearedStage(1, 20);
    // Neither the current quest nor the later one 1001004 may count this stage. Quest 44000 isn't
    // a lord quest and counts both stages below.
    EXPECT_EQ(account.standingOf(1001000).progress + account.standingOf(1001004).progress, 0);
    account.countClearedStage(1, 5);
    EXPECT_EQ(account.standingOf(1001000).progress, 1);
    EXPECT_EQ(account.standingOf(44000).progress, 2);
}

TEST_F(AccountTest, DaysWeeksAndMonthsBeginAtOne) {
    play("Veteran");
    server.changeAccount([](World& world) { world.account.today.huntPoints = 0; });
    // Builds an Account over the server's data for the given moment; whatever has run out by then
    // shows as reset.
    auto standing = [&](const char* time) {
        now = *Time::read(time);
        Account account(server.accountData(), tables, now);
        return std::array{account.today.huntPoints, account.standingOf(1000).progress,
                          account.standingOf(10000).progress, account.standingOf(14000).progress,
                          account.standingOf(17000).progress};
    };
    // Days change at 01:00. 2026-03-09 is a Monday and resets the week's quest 10000, the first of
    // April resets the month's 14000, and 17000 passes all of these moments unchanged.
    EXPECT_EQ(standing("2026-03-05 00:59:59"), (std::array{0, 12, 22, 75, 22}));
    EXPECT_EQ(standing("2026-03-05 01:00:00"), (std::array{5, 0, 22, 75, 22}));
    EXPECT_EQ(standing("2026-03-09 01:00:00"), (std::array{5, 0, 0, 75, 22}));
    EXPECT_EQ(standing("2026-04-01 01:00:00"), (std::array{5, 0, 0, 0, 22}));
}

TEST_F(AccountTest, TheWholeAccountOutlastsTheServer) {
    GameServer first(folder / "server/account.json");
    first.loadSample("GuildMaster");
    first.logIn();
    // The second server reads the file while the first still exists, so the account must have been
    // written before any destructor runs.
    EXPECT_TRUE(GameServer(folder / "server/account.json").accountData() == first.accountData());
}

TEST_F(AccountTest, AStoredAccountThatCannotBeReadIsPutAside) {
    // An unknown field and broken JSON are treated alike: the text survives unchanged under the
    // new name, and one fault is recorded each time.
    for (const char* text : {R"({"gold": 5, "golt": 6})", R"({"gold": 5)"}) {
        folder.write("account.json", text);
        GameServer(folder / "account.json").logIn();
        EXPECT_EQ(readWholeFile(folder / "account.json.unreadable"), text);
        EXPECT_EQ(takeFaults().size(), 1u);
    }
}

}  // namespace
