#include "engine/scene/Events.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace {

struct Listener {
    Events::Handle handle;
    Callback<void(const Value&)> function;
};

struct Observer {
    std::string name;
    Callback<void(Ref*)> function;
    WeakRef onlyFrom;
    bool fromAnybody;
    int number;

    bool isOver() const { return !function || (!fromAnybody && !onlyFrom.get()); }
};

struct Lists {
    std::map<std::string, std::vector<Listener>, std::less<>> listeners;
    std::vector<Observer> observers;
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
    for (Handle heard = 0;;) {
        auto next = std::ranges::upper_bound(listeners, heard, {}, &Listener::handle);
        if (next == listeners.end() || next->handle > newest) return;
        heard = next->handle;
        next->function(value);
    }
}

void clear() {
    lists().listeners.clear();
    lists().observers.clear();
}

}  // namespace Events

namespace Notifications {

void observe(std::string_view name, Callback<void(Ref*)> function, Ref* onlyFrom) {
    if (!expect(function.owner(), "An observer needs a function that is bound to it.")) return;
    auto& observers = lists().observers;
    std::erase_if(observers, &Observer::isOver);
    for (const Observer& known : observers)
        if (known.function.owner() == function.owner() && known.name == name && known.onlyFrom.get() == onlyFrom)
            return;
    observers.push_back({std::string(name), std::move(function), onlyFrom, !onlyFrom, ++lists().lastHandle});
}

void remove(Ref* observer, std::string_view name) {
    std::erase_if(lists().observers,
                  [&](const Observer& known) { return known.function.owner() == observer && known.name == name; });
}

void post(std::string_view name, Ref* sender) {
    auto& observers = lists().observers;
    std::vector<Observer> due;
    for (const Observer& known : observers)
        if (known.name == name && (known.fromAnybody || known.onlyFrom.get() == sender)) due.push_back(known);
    for (const Observer& each : due)
        if (std::ranges::find(observers, each.number, &Observer::number) != observers.end()) each.function(sender);
}

}  // namespace Notifications
