#pragma once

#include <functional>
#include <memory>

/// Work that would hold up the frame: network, files, decoding. It runs on worker threads and sees only plain data
/// of its own; its result comes back on the engine thread.
namespace Background {

/// Runs `work` on a worker thread, then `done` on the engine thread at the start of a frame. Bind what `done`
/// touches with a `Callback`.
void run(std::function<void()> work, std::function<void()> done);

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

}  // namespace Background
