/*
 * Checks how long counted objects live: one that has no owner stays until Ref::releaseUnowned,
 * which stands for the end of a frame. RefPtr keeps an object alive, while WeakPtr only watches it
 * and turns null when it ends. Things write their names into a shared list as they are destroyed,
 * and the tests read from it what ended and in which order.
 */
#include "engine/base/Ref.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>
#include <vector>

namespace {

std::vector<std::string> ended;

struct Thing : Ref {
    explicit Thing(std::string name = "") : name(std::move(name)) {}
    ~Thing() override { ended.push_back(name); }
    // Runs while the object is still whole, so a hook may take a new reference and keep it alive.
    void aboutToBeDestroyed() override {
        if (hook) hook();
    }
    bool initAs(bool works) { return works; }

    std::string name;
    RefPtr<Thing> owned;
    std::function<void()> hook;
};

class RefTest : public testing::Test {
protected:
    void SetUp() override {
        // Releasing comes before clearing, because leftovers of an earlier test add their names as
        // they end.
        Ref::releaseUnowned();
        ended.clear();
    }
    using Names = std::vector<std::string>;
};

TEST_F(RefTest, LivesUntilTheFrameEndsWithoutAnOwner) {
    Thing* raw = make<Thing>("a");
    WeakPtr<Thing> weak = raw;
    EXPECT_EQ(raw->name, "a");
    EXPECT_EQ(weak.get(), raw);
    Ref::releaseUnowned();
    EXPECT_EQ(weak.get(), nullptr);
    EXPECT_EQ(ended, Names{"a"});
}

TEST_F(RefTest, LivesOnWithANewOwner) {
    Thing* raw = make<Thing>("a");
    RefPtr<Thing> owner = raw;
    Ref::releaseUnowned();
    EXPECT_TRUE(ended.empty());
    // Losing its owner twice within a frame must still destroy the object only once.
    owner = nullptr;
    owner = raw;
    owner = nullptr;
    Ref::releaseUnowned();
    EXPECT_EQ(ended, Names{"a"});
}

TEST_F(RefTest, WhatItOwnedEndsInTheSameFrame) {
    RefPtr<Thing> a = make<Thing>("a");
    a->owned = make<Thing>("b");
    a->owned->owned = make<Thing>("c");
    RefPtr<Thing> c = a->owned->owned;
    EXPECT_TRUE(c->isShared());
    a = nullptr;
    // One call ends a and then b, which loses its only owner through it; c outlives both because
    // the local pointer holds it.
    Ref::releaseUnowned();
    EXPECT_EQ(ended, (Names{"a", "b"}));
    EXPECT_FALSE(c->isShared());
}

TEST_F(RefTest, ALongChainOfOwnersEndsWithoutDeepRecursion) {
    RefPtr<Thing> first;
    for (int i = 0; i < 300'000; ++i) {
        auto thing = make<Thing>();
        // The new thing becomes the head and owns the former one. Destructors that released their
        // members directly would nest 300,000 calls deep.
        thing->owned = std::exchange(first, thing);
    }
    first = nullptr;
    Ref::releaseUnowned();
    EXPECT_EQ(ended.size(), 300'000u);
}

TEST_F(RefTest, TheHookSeesAWholeObjectAndMaySaveIt) {
    RefPtr<Thing> saved;
    RefPtr<Thing> thing = make<Thing>("a");
    WeakPtr<Thing> weak = thing;
    int calls = 0;
    thing->hook = [&] {
        ASSERT_NE(weak.get(), nullptr);
        RefPtr<Thing> passing = weak.get();  // taken up and dropped again: that saves nothing
        if (++calls == 1) saved = weak.get();
    };
    thing = nullptr;
    Ref::releaseUnowned();
    EXPECT_EQ(saved.get(), weak.get());
    EXPECT_TRUE(ended.empty());
    saved = nullptr;
    Ref::releaseUnowned();
    // The hook runs again at the second end; this time nothing keeps the object, so it is
    // destroyed.
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(ended, Names{"a"});
}

TEST_F(RefTest, NobodySeesAHalfDestroyedObject) {
    struct Nosy : Ref {
        ~Nosy() override {
            seen = weak->get();
            // Taking and dropping a reference during destruction must not have the object
            // destroyed a second time.
            RefPtr<Nosy> passing = this;
        }
        WeakPtr<Nosy>* weak = nullptr;
        Nosy*& seen;
        explicit Nosy(Nosy*& s) : seen(s) {}
    };
    // Any address but null will do: the null found at the end then proves that the destructor ran
    // and wrote it.
    Nosy* seen = reinterpret_cast<Nosy*>(8);
    RefPtr<Nosy> nosy = make<Nosy>(seen);
    WeakPtr<Nosy> weak = nosy;
    nosy->weak = &weak;
    nosy = nullptr;
    Ref::releaseUnowned();
    EXPECT_EQ(seen, nullptr);
}

TEST_F(RefTest, AnObjectOfAScopeEndsWithItsScope) {
    std::optional<Thing> local("local");
    WeakPtr<Thing> weak = &*local;
    { RefPtr<Thing> owner = &*local; }
    // The object lies inside the optional, so its scope ends it. The pointer dropped above must
    // not leave it to be destroyed again by releaseUnowned.
    local.reset();
    EXPECT_EQ(weak.get(), nullptr);
    Ref::releaseUnowned();
    EXPECT_EQ(ended, Names{"local"});
}

TEST_F(RefTest, CreationGivesNoneWhenInitialisationFails) {
    EXPECT_NE(makeWith<Thing>(&Thing::initAs, true).get(), nullptr);
    EXPECT_EQ(makeWith<Thing>(&Thing::initAs, false).get(), nullptr);
    Ref::releaseUnowned();
    // Both objects end here: the failed one, and the good one whose only owner was a temporary.
    EXPECT_EQ(ended.size(), 2u);
}

}  // namespace
