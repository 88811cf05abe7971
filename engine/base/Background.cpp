#include "engine/base/Background.h"

#include "engine/scene/Director.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace {

std::atomic<int> pending = 0;
std::atomic<bool> ending = false;

struct Task {
    std::function<void()> work;
    std::function<void()> done;
    std::unique_ptr<Background::Pending> pending;
};

/// Starts a thread when all others are busy, up to a limit, and ends them with the program.
class Workers {
public:
    void end() {
        {
            std::lock_guard lock(mutex_);
            ending = true;
            tasks_.clear();
        }
        changed_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }

    void add(Task task) {
        {
            std::lock_guard lock(mutex_);
            if (ending) return;
            tasks_.push_back(std::move(task));
            if (tasks_.size() > idle_ && threads_.size() < most_) threads_.emplace_back([this] { serve(); });
        }
        // Whoever wakes up finds the lock open.
        changed_.notify_one();
    }

private:
    void serve() {
        std::unique_lock lock(mutex_);
        while (true) {
            ++idle_;
            changed_.wait(lock, [this] { return ending || !tasks_.empty(); });
            --idle_;
            if (ending) return;
            Task task = std::move(tasks_.front());
            tasks_.pop_front();
            lock.unlock();
            task.work();
            // What the work holds is released before its result is seen.
            task.work = nullptr;
            if (task.done) Director::runLater(unowned(std::move(task.done)));
            task.pending.reset();
            lock.lock();
        }
    }

    // Some may wait for a network for long, while a frame wants its pictures.
    const size_t most_ = std::clamp(std::thread::hardware_concurrency(), 4u, 8u);
    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Task> tasks_;
    std::vector<std::thread> threads_;
    size_t idle_ = 0;
};

}  // namespace

void Background::run(std::function<void()> work, std::function<void()> done) {
    // Never destroyed: the game's thread may still ask for work while another one ends the process.
    static auto& workers = *new Workers();
    [[maybe_unused]] static const int atExit = std::atexit([] { workers.end(); });
    auto pending = done ? std::make_unique<Pending>() : nullptr;
    workers.add({std::move(work), std::move(done), std::move(pending)});
}

bool Background::isEnding() { return ending; }

Background::Pending::Pending() { ++pending; }

Background::Pending::~Pending() { --pending; }

bool Background::anythingPending() { return pending > 0; }

int Background::pendingCount() { return pending; }
