/*
 * Keeps a list of callbacks for each event name in one table shared by the whole process. Handles
 * count up across all names and new listeners go to the end, so every list stays sorted by handle,
 * which sending relies on. Callbacks that have become empty are dropped at the next sending of
 * their event.
 */
#include "engine/scene/Events.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace {

struct Listener {
    Events::Handle handle;
    Callback<void(const Value&)> function;
};

struct Lists {
    std::map<std::string, std::vector<Listener>, std::less<>> listeners;
    int lastHandle = 0;
};

Lists& lists() {
    static auto* lists = new Lists;
    return *lists;
}

}  // namespace

namespace Events {

Handle listen(std::string_view name, Callback<void(const Value&)> listener) {
    Handle handle = ++lists().lastHandle;
    lists().listeners[std::string(name)].push_back({handle, std::move(listener)});
    return handle;
}

void remove(Handle handle) {
    for (auto& [name, listeners] : lists().listeners)
        std::erase_if(listeners, [&](const Listener& listener) { return listener.handle == handle; });
}

void send(std::string_view name, const Value& value) {
    auto found = lists().listeners.find(name);
    if (found == lists().listeners.end() || found->second.empty()) return;
    auto& listeners = found->second;
    std::erase_if(listeners, [](const Listener& listener) { return !listener.function; });

    // Whoever is removed by one before him hears nothing more; whoever is added hears the next event.
    const Handle newest = lists().lastHandle;
    // The list may change during a call, so the next place is searched by handle: when 3 removes
    // 5, the search after 3 finds 8.
    for (Handle heard = 0;;) {
        auto next = std::ranges::upper_bound(listeners, heard, {}, &Listener::handle);
        if (next == listeners.end() || next->handle > newest) return;
        heard = next->handle;
        next->function(value);
    }
}

// The count of handles runs on, so an old handle doesn't match a new listener.
void clear() { lists().listeners.clear(); }

}  // namespace Events
