/*
 * Unpacks the replies about battle records, defence, opponents, stages and the time crevice.
 * Nothing in the bytes names a field, so each read() depends on order and width, and skips step
 * over parts that aren't kept. Lists come without their own length in the opponent and stage
 * replies: counts read earlier say how many records follow. An opponent is therefore read in two
 * steps, readHeader() and then readLists(), which lets a match reply take its extra fields in
 * between.
 */
#include "Classes/net/replies/BattleReplies.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/net/replies/PackedLists.h"

static constexpr size_t nameUnits = 18;
static constexpr size_t stageKeyUnits = 18;

// ---- The player's record and defence

void BattleLogReply::read(ByteReader& reader) { logs = readList<CBattleLogData>(reader); }

void RevengeRequestsReply::read(ByteReader& reader) { requests = readList<CRevengeRequestData>(reader); }

// Used for attacks and defences alike. The reads in the braces run from left to right: wins,
// losses, value.
static CBattleRecordInfo::Count readCount(ByteReader& reader) {
    return {.wins = reader.read<int32_t>(), .losses = reader.read<int32_t>(), .value = reader.read<int32_t>()};
}

void CUserBattleRecord::read(ByteReader& reader) {
    rewardReceived = reader.read<bool>();
    attacks = readCount(reader);
    reader.skip(4);
    defences = readCount(reader);
}

void CNetRetGetUserBattleRecord::read(ByteReader& reader) {
    // The ranking fields come first, and the player's own record follows as a nested one with its
    // own read().
    reader.skip(4);
    rankedTotal = reader.read<int32_t>();
    rank = reader.read<int32_t>();
    percentOffset = reader.read<int32_t>();
    record.read(reader);
}

void DefenseInfoReply::read(ByteReader& reader) {
    readBytes(reader, summonSlots);
    plunderTime = reader.read<uint16_t>();
    wallHP = reader.read<uint8_t>();
    defenseMode = reader.read<uint8_t>();
}

void UpdatedDefenseReply::read(ByteReader& reader) {
    reader.skip(80);  // the keys of the team
    // The plain defence reply sits inside this one, behind 80 bytes and ahead of 8 more, so a
    // change to its layout applies here as well.
    DefenseInfoReply::read(reader);
    reader.skip(8);
}

// ---- Opponents

/// What the header says of the lists behind it.
struct OpponentReply::Lists {
    int armies;
    int items;
    int gateSkills;
    // Decides two things in readLists(): which of an army's two slots counts, and whether a
    // defence record follows the lists.
    bool hasDefence;
};

OpponentReply::Lists OpponentReply::readHeader(ByteReader& reader) {
    // Made anew for each reply. readLists() writes into it, so the header has to be read first.
    opponent = make<CMatchData>();
    opponent->level = reader.read<int16_t>();
    opponent->heroOfficeLevel = reader.read<uint8_t>();
    opponent->armyOfficeLevel = reader.read<uint8_t>();
    opponent->age = reader.read<uint8_t>();
    opponent->wallLevel = reader.read<uint8_t>();
    opponent->civil = reader.read<uint8_t>();
    opponent->battlePoint = reader.read<int32_t>();
    opponent->amount = reader.read<int32_t>();
    opponent->accountId = reader.read<int64_t>();
    opponent->name = reader.text16(nameUnits);

    // The whole hero must be read to reach the fields behind it, though only his keys, level and
    // equipment are kept. The equipment can be moved out because this hero is dropped at the end.
    RefPtr<CHeroData> hero = readRecord<CHeroData>(reader);
    opponent->heroKey = hero->heroKey;
    opponent->heroId = hero->heroId;
    opponent->heroLevel = hero->level;
    opponent->heroEquips = std::move(hero->equipSlotRecords);

    // Six bytes in packet order, two counts of two bytes and then two single bytes, which the
    // braces read from left to right.
    Lists lists{reader.read<int16_t>(), reader.read<int16_t>(), reader.read<uint8_t>(), reader.read<bool>()};
    attackActPoint = reader.read<int32_t>();
    attackActChargeTime = readDateTime(reader);
    return lists;
}

static void readDefence(ByteReader& reader, CMatchData& opponent) {
    auto defence = readRecord<DefenseInfoReply>(reader);
    // Turns team slots into positions in opponent.armies, in the order of summoning. If the summon
    // slots begin 2, 0, 1 and the armies have slots 1, 2, 0, then slot 2 finds army 1, the 0 is
    // passed over and slot 1 finds army 0, so the order is 1, 0. Slots that no army has add
    // nothing.
    for (int slot : defence.summonSlots) {
        if (slot == 0) continue;  // an empty place must not call the armies that are in no team
        for (size_t army = 0; army < opponent.armies.size(); ++army)
            if (opponent.armies[army].slot == slot) opponent.summonOrder.push_back(static_cast<int>(army));
    }
    opponent.plunderTime = defence.plunderTime;
    opponent.wallHP = defence.wallHP;
    opponent.defenseMode = defence.defenseMode;
}

