#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>

/// How many of the offered arguments a function takes, counted from the first; -1 when it can't be called at all.
template <class F, class Offered, int Count = std::tuple_size_v<Offered>>
constexpr int argumentsTaken() {
    constexpr bool suits = []<size_t... I>(std::index_sequence<I...>) {
        return std::is_invocable_v<F, std::tuple_element_t<I, Offered>...>;
    }
    (std::make_index_sequence<Count>());
    if constexpr (suits)
        return Count;
    else if constexpr (Count > 0)
        return argumentsTaken<F, Offered, Count - 1>();
    else
        return -1;
}

template <class Signature>
class Callback;

template <class F>
struct Unowned {
    F function;
};
/// Lets a lambda that captures be a callback without an owner: it holds all that it needs, or what it refers to
/// outlives every call.
template <class F>
Unowned<F> unowned(F function) {
    return {std::move(function)};
}

template <class F>
inline constexpr bool isCallback = false;
template <class Signature>
inline constexpr bool isCallback<Callback<Signature>> = true;

/// Nothing can go away under it: a plain function, a lambda without captures, or a callback, which minds its own owner.
template <class F>
concept NeedsNoOwner = std::is_empty_v<F> || std::is_pointer_v<F> || isCallback<F>;

/// A lambda or function that takes these arguments, or the first few, and is no callback yet.
template <class F, class... Args>
concept CalledWith = !isCallback<F> && argumentsTaken<F&, std::tuple<Args...>>() >= 0;

/// A function to call later, usually bound to the object that it works on. Once that object is gone, calling
/// does nothing, so nobody needs to ask whether a screen is still there when its reply arrives.
///
///     button->setCallback({this, &CouponPopup::sendCouponNumber});
///     alert->setOKCallback({this, [this] { setAutoHunting(true); }});
///
/// A function may take fewer arguments than it is offered: the first few, or none at all. It may replace or clear the
/// very callback that is calling it. Don't capture a `RefPtr` to the node that stores the callback, nor to one
/// above it: they would keep each other alive for ever.
template <class R, class... Args>
class Callback<R(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// Bound to its owner.
    template <class Owner, class F>
    requires std::is_base_of_v<Ref, Owner> Callback(Owner* owner, F function) : owner_(owner), bound_(true) {
        if constexpr (std::is_member_function_pointer_v<F>)
            store(std::bind_front(function, owner));
        else
            store(std::move(function));
    }

    template <class Owner, class F>
    Callback(const RefPtr<Owner>& owner, F function) : Callback(owner.get(), std::move(function)) {}

    /// Bound to nothing.
    template <class F>
    requires(!std::is_same_v<F, Callback> && argumentsTaken<F&, std::tuple<Args...>>() >= 0) Callback(F function) {
        static_assert(NeedsNoOwner<F>,
                      "a lambda that captures names the object that it works on, {this, [this] { ... }}, or says that "
                      "it needs none: unowned([...] { ... })");
        store(std::move(function));
    }
    template <class F>
    Callback(Unowned<F> given) {
        store(std::move(given.function));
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
        constexpr bool mayBeEmpty = std::is_pointer_v<F> || requires(F f) { f = nullptr; };
        if constexpr (mayBeEmpty)
            if (!function) return;
        constexpr int count = argumentsTaken<F&, std::tuple<Args...>>();
        static_assert(count >= 0, "the function takes other arguments than the callback offers");
        if constexpr (count == sizeof...(Args))
            function_ = std::make_shared<std::function<R(Args...)>>(std::move(function));
        else
            function_ = std::make_shared<std::function<R(Args...)>>([f = std::move(function)](Args... args) mutable {
                return callWithFirst(f, std::forward_as_tuple(std::forward<Args>(args)...),
                                     std::make_index_sequence<count>());
            });
    }
    template <class F, class All, size_t... I>
    static R callWithFirst(F& function, [[maybe_unused]] All all, std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>)
            std::invoke(function, std::get<I>(std::move(all))...);
        else
            return std::invoke(function, std::get<I>(std::move(all))...);
    }

    std::shared_ptr<std::function<R(Args...)>> function_;
    WeakRef owner_;
    bool bound_ = false;
};
