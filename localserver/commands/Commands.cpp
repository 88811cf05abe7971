/*
 * Finds the command for an address by comparing folder and name with the rows of every table, one
 * after the other.
 */
#include "localserver/commands/Commands.h"

namespace Server {

const Command* commandAt(std::string_view path) {
    const Command* found = nullptr;
    auto search = [&](std::string_view folder, const CommandTable& table) {
        // The folder is compared first, so substr can't start beyond the end of a short path. A
        // later match would replace an earlier one.
        for (const Command& command : table)
            if (path.starts_with(folder) && path.substr(folder.size()) == command.name) found = &command;
    };
    search("/", bareAddressCommands);
    search("/Login/kelmoor/", loginCommands);
    // Copying an initializer_list doesn't copy its rows, so the pointer returned still leads into
    // the lasting table.
    for (const CommandTable& table : {playerCommands,          villageCommands,      armyCommands,
                                      armyCareCommands,        heroCommands,         itemCommands,
                                      stageCommands,           battleCommands,       rankingCommands,
                                      questCommands,           mailCommands,         friendCommands,
                                      visitCommands,           shopCommands,         purchaseCommands,
                                      guildCommands,           guildJoiningCommands, guildFoundingCommands,
                                      guildManagementCommands, guildWarCommands,     guildRaidCommands,
                                      guildStoreCommands,      mercenaryCommands})
        search("/Game/kelmoor/", table);
    return found;
}

}  // namespace Server
