#pragma once

#include "engine/data/Value.h"
#include "resources/builder/TableKeys.h"

#include <map>
#include <string>
#include <vector>

/// All tables from their sources below resources/tables, checked.
struct BuiltTables {
    std::map<std::string, Value> tables;         // "HERO_INFO.DAT", "deployment.json"
    std::map<std::string, std::string> records;  // files of packed records: "tutorial.dat"
    TableKeys::Texts texts;                      // the English texts that stand in the tables, by key
};
BuiltTables readTables();

/// The files that they are made from.
std::vector<std::string> tableSources();
