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

/// A broken promise that the game survives: reports it as a fault when the condition is false, and answers the
/// condition.
bool expect(bool condition, std::string_view otherwise);

/// Sends the log elsewhere: to a test that reads it, or to where a phone keeps it. An empty function puts it back on
/// the error stream.
void setLogSink(std::function<void(std::string_view line)> sink);

/// Something that a sound game with sound servers never does. The game goes on, but a script fails on it.
enum class Fault : uint8_t {
    BrokenPromise,      // of `expect`
    MissingResource,    // of `reportMissing`
    MissingText,        // a key that the language file lacks
    UnfitPattern,       // of `formatted`
    UnknownCommand,     // at a server
    UnreadableCommand,  // likewise
    IdleTrouble,        // a server was told to spoil an answer that nobody asked for
};
/// From any thread. Each is listed once, however often it happens.
void reportFault(Fault fault, std::string_view what);
/// Everything reported so far, in the order of reporting: "missing text: ShopLayer_012", "missing picture: ui_box.png".
std::vector<std::string> faults();
void forgetFaults();
/// Also hands each new fault to a function, on the thread that reports it. An empty one ends that.
void setFaultSink(std::function<void(std::string_view fault)> sink);

/// Notes that a resource could not be found or read. Each is logged once; the game goes on without it.
void reportMissing(std::string_view kind, std::string_view name);
/// Everything reported so far, as "picture: ui_box.png", in the order of reporting.
std::vector<std::string> missingResources();
void forgetMissingResources();
