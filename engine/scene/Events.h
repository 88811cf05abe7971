#pragma once

#include "engine/base/Callback.h"
#include "engine/data/Value.h"

#include <string_view>

/// Named events. Every listener hears an event before `send` returns; listeners may come and go meanwhile.
namespace Events {

/// Sent by every frame between the scene changes and the drawing.
inline constexpr std::string_view afterUpdate = "engine.afterUpdate";
/// Sent when the graphics context was lost and made again.
inline constexpr std::string_view rendererRecreated = "event_renderer_recreated";

using Handle = int;

/// The listener ends with its owner, or when its handle is given back.
Handle listen(std::string_view name, Callback<void(const Value&)> listener);
template <class Owner, class F>
Handle listen(std::string_view name, Owner* owner, F listener) {
    return listen(name, {owner, std::move(listener)});
}
void remove(Handle handle);
void send(std::string_view name, const Value& value = {});

/// Forgets all listeners, for the next test.
void clear();

}  // namespace Events
