/*
 * Maps result codes to text keys and looks these up in the current language; codes without a text
 * of their own get a general one.
 */
#include "Classes/common/texts/ErrorMessages.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/net/Result.h"
#include "engine/data/Format.h"

std::string getErrorCodeMsg(int resultCode) {
    auto guildText = [](int number) { return localizable(formatted("KGuildLayerDefine_%03d", number)); };
    if (resultCode == Result::TooLittleGold) return localizable("CGlobalData_004");
    if (resultCode == Result::NotEnough) return guildText(1);
    if (resultCode == Result::TooLittleCash) return guildText(2);
    // The codes run parallel to the numbers in the keys: 700 gives "KGuildLayerDefine_003" and 739
    // gives "KGuildLayerDefine_042". That last one is also the general text below, where the code
    // is added to it.
    if (resultCode >= 700 && resultCode <= 739) return guildText(resultCode - 697);
    return formatted("%s[ErrorCode : %d]", guildText(42), resultCode);
}

std::string getAttackRefusalMsg(int resultCode) {
    constexpr std::pair<int, std::string_view> reasons[] = {
        {Result::PlayerAtHome, "kelMorPopViewLayer_271"},
        {Result::PlayerShielded, "kelMorPopViewLayer_258"},
        {Result::SeasonEnds, "kelMorPopViewLayer_275"},
        {Result::PlayerUnderAttack, "kelMorPopViewLayer_274"},
    };
    for (auto [result, key] : reasons)
        if (result == resultCode) return localizable(key);
    // Reached by each code that the table doesn't list.
    return localizable("kelMorOfficeLayer_001");
}

std::string convertErrorCodeToString(int resultCode, bool shown) {
    return shown ? formatted("\n\n[%d]", resultCode) : "";
}
