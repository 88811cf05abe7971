/*
 * Sends log lines to standard error or to a replacement sink, and keeps a list of faults without
 * duplicates. `reportFault`, `expect` and `reportMissing` all end in `list`, which tells whether a
 * fault is new; `reportFault` logs only new ones. They share one `State` behind one recursive
 * mutex, and the sinks run while it is held: other threads wait for them, but a sink can call back
 * in on its own thread without a deadlock.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace {

struct Report {
    Fault fault;
    std::string line;
};

/// Network and worker threads log too. The lock is recursive because a sink may log.
struct State {
    std::recursive_mutex mutex;
    std::function<void(std::string_view)> sink;
    std::function<void(std::string_view)> faultSink;
    // Keeps the order of reporting. `reported` holds the same lines to find duplicates, so both
    // must change together.
    std::vector<Report> reports;
    std::set<std::string, std::less<>> reported;
};

/// Never destroyed: what ends last may still log.
State& state() {
    static auto& state = *new State();
    return state;
}

std::string_view headingOf(Fault fault) {
    switch (fault) {
        case Fault::BrokenPromise:
            return "broken promise: ";
        case Fault::MissingResource:
            return "missing ";
        case Fault::MissingText:
            return "missing text: ";
        case Fault::UnfitPattern:
            return "format does not match its arguments: ";
        case Fault::UnknownCommand:
            return "unknown command: ";
        case Fault::UnreadableCommand:
            return "unreadable command: ";
        case Fault::IdleTrouble:
            return "trouble never struck: ";
    }
    return "";
}

/// False when it is there already.
bool list(Fault fault, std::string_view what) {
    // The heading is part of the key, so the same `what` under two kinds of fault gives two
    // entries.
    std::string line = std::string(headingOf(fault)).append(what);
    std::lock_guard lock(state().mutex);
    if (!state().reported.insert(line).second) return false;
    state().reports.push_back({fault, line});
    if (state().faultSink) state().faultSink(line);
    return true;
}

}  // namespace

void logText(std::string_view line) {
    std::lock_guard lock(state().mutex);
    if (state().sink) return state().sink(line);
    std::string text(line);
    text += '\n';
    std::fwrite(text.data(), 1, text.size(), stderr);
}

bool expect(bool condition, std::string_view otherwise) {
    if (condition) return true;
    // The fault is listed once, but the line below is logged at every failure, and without a
    // heading.
    list(Fault::BrokenPromise, otherwise);
    logText(otherwise);
    return false;
}

void setLogSink(std::function<void(std::string_view line)> sink) {
    std::lock_guard lock(state().mutex);
    state().sink = std::move(sink);
}

void reportFault(Fault fault, std::string_view what) {
    if (list(fault, what)) logText(std::string(headingOf(fault)).append(what));
}

std::vector<std::string> faults() {
    std::lock_guard lock(state().mutex);
    std::vector<std::string> lines;
    for (const Report& report : state().reports) lines.push_back(report.line);
    return lines;
}

void forgetFaults() {
    std::lock_guard lock(state().mutex);
    state().reports.clear();
    state().reported.clear();
}

void setFaultSink(std::function<void(std::string_view fault)> sink) {
    std::lock_guard lock(state().mutex);
    state().faultSink = std::move(sink);
}

void reportMissing(std::string_view kind, std::string_view name) {
    reportFault(Fault::MissingResource, formatted("%s: %s", kind, name));
}

std::vector<std::string> missingResources() {
    std::lock_guard lock(state().mutex);
    std::vector<std::string> names;
    // Cuts the heading off again: "missing picture: ui_box.png" loses 8 characters and gives
    // "picture: ui_box.png".
    for (const auto& [fault, line] : state().reports)
        if (fault == Fault::MissingResource) names.push_back(line.substr(headingOf(fault).size()));
    return names;
}

void forgetMissingResources() {
    std::lock_guard lock(state().mutex);
    // Erasing the line from `reported` yields 1, which makes `erase_if` drop the report too. The
    // resource can then be reported anew.
    std::erase_if(state().reports, [](const Report& report) {
        return report.fault == Fault::MissingResource && state().reported.erase(report.line);
    });
}
