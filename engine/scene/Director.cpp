#include "engine/scene/Director.h"

#include "engine/base/Background.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Events.h"
#include "engine/scene/Node.h"
#include "engine/scene/Stage.h"

#include <openssl/crypto.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>

using RealTime = std::chrono::steady_clock;

Engine& Engine::get() {
    // Never destroyed: objects that end with the program still find it.
    static auto* engine = new Engine;
    return *engine;
}

void Engine::runJobs() {
    std::vector<std::function<void()>> due;
    {
        std::lock_guard lock(jobsMutex);
        due.swap(jobs);
    }
    for (auto& job : due) {
        job();
        job = nullptr;
    }
}

// ---- Frames

/// Another thread may end the process while the game runs. No frame runs then while libraries and tables are taken
/// down, unless it waits for that very thread.
static void endFrames() { (void)Engine::get().frame.try_lock_for(std::chrono::seconds(1)); }

void Director::step(float seconds) {
    Engine& engine = Engine::get();
    std::lock_guard lock(engine.frame);
    [[maybe_unused]] static const int forFirst = std::atexit(endFrames);
    // The newest handler runs first, so OpenSSL's would not wait for the frame that sends the first request.
    [[maybe_unused]] static const int openSslStays = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    if (engine.framesStopped) return;
    const float scaled = seconds * engine.timeScale;
    engine.frameStart = RealTime::now();

    engine.runJobs();
    engine.touches.deliver(seconds);
    engine.actions.step(scaled);
    engine.timers.step(scaled);
    engine.stage.changeScenes(scaled);
    Events::send(Events::afterUpdate);
    if (engine.draw) engine.draw();
    Ref::releaseUnowned();
    // Once more, so that what the first has set up, as the graphics library, is taken down later.
    [[maybe_unused]] static const int forOthers = std::atexit(endFrames);
}

namespace {

RealTime::time_point after(double seconds) {
    return RealTime::now() + std::chrono::duration_cast<RealTime::duration>(std::chrono::duration<double>(seconds));
}

/// Until a job arrives or a moment has passed: what ends without a job tells nobody. False when it is too late.
bool waitForJobs(std::unique_lock<std::mutex>& lock, RealTime::time_point end) {
    auto next = std::min(end, RealTime::now() + std::chrono::milliseconds(2));
    return Engine::get().jobsArrived.wait_until(lock, next) == std::cv_status::no_timeout || RealTime::now() < end;
}

}  // namespace

bool Director::settle(double realSeconds) {
    Engine& engine = Engine::get();
    auto end = after(realSeconds);
    while (true) {
        engine.runJobs();
        std::unique_lock lock(engine.jobsMutex);
        if (engine.jobs.empty() && !Background::anythingPending()) return true;
        if (!waitForJobs(lock, end)) return false;
    }
}

void Director::setTimeScale(float scale) { Engine::get().timeScale = std::max(scale, 0.0f); }
float Director::timeScale() { return Engine::get().timeScale; }
void Director::stopFrames() { Engine::get().framesStopped = true; }
void Director::startFrames() { Engine::get().framesStopped = false; }
bool Director::framesStopped() { return Engine::get().framesStopped; }
void Director::end() { Engine::get().ended = true; }
bool Director::hasEnded() { return Engine::get().ended; }

// ---- Scenes

Node* Director::runningScene() { return Engine::get().stage.top(); }
void Director::replaceScene(Node* scene, Transition transition) { Engine::get().stage.replace(scene, transition); }
void Director::pushScene(Node* scene) { Engine::get().stage.push(scene); }
void Director::popScene() { Engine::get().stage.pop(); }
void Director::popToRootScene() { Engine::get().stage.popToRoot(); }
Node* Director::topNode() { return Engine::get().stage.topNode(); }

// ---- Later

void Director::runLater(Callback<void()> job) {
    Engine& engine = Engine::get();
    {
        std::lock_guard lock(engine.jobsMutex);
        engine.jobs.push_back(std::move(job));
    }
    engine.jobsArrived.notify_all();
}

void Director::schedule(Ref* owner, std::string_view key, float seconds, Callback<void(float)> function) {
    Timers& timers = Engine::get().timers;
    if (Timer* known = timers.find(owner, key)) {
        known->seconds = seconds;
        return;
    }
    auto timer = make<Timer>(key, seconds, std::move(function));
    timer->owner = owner;
    timers.add(timer);
}

void Director::scheduleOnce(Ref* owner, std::string_view key, float seconds, Callback<void(float)> function) {
    schedule(owner, key, seconds, std::move(function));
    Timer* timer = Engine::get().timers.find(owner, key);
    timer->once = true;
    timer->keptAlive = owner;
}

bool Director::isScheduled(Ref* owner, std::string_view key) { return Engine::get().timers.find(owner, key); }

void Director::unschedule(Ref* owner, std::string_view key) {
    if (Timer* timer = Engine::get().timers.find(owner, key)) timer->over = true;
}

void Director::unscheduleAll(Ref* owner) { Engine::get().timers.removeAll(owner); }

// ---- Drawing

void Director::draw(Renderer& renderer) { Engine::get().stage.draw(renderer); }
void Director::setDrawing(std::function<void()> draw) { Engine::get().draw = std::move(draw); }

void Director::reset() {
    Engine& engine = Engine::get();
    engine.stage.clear();
    engine.timers = {};
    engine.touches.forget();
    {
        std::lock_guard lock(engine.jobsMutex);
        engine.jobs.clear();
    }
    engine.timeScale = 1;
    engine.framesStopped = engine.ended = false;
    Events::clear();
    Ref::releaseUnowned();
}
