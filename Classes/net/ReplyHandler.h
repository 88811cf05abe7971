#pragma once

#include "Classes/net/ServerReply.h"
#include "engine/base/Callback.h"

/// What a screen does with a reply: a member function of its owner or a lambda, which takes one of
///
///     ()    (int result)    (int result, const Value& document)    (int result, const SomeReply& content)
///
/// A refusal that comes without its record hands over an empty struct.
class ReplyHandler {
public:
    ReplyHandler() = default;
    template <class Owner, class F>
    ReplyHandler(Owner* owner, F function) {
        using Content = std::remove_pointer_t<decltype(contentOf(function))>;
        if constexpr (std::is_void_v<Content>) {
            call_ = {owner, [call = Callback<void(int)>(owner, std::move(function))](const ServerReply& reply) {
                         call(reply.result);
                     }};
        } else {
            Callback<void(int, const Content&)> call(owner, std::move(function));
            call_ = {owner, [call](const ServerReply& reply) {
                         call(reply.result, reply.read<Content>().value_or(Content()));
                     }};
            fits_ = &fits<Content>;
            canRead_ = [](const ServerReply& reply) { return reply.read<Content>().has_value(); };
        }
    }

    /// False when the handler was written for another command's reply.
    bool fits(const ServerReply& reply) const { return !fits_ || fits_(reply); }
    /// False when it looks at the result alone.
    bool readsContent() const { return canRead_; }
    bool canRead(const ServerReply& reply) const { return !canRead_ || canRead_(reply); }
    void operator()(const ServerReply& reply) const { call_(reply); }

private:
    template <class R, class Class, class Content>
    static Content* contentOf(R (Class::*)(int, const Content&));
    template <class R, class Class, class Content>
    static Content* contentOf(R (Class::*)(int, const Content&) const);
    template <class F>
    static auto contentOf(const F&) {
        if constexpr (requires { &F::operator(); })
            return decltype(contentOf(&F::operator())){};
        else
            return static_cast<void*>(nullptr);
    }

    template <class Content>
    static bool fits(const ServerReply& reply) {
        if constexpr (std::is_same_v<Content, Value>) {
            return !reply.record;
        } else {
            for (Command command : Content::commands)
                if (command == reply.command) return true;
            return false;
        }
    }

    Callback<void(const ServerReply&)> call_;
    bool (*fits_)(const ServerReply&) = nullptr;
    bool (*canRead_)(const ServerReply&) = nullptr;
};
