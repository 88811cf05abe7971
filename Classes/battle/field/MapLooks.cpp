/*
 * Chooses the number of the battlefield for the current battle and looks up its colours and
 * pictures. battleMapNumber takes the number from the opponent's village, a fixed arena or the
 * stage record, and mapLookOf finds the row for it in the table that allLooks builds. Only the
 * number joins the two, so a new map needs a row here or it gets the plain look.
 */
#include "Classes/battle/field/MapLooks.h"

#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace {

using Names = std::vector<std::string>;

// Counts from 1 with two digits: "s_cloud_" and 3 give s_cloud_01.png to s_cloud_03.png.
Names numbered(std::string_view prefix, int count) {
    Names names;
    for (int n = 1; n <= count; ++n) names.push_back(formatted("%s%02d.png", prefix, n));
    return names;
}

Names named(std::string_view prefix, std::initializer_list<const char*> endings) {
    Names names;
    for (const char* ending : endings) names.push_back(formatted("%s%s.png", prefix, ending));
    return names;
}

// Rows are filled by position, in the order of MapLook's fields, and fields left out at the end
// stay empty: row 4 has no clouds, and row 109 needs an empty landmarks entry to reach its
// skyPicture. The row numbered -1 must stay last, because mapLookOf falls back on the last row.
std::vector<MapLook> allLooks() {
    // Each pair is the top and the bottom of a sky. Rows share them: changing blue or haze changes
    // maps 1, 5 and 101 and the plain one together.
    constexpr Color3 blue{89, 150, 205}, haze{204, 232, 236};
    constexpr Color3 lightBlue{139, 214, 237}, mist{220, 225, 228};
    constexpr Color3 teal{7, 140, 160}, sand{200, 207, 131};
    constexpr Color3 grey{162, 188, 207}, fog{227, 227, 230};
    return {
        {0,
         {93, 145, 244},
         {169, 217, 225},
         named("s_first_", {"01_object", "01", "02", "02_object", "03_object", "03"}),
         numbered("s_cloud_", 3),
         "",
         named("s_second_", {"01_object", "02_object"})},
        {1, blue, haze, numbered("as2_first_", 9), {"as2_cloud_01.png"}},
        {2, lightBlue, mist, numbered("u2_first_", 8), {"u2_cloud.png"}},
        {3, teal, sand,
         named("am_first_", {"01", "01_object_a", "01_object_b", "02", "02_object", "03", "03_object", "04", "05"}),
         numbered("am_cloud_", 3), "am_sun_01.png"},
        {4, lightBlue, mist, numbered("as3_first_", 9)},
        {5, blue, haze, numbered("u3_first_", 5)},
        {6,
         teal,
         sand,
         named("am3_first_", {"01", "02", "02_object_a", "02_object_b", "03", "03_object_a", "03_object_b", "04"}),
         {"am3_cloud_01.png"},
         "am3_sun_01.png"},
        {98, grey, fog, named("time_first_", {"01", "01_01", "02", "02_01", "03", "03_01", "04"}), {"cloud.png"}},
        {99, grey, fog, numbered("s_first_", 6)},
        {101, blue, haze, numbered("as2_ex_first_", 5), {"as2_cloud_01.png"}},
        {102, lightBlue, mist, numbered("u2_ex_first_", 6), {"u2_cloud.png"}},
        {103, teal, sand, numbered("am_first_", 6), numbered("am_cloud_", 3), "am_sun_01.png"},
        {104, {149, 147, 163}, {228, 235, 226}, numbered("as2_ex_first_", 5), {"as2_cloud_01.png"}},
        {105, {221, 109, 101}, {233, 214, 197}, numbered("u2_ex_first_", 6), {"u2_cloud.png"}},
        {106, {17, 110, 132}, {215, 190, 100}, numbered("am_first_", 6), numbered("am_cloud_", 3), "am_sun_01.png"},
        {107, {36, 57, 26}, {84, 84, 28}, numbered("as7_first_", 5), numbered("as7_cloud_", 2), "as7_moon.png"},
        {108, {25, 74, 104}, {104, 166, 197}, numbered("u8_first_", 7), numbered("u8_cloud_", 2), "u8_moon.png"},
        {109, {0, 0, 0}, {0, 0, 0}, numbered("am_first_", 6), {}, "am_sun.png", {}, "am9_sky.png"},
        {-1, blue, haze},
    };
}

/// The first age looks the same everywhere.
int mapOfVillage(int age, int civil) { return age == 2 ? civil : age == 3 ? civil + 3 : 0; }

}  // namespace

int battleMapNumber() {
    constexpr int arena = 99;
    BattleMode mode = game().battleInfo->battleMode;
    // Age 2 with civil 1 gives map 1, age 3 with civil 1 gives map 4, and an age other than 2 or 3
    // gives map 0.
    if (isAgainstPlayer(mode) || mode == BattleMode::GuildWar)
        return mapOfVillage(game().matchData->age, game().matchData->civil);
    // Modes other than the raid and the preview read stageInfo here, so it must be set before they
    // ask.
    return mode == BattleMode::GuildRaid || mode == BattleMode::TutorialPreview ? arena : game().stageInfo->mapNumber;
}

const MapLook& mapLookOf(int mapNo) {
    // Built at the first call and kept until the program ends, so the returned reference stays
    // valid between calls.
    static const std::vector<MapLook> looks = allLooks();
    auto found = std::ranges::find(looks, mapNo, &MapLook::mapNo);
    return found == looks.end() ? looks.back() : *found;
}
