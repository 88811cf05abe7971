/*
 * Turns the content server's parsed JSON into typed structures, and throws BadContentList as soon
 * as a needed field is missing, of another kind or no whole number. The small readers such as
 * text, number and size go through field, which does the checking. The constructors build on them,
 * so that an object exists only once its needed fields could be read. Versions and times are
 * texts, which wholeNumbers cuts up and converts.
 */
#include "Classes/app/intro/ContentLists.h"

#include "Classes/common/texts/GameText.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"

#include <algorithm>
#include <charconv>

namespace {

// ---- Fields that must be there

const Value& field(const Value& map, std::string_view key, bool (*isRight)(const Value&)) {
    // The result may lead into the map itself, so use it only while the document lives.
    const Value& value = map[key];
    if (!isRight(value)) throw BadContentList(formatted("\"%s\" is missing or of another kind", key));
    return value;
}

const std::string& text(const Value& map, std::string_view key) {
    return field(map, key, [](const Value& value) { return value.isText(); }).text();
}

int number(const Value& map, std::string_view key) {
    return field(map, key, [](const Value& value) { return value.isNumber(); }).toInt();
}

int size(const Value& map, std::string_view key) {
    // 0 is a valid size. A negative one is refused, since it would lower the sum by which the free
    // space is judged.
    return field(map, key, [](const Value& value) { return value.isNumber() && value.toInt() >= 0; }).toInt();
}

bool flag(const Value& map, std::string_view key) {
    return field(map, key, [](const Value& value) { return value.kind() == Value::Kind::Bool; }).toBool();
}

const std::vector<Value>& items(const Value& map, std::string_view key) {
    return field(map, key, [](const Value& value) { return value.isList(); }).items();
}

/// The first entry whose key says this, or an empty value.
const Value& entry(const std::vector<Value>& list, std::string_view key, std::string_view says) {
    // Static, because it is returned by reference and has to outlive the call.
    static const Value none;
    // Entries are read in order up to the first match. One without the key throws if it stands
    // before the match, and goes unnoticed after it.
    auto found = std::ranges::find_if(list, [&](const Value& each) { return text(each, key) == says; });
    return found == list.end() ? none : *found;
}

constexpr std::string_view ownSystem = "android";

// ---- Texts made of numbers

int wholeNumber(std::string_view digits) {
    int result = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), result);
    // The whole text must be used up: "04" gives 4, while "4a", an empty text, a negative number
    // and one too large for an int all throw.
    if (error != std::errc() || end != digits.data() + digits.size() || result < 0)
        throw BadContentList(formatted("\"%s\" is no number", digits));
    return result;
}

template <size_t count>
std::array<int, count> wholeNumbers(std::string_view text, std::string_view separators) {
    std::vector<std::string> pieces = StringSplit(text, separators);
    // The number of parts must fit exactly: for three, "1.0.4" gives 1, 0 and 4, but "1.0" throws.
    if (pieces.size() != count) throw BadContentList(formatted("\"%s\" doesn't have %d parts", text, count));
    std::array<int, count> numbers{};
    std::ranges::transform(pieces, numbers.begin(), wholeNumber);
    return numbers;
}

/// "2018.05.02.14:30"
CalendarTime time(std::string_view text) {
    auto [year, month, day, hour, minute] = wholeNumbers<5>(text, ".:");
    return {.year = year, .month = month, .day = day, .hour = hour, .minute = minute};
}

}  // namespace

// ---- Versions

ResourceVersion ResourceVersion::read(std::string_view text) { return {wholeNumbers<3>(text, ".")}; }

std::string ResourceVersion::text(char separator) const {
    std::string_view between(&separator, 1);
    return formatted("%d%s%d%s%d", numbers[0], between, numbers[1], between, numbers[2]);
}

PackNumber PackNumber::read(std::string_view text, char separator) {
    // With '_' between them, "1_0_4_2" is pack 2 of version 1.0.4.
    auto [a, b, c, number] = wholeNumbers<4>(text, std::string_view(&separator, 1));
    return {{{a, b, c}}, number};
}

// Devices keep this form in their settings and the server's file names contain it, so changing it
// would lose both.
std::string PackNumber::name() const { return formatted("%s_%d", version.text('_'), number); }

