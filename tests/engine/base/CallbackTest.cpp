/*
 * Checks how Callback fits functions to one signature and when it falls silent. A function may
 * take fewer arguments than the signature offers. A callback with an owner stops working when that
 * owner is destroyed, and so do its copies.
 */
#include "engine/base/Callback.h"

#include <gtest/gtest.h>

namespace {

struct Screen : Ref {
    int last = 0;
    void show(int result, const std::string&) { last = result; }
    void showResult(int result) { last = result; }
    void close() { last = -1; }
};

using Reply = Callback<void(int result, const std::string& text)>;

TEST(CallbackTest, TakesAsManyArgumentsAsTheFunctionWants) {
    auto screen = make<Screen>();
    Reply(screen.get(), &Screen::show)(1, "");
    EXPECT_EQ(screen->last, 1);
    Reply(screen.get(), &Screen::showResult)(2, "");
    EXPECT_EQ(screen->last, 2);
    Reply(screen.get(), &Screen::close)(3, "");
    EXPECT_EQ(screen->last, -1);

    std::string got;
    Reply(unowned([&](int, const std::string& text) { got = text; }))(0, "text");
    EXPECT_EQ(got, "text");
    // Both arguments and the returned string are dropped, as Reply returns void.
    Reply(unowned([&] { return got = "nothing"; }))(0, "text");
    EXPECT_EQ(got, "nothing");
    EXPECT_EQ(Callback<int(int)>([](int n) { return n + 1; })(4), 5);
}

TEST(CallbackTest, DoesNothingOnceItsOwnerIsGone) {
    auto screen = make<Screen>();
    int calls = 0;
    Callback<int()> callback(screen.get(), [&] { return ++calls; });
    Callback<int()> copy = callback;
    EXPECT_EQ(callback(), 1);
    EXPECT_EQ(callback.owner(), screen.get());
    // Gives up only the reference of the test; releaseUnowned then does what the end of a frame
    // does.
    screen = nullptr;
    EXPECT_EQ(callback(), 2) << "the owner lives until the frame ends";
    Ref::releaseUnowned();
    EXPECT_FALSE(callback);
    // Without an owner each call answers 0, the default int, and leaves the counter at 2.
    EXPECT_EQ(callback() + copy(), 0);
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(Callback<int()>(static_cast<Screen*>(nullptr), [&] { return ++calls; }));
}

TEST(CallbackTest, IsEmptyWithoutAFunction) {
    EXPECT_FALSE(Reply());
    EXPECT_FALSE(Reply(nullptr));
    // The wrapper must notice the empty std::function inside, as calling that would throw.
    EXPECT_FALSE(Reply(unowned(std::function<void()>())));
    EXPECT_FALSE(Reply(Callback<void()>()));
    Reply()(1, "");
}

TEST(CallbackTest, MayReplaceItselfWhileItRuns) {
    std::string order;
    Callback<void()> callback;
    // The running function replaces itself and then still reads its captured text, so the old
    // function must live until its call returns.
    callback = unowned([&, text = std::string("first, long enough to lie on the heap")] {
        callback = unowned([&] { order += "second"; });
        order += text.substr(0, 5);
    });
    callback();
    callback();
    EXPECT_EQ(order, "firstsecond");
}

}  // namespace
