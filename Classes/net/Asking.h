#pragma once

#include "Classes/net/ReplyHandler.h"

class CWebClient;

/// Somebody's wait for one reply.
struct ReplyWait {
    ReplyHandler handler = {};
    Callback<void()> whenAnswered = {};
    bool showsBusy = false;
    /// The request method's own part, after the reply's case.
    std::function<void()> onSuccess = {};

    /// On every end of the request, with or without a reply, and before the handler.
    void end() const;
};

/// What `CWebClient::ask` answers. The first request that is made through it takes the wait along; when the statement
/// is over and none was sent, the wait ends at once and the handler is never called.
class [[nodiscard]] Asking {
public:
    Asking(ReplyHandler handler, bool showsBusy);
    Asking(const Asking&) = delete;
    ~Asking();

    /// What must happen however the request ends, also when the handler's owner is gone.
    Asking& whenAnswered(Callback<void()> job);
    CWebClient* operator->();

private:
    ReplyWait wait_;
    bool isHandedOver_ = false;
};
