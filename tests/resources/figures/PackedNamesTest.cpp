/*
 * Checks that the finished pack holds the file and picture names that the game puts together from
 * numbers in its tables. Before the first test, the suite collects the paths under both pack
 * folders and the frame names inside the sheets into one shared set, then loads the tables. The
 * tests take ids, counts and fields from those tables, format them into names and look each name
 * up in the set. One test works the other way round and walks the table files for texts that look
 * like file names.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>
#include <unordered_set>

namespace fs = std::filesystem;

namespace {

using Numbers = std::vector<int>;

// Both ends are included: between(1, 4) gives 1, 2, 3, 4. With last below first the list is empty,
// which expectEach reports as a failure when it comes as the first list.
Numbers between(int first, int last) {
    Numbers numbers;
    for (int number = first; number <= last; ++number) numbers.push_back(number);
    return numbers;
}

/// The number in "ID_012" or "id_12".
int numberOf(std::string_view key) {
    // Without a digit find_first_of gives npos, and substr would throw for it. The min turns that
    // into the key's length, so an empty text is converted instead.
    return Value(key.substr(std::min(key.find_first_of("0123456789"), key.size()))).toInt();
}

// Tables are keyed by text such as "ID_012" or directly by integers. Both kinds of entries are
// read, so callers needn't know which one a table uses.
Numbers keysOf(const Value& table) {
    Numbers numbers;
    for (const auto& [key, row] : table.entries()) numbers.push_back(numberOf(key));
    for (const auto& [key, row] : table.intEntries()) numbers.push_back(key);
    return numbers;
}

/// Of each row, whether they stand in a list or a map.
Numbers fieldsOf(const Value& rows, std::string_view field) {
    Numbers numbers;
    for (const Value& row : rows.items()) numbers.push_back(row[field].toInt());
    for (const auto& [key, row] : rows.entries()) numbers.push_back(row[field].toInt());
    return numbers;
}

/// The game names much by numbers of its tables. Each such name has to be in the finished pack.
class PackedNamesTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // The folders must be set before the loop below, because Files::read gets names relative
        // to them.
        Files::setSearchFolders({PACK_FOLDER "/packs", PACK_FOLDER "/app"});
        Files::forgetLookups();
        for (const char* part : {"/packs", "/app"}) {
            fs::path folder = std::string(PACK_FOLDER) + part;
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
                // The name is relative to its pack folder, as the game asks for it:
                // "/packs/Images/a.png" becomes "Images/a.png". Files of both folders land in the
                // same set, so a test doesn't tell where a name was found.
                std::string name = entry.path().lexically_relative(folder);
                names.insert(name);
                if (!name.ends_with(".plist")) continue;
                const Value sheet = readPropertyList(Files::read(name));
                // Pictures inside a sheet are no files of their own, so their frame names are
                // added next to the paths. A property list without frames adds only its own path.
                for (const auto& [frame, place] : sheet["frames"].entries()) names.insert(frame);
            }
        }
        // Has to come before loadTables, which can't read the tables without the key.
        Deployment::load();  // has the tables' key
        GameDataManager::destroyInstance();
        GameDataManager::getInstance()->loadTables();
    }
    // The set and the table instance are static and would outlive the suite, so both are cleared
    // for the suites that run after it.
    static void TearDownTestSuite() {
        Files::setSearchFolders({});
        GameDataManager::destroyInstance();
        names.clear();
    }

    static void expectIt(const std::string& name) { EXPECT_TRUE(names.contains(name)) << name; }
    // Tries each number with each second value. The default {0} lets the inner loop run once for
    // patterns with a single placeholder, which leave the second value unused. An empty list of
    // numbers fails, since a misspelt field or an empty table would otherwise pass without one
    // check.
    static void expectEach(std::string_view pattern, const Numbers& numbers, const Numbers& seconds = {0}) {
        EXPECT_FALSE(numbers.empty()) << pattern;
        for (int number : numbers)
            for (int second : seconds) expectIt(formatted(pattern, number, second));
    }

    /// Whatever is called like a file, at any depth.
    static void expectFilesNamedIn(const Value& table) {
        // A value is checked by its own text, then the items of a list and the values of a map are
        // visited the same way. Map keys are not looked at. The recursion ends at values that hold
        // no others.
        const std::string& text = table.text();
        if (text.ends_with(".png") || text.ends_with(".plist") || text.ends_with(".ogg")) expectIt(text);
        for (const Value& item : table.items()) expectFilesNamedIn(item);
        for (const auto& [key, item] : table.entries()) expectFilesNamedIn(item);
    }

    static inline std::unordered_set<std::string> names;
};

TEST_F(PackedNamesTest, Cards) {
    // The ends of the noble range belong to it. An ordinary card needs grades 0 to 5, a noble one
    // also 6 to 8: id 501 asks for war_unit_Icon501_0.png up to war_unit_Icon501_8.png, as %02d is
    // only a least width.
    constexpr int firstNoble = 501, lastNoble = 599, lastNormalGrade = 5, lastGrade = 8;
    const Value& armies = tables().getArmyAllData();
    const Numbers ids = keysOf(armies);
    Numbers nobles;
    std::ranges::copy_if(ids, std::back_inserter(nobles), [](int id) { return id >= firstNoble && id <= lastNoble; });

    expectEach("war_unit_Icon%02d.png", ids);
    expectEach("war_unit_Icon%02d_%d.png", ids, between(0, lastNormalGrade));
    expectEach("war_unit_Icon%02d_%d.png", nobles, between(lastNormalGrade + 1, lastGrade));
    expectEach("ui_icon_unit_attibute_%02d.png", fieldsOf(armies, "SoldierType"));
    // Runs once for each noble, so a noble whose SkInfo has no rows fails by itself instead of
    // being hidden among the others.
    for (int id : nobles)
        expectEach("Images/DetailLayer/SoldierSkill_%02d.png", fieldsOf(tables().getArmyData(id)["SkInfo"], "ID"));
    for (const char* pattern : {"ui_card_bg_%02d.png", "ui_unit_rank_%02d.png", "ui_unit_rank_%02d_a.png"})
        expectEach(pattern, between(0, lastGrade));
    // Attributes count from 0, so the last number is one less than their count.
    expectEach("Images/DetailLayer/01_c_unit_infopop_character_icon%02d.png",
               between(0, tables().getAttributeData().size() - 1));
}

/// Only what was made for one army alone shines around it, and the bosses of a guild war do.
TEST_F(PackedNamesTest, Auras) {
    Numbers owners = fieldsOf(tables().getAllItemData(), "UniqueEquipArmyId");
    // A 0 stands in rows that belong to no single army, and there is no aura to look for. If only
    // zeros were there, the list would be empty and expectEach would fail.
    std::erase(owners, 0);
    expectEach("WarUnit%03d_aura.json", owners);
    expectEach("WarUnit%03d_aura.json", fieldsOf(tables().getGuildDailyDungeonData()["StageID"], "ArmyID"));
}

TEST_F(PackedNamesTest, HeroesAndTheirThings) {
    const Numbers heroes = between(1, tables().getMaxHeroData());
    for (const char* pattern : {"ui_sp_skill_icon_%02d.png", "ui_selecthero%02d.png", "HeroUnit%02d.json"})
        expectEach(pattern, heroes);
    // Four faces for each hero: hero 1 needs ui_face_01_01.png to ui_face_01_04.png.
    expectEach("ui_face_%02d_%02d.png", heroes, between(1, 4));
    for (int hero : heroes)
        expectEach("ui_skill_icon_%02d.png", fieldsOf(tables().getHeroData(hero)["Skills"]["Sk_ID"], "ID"));

    const Value& items = tables().getAllItemData();
    expectEach("item_icon_%04d.png", keysOf(items));
    expectEach("ui_item_rank_%02d.png", fieldsOf(items, "Rank"));
    // The weapons lie two maps deep, by hero and then by people. Each innermost group is checked
    // on its own, so an empty one is noticed.
    for (const auto& [hero, peoples] : tables().getCustomizeWeaponData().entries())
        for (const auto& [people, weapons] : peoples.entries()) expectEach("Mitem_%04d.png", fieldsOf(weapons, "ID"));
    expectEach("Images/WeaponLayer/08_specialitem_character%02d.png",
               fieldsOf(tables().getWeaponOptionData(), "OptionIconType"));
}

TEST_F(PackedNamesTest, GuildsStagesAndOffers) {
    const Numbers skills = between(1, tables().getGuildSkillData().size());
    expectEach("Images/GuildLayer/GuildSkillLayer/guild_skill_img%02d.png", skills);
    expectEach("Images/GuildLayer/GuildStoreLayer/guild_store_skill%02d.png",
               between(1, tables().getGuildStoreSkillData().size()));
    const Value& emblems = tables().getGuildEmblemData();
    // Names are compared whole. These patterns have no ending, so a frame called the same with
    // ".png" behind it would not do.
    for (const char* pattern : {"09_a_emblem_fr%02d", "09_a_emblem_a_bg%02d", "09_a_emblem_frame%02d"})
        expectEach(pattern, keysOf(emblems["EmblemFrameId"]));
    for (const char* pattern : {"09_a_emblem_mark_a%02d.png", "09_a_emblem_list_mark%02d"})
        expectEach(pattern, keysOf(emblems["EmblemMarkId"]));
    expectEach("10_a_guildbattle_stagetitle%02d.png", between(1, tables().getGuildDailyDungeonDataSize()));

    // The last chapter looked for is one below the count: a count of 10 gives chapters 1 to 9.
    const Numbers chapters = between(1, tables().getChapterDestoryCount() - 1);
    expectEach("stageMap_%02d_%02d.png", chapters, {1, 2});
    // Formatted twice. The first pass puts in the letter and turns %%02d into %02d, giving
    // "06_c-1_chap%02d_a.png" for "a"; expectEach then fills in the chapter.
    for (const char* look : {"a", "b", "c"}) expectEach(formatted("06_c-1_chap%%02d_%s.png", look), chapters);

    expectEach("bm_%02d.png", fieldsOf(tables().getPackageInfo(), "imageID"));
    expectEach("bm_btn_%d.png", fieldsOf(tables().getPackageInfo(), "imageID"));
    const Value& gate = tables().GameDataByName(5004);
    expectEach("ui_gate_skill%02d.png", keysOf(gate["SKInfo"]));
    // The list holds plain numbers and not rows, so fieldsOf doesn't fit and each look is passed
    // on as a list of one.
    for (const Value& look : gate["ImageUpgade"].items())
        for (const char* pattern : {"WarWallAni%02d.json", "UI_Wall_%02d.png"}) expectEach(pattern, {look.toInt()});
}

TEST_F(PackedNamesTest, BuildingsInEveryAge) {
    // Not each id in this range has a building; the gaps give an empty value and are skipped.
    for (int id = 1001; id < 6000; ++id) {
        const Value& building = tables().GameDataByName(id);
        if (building.empty()) continue;
        // Look 1 is needed even if neither list names it. The set drops duplicates: lists 1, 2, 3
        // and 3, 4 give the looks 1 to 4.
        std::set<int> looks{1};
        for (const char* list : {"ImageUpgade", "ImageAnimation"})
            for (const Value& look : building[list].items()) looks.insert(look.toInt());
        // GetObjectName is given only the id and the look, so age and civil are set in the shared
        // game state itself. Four ages and three values of civil make 12 names for each look.
        for (game().age = 1; game().age <= 4; ++game().age)
            for (game().civil = 1; game().civil <= 3; ++game().civil)
                for (int look : looks) {
                    expectIt(game().GetObjectName(id, look));
                    // Only a building with a "reverse" above 0 has a mirrored look, and that needs
                    // a picture in each age as well.
                    if (int other = building["reverse"].toInt(); other > 0)
                        expectIt(game().GetObjectName(id, look, CGlobalData::MirroredLook{other}));
                }
    }
}

TEST_F(PackedNamesTest, WhateverTheTablesNameThemselves) {
    int count = 0;
    for (const fs::directory_entry& entry : fs::directory_iterator(PACK_FOLDER "/packs")) {
        if (entry.path().extension() != ".DAT") continue;
        // Adds the table's file name to a failure, which would otherwise show only the name that
        // is missing.
        SCOPED_TRACE(entry.path().filename());
        // The table files are scrambled, so this relies on the key that SetUpTestSuite has loaded.
        expectFilesNamedIn(readPropertyList(ScrambledFile::readTable(entry.path().filename().string())));
        ++count;
    }
    // Without this, a folder with no table files would pass, because the loop would have checked
    // nothing.
    EXPECT_GT(count, 20);
}

}  // namespace
