#include "engine/services/Http.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Certificates.h"

#include <curl/curl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <optional>
#include <thread>
#include <unordered_map>
#include <unordered_set>

using Timer = std::chrono::steady_clock;

/// What the network thread knows of a request: plain data, and how far it has got.
class HttpTransfer : public std::enable_shared_from_this<HttpTransfer> {
public:
    explicit HttpTransfer(const HttpRequest& request);
    ~HttpTransfer();

    /// Engine thread. Answered requests are no longer in here.
    static std::unordered_map<HttpTransfer*, RefPtr<HttpRequest>>& underWay();

    /// Network thread.
    CURL* begin();
    /// After a try that failed: whether there will be another one.
    bool waitsForNextTry(CURLcode result);
    /// True once when that is due.
    bool triesAgain();
    void end(CURLcode result);

    std::atomic<bool> cancelled = false;

    int status = 0;
    std::string received;
    std::string error;
    bool diskFailed = false;
    std::atomic<int64_t> bytesReceived = 0;
    std::atomic<int64_t> bytesInAll = 0;

private:
    bool openFile();
    static size_t takeBody(char* bytes, size_t, size_t count, void* transfer);
    static size_t takeHeader(char*, size_t, size_t count, void* transfer);
    static int takeProgress(void* transfer, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t);
    static int beforeRequest(void* transfer, char*, char*, int, int);

    /// Network thread. Where a kept connection ended under a POST: each further one there gets its own.
    static std::unordered_set<std::string>& serversThatHangUp();

    const HttpRequest::Method method_;
    const std::string address_;
    const std::string body_;
    const std::string file_;
    const float connectSeconds_;
    const float totalSeconds_;
    const float silentSeconds_;
    const float retrySeconds_;
    const uint64_t largestBody_;

    CURL* handle_ = nullptr;
    curl_slist* headers_ = nullptr;
    FILE* opened_ = nullptr;
    curl_off_t before_ = 0;  // what the file holds from earlier requests
    uint64_t bodyBytes_ = 0;
    uint64_t headerBytes_ = 0;
    bool wasSecure_ = false;
    long redirections_ = -1;  // when it was last sent; -1 while it has never left
    Timer::time_point begun_;
    std::optional<Timer::time_point> nextTry_;
    std::atomic<bool> progressTold_ = false;
    std::unique_ptr<Background::Pending> pending_ = std::make_unique<Background::Pending>();
};

namespace {

constexpr long mostRedirects = 5;
constexpr uint64_t largestHeaders = 256 << 10;
/// A little less than the second after which the network thread wakes up at the latest.
constexpr auto timeBetweenTries = std::chrono::milliseconds(900);

/// All transfers share one thread, and with it the connections that servers keep open.
class Network {
public:
    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
        thread_ = std::thread([this] { serve(); });
    }
    void end() {
        ending_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
    }

