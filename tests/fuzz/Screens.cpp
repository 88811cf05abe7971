// What the screens make of answers that can be read, but say what no sound server would: a restless player goes on
// while numbers, texts and lists in them are twisted. Only a crash, a sanitizer's report or a hang counts: a game with
// such an account may lack pictures, and differ from its server.
//
//     fuzz_Screens SECONDS [FIRST RUN]

#include "Classes/net/wire/Packing.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"

#include <unistd.h>

#include <atomic>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <random>

namespace {

class Twister {
public:
    /// One answer of so many is twisted.
    Twister(uint32_t seed, int rarity) : rarity_(rarity), dice_(seed) {}

    /// Of one answer, as the game gets it.
    std::string twist(const std::string& body) {
        Value envelope = readJson(body);
        if (envelope["rc"].toInt() != 0 || !oneIn(rarity_)) return body;
        if (envelope.has("MSG"))
            envelope.set("MSG", toBase64(twistRecord(fromBase64(envelope["MSG"].text()).value_or(""))));
        else if (envelope.has("msg"))
            envelope.set("msg", EncodePacket(writeJson(twisted(
                                    readJson(DecodePacket(envelope["msg"].text()).value_or("")), mostChanges()))));
        return writeJson(envelope);
    }

private:
    bool oneIn(int chance) { return below(chance) == 0; }
    int below(int end) { return static_cast<int>(dice_() % static_cast<uint32_t>(end)); }
    int mostChanges() { return 1 << below(6); }

    std::string twistRecord(std::string record) {
        if (record.empty()) return record;
        for (int changes = mostChanges(); changes > 0; --changes) {
            constexpr uint8_t bytes[] = {0, 1, 0x7F, 0x80, 0xFF};
            const size_t at = dice_() % record.size();
            record[at] = static_cast<char>(oneIn(3) ? below(256) : bytes[below(std::size(bytes))]);
        }
        return record;
    }

    /// About one value of so many is another.
    Value twisted(Value value, int rarity) {
        if (value.isMap()) {
            Value result = value;
            for (const auto& [key, part] : value.entries())
                oneIn(8 * rarity) ? result.erase(key) : result.set(key, twisted(part, rarity));
            return result;
        }
        if (value.isList()) {
            std::vector<Value> items;
            for (const Value& item : value.items())
                for (int times = oneIn(4 * rarity) ? below(40) : 1; times > 0; --times)
                    items.push_back(twisted(item, rarity));
            return Value::listOf(std::move(items));
        }
        if (!oneIn(rarity)) return value;
        constexpr int64_t numbers[] = {0, -1, 1, 2, 7, 100, 255, 256, 65'536, INT_MAX, INT_MIN, INT64_MAX, INT64_MIN};
        if (value.isNumber() || (value.isText() && oneIn(4))) return numbers[below(std::size(numbers))];
        const std::string texts[] = {
            "",         "%s%n%d", "<b><size=99999>{",    "99999999999999999999", "2024-99-99 99:99:99",
            "\xFF\xFE", "ID_",    std::string(3000, 'W')};
        return texts[below(std::size(texts))];
    }

    const int rarity_;
    std::minstd_rand dice_;
};

constexpr const char* accounts[] = {"Veteran",     "GuildMaster", "Regular",  "Champion",
                                    "GuildTrader", "Shopper",     "Attacked", "Smith"};
constexpr unsigned longestRun = 300;  // seconds, under the sanitizers

void run(uint32_t number) {
    alarm(longestRun);
    GameSession session({.account = accounts[number % std::size(accounts)], .out = "build/fuzz/Screens"});
    GameServer& server = session.servers().game;
    Twister twister(number, 2 << number % 4);
    std::atomic<bool> twists = false;
    server.web.answer("*", [&](const WebServer::Request& request) {
        WebServer::Reply reply = server.answer(request);
        if (twists) reply.body = twister.twist(reply.body);
        return reply;
    });
    session.launch();
    session.play("allow *\ninclude ToTheTitle.play");
    twists = number % 3 == 0;  // also the account
    session.play("include LogIn.play");
    twists = true;
    session.play(formatted("random %d 400 troubled", number));
    std::printf("run %u: %s\n", number, session.script().failure().substr(0, 400).c_str());
    std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
    if (!std::getenv("LOG")) setLogSink([](std::string_view) {});
    const std::time_t end = std::time(nullptr) + (count > 1 ? std::atoi(arguments[1]) : 60);
    for (uint32_t number = count > 2 ? std::atoi(arguments[2]) : 1; std::time(nullptr) < end; ++number) {
        std::printf("run %u begins\n", number);
        std::fflush(stdout);
        run(number);
    }
}
