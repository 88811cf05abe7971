#pragma once

#include "engine/base/Callback.h"

#include <memory>
#include <string>
#include <string_view>

/// A line to a chat server that stays open. All callbacks come on the engine thread, none after the object's end or
/// another `open`.
class WebSocket : public Ref {
public:
    enum class State : int { Connecting = 0, Open = 1, Closing = 2, Closed = 3 };

    static RefPtr<WebSocket> create();
    WebSocket();
    ~WebSocket() override;

    /// "ws://host:port/path" or "wss://...", in the background. `Director::settle` waits a moment for a greeting.
    void open(std::string_view address);
    /// Nothing happens while it isn't open. `Director::settle` waits a moment for an answer.
    void send(std::string_view text);
    void close();
    State state() const { return state_; }

    Callback<void()> onOpen;
    Callback<void(const std::string& text)> onMessage;
    /// A failed attempt reports its error, then the close. So does a line that breaks.
    Callback<void(const std::string& error)> onError;
    Callback<void()> onClose;

protected:
    void aboutToBeDestroyed() override;

private:
    class Line;
    template <class Stream>
    class LineOver;
    struct Report;

    void hear(const Report& report);
    void hangUp();

    std::shared_ptr<Line> line_;
    State state_ = State::Closed;
};
