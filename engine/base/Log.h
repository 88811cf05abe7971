#pragma once

#include "engine/data/Format.h"

#include <functional>
#include <string>
#include <vector>

/// Writes one line to the platform log: `logLine("RECV tag[%d] error ret=[%d]", tag, result)`.
/// Never log passwords, keys, tokens, receipts or players' texts.
void logText(std::string_view line);
template <class... Args>
void logLine(std::string_view pattern, const Args&... args) {
    logText(formatted(pattern, args...));
}

/// A broken promise that the game survives: writes the line when the condition is false, and answers the
/// condition.
bool expect(bool condition, std::string_view otherwise);

/// Sends the log elsewhere, for a test that reads it. An empty function puts it back on the error stream.
void setLogSink(std::function<void(std::string_view line)> sink);

/// Notes that a resource could not be found or read. Each is logged once; the game goes on without it.
void reportMissing(std::string_view kind, std::string_view name);
/// Everything reported so far, as "picture: ui_box.png", in the order of reporting.
std::vector<std::string> missingResources();
void forgetMissingResources();
