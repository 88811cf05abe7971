#include "Classes/common/texts/ErrorMessages.h"

#include "Classes/common/texts/CLocalizable.h"
#include "engine/data/Format.h"

std::string getErrorCodeMsg(int resultCode) {
    auto guildText = [](int number) { return localizable(formatted("KGuildLayerDefine_%03d", number)); };
    if (resultCode == 5) return localizable("CGlobalData_004");
    if (resultCode == 6) return guildText(1);
    if (resultCode == 303) return guildText(2);
    if (resultCode >= 700 && resultCode <= 739) return guildText(resultCode - 697);
    return formatted("%s[ErrorCode : %d]", guildText(42), resultCode);
}

std::string convertErrorCodeToString(int resultCode, bool shown) {
    return shown ? formatted("\n\n[%d]", resultCode) : "";
}
