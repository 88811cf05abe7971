/*
 * Hands out rows and numbers from the pack's tables. A table's file is read when first asked for,
 * unmasked with the key from the pack's deployment.json, parsed as a property list and kept in
 * tables_, so references to it last as long as the Tables object. The mutex covers only
 * operator[]: a filled table isn't changed again, so callers read it without the lock.
 */
#include "localserver/world/Tables.h"

#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "localserver/Folders.h"

#include <algorithm>

namespace Server {

namespace {

/// A table file is its text back to front, masked with the key and its closing zero, and four more bytes.
std::string unscrambled(std::string file, const std::string& key) {
    constexpr size_t trailer = 4;
    file.erase(file.size() - std::min(file.size(), trailer));
    // The index also reaches the key's closing zero, which leaves its byte as it is: with a key of
    // three letters, bytes 3 and 7 stay unmasked.
    for (size_t at = 0; at < file.size(); ++at) file[at] ^= key[at % (key.size() + 1)];
    std::ranges::reverse(file);
    return file;
}

}  // namespace

const Tables& Tables::sample() {
    static const Tables* const tables = new Tables(samplePackFolder());
    return *tables;
}

const Value& Tables::operator[](std::string_view name) const {
    std::lock_guard lock(mutex_);
    // The empty entry is made before reading, so a missing table is reported once and then stays
    // empty.
    auto [table, isNew] = tables_.try_emplace(std::string(name));
    if (!isNew) return table->second;

    std::optional<std::string> file = readWholeFile(formatted("%s/packs/%s.DAT", pack_, name));
    std::optional<std::string> deployment = readWholeFile(pack_ + "/app/deployment.json");
    if (file && deployment)
        table->second = readPropertyList(unscrambled(*file, readJson(*deployment)["tableKey"].text()), name);
    else
        reportMissing("table of the server", name);
    return table->second;
}

const Value& Tables::building(int id) const { return (*this)["OBJDAT"]["dwIDs"][formatted("id_%03d", id)]; }
const Value& Tables::army(int id) const { return (*this)["SOLDIER_INFO"]["SoldierID"][formatted("ID_%03d", id)]; }
const Value& Tables::hero(int id) const { return (*this)["HERO_INFO"]["heroID"][formatted("ID_%03d", id)]; }
const Value& Tables::item(int id) const { return (*this)["Equip_INFO"]["EquipID"][formatted("ID_%04d", id)]; }
const Value& Tables::quest(int id) const { return (*this)["QUEST_INFO"]["Quests"][formatted("id_%03d", id)]; }

const Value& Tables::product(int primaryKey) const {
    static const Value none;
    for (const auto& [name, good] : (*this)["SHOPDAT"]["dwIDs"].entries())
        if (good.has("primary_key") && good["primary_key"].toInt() == primaryKey) return good;
    return none;
}

int Tables::experienceFor(int level) const {
    // Level 5 begins where level 4 ends, so it takes the fourth entry.
    return level <= 1 ? 0 : atLevel((*this)["OBJDAT"]["Exptable"], level - 1);
}
int Tables::highestLevel() const { return (*this)["OBJDAT"]["Exptable"].size(); }

int Tables::idOf(const Value::Entry& row) { return Value::wholeNumber(row.key.substr(row.key.find('_') + 1)).toInt(); }

// With ten entries, level 0 gets index 0 and level 12 gets index 9.
int atLevel(const Value& list, int level) { return list[std::max(std::min(level, list.size()) - 1, 0)].toInt(); }

}  // namespace Server
