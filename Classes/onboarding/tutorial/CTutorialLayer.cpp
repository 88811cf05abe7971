/*
 * Draws one entry of a tutorial and stays until the player or a timer has ended it. `setData`
 * loads the step's entries and `drawViewNPC` chooses the drawing by the entry's type. Talks, marks
 * and effects end through their own handlers, and the rest wait for a touch in `onTouchEnded`. The
 * ends meet in `closeLayer`, reached directly or later through `closeSoon`; meanwhile `isLeaving_`
 * keeps a touch from ending the entry a second time. `CTutorialManager` is told of a new step or
 * of the end before the overlay is removed.
 */
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include "Classes/Components/Popup/attendance/CAttendanceRewardPopupLayer.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/TalkBox.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Menu.h"

#include <algorithm>

namespace {

enum class EntryType : int { Talk = 1, Close = 2, TouchMark = 3, Pause = 4, Unlock = 6, Picture = 7, End = 9 };

constexpr int firstStep = 501, lastStep = 908;
constexpr int tutorialOver = 9999;  // for the server

EntryType typeOf(const Value& entry) { return EntryType{entry["type"].toInt()}; }

/// The others wait for any touch.
bool hasOwnEnd(EntryType type) {
    using enum EntryType;
    return type == Talk || type == Close || type == TouchMark || type == Pause || type == Unlock;
}

/// These guides have no entry for their end.
bool endsByTouch(int step, int entry) {
    // Each pair is a step and the first entry at which a touch may end it: in step 906 entry 5
    // does not count yet, entry 6 does.
    static constexpr std::pair<int, int> fromEntry[] = {{905, 2}, {906, 6}, {907, 2}, {908, 1}};
    return std::ranges::any_of(fromEntry, [=](auto guide) { return guide.first == step && entry >= guide.second; });
}

void showFirstPresent() {
    using Calendar = RewardLayer::CAttendanceRewardPopupLayer;
    auto calendar = Calendar::create(Calendar::AcceptToday::Yes, Calendar::ViewState::Normal);
    // The rewards wait until the calendar is closed, so that the two do not lie over each other.
    calendar->setCloseCallback([] {
        adbrix_showPopup();
        game().PushStatus(VillageStatus::LevelUpRewards);
    });
    calendar->show(Director::runningScene());
}

void placeFirstNoble() {
    constexpr int nobleId = 501, slot = 6;
    auto noble = std::ranges::find(game().armyList, nobleId, &CArmyData::armyId);
    // The player may not own this army; then the slot stays as it is.
    if (noble == game().armyList.end()) return;
    (*noble)->attackSlot = slot;
    // Slots count from 1 and the array from 0, so slot 6 is index 5.
    game().attackArmySlots[slot - 1] = *noble;
    (*noble)->updateArmy();
}

}  // namespace

bool CTutorialLayer::init() {
    setName("TutorialLayer");
    setTouchEnabled(true);
    return true;
}

// ---- Its entry

void CTutorialLayer::setData(int step, Callback<void()> done) {
    step_ = step;
    done_ = std::move(done);
    // Outside 501 to 908 nothing is loaded or drawn. With no entries to show, the next touch ends
    // the tutorial in `onTouchEnded`.
    if (step < firstStep || step > lastStep) return;
    entries_ = tables().getTutorialVectorData(step);
    drawViewNPC();
}

void CTutorialLayer::setPreView(int step, int entry, Callback<void()> done) {
    step_ = step;
    entry_ = entry;
    done_ = std::move(done);
    entries_ = tables().getTutorialVectorData(step);
    drawTalkBoxGuide();
}

const Value& CTutorialLayer::shownEntry() const { return entries_[entry_]; }

void CTutorialLayer::drawViewNPC() {
    const Value& entry = shownEntry();
    const Vec2 place{entry["x"].toFloat(), entry["y"].toFloat()};
    // A type without a case here, such as 5, draws nothing. `hasOwnEnd` is false for it too, so a
    // touch closes it.
    switch (typeOf(entry)) {
        case EntryType::Talk:
            return drawTalkBoxGuide();
        case EntryType::Close:
            return closeSoon();
        case EntryType::TouchMark:
            return drawTouchMark(place);
        case EntryType::Pause:
            return translateTutorialStep();
        case EntryType::Unlock:
            return drawUnlockEffect(place);
        case EntryType::Picture:
            return drawGuideOn(entry["image"].text());
        case EntryType::End:
            return drawEnd();
    }
}

