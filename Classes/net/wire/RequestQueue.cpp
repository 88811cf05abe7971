/*
 * Sends queued requests one at a time, in the order they were pushed. `push` starts a listener
 * that calls `sendNext` after each update, which moves the front request to `underWay_` and sends
 * it. An answer, the 30-second timer or `cancel` then removes it through `takeUnderWay`, which
 * frees the place for the next one. A request's wait is either handed on with the answer or ended
 * here.
 */
#include "Classes/net/wire/RequestQueue.h"

#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/wire/Command.h"
#include "engine/scene/Director.h"

#include <algorithm>

namespace {

constexpr std::string_view receiveTimer = "RecvDelay";
constexpr float receiveSeconds = 30;
/// A phone that wakes up or changes its network has none for a moment.
constexpr float secondsWithoutNetwork = 8;

// Shared by all queues. While it is empty, a request sends itself.
RequestQueue::Transport replacedTransport;

bool isLogout(const RequestQueue::Request& request) { return request.command == Command::AuthLogout; }

void send(HttpRequest& request) { replacedTransport ? replacedTransport(request) : request.send(); }

}  // namespace

void RequestQueue::setTransport(Transport transport) { replacedTransport = std::move(transport); }

void RequestQueue::push(Request request) {
    waiting_.push_back(std::move(request));
    if (!pump_) pump_ = Events::listen(Events::afterUpdate, {this, &RequestQueue::sendNext});
}

void RequestQueue::sendNext() {
    if (Director::hasEnded()) return sendLastLogout();
    // The listener goes once nothing is waiting, even if a request is still under way; the next
    // `push` starts it again.
    if (waiting_.empty() && pump_) Events::remove(*std::exchange(pump_, std::nullopt));
    if (underWay_ || waiting_.empty()) return;

    underWay_ = std::move(waiting_.front());
    waiting_.pop_front();
    Director::scheduleOnce(this, receiveTimer, receiveSeconds, {this, [this] {
                                                                    drawFailRecvPopup();
                                                                    takeUnderWay().wait.end();
                                                                }});
    // The handler is set before sending because a replaced transport may answer at once. `receive`
    // would then empty `underWay_`, so nothing may use it after `send`.
    underWay_->http->onResponse = {this, &RequestQueue::receive};
    underWay_->http->retrySeconds = secondsWithoutNetwork;
    send(*underWay_->http);
}

// There is no next frame for it to wait for.
void RequestQueue::sendLastLogout() {
    constexpr double patience = 2;
    auto logout = std::ranges::find_if(waiting_, isLogout);
    if (logout == waiting_.end()) return;
    RefPtr<HttpRequest> http = logout->http;
    // Clears the whole queue, the logout included, which is why its HTTP request is held
    // separately above. A later call finds no logout and returns at once.
    cancel([](const Request&) { return true; });
    send(*http);
    Director::settle(patience);
}

void RequestQueue::receive(const HttpResponse& response) {
    // Taken out before the answer is handled, so a handler that pushes or cancels requests no
    // longer meets this one.
    Request request = takeUnderWay();
    httpGetData(request.command, response, std::move(request.wait));
}

// Call this only while a request is under way, since the optional is read without a test. The
// response handler is cleared before `cancel` so that cancelling can't lead back into `receive`.
RequestQueue::Request RequestQueue::takeUnderWay() {
    Director::unschedule(this, receiveTimer);
    Request request = *std::exchange(underWay_, std::nullopt);
    request.http->onResponse = nullptr;
    request.http->cancel();
    return request;
}

void RequestQueue::cancel(const std::function<bool(const Request&)>& which) {
    std::vector<Request> cancelled;
    if (underWay_ && which(*underWay_)) cancelled.push_back(takeUnderWay());
    // The list is emptied first and the kept requests are put back in their old order: cancelling
    // B out of A, B, C leaves A, C.
    for (Request& request : std::exchange(waiting_, {})) {
        if (which(request))
            cancelled.push_back(std::move(request));
        else
            waiting_.push_back(std::move(request));
    }
    // The waits end only after the queue is complete again, so code they run may push or cancel
    // without disturbing the loop above.
    for (const Request& request : cancelled) request.wait.end();
}
