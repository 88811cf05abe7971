/*
 * Brings the player's record and his counters into the game's state, from a packed or a JSON form.
 * The packed forms are first read into records, byte by byte in a fixed order, and then copied;
 * the JSON forms are copied straight from the document. Both forms of the player's record go
 * through takeValues(), while only the packed one also sets slot counts and the search cooldown.
 * The records hold no state beyond one reply: what lasts is in CGlobalData and the objects it
 * owns.
 */
#include "Classes/net/login/UserRecord.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/login/LoginRecords.h"
#include "Classes/social/chat/ChatManager.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Bytes.h"
#include "engine/data/Value.h"

namespace {

/// The temple knows better than the record.
int ageOf(const CGlobalData& game, int recordedAge) {
    // Indexed by the temple's level minus one: levels 3 and 4 both give age 3, and level 5 gives
    // age 4.
    constexpr int agesByLevel[] = {1, 2, 3, 3, 4, 4};
    if (game.civil == Civil::None) return 1;
    int age = recordedAge;
    for (const CObjectManager* building : game.buildings) {
        int level = building->getOBJ_Level();
        // A level outside the table, such as 0, leaves the age as it was. Without a temple in the
        // list the recorded age stands.
        if (building->objectId() == Building::Temple && level >= 1 && level <= std::ssize(agesByLevel))
            age = agesByLevel[level - 1];
    }
    // Only a recorded age can be above 4, as the table ends there: a recorded 5 without a temple
    // becomes 4.
    return std::min(age, 4);
}

void takeValues(CGlobalData& game, const UserValues& user) {
    // Must be set before the age, because ageOf() looks at game.civil and gives 1 as long as there
    // is none.
    game.civil = user.civil;
    game.age = ageOf(game, user.age);
    game.SetCash(user.cash);
    game.SetExp(user.exp);
    game.SetFood(user.food);
    game.SetGold(user.gold);
    game.SetLevel(user.level);
    game.nickname = user.nickname;
    game.profileId = user.profileId;
    game.tutorialStep = user.tutorialStep;

    // The guild's own replies tell the rest.
    game.m_hGuildID = user.guildId;
    game.guildName.clear();
    game.guildGrade = static_cast<int>(CGuildMemberData::EType::None);

    game.shield->shieldPeriod = user.shieldPeriod;
    game.shield->startTime = user.shieldStart;
    game.secretShop->refreshTime = user.shopRefreshTime;
    game.secretShop->refreshCountInitTime = user.shopRefreshCountInitTime;
    game.secretShop->refreshCount = user.shopRefreshCount;
    game.secretShop->slotOpenCount = user.shopOpenSlots;
}

}  // namespace

// ---- The player

void CNetRetGetUserInfo::read(ByteReader& reader) {
    accountId = reader.read<int64_t>();
    cash = reader.read<int64_t>();
    gold = reader.read<int64_t>();
    food = reader.read<int64_t>();
    // Packed widths are often narrower than the fields they fill: exp takes four bytes here and
    // eight in UserValues. Changing a field's type must not change the width that is read.
    exp = reader.read<int32_t>();
    level = reader.read<int16_t>();
    age = reader.read<uint8_t>();
    civil = reader.read<uint8_t>();
    reader.skip(2);
    profileId = reader.read<int16_t>();
    shieldPeriod = reader.read<int32_t>();
    shieldStart = readDateTime(reader);
    reader.skip(6);
    tutorialStep = reader.read<int16_t>();
    reader.skip(8);
    guildId = reader.read<int64_t>();
    reader.skip(2 + 8);  // with the most gold that he can have, which the game works out itself
    armySlots = reader.read<uint8_t>();
    // In the order weapon, armour, accessory, by which SetUserData() picks them.
    for (int& slots : itemSlots) slots = reader.read<uint8_t>();
    shopRefreshTime = readDateTime(reader);
    shopRefreshCount = reader.read<uint8_t>();
    shopRefreshCountInitTime = readDateTime(reader);
    shopOpenSlots = reader.read<uint8_t>();
    nickname = reader.text16(nicknameUnits);
    // Read last, though the other times stand further up. The cooldown isn't in UserValues, so the
    // JSON form has none.
    searchCoolDownEnd = readDateTime(reader);
}

void SetUserData(CGlobalData& game, const CNetRetGetUserInfo& user) {
    using enum CGlobalData::SlotKind;
    takeValues(game, user);
    // The server counts slots in total, the game keeps only the extra ones. With a maximum of 40
    // of which 10 are extra, the base is 30, and 45 from the server make 15 extra. Taking off the
    // old extra first keeps a repeated login from adding them twice.
    int baseArmySlots = game.GetMaxArmySlot() - game.GetExtraArmySlotCount();
    // The weapons' base serves for the three kinds of item, so they are taken to start with
    // equally many slots.
    int baseItemSlots = game.GetMaxItemSlot(Weapon) - game.GetExtraWeaponItemSlotCount();
    game.SetExtraArmySlotCount(user.armySlots - baseArmySlots);
    game.SetExtraWeaponItemSlotCount(user.itemSlots[0] - baseItemSlots);
    game.SetExtraArmorItemSlotCount(user.itemSlots[1] - baseItemSlots);
    game.SetExtraAccessoriesItemSlotCount(user.itemSlots[2] - baseItemSlots);
    game.userPoint->nextSearchTime = user.searchCoolDownEnd;
}

