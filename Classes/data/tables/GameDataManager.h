#pragma once

#include "Classes/data/tables/TableIds.h"
#include "engine/data/Value.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

class ArmyRows;
class EquipRows;

/// What a table file holds, and so which tables it fills.
enum class TableKind : int {
    Objects = 0,
    Heroes = 1,
    Armies = 2,
    Equipment = 3,
    ResourceItems = 4,
    Stages = 5,
    Tutorial = 6,
    Guild = 7,
    Attributes = 8,
    WeaponOptions = 9,
    WeaponCustomising = 10,
    ResourceGuide = 11,
    GuildSkills = 12,
    GuildStoreSkills = 13,
    GuildDraws = 14,
    Attendance = 15,
    GuildRaid = 16,
    Quests = 17,
    GuildEmblem = 18,
    GuildDailyDungeon = 19,
    Collections = 20,
    SecretShop = 21,
    Roulette = 22,
};

/// Which army counts for a set of the army collection.
struct stArmyCollectionTable {
    int32_t index = 0;  // the entry's bit number
    int32_t armyId = 0;
    uint8_t grade = 0;
};

/// The army collection rows that make up one rewarded set, by position.
struct stArmyCollectRewardTable {
    std::array<int32_t, 3> rows{};
};

/// Noble armies get more out of their equipment.
enum class ArmyClass : uint8_t { Normal, Noble };
constexpr ArmyClass armyClassOfCard(int grade) {
    return grade >= firstNobleGrade ? ArmyClass::Noble : ArmyClass::Normal;
}
constexpr ArmyClass armyClassOfUnit(int soldierType2) {
    return soldierType2 == 3 ? ArmyClass::Noble : ArmyClass::Normal;
}

struct TranscendenceCost {
    int gold = 0;
    int crests = 0;
    bool operator==(const TranscendenceCost&) const = default;
};

/// The rules of the game as its tables state them: buildings, goods, heroes, armies, equipment, stages, quests, guilds.
///
/// Tables change only when they are loaded or localised; until then, references stay good. Whatever is missing reads
/// as an empty value, 0, or what the getter says. Fields are read from a record directly:
/// `getHeroData(3)["FeverPoint"]`.
class GameDataManager {
public:
    static GameDataManager* getInstance();
    /// Starts afresh, for tests.
    static void destroyInstance();

    // ---- Loading
    /// Reads all table files. Whoever calls this sets up the game state again afterwards.
    void loadTables();
    /// Whether one of them was there but couldn't be read, or "OBJDAT.DAT" is missing.
    bool hasDamagedTable() const { return hasDamagedTable_; }
    /// Whether "OBJDAT.DAT" could be read: without buildings nothing can be played.
    bool isPlayable() const { return isPlayable_; }
    /// Empties the lists that loading appends to.
    void initDataManager();
    /// ".DAT" files are scrambled, others plain. A missing ".DAT" file leaves its tables as they are.
    void addDataWithFile(std::string_view name, TableKind kind);
    void addDataWithBuf(std::string_view propertyList, TableKind kind, std::string_view file = "table");
    void loadArmyCollectionTable();
    void loadArmyCollectRewardTable();
    /// Puts the texts of the current language into the tables as they were loaded. Called after every login.
    void applyXMLLocalize();

    // ---- Typed rows, for values that are worked out for whole lists of cards
    const std::shared_ptr<const ArmyRows>& armyRows() const;
    const EquipRows& equipRows() const;

    // ---- Buildings and goods
    const Value& GameDataByName(int id) const;
    /// Buildings and goods are listed by store type, in the order in which the shops show them.
    const Value& GameDataByIndex(int index, int storeType) const;
    int GetKeyByIndex(int storeType, int index) const;
    int GameDataMaxList(int storeType) const;
    const Value& GetGameDataByPrimaryKey(int key) const;
    int getInAppProductPriceFromPlist(int key) const;

    // ---- Heroes
    const Value& getHeroData(int id) const;
    int getMaxHeroData() const;
    const Value& getHeroEnchantData() const;
    const Value& getHeroSkillData(int number) const;
    const Value& getHeroDefenseInfoData() const;

