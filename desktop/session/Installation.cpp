/*
 * Sets up the stored state and the local servers for one session and undoes the process-wide part
 * at the end. The constructor opens the settings in the data folder, points the game's addresses
 * at the local servers, loads a sample account if one is named, and either borrows the project's
 * packs or leaves them to be downloaded. Its steps build on each other: the settings need the
 * writable folder, and the options must come after the addresses they may replace.
 */
#include "desktop/session/Installation.h"

#include "Classes/app/intro/ContentLists.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/net/CWebClient.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {

constexpr const char* accountFile = "/server/account.json";
/// The device lives on the packs of this project, and has none of its own or older ones.
constexpr const char* borrowsPacks = "desktop.borrowsPacks";

/// A player who has come this far has seen the guides.
void putGuidesAway() {
    Settings::set("tutorial_stageguide", true);
    CTutorialInfo::setAllDue(false);
}

}  // namespace

Installation::Installation(const std::string& pack, const PlayOptions& options)
    : data(options.data), servers({.content = pack + "/content", .account = data.path() + accountFile}) {
    Files::setWritableFolder(data.path());
    Files::setSearchFolders({fs::absolute(pack) / "app"});
    Settings::open("settings.json");
    Deployment::load();
    Deployment::forgetOverrides();
    leadToOwnServers();
    // Comes after `leadToOwnServers`, so that an address given by an option replaces the local
    // one. The content list below then carries that address too.
    for (const auto& [key, value] : options.settings) Deployment::override(key, value);
    // The game goes where the content server's list sends it.
    servers.content.change("PLQ_CDN_CHECK.json", "server_addr", Deployment::text("gameServer"));

    if (!options.account.empty()) beginWithAccount(options.account);
    if (!options.downloadsPacks) {
        Files::addSearchFolder((fs::absolute(pack) / "packs").string(), true);
        notePacksAsInstalled(options);
    } else if (Settings::getBool(borrowsPacks, true)) {
        // A new folder has no note and counts as borrowing. Without this step the version noted
        // for borrowed packs would stay, though their folder is no longer searched.
        Settings::set("savedResourceVer", "");
        Settings::set("downLanguage", 0);
    }
    Settings::set(borrowsPacks, !options.downloadsPacks);
    if (data.isTemporary())
        for (const char* id : {"desktop.account", "desktop.device"}) Settings::set(id, "the-same-at-every-run");
    for (const std::string& trouble : options.troubles)
        if (!servers.disturb(trouble)) throw std::runtime_error(formatted("There is no trouble '%s'", trouble));
}

Installation::~Installation() {
    // Written out before the writable folder changes. The members go after this body, `servers`
    // before `data`, so a temporary folder is removed last.
    Settings::flush();
    Settings::open("");
    Deployment::forgetOverrides();
    Files::setSearchFolders({});
    Files::setWritableFolder(".");
}

void Installation::leadToOwnServers() {
    const std::string game = servers.game.address();
    for (const char* key : {"gameServer", "reviewServer", "testServer"}) Deployment::override(key, game);
    Deployment::override("receiptServer", game + "receipt");
    // The address ends in a slash: "game/" gives "game/receipt" above and "game" here.
    Deployment::override("translationServer", game.substr(0, game.size() - 1));
    Deployment::override("chatServer", servers.chat.address());
    Deployment::override("contentServer", servers.content.web.address());
}

void Installation::beginWithAccount(const std::string& name) {
    // An account already stored wins over the sample, so what was played in a lasting folder isn't
    // replaced at the next start.
    if (Files::exists(data.path() + accountFile)) return logLine("%s keeps the account that it has", data.path());
    if (!servers.game.loadSample(name))
        throw std::runtime_error(formatted("There is no account %s in localserver/accounts", name));
    putGuidesAway();
}

/// What the game itself notes when it has downloaded all that the content server offers.
void Installation::notePacksAsInstalled(const PlayOptions& options) {
    auto list = [this](const std::string& path) { return readJson(servers.content.file(path).value_or(""), path); };
    const VersionList versions(list("/PLQ_CDN_CHECK.json")["server_live"]);
    const FileList files(list(formatted("/VER_%s/list.json", versions.newest.text('_'))));
    Settings::set("initVer", versions.resetNumber);
    Settings::set("firstResourceVersion", CWebClient::firstResourceVersion);
    Settings::set("savedResourceVer", PackNumber{files.version, static_cast<int>(files.kilobytes.size())}.name());
    Settings::set("localVer", versions.languageVersion);
    // Counted from 1, so language 3 is stored as 4 and no choice as 1. A `languageType` already in
    // the settings goes before both.
    Settings::set("downLanguage",
                  Settings::getInt("languageType", static_cast<int>(options.language.value_or(Language{})) + 1));
}
