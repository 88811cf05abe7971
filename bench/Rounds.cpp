#include "bench/Measuring.h"
#include "desktop/session/GameSession.h"
#include "desktop/session/Round.h"
#include "engine/base/Log.h"

#include <sys/resource.h>

// After 50 rounds of village, office, battle and shop there are as many nodes and textures as after the second, and the
// process has never held 500 MB. That includes the local servers, and the textures, which lie in memory here.
//
// It still rises for a while. The game itself needs no more: what does are the shaders that the software graphics
// library compiles for each mix of textures, up to a limit of its own, the gaps that unpacked pictures leave between
// other memory, and the local servers' list of requests.

namespace {

constexpr int rounds = 50;
constexpr long mostMegabytes = 500;

long largestMegabytes() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

int fail(GameSession& session) {
    std::printf("%s\n", session.script().failure().c_str());
    return 1;
}

}  // namespace

int main() {
    setLogSink([](std::string_view) {});
    GameSession session({.account = "Regular"});
    PreparedFrames frames;
    session.launch();
    std::optional<Census> counted, afterSecond;
    if (!session.play("include ToTheVillage.play")) return fail(session);
    for (int round = 1; round <= rounds; ++round) {
        counted = playRound(session);
        if (!counted) return fail(session);
        GraphicsDevice::drawFrame();
        if (round == 2) afterSecond = counted;
        if (round == 2 || round % 10 == 0 || counted != afterSecond)
            std::printf("Round %2d: %d nodes, %d textures, %ld MB at most\n", round, counted->nodes, counted->textures,
                        largestMegabytes());
    }
    return counted == afterSecond && largestMegabytes() < mostMegabytes ? 0 : 1;
}
