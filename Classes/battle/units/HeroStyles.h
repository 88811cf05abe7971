#pragma once

/// How a hero goes through his attack list. Most have two rounds of blows in it: the first for afar, and the second
/// for an enemy who stands close.
struct HeroStyle {
    static constexpr int none = -1;
    /// As a step: the last one of his list.
    static constexpr int last = -2;

    /// Where his second round begins and ends; `none` when all his list is one round.
    int firstNearStep = none;
    int lastNearStep = none;
    /// He shouts at these steps: see `HeroLine`.
    int nearVoiceStep = none;
    int farVoiceStep = none;
    float specialSeconds = 0;

    int stepAfter(int step, int stepCount) const;
    /// The step with which he goes on in that round.
    int stepIn(bool nearRound, int step) const;
};

const HeroStyle& styleOfHero(int heroId);
