/*
 * Invents the other players and guilds, none of which is stored. Each is computed from its id,
 * with Dice seeded by that id, so the same id gives the same name, scores, team and members
 * whenever it is asked for. A Stranger holds the basic figures; teamOf adds the armies, and
 * portraitsOf and accountOf build on both. Guilds take their members from the same strangers.
 */
#include "localserver/world/Strangers.h"

#include "engine/base/Log.h"
#include "localserver/account/AccountText.h"
#include "localserver/wire/Answer.h"
#include "localserver/world/World.h"

namespace Server {

using namespace Stored;

namespace {

// The constructor counts on 20 entries in both lists.
constexpr std::string_view firstSyllables[] = {"Al",  "Bran", "Cor", "Dag", "El", "Fen", "Gal",  "Hild", "Is",  "Jor",
                                               "Kel", "Lor",  "Mar", "Nor", "Os", "Per", "Quin", "Ros",  "Sig", "Tor"};
constexpr std::string_view lastSyllables[] = {"a",   "win", "ric", "mund", "ia",  "dor", "wen",  "bert", "ina", "gar",
                                              "eth", "old", "ika", "vin",  "ora", "mir", "ette", "ulf",  "una", "an"};
// findGuild counts on 10 kinds and 5 animals.
constexpr std::string_view guildKinds[] = {"Big", "Mad", "Shy", "Sly", "Icy", "Red", "Odd", "Dim", "Wet", "Old"};
constexpr std::string_view guildAnimals[] = {"Cats", "Owls", "Rams", "Bees", "Elks"};

/// Of the plain armies of a civilisation.
std::vector<int> armyIdsOf(int civil, const Tables& tables) {
    constexpr int lastPlainArmy = 74;
    std::vector<int> ids;
    for (int id = 1; id <= lastPlainArmy; ++id)
        if (tables.army(id)["ActiveCivil"].toInt() == civil) ids.push_back(id);
    return ids;
}

/// What a player of this level has made of his gate and his hero: 2 at level 12, 30 at level 45.
int trainedLevel(int playerLevel) { return std::max(playerLevel * playerLevel / 67, 1); }

// Expects a fresh account with its level set, because the age is added to and not replaced.
void raiseVillage(Account& account, const Tables& tables) {
    const Value& tech = tables["OBJDAT"]["Tech"];
    // The wonder rises while the player's level meets the table's demand. It starts at 1, which
    // the clamp below needs as its lower bound.
    int wonder = 1;
    while (wonder < tech["ActiveWonder"].size() && account.level >= atLevel(tech["ActiveWonder"], wonder)) ++wonder;
    for (const Value& leaving : tech["ActiveEvolution"].items()) account.age += wonder > leaving.toInt();
    // As high as the building goes, but not above the wonder: with a wonder of 6, a maximum of 10
    // gives 6, 3 gives 3, and none gives 1.
    for (Building& building : account.buildings)
        building.level = std::clamp(tables.building(building.id)["MaxUpgradeLv"].toInt(), 1, wonder);
    account.gate.level = trainedLevel(account.level);
    for (GateSkill& skill : account.gate.skills) {
        const Value& row = tables.building(Building::Gate)["SKInfo"][formatted("%02d", skill.id)];
        // Needs the gate's level from above. Only the first three skills are ever used.
        skill.used = skill.id <= 3 && account.gate.level >= row["SkNeedLv"].toInt();
        skill.level = 1 + account.level / 10;
    }
}

}  // namespace

Stranger::Stranger(int64_t accountId) : id(accountId) {
    auto number = static_cast<uint64_t>(id);
    // Number 45 is "Fen" + "ulf". Without number / 20 the first syllable would settle the last,
    // leaving 20 names; so any 400 ids in a row have different ones.
    name = std::string(firstSyllables[number % 20]).append(lastSyllables[(number / 20 + number * 7) % 20]);
    // 3 to 42; number 45 gets 3 + 315 % 40 = 38.
    level = 3 + static_cast<int>(number * 7 % 40);
    // Dice changes the number it works on, so it gets a copy of the id. Each draw depends on those
    // before it: a new one in between would change all that follow.
    int64_t seed = id;
    Dice dice(seed);
    static constexpr int heroesByCivil[3][2] = {{3, 5}, {2, 4}, {1, 6}};
    civil = dice.between(1, 3);
    heroId = dice.pick(heroesByCivil[civil - 1]);
    heroLevel = trainedLevel(level) + dice.below(5);
    battlePoints = 400 + 25 * level + dice.below(100);
    creviceScore = 8 * (battlePoints - 400);
    secondsAway = dice.between(2, 3 * 24 * 60) * minute;
}

// The pointer to a member chooses which score is compared. Equal scores don't push the player
// down, so the rank goes from 1 to strangerCount + 1. Every call builds all the strangers.
int rankAmongStrangers(int score, int Stranger::*theirs) {
    int rank = 1;
    for (int i = 0; i < strangerCount; ++i) rank += Stranger(firstStranger + i).*theirs > score;
    return rank;
}

std::vector<Army> teamOf(const Stranger& stranger, const World& world) {
    // Seeded anew, so the portraits and the account show the same team.
    int64_t seed = stranger.id;
    Dice dice(seed);
    std::vector<int> ids = armyIdsOf(stranger.civil, world.tables);
    std::vector<Army> team;
    // No more and no better cards than a player of his level has, who couldn't beat him otherwise.
    const int places = std::min(2 + stranger.level / 5, 10);
    for (int slot = 1; slot <= places && !ids.empty(); ++slot) {
        int id = dice.pick(ids);
        // No army comes twice.
        std::erase(ids, id);
        team.push_back({.key = slot,
                        .id = id,
                        .grade = (stranger.level + dice.below(10)) / 12,
                        .level = dice.between(1, 10),
                        .attackSlot = slot,
                        .defenceSlot = slot});
    }
    return team;
}

Packed portraitsOf(const Stranger& stranger, const World& world) {
    std::vector<Army> team = teamOf(stranger, world);
    // The record has a fixed length, so default armies fill the empty places. The titles follow
    // after all ten.
    team.resize(10);
    Packed record;
    for (const Army& army : team) record.i32(army.id).u8(army.level).u8(army.grade);
    for (const Army& army : team) record.u8(army.titled);
    return record;
}

AccountData accountOf(const Stranger& stranger, const World& world) {
    std::string complaint;
    std::optional<AccountData> start = readAccountFile("Newcomer", world.tables, world.now, complaint);
    expect(start.has_value(), complaint);
    // If the newcomer's file can't be read, that is reported and an empty account takes its place.
    Account account(start.value_or(AccountData()), world.tables, world.now);
    account.session.accountId = stranger.id;
    account.nickname = stranger.name;
    account.tutorialStep = 9999;
    account.level = stranger.level;
    account.civil = stranger.civil;
    account.profile = stranger.heroId;
    account.season.points = stranger.battlePoints;
    account.fillIn();
    // Reads the account's level, which must be set by now.
    raiseVillage(account, world.tables);
    account.gold = account.capacity(Currency::Gold) / 2;
    account.add(Hero{.id = stranger.heroId, .level = stranger.heroLevel, .current = true, .defends = true});
    for (const Army& army : teamOf(stranger, world)) account.add(army);
    // Goes round the team, so the armies must have been added: two of them give 1, 2, 1, 2 and so
    // on.
    for (int place = 0; int& slot : account.defence.summonOrder) slot = 1 + place++ % static_cast<int>(account.armies.size());
    return account;
}

std::optional<Guild> findGuild(int64_t id, const World& world) {
    // The player's guild goes before an invented one with the same id; 0 means that he has none.
    // The answer is a copy, so changes to it don't reach the account.
    if (id != 0 && id == world.account.guild.id) return world.account.guild;
    if (id < 1 || id > guildCount) return std::nullopt;

    // The id is the rank as well, and the score falls by 1000 with each rank, so the two agree.
    int rank = static_cast<int>(id);
    int64_t seed = id;
    Dice dice(seed);
    Guild guild{.id = id,
                .name = formatted("%s %s", guildKinds[rank * 3 % 10], guildAnimals[(rank / 10 + rank) % 5]),
                .notice = "Everybody is welcome who brings his own spoon.",
                .emblem = {dice.between(1, 8), dice.between(1, 4), dice.between(1, 10)},
                .joinType = rank % 3 == 0,
                .level = 1 + (guildCount - rank) / 6,
                .score = (guildCount + 1 - rank) * 1000,
                .rank = rank,
                .founded = Time() + 20 * 365 * day + rank * day};
    int size = rank % 7 == 0 ? guild.room() : dice.between(5, 18);
    // Takes strangers in a row from rank * 37 on, starting over at strangerCount. The first is the
    // master and the next two are his deputies.
    for (int i = 0; i < size; ++i)
        guild.members.push_back({.id = firstStranger + (rank * 37 + i) % strangerCount,
                                 .type = i == 0  ? Member::Master
                                         : i < 3 ? Member::SubMaster
                                                 : Member::Plain,
                                 .score = dice.below(guild.score / 4),
                                 .warScore = dice.below(200'000)});
    // War scores stay below the 200,000 that warRankOf takes as the best.
    return guild;
}

// Compares the exact spelling. findGuild has an answer for every id up to guildCount, so it needs
// no check here.
bool isGuildNameTaken(std::string_view name, const World& world) {
    for (int id = 1; id <= guildCount; ++id)
        if (findGuild(id, world)->name == name) return true;
    return name == "Taken";
}

}  // namespace Server
