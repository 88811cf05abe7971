/*
 * Decides what the village does next and shows short messages. PushStatus either changes
 * currentStatus at once, lines a status up in statusQueue_, or does both; popStatus hands out the
 * front entry once building placement, open windows and the tutorial allow it. An entry that is
 * held back stays in front and blocks those behind it. The answer to an advertisement enters the
 * same queue. The rest stores flags and tells listeners about them, or passes calls on to the
 * device.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "device/ActivityCalls.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"

// With A and B waiting, pushing C with InQueue::First gives C, A, B. The place has no effect on
// the statuses that return before the insert.
void CGlobalData::PushStatus(VillageStatus status, InQueue place) {
    // This has to come before the switch, which may overwrite currentStatus and so lose the sign
    // that a return to the village was under way.
    if (currentStatus == VillageStatus::BackToVillage) returnPending = true;
    switch (status) {
        case VillageStatus::BackToVillage:
            backKey().initVal();
            [[fallthrough]];
        case VillageStatus::PlaceBuilding:
        case VillageStatus::Nothing:
        case VillageStatus::ClosePopup:
        case VillageStatus::ShowMap:
        case VillageStatus::Fire:
        case VillageStatus::AttackReport:
        case VillageStatus::Busy:
            // These take effect at once and skip the queue.
            currentStatus = status;
            return;
        // These end what the village is doing, and wait for their turn like the others.
        case VillageStatus::LevelUp:
        case VillageStatus::NewAge:
        case VillageStatus::NewBuildings:
        case VillageStatus::Release7:
        case VillageStatus::Release59:
        case VillageStatus::Release162:
        case VillageStatus::Release901:
        case VillageStatus::Skip37:
        case VillageStatus::Skip92:
            currentStatus = status;
            break;
        case VillageStatus::Ritual:
        case VillageStatus::BuildingDetail:
            backKey().level = status;
            break;
        default:
            break;
    }
    statusQueue_.insert(place == InQueue::First ? statusQueue_.begin() : statusQueue_.end(), status);
}

// Nothing can mean an empty queue or a front entry that must wait, so the caller has to ask again
// later.
VillageStatus CGlobalData::popStatus() {
    if (statusQueue_.empty()) return VillageStatus::Nothing;
    VillageStatus first = statusQueue_.front();
    // Whoever holds a building in his hand puts it down first.
    if (worldLayer && worldLayer->placement().isPlacing() && first != VillageStatus::StartPlacement)
        return VillageStatus::Nothing;
    // They come by the clock, and would open below a window and take that one's buttons away.
    const BackCode open = backKey().checkSubSeq();
    const bool byTheClock = first == VillageStatus::LevelUp || first == VillageStatus::AgeUp;
    // BuildingWork is the one window these two may open over.
    if (byTheClock && open != BackCode::None && open != BackCode::BuildingWork) return VillageStatus::Nothing;
    // From here on the status is used up, so a ShopEvents that arrives in a lesson is dropped and
    // not postponed.
    statusQueue_.erase(statusQueue_.begin());
    // An advertisement leads there. The lesson would go on below it.
    if (first == VillageStatus::ShopEvents && isInLesson()) return VillageStatus::Nothing;
    return first;
}

void CGlobalData::NoticeMessage(std::string_view text, NoticePlace place) {
    constexpr int noticeTag = 99'997;
    constexpr int noticeZ = 100'001;  // above the calendar, whose cards tell their presents by a notice
    Node* scene = Director::runningScene();
    if (!scene) return;
    // The tag finds the previous notice, so a new one replaces it instead of lying on top.
    scene->removeChildByTag(noticeTag);

    auto label = Label::create(text, CLocalizable::getInstance()->font(), 26, {700, 0}, Align::Center, AlignV::Center);
    Size size{label->width() + 50, label->height() + 50};
    float height = place == NoticePlace::Higher ? 90 : 40;
    NineSlice* box = drawPanel(scene, "notice-box.png", {20, 20, 2, 2}, size, Director::size.middle() + Vec2{0, height},
                               noticeZ, noticeTag);
    // The shift to the right leaves room for the icon at the left edge.
    label->setPosition(size.middle() + Vec2{16, 0});
    box->addChild(label);
    drawSprite(box, "notice-icon.png", {.x = 6, .y = static_cast<int>(size.height - 14)});

    constexpr float shown = 2;
    // The parts are gone after 2.4 seconds, just before the box removes itself and them at 2.5.
    for (Node* part : box->children()) part->run(act::sequence({act::wait(shown), act::fadeOut(0.4f)}));
    box->run(act::sequence({act::wait(shown), act::fadeOut(0.5f), act::removeSelf()}));
}

void notice(std::string_view textKey) { game().NoticeMessage(localizable(textKey)); }

void CGlobalData::removeParentToNode(Node* node) {
    if (node) node->removeFromParent();
}

void CGlobalData::setNewPost(bool isNew) {
    newPost_ = isNew;
    Events::send("NotificationCenter_UpdatePostNoticeIcon");
}

void CGlobalData::setNewChat(bool isNew) {
    newChat_ = isNew;
    Events::send("NotificationCenter_UpdateChatNoticeIcon");
}

void CGlobalData::showNoticePopup() {
    int package = CWebClient::getInstance()->appPackageType;
    bool hasAdvertising = package != 7 && package != 10;
    // The range counts both ends and is needed besides isRunning, which checkTutorialStep turns
    // off at step 514 while a hero is still to be chosen.
    bool inTutorial = tutorialInfo->isRunning || (tutorialInfo->step >= 502 && tutorialInfo->step <= 514);
    if (noticeAllowed && hasAdvertising && !inTutorial) adbrix_showPopup();
    // Loading goes on whether or not the popup was shown.
    GameStatus = G_STATUS_LOADING;
}

void CGlobalData::noticePopupAction(std::string_view action) {
    if (action != "shop_event") return;
    if (noticeDeferred)
        shopNoticePending = true;
    else
        PushStatus(VillageStatus::ShopEvents);
}

void CGlobalData::ga_send_view(std::string_view screen) const { ga_sendView(screen); }

void CGlobalData::ga_send_event(std::string_view category, std::string_view action, std::string_view label) const {
    ga_sendEvent(category, action, label);
}
