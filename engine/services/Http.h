#pragma once

#include "engine/base/Callback.h"

#include <string>
#include <string_view>
#include <vector>

class HttpRequest;

struct HttpResponse {
    /// 0 when there was no answer at all.
    int status = 0;
    /// May hold zeros.
    std::string body;
    /// What went wrong, for the log.
    std::string error;
    RefPtr<HttpRequest> request;

    bool ok() const { return status == 200; }
};

/// One request to a web server. Every request that was sent is answered exactly once, on the engine thread, whatever the
/// server does.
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
    float totalSeconds = 60;
    size_t largestBody = 32u << 20;

    void send();
    /// No answer comes any more, except `always`, with status 0.
    void cancel();

private:
    class Transfer;
    bool sent_ = false;
};
