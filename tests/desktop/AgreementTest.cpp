/*
 * Changes the local server's account behind the game's back and checks that disagreements() puts
 * each difference into words. The lists must agree right after the login, so that what is found
 * later stems from the changes alone. A second change then moves the login into the day before.
 */
#include "desktop/session/Agreement.h"

#include "localserver/world/World.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/game/PlayedTest.h"

namespace {

class AgreementTest : public PlayedTest {
protected:
    /// The game shows all its gold only once the village has been built.
    std::vector<std::string> differences() {
        std::vector<std::string> lines = disagreements(session->servers().game.accountData());
        std::erase_if(lines, [](const std::string& line) { return line.starts_with("gold:"); });
        return lines;
    }

    CaughtLog log;
};

TEST_F(AgreementTest, NamesWhatDiffersAndWhatOnlyOneSideHas) {
    launch({.account = "GuildMaster"});
    ASSERT_TRUE(play("include LogIn.play"));
    EXPECT_EQ(differences(), std::vector<std::string>());

    session->servers().game.changeAccount([](Server::World& world) {
        Server::Account& account = world.account;
        account.cash = 7;
        account.gainCrests(20, 1);
        account.heroes[1].worn = {};
        account.guild.skills[0] = 4;
        // Moves the building from 22 to 23 on the server only; the game keeps the old place.
        ++Server::findKey(account.buildings, 1)->x;
        account.marks.items.push_back(599);
        // Asked for 17000, quest() gives the entry that is reported below as 17002. The 5 turn 12
        // into 17 and 22 into 27.
        for (int quest : {1000, 17000}) account.quest(quest).progress += 5;
    });
    std::vector<std::string> expected = {
        "building 1: the game has id 5001 of level 9 at 22,22, the server id 5001 of level 9 at 23,22",
        "cash: the game has 20000, the server 7",
        "crest 20: the game has none, the server 1",
        "mark 599 of the equipment collection: the game has none, the server set",
        "quest 1000: the game has 12, the server 17",
        "quest 17002: the game has 22, the server 27",
        "the guild's skill 1: the game has 3, the server 4",
        "the wearer of item 405: the game has hero 4 in slot 1, the server none",
    };
    EXPECT_EQ(differences(), expected);

    session->servers().game.changeAccount([](Server::World& world) {
        // With a login of the day before, the count of quest 1000 is no longer compared, while
        // quest 17002 still has to be reported.
        Server::Time& login = world.account.session.start;
        login = login - Server::day;
    });
    std::erase(expected, "quest 1000: the game has 12, the server 17");
    EXPECT_EQ(differences(), expected) << "a new day has begun";
}

}  // namespace
