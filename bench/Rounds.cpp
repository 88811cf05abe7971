#include "bench/Measuring.h"
#include "desktop/session/GameSession.h"
#include "engine/base/Census.h"
#include "engine/base/Log.h"

#include <sys/resource.h>

// After 50 rounds of village, office, battle and shop there are as many nodes and textures as after the second, and the
// process has never held 500 MB. That includes the local servers, and the textures, which lie in memory here.

namespace {

constexpr int rounds = 50;
constexpr long mostMegabytes = 500;

long largestMegabytes() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

}  // namespace

int main() {
    setLogSink([](std::string_view) {});
    GameSession session({.account = "Veteran"});
    PreparedFrames frames;
    session.launch();
    bool isPlayed = session.play("include ToTheVillage.play");
    Census afterSecond;
    for (int round = 1; isPlayed && round <= rounds; ++round) {
        isPlayed = session.play("include ARound.play");
        GraphicsDevice::drawFrame();
        if (round == 2) afterSecond = census;
        if (round <= 2 || round % 10 == 0 || census != afterSecond)
            std::printf("Round %2d: %d nodes, %d textures, %ld MB at most\n", round, census.nodes, census.textures,
                        largestMegabytes());
    }
    if (!isPlayed) std::printf("%s\n", session.script().failure().c_str());
    return isPlayed && census == afterSecond && largestMegabytes() < mostMegabytes ? 0 : 1;
}
