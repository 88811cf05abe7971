#pragma once

#include "engine/data/Value.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/TestFolder.h"

/// The texts and tables of a test, which writes them itself, and a place for what the game writes. Every test starts
/// without any, and without what the game remembers from the test before.
class GameFiles {
public:
    GameFiles();
    ~GameFiles();

    /// The lines of the English text file.
    void setTexts(std::string_view lines);
    void writeTable(std::string_view name, const Value& table);
    void write(std::string_view name, std::string_view content);

    TestFolder folder;
    CaughtLog log;
};
