/*
 * Keeps the queue of waiting guides and moves the running tutorial from entry to entry.
 * `setTutorial` is called over and over: without an overlay on the village it makes one for the
 * next entry, and with one it only keeps that in reach. The place lies in `tutorialInfo`, where
 * `stepPhase` is already one past the entry on the screen. So closing an overlay leads on, and
 * repeating it means setting the counter back. A blocker covers the village in the gaps until
 * `endTutorial` removes it.
 */
#include "Classes/onboarding/tutorial/CTutorialManager.h"

#include "Classes/battle/StageGuides.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/onboarding/tutorial/BattleLessons.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "Classes/village/scene/kelMorEffectLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace {

constexpr int overlayTag = kelMorGameScene::tutorialTag;
constexpr int blockerTag = kelMorGameScene::tutorialBlockerTag;

CTutorialInfo& tutorial() { return *game().tutorialInfo; }
kelMorGameScene* village() { return game().gameScene; }

/// It keeps the player's fingers off the village between two overlays as well.
CNoneInteractionLayer& blocker() {
    // Made on demand, also after `endTutorial` has removed it. There must be a village, so callers
    // check that first.
    if (!village()->childByTag(blockerTag)) {
        auto created = CNoneInteractionLayer::create();
        created->setName("TutorialBlocker");
        village()->addChild(created, blockerTag, blockerTag);
    }
    return *village()->child<CNoneInteractionLayer>(blockerTag);
}

/// Its title would lie behind the talk.
bool isNewAgeAnnounced() {
    const Node* show = game().effectLayer;
    return show && !show->children().empty();
}

void showNextEntry() {
    auto layer = CTutorialLayer::create();
    // The overlay needs its place on the village before `setData`, since an end entry already
    // removes it within that call.
    village()->addChild(layer, overlayTag, overlayTag);
    // Counts on before the entry is drawn: a phase of 3 shows entry 3 and leaves 4.
    layer->setStep(tutorial().stepPhase++);
    layer->setData(tutorial().step);
    logLine("id:%d, stpe:%d", tutorial().step, tutorial().stepPhase);
}

}  // namespace

CTutorialManager* CTutorialManager::getInstance() { return Singleton<CTutorialManager>::get(); }

// ---- The guides that wait

void CTutorialManager::addTutorial(ETutorial guide) {
    if (std::ranges::count(waiting_, guide) == 0) waiting_.push_back(guide);
}

void CTutorialManager::addTutorialOnce(ETutorial guide) {
    const int number = static_cast<int>(guide);
    if (!CTutorialInfo::isDue(number)) return;
    // The mark is cleared when the guide is queued, not when it is shown, so a second call adds
    // nothing.
    CTutorialInfo::setDue(number, false);
    addTutorial(guide);
}

static bool explainsLevel(ETutorial guide) {
    return (guide >= ETutorial::Level8 && guide <= ETutorial::Level15) || guide == ETutorial::Level20;
}

// The queue keeps its order. With Level9 before Shop, `Covered` answers Shop while Level9 goes on
// waiting.
ETutorial CTutorialManager::getTutorial(Buttons ofVillage) const {
    auto first = std::ranges::find_if(
        waiting_, [=](ETutorial guide) { return ofVillage == Buttons::InSight || !explainsLevel(guide); });
    return first == waiting_.end() ? ETutorial::None : *first;
}

void CTutorialManager::removeTutorial(ETutorial guide) { std::erase(waiting_, guide); }

// ---- The one that runs

CTutorialLayer* CTutorialManager::overlay() {
    return village() ? village()->child<CTutorialLayer>(overlayTag) : nullptr;
}

void CTutorialManager::setTutorial() {
    // Blocks first, so that an early return leaves the village covered; further down an open mark
    // can lift this again.
    if (village()) blocker().setIgnoreInteraction(true);
    if (isBattleTutorial(tutorial().step)) return advanceBattleLesson();
    if (!village() || !tutorial().isRunning) return;
    // A victory in the sixth stage leads past all steps.
    if (ETutorial{tutorial().step} > ETutorial::None) return endTutorial();

    if (!overlay() && isNewAgeAnnounced()) return;
    if (!overlay()) showNextEntry();
    CTutorialLayer* shown = overlay();
    // Must return before `blocker()` is called again, which would create anew what `endTutorial`
    // has just removed.
    if (!shown) return;  // that entry was the end
    blocker().setIgnoreInteraction(shown->getSwallowTouch());
    shown->stayInReach();
    if (offersSkip(tutorial().step, tutorial().stepPhase)) drawSkipButton(*shown);
}

void CTutorialManager::interruptTutorial() {
    // Sets the counter back by one: with entry 3 shown it stands at 4, and returns to 3.
    CTutorialLayer* shown = overlay();
    // One that is leaving is hidden, and still has its move to make.
    if (shown && !shown->isLeaving()) jumpToEntry(shown->entry());
}

void CTutorialManager::jumpToEntry(int entry) {
    tutorial().stepPhase = entry;
    // Removes the overlay without `closeLayer`, so its `done_` does not run.
    if (CTutorialLayer* shown = overlay()) shown->removeFromParent();
}

void CTutorialManager::moveTutorial(int step, int entry) {
    // Has to come before `goTo`, while `step` still names the guide that is being left.
    removeTutorial(ETutorial{tutorial().step});
    tutorial().goTo(step);
    tutorial().stepPhase = entry;
    tutorial().saveStep();
}

// The overlay is not touched here; `CTutorialLayer` closes itself after this call.
void CTutorialManager::endTutorial() {
    tutorial().isRunning = false;
    removeTutorial(ETutorial{tutorial().step});
    if (village()) village()->removeChildByTag(blockerTag);
}
