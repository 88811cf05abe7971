/*
 * Turns the game's numbers into texts for the player. Most functions keep a small array of text
 * keys in which the number itself is the position, and hand both to textAt, which checks the range
 * and asks localizable for the text. Entries therefore can't be moved or taken out without
 * renaming everything behind them. Army names come from the army's record instead, and
 * hasLongWords only looks at the current language.
 */
#include "Classes/common/texts/GameStrings.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"

#include <span>

namespace {

/// The text of the key at this place; "" beyond the list, and for places without a key.
std::string textAt(std::span<const char* const> keys, int place) {
    // The bounds have to be tested before keys[place] is read. With the four keys of
    // getCivilString, 3 gives the text of CGameUtil_002, while -1 and 4 are turned away here.
    if (place < 0 || place >= static_cast<int>(keys.size()) || !*keys[place]) return "";
    return localizable(keys[place]);
}

}  // namespace

std::string getCivilString(int civil) {
    // The key numbers don't run with the positions: 1 takes CGameUtil_001, but 2 takes
    // CGameUtil_000.
    constexpr const char* keys[] = {"", "CGameUtil_001", "CGameUtil_000", "CGameUtil_002"};
    return textAt(keys, civil);
}

std::string getAgeString(int age) {
    // Ages 3 and 4 share a key, so both show the same name.
    constexpr const char* keys[] = {"", "CGameUtil_003", "CGameUtil_004", "CGameUtil_005", "CGameUtil_005"};
    return textAt(keys, age);
}

// Repeats the letter as often as the age says: 3 gives "III". The range is checked first because a
// negative age would turn into a huge length.
std::string getAgeNumber(int age) { return age >= 1 && age <= 4 ? std::string(age, 'I') : ""; }

std::string getArmsString(int soldierType) {
    // There is no empty answer here: a type other than 1 and 3 gets CGameUtil_006.
    return localizable(soldierType == 1 ? "CGameUtil_007" : soldierType == 3 ? "CGameUtil_008" : "CGameUtil_006");
}

std::string getArmyNameString(int armyId) { return std::string(game().GetArmyInfo(armyId, 0, 1).armyName); }

std::string getRankTropyString(double fraction) {
    // getRankTropy turns the fraction into a position; the six keys cover 0 to 5.
    constexpr const char* keys[] = {"CGameUtil_009", "CGameUtil_010", "CGameUtil_011",
                                    "CGameUtil_012", "CGameUtil_013", "CGameUtil_014"};
    return textAt(keys, getRankTropy(fraction));
}

std::string getItemWearString(int itemType) {
    // Types 6, 7 and 8 share the last key.
    constexpr const char* keys[] = {"CGameUtil_035", "CGameUtil_036", "CGameUtil_037", "CGameUtil_038", "CGameUtil_039",
                                    "CGameUtil_040", "CGameUtil_041", "CGameUtil_041", "CGameUtil_041"};
    return textAt(keys, itemType);
}

std::string getItemWearTypeString(int itemType) {
    // The first six types mirror each other: 0 and 5 share a key, as do 1 and 4, and 2 and 3.
    // Types 6 to 8 have one of their own.
    constexpr const char* keys[] = {"CGachaArmyInfoLayer_009", "CGachaArmyInfoLayer_010", "CGachaArmyInfoLayer_011",
                                    "CGachaArmyInfoLayer_011", "CGachaArmyInfoLayer_010", "CGachaArmyInfoLayer_009",
                                    "CGameUtil_051",           "CGameUtil_051",           "CGameUtil_051"};
    return textAt(keys, itemType);
}

std::string getHeroString(int option) {
    // Option 0 uses the same key as the first trophy in getRankTropyString, so a new wording shows
    // in both places.
    constexpr const char* keys[] = {
        "CGameUtil_009",
        "CUSTOMIZE_WEAPON_INFO_000",
        "CUSTOMIZE_WEAPON_INFO_001",
        "CUSTOMIZE_WEAPON_INFO_002",
        "CUSTOMIZE_WEAPON_INFO_003",
        "CUSTOMIZE_WEAPON_INFO_004",
        "CUSTOMIZE_WEAPON_INFO_005",
        "CUSTOMIZE_WEAPON_INFO_006",
        "CUSTOMIZE_WEAPON_INFO_007",
        "CUSTOMIZE_WEAPON_INFO_008",
    };
    return textAt(keys, option);
}

std::string getEmotionMsg(int emotion) {
    // The position decides, not the number in the key: emotion 1 is key 240 and emotion 4 is key
    // 239.
    constexpr const char* keys[] = {"",
                                    "kelMorPopViewLayer_240",
                                    "kelMorPopViewLayer_242",
                                    "kelMorPopViewLayer_243",
                                    "kelMorPopViewLayer_239",
                                    "kelMorPopViewLayer_244",
                                    "kelMorPopViewLayer_241"};
    return textAt(keys, emotion);
}

float getAgeValue(int) { return 1; }

bool hasLongWords() {
    // A language added later counts as long unless it is excluded here.
    Language language = CLocalizable::getInstance()->language();
    return language != Language::Korean && language != Language::SimplifiedChinese;
}
