#pragma once

#include "Classes/data/records/battles/CBattleInfo.h"

#include <vector>

// Battles without the way through the war office, for scripts, tests and benchmarks. They change the game state alone:
// no server knows of such a team.

/// Cards of one grade and level. Nobles get their own grade.
struct SampleTeam {
    std::vector<int> armies{6, 9, 2, 13, 12, 29, 35, 501, 502, 505};
    int grade = 2;
    int level = 15;
};

/// In place of the attack team, with all ten places open.
void useSampleTeam(const SampleTeam& team);
/// He becomes the current one.
void useSampleHero(int heroId, int level);

struct SampleBattle {
    BattleMode mode = BattleMode::Stage;
    int chapter = 1;
    int stage = 1;  // or the number of a defence
};
/// Fills the battle record. A player without a team or a hero gets a sample one; an opponent is made up,
/// and both battle skills are at hand against him.
void prepareSampleBattle(const SampleBattle& battle);
/// Pushes the battle that the record describes over the running scene.
void pushBattle();
