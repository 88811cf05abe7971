#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/data/state/CGlobalData.h"

#include <optional>
#include <span>

struct PreviewCue;

/// Battles that are shown to a new player: the two sections of the prologue, and the tutorial's show time.
class BattlePreview : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// The tutorial's steps at which the sections run.
    static constexpr int firstSection = 2;
    static constexpr int secondSection = 3;
    /// One frame of each.
    void doPreView();
    void doPreViewSection2();
    /// Hands the stage back to the prologue.
    void doPreViewSkip();
    /// The talk that the section waits for, from 1; 0 while it doesn't.
    int awaitedTalk() const { return isTalking_ ? talkNumber_ : 0; }
    void doTutorialNext();

    /// The screen goes black; then the player gets an army that he can only dream of yet.
    void readyShowTime();
    void setShowTimeData();
    /// The battle is being released: the player gets his own team back, if a show time has taken it.
    void endShowTime();

private:
    void play(std::span<const PreviewCue> cues);
    void doPlayPreView();
    void setTutorialText();
    void nextCue();

    size_t cue_ = 0;
    int talkNumber_ = 1;
    bool isTalking_ = false;
    std::optional<std::pair<CGlobalData::Team, CGlobalData::OpenSlots>> ownTeam_;
};
