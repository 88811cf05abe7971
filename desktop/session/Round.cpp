/*
 * Plays the round, then watches 3600 frames and keeps the least nodes and the least textures
 * separately, so the two may come from different frames.
 */
#include "desktop/session/Round.h"

#include "desktop/session/GameSession.h"

#include <algorithm>

std::optional<Census> playRound(GameSession& session) {
    constexpr int framesWatched = 60 * 60;
    if (!session.play("include ARound.play")) return std::nullopt;
    Census least = census;
    for (int frame = 0; frame < framesWatched; ++frame) {
        session.game().frame();
        least = {std::min(least.nodes, census.nodes), std::min(least.textures, census.textures)};
    }
    return least;
}
