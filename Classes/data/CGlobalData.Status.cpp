/*
 * Keeps the queue of what the village is to do next, and passes on news, notices and usage
 * reports. PushStatus sorts a status by its kind into currentStatus, the queue or both, and
 * popStatus takes one out per call. The setters for post and chat store a flag and then tell
 * listeners. noticePopupAction ends in the same queue unless notices are deferred.
 */
#include "Classes/data/CGlobalData.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/data/AccountRecords.h"
#include "Classes/net/CWebClient.h"
#include "device/ActivityCalls.h"
#include "engine/scene/Events.h"
#include "engine/scene/Node.h"

void CGlobalData::PushStatus(VillageStatus status, InQueue place) {
    // The first group only becomes currentStatus and is never queued. LevelUp, NewAge and
    // NewBuildings do both. The two building statuses set the level of BackManager and are queued,
    // and the rest are only queued.
    switch (status) {
        case VillageStatus::BackToVillage:
            // Resets BackManager and then falls through to be stored like the rest of its group.
            BackManager::getShared()->initVal();
            [[fallthrough]];
        case VillageStatus::PlaceBuilding:
        case VillageStatus::Nothing:
        case VillageStatus::ClosePopup:
        case VillageStatus::ShowMap:
        case VillageStatus::Fire:
        case VillageStatus::AttackReport:
        case VillageStatus::Busy:
            currentStatus = status;
            return;
        case VillageStatus::LevelUp:
        case VillageStatus::NewAge:
        case VillageStatus::NewBuildings:
            currentStatus = status;
            break;
        case VillageStatus::BuildingBar:
        case VillageStatus::BuildingDetail:
            BackManager::getShared()->level = status;
            break;
        default:
            break;
    }
    // With A and B waiting, C placed First is popped next; otherwise it comes after B.
    statusQueue_.insert(place == InQueue::First ? statusQueue_.begin() : statusQueue_.end(), status);
}

VillageStatus CGlobalData::popStatus() {
    // PushStatus never queues Nothing, so this answer means that the queue is empty.
    if (statusQueue_.empty()) return VillageStatus::Nothing;
    VillageStatus first = statusQueue_.front();
    statusQueue_.erase(statusQueue_.begin());
    return first;
}

void CGlobalData::removeParentToNode(Node* node) {
    // Null is accepted and does nothing.
    if (node) node->removeFromParent();
}

void CGlobalData::setNewPost(bool isNew) {
    // Set before the post, so a listener that reads the flag finds the new value. setNewChat keeps
    // the same order.
    newPost_ = isNew;
    Notifications::post("NotificationCenter_UpdatePostNoticeIcon");
}

void CGlobalData::setNewChat(bool isNew) {
    newChat_ = isNew;
    Notifications::post("NotificationCenter_UpdateChatNoticeIcon");
}

void CGlobalData::showNoticePopup() {
    int package = CWebClient::getInstance()->appPackageType;
    // Packages 7 and 10 never show the popup.
    bool hasAdvertising = package != 7 && package != 10;
    // Steps 502 to 514, both included, count as tutorial even when isRunning is false.
    bool inTutorial = tutorialInfo->isRunning || (tutorialInfo->step >= 502 && tutorialInfo->step <= 514);
    if (noticeAllowed && hasAdvertising && !inTutorial) adbrix_showPopup();
    // Happens whether or not the popup was shown.
    GameStatus = G_STATUS_LOADING;
}

void CGlobalData::noticePopupAction(std::string_view action) {
    if (action != "shop_event") return;
    // While notices are deferred the wish is only remembered in a flag, and nothing enters the
    // queue.
    if (noticeDeferred)
        shopNoticePending = true;
    else
        PushStatus(VillageStatus::ShopEvents);
}

void CGlobalData::ga_send_view(std::string_view screen) const { ga_sendView(screen); }

void CGlobalData::ga_send_event(std::string_view category, std::string_view action, std::string_view label) const {
    ga_sendEvent(category, action, label);
}
