/*
 * Loads the texts and word lists of one language into memory and answers lookups from there. The
 * constructor and `setLanguage` both end in `reset`, which picks its files by `language_`, so that
 * field has to be set before. A text stays as the file spells it until `localizable` first asks
 * for it; the stored entry is then changed in place. A lookup that finds nothing gives the key
 * back, and is reported if it has the shape of a key.
 */
#include "Classes/common/texts/CLocalizable.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/texts/GameText.h"
#include "engine/base/Log.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "engine/text/FontFace.h"

#include <algorithm>

namespace {

struct LanguageFiles {
    const char* code;
    const char* texts;
    const char* chatWords;
    const char* nameWords;
    const char* font;
};

constexpr char latinFont[] = "RixHeadGulimEB.ttf";
constexpr char asianFont[] = "NotoSansCJKsc-Bold.otf";

// `filesOf` takes the value of a `Language` as the index, so the rows must keep the order of that
// enum: German is 7 and finds "de".
constexpr LanguageFiles languages[] = {
    {"en", "EN.txt", "Eng_Chat.txt", "Eng_Character.txt", latinFont},
    {"ko", "KO.txt", "KR_Chat.txt", "KR_Character.txt", latinFont},
    {"ja", "JA.txt", "JP_Chat.txt", "JP_Character.txt", asianFont},
    {"zh", "CN-Hans.txt", "CN-Hans_Chat.txt", "CN-Hans_Character.txt", asianFont},
    {"es", "ES.txt", "ES_Chat.txt", "ES_Charcter.txt", asianFont},  // the resource packs spell it so
    {"pt", "PT-BR.txt", "PT_Chat.txt", "PT_Character.txt", asianFont},
    {"id", "ID.txt", "ID_Chat.txt", "ID_Character.txt", asianFont},
    {"de", "DE.txt", "DE_Chat.txt", "DE_Character.txt", asianFont},
    {"fr", "FR.txt", "FR_Chat.txt", "FR_Character.txt", asianFont},
};

const LanguageFiles& filesOf(Language language) { return languages[static_cast<int>(language)]; }

std::string readResource(const char* name) {
    if (!Files::exists(name)) reportMissing("text file", name);
    return Files::read(name);
}

/// Names from tables and from players are looked up too, and are rightly shown as they stand. A key ends in a number,
/// or begins as others do: "ShopLayer_012", "EmptyList_Mail".
bool isKey(std::string_view name, const auto& beginnings) {
    const size_t line = name.rfind('_');
    if (line == name.npos || line == 0 || name.find_first_of(" ./") != name.npos) return false;
    const std::string_view section = name.substr(0, line + 1), rest = name.substr(line + 1);
    // An empty rest has no character outside the digits either, so it is ruled out first: "Shop_"
    // passes only when another key has brought in that section.
    if (!rest.empty() && rest.find_first_not_of("0123456789") == rest.npos) return true;
    return beginnings.contains(section);
}

std::string missingText(std::string_view key, const auto& beginnings) {
    if (isKey(key, beginnings)) reportFault(Fault::MissingText, key);
    return std::string(key);
}

/// `"key" = "text";`, though the quotes may be missing on either side.
std::string_view keyOf(std::string_view part) {
    size_t open = part.find('"');
    size_t close = open == part.npos ? part.npos : part.find('"', open + 1);
    return close == part.npos ? part : part.substr(open + 1, close - open - 1);
}

// The end is a quote with a semicolon, not just the next quote, so quotes inside a text survive:
// `"Say "hi" now";` gives `Say "hi" now`. Without such an end the part is taken whole, blanks
// included.
std::string_view textOf(std::string_view part) {
    size_t open = part.find('"');
    size_t close = open == part.npos ? part.npos : part.find("\";", open + 1);
    return close == part.npos ? part : part.substr(open + 1, close - open - 1);
}

// Stepping back one place matters for `\'`: two backslashes and an apostrophe first become `\'`,
// which is then found again and ends as the apostrophe alone. The loop ends because each
// replacement shortens the text.
void replaceAll(std::string& text, std::string_view escape, char character) {
    // A replacement may complete another escape with the backslash before it.
    for (size_t at = 0; (at = text.find(escape, at)) != text.npos; at -= at > 0)
        text.replace(at, escape.size(), 1, character);
}

// Changes A to Z only, byte for byte. The result is as long as the input, and `replaceNotWord`
// relies on that.
std::string lowerCase(std::string_view text) {
    std::string result(text);
    for (char& c : result)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return result;
}

}  // namespace

