#include "engine/base/Ref.h"

#include <algorithm>
#include <cassert>
#include <thread>
#include <vector>

namespace {

/// Objects that have lost their last owner in this frame, in that order. Never destroyed, since objects may outlive
/// the statics of the program.
std::vector<Ref*>& withoutOwner() {
    static auto& objects = *new std::vector<Ref*>();
    return objects;
}

/// The engine thread is the one that uses an object first.
[[maybe_unused]] bool onEngineThread() {
    static const std::thread::id engineThread = std::this_thread::get_id();
    return std::this_thread::get_id() == engineThread;
}

}  // namespace

Ref::~Ref() {
    endWeakLink();
    if (phase_ == Phase::WithoutOwner) std::ranges::replace(withoutOwner(), this, nullptr);
}

void Ref::lostLastOwner() {
    assert(onEngineThread());
    if (phase_ != Phase::Living) return;
    phase_ = Phase::WithoutOwner;
    withoutOwner().push_back(this);
}

void Ref::endWeakLink() {
    WeakLink* link = std::exchange(weakLink_, nullptr);
    if (!link) return;
    link->object = nullptr;
    if (--link->holders == 0) delete link;
}

void Ref::releaseUnowned() {
    static bool running = false;
    if (std::exchange(running, true)) return;

    // A destructor only adds to the list, so a long chain of owners ends in this loop and not in a deep recursion.
    std::vector<Ref*>& objects = withoutOwner();
    for (size_t i = 0; i < objects.size(); ++i) {
        Ref* object = objects[i];
        if (!object) continue;
        if (object->owners_ == 0) {
            object->phase_ = Phase::Ending;
            object->aboutToBeDestroyed();
        }
        if (object->owners_ > 0) {
            object->phase_ = Phase::Living;
            continue;
        }
        // Weak pointers must not show an object that is half destroyed.
        object->endWeakLink();
        delete object;
    }
    objects.clear();
    running = false;
}

WeakRef::WeakRef(Ref* object) {
    if (!object) return;
    assert(onEngineThread());
    if (!object->weakLink_) object->weakLink_ = new Ref::WeakLink{object, 1};
    link_ = object->weakLink_;
    ++link_->holders;
}

WeakRef::WeakRef(const WeakRef& other) : link_(other.link_) {
    if (link_) ++link_->holders;
}

WeakRef::~WeakRef() {
    if (!link_) return;
    assert(onEngineThread());  // a callback that a worker took with it would end up here
    if (--link_->holders == 0) delete link_;
}
