#pragma once

#include "Classes/net/Asking.h"
#include "engine/scene/Events.h"
#include "engine/services/Http.h"

#include <deque>

/// Sends requests one at a time, in the order of their coming, at the end of a frame, and hands each answer to the
/// dispatch. A server that is silent for 30 seconds counts as lost, and one that can't be reached after 8.
class RequestQueue : public Ref {
public:
    struct Request {
        Command command;
        RefPtr<HttpRequest> http;
        ReplyWait wait;
    };

    void push(Request request);
    /// Ends these requests without a reply, also the one that is under way.
    void cancel(const std::function<bool(const Request&)>& which);

    /// Sends the first request, unless one is under way. The end of each frame does this.
    void sendNext();
    /// Those that have not left yet.
    const std::deque<Request>& waiting() const { return waiting_; }
    /// None when the server owes no answer.
    const Request* underWay() const { return underWay_ ? &*underWay_ : nullptr; }

    /// Takes the place of the network, for tests, which answer through the request's `onResponse`. An empty one puts
    /// the network back.
    using Transport = std::function<void(HttpRequest&)>;
    static void setTransport(Transport transport);

    /// Member lists are complete only with the reply that follows them, in the order of their sending.
    std::deque<ReplyWait> memberListWaits;

private:
    void receive(const HttpResponse& response);
    Request takeUnderWay();
    void sendLastLogout();

    std::deque<Request> waiting_;
    std::optional<Request> underWay_;
    std::optional<Events::Handle> pump_;  // only while requests wait
};
