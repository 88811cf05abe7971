/*
 * Applies the rules of a player's account directly to the stored records that it inherits.
 * Spending, gaining and adding things change those records and, through `count`, the progress of
 * the quests that wait for such a deed. Time comes from `now_`, fixed at construction, so action
 * points are worked out when asked for and written back only when they change. Functions that
 * return references point into vectors, so such a reference must not be used after its list has
 * grown or shrunk. `fillIn` completes a loaded account, and `keepQuests` must run before a
 * building or the guild is removed.
 */
#include "localserver/account/Account.h"

#include "engine/data/Format.h"
#include "localserver/world/Tables.h"

#include <limits>

namespace Server {

using namespace Stored;

namespace {

constexpr int64_t secondsPerActionPoint = 300;

// Adds in 64 bits and stops at the highest int: 2147483000 and 1000 give 2147483647. A negative
// `b` counts as 0, so callers can't use this to subtract.
int sumOf(int64_t a, int64_t b) {
    constexpr int64_t most = std::numeric_limits<int>::max();
    return static_cast<int>(std::min(a + std::clamp<int64_t>(b, 0, most), most));
}

}  // namespace

// ---- Wealth

int64_t& Account::purse(Currency currency) {
    return currency == Currency::Gold ? gold : currency == Currency::Food ? food : cash;
}

bool Account::spend(Currency currency, int64_t price) {
    if (price < 0 || price > purse(currency)) return false;
    purse(currency) -= price;
    if (currency == Currency::Cash) count(Deed::CashSpent, price);
    return true;
}

int64_t Account::gain(Currency currency, int64_t amount, Quests quests) {
    // With room for 3000 and 2900 in the purse, 500 brings only 100. A purse that is already above
    // its capacity gains 0 and loses nothing.
    int64_t gained = std::max<int64_t>(std::min(amount, capacity(currency) - purse(currency)), 0);
    purse(currency) += gained;
    if (currency == Currency::Gold && quests == Quests::Count) count(Deed::GoldGained, gained);
    return gained;
}

int64_t Account::capacity(Currency currency) const {
    if (currency == Currency::Cash) return std::numeric_limits<int>::max();
    int storageId = currency == Currency::Gold ? Building::Treasury : Building::Granary;
    int64_t room = currency == Currency::Gold ? 3000 : 500;
    const Value& storage = tables_.building(storageId);
    if (level < storage["ActiveLevel"].toInt()) return room;
    for (const Building& building : buildings)
        if (building.id == storageId) room += storage["MaxProduceSave"][building.finishedLevel() - 1].toInt();
    return room;
}

void Account::gainExperience(int amount) {
    if (level >= tables_.highestLevel()) return;
    // Experience is a running total that no level uses up, so one large amount can bring several
    // levels in the loop below.
    experience = sumOf(experience, amount);
    while (level < tables_.highestLevel() && experience >= tables_.experienceFor(level + 1)) riseTo(level + 1);
}

void Account::riseTo(int newLevel) {
    // The level is set in either case, but only a real rise goes on to the heroes. Below, the
    // larger value wins, so points above a full bar stay.
    if (newLevel <= std::exchange(level, newLevel)) return;
    for (Hero& hero : heroes) hero.actionPoints = std::max(hero.actionPoints, mostActionPoints(hero));
}

int Account::crestCount(int id) const {
    const Count* owned = findId(crests, id);
    return owned ? owned->count : 0;
}

bool Account::spendCrests(int id, int count) {
    if (count < 0 || count > crestCount(id)) return false;
    // A count of 0 passes the check even without a record, so the list is searched only when there
    // must be one.
    if (count > 0) findId(crests, id)->count -= count;
    return true;
}

void Account::gainCrests(int id, int count) {
    if (!findId(crests, id)) crests.push_back({.id = id});
    findId(crests, id)->count = sumOf(crestCount(id), count);
}

// ---- Cards, items and mail

static void addMark(std::vector<int>& marks, int mark) {
    if (mark > 0 && !std::ranges::count(marks, mark)) marks.push_back(mark);
}

/// The collection numbers its cards from 1, three for each set, in the order of the sets' rewards.
void Account::collect(const Army& army) {
    for (const auto& [name, set] : tables_["COLLECT_INFO"]["Collect"].entries()) {
        // A set with QuestID 2 starts from 6, so its cards have the marks 7, 8 and 9. The search
        // goes on after a match, because a card may stand in several sets.
        int mark = 3 * set["QuestID"].toInt();
        for (const Value& unit : set["Unit"].items()) {
            ++mark;
            if (unit["ID"].toInt() == army.id && unit["Grade"].toInt() == army.grade) addMark(marks.armies, mark);
        }
    }
}

void Account::collect(const Item& item) { addMark(marks.items, tables_.item(item.id)["collect"].toInt()); }

Army& Account::add(Army army, Quests quests) {
    constexpr int firstNobleGrade = 6;
    // Grade 6 gives 14, `NobleGained` itself, and grade 7 gives 15. Cards from grade 6 on don't
    // count as `ArmyGained`.
    int nobleDeed = static_cast<int>(Deed::NobleGained) + army.grade - firstNobleGrade;
    if (quests == Quests::Count) count(army.grade < firstNobleGrade ? Deed::ArmyGained : static_cast<Deed>(nobleDeed));
    army.key = newKey();
    collect(army);
    return armies.emplace_back(army);
}

Item& Account::add(Item item, Quests quests) {
    if (quests == Quests::Count) count(Deed::ItemGained);
    item.key = newKey();
    fillIn(item);
    collect(item);
    return items.emplace_back(item);
}

// Needs the key of a real item: 0 stands for an empty slot and would be found there.
bool Account::isWorn(int64_t itemKey) const {
    auto wearsIt = [itemKey](const auto& card) { return std::ranges::count(card.worn, itemKey) > 0; };
    return std::ranges::any_of(heroes, wearsIt) || std::ranges::any_of(armies, wearsIt);
}

Hero& Account::add(Hero hero) {
    hero.key = newKey();
    hero.actionPoints = mostActionPoints(hero);
    hero.lastAction = now_;
    return heroes.emplace_back(hero);
}

Mail& Account::send(Mail mail) {
    mail.key = newKey();
    mail.time = now_;
    return *mails.insert(mails.begin(), std::move(mail));
}

std::optional<Mail> Account::takeMail(int64_t key) {
    const Mail* found = findKey(mails, key);
    if (!found) return {};
    // Copied before the removal, since `found` points into the list that is about to change.
    Mail mail = *found;
    removeKey(mails, key);
    return mail;
}

Mail& Account::sendReward(const Value& row, std::string_view title) {
    int gift = row["Reward"].toInt();
    bool isArmy = gift == Mail::ArmyCard || gift == Mail::ArmyDraw;
    return send({.gift = gift,
                 .subType = std::max(row["RewardSubType"].toInt(), 0),
                 .itemId = row["RewardItemID"].toInt(),
                 .amount = row["RewardCount"].toInt(),
                 .title = std::string(title),
                 .message = isArmy ? "You'll find it in the army office." : "Here is your reward."});
}

// ---- Action points

int Account::mostActionPoints(const Hero& hero) const {
    return tables_.hero(hero.id)["Acting"]["MaxActing"].toInt() + hero.level - 1;
}

int Account::actionPoints(const Hero& hero) const {
    // A hero with 20 of 24 points gets back 3 after 1000 seconds, and never more than the missing
    // 4. Above a full bar nothing is missing, so the surplus stays as it is.
    int64_t missing = std::max(mostActionPoints(hero) - hero.actionPoints, 0);
    return sumOf(hero.actionPoints, std::min((now_ - hero.lastAction) / secondsPerActionPoint, missing));
}

void Account::gainActionPoints(Hero& hero, int points) {
    int present = actionPoints(hero);
    // The point that is on its way keeps the time that it has waited. A full bar has none on its way.
    bool isFull = present >= mostActionPoints(hero);
    // With 10 points stored 1000 seconds ago, 13 are present: the time moves on by 900 seconds and
    // 100 remain waited. This must come before the next line, which overwrites the old points.
    hero.lastAction = isFull ? now_ : hero.lastAction + (present - hero.actionPoints) * secondsPerActionPoint;
    hero.actionPoints = sumOf(present, points);
}

bool Account::spendActionPoints(Hero& hero, int points) {
    if (points < 0 || points > actionPoints(hero)) return false;
    if (points == 0) return true;  // a full bar keeps its time, and is full at the next level, too
    // Stores the points that have come back before taking any. With 2 stored and 5 present,
    // spending 4 would otherwise leave -2.
    gainActionPoints(hero, 0);
    hero.actionPoints -= points;
    count(Deed::ActionPointsSpent, points);
    return true;
}

// ---- Quests

int Account::levelOf(int buildingId) const {
    const Building* building = findId(buildings, buildingId);
    return building ? building->finishedLevel() : 0;
}

std::vector<int> Account::questsWaitingFor(Deed deed, int subType) const {
    constexpr int lordPeriod = 4;
    std::vector<int> ids;
    for (const Value& id : tables_["QUEST_INFO"]["QuestTypes"][formatted("type_%03d", deed)].items()) {
        const Value& row = tables_.quest(id.toInt());
        // Of the lord's quests only the current one is open. Progress and claims aren't looked at
        // here, so finished quests are listed too.
        bool isOpen = row["PeriodType"].toInt() != lordPeriod || id.toInt() == lordQuest;
        if (isOpen && row["SubType"].toInt() == subType) ids.push_back(id.toInt());
    }
    return ids;
}

void Account::count(Deed deed, int64_t amount, int subType) {
    // Leaves early so that a deed of no amount doesn't begin quests, as `quest` would.
    if (amount <= 0) return;
    for (int id : questsWaitingFor(deed, subType)) quest(id).progress = sumOf(quest(id).progress, amount);
}

void Account::countClearedStage(int chapter, int stage) {
    static constexpr int deedOfChapter[] = {43, 44, 45, 48, 49, 50, 53, 54};
    count(Deed::StageCleared);
    // Chapter 4 counts as deed 48, for example. Chapters outside the list, such as the tutorial's
    // 0, count only as a cleared stage.
    if (chapter >= 1 && chapter <= std::ssize(deedOfChapter)) count(static_cast<Deed>(deedOfChapter[chapter - 1]));
    for (int id : questsWaitingFor(Deed::GivenStageCleared, 0)) {
        // The goal depends on the step the quest has reached. `standingOf` reads it without
        // storing anything, so only a matching stage begins the quest.
        const Value& goal = tables_.quest(id)["Items"][formatted("step_%03d", standingOf(id).step)];
        if (goal["SecondValue"].toInt() == chapter && goal["ThirdValue"].toInt() == stage) ++quest(id).progress;
    }
}

Quest Account::standingOf(int questId) const {
    const Quest* begun = findId(quests, questId);
    Quest standing = begun ? *begun : Quest{.id = questId};
    auto isMystery = [this](const Building& building) { return tables_.building(building.id)["Event"].toInt() > 0; };
    // For these types the account itself shows the progress. The larger of this and the stored
    // progress counts, so a stored 1 for type 52 survives leaving the guild.
    const std::pair<int, int> progressByType[] = {
        {20, gate.level},
        // Only the lord takes one that stands already. Other quests want a new one.
        {25, questId == lordQuest && std::ranges::any_of(buildings, isMystery)},
        {30, levelOf(Building::Wonder)},
        {31, levelOf(Building::HeroHall)},
        {32, levelOf(Building::House)},
        {33, levelOf(Building::ArmyOffice)},
        {34, levelOf(Building::GoldMine)},
        {35, levelOf(Building::Treasury)},
        {52, guild.id != 0},
        {55, level},
    };
    int type = tables_.quest(questId)["Type"].toInt();
    for (auto [shownType, progress] : progressByType)
        if (shownType == type) standing.progress = std::max(standing.progress, progress);
    return standing;
}

Quest& Account::quest(int questId) {
    Quest* begun = findId(quests, questId);
    return begun ? *begun : quests.emplace_back(Quest{.id = questId});
}

void Account::keepQuests() {
    // Writes down what `standingOf` reads from the account, for otherwise this progress would
    // vanish together with the building or guild.
    for (Deed deed : {Deed::MysteryBuilt, Deed::GuildJoined})
        for (int id : questsWaitingFor(deed, 0)) quest(id) = standingOf(id);
}

// ---- What account files leave out

/// To every record that has a key of its own, wherever the account stores it.
static void giveKeys(auto& stored, const auto& newKey) {
    // Goes through lists element by element and through records field by field, and stops at plain
    // values.
    if constexpr (std::ranges::range<decltype(stored)>) {
        for (auto& item : stored) giveKeys(item, newKey);
    } else if constexpr (requires { stored.fields(); }) {
        // Only keys that compare with 0 are meant. The key in `Stages` is a string, so it is left
        // alone.
        if constexpr (requires { stored.key == 0; })
            if (stored.key == 0) stored.key = newKey();
        std::apply([&](auto&... fields) { (giveKeys(fields, newKey), ...); }, stored.fields());
    }
}

void Account::fillIn(Item& item) const {
    // A value of 0 marks an item that is not filled in. Its grade and effect are then overwritten
    // as well, even if they were given.
    if (item.value != 0) return;
    const Value& row = tables_.item(item.id);
    item.grade = row["Rank"].toInt();
    item.value = row["ValueRange"].toInt();  // "60 ~ 90" counts as its first number
    item.effect = row["UniqueEquipValue"].toInt();
}

void Account::fillIn() {
    giveKeys(*this, [this] { return newKey(); });
    for (Item& item : items) fillIn(item);
    // An account given at level 10 with no experience would otherwise have to earn that of all
    // earlier levels again before rising.
    experience = std::max(experience, tables_.experienceFor(level));
    for (const Value::Entry& skill : tables_.building(Building::Gate)["SKInfo"].entries())
        if (!findId(gate.skills, Tables::idOf(skill))) gate.skills.push_back({.id = Tables::idOf(skill)});
    std::ranges::sort(gate.skills, {}, &GateSkill::id);
    lastSeen = lastSeen == Time() ? now_ : lastSeen;
}

}  // namespace Server
