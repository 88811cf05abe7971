/*
 * Draws armies and items from world.dice, so each draw moves the world's random state on. Both use
 * drawGrade, which climbs from the lowest grade.
 */
#include "localserver/world/Lottery.h"

#include "localserver/world/World.h"

namespace Server {

// From 0, 65% stay there, 22.75% end at 1, and about 0.5% reach 5. A lowest grade of 5 or more
// comes back unchanged.
static int drawGrade(World& world, int lowest) {
    constexpr int highest = 5, chanceOfMore = 35;
    int grade = lowest;
    while (grade < highest && world.dice.chance(chanceOfMore)) ++grade;
    return grade;
}

Stored::Army drawArmy(World& world, int lowestGrade) {
    // Those behind them are the tutorial's, the special ones, nobles and monsters.
    constexpr int commonArmies = 74;
    return {.id = world.dice.between(1, commonArmies), .grade = drawGrade(world, lowestGrade)};
}

Stored::Item drawItem(World& world, int lowestGrade) {
    constexpr int commonOfEachKind = 24, firstSpecialKind = 40'000;
    int grade = drawGrade(world, lowestGrade);
    std::vector<int> ids;
    for (const Value::Entry& row : world.tables["Equip_INFO"]["EquipID"].entries()) {
        int id = Tables::idOf(row);
        // The last three digits count within a kind: 3024 can be drawn, 3025 can't. The grade is
        // drawn first, so the table must have a row for each grade that may come, as pick needs a
        // list that isn't empty.
        if (id < firstSpecialKind && id % 1000 <= commonOfEachKind && row.value["Rank"].toInt() == grade)
            ids.push_back(id);
    }
    return {.id = world.dice.pick(ids)};
}

}  // namespace Server
