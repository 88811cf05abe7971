#pragma once

#include "Classes/data/records/Record.h"

#include <array>

// How the player's village defends itself. Screens edit a working copy and compare it with the saved one.

class CHeroFormationInfo : public Record {
public:
    int heroId = 0;
    int plunderTime = 0;  // in seconds
    int wallHP = 0;       // in percent
    int defenseMode = 0;  // 0 at the wall, 1 at the head of the army

    bool operator==(const CHeroFormationInfo& other) const;
    /// The hero that the war office shows, with the lowest values allowed.
    void resetFormationInfo();
};

/// In which order the armies of the defence come into the battle. An entry is a place of the defence team, 0 to 9.
class CArmyFormationInfo : public Record {
public:
    static constexpr int none = -1;

    CArmyFormationInfo() { resetSummonSequence(); }

    std::array<int, 20> summonSequence;

    void resetSummonSequence() { summonSequence.fill(none); }
    void releaseSummonSequence(int slot);
    /// Closes the gaps.
    void resortSummonSequence();
    /// Gives free entries to the armies that are not in it yet, the nobles first.
    void summonMissingArmies();
    /// The same behind the others.
    void applyRandomSummonSequence();
    /// The first free entry, or -1.
    int findSummonSequenceIndex() const;
    bool isReadySummonSequence(int slot) const;
};
