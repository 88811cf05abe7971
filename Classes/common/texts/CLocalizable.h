#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

enum class Language : int {
    English = 0,
    Korean = 1,
    Japanese = 2,
    SimplifiedChinese = 3,
    Spanish = 4,
    Portuguese = 5,
    Indonesian = 6,
    German = 7,
    French = 8,
};

/// Texts by key in the current language, the font that can write them, and the words that players must not use.
class CLocalizable {
public:
    static CLocalizable* getInstance();
    /// Starts afresh, for tests.
    static void destroyInstance();

    /// The text of a key, or the key itself when there is none. It may hold placeholders: see `formatted`.
    static std::string localizable(std::string_view key);
    /// The same without its line breaks being put in, unless `localizable` has done that before.
    static std::string getLocalizable(std::string_view key);

    /// The game is in English, whatever language the settings name.
    Language language() const { return language_; }
    void setLanguage(Language language);
    /// The font file for all labels.
    const std::string& font() const { return font_; }

    /// Loads everything anew, after a resource pack has arrived or the language has changed.
    void reset();
    void initLocalizable();
    void initNotWord();
    void initNotNick();

    /// Whether a name holds a forbidden word or nothing at all.
    bool findNotWord(std::string_view name) const;
    /// A chat message with its forbidden words masked.
    std::string replaceNotWord(std::string_view message) const;

private:
    struct Text {
        std::string text;
        bool ready = false;  // its line breaks are in
    };
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    template <class>
    friend class Singleton;
    CLocalizable();

    Language language_ = Language::English;
    std::string font_;
    std::unordered_map<std::string, Text, Hash, std::equal_to<>> texts_;
    std::unordered_set<std::string, Hash, std::equal_to<>> keyBeginnings_;  // "A_B_1" has "A_" and "A_B_"
    std::vector<std::string> chatWords_;
    std::vector<std::string> nameWords_;
};

inline std::string localizable(std::string_view key) { return CLocalizable::localizable(key); }
