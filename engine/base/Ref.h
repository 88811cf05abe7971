#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

/// An object of the engine thread that lives as long as somebody owns it.
///
/// A `RefPtr` or a container of them owns; a raw pointer only looks. An object that loses its last owner is
/// not destroyed at once but when the frame ends, and only if nobody has taken it up again by then. So an
/// object may remove itself from inside its own callback, and `Sprite* s = Sprite::create(...)` stays valid
/// until the end of the frame.
class Ref {
public:
    Ref() = default;
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;

    /// True when more than one owner holds this object: the caller and somebody else.
    bool isShared() const { return owners_ > 1; }

    /// Destroys every object that has lost its last owner, and then those that this leaves without one. The
    /// director calls this at the end of each frame.
    static void releaseUnowned();

protected:
    virtual ~Ref();

    /// The last moment to undo effects on the outside, while the object is still whole. Destructors only free
    /// memory. Who takes the object up again in here keeps it alive.
    virtual void aboutToBeDestroyed() {}

private:
    template <class>
    friend class RefPtr;
    friend class WeakRef;

    struct WeakLink {
        Ref* object;
        uint32_t holders;
    };
    enum class Phase : uint8_t { Living, WithoutOwner, Ending };

    void retain() { ++owners_; }
    void release() {
        if (--owners_ == 0) lostLastOwner();
    }
    void lostLastOwner();
    void endWeakLink();

    uint32_t owners_ = 0;
    Phase phase_ = Phase::Living;
    WeakLink* weakLink_ = nullptr;
};

/// Owns an object, or nothing.
template <class T>
class RefPtr {
public:
    RefPtr() = default;
    RefPtr(std::nullptr_t) {}
    RefPtr(T* object) : object_(object) {
        if (object_) base()->retain();
    }
    RefPtr(const RefPtr& other) : RefPtr(other.object_) {}
    RefPtr(RefPtr&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> RefPtr(const RefPtr<U>& other) : RefPtr(static_cast<T*>(other.get())) {}
    ~RefPtr() {
        if (object_) base()->release();
    }
    RefPtr& operator=(RefPtr other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    operator T*() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }

private:
    Ref* base() const { return const_cast<std::remove_const_t<T>*>(object_); }

    T* object_ = nullptr;
};

/// Looks at an object without owning it, and notices its end.
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(Ref* object);
    WeakRef(const WeakRef& other);
    WeakRef(WeakRef&& other) noexcept : link_(std::exchange(other.link_, nullptr)) {}
    ~WeakRef();
    WeakRef& operator=(WeakRef other) noexcept {
        std::swap(link_, other.link_);
        return *this;
    }

    /// The object, or none once it has been destroyed.
    Ref* get() const { return link_ ? link_->object : nullptr; }

private:
    Ref::WeakLink* link_ = nullptr;
};

template <class T>
class WeakPtr {
public:
    WeakPtr() = default;
    WeakPtr(std::nullptr_t) {}
    WeakPtr(T* object) : ref_(object), object_(object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> WeakPtr(const RefPtr<U>& object) : WeakPtr(static_cast<T*>(object.get())) {}

    T* get() const { return ref_.get() ? object_ : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    WeakRef ref_;
    T* object_ = nullptr;
};

/// A new object, not yet initialised: `make<CMissionData>(questId)`.
template <class T, class... Args>
RefPtr<T> make(Args&&... args) {
    return RefPtr<T>(new T(std::forward<Args>(args)...));
}

/// A new object after its initialisation, or none when that answers false. Most `create` functions are one
/// line of this: `return makeWith<CLeadTimer>(&CLeadTimer::initWithLeadTimeSec, seconds);`
template <class T, class Init, class... Args>
RefPtr<T> makeWith(Init init, Args&&... args) {
    RefPtr<T> object(new T());
    return std::invoke(init, *object, std::forward<Args>(args)...) ? object : nullptr;
}

/// True when a list of owned objects holds this one.
template <class List>
bool holds(const List& list, const Ref* object) {
    for (const auto& each : list)
        if (each.get() == object) return true;
    return false;
}
