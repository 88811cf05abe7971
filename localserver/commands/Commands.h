#pragma once

#include "localserver/wire/GamePackets.h"
#include "localserver/wire/Question.h"
#include "localserver/world/World.h"

namespace Server {

/// One command that the game server knows: a row in the table of its subject, and a function above it.
///
///     Answer exchangeGold(const Question& question, World& world) {
///         Account& account = world.account;
///         if (!account.spend(Currency::Cash, question.amount("decreaseCash"))) return refused(Result::TooPoor);
///         account.gain(Currency::Gold, question.amount("increaseGold"));
///         return document({{"gold", account.gold}, {"cash", account.cash}});
///     }
///
///     {"ExchangeGold", Document, "decreaseCash increaseGold", exchangeGold},
///
/// The function runs only for a request that has its shape and comes from the player who is logged in.
struct Command {
    std::string_view name;
    Wrapping wrapping;
    /// See localserver/wire/Shape.h.
    std::string_view shape;
    Answer (*answer)(const Question& question, World& world);
};
using CommandTable = std::initializer_list<Command>;

/// These stand under "/Login/kelmoor/".
extern const CommandTable loginCommands;
/// One without a name, at the server's bare address.
extern const CommandTable bareAddressCommands;
/// All others under "/Game/kelmoor/".
extern const CommandTable playerCommands, villageCommands, armyCommands, armyCareCommands, heroCommands, itemCommands,
    stageCommands, battleCommands, rankingCommands, questCommands, mailCommands, friendCommands, visitCommands,
    shopCommands, purchaseCommands, guildCommands, guildJoiningCommands, guildFoundingCommands, guildManagementCommands,
    guildWarCommands, guildRaidCommands, guildStoreCommands, mercenaryCommands;

/// By its address, "/Login/kelmoor/VersionCheck". None for the few commands that no screen sends.
const Command* commandAt(std::string_view path);

/// Gives out new keys; those of the login before no longer count.
const Stored::Session& openSession(World& world);

}  // namespace Server
