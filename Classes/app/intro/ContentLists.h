#pragma once

#include "engine/base/Clock.h"

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

class Value;
enum class MarketType : int;

// What the content server's files say. They are read whole before anything is done about them: a file in which
// something is missing or of another kind counts as none.

class BadContentList : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

/// A version of the resources, like 1.0.4.
struct ResourceVersion {
    std::array<int, 3> numbers{};

    static ResourceVersion read(std::string_view text);
    std::string text(char separator = '.') const;
    int series() const { return numbers[0]; }
    auto operator<=>(const ResourceVersion&) const = default;
};

/// One of the packs that make up a version. Those of a version are numbered from 1.
struct PackNumber {
    ResourceVersion version;
    int number = 0;

    static PackNumber read(std::string_view text, char separator = '.');
    /// "1_0_4_2"
    std::string name() const;
    bool operator==(const PackNumber&) const = default;
};

/// Whether the servers are open, and for whom.
struct CheckFile {
    CheckFile(const Value& file, int appPackageType, MarketType store);

    bool isQa = false;  // this edition of the game is being tested
    bool isMaintenance = false;
    bool isRegular = false;
    std::string notice;               // in place of the usual one
    std::optional<CalendarTime> end;  // of the maintenance, in UTC; it counts only with one
    std::string clientVersion;        // that this store's players need, or ""
};

/// What there is to download, and which game server to talk to.
struct VersionList {
    explicit VersionList(const Value& server);

    ResourceVersion newest;
    std::optional<ResourceVersion> oldestApp;
    bool isNoticeShown = false;
    bool hasCoupons = false;
    bool isReviewServer = false;
    int languageVersion = 0;
    int resetNumber = 0;  // another one makes every device download everything anew
    std::vector<PackNumber> soundPacks;
    std::vector<ResourceVersion> versions;

    /// Only whoever uses the address minds a bad one.
    const std::string& gameServer() const;

private:
    std::string address_;
};

/// The packs of one version.
struct FileList {
    explicit FileList(const Value& file);

    ResourceVersion version;
    std::vector<int64_t> kilobytes;  // of each, from pack 1 on
};

/// The size of a language's pack; 0 when there is none.
int64_t languageKilobytes(const Value& file, std::string_view language);

bool isOnWhiteList(const Value& file, std::string_view device);
