#pragma once

#include "engine/base/Callback.h"

#include <string>
#include <string_view>
#include <vector>

class HttpRequest;
class HttpTransfer;

struct HttpResponse {
    /// 0 when no whole answer came.
    int status = 0;
    /// May hold zeros.
    std::string body;
    /// What went wrong, for the log.
    std::string error;
    /// The answer came but could not be stored in the request's file.
    bool diskFailed = false;
    RefPtr<HttpRequest> request;

    bool ok() const { return status == 200; }
};

/// One request to a web server. Every request that was sent is answered exactly once, on the engine thread, whatever
/// the server does. Until then it lives on without an owner.
class HttpRequest : public Ref {
public:
    enum class Method : uint8_t { Get, Post };

    static RefPtr<HttpRequest> create(Method method, std::string_view address);

    Method method = Method::Get;
    std::string address;
    std::vector<std::string> headers;  // "Name: value"
    std::string body;
    std::string tag;

    /// The screen's part: dropped when its owner is gone.
    Callback<void(const HttpResponse&)> onResponse;
    /// What must happen whenever the answer comes, before the screen's part: buttons given back, the indicator hidden.
    std::function<void(const HttpResponse&)> always;

    float connectSeconds = 15;
    /// 0 sets no limit, for downloads: give them `silentSeconds` instead.
    float totalSeconds = 60;
    /// Gives up when nothing has come for so long; 0 waits on.
    float silentSeconds = 0;
    /// While there is no network, or a silent one, or nobody listens at the address, it is tried again for so long, but
    /// not when it may have reached a server.
    float retrySeconds = 0;
    uint64_t largestBody = 32u << 20;

    /// A download: the body goes into this file, which is whole when the answer is `ok`. One that breaks off stays, and
    /// the next request with this file asks only for the rest. So let a file begin anew for each address and version.
    std::string file;
    /// Bytes so far and in all, at most once a frame; the second is 0 while unknown.
    Callback<void(int64_t received, int64_t total)> onProgress;

    void send();
    /// No answer comes any more, except to `always`, with status 0.
    void cancel();

private:
    friend class HttpTransfer;

    void finish();

    std::shared_ptr<HttpTransfer> transfer_;
};

/// Any text as a value in the query of an address.
std::string percentEncoded(std::string_view text);
