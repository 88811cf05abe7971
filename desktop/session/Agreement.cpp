/*
 * Compares the running game's state with the server's account by writing both down as facts, a map
 * from names to a few words, and listing the names whose words differ. Each side has its own
 * factsOf, noteCounters, noteCollections and noteQuests, which read differently built records but
 * go through the same methods of Facts, so that equal things come out as equal text. What is noted
 * on one side only shows as "none" on the other, so a fact added to one function needs its
 * counterpart in the twin.
 */
#include "desktop/session/Agreement.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/PointRefill.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Format.h"
#include "localserver/world/World.h"

#include <map>

namespace Stored = Server::Stored;

namespace {

/// What one side has, in words: the same things have the same names on both.
class Facts : public std::map<std::string, std::string> {
public:
    void number(const std::string& name, int64_t value) { note(name, std::to_string(value)); }

    // The key goes into the name and the rest into the words, so a moved building gives one line
    // with both places and not two lines with "none".
    void building(int64_t key, int id, int level, int x, int y, bool mirrored) {
        // Ids from 2000 to 5000 are written as level 1 whatever either side holds: id 3000 at
        // level 4 reads "level 1", so their levels are not compared.
        bool hasLevels = id < 2000 || id > 5000;
        note(formatted("building %d", key),
             formatted("id %d of level %d at %d,%d%s", id, hasLevels ? level : 1, x, y, mirrored ? ", mirrored" : ""));
    }
    void hero(int64_t key, int id, int level) {
        note(formatted("hero %d", key), formatted("id %d of level %d", id, level));
    }
    void army(int64_t key, int id, int grade, int level, int64_t experience) {
        note(formatted("army %d", key),
             formatted("id %d of grade %d, level %d, experience %d", id, grade, level, experience));
    }
    void item(int64_t key, int id, int grade, int level, int value) {
        note(formatted("item %d", key), formatted("id %d of grade %d, level %d, value %d", id, grade, level, value));
    }
    // Named after the item and not the wearer, so that an item worn in two places shows both in
    // one fact.
    void wearer(int64_t itemKey, std::string_view kind, int64_t who, int slot) {
        note(formatted("the wearer of item %d", itemKey), formatted("%s %d in slot %d", kind, who, slot));
    }
    // A skill of level 1 that isn't in use is left out, so a side with no record of it agrees with
    // one that keeps it at level 1.
    void gateSkill(int id, int level, bool used) {
        if (level > 1 || used)
            note(formatted("gate skill %d", id), formatted("level %d%s", level, used ? " in use" : ""));
    }
    void crests(int id, int count) {
        if (count != 0) number(formatted("crest %d", id), count);
    }
    void lentCard(int64_t key) { note(formatted("army %d of the guild", key), "lent"); }