void SetUserData(CGlobalData& game, const Value& user) {
    // Designated initialisers must follow the order in which UserValues declares its members. The
    // account id isn't named and stays 0; takeValues() doesn't use it.
    takeValues(game, {.cash = user["Cash"].toInt64(),
                      .gold = user["Gold"].toInt64(),
                      .food = user["Food"].toInt64(),
                      .exp = user["Exp"].toInt64(),
                      .level = user["Level"].toInt(),
                      .age = user["Age"].toInt(),
                      .civil = user["Civil"].toInt(),
                      .profileId = user["ProfileID"].toInt(),
                      .shieldPeriod = user["ShieldPeriod"].toInt(),
                      .shieldStart = timeOf(user["StartTime"]),
                      .tutorialStep = user["tutorialStep"].toInt(),
                      .guildId = user["allianceID"].toInt64(),
                      .shopRefreshTime = timeOf(user["ssRefreshTime"]),
                      .shopRefreshCount = user["ssRefreshCount"].toInt(),
                      .shopRefreshCountInitTime = timeOf(user["ssRefreshCountInitTime"]),
                      .shopOpenSlots = user["ssSlotOpenCount"].toInt(),
                      .nickname = user["NickName"].text()});
    // Done here for the JSON form, after the name and guild have changed. For the packed form
    // takeUser() does it.
    ChatManager::getInstance()->connectAnew();
}

// ---- His counters

void UserPointRecord::read(ByteReader& reader) {
    // A count followed by its time. The braces fix that order of reading.
    auto readDraws = [&reader] { return Draws{reader.read<uint8_t>(), readDateTime(reader)}; };
    sweepTickets = reader.read<int32_t>();
    friendshipPoints = reader.read<int32_t>();
    battlePoints = reader.read<int32_t>();
    stagePoints = reader.read<int32_t>();
    buyCount = reader.read<uint8_t>();
    chargeCount = reader.read<int32_t>();
    reader.skip(6);
    friendDeletions = reader.read<uint8_t>();
    guildCoins = reader.read<int32_t>();
    freeArmyDraws = readDraws();
    freeItemDraws = readDraws();
    attackPoints = reader.read<int32_t>();
    attackChargeTime = readDateTime(reader);
    mileage = reader.read<int16_t>();
    // The draws of the higher kind stand apart from the free ones in the packet, with the attack
    // points and the mileage between them.
    highArmyDraws = readDraws();
    highItemDraws = readDraws();
    for (int& count : medals) count = reader.read<int32_t>();
    rouletteUsed = reader.read<bool>();
    reader.skip(6);
    rouletteMileage = reader.read<int16_t>();
    rouletteCount = reader.read<uint8_t>();
}

void SetUserPoint(CGlobalData& game, const UserPointRecord& points) {
    CUserPointData& own = *game.userPoint;
    own.sweepTickets = points.sweepTickets;
    // Some names change on the way: friendship points are kept as weaponPoint, and the deletions
    // of friends below as friendCheerups.
    own.weaponPoint = points.friendshipPoints;
    own.battlePoint = points.battlePoints;
    own.stagePoint = points.stagePoints;
    own.buyCount = points.buyCount;
    own.chargeCount = points.chargeCount;
    own.friendCheerups = points.friendDeletions;
    own.guildCoins = points.guildCoins;
    own.freeArmyLotteryCount = points.freeArmyDraws.count;
    own.lastArmyLotteryTime = points.freeArmyDraws.last;
    own.freeItemLotteryCount = points.freeItemDraws.count;
    own.lastItemLotteryTime = points.freeItemDraws.last;
    own.highArmyLotteryCount = points.highArmyDraws.count;
    own.lastHighArmyLotteryTime = points.highArmyDraws.last;
    own.highItemLotteryCount = points.highItemDraws.count;
    own.lastHighItemLotteryTime = points.highItemDraws.last;
    own.attackActPoint = points.attackPoints;
    own.attackActChargeTime = points.attackChargeTime;
    own.rouletteUsed = points.rouletteUsed;
    own.rouletteCount = points.rouletteCount;
    // Both mileages belong to the game itself and not to userPoint.
    game.mileage = points.mileage;
    game.rouletteMileage = points.rouletteMileage;
    // The place in the packet is the kind of medal, so the four counts must not be reordered.
    for (int kind = 0; kind < std::ssize(points.medals); ++kind) game.SetMedal(kind, points.medals[kind]);
}

void SetUserPoint(CGlobalData& game, const Value& points) {
    constexpr _GAME_TIME longAgo{2016, 9, 20, 15, 20, 0};
    CUserPointData& own = *game.userPoint;
    own.weaponPoint = points["FriendshipPoint"].toInt();
    own.battlePoint = points["BattlePoint"].toInt();
    own.stagePoint = points["StagePoint"].toInt();
    own.buyCount = points["buyCount"].toInt();
    own.chargeCount = points["chargeCount"].toInt();
    own.friendCheerups = points["delFriendCount"].toInt();
    own.guildCoins = points["AllianceCoin"].toInt();
    own.freeArmyLotteryCount = points["freeArmyLotteryCount"].toInt();
    own.lastArmyLotteryTime = timeOf(points["lastArmyLotteryTime"]);
    own.freeItemLotteryCount = points["freeItemLotteryCount"].toInt();
    own.lastItemLotteryTime = timeOf(points["lastItemLotteryTime"]);
    own.attackActPoint = points["plunderPoint"].toInt();
    const Value& chargeTime = points["plunderPointChargeTime"];
    // Without a text there is no time to parse, and a fixed moment in the past is stored instead,
    // so the field never keeps the value of an earlier record.
    own.attackActChargeTime = chargeTime.isText() ? timeOf(chargeTime) : longAgo;
}