    void start(std::shared_ptr<HttpTransfer> transfer) {
        {
            std::lock_guard lock(mutex_);
            fresh_.push_back(std::move(transfer));
        }
        lookUp();
    }
    /// Something was started or cancelled.
    void lookUp() { curl_multi_wakeup(multi_); }

private:
    void serve() {
        while (!ending_) {
            // A cancelled download lets go of its file before a new one may take it.
            auto fresh = takeFresh();
            endCancelled();
            begin(std::move(fresh));
            tryAgain();
            int count = 0;
            curl_multi_perform(multi_, &count);
            while (CURLMsg* message = curl_multi_info_read(multi_, &count))
                if (message->msg == CURLMSG_DONE) endTry(message->easy_handle, message->data.result);
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        for (auto& [handle, transfer] : running_) curl_multi_remove_handle(multi_, handle);
        running_.clear();
    }

    std::vector<std::shared_ptr<HttpTransfer>> takeFresh() {
        std::lock_guard lock(mutex_);
        return std::exchange(fresh_, {});
    }

    void endCancelled() {
        std::erase_if(running_, [this](auto& entry) {
            bool over = entry.second->cancelled;
            if (over) end(entry.first, *entry.second, CURLE_ABORTED_BY_CALLBACK);
            return over;
        });
    }

    void begin(std::vector<std::shared_ptr<HttpTransfer>> fresh) {
        for (auto& transfer : fresh) {
            CURL* handle = transfer->cancelled ? nullptr : transfer->begin();
            if (!handle) {
                transfer->end(CURLE_FAILED_INIT);
                continue;
            }
            curl_multi_add_handle(multi_, handle);
            running_[handle] = std::move(transfer);
        }
    }

    void tryAgain() {
        for (auto& [handle, transfer] : running_)
            if (transfer->triesAgain()) curl_multi_add_handle(multi_, handle);
    }

    void endTry(CURL* handle, CURLcode result) {
        auto transfer = running_.find(handle);
        if (transfer->second->waitsForNextTry(result))
            curl_multi_remove_handle(multi_, handle);
        else
            end(handle, *running_.extract(transfer).mapped(), result);
    }

    void end(CURL* handle, HttpTransfer& transfer, CURLcode result) {
        curl_multi_remove_handle(multi_, handle);
        transfer.end(result);
    }

    CURLM* multi_;
    std::thread thread_;
    std::atomic<bool> ending_ = false;
    std::mutex mutex_;
    std::vector<std::shared_ptr<HttpTransfer>> fresh_;
    std::unordered_map<CURL*, std::shared_ptr<HttpTransfer>> running_;  // also those that wait for their next try
};

Network& network() {
    // Never destroyed: the game's thread may still send requests while another one ends the process.
    static auto& network = *new Network();
    [[maybe_unused]] static const int atExit = std::atexit([] { network.end(); });
    return network;
}

std::string partOf(const std::string& address, CURLUPart which) {
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), &curl_url_cleanup);
    char* part = nullptr;
    curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0);
    if (curl_url_get(url.get(), which, &part, CURLU_DEFAULT_PORT) != CURLUE_OK) return "";
    std::string text = part;
    curl_free(part);
    return text;
}

std::string serverOf(const std::string& address) {
    return partOf(address, CURLUPART_SCHEME) + "://" + partOf(address, CURLUPART_HOST) + ":" +
           partOf(address, CURLUPART_PORT);
}

/// A proxy would look for it on its own machine.
bool isLoopback(const std::string& address) {
    const std::string host = partOf(address, CURLUPART_HOST);
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

long milliseconds(float seconds) { return static_cast<long>(seconds * 1000); }

float secondsSince(Timer::time_point time) { return std::chrono::duration<float>(Timer::now() - time).count(); }

}  // namespace

HttpTransfer::HttpTransfer(const HttpRequest& request)
    : method_(request.method),
      address_(request.address),
      body_(request.body),
      file_(request.file),
      connectSeconds_(request.connectSeconds),
      totalSeconds_(request.totalSeconds),
      silentSeconds_(request.silentSeconds),
      retrySeconds_(totalSeconds_ > 0 ? std::min(request.retrySeconds, totalSeconds_) : request.retrySeconds),
      largestBody_(request.largestBody) {
    for (const std::string& header : request.headers) headers_ = curl_slist_append(headers_, header.c_str());
    // Otherwise larger bodies wait a second for the server's permission, which few servers give.
    headers_ = curl_slist_append(headers_, "Expect:");
}

HttpTransfer::~HttpTransfer() {
    if (handle_) curl_easy_cleanup(handle_);
    curl_slist_free_all(headers_);
    if (opened_) std::fclose(opened_);
}

std::unordered_map<HttpTransfer*, RefPtr<HttpRequest>>& HttpTransfer::underWay() {
    static auto& requests = *new std::unordered_map<HttpTransfer*, RefPtr<HttpRequest>>();
    return requests;
}

std::unordered_set<std::string>& HttpTransfer::serversThatHangUp() {
    static auto& servers = *new std::unordered_set<std::string>();
    return servers;
}

bool HttpTransfer::openFile() {
    opened_ = std::fopen(file_.c_str(), "abe");
    if (!opened_ || fseeko(opened_, 0, SEEK_END) != 0) return false;
    // The last byte comes again, for behind the end of a whole file there is nothing to ask for.
    before_ = std::max<curl_off_t>(ftello(opened_) - 1, 0);
    bodyBytes_ = before_;
    bytesReceived = before_;
    return ftruncate(fileno(opened_), before_) == 0;
}