void CTutorialLayer::drawTalkBoxGuide() {
    addChild(TalkBox::create(shownEntry()["communications"], {this, &CTutorialLayer::didTalk}));
}

void CTutorialLayer::didTalk() {
    constexpr int ritualStep = 533, itsLastTalk = 11;
    // This talk does not lead to the next entry but to entry 1 of step 534;
    // `translateTutorialState` closes the overlay itself.
    if (step_ == ritualStep && entry_ == itsLastTalk) return translateTutorialState(0, ritualStep + 1);
    closeLayer();
}

void CTutorialLayer::drawEnd() {
    constexpr int farewellStep = 523, nobleStep = 538;
    CTutorialManager::getInstance()->endTutorial();
    closeLayer();
    kelMorGameScene* village = game().gameScene;
    if (!village) return;
    // `step_` is read after the overlay has left its parent; `showNextEntry` still holds a
    // reference to it. The gifts hang on the request's callback.
    CWebClient::ask(village, [step = step_] {
        if (step == farewellStep) showFirstPresent();
        if (step == nobleStep) placeFirstNoble();
    })->UpdateTutorialStep(tutorialOver);
}

// ---- Being seen and touched

void CTutorialLayer::stayInReach() {
    // `setTutorial` calls this again and again, so a leaving overlay stays hidden even if
    // something has shown it meanwhile.
    if (isLeaving_) return setVisible(false);
    if (!swallows_) return;
    setVisible(true);
    _enableButtons(this, true);
}

void CTutorialLayer::hideView() {
    for (Node* part : std::initializer_list<Node*>{this, mask_, ring_, arrow_})
        if (part) part->setVisible(false);
}

void CTutorialLayer::showView() {
    for (Node* part : std::initializer_list<Node*>{this, mask_, ring_, arrow_})
        if (part) part->setVisible(true);
}

bool CTutorialLayer::onTouchBegan(Touch&) {
    logLine("CTutorialLayer::onTouchBegan : %d", swallows_);
    return swallows_;
}

void CTutorialLayer::onTouchEnded(Touch&) {
    constexpr int endedByTouch = 1, guildGuide = 906;
    // A ring has its own handler, and a leaving overlay has its end scheduled already.
    if (isLeaving_ || ring_) return;
    // Must come before `shownEntry`, which does not check the index. With 7 entries, 0 to 6, entry
    // 7 ends the tutorial here.
    if (entry_ >= std::ssize(entries_.items())) {
        CTutorialManager::getInstance()->endTutorial();
        return closeLayer();
    }
    const bool heedsTouch = shownEntry()["touch_type"].toInt() == endedByTouch;
    if (heedsTouch && endsByTouch(step_, entry_)) {
        CTutorialManager::getInstance()->endTutorial();
        CTutorialInfo::setDue(step_, true);
        if (step_ == guildGuide) CWebClient::getInstance()->UpdateTutorialStep(tutorialOver);
        return closeLayer();
    }
    // Entry 2 of these two steps closes on a touch even if its type would wait for an end of its
    // own.
    const bool showsBattleButton = heedsTouch && (step_ == 505 || step_ == 522) && entry_ == 2;
    if (showsBattleButton || !hasOwnEnd(typeOf(shownEntry()))) closeLayer();
}

// ---- Its end

void CTutorialLayer::closeLayer() {
    _enableButtons(this, false);
    setTouchEnabled(false);
    // `done_` is emptied before it runs, so a callback that leads back here can't run it twice.
    // The overlay still has its parent at this point.
    std::exchange(done_, {})();
    logText("remove CTutorialLayer!");
    removeFromParent();
}

// The removal is put off, so that the handler that asked for it can finish first.
void CTutorialLayer::closeSoon() {
    isLeaving_ = true;
    Director::runLater(this, &CTutorialLayer::closeLayer);
}

// The step's counter needs no change: `showNextEntry` has already moved it on, and closing is
// enough to bring the next entry.
void CTutorialLayer::translateTutorialStep(float delay) {
    isLeaving_ = true;
    callAfter(delay, this, &CTutorialLayer::closeSoon);
}

// The move is made after the delay. Until then the manager still has the old step, which is why
// `interruptTutorial` leaves such an overlay alone.
void CTutorialLayer::translateTutorialState(float delay, int step, int entry) {
    isLeaving_ = true;
    callAfter(delay, this, [this, step, entry] {
        CTutorialManager::getInstance()->moveTutorial(step, entry);
        closeSoon();
        game().SaveCache();
    });
}
