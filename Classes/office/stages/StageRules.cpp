/*
 * Decides from the player's progress which chapters, stages and hunts are open, which guide the
 * map starts, and what a hunting point costs. The rules build on isStageCleared: reachable means
 * that the stage before is cleared, and a hunt opens with the stage its entry names. Nothing here
 * changes the progress.
 */
#include "Classes/office/stages/StageRules.h"

#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"

#include <algorithm>
#include <climits>

namespace Office {

// The chapter after the last cleared one, held at the last index of the table: with 10 chapters, 2
// gives 3, and 9 stays 9.
int lastOpenChapter(const CStageInfo& progress) {
    return std::min(progress.lastClearedChapter + 1, tables().getChapterDestoryCount() - 1);
}

bool isStageCleared(const CStageInfo& progress, int chapter, int stage) {
    // Pairs compare by chapter first. With lastClearedChapter 1 and clearedStageCount 4, (1, 20)
    // and (2, 4) count as cleared, (2, 5) doesn't.
    return std::pair(chapter, stage) <= std::pair(progress.lastClearedChapter + 1, progress.clearedStageCount);
}

bool isStageReachable(const CStageInfo& progress, int chapter, int stage) {
    // For stage 1 this asks about stage 0, which holds in the current chapter even with nothing
    // cleared there. The table lookup stops at a chapter's end.
    return isStageCleared(progress, chapter, stage - 1) && !tables().getStageDestory(chapter, stage).empty();
}

bool mayOpenStage(const CStageInfo& progress, int chapter, int stage) {
    return isStageReachable(progress, chapter, stage) && (chapter != 0 || stage == progress.clearedStageCount + 1);
}

std::optional<ETutorial> guideOfMap(const CStageInfo& progress) {
    struct Guide {
        int chapter, cleared, id;
    };
    static constexpr Guide guides[] = {
        {0, 4, 606}, {0, 5, 607}, {0, 6, 608},  {0, 7, 609},   //
        {1, 0, 610}, {1, 9, 620}, {1, 14, 696}, {1, 19, 621},  //
        {2, 0, 622}, {2, 9, 623}, {2, 14, 697}, {2, 19, 624},  //
        {3, 0, 625}, {3, 9, 626}, {3, 14, 698}, {3, 19, 627},  //
        {4, 0, 628}, {4, 9, 629}, {4, 14, 699}, {4, 19, 630},  //
        {5, 0, 631}, {5, 9, 632}, {5, 14, 700}, {5, 19, 633},  //
        {6, 0, 634}, {6, 9, 635}, {6, 14, 701}, {6, 19, 636},  //
        {7, 0, 800}, {7, 9, 801}, {7, 19, 802},                //
        {8, 0, 806}, {8, 9, 807}, {8, 19, 808},
    };
    // Both numbers must match exactly: chapter 1 with 9 cleared gives 620, with 10 nothing.
    for (const Guide& guide : guides)
        if (guide.chapter == progress.chapter && guide.cleared == progress.clearedStageCount)
            return ETutorial{guide.id};
    return {};
}

bool isHuntOpen(const CStageInfo& progress, const Value& hunt) {
    return isStageCleared(progress, hunt["OpenChapter"].toInt(), hunt["OpenStage"].toInt());
}

int huntPointPrice(int boughtToday) {
    // Multiplies by two to the power of boughtToday: a base of 10 after three purchases gives 80.
    // The limit is applied while still a double, as casting a value too large for int is
    // undefined.
    double price = std::ldexp(tables().getPrice("StagePointPrice"), boughtToday);
    return static_cast<int>(std::min<double>(price, INT_MAX));
}

}  // namespace Office
