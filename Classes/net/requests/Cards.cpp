/*
 * Turns what the player does with armies, heroes and equipment into requests to the server. A
 * method packs its arguments either into a RequestRecord, whose values are known only by their
 * position, or into a JSON document with named fields, and hands the result to the sending
 * functions with a Command. Actions that count toward a quest also pass a callback built by
 * countForQuests. The three methods of the attack team share the flag game().armiesRefused and
 * send nothing while it is set.
 */
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/requests/Sending.h"
#include "engine/base/Log.h"

// Nothing is counted here: the progress is added only when the returned function is run. It
// captures both values by copy, so a sale of 3 items still adds 3 after the caller's list has
// gone.
static std::function<void()> countForQuests(QUEST_TYPE type, size_t things) {
    return [=] { QuestDataManager::getInstance()->addProgressValue(type, static_cast<int64_t>(things)); };
}

// Keeps the order of the sales and any duplicates; an empty vector gives an empty list. SellArmy
// and SellItem share it but put the list under different field names.
static std::vector<RequestDocument> listOf(const std::vector<Sale>& sales) {
    std::vector<RequestDocument> list;
    for (const Sale& sale : sales) list.push_back(RequestDocument({{"key", sale.key}, {"gold", sale.gold}}));
    return list;
}

// ---- The attack team

void CWebClient::UpdateArmyCard(const CArmyData* army) {
    // A card with a negative key is dropped without a request.
    if (army->armyKey < 0 || game().armiesRefused) return;
    SendDataPacket(Command::UpdateArmySlot, RequestRecord().i64(army->armyKey).u8(army->attackSlot));
}

// Both pointers are read without a test, so neither card may be null; an empty slot cannot be
// exchanged this way.
void CWebClient::ExchangeArmySlot(const CArmyData* first, const CArmyData* second) {
    if (game().armiesRefused) return;
    SendDataPacket(Command::ExchangeArmySlot, RequestRecord().i64(first->armyKey).i64(second->armyKey));
}

// Sends the whole team in slot order, one key for each slot. An empty slot and an army that
// belongs to the guild data both go out as 0, which keeps the later keys in their places: own army
// 7, an empty slot and a guild army become 7, 0, 0.
void CWebClient::updateArmyTeamInfo() {
    if (game().armiesRefused) return;
    RequestRecord team;
    for (const CArmyData* army : game().attackArmySlots) {
        // The null test has to come first, as it keeps an empty slot from being looked up in the
        // guild data.
        bool isOwn = army && !GuildLayer::CGuildDataManager::getInstance()->findGuildArmyData(army);
        team.i64(isOwn ? army->armyKey : 0);
    }
    SendDataPacket(Command::SetAllArmyToSlot, team);
}

// ---- Making cards stronger

void CWebClient::ArmyLevelUp(const CArmyData* target, const Keys& materials) {
    // The quest advances by the number of materials and not by one: using up 4 cards adds 4.
    SendDataPacket(Command::ArmyLevelUp, RequestRecord().i64(target->armyKey).keys(materials, 10),
                   countForQuests(QUEST_TYPE::ArmyLevelledUp, materials.size()));
}

void CWebClient::ArmyTranscendence(int64_t armyKey, const Keys& materials) {
    SendJsonPacket(Command::ArmyTranscendence, GetSendDoc({{"amryKey", armyKey}, {"maks", materials}}));
}

void CWebClient::NoblessTranscendence(const CArmyData* army) {
    SendJsonPacket(Command::NoblesseTranscendence, GetSendDoc({{"amryKey", army->armyKey}, {"level", army->level}}));
}

void CWebClient::ArmyGradeUp(int64_t targetKey, int64_t materialKey, int civil, int type) {
    // The record starts with the two single bytes, although the parameters start with the keys.
    // Its values carry no names, so the order of these calls is the format.
    SendDataPacket(Command::ArmyGradeUp, RequestRecord().u8(civil).u8(type).i64(targetKey).i64(materialKey));
}

void CWebClient::ArmyReGradeUp() {
    // This document is put together without GetSendDoc, so it names the account and the login key
    // itself. ArmyKey and costCash come from constants; the caller has nothing to choose.
    SendJsonPacket(Command::ArmyReGradeUp, RequestDocument({{"AccountID", accountId},
                                                            {"ArmyKey", Placeholder::int32},
                                                            {"LoginKey", loginKey},
                                                            {"costCash", Placeholder::int32}}));
}

void CWebClient::requestArmyGradeUpRetry() { sendQuery(Command::ArmyGradeUpRetry); }
void CWebClient::requestGetArmyGradeUpRetryInfo() { sendQuery(Command::GetArmyGradeUpRetryInfo); }

void CWebClient::requestChooseArmyGradeUpRetryInfo(KeptResult kept) {
    SendDataPacket(Command::ChooseArmyGradeUpRetryInfo, RequestRecord().u8(kept));
}

