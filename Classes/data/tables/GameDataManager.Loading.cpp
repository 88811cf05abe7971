/*
 * Fills the game's tables from their data files and prepares the texts to show. loadTables resets
 * lists and flags, reads the two binary row files, then sends each listed file through
 * addDataWithFile and addDataWithBuf to addData. There, sources() tells which section of a file
 * goes into which table, after defaults for absent sections are added. applyXMLLocalize comes
 * after loading, since it builds the shown values from the loaded ones. Both steps drop the typed
 * army and equipment rows, which would otherwise be out of date.
 */
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/tables/GameDataTables.h"
#include "Classes/data/tables/RecordKey.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "engine/base/Log.h"
#include "engine/data/Bytes.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <algorithm>
#include <map>

namespace {

struct TableFile {
    const char* name;
    // Selects the entries of sources() that apply to the file.
    TableKind kind;
};

// Of the three with objects, a later one may replace records of an earlier one.
constexpr TableFile tableFiles[] = {
    {"OBJDAT.DAT", TableKind::Objects},
    {"SHOPDAT.DAT", TableKind::Objects},
    {"MEDALSHOP.DAT", TableKind::Objects},
    {"HERO_INFO.DAT", TableKind::Heroes},
    {"SOLDIER_INFO.DAT", TableKind::Armies},
    {"Equip_INFO.DAT", TableKind::Equipment},
    {"ITEM_INFO.DAT", TableKind::ResourceItems},
    {"STAGE.DAT", TableKind::Stages},
    {"TUTORIAL_INFO.DAT", TableKind::Tutorial},
    {"GUILD_INFO.DAT", TableKind::Guild},
    {"ATTRIBUTE_INFO.DAT", TableKind::Attributes},
    {"CUSTOMIZE_WEAPON_INFO.DAT", TableKind::WeaponCustomising},
    {"WEAPON_OPTION_INFO.DAT", TableKind::WeaponOptions},
    {"RESOURCE_GUIDE_INFO.DAT", TableKind::ResourceGuide},
    {"ATTENDANCE_REWARD_INFO.DAT", TableKind::Attendance},
    {"QUEST_INFO.DAT", TableKind::Quests},
    {"COLLECT_INFO.DAT", TableKind::Collections},
    {"GUILD_DAILYDUNGEON_INFO.DAT", TableKind::GuildDailyDungeon},
    {"GUILD_EMBLEM_INFO.DAT", TableKind::GuildEmblem},
    {"GUILD_GACHA_ITEM_INFO.DAT", TableKind::GuildDraws},
    {"GUILD_RAID_INFO.DAT", TableKind::GuildRaid},
    {"GUILD_SKILL_INFO.DAT", TableKind::GuildSkills},
    {"GUILD_STORE_SKILL_INFO.DAT", TableKind::GuildStoreSkills},
    {"SECRET_SHOP.DAT", TableKind::SecretShop},
    {"ROULETTE_INFO.DAT", TableKind::Roulette},
};

/// The whole records of a file without a header.
template <class Row>
void readRows(const char* name, size_t rowBytes, std::vector<Row>& rows, Row (*readRow)(ByteReader&)) {
    // Returns before the clear below, so a missing file leaves the rows of an earlier load in
    // place.
    if (!Files::exists(name)) return reportMissing("table", name);
    std::string file = Files::read(name);
    ByteReader reader(file);
    // Rows are read while a whole one remains, so a cut-off end is ignored: 20 bytes with 9-byte
    // rows give two rows. rowBytes must equal what readRow consumes, or the check no longer guards
    // the reads.
    rows.clear();
    while (reader.canHold(1, rowBytes)) rows.push_back(readRow(reader));
}

}  // namespace

/// Which part of a file becomes which table.
struct GameDataManager::Source {
    TableKind kind;
    const char* key;  // "" for the whole file
    // A pointer to member, so one loop can fill or localise different tables through
    // `tables.get()->*source.table`.
    Tables::Table Tables::*table;
    // AsTheyAre keeps applyXMLLocalize away from the table.
    enum Texts : uint8_t { Localised, AsTheyAre } texts = Localised;
};

