/*
 * Starts the game, chat and content servers together and turns one-line orders into troubles for
 * them. An order is split into words and then goes one of three ways: a changed entry in the
 * content server's lists, a refused command of the game server, or a trouble told to all three web
 * servers. Requests are counted over all three, and a count that hasn't moved shows which orders
 * have met nobody yet.
 */
#include "localserver/LocalServers.h"

#include "engine/base/Clock.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <sstream>

namespace {

using Kind = WebServer::Trouble::Kind;

struct Word {
    std::string_view name;
    Kind kind;
    bool hasAmount = false;
};
// An order must carry an amount exactly where this table says so: `delay=2` and `break=2` pass,
// `delay` and `cut=2` don't.
constexpr Word words[] = {
    {"refuse", Kind::Refuse},        {"close", Kind::Close},         {"silence", Kind::Silence},
    {"delay", Kind::Delay, true},    {"status", Kind::Status, true}, {"cut", Kind::CutShort},
    {"break", Kind::CutShort, true}, {"garble", Kind::Garble},
};

// The whole text must be the number: `2s` fails because reading stops before the `s`.
bool readNumber(std::string_view text, auto& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

// `true` becomes a bool and `10` an integer, but `1.5` stays a text, since an integer ends at the
// point.
Value valueOf(const std::string& text) {
    if (text == "true" || text == "false") return text == "true";
    int64_t number = 0;
    return readNumber(text, number) ? Value(number) : Value(text);
}

// 0 stays 0, so that each server finds a free port of its own.
uint16_t next(uint16_t port, int by) { return port ? static_cast<uint16_t>(port + by) : 0; }

}  // namespace

// Members start in the order of their declaration, so the game server has its port, and thus its
// address, before the content server is given it.
LocalServers::LocalServers(const Options& options)
    : game(options.account, options.port),
      chat(next(options.port, 1)),
      content(options.content, game.address(), next(options.port, 2)) {
    for (WebServer* web : {&game.web, &chat.web, &content.web}) web->setClock(Clock::microseconds);
}

bool LocalServers::disturb(std::string_view line) {
    std::istringstream in{std::string(line)};
    std::string where;
    std::string what;
    std::string limit;
    std::string tooMuch;
    in >> where >> what >> limit >> tooMuch;
    int times = 0;
    if (!limit.empty() && (limit[0] != 'x' || !readNumber(std::string_view(limit).substr(1), times))) return false;
    if (what.empty() || !tooMuch.empty()) return false;
    troubles_.push_back({std::string(line), where, timesAsked(where)});

    size_t equals = what.find('=');
    std::string name = what.substr(0, equals);
    bool hasAmount = equals != std::string::npos;
    auto word = std::ranges::find(words, name, &Word::name);
    if (hasAmount && name != "result" && word == std::end(words)) {
        content.change(where, name, valueOf(what.substr(equals + 1)));
        return limit.empty();
    }
    float amount = 0;
    if (hasAmount && !readNumber(std::string_view(what).substr(equals + 1), amount)) return false;
    if (name == "result" && hasAmount) {
        game.refuse(where, static_cast<int>(amount), times);
        return true;
    }
    if (word == std::end(words) || word->hasAmount != hasAmount) return false;
    // Each server gets a copy with its own count: `* delay=2 x1` delays one request at each of the
    // three.
    for (WebServer* web : {&game.web, &chat.web, &content.web}) web->disturb(where, {word->kind, amount, times});
    return true;
}

void LocalServers::endTroubles() {
    for (WebServer* web : {&game.web, &chat.web, &content.web}) web->endTroubles();
    game.endRefusals();
    troubles_.clear();
}

std::vector<std::string> LocalServers::idleTroubles() const {
    std::vector<std::string> lines;
    for (const Told& trouble : troubles_)
        if (timesAsked(trouble.where) == trouble.timesAsked) lines.push_back(trouble.line);
    return lines;
}

int LocalServers::timesAsked(std::string_view where) const {
    return game.web.timesAsked(where) + chat.web.timesAsked(where) + content.web.timesAsked(where);
}

int LocalServers::heldBack() const { return game.web.heldBack() + chat.web.heldBack() + content.web.heldBack(); }
