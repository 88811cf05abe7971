/*
 * Holds plain structs that packed battle records are unpacked into. Each reply struct names in
 * `commands` the requests it answers, and its `read` takes the fields from a ByteReader front to
 * back, so the record's layout is fixed by the order of reads and not by the order of the fields
 * here. Parts shared or nested inside a reply, such as CUserBattleRecord, have a `read` but no
 * commands. Derived replies reuse a base's fields and declare `commands` and `read` anew, which
 * hides those of the base.
 */
#pragma once

#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/replies/CrestInfo.h"
#include "Classes/net/wire/Command.h"

#include <array>
#include <string>
#include <vector>

// Packed replies about battles: against other players, in stages and in the time crevice.

// ---- Other players

struct BattleLogReply : ListReply {
    static constexpr Command commands[] = {Command::GetBattleLog};
    std::vector<RefPtr<CBattleLogData>> logs;
    void read(ByteReader& reader);
};

struct RevengeRequestsReply : ListReply {
    static constexpr Command commands[] = {Command::GetRevengeRequestMessage};
    std::vector<RefPtr<CRevengeRequestData>> requests;
    void read(ByteReader& reader);
};

// A part of the reply below and no reply itself, so it names no command; the enclosing record is
// read first and hands its reader on.
struct CUserBattleRecord {
    bool rewardReceived = false;
    CBattleRecordInfo::Count attacks;
    CBattleRecordInfo::Count defences;
    void read(ByteReader& reader);
};

// The command is among Dispatch.cpp's spareRecords: a success without this record that reaches
// applyCase becomes Result::LeftOut, and the game keeps what it has.
struct CNetRetGetUserBattleRecord {
    static constexpr Command commands[] = {Command::GetUserBattleRecord};
    int rankedTotal = 0;
    int rank = 0;
    int percentOffset = 0;  // so many at the top are left out of the fraction
    CUserBattleRecord record;
    void read(ByteReader& reader);
};

struct DefenseInfoReply {
    static constexpr Command commands[] = {Command::GetDefenseInfo};
    // The braces zero the array, so before `read` all twenty entries say that no slot is taken.
    std::array<uint8_t, 20> summonSlots{};  // of the defence team, from 1; 0 for none
    int plunderTime = 0;
    int wallHP = 0;
    int defenseMode = 0;
    void read(ByteReader& reader);
};

// Carries the same fields as its base under another command. UpdateDefenseInfo is not in
// spareRecords, so unlike GetDefenseInfo its success is not softened to Result::LeftOut when the
// record is missing.
struct UpdatedDefenseReply : DefenseInfoReply {
    static constexpr Command commands[] = {Command::UpdateDefenseInfo};
    void read(ByteReader& reader);
};

// One layout serves both revenge commands. Reading is split into a header and the lists that
// follow it, which lets a derived reply reuse both halves and take fields of its own between them.
struct OpponentReply {
    static constexpr Command commands[] = {Command::RevengeBattleInfo, Command::HelpRevengeBattleInfo};
    RefPtr<CMatchData> opponent;
    int attackActPoint = 0;  // the player's own
    _GAME_TIME attackActChargeTime;
    void read(ByteReader& reader);

protected:
    // Only declared here. Code that calls `readHeader` needs the full definition in sight, because
    // the result is returned by value; it must then be passed to `readLists` on the same reader,
    // which the header has moved forward.
    struct Lists;
    Lists readHeader(ByteReader& reader);
    void readLists(ByteReader& reader, const Lists& lists);
};

/// A search also has a price and a pause.
struct CNetRetGetMatch : OpponentReply {
    static constexpr Command commands[] = {Command::GetMatch};
    int64_t cash = 0;
    _GAME_TIME nextSearchTime;
    // Hides the base's `read` and does not override it, as neither is virtual. Called through an
    // OpponentReply reference, the base version would run and leave the price and the pause at
    // their defaults.
    void read(ByteReader& reader);
};

struct CNetRetBattleResult {
    // Three kinds of battle end in the same record, so a change to its reading affects all of
    // them.
    static constexpr Command commands[] = {Command::BattleResult, Command::RevengeBattleResult,
                                           Command::HelpRevengeBattleResult};
    bool isVictory = false;
    int battlePoint = 0;
    int64_t gold = 0;
    int attackActPoint = 0;
    _GAME_TIME attackActChargeTime;
    int medals = 0;  // these two count only after a victory
    CCrestInfo gained;
    int goldGained = 0;
    int64_t battleKey = 0;
    void read(ByteReader& reader);
};

// ---- Stages

struct StageStartReply {
    static constexpr Command commands[] = {Command::StageStart};
    std::string stageKey;
    int64_t heroKey = 0;
    int actingPoints = 0;
    _GAME_TIME lastActingTime;
    void read(ByteReader& reader);
};

struct DefenseStartReply {
    static constexpr Command commands[] = {Command::DefenseBattleStart};
    std::string stageKey;
    int stagePoint = 0;
    void read(ByteReader& reader);
};

struct StageResultReply {
    // Shared by ordinary stages and defence battles, which are started by two different replies
    // above.
    static constexpr Command commands[] = {Command::StageSocreUpdate, Command::DefenseBattleSocreUpdate};
    bool isRewarded = false;  // or the next four don't count
    int64_t gold = 0;
    int medals = 0;
    int expGained = 0;
    int goldGained = 0;
    int sweepTickets = 0;
    std::vector<int> goldDrops;
    std::vector<int> cashBoxes;
    std::vector<RefPtr<CArmyData>> armies;
    std::vector<RefPtr<CEquipItem>> items;
    std::vector<CCrestInfo> resources;
    void read(ByteReader& reader);
};

// ---- The time crevice

struct CreviceInfoReply {
    static constexpr Command commands[] = {Command::GetCrackOfTimeInfo};
    int playCount = 0;
    int score = 0;
    bool rewardReceived = false;
    void read(ByteReader& reader);
};

// Contains a whole CreviceInfoReply, so the fields of the info are defined once for both commands.
// The `commands` of the member still name the info request; only this struct's own list names the
// start.
struct CreviceStartReply {
    static constexpr Command commands[] = {Command::StartCrackOfTime};
    CreviceInfoReply info;
    int64_t cash = 0;
    void read(ByteReader& reader);
};

struct CreviceEndReply {
    static constexpr Command commands[] = {Command::EndCrackOfTime};
    int score = 0;
    bool isNewBest = false;
    int64_t gold = 0;
    int medals = 0;
    void read(ByteReader& reader);
};
