#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

enum class Language : int;

/// How the game is to be played on this machine. The options are described in desktop/help.txt.
struct PlayOptions {
    /// From a command line, and before that from the lines "# Options:" of the script that it names. Throws a
    /// `std::runtime_error` that names what is wrong.
    static PlayOptions read(const std::vector<std::string>& arguments);

    /// Of localserver/accounts, for a new data folder.
    std::string account = {};
    std::vector<std::string> troubles = {};
    /// Of the deployment, by key.
    std::vector<std::pair<std::string, std::string>> settings = {};
    std::optional<Language> language = {};
    /// Off screen the clock begins here, in seconds since the start of 1970: a Saturday, 2024-05-04 12:00 UTC.
    int64_t time = 1'714'824'000;
    /// Otherwise the packs are there already, where the resource builder has left them.
    bool downloadsPacks = false;
    /// Empty for a folder that lasts as long as the game.
    std::string data = {};
    std::string out = ".";
    std::string script = {};
    bool isOffScreen = true;
};
