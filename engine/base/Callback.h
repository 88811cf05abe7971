#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <type_traits>

template <class Signature>
class Callback;

/// A function to call later, usually bound to the object that it works on. Once that object is gone, calling
/// does nothing, so nobody needs to ask whether a screen is still there when its reply arrives.
///
///     button->setCallback({this, &CShopLayer::didTouchBuyButton});
///     request->onReply({this, [this](const HttpResponse& r) { show(r); }});
///
/// A function may take fewer arguments than it is offered: none at all is fine. It may replace or clear the
/// very callback that is calling it. Don't capture a `RefPtr` to the node that stores the callback, nor to one
/// above it: they would keep each other alive for ever.
template <class R, class... Args>
class Callback<R(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// Bound to its owner.
    template <class Owner, class F>
        requires std::is_base_of_v<Ref, Owner>
    Callback(Owner* owner, F function) : owner_(owner), bound_(true) {
        if constexpr (std::is_member_function_pointer_v<F>)
            store([owner, function](Args... args) -> R {
                if constexpr (std::is_invocable_v<F, Owner*, Args...>)
                    return std::invoke(function, owner, std::forward<Args>(args)...);
                else
                    return std::invoke(function, owner);
            });
        else
            store(std::move(function));
    }

    /// Bound to nothing: for functions that need no object, or hold what they need.
    template <class F>
        requires(!std::is_same_v<std::decay_t<F>, Callback> &&
                 (std::is_invocable_v<F, Args...> || std::is_invocable_v<F>))
    Callback(F function) {
        store(std::move(function));
    }

    /// True when there is a function to call and its owner, if any, still exists.
    explicit operator bool() const { return function_ && (!bound_ || owner_.get()); }

    /// The object that this callback is bound to, or none.
    Ref* owner() const { return owner_.get(); }

    R operator()(Args... args) const {
        if (!*this) return R();
        auto running = function_;
        return (*running)(std::forward<Args>(args)...);
    }

private:
    template <class F>
    void store(F function) {
        if constexpr (std::is_constructible_v<bool, F>)
            if (!static_cast<bool>(function)) return;
        if constexpr (std::is_invocable_v<F, Args...>)
            function_ = std::make_shared<std::function<R(Args...)>>(std::move(function));
        else
            function_ = std::make_shared<std::function<R(Args...)>>(
                [f = std::move(function)](Args...) mutable -> R { return f(); });
    }

    std::shared_ptr<std::function<R(Args...)>> function_;
    WeakRef owner_;
    bool bound_ = false;
};
