#pragma once

#include "localserver/account/AccountData.h"

#include <algorithm>
#include <optional>

class Value;

namespace Server {

class Tables;

/// Numbered as the tables' "upgradeResID".
enum class Currency { Gold = 1, Food, Cash };

/// What quests count, by the "Type" of their table. Levels need no counting: the account shows them.
enum class Deed {
    ActionPointsBought = 1,
    ActionPointsSpent,
    RevengeFought,
    CashBought,
    CashSpent,
    ArmyDrawn,
    ItemDrawn,
    HeroBought,
    ArmyGained,
    ItemGained,
    GoldGained,
    PlayerAttacked,  // sub-type 0 at the start, 1 when it is won
    ItemsSold,
    NobleGained,  // of grade 6; each grade above has the next number
    ArmyClassedUp = 16,
    CrestsProduced,
    ArmiesDisassembled,
    ItemsDisassembled,
    CrestsComposed = 21,
    ItemUpgraded,
    WeaponMade,
    HuntWon,
    MysteryBuilt,
    FenceBuilt,
    GardenBuilt,
    RoadBuilt,
    OrnamentBuilt,
    GuildWarStarted = 36,
    HeroUpgraded = 38,
    ArmyLevelledUp,
    ArmyOptionChanged,
    StageCleared = 42,
    GivenStageCleared = 46,
    RitualPerformed = 51,
    GuildJoined,  // the account shows it, too
    ArmyTranscended = 56,
    CreviceEntered,
};

/// Whether quests count what he gets.
enum class Quests { Count, Ignore };

/// A rank, from 0 on, has the crests of the three civilisations and then an essence, which counts as a fourth.
constexpr int essence = 4;
constexpr int crestId(int civil, int rank = 0) { return 3 + civil + 4 * rank; }

/// The first record of a list whose field has a value, or none: `findBy(account.heroes, &Hero::id, 3)`.
auto* findBy(auto& list, auto field, const auto& value) {
    auto found = std::ranges::find(list, value, field);
    return found == list.end() ? nullptr : &*found;
}
auto* findKey(auto& list, int64_t key) { return findBy(list, &std::ranges::range_value_t<decltype(list)>::key, key); }
auto* findId(auto& list, int64_t id) { return findBy(list, &std::ranges::range_value_t<decltype(list)>::id, id); }
/// False when there was none.
bool removeKey(auto& list, int64_t key) {
    return std::erase_if(list, [&](const auto& record) { return record.key == key; }) > 0;
}

/// A player's account at one moment, with the rules that many commands share.
class Account : public AccountData {
public:
    Account(AccountData data, const Tables& tables, Time now)
        : AccountData(std::move(data)), tables_(tables), now_(now) {}

    /// Before this step of the tutorial the device keeps its cards to itself, and makes their keys up.
    static constexpr int lastLesson = 523;
    bool playsAlone() const { return tutorialStep < lastLesson; }

    /// No two things of the account have the same, whatever they are.
    int64_t newKey() { return ++lastKey; }

    /// False, and nothing is taken, when he has too little or the price is negative. Cash counts for quests.
    [[nodiscard]] bool spend(Currency currency, int64_t price);
    /// As much as the storages hold; answers how much that was. Quests count only gold.
    int64_t gain(Currency currency, int64_t amount, Quests quests = Quests::Count);
    int64_t capacity(Currency currency) const;
    /// With the levels that it brings. Nothing more comes at the highest.
    void gainExperience(int amount);
    /// A higher level gives every hero all his action points back.
    void riseTo(int newLevel);

    int crestCount(int id) const;
    [[nodiscard]] bool spendCrests(int id, int count);
    void gainCrests(int id, int count);

    /// They get their keys, and their marks in the collections. An item without a value takes grade and value from its
    /// table.
    Stored::Army& add(Stored::Army army, Quests quests = Quests::Count);
    Stored::Item& add(Stored::Item item, Quests quests = Quests::Count);
    /// Marks it in its collection, as `add` does.
    void collect(const Stored::Army& army);
    void collect(const Stored::Item& item);
    /// With all his action points.
    Stored::Hero& add(Stored::Hero hero);
    /// It comes first in the box, and is of now.
    Stored::Mail& send(Stored::Mail mail);
    /// Out of the box; none when it is not there.
    std::optional<Stored::Mail> takeMail(int64_t key);
    /// What a row of a table names as "Reward", "RewardCount" and so on.
    Stored::Mail& sendReward(const Value& row, std::string_view title);

    /// By a hero or an army card.
    bool isWorn(int64_t itemKey) const;

    Stored::Hero* currentHero() { return findBy(heroes, &Stored::Hero::current, true); }
    /// With those that have come back by now.
    int actionPoints(const Stored::Hero& hero) const;
    [[nodiscard]] bool spendActionPoints(Stored::Hero& hero, int points);
    void gainActionPoints(Stored::Hero& hero, int points);

    /// Of the first building of a kind, without the level that it is rising to; 0 when he has none.
    int levelOf(int buildingId) const;

    /// For every quest that waits for it.
    void count(Deed deed, int64_t amount = 1, int subType = 0);
    /// For the quests of all stages, of the chapter and of this stage.
    void countClearedStage(int chapter, int stage);
    /// Where a quest of the table stands, begun or not.
    Stored::Quest standingOf(int questId) const;
    /// The same, to be changed.
    Stored::Quest& quest(int questId);
    /// Before a building or the guild goes: what it has done for quests stays done.
    void keepQuests();

    /// Gives what an account file has left out: keys, the values of items, the experience of the level, gate skills.
    void fillIn();

private:
    int64_t& purse(Currency currency);
    int mostActionPoints(const Stored::Hero& hero) const;
    void fillIn(Stored::Item& item) const;
    std::vector<int> questsWaitingFor(Deed deed, int subType) const;

    const Tables& tables_;
    Time now_;
};

}  // namespace Server
