/*
 * Prices and ends the timed work on buildings. A timer is the building's start and seconds
 * measured against world.now; endWork clears it, and endUnreportedWork sweeps the village for
 * constructions that have run out.
 */
#include "localserver/world/Construction.h"

#include "localserver/wire/VillageLists.h"
#include "localserver/world/World.h"

namespace Server {

using Stored::Building;

int finishPrice(int64_t secondsLeft) {
    struct Band {
        int64_t after;
        int price;
        int secondsPerCash;
    };
    // Longest first, as the first band that is exceeded counts. Two hours cost 150 + 3600 / 50 =
    // 222; exactly one hour still falls into the minutes' band, 10 + 3540 / 25 = 151.
    static constexpr Band bands[] = {{day, 1800, 115}, {hour, 150, 50}, {minute, 10, 25}};
    for (const auto& [after, price, secondsPerCash] : bands)
        if (secondsLeft > after) return price + static_cast<int>((secondsLeft - after) / secondsPerCash);
    return secondsLeft < 4 ? 0 : 10;
}

// Negative once the time is over, which finishPrice takes as free.
int64_t secondsLeft(const Building& building, Time now) { return building.start + building.seconds - now; }

// Leaves the level alone. Each call pays the experience again, so it must come once for each work.
void endWork(Building& building, World& world) {
    building.state = Building::Idle;
    building.start = world.now;
    building.seconds = 0;
    building.stored = 0;
    building.worker = 0;
    world.account.gainExperience(world.tables.building(building.id)["Exp"].toInt());
}

bool risesUnreported(const Building& building) {
    VillageList list = listFor(building);
    return building.state == Building::Constructing && list != VillageList::Production && list != VillageList::Storage;
}

void endUnreportedWork(World& world) {
    // endWork makes the building idle, so the next sweep passes it over.
    for (Building& building : world.account.buildings)
        if (risesUnreported(building) && secondsLeft(building, world.now) <= 0) endWork(building, world);
}

}  // namespace Server
