#pragma once

#include <cstdint>
#include <vector>

class CArmyData;
class CEquipItem;
class CGlobalData;
class CHeroData;
class CPostData;
class Value;
enum class Command : int;
struct CCrestInfo;
struct CQuestInfo;
struct CUserBattleRecord;
struct _stArmyOption;
struct _stItem_option;

// Loaders file one record of the server in a game state: the player's own, or that of a friend whom he visits. Most
// come twice, for a record out of a packed reply and for a JSON object, whose missing keys read as 0 or "".

/// The records of a JSON list: an array whose elements hold them under "Value", or an object of them.
std::vector<Value> keyedRecords(const Value& list);

// ---- Cards and equipment (CardLoaders.cpp)

/// What is new is marked so for the player, and quests count it.
enum class IsNew { No, Yes };

void SetHeroData(CGlobalData& game, CHeroData* hero);
void SetHeroData(CGlobalData& game, const Value& json);

/// These also list it among the rewards of the last battle, and answer it; none when the record stands for none, or for
/// an item that the tables don't know.
CArmyData* SetArmyData(CGlobalData& game, CArmyData* army, IsNew isNew);
CArmyData* SetArmyData(CGlobalData& game, const Value& json, IsNew isNew);
CEquipItem* SetItemData(CGlobalData& game, CEquipItem* item, IsNew isNew);
CEquipItem* SetItemData(CGlobalData& game, const Value& json, IsNew isNew);

/// The tutorial's presents, which are no rewards of a battle.
void SetArmyDataJson(CGlobalData& game, const Value& json, IsNew isNew);
void SetItemDataJson(CGlobalData& game, const Value& json, IsNew isNew);

/// Also for the "option" of "LootArmyOption".
_stArmyOption SetArmyOptionData(const Value& json);
_stItem_option SetItemOptionData(const Value& json);

/// The opponent of the next battle.
void SetMatch(CGlobalData& game, const Value& json);

// ---- Crests and essences (ResourceLoaders.cpp). The first two touch only those that the game state lists.

enum class Counted { AsTotal, AsGain };
void SetResourceData(CGlobalData& game, const CCrestInfo& resource, Counted counted);
void SetResourceData(CGlobalData& game, const Value& json, Counted counted);
void SetCrestCount(CGlobalData& game, const CCrestInfo& total);
void SetCrestCount(CGlobalData& game, const Value& json);

/// Lists it as received, to be shown. It is not owned by that.
void SetResourceMakeData(CGlobalData& game, const CCrestInfo& gain);
void SetResourceMakeData(CGlobalData& game, const Value& json);
/// The one reward of a battle: owned, and shown.
void AddResourceData(CGlobalData& game, const Value& json);
void SetMisteryRitual(CGlobalData& game, const Value& json);

/// Sets the total, and lets quests count what it has cost.
void SetCashAfterPaying(CGlobalData& game, int64_t total);
/// Sets the total, lets quests count what it has brought, and answers that.
int64_t SetGoldAfterGain(CGlobalData& game, int64_t total);

// ---- The village (VillageLoaders.cpp)

void SetGateData(CGlobalData& game, const Value& json);
/// `list` is the command that fetches the player's own buildings of this kind.
void SetObjectData(CGlobalData& game, const Value& json, Command list);
void SetTileData(CGlobalData& game, const Value& json);
void SetWorkerData(CGlobalData& game, const Value& json);
void SetExploreData(CGlobalData& game, const Value& json);
void SetMakeItemData(CGlobalData& game, const Value& json);

// ---- Mail and quests (RewardCases.cpp)

enum class InMailBox { Last, First };
void SetPostData(CGlobalData& game, CPostData* mail, InMailBox place = InMailBox::Last);
void SetPostData(CGlobalData& game, const Value& json);

/// A mission that the player has already is brought up to date.
void SetMissionData(CGlobalData& game, const CQuestInfo& quest);
void SetMissionData(CGlobalData& game, const Value& json);

// ---- Battles (BattleCases.cpp)

void SetBattleRecord(CGlobalData& game, const CUserBattleRecord& record);
void SetBattleRecord(CGlobalData& game, const Value& json);
void SetBattleLog(CGlobalData& game, const Value& json);
void SetRevengeRequestMessage(CGlobalData& game, const Value& json);
void SetStageReward(CGlobalData& game, const Value& json);
/// Sets the total, and lists the gain among the rewards.
void SetMedalsAfterBattle(CGlobalData& game, int kind, int64_t total);
