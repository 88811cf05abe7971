/*
 * Sends real requests to servers that run inside the test and checks what arrives on both sides,
 * from plain answers to kept connections, retries, broken downloads and a proxy. A request is
 * created, given its fields and sent; its callbacks then run while Director::settle turns on the
 * calling thread. Settle gives false if something is still under way when its time is up, which
 * the tests use to tell waiting from finished. Status 0 stands for an answer that never came
 * whole, whatever the reason.
 */
#include "engine/services/Http.h"

#include "engine/scene/Director.h"
#include "engine/services/Files.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <csignal>
#include <thread>

namespace {

using namespace std::string_view_literals;
using Request = TestServer::Request;
using Line = TestServer::Line;

RefPtr<HttpRequest> get(std::string_view address) { return HttpRequest::create(HttpRequest::Method::Get, address); }

// The fixed body lets a test recognise the request at the server, and see whether it came through
// a redirection or a retry unchanged.
RefPtr<HttpRequest> post(std::string_view address) {
    auto request = HttpRequest::create(HttpRequest::Method::Post, address);
    request->body = "3000 rubies";
    return request;
}

/// Sends a request and waits for its answers, of which there must be one.
HttpResponse answerTo(HttpRequest* request) {
    HttpResponse answer;
    int answers = 0;
    auto engineThread = std::this_thread::get_id();
    // The callback refers to locals of this function, so it is of use only until settle returns. A
    // request sent again through here gets a new one in its place.
    request->onResponse = unowned([&](const HttpResponse& response) {
        EXPECT_EQ(std::this_thread::get_id(), engineThread);
        EXPECT_EQ(response.request, request);
        ++answers;
        answer = response;
    });
    request->send();
    EXPECT_TRUE(Director::settle());
    EXPECT_EQ(answers, 1);
    return answer;
}

class HttpTest : public testing::Test {
protected:
    static void SetUpTestSuite() { TestServer::trustSecureServers(); }

    TestServer server;
    TestFolder folder;
};

}  // namespace

TEST_F(HttpTest, ARequestArrivesWholeAndSoDoesItsAnswer) {
    // The length 6 is given because the second byte is zero. Line ends and a byte that is no valid
    // text must pass both ways unchanged as well.
    std::string bytes("a\0b\r\n\xff", 6);
    server.answer("/SellArmy", [](const Request& request) { return TestServer::Reply{.body = request.body + "!"}; });

    auto request = HttpRequest::create(HttpRequest::Method::Post, server.address("/SellArmy?x=1"));
    request->headers = {"Content-Type:application/json"};
    request->body = bytes;
    request->tag = "6012";
    HttpResponse response = answerTo(request);

    EXPECT_TRUE(response.ok());
    EXPECT_EQ(response.body, bytes + "!");
    EXPECT_EQ(response.request->tag, "6012");
    Request heard = server.requests().at(0);
    EXPECT_EQ(heard.method, "POST");
    EXPECT_EQ(heard.path, "/SellArmy?x=1");
    // The name was sent as Content-Type and is looked up here in lower case.
    EXPECT_EQ(heard.headers["content-type"], "application/json");
}

TEST_F(HttpTest, ACompressedAnswerIsRead) {
    // The sv suffix takes the length from the literal itself, so the zero bytes inside don't cut
    // it short.
    constexpr std::string_view packed =
        "\x1f\x8b\x08\0\0\0\0\0\x02\x03\x33\x36\x30\x30\x50\x28\x2a\x4d\xca\x4c\x2d\x06\0\xcc\x07\xca\xa6\x0b\0\0\0"sv;
    server.reply("*", {.body = std::string(packed), .headers = {"Content-Encoding: gzip"}});
    EXPECT_EQ(answerTo(post(server.address())).body, "3000 rubies");
    // An archive is what it is.
    auto request = get(server.address());
    request->file = folder / "pack";
    EXPECT_TRUE(answerTo(request).ok());
    // The file holds the packed bytes as they were sent, whereas the same answer without a file
    // was unpacked into the body.
    EXPECT_EQ(Files::read(folder / "pack"), packed);
}

TEST_F(HttpTest, ConnectionsAreKeptAndFailuresToldByTheirStatus) {
    server.reply("/fails", {.status = 500, .body = "sorry"});
    for (int i = 0; i < 3; ++i) {
        HttpResponse response = answerTo(get(server.address("/fails")));
        EXPECT_EQ(response.status, 500);
        EXPECT_EQ(response.body, "sorry");
    }
    // Three requests share one connection, so a status of 500 doesn't make the client drop it.
    EXPECT_EQ(server.connections(), 1);
}

