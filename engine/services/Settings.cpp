/*
 * Keeps the game's settings as one map in memory behind a mutex and writes them to a JSON file as
 * a whole; beside them it answers questions about the deployment from a second, separate store.
 * Getters and setters only touch the map, and a flag notes whether it differs from what was last
 * written. `open` connects the map with a file, merges what was set before, and flushes.
 * Deployment values come from a packaged file, with overrides looked up first.
 */
#include "engine/services/Settings.h"

#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <cstdio>
#include <mutex>

namespace {

struct Store {
    std::mutex mutex;
    std::string file;
    Value values = Value::map();
    bool changed = false;
};

/// Never destroyed: the activity may write until the very end.
Store& store() {
    static auto& store = *new Store();
    return store;
}

// The conversion is handed over as a member of Value, so that it runs under the same lock as the
// search: the pointer found leads into the map, which another thread could change. `otherwise` is
// for a missing key only; a value of another type goes through the conversion.
template <class T>
T get(std::string_view key, T otherwise, T (Value::*convert)() const) {
    std::lock_guard lock(store().mutex);
    const Value* value = store().values.find(key);
    return value ? (value->*convert)() : otherwise;
}

void put(std::string_view key, Value value) {
    std::lock_guard lock(store().mutex);
    const Value* known = store().values.find(key);
    // Setting the same value again leaves the flag alone, so the next flush needn't write.
    if (known && *known == value) return;
    store().values.set(key, std::move(value));
    store().changed = true;
}

/// Forgets the file's name when it can't be read: then nothing is written over it.
Value readFrom(std::string& file) {
    const std::optional<std::string> content = Files::tryToRead(file);
    if (!content) {
        logLine("%s can't be read; new settings are forgotten at the end", file);
        file.clear();
        return Value::map();
    }
    if (content->empty()) return Value::map();
    // Well-formed JSON that is no map, such as a list, is treated as malformed too.
    if (Value values = readJson(*content, "settings"); values.isMap()) return values;
    // The next flush must not destroy what somebody may still mend.
    const std::string aside = file + ".unreadable";
    std::rename(file.c_str(), aside.c_str());
    logLine("the settings are malformed and lie in %s now", aside);
    return Value::map();
}

}  // namespace

bool Settings::getBool(std::string_view key, bool otherwise) { return get(key, otherwise, &Value::toBool); }
int32_t Settings::getInt(std::string_view key, int32_t otherwise) { return get(key, otherwise, &Value::toInt); }
float Settings::getFloat(std::string_view key, float otherwise) { return get(key, otherwise, &Value::toFloat); }
std::string Settings::getText(std::string_view key, std::string_view otherwise) {
    return get(key, std::string(otherwise), &Value::toText);
}

bool Settings::has(std::string_view key) {
    std::lock_guard lock(store().mutex);
    return store().values.has(key);
}

void Settings::set(std::string_view key, bool value) { put(key, value); }
void Settings::set(std::string_view key, int32_t value) { put(key, value); }
void Settings::set(std::string_view key, float value) { put(key, value); }
void Settings::set(std::string_view key, double value) { put(key, value); }
void Settings::set(std::string_view key, std::string_view value) { put(key, value); }
// Without this overload a literal would become a bool, since C++ prefers that conversion to one
// into a string_view. Null is stored as "".
void Settings::set(std::string_view key, const char* value) { put(key, value ? value : ""); }

void Settings::remove(std::string_view key) {
    std::lock_guard lock(store().mutex);
    if (!store().values.has(key)) return;
    store().values.erase(key);
    store().changed = true;
}

bool Settings::flush() {
    std::lock_guard lock(store().mutex);
    // Without a file there is nothing to write to, and that counts as success. The flag stays set,
    // and it also survives a failed write, so a later flush tries again.
    if (!store().changed || store().file.empty()) return true;
    if (!Files::write(store().file, writeJson(store().values))) return false;
    store().changed = false;
    return true;
}

void Settings::open(std::string_view name) {
    {
        std::lock_guard lock(store().mutex);
        // The activity may have stored something before the game began.
        const Value early = store().file.empty() && !name.empty() ? store().values : Value::map();
        const bool isBare = !name.empty() && !name.starts_with('/');
        store().file = (isBare ? Files::writableFolder() : "") + std::string(name);
        store().values = name.empty() ? Value::map() : readFrom(store().file);
        for (const auto& [key, value] : early.entries()) store().values.set(key, value);
        store().changed = !early.empty();
    }
    // Outside the block above, because `flush` takes the same mutex, which can't be locked twice
    // by one thread.
    flush();
}

void Settings::clear() {
    std::lock_guard lock(store().mutex);
    // The file's name is kept, so the next flush writes an empty map over the old settings.
    store().values = Value::map();
    store().changed = true;
}

namespace {

struct Deployed {
    Value packaged;
    Value overridden;
};

Deployed& deployed() {
    static auto& deployed = *new Deployed();
    return deployed;
}

// The reference leads into one of the two maps and holds only until that map changes, so the
// callers convert it at once.
const Value& deployedValue(std::string_view key) {
    const Value* value = deployed().overridden.find(key);
    return value ? *value : deployed().packaged[key];
}

}  // namespace

std::string Deployment::text(std::string_view key) { return deployedValue(key).toText(); }
int32_t Deployment::number(std::string_view key) { return deployedValue(key).toInt(); }
void Deployment::override(std::string_view key, std::string_view value) { deployed().overridden.set(key, value); }
void Deployment::forgetOverrides() { deployed().overridden.clear(); }

void Deployment::load(std::string_view file) {
    if (!Files::exists(file)) return reportMissing("settings of the deployment", file);
    // Replaces the packaged values alone: overrides stay in force whether they were set before or
    // after loading. A missing file leaves the earlier values as they were.
    deployed().packaged = readJson(Files::read(file), file);
}
