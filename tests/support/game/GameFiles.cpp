/*
 * Points the engine's files at a temporary folder and clears the game's singletons, the remembered
 * lookups and the settings, both before and after a test. Files written during the test go through
 * `write`, which keeps lookups up to date.
 */
#include "tests/support/game/GameFiles.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

static void startAfresh() {
    Singletons::resetAll();
    Files::forgetLookups();
    Settings::clear();
}

GameFiles::GameFiles() {
    Files::setSearchFolders({folder.path()});
    Files::setWritableFolder(folder.path());
    Deployment::override("tableKey", "ninechars");
    startAfresh();
}

GameFiles::~GameFiles() {
    Files::setSearchFolders({});
    Files::setWritableFolder(".");
    startAfresh();
}

void GameFiles::setTexts(std::string_view lines) {
    write("EN.txt", lines);
    CLocalizable::getInstance()->reset();
}

void GameFiles::writeTable(std::string_view name, const Value& table) {
    write(name, ScrambledFile::scrambledTable(writePropertyList(table)));
}

void GameFiles::write(std::string_view name, std::string_view content) {
    folder.write(std::string(name), content);
    // A lookup made before the file was written must not hide it.
    Files::forgetLookups();
}