// ---- Files

CheckFile::CheckFile(const Value& file, int appPackageType, MarketType store) {
    for (const Value& each : items(file, "division"))
        if (text(each, "os") == ownSystem && number(each, "qaVer") == appPackageType) isQa = true;

    // Needs isQa from the loop above. Without a matching entry there is neither maintenance nor a
    // version to ask for.
    const Value& check = entry(items(file, "check"), "server", isQa ? "qa" : "live");
    if (check.isNone()) return;
    isMaintenance = flag(check, "checkOn");
    if (isMaintenance) {
        notice = text(check, "checkTxt");
        isRegular = flag(check, "isRegularCheck");
        // The order is the precedence: the store's own time counts only where the two before it
        // are empty.
        std::vector<const char*> ends = {"checkTime", "checkTime_android"};
        if (store == MarketType::OneStore) ends.push_back("checkTime_onestore");
        if (store == MarketType::GooglePlay) ends.push_back("checkTime_google");
        // The text is read before the test for an end, so a missing key throws even when an
        // earlier one has given the time.
        for (const char* key : ends)
            if (const std::string& given = text(check, key); !end && !given.empty()) end = time(given);
    }
    if (store == MarketType::OneStore) clientVersion = text(check, "clientVer_onestore");
    if (store == MarketType::GooglePlay) clientVersion = text(check, "clientVer_google");
    if (store == MarketType::Apple) clientVersion = text(check, "clientVer_apple");
}

VersionList::VersionList(const Value& server) {
    // A list without this system gives an empty value here, and reading its version throws.
    const Value& division = entry(items(server, "division"), "os", ownSystem);
    newest = ResourceVersion::read(text(division, "version"));
    // The field must be there, but an empty text means that no app is too old.
    if (const std::string& oldest = text(division, "forcePatchVer"); !oldest.empty())
        oldestApp = ResourceVersion::read(oldest);
    isNoticeShown = flag(division, "isShowNotice");
    hasCoupons = flag(division, "isCoupon");
    isReviewServer = division["isReviewServer"].toBool();  // only the lists for testing have it

    address_ = server["server_addr"].toText();
    languageVersion = number(server, "localVer");
    resetNumber = number(server, "initVer");
    for (const Value& each : items(server, "soundResVerList"))
        soundPacks.push_back(PackNumber::read(text(each, "ver")));
    for (const Value& each : items(server, "verList")) versions.push_back(ResourceVersion::read(text(each, "ver")));
}

const std::string& VersionList::gameServer() const {
    // The throw comes while changeServer runs inside a reader, so versionResponCallback catches
    // it.
    if (!address_.starts_with("http://") && !address_.starts_with("https://"))
        throw BadContentList("the game server has no web address");
    return address_;
}

FileList::FileList(const Value& file) : version(ResourceVersion::read(text(file, "ver"))) {
    const std::vector<Value>& sizes = items(file, "sizeList");
    const std::vector<Value>& soundSizes = items(file, "sizeListForSound");
    // An entry for sound goes before the plain size. With three packs, plain sizes of 10, 20 and
    // 30 and a sound entry of 50 for pack 2, the result is 10, 50, 30.
    for (int pack = 1, count = number(file, "fileCount"); pack <= count; ++pack) {
        auto sound = std::ranges::find_if(soundSizes, [&](const Value& each) { return number(each, "num") == pack; });
        // Keeps the index below within sizeList. A pack with an entry for sound may lie beyond its
        // end.
        if (sound == soundSizes.end() && pack > static_cast<int>(sizes.size()))
            throw BadContentList(formatted("pack %d has no size", pack));
        kilobytes.push_back(sound == soundSizes.end() ? size(sizes[pack - 1], "s") : size(*sound, "ogg_s"));
    }
}

int64_t languageKilobytes(const Value& file, std::string_view language) {
    const Value& found = entry(items(file, "sizeList"), "language", language);
    return found.isNone() ? 0 : size(found, "s");
}

bool isOnWhiteList(const Value& file, std::string_view device) {
    return !entry(items(file, "whiteList"), "id", device).isNone();
}