// A kind may have several entries, one for each section of its file. The sections "dwIDs" and
// "Exptable" are not listed, because addObjects merges them by hand. A new table needs an entry
// here to be loaded and localised.
const std::vector<GameDataManager::Source>& GameDataManager::sources() {
    // Allocated once and not destroyed, so the list stays usable while other static objects are
    // torn down at exit.
    static const auto& sources = *new std::vector<Source>{
        {TableKind::Objects, "Acting", &Tables::acting},
        {TableKind::Objects, "events", &Tables::events},
        {TableKind::Objects, "Tech", &Tables::wonders},
        {TableKind::Objects, "ExtraSlotPrice", &Tables::extraSlotPrices, Source::AsTheyAre},
        {TableKind::Objects, "Mileage", &Tables::mileage, Source::AsTheyAre},
        {TableKind::Objects, "RouletteMileage", &Tables::rouletteMileage, Source::AsTheyAre},
        {TableKind::Objects, "PackageInfo", &Tables::packages, Source::AsTheyAre},
        {TableKind::Heroes, "heroID", &Tables::heroes},
        {TableKind::Heroes, "Skills", &Tables::heroSkills},
        {TableKind::Heroes, "Enchant", &Tables::heroEnchants},
        {TableKind::Heroes, "Defense", &Tables::heroDefense, Source::AsTheyAre},
        {TableKind::Armies, "SoldierID", &Tables::armies},
        {TableKind::Armies, "Enchant", &Tables::armyEnchants},
        {TableKind::Armies, "Skills", &Tables::armySkills},
        {TableKind::Armies, "OptionTierCost", &Tables::armyOptionTierCosts},
        {TableKind::Armies, "TranscendenceCost", &Tables::transcendence, Source::AsTheyAre},
        {TableKind::Armies, "ArmyRankSelectCost", &Tables::rankSelectCosts, Source::AsTheyAre},
        {TableKind::Armies, "EquipReleasePrice", &Tables::equipReleasePrices, Source::AsTheyAre},
        {TableKind::Armies, "EquipSlotUnlockPrice", &Tables::equipSlotUnlockPrices, Source::AsTheyAre},
        {TableKind::Armies, "EquipPlusValue", &Tables::equipPlusValues, Source::AsTheyAre},
        {TableKind::Equipment, "EquipID", &Tables::equipment},
        {TableKind::Equipment, "Enchant", &Tables::equipEnchants},
        {TableKind::Equipment, "OptionTierCost", &Tables::equipOptionTierCosts},
        {TableKind::ResourceItems, "ResourceID", &Tables::resources},
        {TableKind::ResourceItems, "MakeResourceID", &Tables::makeResources},
        {TableKind::Stages, "", &Tables::stages},
        {TableKind::Tutorial, "", &Tables::tutorial},
        {TableKind::Guild, "", &Tables::guild},
        {TableKind::Attributes, "", &Tables::attributes},
        {TableKind::WeaponOptions, "", &Tables::weaponOptions},
        {TableKind::WeaponCustomising, "", &Tables::customizeWeapons},
        {TableKind::ResourceGuide, "", &Tables::resourceGuide},
        {TableKind::GuildSkills, "", &Tables::guildSkills},
        {TableKind::GuildStoreSkills, "", &Tables::guildStoreSkills},
        {TableKind::GuildDraws, "", &Tables::guildGachaItems},
        {TableKind::Attendance, "", &Tables::attendanceRewards},
        {TableKind::GuildRaid, "", &Tables::guildRaid},
        {TableKind::Quests, "Quests", &Tables::quests},
        {TableKind::Quests, "QuestTypes", &Tables::questTypes},
        {TableKind::Quests, "RewardInfos", &Tables::questRewards},
        {TableKind::Quests, "LordQuests", &Tables::lordQuests},
        {TableKind::GuildEmblem, "", &Tables::guildEmblems},
        {TableKind::GuildDailyDungeon, "", &Tables::guildDailyDungeon},
        {TableKind::Collections, "Collect", &Tables::collections},
        {TableKind::SecretShop, "IDs", &Tables::secretItems, Source::AsTheyAre},
        {TableKind::SecretShop, "priceInfo", &Tables::secretItemPrices, Source::AsTheyAre},
        {TableKind::Roulette, "Items", &Tables::roulette},
    };
    return sources;
}

// Empties what addObjects appends to. Without this, a second load would list the store's objects
// twice and double the experience table.
void GameDataManager::initDataManager() {
    for (std::vector<int>& list : tables->storeLists) list.clear();
    tables->experience.clear();
}

