/*
 * Enters a village once for each listed pair of age and civilisation and expects the ground
 * picture and the one behind it that belong to that pair. Both values are set in the server's
 * world before the client loads it.
 */
#include "engine/data/Format.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

namespace {

struct Land {
    int age;
    int civil;
    int ground;
    int groundBack;
};
// GoogleTest finds this by its name and type and prints the pair in a failure instead of the
// struct's raw bytes.
void PrintTo(const Land& land, std::ostream* out) { *out << "age " << land.age << " civil " << land.civil; }

/// The run also fails on every picture or figure that the pack lacks.
class LandscapeTest : public PlayedVillageTest, public testing::WithParamInterface<Land> {};

TEST_P(LandscapeTest, GoesByAgeAndCivilisation) {
    const Land land = GetParam();
    enter("Attacked", [&](Server::World& world) {
        world.account.age = land.age;
        world.account.civil = land.civil;
    });
    EXPECT_TRUE(
        play(formatted("expect map%02d_ground.png\nexpect map%02d_ground_back.png", land.ground, land.groundBack)));
}

INSTANTIATE_TEST_SUITE_P(All, LandscapeTest,
                         testing::Values(Land{1, 2, 0, 0}, Land{2, 1, 3, 3}, Land{2, 2, 2, 2}, Land{2, 3, 1, 1},
                                         Land{3, 1, 6, 3}, Land{3, 2, 5, 2}, Land{3, 3, 4, 1}, Land{4, 1, 9, 3},
                                         Land{4, 2, 8, 2}, Land{4, 3, 7, 7}));

}  // namespace
