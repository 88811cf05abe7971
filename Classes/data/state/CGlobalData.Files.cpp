/*
 * Stores the account in a masked cache file, fills a new game from the starter village's file, and
 * keeps the ground's tiles in a compressed file of their own. An account file is a header with the
 * counts of its lists, followed by the lists without separators, so writer and reader depend on
 * the same order and record sizes. headerFields and optionFields describe their fields once for
 * both directions. The starter file has record sizes of its own, which readVillage and readCards
 * spell out. Loading empties the game's lists and refills them through the game's own setters.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/PackedFields.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <snappy.h>
#include <algorithm>

// ---- The account in one file. Its lists follow this, in the order of their counts.

struct AccountHeader {
    // The nickname takes this fixed width in the file, so the fields after it don't move with its
    // length.
    static constexpr size_t nicknameBytes = 25;
    std::string nickname;
    int64_t accountId = 0;
    uint32_t writtenAt = 0;
    uint8_t age = 1;
    uint8_t civil = 0;
    int level = 1;
    int64_t exp = 0;
    int battlePoints = 0;
    uint8_t wallLevel = 1;
    int64_t gold = 0;
    int64_t food = 0;
    int64_t cash = 0;
    std::array<int, 3> resources{};

    bool tutorialRuns = false;
    int tutorialStep = 0;
    int clearedStages = 0;
    int clearedDefenceStages = 0;
    int lastClearedChapter = -1;
    bool chapterCleared = false;
    // Carried along unread: loadTutorialDat puts it into accountFileBlock_ and SaveCache writes it
    // back.
    std::array<uint8_t, 52> block{};

    // The counts have 16 bits in the file, so a list can have up to 32'767 entries. For a count of
    // 0 or less, readRecords reads nothing.
    int16_t buildings = 0;
    int16_t decorations = 0;
    int16_t removedBuildings = 0;
    int16_t villagers = 0;
    int16_t heroes = 0;
    int16_t armies = 0;
    int16_t items = 0;
    int16_t battles = 0;
};

// With a FieldWriter this writes the header, with a FieldReader it fills it. The order and the
// types of the fields are therefore the file format itself: moving or widening one shifts what
// follows and makes existing files unreadable.
static void headerFields(auto& header, auto& packed) {
    packed.text(header.nickname, AccountHeader::nicknameBytes);
    packed(header.accountId);
    packed(header.writtenAt);
    packed(header.age);
    packed(header.civil);
    packed(header.level);
    packed(header.exp);
    packed(header.battlePoints);
    packed(header.wallLevel);
    packed(header.gold);
    packed(header.food);
    packed(header.cash);
    for (auto& count : header.resources) packed(count);
    packed(header.tutorialRuns);
    packed(header.tutorialStep);
    packed(header.clearedStages);
    packed(header.clearedDefenceStages);
    packed(header.lastClearedChapter);
    packed(header.chapterCleared);
    // Three bytes that belong to no field; without them the block and the counts would be read
    // from the wrong place.
    packed.gap(3);
    for (auto& byte : header.block) packed(byte);
    // The lists after the header come in this same order.
    for (auto* count : {&header.buildings, &header.decorations, &header.removedBuildings, &header.villagers,
                        &header.heroes, &header.armies, &header.items, &header.battles})
        packed(*count);
}

/// An army card has this many attributes in a file, used or not.
static constexpr int storedOptions = 5;

// Used by writeArmy and readCards, so both sides agree on an attribute's layout.
static void optionFields(auto& option, auto& packed) {
    packed(option.optionType);
    packed(option.slotIndex);
    packed(option.optionValue);
}

// ---- Writing

static AccountHeader headerOf(const CGlobalData& game) {
    // Everything but the block is filled in here; SaveCache adds that.
    AccountHeader header;
    header.nickname = game.nickname;
    header.accountId = CWebClient::getInstance()->accountId;
    // The device's clock, without the offset to the server's time.
    header.writtenAt = static_cast<uint32_t>(Clock::seconds());
    header.age = static_cast<uint8_t>(game.age);
    header.civil = static_cast<uint8_t>(game.civil);
    header.level = game.GetLevel();
    header.exp = game.GetExp();
    header.battlePoints = game.GetBattlePoint();
    header.wallLevel = static_cast<uint8_t>(game.GetWallLevel());
    header.gold = game.GetGold();
    header.food = game.GetFood();
    header.cash = game.GetCash();
    // Resources are numbered from 1 in the game and from 0 in the header.
    header.resources = {game.GetResource(1), game.GetResource(2), game.GetResource(3)};

    header.tutorialRuns = game.tutorialInfo->isRunning;
    header.tutorialStep = game.tutorialInfo->step;
    header.clearedStages = game.stageInfo->clearedStageCount;
    header.clearedDefenceStages = game.stageInfo->clearedDefenceStages;
    header.lastClearedChapter = game.stageInfo->lastClearedChapter;
    header.chapterCleared = game.stageInfo->chapterCleared;

    auto count = [](const auto& list) { return static_cast<int16_t>(list.size()); };
    header.buildings = count(game.buildings);
    header.decorations = count(game.decorations);
    header.removedBuildings = count(game.removedBuildingKeys);
    header.villagers = count(game.villagers);
    header.heroes = count(game.heroList);
    header.armies = count(game.armyList);
    header.items = count(game.equipItems);
    header.battles = count(game.battleLogs);
    return header;
}

static void writeObjects(const KeyedList<CObjectManager>& objects, ByteWriter& file) {
    for (const auto& object : objects) {
        // The flag comes right after its record, where readVillage also expects it.
        object->currentRecord().write(file);
        file.write(object->isServerData);
    }
}

static void writeArmy(const CArmyData& army, int attackSlot, ByteWriter& file) {
    ARMY_INFO record;
    record.armyId = static_cast<int16_t>(army.armyId);
    record.level = static_cast<uint8_t>(army.level);
    record.attackSlot = static_cast<uint8_t>(attackSlot);
    record.grade = static_cast<int16_t>(army.grade);
    record.armyKey = army.armyKey;
    record.exp = static_cast<int>(army.exp);
    record.write(file);

    FieldWriter packed(file);
    for (int i = 0; i < storedOptions; ++i) {
        _stArmyOption option;
        // Missing attributes are written with their default values and those beyond the fifth are
        // left out, so that an army takes the same number of bytes whatever it has.
        if (i < static_cast<int>(army.options.size())) option = army.options[i];
        // The position in the list replaces the slot that the attribute held, so the padding is
        // numbered as well.
        option.slotIndex = i;
        optionFields(option, packed);
    }
}

static void writeItem(const CEquipItem& item, ByteWriter& file) {
    EQUIPMENT_ITEM record;
    record.itemKey = item.itemKey;
    record.itemId = static_cast<int16_t>(item.itemId);
    record.grade = static_cast<uint8_t>(item.grade);
    record.wearerSlot = static_cast<uint8_t>(item.wearerSlot);
    record.baseValue = item.baseValue;
    record.wearerHeroId = item.wearerHeroId;
    record.level = item.level;
    record.write(file);
}

void CGlobalData::SaveCache() const {
    if (isQuiet) return;
    // The counts are taken from the same lists that are written below, with no change in between.
    // A list that is filtered while writing would no longer match its count.
    AccountHeader header = headerOf(*this);
    header.block = accountFileBlock_;
    ByteWriter file;
    FieldWriter packed(file);
    headerFields(header, packed);

    writeObjects(buildings, file);
    writeObjects(decorations, file);
    // Just the key of a removed building is known, so the other fields of its record keep their
    // defaults.
    for (int64_t key : removedBuildingKeys) {
        OBJECT_INFO removed;
        removed.objectKey = key;
        removed.write(file);
    }
    for (const auto& villager : villagers) villager->record.write(file);
    for (const auto& hero : heroList) {
        // Id and level are narrowed to two bytes each, the widths that readCards uses for a hero.
        packed.as<uint16_t>(hero->heroId);
        packed.as<uint16_t>(hero->level);
        packed(hero->isCurrent);
    }
    for (const auto& army : armyList) {
        // The seat is found by comparing pointers, so of two equal cards just the one in the team
        // gets it. It is stored counting from 1: the third seat becomes 3, and 0 means that the
        // army isn't in the team.
        auto seat = std::ranges::find(attackArmySlots, army.get(), &WeakPtr<CArmyData>::get);
        bool isSeated = seat != attackArmySlots.end();
        writeArmy(*army, isSeated ? static_cast<int>(seat - attackArmySlots.begin()) + 1 : 0, file);
    }
    for (const auto& item : equipItems) writeItem(*item, file);
    for (const auto& log : battleLogs)
        _stBATTLE_LOG{log->state, log->attackerName, log->plunderValue, log->emoticonId, log->battleTime}.write(file);

    std::string_view content(reinterpret_cast<const char*>(file.data().data()), file.size());
    // The setting is saved after the file was written, so a failed write doesn't announce a cache.
    if (!Files::write(Files::writableFolder() + "cache.dat", ScrambledFile::masked(content))) return;
    Settings::save("RVX_LOADCACHE", true);
}

// ---- The starter village, whose records are shorter

/// Hands over so many records of a size. One that isn't there in full ends the file.
static void readRecords(ByteReader& file, int count, size_t size, auto use) {
    for (; count > 0; --count) {
        // The record gets a reader of its own, so the file moves on by the full size even if the
        // callback reads less. A callback can't run into the next record either.
        ByteReader record(file.bytes(size));
        if (!file.ok()) return;
        use(record);
    }
}

// A run of bytes: its place in the whole record and its length. In the file the runs follow each
// other without gaps.
struct Stretch {
    size_t at;
    size_t bytes;
};
/// A village object of which only some stretches are stored; the rest is 0.
static OBJECT_INFO readObject(ByteReader& stored, std::initializer_list<Stretch> stretches) {
    std::array<uint8_t, OBJECT_INFO::packedSize> whole{};
    // With {12, 36} the next 36 stored bytes land at 12 to 47 of the record. The stretches have to
    // be listed in the order of the file and must end within packedSize.
    for (auto [at, bytes] : stretches) std::ranges::copy(stored.bytes(bytes), whole.begin() + at);
    OBJECT_INFO object;
    ByteReader reader(whole);
    object.read(reader);
    return object;
}

static void takeHeader(CGlobalData& game, const AccountHeader& header) {
    game.age = header.age;
    game.civil = header.civil;
    game.SetLevel(header.level);
    game.SetExp(header.exp);
    // Battle points, gold and cash start at fixed amounts, whatever the header says.
    game.SetBattlePoint(500);
    game.SetWallLevel(header.wallLevel);
    game.SetFood(header.food);
    game.SetGold(2000);
    game.SetCash(500);
    game.tutorialInfo->isRunning = header.tutorialRuns;
    game.tutorialInfo->step = header.tutorialStep;
    // The phase isn't part of the header, so it is set here.
    game.tutorialInfo->stepPhase = 1;
    game.stageInfo->clearedStageCount = header.clearedStages;
    game.stageInfo->clearedDefenceStages = header.clearedDefenceStages;
    game.stageInfo->lastClearedChapter = header.lastClearedChapter;
    game.stageInfo->chapterCleared = header.lastClearedChapter != 0;
}

static void readVillage(CGlobalData& game, const AccountHeader& header, ByteReader& file) {
    game.buildings.clear();
    // 57 bytes are the 8 + 36 + 12 of the stretches and one for the flag. Bytes 8 to 11 and 48 to
    // 51 of the building stay 0.
    readRecords(file, header.buildings, 57, [&game](ByteReader& stored) {
        OBJECT_INFO building = readObject(stored, {{0, 8}, {12, 36}, {52, 12}});
        game.SetObjectInfo(building, stored.read<bool>());
    });
    game.decorations.clear();
    readRecords(file, header.decorations, 57, [&game](ByteReader& stored) {
        OBJECT_INFO decoration = readObject(stored, {{0, 56}});
        game.SetObjectInfo(decoration, stored.read<bool>());
    });
    game.removedBuildingKeys.clear();
    // Nothing is taken from these records, but they have to be read to reach the villagers behind
    // them.
    readRecords(file, header.removedBuildings, 56, [](ByteReader&) {});

    game.villagers.clear();
    readRecords(file, header.villagers, 12, [&game](ByteReader& stored) {
        POPULATION_INFO villager;
        villager.villagerKey = 1;  // so there is never more than one
        // 9 skipped bytes, 2 for x and 1 for y make up the 12 of the record.
        stored.skip(9);
        villager.x = stored.read<int16_t>();
        villager.y = stored.read<uint8_t>();
        game.SetUnitInfo(villager);
    });
}

static void readCards(CGlobalData& game, const AccountHeader& header, ByteReader& file) {
    // Cleared before the list, so that it doesn't refer to a hero that has been removed.
    game.currentHero = nullptr;
    game.heroList.clear();
    readRecords(file, header.heroes, 5, [&game](ByteReader& stored) {
        int heroId = stored.read<uint16_t>();
        stored.skip(2);
        // Heroes start at level 60; the level in the file is the two bytes skipped above.
        game.SetCardInfo({heroId, 60, stored.read<uint8_t>()});
    });

    game.attackArmySlots = {};
    game.armyList.clear();
    readRecords(file, header.armies, 78, [&game](ByteReader& stored) {
        ARMY_INFO army;
        army.read(stored);
        // The stored level is replaced: armies below grade 5 start at level 1, the others at 30.
        army.level = army.grade < 5 ? 1 : 30;
        std::vector<_stArmyOption> options(storedOptions);
        FieldReader packed(stored);
        for (_stArmyOption& option : options) optionFields(option, packed);
        game.SetInitArmy(army, options);
    });

    game.equipItems.clear();
    readRecords(file, header.items, 31, [&game](ByteReader& stored) {
        EQUIPMENT_ITEM item;
        item.read(stored);
        game.SetInitItem(item);
    });
}

void CGlobalData::loadTutorialDat() {
    // The function that masks the cache in SaveCache also unmasks here.
    std::string content = ScrambledFile::masked(Files::read("tutorial.dat"));
    ByteReader file(content);
    AccountHeader header;
    FieldReader packed(file);
    headerFields(header, packed);
    // Up to here the game is unchanged, so a header that can't be read in full leaves the account
    // as it was.
    if (!file.ok()) return;

    accountFileBlock_ = header.block;
    takeHeader(*this, header);
    // The village has to be read before the cards: both move the same reader forward, and the
    // battles come last.
    readVillage(*this, header, file);
    readCards(*this, header, file);
    battleLogs.clear();
    readRecords(file, header.battles, 280, [this](ByteReader& stored) {
        _stBATTLE_LOG battle;
        battle.read(stored);
        SetInitBattleLog(battle);
    });
}

// ---- The ground's tiles

static std::string decorationFile() {
    // Multiplied without a sign so that a large id wraps in a defined way, then cut to 32 bits.
    // The number in the name can be negative: the id 268'435'456 gives -2147483648.
    auto number = static_cast<int32_t>(static_cast<uint64_t>(CWebClient::getInstance()->accountId) * 8);
    return Files::writableFolder() + formatted("km_deco_%d.qvt", number);
}

void CGlobalData::saveDecoObject() const {
    std::vector<OBJECT_INFO> tiles;
    // Tiles are kept among the buildings and are told apart by their record type.
    for (const auto& building : buildings)
        if (building->record.recordType == OBJECT_INFO::tileRecord) tiles.push_back(building->currentRecord());

    ByteWriter file;
    // The count comes first, and unlike in the account file no flag follows a tile.
    file.write(static_cast<uint32_t>(tiles.size()));
    for (const OBJECT_INFO& tile : tiles) tile.write(file);

    std::string compressed;
    snappy::Compress(reinterpret_cast<const char*>(file.data().data()), file.size(), &compressed);
    logLine("compress %d in_size:%lu, out_size:%lu", tiles.size(), file.size(), compressed.size());
    Files::write(decorationFile(), compressed);
}

int CGlobalData::loadDecoObject() {
    std::string compressed = Files::read(decorationFile());
    if (compressed.empty()) return 0;

    // No village has more cells, and a damaged file could claim any size.
    constexpr size_t largest = sizeof(uint32_t) + 51 * 51 * OBJECT_INFO::packedSize;
    size_t size = 0;
    std::string content;
    // The order matters: the size that the file claims is checked before Uncompress makes room for
    // it.
    bool isReadable = snappy::GetUncompressedLength(compressed.data(), compressed.size(), &size) && size <= largest &&
                      snappy::Uncompress(compressed.data(), compressed.size(), &content);
    if (!isReadable) {
        logText("fail snappy");
        return 0;
    }
    ByteReader file(content);
    auto count = file.read<uint32_t>();
    // Checked before the first tile is set, so a count too large for the content adds nothing
    // instead of a part.
    if (!file.canHold(count, OBJECT_INFO::packedSize)) return 0;
    logLine("uncompress %d", count);
    for (uint32_t i = 0; i < count; ++i) {
        OBJECT_INFO tile;
        tile.read(file);
        // The flag that readVillage takes from the file isn't stored for tiles, so it is given
        // here.
        SetObjectInfo(tile, false);
    }
    return static_cast<int>(count);
}