void GameDataManager::loadTables() {
    initDataManager();
    // Reset before any file is read, because addDataWithBuf can only turn these flags for the
    // worse.
    hasDamagedTable_ = false;
    isPlayable_ = true;
    loadArmyCollectionTable();
    loadArmyCollectRewardTable();
    for (const TableFile& file : tableFiles) addDataWithFile(file.name, file.kind);
}

void GameDataManager::loadArmyCollectionTable() {
    // A row takes 4 + 4 + 1 = 9 bytes.
    readRows<stArmyCollectionTable>("ArmyCollectionTable.sfc", 9, tables->armyCollectionRows, [](ByteReader& reader) {
        // Braces evaluate the reads from left to right, in the file's order; as arguments in
        // parentheses they could run in another order.
        return stArmyCollectionTable{reader.read<int32_t>(), reader.read<int32_t>(), reader.read<uint8_t>()};
    });
    tables->armyCollectionPlaces.clear();
    // The place advances even when the pair is already known, so it stays in step with the rows,
    // and the first of equal pairs wins: (5,1), (5,1), (6,2) give places 0 for (5,1) and 2 for
    // (6,2).
    for (int place = 0; const stArmyCollectionTable& row : tables->armyCollectionRows)
        tables->armyCollectionPlaces.try_emplace({row.armyId, row.grade}, place++);
}

void GameDataManager::loadArmyCollectRewardTable() {
    readRows<stArmyCollectRewardTable>(
        "ArmyCollectionRewardTable.sfc", 16, tables->armyCollectRewardRows, [](ByteReader& reader) {
            // The first 4 of the 16 bytes are not kept, but must be passed over to reach the three
            // numbers.
            reader.skip(4);
            return stArmyCollectRewardTable{reader.read<int32_t>(), reader.read<int32_t>(), reader.read<int32_t>()};
        });
}

void GameDataManager::addDataWithFile(std::string_view name, TableKind kind) {
    // The ending decides the route: .DAT files are unscrambled and checked for damage, while
    // others are read as plain property lists and do not touch the damage flags.
    if (name.ends_with(".DAT"))
        addDataWithBuf(ScrambledFile::readTable(name), kind, name);
    else
        addData(readPropertyList(Files::read(name), name), kind);
}

void GameDataManager::addDataWithBuf(std::string_view propertyList, TableKind kind, std::string_view file) {
    Value root = propertyList.empty() ? Value() : readPropertyList(propertyList, file);
    // Text that does not give a map goes no further, so the tables keep what they held before.
    if (root.isMap()) return addData(std::move(root), kind);
    // A damaged file is as good as none.
    const bool isNeeded = file == "OBJDAT.DAT";
    // A file that is simply absent does not count as damaged, except OBJDAT.DAT, which is needed.
    // The flag is only ever added to, so later good files do not hide an earlier bad one.
    hasDamagedTable_ |= isNeeded || Files::exists(file);
    isPlayable_ &= !isNeeded;
}

void GameDataManager::addData(Value root, TableKind kind) {
    // The defaults must be in the root before the loop below copies its sections into the tables.
    if (kind == TableKind::Objects) addObjects(root);
    if (kind == TableKind::Heroes) addHeroDefaults(root);
    if (kind == TableKind::Armies) addArmyDefaults(root);
    // Loading replaces the whole stage table, so a file without this section would lose the one
    // already loaded; it is carried over first.
    if (kind == TableKind::Stages && !root.has("TIMEATTACK_DATA"))
        root.set("TIMEATTACK_DATA", tables->stages.loaded["TIMEATTACK_DATA"]);

    for (const Source& source : sources()) {
        if (source.kind != kind) continue;
        // An empty key takes the whole root as the table.
        const Value& table = *source.key ? root[source.key] : root;
        // The files with objects share their tables: each brings some of them.
        if (kind != TableKind::Objects || !table.empty()) (tables.get()->*source.table).load(table);
    }
    // These rows are made from the tables just replaced.
    tables->armyRows.reset();
    tables->equipRows.reset();
}

