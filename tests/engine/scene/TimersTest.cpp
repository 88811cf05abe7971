/*
 * Timers and queued jobs are checked by stepping the Director with exact times and counting calls.
 * A timer is known by its key on a node or, through the Director, on any counted object, and keeps
 * its leftover time between frames. Jobs given to runLater run once at the next frame.
 */
#include "engine/scene/Director.h"
#include "tests/support/EngineTest.h"

#include <thread>

using TimersTest = EngineTest;

TEST_F(TimersTest, IntervalsFireAsOftenAsDueAndKeepTheRest) {
    int calls = 0;
    scene->schedule("fast", 0.01f, [&] { ++calls; });
    Director::step(0.055f);
    EXPECT_EQ(calls, 5);
    // 0.005 s were left over, and the small extra keeps rounding from missing the sixth call.
    Director::step(0.0051f);
    EXPECT_EQ(calls, 6);
}

TEST_F(TimersTest, APauseCountsAtOnceHoweverLongTheStep) {
    int calls = 0;
    scene->schedule("often", 0.1f, [&] {
        ++calls;
        // Ten calls are due in this step, but the pause must stop the other nine, and they are not
        // made up for after resume.
        scene->pause();
    });
    Director::step(1);
    EXPECT_EQ(calls, 1);
    scene->resume();
    Director::step(0.05f);
    EXPECT_EQ(calls, 1);
}

TEST_F(TimersTest, SchedulingAgainChangesOnlyTheInterval) {
    std::string heard;
    scene->schedule("key", 1, [&] { heard += "a"; });
    Director::step(0.5f);
    // The key is taken, so the first callback and its 0.5 s stay and only the interval changes. At
    // 0.65 s it fires, where a fresh start would have only 0.15 s.
    scene->schedule("key", 0.6f, [&] { heard += "b"; });
    Director::step(0.15f);
    EXPECT_EQ(heard, "a");
}

TEST_F(TimersTest, AOneShotMaySetItselfAnewAndOthersMayStopThemselves) {
    int once = 0, every = 0;
    std::function<void()> again = [&] {
        // The key is free before the callback runs, which lets it use the same key again.
        EXPECT_FALSE(scene->isScheduled("once"));
        if (++once < 3) scene->scheduleOnce("once", 0.1f, [&] { again(); });
    };
    scene->scheduleOnce("once", 0.1f, [&] { again(); });
    scene->schedule("every", 0, [&] {
        if (++every == 2) scene->unschedule("every");
    });
    // Each step is longer than the interval, so each can fire the one-shot set in the step before.
    for (int i = 0; i < 10; ++i) Director::step(0.11f);
    EXPECT_EQ(once, 3);
    EXPECT_EQ(every, 2);
}

TEST_F(TimersTest, TheDirectorsTimersNeverRestAndAOneShotKeepsItsOwner) {
    struct Record : Ref {
        void upload() { *uploads += 1; }
        int* uploads = nullptr;
    };
    int uploads = 0;
    auto record = make<Record>();
    record->uploads = &uploads;
    Director::scheduleOnce(record, "upload", 0.1f, {record.get(), &Record::upload});
    Director::schedule(record, "repeat", 0.01f, {record.get(), &Record::upload});
    // Without this the repeating timer would add to the same counter.
    Director::unschedule(record, "repeat");
    WeakPtr<Record> watch = record;
    // Only the pending one-shot keeps the record now. It fires at 0.11 s and lets go of it by the
    // next step.
    record = nullptr;
    Director::step(0.05f);
    EXPECT_TRUE(watch);
    Director::step(0.06f);
    EXPECT_EQ(uploads, 1);
    Director::step(0);
    EXPECT_FALSE(watch);
}

TEST_F(TimersTest, JobsRunInOrderAtTheNextFrameAndTheirOwnJobsOneLater) {
    std::string heard;
    Director::runLater(unowned([&] {
        heard += "a";
        Director::runLater(unowned([&] { heard += "c"; }));
    }));
    // Joined at once, so this job is surely queued after the first. The job added from within a
    // job waits one more frame, which keeps a step finite.
    std::thread([&] { Director::runLater(unowned([&] { heard += "b"; })); }).join();
    Director::step(0);
    EXPECT_EQ(heard, "ab");
    Director::step(0);
    EXPECT_EQ(heard, "abc");
}

static void comeAgain() { Director::runLater(comeAgain); }

TEST_F(TimersTest, SettlingEndsBesideAJobThatAlwaysComesAgain) {
    comeAgain();
    // The queue never runs empty, so only the time limit can end the wait, and false reports that.
    EXPECT_FALSE(Director::settle(0.05));
}

TEST_F(TimersTest, WhileTheFrameLoopIsStoppedNothingHappens) {
    int calls = 0;
    scene->schedule("key", 1, [&] { ++calls; });
    Director::stopFrames();
    // These 100 s are neither run nor saved up, so after the restart the timer has seen just 0.5 s
    // of its 1 s.
    Director::step(100);
    Director::startFrames();
    Director::step(0.5f);
    EXPECT_EQ(calls, 0);
}