// Stands before the tests that lose a POST, for a new server may get the port of one that is remembered for it.
TEST_F(HttpTest, AServerThatEndsKeptConnectionsLosesOnePost) {
    TestServer secure(TestServer::Kind::Secure);
    // Answers the first request of a connection, then takes the second and returns, which ends the
    // connection without an answer.
    secure.misbehave("*", [](const Request&, Line& line) {
        line.send("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
        line.receive();  // the next request
    });
    server.reply("/moved", {.status = 307, .headers = {"Location: " + secure.address()}});
    for (const std::string& address : {server.address("/moved"), secure.address()}) {
        std::vector<int> answers;
        for (int i = 0; i < 4; ++i) answers.push_back(answerTo(post(address)).status);
        // The first POST opens a connection, the second goes into the kept one and is lost, as it
        // may have arrived and is not repeated. From then on a kept connection is no longer relied
        // on, so the third and fourth succeed. The direct address loses one again, although the
        // same server had already ended connections behind the redirection.
        EXPECT_EQ(answers, (std::vector{200, 0, 200, 200})) << address;
    }

    // Other servers don't pay for it.
    TestServer other;
    other.reply("*", {});
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(answerTo(post(other.address())).ok());
    // Three POSTs over one connection show that the caution is kept per server and not for the
    // whole client.
    EXPECT_EQ(other.connections(), 1);
}

TEST_F(HttpTest, APostGoesOutOnceWhateverBecomesOfItsKeptConnection) {
    TestServer secure(TestServer::Kind::Secure);
    for (TestServer* each : {&server, &secure}) {
        each->reply("/login", {});
        each->misbehave("/BuyArmy", [](const Request&, Line&) {});
        // The login leaves a kept connection behind, so the purchase goes out on one that has
        // worked before. That is the case in which a client is tempted to send again.
        EXPECT_TRUE(answerTo(post(each->address("/login"))).ok());
        EXPECT_EQ(answerTo(post(each->address("/BuyArmy"))).status, 0);
        EXPECT_EQ(each->timesAsked("/BuyArmy"), 1);
    }

    // It follows a redirection with all that it carries.
    server.answer(
        "/new", [](const Request& request) { return TestServer::Reply{.body = request.method + ' ' + request.body}; });
    // Many clients turn a POST into a GET at 301 and 302. The server echoes method and body, so a
    // change of either would show in the answer.
    for (int status : {301, 302, 307, 308}) {
        server.reply("/moved", {.status = status, .headers = {"Location: /new"}});
        EXPECT_EQ(answerTo(post(server.address("/moved"))).body, "POST 3000 rubies") << status;
    }

    // Nobody reads what goes into a connection that the server has closed before.
    uint16_t port = 0;
    // Port 0 lets the system choose, and the second round takes the same number again. The first
    // server is gone by then, so the connection kept from it is dead when the second POST is sent
    // to that address.
    for (int start = 0; start < 2; ++start) {
        WebServer restarted(port);
        port = restarted.port();
        restarted.reply("*", {});
        EXPECT_TRUE(answerTo(post(restarted.address())).ok());
    }
}

TEST_F(HttpTest, WhatFindsNoServerWaitsForOneAndArrivesOnce) {
    constexpr double moment = 0.3;
    ClosedPort port;
    auto request = post(port.address("/BuyArmy"));
    std::vector<int> answers;
    request->always = [&](const HttpResponse& response) { answers.push_back(response.status); };
    request->retrySeconds = 100;
    request->send();
    // False means that the request is still waiting: a refused connection is no final failure
    // while retrySeconds has not run out.
    EXPECT_FALSE(Director::settle(moment));
    {
        // The server takes the very port that the request keeps trying, so one of its later
        // attempts gets through.
        WebServer late(port);
        late.reply("*", {});
        EXPECT_TRUE(Director::settle(10));
        EXPECT_EQ(answers, std::vector{200});
        // However many attempts were made before, the server has heard one request, as the earlier
        // ones never reached anybody.
        EXPECT_EQ(late.requests().size(), 1);
        EXPECT_EQ(late.requests().at(0).body, "3000 rubies");
    }

    // One that nobody wants any more ends at once, and each within its own time.
    request->send();
    // The server ended with its block, so the second sending finds nobody and waits like the
    // first.
    EXPECT_FALSE(Director::settle(moment));
    request->cancel();
    EXPECT_TRUE(Director::settle(10));
    // The total time of 1 second ends the request though it might go on trying for 100, well
    // within the 10 that settle allows.
    request->totalSeconds = 1;
    request->send();
    EXPECT_TRUE(Director::settle(10));
    // Three sendings gave three answers: 200 from the late server, 0 for the cancelled one and 0
    // for the one that ran out of time.
    EXPECT_EQ(answers, (std::vector{200, 0, 0}));
}

TEST_F(HttpTest, ANetworkThatHasFallenSilentIsWaitedForAsWell) {
    auto port = std::make_unique<ClosedPort>();
    port->fallSilent();
    auto request = post(port->address());
    HttpResponse answer;
    request->onResponse = unowned([&](const HttpResponse& response) { answer = response; });
    // A silent port refuses nothing, so an attempt ends only by this limit. At 0.1 seconds, the
    // 0.5 below leave room for several attempts, and the request must still be waiting after them.
    request->connectSeconds = 0.1f;
    request->retrySeconds = 100;
    request->send();
    EXPECT_FALSE(Director::settle(0.5));

    // The number is read before the port is given up, and the port is given up before the server
    // takes it; in another order the number would be lost or still in use.
    const uint16_t number = *port;
    port = nullptr;
    WebServer server(number);
    server.reply("*", {});
    EXPECT_TRUE(Director::settle(10));
    EXPECT_TRUE(answer.ok());
    EXPECT_EQ(server.requests().size(), 1);
}

TEST_F(HttpTest, APostThatMayHaveArrivedWaitsForNoOtherServer) {
    ClosedPort port;
    auto first = std::make_unique<WebServer>(port);
    first->reply("/login", {});
    first->misbehave("/BuyArmy", [](const Request&, Line& line) { line.waitForEnd(); });
    EXPECT_TRUE(answerTo(post(port.address("/login"))).ok());
    auto request = post(port.address("/BuyArmy"));
    request->retrySeconds = 100;
    // The loop below doesn't turn Director, so the request has to reach the server without its
    // help.
    request->send();
    while (first->timesAsked("/BuyArmy") == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // One connection means that the purchase went over the one kept from the login.
    EXPECT_EQ(first->connections(), 1);
    // Ends the server while the POST is with it unanswered. Nobody can tell whether it took
    // effect, so the request must end within the 10 seconds below instead of trying for 100.
    first = nullptr;
    EXPECT_TRUE(Director::settle(10));
}

TEST_F(HttpTest, EveryFaultOfAServerEndsInOneFailedAnswer) {
    server.misbehave("/silent", [](const Request&, Line& line) { line.waitForEnd(); });
    server.misbehave("/closes", [](const Request&, Line&) {});
    server.misbehave(
        "/stops", [](const Request&, Line& line) { line.send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"); });
    server.misbehave("/babbles", [](const Request&, Line& line) { line.send("whatever\r\n\r\n"); });
    // Without a Content-Length the body ends only with the connection. The loop stops when send
    // fails, that is, once the client has hung up.
    server.misbehave("/endless", [](const Request&, Line& line) {
        line.send("HTTP/1.1 200 OK\r\n\r\n");
        while (line.send(std::string(10000, 'x'))) continue;
    });
    server.misbehave("/endlessHeaders", [](const Request&, Line& line) {
        line.send("HTTP/1.1 200 OK\r\n");
        while (line.send("Name: value\r\n")) continue;
    });
    server.reply("/circle", {.status = 302, .headers = {"Location: /circle"}});
    // A redirection must not lead out of the web to a file of this machine, nor may such an
    // address be asked for directly, as the list below tries too.
    server.reply("/toFile", {.status = 302, .headers = {"Location: file:///etc/hostname"}});

    for (const std::string& address : {
             server.address("/silent"),
             server.address("/closes"),
             server.address("/stops"),
             server.address("/babbles"),
             server.address("/endless"),
             server.address("/endlessHeaders"),
             server.address("/circle"),
             server.address("/toFile"),
             std::string("http://127.0.0.1:1/"),
             std::string("http://no-such-host.invalid/"),
             std::string("file:///etc/hostname"),
             std::string(),
         }) {
        SCOPED_TRACE(address);
        auto request = get(address);
        // The time ends servers that say nothing, and the size those that say too much: the
        // eleventh piece of 10000 bytes goes beyond 100000.
        request->totalSeconds = 0.5;
        request->largestBody = 100000;
        HttpResponse response = answerTo(request);
        // Even "/stops" gives 0, though its server had sent a 200 before it broke off. A status is
        // told only for an answer that came whole.
        EXPECT_EQ(response.status, 0);
        EXPECT_NE(response.error, "");
    }
}

TEST_F(HttpTest, OnlyTrustedServersAreSecure) {
    TestServer secure(TestServer::Kind::Secure);
    TestServer falseOne(TestServer::Kind::FalselySecure);
    secure.reply("*", {.body = "safe"});
    falseOne.reply("*", {.body = "unsafe"});
    EXPECT_EQ(answerTo(get(secure.address())).body, "safe");
    EXPECT_EQ(answerTo(get(falseOne.address())).status, 0);
    // The connection is given up before the request is sent, so the server never learns what was
    // asked.
    EXPECT_EQ(falseOne.requests().size(), 0);

    // A redirection may lead to a secure address, but never back.
    server.reply("/up", {.status = 302, .headers = {"Location: " + secure.address("/arrived")}});
    server.reply("/open", {.body = "open"});
    secure.reply("/down", {.status = 302, .headers = {"Location: " + server.address("/open")}});
    EXPECT_EQ(answerTo(get(server.address("/up"))).body, "safe");
    EXPECT_EQ(answerTo(get(secure.address("/down"))).status, 0);
    // The one request is "/up". Had the client followed "/down" back to the open address, "/open"
    // would make it two.
    EXPECT_EQ(server.requests().size(), 1);
}

TEST_F(HttpTest, WhatMustHappenHappensAlsoForAScreenThatIsGone) {
    server.reply("*", {.delay = 0.05f});
    std::vector<std::string> calls;
    auto screen = make<HttpRequest>();  // any object will do
    auto request = get(server.address());
    request->always = [&](const HttpResponse& response) {
        calls.push_back("always " + std::to_string(response.status));
    };
    // This callback is tied to an object and is dropped with it, while always is tied to none and
    // runs in any case.
    request->onResponse = {screen.get(), [&] { calls.push_back("screen"); }};

    request->send();
    Director::settle();
    EXPECT_EQ(calls, (std::vector<std::string>{"always 200", "screen"}));

    request->send();
    // The screen has to be gone before settle delivers the answer, so its last RefPtr is let go
    // and releaseUnowned run in between.
    screen = nullptr;
    Ref::releaseUnowned();
    Director::settle();
    // Two calls came from the first sending and one, from always, out of the second.
    EXPECT_EQ(calls.size(), 3);
}

TEST_F(HttpTest, ACancelledRequestIsAnsweredOnlyToThoseWhoMustKnow) {
    // The server takes longer than the 5 seconds of settle, so an end in time can come only from
    // the cancelling.
    server.reply("*", {.delay = 20});
    std::vector<int> answers;
    auto request = get(server.address());
    request->always = [&](const HttpResponse& response) { answers.push_back(response.status); };
    request->onResponse = [] { FAIL(); };
    request->send();
    request->cancel();
    EXPECT_TRUE(Director::settle(5));
    EXPECT_EQ(answers, std::vector{0});
}

TEST_F(HttpTest, ADownloadGoesIntoItsFile) {
    std::string content(3'000'000, 'x');
    server.reply("/pack", {.body = content});

    auto request = get(server.address("/pack"));
    request->file = folder / "pack";
    int64_t last = 0, all = 0;
    request->onProgress = unowned([&](int64_t received, int64_t total) {
        EXPECT_GE(received, last);
        last = received;
        all = total;
    });
    HttpResponse response = answerTo(request);
    EXPECT_TRUE(response.ok());
    // What goes into a file is not kept in the body as well.
    EXPECT_EQ(response.body, "");
    EXPECT_EQ(Files::read(folder / "pack"), content);
    EXPECT_GT(last, 0);
    EXPECT_EQ(all, 3'000'000);

    request = get(server.address("/pack"));
    // The folder doesn't exist and is not made for the download, so the file can't be opened. That
    // is told as a fault of the disk, apart from those of the network.
    request->file = folder / "nowhere/pack";
    response = answerTo(request);
    EXPECT_TRUE(response.diskFailed);
    EXPECT_FALSE(response.ok());
}

TEST_F(HttpTest, ADownloadGoesOnWhereTheLastOneBrokeOff) {
    std::string content;
    // Counting up makes the text differ from place to place, so a piece joined at the wrong offset
    // would show; a row of equal letters would hide it.
    for (int i = 0; content.size() < 1'000'000; ++i) content += std::to_string(i) + ' ';
    server.reply("/pack", {.body = content});
    server.disturb("/pack", {.kind = WebServer::Trouble::Kind::CutShort, .amount = 0.3f});
    int64_t last = 0;
    auto request = get(server.address("/pack"));
    request->file = folder / "pack";
    // The limit equals the whole size, so it must allow exactly that much, also when the file is
    // put together from several answers.
    request->largestBody = content.size();
    request->onProgress = unowned([&](int64_t received, int64_t total) {
        // The variable last is not set back between the tries, so received has to include what the
        // file held before, and total has to be the whole size even when just the rest is sent.
        EXPECT_GE(received, last);
        EXPECT_EQ(total, std::ssize(content));
        last = received;
    });
    // An answer breaks off after 0.3 of the content. Three tries bring about 0.9 and fail, and the
    // fourth gets the remaining tenth and ends whole.
    for (bool isWhole : {false, false, false, true}) EXPECT_EQ(answerTo(request).ok(), isWhole);
    EXPECT_EQ(Files::read(folder / "pack"), content);
    EXPECT_EQ(last, std::ssize(content));
}

TEST_F(HttpTest, ABegunFileKeepsWhatIsOfUse) {
    const std::string content = "the beginning and the end";
    server.reply("/rest", {.body = content});
    server.reply("/error", {.status = 503, .body = "sorry"});
    server.misbehave("/refuses", [](const Request&, Line&) {});
    server.misbehave("/knowsNoRest", [&](const Request&, Line& line) {
        line.send("HTTP/1.1 200 OK\r\nContent-Length: 25\r\n\r\n" + content);
    });
    server.misbehave("/otherRest", [&](const Request&, Line& line) {
        // The piece starts at byte 3 and has 22 of the 25 bytes, while a file with "the beginning"
        // needs it from further on. Joined to that file it would give nonsense.
        line.send("HTTP/1.1 206 Partial Content\r\nContent-Length: 22\r\nContent-Range: bytes 3-24/25\r\n\r\n" +
                  content.substr(3));
    });
    struct Case {
        const char* path;
        std::string before;
        bool ok;
        std::string after;
    };
    // A failure that says nothing about the content costs the file its last byte, 13 becoming 12,
    // and keeps the rest. Taking back one byte also leaves a complete file something to ask for. A
    // file longer than the content, a 200 where a rest was asked for, or a rest from another place
    // empties it or removes it, as read gives "" for both.
    for (const Case& each : {Case{"/rest", "the beginning", true, content},
                             {"/rest", content, true, content},
                             {"/rest", content + ", which was longer once", false, ""},
                             {"/rest", "t", true, content},
                             {"/error", "the beginning", false, "the beginnin"},
                             {"/refuses", "the beginning", false, "the beginnin"},
                             {"/knowsNoRest", "the beginning", false, ""},
                             {"/knowsNoRest", "", true, content},
                             {"/otherRest", "the beginning", false, ""}}) {
        SCOPED_TRACE(each.path + each.before);
        auto request = get(server.address(each.path));
        request->file = folder.write("pack", each.before);
        EXPECT_EQ(answerTo(request).ok(), each.ok);
        EXPECT_EQ(Files::read(request->file), each.after);
    }
}

TEST_F(HttpTest, AFullDiskKeepsNothingOfADownload) {
    server.reply("/pack", {.body = std::string(1'000'000, 'x')});
    auto request = get(server.address("/pack"));
    request->file = folder.write("pack", "x");
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Writing beyond the limit raises SIGXFSZ, which would end the whole test program. Ignored, it
    // leaves the write to fail with an error, as on a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit small{.rlim_cur = 300'000, .rlim_max = usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    HttpResponse response = answerTo(request);
    // Set back before the checks, so that nothing written after this comes under the limit.
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_TRUE(response.diskFailed);
    EXPECT_FALSE(response.ok());
    EXPECT_FALSE(Files::exists(request->file));
}

TEST_F(HttpTest, AProxyIsForOtherMachinesOnly) {
    TestServer proxy;
    proxy.reply("*", {.body = "from the proxy"});
    server.reply("/list.json", {.body = "direct"});
    // These variables could exempt addresses from the proxy and so decide the outcome in place of
    // the client.
    unsetenv("no_proxy");
    unsetenv("NO_PROXY");
    setenv("http_proxy", proxy.address().c_str(), 1);
    EXPECT_EQ(answerTo(get(server.address("/list.json"))).body, "direct");
    // The name needs no server of its own, as the proxy gets the request and answers it.
    EXPECT_EQ(answerTo(get("http://far.away/list.json")).body, "from the proxy");
    // The environment belongs to the process, and later tests would go through a proxy that has
    // ended.
    unsetenv("http_proxy");
}
