#pragma once

/// What the result shows, besides the things in the game state's `stageRewardInfo`.
struct BattleGains {
    int goldGained = 0;
    int expGained = 0;
    int pointChange = 0;  // against another player; negative after a defeat
    int levelBefore = 0;
};
