#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// What the game remembers on this device. Writing is cheap and readable at once; `flush` puts everything on the disk,
/// all or nothing, also when the power fails meanwhile. Any thread may use them: the activity does.
namespace Settings {

bool getBool(std::string_view key, bool otherwise = false);
int32_t getInt(std::string_view key, int32_t otherwise = 0);
float getFloat(std::string_view key, float otherwise = 0);
std::string getText(std::string_view key, std::string_view otherwise = "");
bool has(std::string_view key);

void set(std::string_view key, bool value);
void set(std::string_view key, int32_t value);
void set(std::string_view key, float value);
void set(std::string_view key, double value);
void set(std::string_view key, std::string_view value);
void set(std::string_view key, const char* value);
void remove(std::string_view key);

/// False when the disk doesn't take them; the next flush tries again.
bool flush();
/// Sets one, and puts everything on the disk.
template <class T>
void save(std::string_view key, const T& value) {
    set(key, value);
    flush();
}

/// Reads what is there and keeps them in this file from now on; a bare name lies in the writable folder. Until then
/// they live in memory, and what was set stays. After an empty name, or when the file is there but can't be read, they
/// are empty and live in memory only.
void open(std::string_view file);
void clear();

}  // namespace Settings

/// What whoever runs the game has set: addresses, keys and links, packaged with it as "deployment.json". The command
/// line may override single ones.
namespace Deployment {

std::string text(std::string_view key);
int32_t number(std::string_view key);
void override(std::string_view key, std::string_view value);
void forgetOverrides();
void load(std::string_view file = "deployment.json");

}  // namespace Deployment
