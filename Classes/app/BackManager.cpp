/*
 * Keeps a list of what is open, the newest at the end, and reads from that end what the back key
 * should close. A screen adds a bare code, a pop-up a code with a weak pointer to itself, which
 * `forget` takes out as the pop-up leaves. Apart from the list stand the reasons to ignore the
 * key: two flags, a countdown and the nodes that lock it. `ignoresKey` puts them together.
 */
#include "Classes/app/BackManager.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/VillageStatus.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <ranges>

BackManager::BackManager() : level(VillageStatus::Nothing), returnStatus(VillageStatus::Nothing) {}
BackManager::~BackManager() = default;

BackManager* BackManager::getShared() { return Singleton<BackManager>::get(); }

// ---- What is open

void BackManager::pushSubSeq(BackCode code) { open_.push_back({code, nullptr}); }

void BackManager::pushUnlessOnTop(BackCode code) {
    if (checkSubSeq() != code) pushSubSeq(code);
}

BackCode BackManager::checkSubSeq() const { return open_.empty() ? BackCode::None : open_.back().code; }

void BackManager::deleteSubSeq() {
    if (!open_.empty()) open_.pop_back();
}

bool BackManager::deleteSubSeq(BackCode code) {
    if (checkSubSeq() != code) return false;
    deleteSubSeq();
    return true;
}

void BackManager::deletePopupSubSeq() {
    constexpr int lastScreenCode = 10000;
    // The search runs from the top down and passes over screens, whose codes are at most 10000.
    auto last = std::find_if(open_.rbegin(), open_.rend(),
                             [](const Open& open) { return static_cast<int>(open.code) > lastScreenCode; });
    // `base()` points one past the element that was found, hence the step back. With the codes 5,
    // 10001 and 7 the search stops at 10001, its base is the 7, and the 10001 is erased.
    if (last != open_.rend()) open_.erase(std::prev(last.base()));
}

void BackManager::pushPopup(Popup* popup, BackCode code) {
    // Keeps a pop-up from standing in the list twice. It also lifts the lock on this pop-up, so a
    // caller that wants the lock must set it after registering.
    forget(popup);
    open_.push_back({code, popup});
}

Popup* BackManager::topPopup() const {
    for (const Open& open : std::views::reverse(open_))
        if (open.popup) return open.popup;
    return nullptr;
}

Popup* BackManager::uncoveredPopup() const {
    // Looks at the last entry alone, where `topPopup` searches on below it.
    Popup* popup = open_.empty() ? nullptr : open_.back().popup.get();
    return popup && popup->isRunning() ? popup : nullptr;
}

void BackManager::removePopup() {
    if (Popup* popup = topPopup()) popup->close();
}

bool BackManager::checkPopupSubSeq() const {
    return std::ranges::any_of(open_, [](const Open& open) { return open.code == BackCode::Alert; });
}

void BackManager::forget(const Popup* popup) {
    if (abortPopup_ == popup) aborted = false;
    unlock(popup);
    // An entry without a pointer is a screen's code, or a pop-up's that no longer exists. The
    // first test leaves it alone even when `popup` is null.
    std::erase_if(open_, [popup](const Open& open) { return open.popup && open.popup.get() == popup; });
}

void BackManager::clearSubSeqAndPopupNode() { open_.clear(); }

void BackManager::initVal() {
    clearSubSeqAndPopupNode();
    level = VillageStatus::Nothing;
    locked = false;
}

// Goes further than `initVal`, which leaves the locking nodes, the delay and the aborted state as
// they are.
void BackManager::reset() {
    initVal();
    lockingNodes_.clear();
    returnStatus = VillageStatus::Nothing;
    aborted = false;
    repeatGuard = false;
    delay_ = 0;
}

// ---- When the key does nothing

/// The village below a battle keeps its loading screen, which doesn't lock the battle.
bool BackManager::ignoresKey() const {
    return locked || repeatGuard || delay_ > 0 ||
           std::ranges::any_of(lockingNodes_, [](Node* node) { return node && node->isRunning(); });
}

void BackManager::doBackDelay2(float seconds) {
    // A shorter delay doesn't cut a longer one: with 0.5 seconds left, a call for 0.2 leaves 0.5.
    delay_ = std::max(delay_, seconds);
    Director::schedule(this, "delay", 0, [this](float passed) {
        delay_ -= passed;
        if (delay_ <= 0) Director::unschedule(this, "delay");
    });
}

void BackManager::lockFor(Node* node) { lockingNodes_.push_back(node); }

void BackManager::unlock(const Node* node) {
    // Uses the occasion to drop nodes that no longer exist.
    std::erase_if(lockingNodes_, [node](const auto& locking) { return !locking.get() || locking.get() == node; });
}

void BackManager::abortFor(Popup* popup) {
    aborted = true;
    abortPopup_ = popup;
    lockFor(popup);
}

// ---- The village

void BackManager::checkBackStatus() {
    if (returnStatus == VillageStatus::HeroManager || returnStatus == VillageStatus::ArmyManager)
        game().PushStatus(returnStatus);
    // Cleared in either case, so that one visit to the shop leads back only once.
    returnStatus = VillageStatus::Nothing;
}

// ---- Messages

void BackManager::showExitPop() {
    if (checkSubSeq() != BackCode::None) return;
    CPopupManager::getInstance()->showExitPopup(localizable("BackManager_003"), localizable("BackManager_002"));
}

void BackManager::showNetworkErrorPop(Utility::EAlertType type, std::string_view message) {
    CPopupManager::getInstance()->showAbortPopup(type, message);
}