void CWebClient::MakeNoblesseArmy(int armyId, int grade, const Keys& armies, std::optional<int64_t> mailKey) {
    // The optional mail is split into two fields. Without one, mailReward is false and mailKey is
    // 0; with mail 42 they are true and 42, so the flag decides whether the key counts.
    logLine("MakeNoblessArmy = %d", armyId);
    SendJsonPacket(Command::MakeNoblesseArmy, GetSendDoc({{"mailReward", mailKey.has_value()},
                                                          {"mailKey", mailKey.value_or(0)},
                                                          {"armyKeys", armies},
                                                          {"makeGrade", grade},
                                                          {"selectArmyID", armyId}}));
}

void CWebClient::ArmyAwardTiele(int64_t armyKey, const Keys& materials) {
    SendDataPacket(Command::ArmyAwardOfTitle, RequestRecord().i64(armyKey).keys(materials, 5));
}

void CWebClient::LootArmyOption(int cost, int resourceItem, int64_t armyKey, int slot, bool isFree) {
    // Two arguments travel under other names: armyKey as seqID and resourceItem as userItemKey.
    SendJsonPacket(
        Command::LootArmyOption,
        GetSendDoc(
            {{"cost", cost}, {"freeGive", isFree}, {"seqID", armyKey}, {"slot", slot}, {"userItemKey", resourceItem}}));
}

// ---- What armies wear

void CWebClient::requestEquipArmyItem(const CArmyData* army) {
    RequestRecord record = RequestRecord().i64(army->armyKey);
    // A bare place is written as 0 so that each item stays at its position: items 5, none and 9
    // follow the army's key as 5, 0, 9.
    for (const CEquipItem* item : army->wornItems) record.i64(item ? item->itemKey : 0);
    SendDataPacket(Command::ArmyEquipmentItem, record);
}

void CWebClient::requestUnequipArmyItem(const CArmyData* army, const CEquipItem* item) {
    // The item is named by the place where it is worn and not by its key, so its location must
    // still be the current one when this is called.
    SendDataPacket(Command::ReleaseArmyItem, RequestRecord().i64(army->armyKey).u8(item->location));
}

// ---- Heroes

void CWebClient::UpdateHeroCard(const CHeroData* hero) {
    game().SetInitHeroEquipItemSlot();
    SendDataPacket(Command::UpdateCard, RequestRecord().i64(hero->heroKey));
}

void CWebClient::BuyHeroCard(int heroId, ECostType costType) {
    SendJsonPacket(Command::BuyCard, GetSendDoc({{"cardID", heroId}, {"moneyType", costType}}));
}

void CWebClient::ReqCardLevelUP(int64_t heroKey, int crestId) {
    SendDataPacket(Command::HeroLevelUp, RequestRecord().i64(heroKey).i32(crestId));
}

void CWebClient::EquipItemToHero(int64_t heroKey, int64_t itemKey, int slot, Wearing wearing) {
    // One command serves both directions: the last byte is 0 to put the item on and 1 to take it
    // off.
    SendDataPacket(Command::EquipItemToHero, RequestRecord().i64(heroKey).i64(itemKey).u8(slot).u8(wearing));
}

// ---- The inventory

void CWebClient::SellArmy(const std::vector<Sale>& sales) {
    SendJsonPacket(Command::SellArmy, GetSendDoc({{"sellArmyInfo", listOf(sales)}}));
}

void CWebClient::SellItem(const std::vector<Sale>& sales) {
    SendJsonPacket(Command::SellEquipmentItem, GetSendDoc({{"sellItems", listOf(sales)}}),
                   countForQuests(QUEST_TYPE::ItemsSold, sales.size()));
}

void CWebClient::Disassemble(Disassembly kind, const Keys& keys) {
    // The number of keys goes out in one byte, so 255 is the most it can tell; 256 would wrap to
    // 0. Larger lists are refused before anything is sent or counted.
    if (!expect(keys.size() <= UINT8_MAX, "too much to disassemble at once")) return;
    // The byte on the wire is the reverse of the enum: Equipment is 0 in Disassembly but goes out
    // as 1, and Armies as 0. Sending the enum's own number would swap the two.
    bool isEquipment = kind == Disassembly::Equipment;
    QUEST_TYPE quest = isEquipment ? QUEST_TYPE::EquipmentDisassembled : QUEST_TYPE::ArmiesDisassembled;
    SendDataPacket(Command::Disassemble, RequestRecord().u8(isEquipment).u8(std::ssize(keys)).keys(keys, keys.size()),
                   countForQuests(quest, keys.size()));
}

void CWebClient::requestUpdateArmyLockState(const CArmyData* army, bool locked) {
    // Carries the wanted state and not a toggle, so repeating the call asks for the same thing
    // again.
    SendDataPacket(Command::ArmyLock, RequestRecord().i64(army->armyKey).u8(locked));
}

void CWebClient::requestUpdateEquipItemLockState(const CEquipItem* item, bool locked) {
    SendDataPacket(Command::ItemLock, RequestRecord().i64(item->itemKey).u8(locked));
}

void CWebClient::requestExpanseArmyInventSlot() { sendQuery(Command::ExpansionArmyInvenSlot); }

void CWebClient::requestExpanseItemInventSlot(int kind) {
    SendDataPacket(Command::ExpansionItemInvenSlot, RequestRecord().u8(kind));
}
