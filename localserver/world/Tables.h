#pragma once

#include "engine/data/Value.h"

#include <map>
#include <mutex>

namespace Server {

/// The tables of the resource pack: what things cost and give. Each is read when it is first needed. A row that doesn't
/// exist is empty.
class Tables {
public:
    /// `pack` is what the resource builder has made.
    explicit Tables(std::string pack) : pack_(std::move(pack)) {}
    /// Those of this project's pack.
    static const Tables& sample();

    /// A whole table: `tables["STAGE"]`.
    const Value& operator[](std::string_view name) const;

    const Value& building(int id) const;
    const Value& army(int id) const;
    const Value& hero(int id) const;
    const Value& item(int id) const;
    const Value& quest(int id) const;
    /// What the store sells for real money.
    const Value& product(int primaryKey) const;

    /// The experience with which a level begins.
    int experienceFor(int level) const;
    int highestLevel() const;

    /// The number in the name of a row: 12 for "id_012".
    static int idOf(const Value::Entry& row);

private:
    const std::string pack_;
    mutable std::mutex mutex_;
    mutable std::map<std::string, Value, std::less<>> tables_;
};

/// Of a table's list with an entry for each level from 1 on. Levels outside it get the nearest entry.
int atLevel(const Value& list, int level);

}  // namespace Server