    void guild(int64_t id, std::string_view name, std::string_view notice, bool isFree, std::array<int, 3> emblem) {
        note("guild", formatted("%d, %s", id, name));
        note("the guild's notice", std::string(notice));
        note("the guild's door", isFree ? "open" : "closed");
        note("the guild's emblem", formatted("frame %d, background %d, mark %d", emblem[0], emblem[1], emblem[2]));
    }
    void actionPoints(int heroId, int64_t points, int most) {
        note(formatted("action points of hero %d", heroId), formatted("%d of %d", points, most));
    }
    /// Rounded: the game begins one a moment after the server has.
    void shield(int64_t end, int64_t now) {
        // To the nearest hour: 7 hours and 59 minutes and a full 8 hours both give 8. A shield
        // that has ended counts as 0, however long ago that was.
        number("hours of shield", (std::max<int64_t>(end - now, 0) + Server::hour / 2) / Server::hour);
    }
    void guildSkill(int type, int level) {
        if (level > 0) number(formatted("the guild's skill %d", type), level);
    }
    void boughtSkill(int type) { note(formatted("bought skill %d", type), "running"); }
    void collected(std::string_view collection, int mark) {
        note(formatted("mark %d of the %s", mark, collection), "set");
    }
    /// A step of a quest, with its progress.
    void quest(int id, int step, int progress) { number(formatted("quest %d", id + step), progress); }

private:
    /// What is there twice shows as such.
    void note(const std::string& name, const std::string& fact) {
        // emplace keeps the first fact, so a second one under the same name is added to it and not
        // lost.
        if (auto [known, isNew] = emplace(name, fact); !isNew) known->second += " and " + fact;
    }
};

int64_t timeOf(const CGlobalData& game) { return epochSeconds(game.GetGameTime()); }

/// With those that have come back since the last one was spent.
int64_t refilled(int points, int64_t seconds, int secondsEach, int most) {
    // Only whole intervals count, and only up to the limit: 3 of 5 points at 10 seconds each are 5
    // after 45 seconds, as min(4, 2) is added. Points already above the limit stay as they are.
    return points + std::min<int64_t>(seconds / secondsEach, std::max(most - points, 0));
}

/// Of the day and of the points that come back with time.
void noteCounters(Facts& facts, const CGlobalData& game) {
    const CUserPointData& points = *game.userPoint;
    for (const auto& hero : game.heroList)
        facts.actionPoints(hero->heroId, game.getValidActingCount(hero->heroId), hero->maxActingPoints);
    facts.number("attack points", game.getValidAttackActCount());
    facts.number("hunt points", points.stagePoint);
    facts.number("bought hunt points", points.buyCount);
    facts.number("deleted friends", points.friendCheerups);
    facts.number("crevice runs", game.timeCrevicePlayCount);
    facts.number("spins", points.rouletteCount);
    facts.number("free army draws", points.freeArmyLotteryCount);
    facts.number("free item draws", points.freeItemLotteryCount);
    facts.number("premium army draws", points.highArmyLotteryCount);
    facts.number("premium item draws", points.highItemLotteryCount);
    facts.number("mileage", game.mileage);
    facts.number("the wheel's mileage", game.rouletteMileage);
    facts.number("the merchant's slots", game.secretShop->slotOpenCount);
    // The game keeps a start and a length in hours, the server the end. A negative length counts
    // as 0.
    facts.shield(epochSeconds(game.shield->startTime) + std::max(game.shield->shieldPeriod, 0) * Server::hour,
                 timeOf(game));
}

// The server keeps hero and attack points as they stood at the last action or attack, so what has
// come back by now is added here. The counters of the day are taken as they are.
void noteCounters(Facts& facts, const Server::AccountData& account, int64_t now) {
    using namespace PointRefill;
    const Stored::Today& today = account.today;
    for (const Stored::Hero& hero : account.heroes) {
        // Each level above the first adds one: a table value of 5 at level 3 makes 7.
        int most = tables().getHeroData(hero.id)["Acting"]["MaxActing"].toInt() + hero.level - 1;
        facts.actionPoints(hero.id, refilled(hero.actionPoints, now - hero.lastAction.seconds, secondsPerPoint, most),
                           most);
    }
    const Stored::Season& season = account.season;
    facts.number("attack points", refilled(season.attackPoints, now - season.lastAttack.seconds, secondsPerAttackPoint,
                                           maxAttackPoints));
    facts.number("hunt points", today.huntPoints);
    facts.number("bought hunt points", today.huntPointsBought);
    facts.number("deleted friends", today.friendsDeleted);
    facts.number("crevice runs", today.creviceRuns);
    facts.number("spins", today.rouletteSpins);
    facts.number("free army draws", today.freeArmies.count);
    facts.number("free item draws", today.freeItems.count);
    facts.number("premium army draws", today.highArmies.count);
    facts.number("premium item draws", today.highItems.count);
    facts.number("mileage", account.mileage);
    facts.number("the wheel's mileage", account.rouletteMileage);
    facts.number("the merchant's slots", account.merchant.slotsBought);
    facts.shield(account.shield.end.seconds, now);
}

template <int Count>
void noteMarks(Facts& facts, std::string_view collection, const MarkBits<Count>& marks) {
    // The game has a bit for each mark and the server a list of the marks that are set; both end
    // up as one fact for each set mark.
    for (int mark = 0; mark < Count; ++mark)
        if (marks.has(mark)) facts.collected(collection, mark);
}

void noteCollections(Facts& facts, const CGlobalData& game) {
    noteMarks(facts, "army collection", game.armyCollectionBits);
    noteMarks(facts, "army collection's rewards", game.collectionRewardBits);
    noteMarks(facts, "equipment collection", game.equipCollectionBits);
}

void noteCollections(Facts& facts, const Stored::Marks& marks) {
    for (int mark : marks.armies) facts.collected("army collection", mark);
    for (int mark : marks.armySets) facts.collected("army collection's rewards", mark);
    for (int mark : marks.items) facts.collected("equipment collection", mark);
}

/// The game's day begins half a minute after the server's. What the player does in between counts only there, until his
/// next login.
bool isOfLoginDay(const Server::AccountData& account, int64_t now) {
    // Moving the time back by the reset hour makes the days change then and not at midnight: with
    // a reset at 5, 04:59 still belongs to the day before.
    auto dayOf = [](int64_t seconds) { return (seconds - Server::resetHour * Server::hour) / Server::day; };
    return dayOf(account.session.start.seconds) == dayOf(now);
}

/// Of the rewards for levels the server keeps only the claims.
bool isCounted(PERIOD_TYPE period, bool withTimedQuests) {
    // Relies on the order of PERIOD_TYPE: whatever comes after Monthly, other than Permanent, is
    // left out. The lord's quest gets in by the callers' own check.
    return period == PERIOD_TYPE::Permanent || (period <= PERIOD_TYPE::Monthly && withTimedQuests);
}

void noteQuests(Facts& facts, const CGlobalData& game, bool withTimed) {
    for (const CMissionData* mission : game.missions) {
        // A lord's quest is compared only while its reward is unclaimed; the server's side has to
        // keep the same rule.
        bool isLords = mission->periodType == PERIOD_TYPE::Lord && mission->rewardStep < RewardStep::Claimed;
        if (isLords || isCounted(mission->periodType, withTimed))
            facts.quest(mission->questId, mission->step, mission->progress);
    }
}

// Goes through the whole quest table and asks the account where each quest stands, while the
// game's side goes through its missions. A counted quest that the game has no mission for shows as
// "none" there.
void noteQuests(Facts& facts, const Server::Account& account, bool withTimed) {
    for (const auto& [key, row] : tables().getQuestData().entries()) {
        const Stored::Quest quest = account.standingOf(RecordKey::numberOf(key));
        bool isLords = quest.id == account.lordQuest && !quest.claimed;
        if (isLords || isCounted(static_cast<PERIOD_TYPE>(row["PeriodType"].toInt()), withTimed))
            facts.quest(quest.id, quest.step, quest.progress);
    }
}

// Quests are not noted here but in disagreements, which first has to find out whether those of a
// day, week or month count.
Facts factsOf(const CGlobalData& game) {
    Facts facts;
    noteCounters(facts, game);
    noteCollections(facts, game);
    facts.number("level", game.GetLevel());
    facts.number("experience", game.GetExp());
    facts.number("age", game.age);
    facts.number("gold", game.GetGold());
    facts.number("food", game.GetFood());
    facts.number("cash", game.GetCash());
    for (int kind = 0; kind < 4; ++kind) facts.number(formatted("medal %d", kind), game.GetMedal(kind));
    facts.number("battle points", game.GetBattlePoint());
    facts.number("guild coins", game.userPoint->guildCoins);
    facts.number("tickets", game.userPoint->sweepTickets);
    facts.number("gate level", game.GetWallLevel());
    for (const auto& skill : game.gateData->gateSkills)
        facts.gateSkill(skill->skillId, skill->skillLevel, skill->useFlag);
    facts.number("villagers", std::ssize(game.villagers));

    // Both lists are noted as buildings, since the server keeps the two in one list.
    for (const auto* list : {&game.buildings, &game.decorations})
        for (const auto& building : *list) {
            const OBJECT_INFO& record = building->record;
            facts.building(record.objectKey, record.objectId, building->getOBJ_Level(), record.x, record.y,
                           building->isMirrored());
        }
    for (const auto& hero : game.heroList) facts.hero(hero->heroKey, hero->heroId, hero->level);
    for (const auto& army : game.armyList) facts.army(army->armyKey, army->armyId, army->grade, army->level, army->exp);
    for (const auto& item : game.equipItems) {
        facts.item(item->itemKey, item->itemId, item->grade, item->level, item->baseValue);
        // Heroes are named by id but armies by key, and noteWorn has to do the same. The game
        // keeps the wearer with the item, the server the items with the wearer.
        if (item->wearerHeroId > 0) facts.wearer(item->itemKey, "hero", item->wearerHeroId, item->wearerSlot);
        if (item->wearerArmyKey > 0) facts.wearer(item->itemKey, "army", item->wearerArmyKey, item->wearerSlot);
    }
    for (const auto& crest : game.resourceItems) facts.crests(crest->resourceId, crest->resourceCount);

    for (const auto& army : game.armyList)
        if (army->guildLent) facts.lentCard(army->armyKey);
    for (const auto& skill : game.guildStoreSkills) facts.boughtSkill(skill->skillType);
    if (const CGuildData* guild = game.GetPlayerGuildData()) {
        facts.guild(guild->guildId, guild->name, guild->notice, guild->openJoin,
                    {guild->emblemFrame, guild->emblemBackground, guild->emblemMark});
        facts.number("the guild's level", guild->level);
        facts.number("the guild's score", guild->score);
        facts.number("the guild's own coins", guild->totalCoin);
        facts.number("the guild's room", guild->maxMemberCount);
        for (int type = 1; type <= 3; ++type)
            if (const CGuildSkillData* skill = guild->getGuildSkillData(type)) facts.guildSkill(type, skill->level);
        facts.number("rank in the guild", game.guildGrade);
    }
    if (const CGuildMemberData* player = game.GetPlayerGuildMemberData()) {
        facts.number("free war starts", player->siegePoint);
        facts.number("war starts", player->siegePlayCount);
        facts.number("a war reward", player->siegeReward);
    }
    return facts;
}

Facts factsOf(const Server::AccountData& account, int64_t now) {
    Facts facts;
    noteCounters(facts, account, now);
    noteCollections(facts, account.marks);
    facts.number("level", account.level);
    facts.number("experience", account.experience);
    facts.number("age", account.age);
    facts.number("gold", account.gold);
    facts.number("food", account.food);
    facts.number("cash", account.cash);
    for (int kind = 0; kind < 4; ++kind) facts.number(formatted("medal %d", kind), account.medals[kind]);
    facts.number("battle points", account.season.points);
    facts.number("guild coins", account.guildCoins);
    facts.number("tickets", account.tickets);
    facts.number("gate level", account.gate.level);
    for (const Stored::GateSkill& skill : account.gate.skills) facts.gateSkill(skill.id, skill.level, skill.used);
    facts.number("villagers", std::ssize(account.villagers));

    // Slots count from 1, as on the game's items, so item 70 at index 2 of hero 5 is noted as
    // "hero 5 in slot 3". A 0 is an empty slot.
    auto noteWorn = [&](const Stored::Worn& worn, std::string_view kind, int64_t who) {
        for (int slot = 1; slot <= std::ssize(worn); ++slot)
            if (worn[slot - 1] != 0) facts.wearer(worn[slot - 1], kind, who, slot);
    };
    for (const Stored::Building& building : account.buildings)
        facts.building(building.key, building.id, building.finishedLevel(), building.x, building.y, building.mirrored);
    for (const Stored::Hero& hero : account.heroes) {
        facts.hero(hero.key, hero.id, hero.level);
        noteWorn(hero.worn, "hero", hero.id);
    }
    for (const Stored::Army& army : account.armies) {
        facts.army(army.key, army.id, army.grade, army.level, army.experience);
        noteWorn(army.worn, "army", army.key);
    }
    for (const Stored::Item& item : account.items) facts.item(item.key, item.id, item.grade, item.level, item.value);
    for (const Stored::Count& crest : account.crests) facts.crests(crest.id, crest.count);

    for (const Stored::Army& army : account.armies)
        if (army.lent) facts.lentCard(army.key);
    // Skills that have run out may still be in the account, so they are sorted out by time; one
    // that ends exactly now has run out too.
    for (const Stored::TimedSkill& skill : account.membership.skills)
        if (skill.end.seconds > now) facts.boughtSkill(skill.type);
    // An id of 0 means no guild, as a null pointer does in the game.
    if (const Stored::Guild& guild = account.guild; guild.id != 0) {
        // joinType 0 is the open door that the game keeps as openJoin.
        facts.guild(guild.id, guild.name, guild.notice, guild.joinType == 0,
                    {guild.emblem.frame, guild.emblem.background, guild.emblem.mark});
        facts.number("the guild's level", guild.level);
        facts.number("the guild's score", guild.score);
        facts.number("the guild's own coins", guild.coins);
        facts.number("the guild's room", guild.room());
        for (int type = 1; type <= 3; ++type) facts.guildSkill(type, guild.skills[type - 1]);
        // The player's rank is read from the guild's list of members, where he is found by account
        // id; if he isn't in it, no rank is noted.
        for (const Stored::Member& member : guild.members)
            if (member.id == account.session.accountId) facts.number("rank in the guild", member.type);
        facts.number("free war starts", account.membership.warStarts);
        facts.number("war starts", account.membership.warPlays);
        facts.number("a war reward", account.membership.warRewardWaits);
    }
    return facts;
}

}  // namespace

