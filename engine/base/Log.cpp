#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace {

/// Network and worker threads log too. The lock is recursive because a sink may log.
struct State {
    std::recursive_mutex mutex;
    std::function<void(std::string_view)> sink;
    std::vector<std::string> missing;
    std::set<std::string, std::less<>> knownMissing;
};

/// Never destroyed: what ends last may still log.
State& state() {
    static auto& state = *new State();
    return state;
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
    if (!condition) logText(otherwise);
    return condition;
}

void setLogSink(std::function<void(std::string_view line)> sink) {
    std::lock_guard lock(state().mutex);
    state().sink = std::move(sink);
}

void reportMissing(std::string_view kind, std::string_view name) {
    std::string entry = formatted("%s: %s", kind, name);
    std::lock_guard lock(state().mutex);
    if (!state().knownMissing.insert(entry).second) return;
    logLine("missing %s", entry);
    state().missing.push_back(std::move(entry));
}

std::vector<std::string> missingResources() {
    std::lock_guard lock(state().mutex);
    return state().missing;
}

void forgetMissingResources() {
    std::lock_guard lock(state().mutex);
    state().missing.clear();
    state().knownMissing.clear();
}
