#pragma once

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/ScrambledFile.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/TestFolder.h"

/// The texts and tables of a test, which writes them itself, and a place for what the game writes. Every test starts
/// without any.
class GameFiles {
public:
    GameFiles() {
        Files::setSearchFolders({folder.path()});
        Files::setWritableFolder(folder.path());
        Deployment::override("tableKey", "ninechars");
        startAfresh();
    }
    ~GameFiles() {
        Files::setSearchFolders({});
        Files::setWritableFolder(".");
        startAfresh();
    }

    /// The lines of the English text file.
    void setTexts(std::string_view lines) {
        write("EN.txt", lines);
        CLocalizable::getInstance()->reset();
    }
    void writeTable(std::string_view name, const Value& table) {
        write(name, ScrambledFile::scrambledTable(writePropertyList(table)));
    }
    void write(std::string_view name, std::string_view content) {
        folder.write(std::string(name), content);
        Files::forgetLookups();
    }

    TestFolder folder;
    CaughtLog log;

private:
    static void startAfresh() {
        Files::forgetLookups();
        Settings::clear();
        CLocalizable::destroyInstance();
        GameDataManager::destroyInstance();
    }
};
