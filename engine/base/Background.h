#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

/// Work that would hold up the frame: network, files, decoding. It runs on worker threads and sees only plain data
/// of its own; its result comes back on the engine thread.
namespace Background {

/// Runs `work` on a worker thread, then `done` on the engine thread at the start of a frame. Bind what `done`
/// touches with a `Callback`. Without it, `Director::settle` doesn't wait for the work.
void run(std::function<void()> work, std::function<void()> done);
/// The same, with the answer of `work` handed to `done`.
template <class Work, class Done>
requires(!std::is_void_v<std::invoke_result_t<Work&>>) void run(Work work, Done done) {
    auto answer = std::make_shared<std::optional<std::invoke_result_t<Work&>>>();
    run(std::function<void()>([answer, work = std::move(work)]() mutable { answer->emplace(work()); }),
        std::function<void()>([answer, done = std::move(done)]() mutable { done(std::move(**answer)); }));
}

/// True once the program ends. Long work looks here now and then and stops early: the end waits for it.
bool isEnding();

/// Something is under way whose result will arrive: a request, a download. `Director::settle` waits for it. Keep it
/// until the result has been handed over with `Director::runLater`. May be made and dropped on any thread.
class Pending {
public:
    Pending();
    ~Pending();
    Pending(const Pending&) = delete;
    Pending& operator=(const Pending&) = delete;
};

bool anythingPending();
int pendingCount();

}  // namespace Background
