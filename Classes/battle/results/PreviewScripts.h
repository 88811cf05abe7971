#pragma once

#include <span>

class kelMorBattleScene;

/// One moment of a battle that is only shown.
struct PreviewCue {
    using Deed = void (*)(kelMorBattleScene& battle);
    static constexpr float atOnce = -1;

    /// Waits until the player has tapped through the next talk; nothing else counts then.
    bool talks = false;
    /// In each of its frames.
    Deed meanwhile = nullptr;
    /// From this second on the fight goes on; otherwise the units only idle.
    float fightsFrom = 1e9;
    float seconds = atOnce;
    Deed then = nullptr;
};

std::span<const PreviewCue> firstPreviewSection();
std::span<const PreviewCue> secondPreviewSection();
