#include "Classes/battle/StageGuides.h"

#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"

#include <algorithm>

namespace {

constexpr int noGuide = 0;
constexpr int firstDefenceGuide = 681;
/// Here a noble comes to help, at every attempt.
constexpr int reinforcedStage = 15;

constexpr std::array guidedStages{1, 6, 10, reinforcedStage, 20};
/// By chapter.
constexpr std::array<int, guidedStages.size()> stageGuides[] = {
    {0, 612, 0, 0, 0},       {650, 0, 651, 690, 652}, {653, 0, 654, 691, 655},
    {656, 0, 657, 692, 658}, {659, 0, 660, 693, 661}, {662, 0, 663, 694, 664},
    {665, 0, 666, 695, 667}, {803, 0, 804, 0, 805},   {809, 0, 810, 0, 811},
};

int guideOf(BattleMode mode, const CStageInfo& stage) {
    if (mode == BattleMode::DefenceStage)
        return stage.defenceStageId == 1 && stage.clearedDefenceStages == 0 ? firstDefenceGuide : noGuide;
    if (mode != BattleMode::Stage || !stage.isNextStage()) return noGuide;
    auto column = std::ranges::find(guidedStages, stage.stageNumber);
    if (column == guidedStages.end() || stage.chapter < 0 || stage.chapter >= std::ssize(stageGuides)) return noGuide;
    return stageGuides[stage.chapter][column - guidedStages.begin()];
}

}  // namespace

void startStageGuide() {
    const CStageInfo& stage = *game().stageInfo;
    int guide = guideOf(game().battleInfo->battleMode, stage);
    if (game().tutorialInfo->isRunning || guide == noGuide) return;
    if (stage.isNextStage() && stage.stageNumber == reinforcedStage) return game().tutorialInfo->start(guide);
    game().tutorialInfo->startIfDue(guide);
}

bool startGuideAfterStage() {
    constexpr int lastChapter = 8;
    const CStageInfo& stage = *game().stageInfo;
    int guide = stage.clearedStageCount == 10 ? 812 : stage.clearedStageCount == 20 ? 813 : noGuide;
    return stage.chapter == lastChapter && guide != noGuide && game().tutorialInfo->startIfDue(guide);
}

bool isBattleTutorial(int step) {
    constexpr std::array others{505, 509, 512, 517, 522, 526, 529, 532, 611, 613, 614, 619, firstDefenceGuide};
    auto has = [=](const auto& steps) { return std::ranges::find(steps, step) != steps.end(); };
    return step != noGuide && (has(others) || std::ranges::any_of(stageGuides, has));
}