CLocalizable::CLocalizable() {
    FontFace::setLastResorts({latinFont, asianFont});
    reset();
}

CLocalizable* CLocalizable::getInstance() { return Singleton<CLocalizable>::get(); }

void CLocalizable::destroyInstance() { Singleton<CLocalizable>::destroy(); }

std::string CLocalizable::localizable(std::string_view key) {
    auto& texts = getInstance()->texts_;
    auto found = texts.find(key);
    if (found == texts.end()) return missingText(key, getInstance()->keyBeginnings_);
    Text& entry = found->second;
    // The flag spares later lookups the scan. From here on `getLocalizable` sees the changed text
    // too.
    if (!entry.ready) {
        replaceAll(entry.text, "\\n", '\n');
        replaceAll(entry.text, "\\'", '\'');
        entry.ready = true;
    }
    return entry.text;
}

std::string CLocalizable::getLocalizable(std::string_view key) {
    const auto& texts = getInstance()->texts_;
    auto found = texts.find(key);
    return found == texts.end() ? missingText(key, getInstance()->keyBeginnings_) : found->second.text;
}

void CLocalizable::setLanguage(Language language) {
    language_ = language;
    reset();
}

void CLocalizable::reset() {
    initLocalizable();
    initNotWord();
    initNotNick();
}

void CLocalizable::initLocalizable() {
    if (Settings::getText("Language").empty()) {
        Settings::save("Language", "ko");
    }
    const LanguageFiles& files = filesOf(language_);
    logLine("LOCAL_LANGUAGE %s", files.code);
    font_ = files.font;

    texts_.clear();
    keyBeginnings_.clear();
    constexpr size_t longestLine = 10'239;
    // The lines below are views into this string, so it must outlive the loop; what is stored is
    // copied out of it.
    std::string content = readResource(files.texts);
    std::string_view rest = content;
    while (!rest.empty()) {
        std::string_view line = rest.substr(0, rest.find('\n'));
        if (line.size() > longestLine) break;  // the file is damaged from here on
        // The last line may have no line break behind it. With 20 characters left, the minimum is
        // 20 instead of 21, and the loop ends.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        size_t equals = line.find('=');
        if (equals == line.npos) continue;
        std::string key(keyOf(line.substr(0, equals)));
        replaceAll(key, "\\n", '\n');  // some keys are whole texts
        // Has to run before the next line, which may move the key away. Stepping past each
        // underscore both includes it in the section and lets the search go on.
        for (size_t at = 0; (at = key.find('_', at)) != key.npos;) keyBeginnings_.insert(key.substr(0, ++at));
        // When a key occurs twice, its first text stays.
        texts_.try_emplace(std::move(key), std::string(textOf(line.substr(equals + 1))));
    }
    logLine("Local Data count=[%d]", texts_.size());
}

void CLocalizable::initNotWord() { chatWords_ = StringSplit(readResource(filesOf(language_).chatWords), ","); }

void CLocalizable::initNotNick() {
    nameWords_ = StringSplit(lowerCase(readResource(filesOf(language_).nameWords)), ",");
}

// A word counts wherever it stands, even inside a longer one. Empty names and names of blanks
// alone are refused as well.
bool CLocalizable::findNotWord(std::string_view name) const {
    std::string lower = lowerCase(name);
    return std::ranges::any_of(nameWords_, [&](const std::string& word) { return lower.find(word) != lower.npos; }) ||
           lower.find_first_not_of(' ') == lower.npos;
}

// Positions found in the lower-case copy are used in the original, which works because both have
// the same length. The copy itself is never masked, so overlapping finds all count: "aa" in "aaa"
// hides all three letters. There is one star for each byte, so a character of three bytes becomes
// three stars.
std::string CLocalizable::replaceNotWord(std::string_view message) const {
    std::string lower = lowerCase(message);
    std::string masked(message);
    for (const std::string& word : chatWords_)
        for (size_t at = 0; (at = lower.find(word, at)) != lower.npos; ++at)
            masked.replace(at, word.size(), word.size(), '*');
    return masked;
}
