/*
 * Builds a calendar of cards from one of three reward lists, stamps today's card on request and
 * then closes after a delay. Entering the scene runs updateState(), which makes the cards; the
 * stamped card calls back, and that callback schedules the closing. A normal calendar may open a
 * special one as it closes, handing on its close callback. The last calendar in the chain clears
 * the client's two reward flags and runs that callback.
 */
#include "Classes/Components/Popup/attendance/CAttendanceRewardPopupLayer.h"

#include "Classes/Components/Popup/attendance/CAttendanceRewardNode.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace RewardLayer {

using Calendar = CAttendanceRewardPopupLayer;
using Card = CAttendanceRewardNode;

RefPtr<Calendar> CAttendanceRewardPopupLayer::create(AcceptToday accept, ViewState view) {
    return makeWith<Calendar>(&Calendar::init, accept, view);
}

CAttendanceRewardPopupLayer::CAttendanceRewardPopupLayer() = default;
CAttendanceRewardPopupLayer::~CAttendanceRewardPopupLayer() = default;

bool CAttendanceRewardPopupLayer::init(AcceptToday accept, ViewState view) {
    accept_ = accept;
    view_ = view;
    bool isNormal = view == ViewState::Normal;
    if (!initWithLayout(isNormal ? "AttendanceRewardPopupLayer" : "NewAttendanceRewardPopupLayer")) return false;
    setName("AttendencePopup");
    if (!isNormal)
        showText(this, "TitleText",
                 localizable(view == ViewState::NewUser ? "AttendanceRewardPopupLayer_002"
                                                        : "AttendanceRewardPopupLayer_003"));
    return true;
}

void CAttendanceRewardPopupLayer::show(Node* parent) { CPopupLayer::show(parent, 100'000, BackCode::Attendance); }

void CAttendanceRewardPopupLayer::showToday(Node* parent) {
    create(AcceptToday::Yes, ViewState::Normal)->show(parent);
    Settings::save("RewardLoginCount", CWebClient::getInstance()->getLoginCount(EAttendanceType::Login));
}

// ---- The days

void CAttendanceRewardPopupLayer::onEnter() {
    CPopupLayer::onEnter();
    updateState();
}

void CAttendanceRewardPopupLayer::updateState() {
    // The member is emptied before the old cards go, so entering the scene again doesn't pile a
    // second set on the first.
    for (Card* card : std::exchange(cards_, {})) card->removeFromParent();
    bool isNormal = view_ == ViewState::Normal;
    const char* list = isNormal                      ? "NormalUserRewards"
                       : view_ == ViewState::NewUser ? "NewUserRewards"
                                                     : "ComebackUserRewards";
    // A count of 0 is raised to 1, because days start at 1 and today - 1 serves as an index below.
    int today = std::max(
        CWebClient::getInstance()->getLoginCount(isNormal ? EAttendanceType::Login : EAttendanceType::Attendance), 1);
    // On day 3 with a stamp to come, days 1 and 2 start as accepted and card 3 waits. Without a
    // stamp all three start as accepted.
    int acceptedDays = accept_ == AcceptToday::Yes ? today - 1 : today;

    for (int day = 1; const Value& reward : tables().getAttendanceRewardData()[list].items()) {
        auto card = Card::create(day, isNormal ? Card::ERewardType::Normal : Card::ERewardType::Special,
                                 day <= acceptedDays ? Card::EViewState::Accepted : Card::EViewState::Waiting, reward);
        // The day goes up here, so whatever needs the current day must stand before this line.
        card->setPosition(placeOfDay(day++));
        card->setAcceptCallback({this, &Calendar::didReceiveAcceptCallback});
        addChild(card, 1);
        cards_.push_back(card);
    }
    // A count beyond the last card has no card to stamp, and indexing with it would run past the
    // end.
    if (accept_ == AcceptToday::No || today > std::ssize(cards_)) return;
    cards_[today - 1]->bringToFront();
    cards_[today - 1]->acceptReward();
}

Vec2 CAttendanceRewardPopupLayer::placeOfDay(int day) const {
    constexpr int week = 7;
    auto placeOf = [this](std::string_view name) { return part(name)->position(); };
    if (view_ != ViewState::Normal) return placeOf(formatted("RewardNode_%02d", day));
    Vec2 first = placeOf("BasePositionNode");
    // Day 9 gives column 8 % 7 = 1 and row 8 / 7 = 1: one step towards the right node and one
    // towards the bottom node.
    return first + Vec2{(placeOf("RightPositionNode").x - first.x) * static_cast<float>((day - 1) % week),
                        (placeOf("BottomPositionNode").y - first.y) * static_cast<float>((day - 1) / week)};
}

// ---- Closing

void CAttendanceRewardPopupLayer::didReceiveAcceptCallback() {
    scheduleOnce("CloseAttendanceRewardPopupLayer", 5, {this, &Calendar::close});
}

void CAttendanceRewardPopupLayer::closing() {
    CWebClient& client = *CWebClient::getInstance();
    game().PlayEffect(Effect::Close);
    // The second calendar is created with force close set, so it fails this test and the chain
    // ends at two, whatever type the client reports.
    if (!forceClose_ && view_ == ViewState::Normal && accept_ == AcceptToday::Yes &&
        client.getAttendanceRewardEnable()) {
        RefPtr<Calendar> second = create(accept_, static_cast<ViewState>(client.getAttendanceType()));
        // This calendar returns without running the callback itself, so it runs once, after the
        // second one.
        second->setCloseCallback(closeCallback_);
        second->setForceClose(true);
        return second->show(Director::runningScene());
    }
    client.setLoginRewardEnable(false);
    client.setAttendanceRewardEnable(false);
    if (closeCallback_) closeCallback_();
}

}  // namespace RewardLayer
