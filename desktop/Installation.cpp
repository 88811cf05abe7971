/*
 * Prepares folders, settings and local servers, and leads the game's addresses to those servers,
 * after `Deployment::load` so that the overrides come last.
 */
#include "desktop/Installation.h"

#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <filesystem>

namespace fs = std::filesystem;

Installation::Installation(const std::string& pack, const std::string& data)
    : servers({.content = pack + "/content", .account = data + "/server/account.json"}) {
    const fs::path folder = fs::absolute(data);
    Files::createFolder((folder / "server").string());
    Files::setWritableFolder(folder.string());
    Files::setSearchFolders({fs::absolute(pack) / "app"});
    Settings::open("settings.json");
    Deployment::load();

    const std::string game = servers.game.address();
    for (const char* key : {"gameServer", "reviewServer", "testServer"}) Deployment::override(key, game);
    Deployment::override("receiptServer", game + "receipt");
    // `receipt` is appended directly, so the address has to end with a slash; the same slash is
    // cut off here.
    Deployment::override("translationServer", game.substr(0, game.size() - 1));
    Deployment::override("chatServer", servers.chat.address());
    Deployment::override("contentServer", servers.content.web.address());
}

Installation::~Installation() {
    // `servers` is a member, so it is still alive here and is destroyed after this body.
    Settings::flush();
    Files::setSearchFolders({});
}
