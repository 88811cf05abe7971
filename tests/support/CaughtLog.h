#pragma once

#include "engine/base/Log.h"

/// Keeps the log's lines from the screen while it lives, for a test that reads them.
class CaughtLog {
public:
    CaughtLog() {
        setLogSink([this](std::string_view line) { lines.emplace_back(line); });
    }
    ~CaughtLog() { setLogSink({}); }
    CaughtLog(const CaughtLog&) = delete;
    CaughtLog& operator=(const CaughtLog&) = delete;

    std::vector<std::string> lines;
};
