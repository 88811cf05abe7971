#pragma once

#include "tests/support/CaughtLog.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

/// What the game has asked the server for so far, in order: {"GetPostList"}. Answer in the server's place with
/// `CWebClient::answer`.
inline std::vector<std::string> requests(const CaughtLog& log) {
    constexpr std::string_view start = "not built yet: void CWebClient::";
    std::vector<std::string> names;
    for (std::string_view line : log.lines)
        if (line.starts_with(start))
            names.emplace_back(line.substr(start.size(), line.find('(', start.size()) - start.size()));
    return names;
}

/// How often it was one of this name.
inline int requested(const CaughtLog& log, std::string_view request) {
    return static_cast<int>(std::ranges::count(requests(log), request));
}