    // ---- Armies
    const Value& getArmyData(int id) const;
    int getMaxArmyData() const;
    const Value& getArmyAllData() const;
    const Value& getArmyEnchantData(int grade) const;
    const Value& getArmySkillData(int id) const;
    /// 1 Asia, 2 Europe, 3 America; any other number means noble armies.
    const Value& getArmyOptionTierData(int civil) const;
    int getArmyTranscendenceLimitLevel() const;
    const Value& getArmyTranscendenceCostData(int step) const;
    const Value& getArmyTranscendenceCostDataList() const;
    /// Of all steps from one to the other, both included.
    TranscendenceCost getArmyTranscendenceCost(int from, int to) const;
    const Value& getArmyRankSelectPriceData() const;
    /// The prices of two picks; one that was not made (-1) costs nothing.
    std::pair<int, int> getArmyRankSelectPrice(int grade, int first, int second) const;
    const Value& getArmyEquipReleasePirceData() const;
    int getArmyEquipReleasePrice(int index) const;
    const Value& getArmyEquipSlotUnlockPirceData() const;
    int getArmyEquipSlotUnlockPrice(int index) const;
    const Value& getArmyEquipPlusValueData() const;
    /// How much of an item's value its wearer gets: by the item's location, or for "AP", "DP", "HP" and "Option".
    float getArmyEquipPlusValue(ArmyClass wearer, int location) const;
    float getArmyEquipPlusValue(ArmyClass wearer, std::string_view stat) const;

    // ---- Equipment and resource items
    const Value& getAllItemData() const;
    const Value& getItemData(int id) const;
    const Value& getItemEnchantData(int grade) const;
    /// By equipment slot, 0 to 2.
    const Value& getItemOptionTierData(int location) const;
    const Value& getResourceData(int id) const;
    /// What a slot of the workshop makes, and in how many seconds.
    const Value& getMakeResourceData(int slot) const;
    int getMakeSeconds(int slot) const { return getMakeResourceData(slot)["maketime"].toInt() * 60; }
    /// Of one type or of two; -1 is no type.
    std::vector<int> getResourceItemIdsWithItemType(int type, int otherType = -1) const;
    std::vector<std::pair<int, Value>> getResourceItemWithItemType(int type) const;
    const Value& getAttributeData() const;
    const Value& getWeaponOptionData() const;
    const Value& getCustomizeWeaponData() const;
    const Value& getResourceGuideData() const;
    const Value& getCollectionData() const;
    const std::vector<stArmyCollectionTable>& getArmyCollectionRows() const;
    /// The first row for this army, by position, or -1.
    int getArmyCollectionRow(int armyId, int grade) const;
    const std::vector<stArmyCollectRewardTable>& getArmyCollectRewardRows() const;

    // ---- Stages, progress and village
    const Value& getPvpData() const;
    const Value& getStageDefence(int number) const;
    int getStageDefenceCount() const;
    const Value& getChapterStageDestorys(int chapter) const;
    const Value& getStageDestory(int chapter, int stage) const;
    int getStageDestoryCount(int chapter) const;
    int getChapterDestoryCount() const;
    const Value& getTimeAttackStage(int number) const;
    int getPrice(std::string_view name) const;
    /// Experience at the end of a level, counted from the first level; that of the last level known for all above it.
    int getNextExpValue(int level) const;
    /// The part of it that belongs to the level itself.
    int getNextIntervalExpValue(int level) const;
    /// The highest level that has an entry of its own; 0 before the tables are loaded.
    int getMaxExpLevel() const;
    /// Price in cash of the next charge of action points, after so many today.
    int getActingNeedCash(int purchases) const;
    int getActingChargeValue() const;
    int getMaxChargeValue() const;
    const Value& getWonderData() const;
    /// Empty: no table file holds such records.
    const Value& getWarOfficeData(int level) const;
    /// The steps of a script.
    const Value& getTutorialVectorData(int number) const;
    const Value& getPreviewData() const;

