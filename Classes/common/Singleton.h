#pragma once

#include "engine/base/Ref.h"

#include <utility>

/// All objects of which the game has one.
class Singletons {
public:
    /// Ends them, the youngest first, so that a test or a new launch begins like the first.
    static void resetAll();

protected:
    static void enlist(void (*destroy)());
};

/// Holds the one object of a class, behind that class's own `getInstance`. The end of the program doesn't destroy it:
/// that may happen on any thread.
///
///     CWorldMap* CWorldMap::getInstance() { return Singleton<CWorldMap>::get(); }
///
/// A class with a private constructor says `template <class> friend class Singleton;`.
template <class T>
class Singleton : Singletons {
public:
    /// Made at its first use.
    static T* get() {
        if (!object_) create();
        return object_;
    }
    /// None when nobody has asked for it.
    static T* existing() { return object_; }

    /// One that counts its references lives on until the frame ends.
    static void destroy() {
        [[maybe_unused]] T* object = std::exchange(object_, nullptr);
        if constexpr (std::is_base_of_v<Ref, T>)
            delete std::exchange(owner_, nullptr);
        else
            delete object;
    }

private:
    static void create() {
        object_ = new T();
        if constexpr (std::is_base_of_v<Ref, T>) owner_ = new RefPtr<Ref>(object_);
        enlist(&destroy);
    }

    static inline T* object_ = nullptr;
    static inline RefPtr<Ref>* owner_ = nullptr;
};
