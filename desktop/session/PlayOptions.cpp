/*
 * Turns the words of a command line into `PlayOptions` and throws a `std::runtime_error` at the
 * first mistake. `read` parses the arguments once to learn whether they name a script; if so, it
 * puts the words of the script's option lines before them and parses the whole again. `optionsOf`
 * looks each option up in the table `known`, whose functions check and store the values.
 */
#include "desktop/session/PlayOptions.h"

#include "engine/base/Clock.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <stdexcept>

namespace {

using Mistake = std::runtime_error;
using Words = std::vector<std::string>;

void readLanguage(PlayOptions& options, const std::string& number) {
    if (number.size() != 1 || number[0] < '0' || number[0] > '8') throw Mistake("--language takes 0 to 8");
    options.language = static_cast<Language>(number[0] - '0');
}

void readSetting(PlayOptions& options, const std::string& setting) {
    const size_t equals = setting.find('=');
    // The first "=" splits, so "a=b=c" gives the key "a" and the value "b=c". "a=" is allowed,
    // "=b" is not.
    if (equals == 0 || equals == std::string::npos) throw Mistake("--set takes KEY=VALUE");
    options.settings.emplace_back(setting.substr(0, equals), setting.substr(equals + 1));
}

void readTime(PlayOptions& options, const std::string& text) {
    CalendarTime time;
    // The separator is matched but not counted, so a full text yields 6 and one without seconds 5.
    const int parts = std::sscanf(text.c_str(), "%4d-%2d-%2d%*1[ T]%2d:%2d:%2d", &time.year, &time.month, &time.day,
                                  &time.hour, &time.minute, &time.second);
    options.time = Clock::fromUtcTime(time);
    // Turning the moment back into a date exposes one that doesn't exist: no moment reads back as
    // 2024-02-30. The text has no weekday, so that is copied over before the two are compared.
    const CalendarTime meant = Clock::utcTime(options.time);
    time.weekday = meant.weekday;
    if (parts < 5 || time != meant) throw Mistake("--time takes a moment like '2024-05-04 12:00:00'");
}

struct Option {
    std::string_view name;
    void (*read)(PlayOptions&, const std::string& value);
    bool hasValue = true;
};

constexpr Option known[] = {
    {"--account", [](PlayOptions& options, const std::string& name) { options.account = name; }},
    {"--data", [](PlayOptions& options, const std::string& folder) { options.data = folder; }},
    {"--download", [](PlayOptions& options, const std::string&) { options.downloadsPacks = true; }, false},
    {"--language", readLanguage},
    {"--offscreen", [](PlayOptions& options, const std::string&) { options.isOffScreen = true; }, false},
    {"--out", [](PlayOptions& options, const std::string& folder) { options.out = folder; }},
    {"--script", [](PlayOptions& options, const std::string& file) { options.script = file; }},
    {"--set", readSetting},
    {"--time", readTime},
    {"--trouble", [](PlayOptions& options, const std::string& line) { options.troubles.push_back(line); }},
};

PlayOptions optionsOf(const Words& words) {
    PlayOptions options{.isOffScreen = false};
    for (auto word = words.begin(); word != words.end(); ++word) {
        const Option* option = std::ranges::find(known, *word, &Option::name);
        if (option == std::end(known)) throw Mistake(formatted("There is no option %s", *word));
        // `++word` runs just for an option with a value and moves onto it. An option without one
        // is handed its own name, which its function ignores.
        if (option->hasValue && ++word == words.end()) throw Mistake(formatted("%s needs a value", option->name));
        option->read(options, *word);
    }
    return options;
}

/// As a shell would: quotes of either kind keep words together.
void addWords(std::string_view line, Words& words) {
    char quote = 0;
    bool isInWord = false;
    for (char c : line) {
        if (!quote && (c == ' ' || c == '\r')) {
            isInWord = false;
            continue;
        }
        // A quote starts a word too, so "" adds an empty one, while "a b"=c adds the single word a
        // b=c.
        if (!std::exchange(isInWord, true)) words.emplace_back();
        if (quote ? c == quote : c == '"' || c == '\'')
            quote = quote ? 0 : c;
        else
            words.back() += c;
    }
}

Words optionsInScript(const std::string& script) {
    constexpr std::string_view mark = "# Options:";
    std::ifstream file(script);
    if (!file) throw Mistake(formatted("The script %s can't be read", script));
    Words words;
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(mark)) addWords(std::string_view(line).substr(mark.size()), words);
    return words;
}

}  // namespace

PlayOptions PlayOptions::read(const Words& arguments) {
    PlayOptions options = optionsOf(arguments);
    if (!options.script.empty()) {
        Words words = optionsInScript(options.script);
        // The arguments come last, so they win where an option holds one value: with "--language
        // 2" in the script and "--language 5" here, 5 stays. `--set` and `--trouble` add up
        // instead.
        words.insert(words.end(), arguments.begin(), arguments.end());
        return optionsOf(words);
    }
    if (options.isOffScreen) throw Mistake("--offscreen needs a script");

    // A player keeps what he has played. A new one begins with an empty device.
    options.downloadsPacks |= options.account.empty();
    // Reached without a script: "--account Veteran" leads to play-data-Veteran. A run with a
    // script has returned above, and if its `data` is empty, `DataFolder` makes a temporary
    // folder.
    if (options.data.empty())
        options.data = PROJECT_FOLDER "/play-data" + (options.account.empty() ? "" : "-" + options.account);
    return options;
}