CURL* HttpTransfer::begin() {
    if (!file_.empty() && !openFile()) {
        diskFailed = true;
        return nullptr;
    }
    handle_ = curl_easy_init();
    if (!handle_) return nullptr;

    auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle_, option, value); };
    set(CURLOPT_URL, address_.c_str());
    set(CURLOPT_HTTPHEADER, headers_);
    if (method_ == HttpRequest::Method::Post) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body_.size()));
        set(CURLOPT_POSTFIELDS, body_.data());
        // Most servers close an idle connection some seconds later, perhaps just when the next request is on its way.
        set(CURLOPT_MAXAGE_CONN, 1L);
        if (serversThatHangUp().contains(serverOf(address_))) {
            set(CURLOPT_FRESH_CONNECT, 1L);
            set(CURLOPT_FORBID_REUSE, 1L);
        }
    }
    if (isLoopback(address_)) set(CURLOPT_PROXY, "");
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, mostRedirects);
    // Otherwise a POST would go on as a GET without its body.
    set(CURLOPT_POSTREDIR, static_cast<long>(CURL_REDIR_POST_301 | CURL_REDIR_POST_302));
    if (opened_) {
        set(CURLOPT_RESUME_FROM_LARGE, before_);
        // The page that comes with an error is no part of the file.
        set(CURLOPT_FAILONERROR, 1L);
    } else {
        // Some servers compress whether asked or not.
        set(CURLOPT_ACCEPT_ENCODING, "");
    }
    set(CURLOPT_PREREQFUNCTION, &beforeRequest);
    set(CURLOPT_PREREQDATA, this);
    if (const char* certificates = certificateFile()) set(CURLOPT_CAINFO, certificates);

    set(CURLOPT_CONNECTTIMEOUT_MS, milliseconds(connectSeconds_));
    set(CURLOPT_TIMEOUT_MS, milliseconds(totalSeconds_));
    if (silentSeconds_ > 0) {
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, std::max(1L, static_cast<long>(silentSeconds_)));
    }
    set(CURLOPT_NOSIGNAL, 1L);
    // A name server that doesn't answer must not hold up the other transfers.
    set(CURLOPT_QUICK_EXIT, 1L);

    set(CURLOPT_WRITEFUNCTION, &takeBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_HEADERFUNCTION, &takeHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_XFERINFOFUNCTION, &takeProgress);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
    begun_ = Timer::now();
    return handle_;
}

bool HttpTransfer::waitsForNextTry(CURLcode result) {
    const bool hasFoundNobody =
        result == CURLE_COULDNT_CONNECT || result == CURLE_COULDNT_RESOLVE_HOST || result == CURLE_OPERATION_TIMEDOUT;
    if (redirections_ >= 0 || !hasFoundNobody || secondsSince(begun_) >= retrySeconds_) return false;
    nextTry_ = Timer::now() + timeBetweenTries;
    return true;
}

bool HttpTransfer::triesAgain() {
    if (!nextTry_ || Timer::now() < *nextTry_) return false;
    nextTry_.reset();
    // It may be remembered that the name wasn't found.
    curl_easy_setopt(handle_, CURLOPT_DNS_CACHE_TIMEOUT, 0L);
    if (totalSeconds_ > 0) {
        long left = milliseconds(totalSeconds_ - secondsSince(begun_));
        curl_easy_setopt(handle_, CURLOPT_TIMEOUT_MS, std::max(left, 1L));
    }
    return true;
}

size_t HttpTransfer::takeBody(char* bytes, size_t, size_t count, void* data) {
    auto& transfer = *static_cast<HttpTransfer*>(data);
    transfer.bodyBytes_ += count;
    if (transfer.bodyBytes_ > transfer.largestBody_) {
        transfer.error = "the answer is too large";
        return 0;
    }
    if (!transfer.opened_) {
        transfer.received.append(bytes, count);
        return count;
    }
    size_t written = std::fwrite(bytes, 1, count, transfer.opened_);
    transfer.diskFailed |= written < count;
    return written;
}

size_t HttpTransfer::takeHeader(char*, size_t, size_t count, void* data) {
    auto& transfer = *static_cast<HttpTransfer*>(data);
    transfer.headerBytes_ += count;
    if (transfer.headerBytes_ <= largestHeaders) return count;
    transfer.error = "the answer's head is too large";
    return 0;
}

