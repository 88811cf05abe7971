/*
 * Turns a chat packet into the line that a view shows, once as plain words and once with colour
 * tags. convertToMessage first drops what the view leaves out, then picks a builder by packet
 * type; the builders take their wording from the localized texts and their names from the message
 * or the game tables. An empty ChatLine means there is nothing to show, and callers have to test
 * for it.
 */
#include "Classes/social/chat/ChatManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/text/RichText.h"

namespace {

constexpr std::string_view yellow = "0xfdd43aff";
constexpr std::string_view red = "0xfd0000ff";
// lotteryLine also searches a localized pattern for exactly this text, so the two spellings must
// agree.
constexpr std::string_view noticeRed = "0xfc0d1bff";
constexpr std::string_view rareYellow = "0xfbf320ff";

ChatLine colored(std::string_view color, const std::string& text) {
    return {text, formatted("<color=%s>%s</color>", color, text)};
}

/// The words before the player's own lines open a colour.
ChatLine playersLine(const Value& message, std::string_view prefixKey, std::string_view ownPrefixKey) {
    const std::string& name = message["Name"].text();
    const std::string said = name + ": " + message["Message"].text();
    const std::string prefix = localizable(prefixKey);
    if (name != game().nickname) return {prefix + said, prefix + RichText::literal(said)};
    // The own prefix has left its colour tag open, so it is closed here.
    return {prefix + said, localizable(ownPrefixKey) + RichText::literal(said) + "</color>"};
}

ChatLine operatorsLine(const Value& message) {
    // The server sends a line break as a backslash and an n; here the pair becomes a real one.
    return colored(noticeRed, formatted("[%s] %s", message["title"].text(),
                                        StringReplace(message["message"].text(), "\\n", "\n")));
}

// ---- Somebody has drawn something rare

std::string armyName(int id, int grade) {
    constexpr int firstNoble = 501, lastNoble = 999;
    constexpr std::string_view gradeKeys[] = {"ChatManager_018", "ChatManager_019", "ChatManager_020"};

    const Value& names = tables().getArmyData(id)["Name"];
    if (id < firstNoble || id > lastNoble) return names[grade].text();
    // Three grades from firstNobleGrade on have a title; any other gives an empty name.
    if (grade < firstNobleGrade || grade - firstNobleGrade >= std::ssize(gradeKeys)) return "";
    // For ids 501 to 999, names[0] is the key of a localized text, while other armies have a ready
    // name for each grade.
    return localizable(gradeKeys[grade - firstNobleGrade]) + " " + localizable(names[0].text());
}

// The grade is there only to match the signature of PrizeSource::nameOf.
std::string itemName(int id, int /*grade*/) {
    return StringReplace(tables().getItemData(id)["Name"].text(), "\n", " ");
}

struct PrizeSource {
    std::string_view key;
    std::string (*nameOf)(int id, int grade);
};
/// By "eLotteryNoticeType".
constexpr PrizeSource prizeSources[] = {
    {"ChatManager_005", armyName}, {"ChatManager_006", armyName}, {"ChatManager_007", armyName},
    {"ChatManager_008", armyName}, {"ChatManager_009", armyName}, {"ChatManager_010", itemName},
    {"ChatManager_011", itemName}, {"ChatManager_012", itemName}, {"ChatManager_008", itemName},
    {"ChatManager_009", itemName}, {"ChatManager_022", armyName}, {"ChatManager_022", itemName},
    {"ChatManager_023", armyName},
};

ChatLine lotteryLine(const Value& message) {
    constexpr int rareGrade = 5;
    const int type = message["eLotteryNoticeType"].toInt();
    // The type is an index into the table: 0 to 12 are known, and any other gives an empty line.
    if (type < 0 || type >= std::ssize(prizeSources)) return {};
    const int grade = message["grade"].toInt();
    const std::string& winner = message["Name"].text();
    const std::string prize = prizeSources[type].nameOf(message["itemID"].toInt(), grade);
    const std::string source = localizable(prizeSources[type].key);

    std::string pattern = localizable("ChatManager_016");
    // From grade 5 up, the first notice red in the pattern becomes yellow. A pattern without that
    // colour is left as it is.
    if (const size_t at = pattern.find(noticeRed); grade >= rareGrade && at != pattern.npos)
        pattern.replace(at, noticeRed.size(), rareYellow);
    // In Simplified Chinese the marked pattern names the source before the prize, so these two
    // arguments change places. The plain pattern takes winner, prize, source in every language.
    const bool sourceFirst = CLocalizable::getInstance()->language() == Language::SimplifiedChinese;
    return {formatted(localizable("ChatManager_015"), winner, prize, source),
            formatted(pattern, RichText::literal(winner), sourceFirst ? source : prize, sourceFirst ? prize : source)};
}

}  // namespace

ChatLine ChatManager::convertToMessage(const ChatPacket& packet, ChatLayerType view) {
    using enum PROTOCOL_ID;
    const bool isForTheChannel =
        packet.type == CHANGE_CHANNEL || packet.type == NORMAL_CHAT || packet.type == LOTTERY_NOTICE;
    // The guild's view still shows logins, cuts and operators' notices. The channel's view drops
    // nothing here, not even guild chat.
    if (isForTheChannel && view == ChatLayerType::Guild) return {};

    switch (packet.type) {
        case LOGIN:
            return colored(yellow, localizable("CHANNEL_001"));
        case DISCONNECT:
            return colored(red, localizable("CHANNEL_002"));
        case CHANGE_CHANNEL:
            // setChannel announces the channel as a bare number, not as an object with members.
            return colored(yellow, formatted(localizable("ChatManager_004"), packet.message.toInt()));
        case NORMAL_CHAT:
            return playersLine(packet.message, "ChatManager_000", "ChatManager_001");
        case GUILD_CHAT:
            return playersLine(packet.message, "ChatManager_002", "ChatManager_003");
        case GM_NOTICE:
            return operatorsLine(packet.message);
        case LOTTERY_NOTICE:
            return lotteryLine(packet.message);
        default:
            return {};
    }
}