void OpponentReply::readLists(ByteReader& reader, const Lists& lists) {
    // The armies go in one by one in packet order, and that order must stay, since summonOrder
    // refers to them by position. Against a defence the defence slot counts, otherwise the attack
    // slot.
    for (const auto& army : readRecords<CArmyData>(reader, lists.armies))
        opponent->armies.push_back({.armyId = army->armyId,
                                    .grade = army->grade,
                                    .level = army->level,
                                    .slot = lists.hasDefence ? army->defenseSlot : army->attackSlot,
                                    .titleAwarded = army->titleAwarded,
                                    .options = std::move(army->options),
                                    .equips = std::move(army->equipSlotRecords)});
    opponent->items = readRecords<_stItemDat>(reader, lists.items);
    for (int left = lists.gateSkills; left > 0; --left) {
        auto skill = make<CGateSkill>();
        skill->skillId = reader.read<uint8_t>();
        skill->skillLevel = reader.read<uint8_t>();
        skill->skillCount = reader.read<uint8_t>();
        skill->useFlag = reader.read<bool>();
        // Tested only after the four bytes are read, so a skill that is dropped still leaves the
        // reader at the start of the next one.
        if (skill->useFlag && skill->skillId != 0) opponent->gateSkills.push_back(skill);
    }
    // Last in the packet, and it needs the armies and their slots in place to work out the
    // summoning order.
    if (lists.hasDefence) readDefence(reader, *opponent);
}

// The header is read while the arguments are evaluated, and so before the lists.
void OpponentReply::read(ByteReader& reader) { readLists(reader, readHeader(reader)); }

void CNetRetGetMatch::read(ByteReader& reader) {
    Lists lists = readHeader(reader);
    // These two fields stand between the header and the lists, which is why the plain opponent's
    // read() can't be used here.
    cash = reader.read<int64_t>();
    nextSearchTime = readDateTime(reader);
    readLists(reader, lists);
}

void CNetRetBattleResult::read(ByteReader& reader) {
    // Only the value 1 is a victory; any other byte counts as a defeat.
    isVictory = reader.read<uint8_t>() == 1;
    battlePoint = reader.read<int32_t>();
    gold = reader.read<int64_t>();
    attackActPoint = reader.read<int32_t>();
    attackActChargeTime = readDateTime(reader);
    medals = reader.read<int32_t>();
    gained.read(reader);
    goldGained = reader.read<int32_t>();
    battleKey = reader.read<int64_t>();
}

// ---- Stages

void StageStartReply::read(ByteReader& reader) {
    stageKey = reader.text16(stageKeyUnits);
    heroKey = reader.read<int64_t>();
    actingPoints = reader.read<int32_t>();
    lastActingTime = readDateTime(reader);
    reader.skip(4);
}

void DefenseStartReply::read(ByteReader& reader) {
    stageKey = reader.text16(stageKeyUnits);
    stagePoint = reader.read<int32_t>();
}

void StageResultReply::read(ByteReader& reader) {
    isRewarded = reader.read<uint8_t>() == 1;
    reader.skip(6);
    gold = reader.read<int64_t>();
    reader.skip(8);
    medals = reader.read<int32_t>();
    sweepTickets = reader.read<int32_t>();
    expGained = reader.read<int32_t>();
    goldGained = reader.read<int32_t>();
    reader.skip(4);

    std::array<uint8_t, 5> counts;
    // The five counts stand together ahead of the first list, so they are read at once. With
    // counts of 2, 0, 1, 0, 0 two gold drops follow, then one army, and the other lists stay
    // empty.
    readBytes(reader, counts);
    // The lists have to be read in the order of their counts, since nothing marks where one ends
    // and the next begins.
    goldDrops = readRecords<int32_t>(reader, counts[0]);
    cashBoxes = readRecords<int32_t>(reader, counts[1]);
    armies = readRecords<CArmyData>(reader, counts[2]);
    items = readRecords<CEquipItem>(reader, counts[3]);
    resources = readRecords<CCrestInfo>(reader, counts[4]);
}

// ---- The time crevice

void CreviceInfoReply::read(ByteReader& reader) {
    playCount = reader.read<uint8_t>();
    score = reader.read<int32_t>();
    reader.skip(2);
    rewardReceived = reader.read<bool>();
}

void CreviceStartReply::read(ByteReader& reader) {
    // The same fields as in the info reply, followed by the cash.
    info.read(reader);
    cash = reader.read<int64_t>();
}

void CreviceEndReply::read(ByteReader& reader) {
    score = reader.read<int32_t>();
    // As with the other results, only the value 1 means yes.
    isNewBest = reader.read<uint8_t>() == 1;
    gold = reader.read<int64_t>();
    reader.skip(1);
    medals = reader.read<int32_t>();
}