int HttpTransfer::takeProgress(void* data, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
    auto& transfer = *static_cast<HttpTransfer*>(data);
    received += transfer.before_;
    transfer.bytesInAll = total > 0 ? transfer.before_ + total : 0;
    if (transfer.bytesReceived.exchange(received) == received || transfer.progressTold_.exchange(true)) return 0;
    Director::runLater(unowned([transfer = transfer.shared_from_this()] {
        transfer->progressTold_ = false;
        auto entry = underWay().find(transfer.get());
        if (entry == underWay().end() || transfer->cancelled) return;
        RefPtr<HttpRequest> request = entry->second;
        request->onProgress(transfer->bytesReceived, transfer->bytesInAll);
    }));
    return 0;
}

/// Called when a connection stands: for the first address, for each redirection, and for another try when a kept
/// connection ended without an answer.
int HttpTransfer::beforeRequest(void* data, char*, char*, int, int) {
    auto& transfer = *static_cast<HttpTransfer*>(data);
    long redirections = 0;
    curl_easy_getinfo(transfer.handle_, CURLINFO_REDIRECT_COUNT, &redirections);
    const bool isRepeated = std::exchange(transfer.redirections_, redirections) == redirections;
    if (isRepeated && transfer.method_ == HttpRequest::Method::Post) {
        // Perhaps it was another server's, to which this one has led. A redirected request can't ask for a new
        // connection, but gets one when those before it have left none.
        serversThatHangUp().insert(serverOf(transfer.address_));
        transfer.error = "the connection ended, and the server may have done what it was asked";
        return CURL_PREREQFUNC_ABORT;
    }
    const char* scheme = nullptr;
    curl_easy_getinfo(transfer.handle_, CURLINFO_SCHEME, &scheme);
    bool secure = scheme && curl_strequal(scheme, "https");
    if (transfer.wasSecure_ && !secure) {
        transfer.error = "the server leads from a secure address to an open one";
        return CURL_PREREQFUNC_ABORT;
    }
    transfer.wasSecure_ = secure;
    return CURL_PREREQFUNC_OK;
}

void HttpTransfer::end(CURLcode result) {
    constexpr int ok = 200;
    constexpr int restOfFile = 206;
    constexpr int noSuchRest = 416;
    long code = 0;
    if (handle_) curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &code);
    const bool hasFile = opened_;
    if (hasFile && std::fclose(std::exchange(opened_, nullptr)) != 0) diskFailed = true;
    if (result == CURLE_OK && !diskFailed)
        status = before_ > 0 && code == restOfFile ? ok : static_cast<int>(code);
    else if (error.empty())
        error = diskFailed ? "the file can't be written" : curl_easy_strerror(result);

    // What has broken off goes on the next time, but not where the server has something else, or the disk no room.
    const bool isOfNoUse = diskFailed || result == CURLE_OK || result == CURLE_RANGE_ERROR ||
                           result == CURLE_WRITE_ERROR || code == noSuchRest;
    if (hasFile && status != ok && isOfNoUse) std::remove(file_.c_str());
    if (handle_) curl_easy_cleanup(std::exchange(handle_, nullptr));

    auto pending = std::move(pending_);
    Director::runLater(unowned([transfer = shared_from_this()] {
        auto entry = underWay().extract(transfer.get());
        if (entry) entry.mapped()->finish();
    }));
}

RefPtr<HttpRequest> HttpRequest::create(Method method, std::string_view address) {
    auto request = make<HttpRequest>();
    request->method = method;
    request->address = address;
    return request;
}

void HttpRequest::send() {
    if (!expect(!transfer_, "this HTTP request is under way already")) return;
    transfer_ = std::make_shared<HttpTransfer>(*this);
    HttpTransfer::underWay()[transfer_.get()] = this;
    network().start(transfer_);
}

void HttpRequest::cancel() {
    if (!transfer_) return;
    transfer_->cancelled = true;
    network().lookUp();
}

void HttpRequest::finish() {
    auto transfer = std::move(transfer_);
    HttpResponse response;
    response.request = this;
    if (transfer->cancelled) {
        response.error = "cancelled";
    } else {
        response.status = transfer->status;
        response.body = std::move(transfer->received);
        response.error = std::move(transfer->error);
        response.diskFailed = transfer->diskFailed;
    }
    if (always) always(response);
    if (!transfer->cancelled) onResponse(response);
}

std::string percentEncoded(std::string_view text) {
    if (text.empty()) return {};
    std::unique_ptr<char, void (*)(void*)> encoded(
        curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), curl_free);
    return encoded ? encoded.get() : "";
}
