#include "engine/services/Settings.h"

#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <cstdio>

namespace {

struct Store {
    std::string file;
    Value values = Value::map();
    bool changed = false;
};

Store& store() {
    static auto& store = *new Store();
    return store;
}

void put(std::string_view key, Value value) {
    const Value* known = store().values.find(key);
    if (known && *known == value) return;
    store().values.set(key, std::move(value));
    store().changed = true;
}

}  // namespace

bool Settings::getBool(std::string_view key, bool otherwise) {
    const Value* value = store().values.find(key);
    return value ? value->toBool() : otherwise;
}

int32_t Settings::getInt(std::string_view key, int32_t otherwise) {
    const Value* value = store().values.find(key);
    return value ? value->toInt() : otherwise;
}

float Settings::getFloat(std::string_view key, float otherwise) {
    const Value* value = store().values.find(key);
    return value ? value->toFloat() : otherwise;
}

std::string Settings::getText(std::string_view key, std::string_view otherwise) {
    const Value* value = store().values.find(key);
    return value ? value->toText() : std::string(otherwise);
}

bool Settings::has(std::string_view key) { return store().values.has(key); }

void Settings::set(std::string_view key, bool value) { put(key, value); }
void Settings::set(std::string_view key, int32_t value) { put(key, value); }
void Settings::set(std::string_view key, float value) { put(key, value); }
void Settings::set(std::string_view key, double value) { put(key, value); }
void Settings::set(std::string_view key, std::string_view value) { put(key, value); }
void Settings::set(std::string_view key, const char* value) { put(key, value ? value : ""); }

void Settings::remove(std::string_view key) {
    if (!has(key)) return;
    store().values.erase(key);
    store().changed = true;
}

bool Settings::flush() {
    if (!store().changed || store().file.empty()) return true;
    if (!Files::write(store().file, writeJson(store().values))) return false;
    store().changed = false;
    return true;
}

void Settings::open(std::string_view file) {
    store() = {file.starts_with('/') ? std::string(file) : Files::writableFolder() + std::string(file)};
    if (!Files::exists(store().file)) return;

    Value values = readJson(Files::read(store().file), "settings");
    if (values.isMap()) {
        store().values = std::move(values);
        return;
    }
    // The next flush must not destroy what somebody may still mend.
    std::string aside = store().file + ".unreadable";
    std::rename(store().file.c_str(), aside.c_str());
    logLine("the settings can't be read and lie in %s now", aside);
}

void Settings::clear() {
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

const Value& deployedValue(std::string_view key) {
    const Value* value = deployed().overridden.find(key);
    return value ? *value : deployed().packaged[key];
}

}  // namespace

std::string Deployment::text(std::string_view key) { return deployedValue(key).toText(); }
int32_t Deployment::number(std::string_view key) { return deployedValue(key).toInt(); }
void Deployment::override(std::string_view key, std::string_view value) { deployed().overridden.set(key, value); }

void Deployment::load(std::string_view file) {
    if (!Files::exists(file)) return reportMissing("settings of the deployment", file);
    deployed().packaged = readJson(Files::read(file), file);
}