std::vector<std::string> disagreements(const Server::AccountData& account) {
    Facts own = factsOf(game());
    // The server's points and shield are worked out for the game's clock too, so that two clocks a
    // little apart make no difference of their own.
    Facts server = factsOf(account, timeOf(game()));
    bool withTimedQuests = isOfLoginDay(account, timeOf(game()));
    noteQuests(own, game(), withTimedQuests);
    // standingOf belongs to Server::Account, so the plain data is wrapped in one with tables and a
    // time.
    noteQuests(server, Server::Account(account, Server::Tables::sample(), Server::Time::now()), withTimedQuests);
    // The game shows all its gold only once the map has found the storages.
    if (!game().worldLayer) server["gold"] = std::to_string(std::min<int64_t>(account.gold, game().getMaxGold()));
    // Who has just founded a guild hasn't got its list of members yet, which tells him.
    if (!game().GetPlayerGuildMemberData())
        for (const char* name : {"free war starts", "war starts", "a war reward"}) server.erase(name);
    // emplace leaves known names alone, so this adds only what the game alone has. The server's
    // map then holds every name, and one pass over it finds all differences.
    for (const auto& [name, fact] : own) server.emplace(name, "none");
    std::vector<std::string> lines;
    for (const auto& [name, fact] : server)
        if (const std::string& ours = own.emplace(name, "none").first->second; ours != fact)
            lines.push_back(formatted("%s: the game has %s, the server %s", name, ours, fact));
    return lines;
}