    // ---- Quests
    const Value& getQuestData() const;
    const Value& getQuestData(int id) const;
    /// A step with one reward; empty when it has several, which `getQuestDataList` answers.
    const Value& getQuestData(int id, int step) const;
    const Value& getQuestDataList(int id, int step) const;
    bool isMultiRewardQuest(int id, int step) const;
    int getQuestValue(int id, int step) const;
    int getQuestLevelSize(int id) const;
    int getQuestSize() const;
    int getQuestSizeWithPeriodType(int period) const;
    /// Quest ids by the kind of event that they count.
    const Value& getQuestTypeData() const;
    const Value& getQuestTypeData(int type) const;
    const Value& getQuestRewardData() const;
    const Value& getLordQuestData() const;
    const Value& getLordQuestData(int chapter) const;
    int getLordQuestSizeWithChapter(int chapter) const;
    int getLordQuestID(int chapter, int number) const;

    // ---- Guilds
    const Value& getGuildPriceData() const;
    const Value& getGuildLevelUpData() const;
    /// From this level to the next; -1 when there is none.
    int getGuildLevelPrice(int level) const;
    const Value& getGuildAttendanceRewardData(int level) const;
    const Value& getWarPointData(int grade) const;
    const Value& getGuildWarRewardData() const;
    const Value& getGuildEmblemData() const;
    int getGuildEmblemDataSize(std::string_view part) const;
    /// The guild level that unlocks an emblem; -1 when there is no such emblem.
    int getGuildEmblemNeedLevel(std::string_view part, int id) const;
    const Value& getGuildDailyDungeonData() const;
    int getGuildDailyDungeonDataSize() const;
    const Value& getGuildRaidData() const;
    const Value& getGuildRaidStageData() const;
    const Value& getGuildRaidStageInfo(int index) const;
    /// In seconds.
    int64_t getGuildRaidKeepingTime(int index) const;
    int getGuildRaidMaxPlayCount() const;
    const Value& getGuildSkillData() const;
    const Value& getGuildSkillInfo(int id) const;
    const Value& getGuildStoreSkillData() const;
    const Value& getGuildStoreSkillInfo(int id) const;
    /// In seconds.
    int64_t getStoreSkillKeepingTime(int id) const;
    const Value& getGuildGachaItemData() const;
    const Value& getGuildGachaItemInfo(int id) const;

    // ---- Shops and rewards
    /// 1 for a shop tab with an event, else 0.
    int getShopEventTab(int tab) const;
    const Value& getExtraSlotPriceData() const;
    int getExtraSlotPrice(int purchase) const;
    int getPlusSlotCount() const;
    int getMaxSlotBuyTimes() const;
    const Value& getMileageRewardData() const;
    const Value& getMileageRewardInfoList() const;
    const Value& getMileageRewardInfoByRank(int rank) const;
    int getMaxMileageValue() const;
    int getMileageValueByRank(int rank) const;
    int getMileageRewardDataCount() const;
    const Value& getRouletteMileageRewardData() const;
    const Value& getRouletteMileageRewardInfoList() const;
    const Value& getRouletteMileageRewardInfoByRank(int rank) const;
    int getRouletteMaxMileageValue() const;
    int getRouletteMileageValueByRank(int rank) const;
    int getRouletteMileageRewardDataCount() const;
    const Value& getPackageInfo() const;
    const Value& getSecretItemData(int id) const;
    const Value& getSecretItemPriceData() const;
    const Value& getRouletteData() const;
    const Value& getAttendanceRewardData() const;

private:
    struct Tables;
    struct Source;

    template <class>
    friend class Singleton;
    GameDataManager();
    ~GameDataManager();

    static const std::vector<Source>& sources();
    void addData(Value root, TableKind kind);
    void addObjects(const Value& root);
    static void addHeroDefaults(Value& root);
    static void addArmyDefaults(Value& root);

    std::unique_ptr<Tables> tables;
    bool hasDamagedTable_ = false;
    bool isPlayable_ = false;
};

inline const GameDataManager& tables() { return *GameDataManager::getInstance(); }

/// An entry of a table's list. The index counts from 0, so a level's entry is that of `level - 1`. An index outside the
/// list gives the nearest entry, and a missing or empty list the stand-in.
Value nearestEntry(const Value& list, int index, const Value& standIn = {});