void GameDataManager::addObjects(const Value& root) {
    const std::vector<Value::Entry>& added = root["dwIDs"].entries();
    // Starts from the loaded records, not the shown ones, so translated texts do not get into the
    // raw data. The new records go after the old.
    std::vector<Value::Entry> objects = tables->objects.loaded.entries();
    objects.insert(objects.end(), added.begin(), added.end());
    tables->objects.load(Value::mapOf(std::move(objects)));

    // For each store type, id to sort place. The map puts ids in ascending order and keeps the
    // first of equal ones.
    std::array<std::map<int, int>, Tables::storeTypes> placeOfId;
    for (const auto& [key, object] : added) {
        const Value* type = object.find("storetype");
        // Objects without a store type, or with one out of range, are in no list but remain in the
        // objects table.
        if (type && type->toInt() >= 0 && type->toInt() < Tables::storeTypes)
            placeOfId[type->toInt()].emplace(RecordKey::numberOf(key), object["sort"].toInt());
    }
    for (int type = 0; type < Tables::storeTypes; ++type) {
        std::vector<std::pair<int, int>> ids(placeOfId[type].begin(), placeOfId[type].end());
        bool hasOwnOrder = type == 5 || type == 10;
        // Types 5 and 10 go by "sort", and the stable sort leaves ties in id order: ids 3, 7, 9
        // with places 2, 2, 1 become 9, 3, 7. Other types stay in id order.
        if (hasOwnOrder) std::ranges::stable_sort(ids, {}, &std::pair<int, int>::second);
        // Appended, so the order holds within one file, and a later file's objects follow those of
        // an earlier one.
        for (auto [id, place] : ids) tables->storeLists[type].push_back(id);
    }

    for (const Value& experience : root["Exptable"].items()) tables->experience.push_back(experience.toInt());
}

void GameDataManager::addHeroDefaults(Value& root) {
    // All or nothing: a file that has the section at all gets neither default.
    if (root.has("Defense")) return;
    root.set({"Defense", "PlunderTime"}, Value::map({{"Min", 10}, {"Max", 30}, {"Division", 2}}));
    root.set({"Defense", "WallHP"}, Value::map({{"Min", 25}, {"Max", 100}, {"Division", 2}}));
}

void GameDataManager::addArmyDefaults(Value& root) {
    auto add = [&root](const char* key, Value value) {
        // A section from the file wins whole; defaults are not mixed into it.
        if (!root.has(key)) root.set(key, std::move(value));
    };
    auto steps = [](int count, int step) {
        Value list = Value::list();
        // steps(5, 100) gives 100, 200, 300, 400, 500.
        for (int i = 1; i <= count; ++i) list.add(i * step);
        return list;
    };
    add("ArmyRankSelectCost", steps(5, 100));
    add("EquipReleasePrice", steps(8, 100));
    add("EquipSlotUnlockPrice", steps(8, 100));

    Value costs;
    // From 100,000 gold and 10 crests for the first step to 500,000 and 50 for the fifth.
    for (int i = 1; i <= 5; ++i) costs.add(Value::map({{"Gold", i * 100'000}, {"Crest", i * 10}}));
    add("TranscendenceCost", Value::map({{"LimitLevel", 60}, {"CostList", costs}}));

    auto factors = [](float factor) {
        return Value::map({{"AP", factor}, {"DP", factor}, {"HP", factor}, {"Option", factor}});
    };
    add("EquipPlusValue", Value::map({{"Normal", factors(0.5f)}, {"Nobless", factors(1.0f)}}));

    // Keys are collected first, since setting values in root while walking its entries could upset
    // the walk.
    std::vector<std::string> withoutTranscendence;
    for (const auto& [key, army] : root["SoldierID"].entries())
        if (!army.has("Transcendence")) withoutTranscendence.push_back(key);
    for (const std::string& key : withoutTranscendence) root.set({"SoldierID", key, "Transcendence", "AdvenCrest"}, 12);
}

void GameDataManager::applyXMLLocalize() {
    auto localise = [](Tables::Table& table) {
        // Starts again from the loaded texts each time, so changing the language does not try to
        // translate texts already translated.
        table.shown = table.loaded;
        Utility::CStringFormatter::applyXMLLocalizeForMap(table.shown);
    };
    // Has no entry in sources(), so the loop below would miss it.
    localise(tables->objects);
    for (const Source& source : sources())
        if (source.texts == Source::Localised) localise(tables.get()->*source.table);
    tables->armyRows.reset();
    tables->equipRows.reset();
}
