/*
 * Makes the text files of all languages, the lists of forbidden words and the agreements. Texts
 * are read into maps sorted by key, and the maps are merged by inserting, which never replaces a
 * key that is there already, so the order of the merges decides which text wins. textTasks binds
 * each of these jobs to the sources that it reads.
 */
#include "engine/data/Format.h"
#include "resources/builder/Builder.h"
#include "resources/builder/TableSource.h"
#include "resources/builder/Tables.h"

#include <algorithm>
#include <array>
#include <map>

namespace {

constexpr char englishTexts[] = "texts/EN.texts";
constexpr char forbiddenWords[] = "texts/forbidden.txt";

constexpr std::array languages = {"EN", "KO", "JA", "CN-Hans", "ES", "PT-BR", "ID", "DE", "FR"};
constexpr std::array wordFiles = {"Eng_Chat.txt",          "KR_Chat.txt",       "JP_Chat.txt",      "CN-Hans_Chat.txt",
                                  "ES_Chat.txt",           "PT_Chat.txt",       "ID_Chat.txt",      "DE_Chat.txt",
                                  "FR_Chat.txt",           "Eng_Character.txt", "KR_Character.txt", "JP_Character.txt",
                                  "CN-Hans_Character.txt", "ES_Charcter.txt",   "PT_Character.txt", "ID_Character.txt",
                                  "DE_Character.txt",      "FR_Character.txt"};

struct Agreement {
    const char* source;
    const char* launchSource;
    const char* file;
    const char* titleName;
    const char* textName;
};
constexpr Agreement agreements[] = {
    {"texts/terms.txt", "texts/launch/terms.txt", "string_agreed_use.xml", "agree_title", "agree_cotent"},
    {"texts/privacy.txt", "texts/launch/privacy.txt", "string_agreed_person.xml", "agreeperon_title",
     "agreeperon_cotent"},
};

/// Calls back with each line and its number, without comments and empty lines.
template <class Use>
void forEachLine(const char* file, const Use& use) {
    // The lines are views into this string, so the callback must copy what it wants to keep.
    std::string content = readSource(file);
    int number = 0;
    for (std::string_view rest = content; !rest.empty();) {
        std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        ++number;
        // Only a "#" at the very start makes a comment; further on it belongs to the text.
        if (!line.empty() && line[0] != '#') use(line, number);
    }
}

using Texts = std::map<std::string, std::string, std::less<>>;

/// A translation has no keys but those of the `original`.
Texts readTexts(const char* source, const Texts* original = nullptr) {
    Texts texts;
    std::string prefix;
    forEachLine(source, [&](std::string_view line, int number) {
        // A line in square brackets sets what goes before the keys that follow, until the next
        // such line: after "[HERO_]" the line "1 Archer" defines "HERO_1".
        if (line[0] == '[' && line.back() == ']') {
            prefix = line.substr(1, line.size() - 2);
            return;
        }
        size_t blank = line.find(' ');
        if (blank == line.npos) throw SourceError(source, number, "a key and its text belong into each line");
        // Texts are written between quotation marks without escaping, and each entry ends with
        // these two characters.
        if (line.find("\";") != line.npos) throw SourceError(source, number, "\"; would end the text");
        std::string key = prefix + std::string(line.substr(0, blank));
        if (original && !original->contains(key))
            throw SourceError(source, number, "there is no '" + key + "' to translate");
        if (!texts.emplace(key, line.substr(blank + 1)).second)
            throw SourceError(source, number, "'" + key + "' is there already");
    });
    return texts;
}

/// What a language has no words for stays English.
std::string textFile(Texts translated, const Texts& english) {
    // Adds only the keys that are still absent, so a translation is kept. The parameter is a copy
    // because buildTexts goes on using its own map.
    translated.insert(english.begin(), english.end());
    std::string file;
    for (const auto& [key, text] : translated) file += formatted("\"%s\" = \"%s\";\n", key, text);
    return file;
}

/// A language may have more words of its own until the packs have come.
void buildTexts(Output& output) {
    Texts english = readTexts(englishTexts);
    // A text in the English file wins over the one in a table. This comes before the translations
    // are read, as they may only use keys found in english.
    for (const auto& [key, text] : readTables().texts) english.emplace(key, text);
    std::vector<std::string> sources = sourcesIn("texts", ".texts");
    for (const char* language : languages) {
        auto textsOf = [&](const std::string& source) {
            // A language without such a file counts as one without translations, and its file is
            // then all English.
            return std::ranges::count(sources, source) ? readTexts(source.c_str(), &english) : Texts();
        };
        std::string file = formatted("%s.txt", language);
        Texts launch = textsOf(formatted("texts/launch/%s.texts", language));
        Texts texts = textsOf(formatted("texts/%s.texts", language));
        // The language pack is written only if there are launch texts, and it holds the regular
        // texts without them.
        if (!launch.empty()) output.write(Place::Language, file, textFile(texts, english));
        // For the app the launch texts go first: a key in both files keeps its launch text, and
        // the regular ones fill in the rest.
        launch.insert(texts.begin(), texts.end());
        output.write(Place::App, file, textFile(std::move(launch), english));
    }
}

void buildWords(Output& output) {
    std::string words;
    forEachLine(forbiddenWords, [&](std::string_view word, int) {
        if (!words.empty()) words += ',';
        words += word;
    });
    for (const char* name : wordFiles) output.write(Place::App, name, words);
}

// Goes through the text once, so the "&" of an inserted "&lt;" isn't escaped again. A line break
// becomes a backslash and an "n", which keeps the string on one line.
std::string escaped(std::string_view text) {
    std::string result;
    for (char c : text) {
        if (c == '&')
            result += "&amp;";
        else if (c == '<')
            result += "&lt;";
        else if (c == '\n')
            result += "\\n";
        else
            result += c;
    }
    return result;
}

/// The first line is the title.
void buildAgreement(const Agreement& agreement, const char* source, Place place, Output& output) {
    std::string text = readSource(source);
    size_t title = text.find('\n');
    // Skips empty lines between title and text. Without any line break title is npos, the search
    // finds nothing, and the check below reports it.
    size_t start = text.find_first_not_of('\n', title);
    if (start == text.npos) throw SourceError(source, 1, "a title and a text are needed");
    constexpr char pattern[] =
        "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<resources>\n<string name=\"%s\">%s</string>\n"
        "<string name=\"%s\">%s</string>\n</resources>\n";
    output.write(place, agreement.file,
                 formatted(pattern, agreement.titleName, escaped(text.substr(0, title)), agreement.textName,
                           escaped(text.substr(start))));
}

}  // namespace

std::vector<Task> textTasks() {
    std::vector<std::string> sources = sourcesIn("texts", ".texts");
    if (sources.empty()) return {};
    // buildTexts also reads the tables for their English texts, so their sources belong to this
    // task too.
    std::ranges::copy(tableSources(), std::back_inserter(sources));
    std::vector<Task> tasks = {{"texts", sources, buildTexts}, {"forbidden words", {forbiddenWords}, buildWords}};
    for (const Agreement& agreement : agreements)
        tasks.push_back({formatted("agreement %s", agreement.file),
                         {agreement.source, agreement.launchSource},
                         [&agreement](Output& output) {
                             buildAgreement(agreement, agreement.launchSource, Place::App, output);
                             buildAgreement(agreement, agreement.source, Place::Language, output);
                         }});
    return tasks;
}
