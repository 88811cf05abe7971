#include "localserver/commands/Commands.h"

namespace Server {

std::vector<const Command*> commandsAt(std::string_view path) {
    std::vector<const Command*> found;
    auto search = [&](std::string_view folder, const CommandTable& table) {
        for (const Command& command : table)
            if (path.starts_with(folder) && path.substr(folder.size()) == command.name) found.push_back(&command);
    };
    search("/", bareAddressCommands);
    search("/Login/kelmoor/", loginCommands);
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
