/*
 * Carries out what is done to a single row: giving or taking a rank, expelling a member, answering
 * a request to join. Rank changes and expulsions are confirmed in a popup first, while an answer
 * to a request goes out at once. The records are changed when the server has agreed, and after
 * that the table is reloaded or the row removed.
 */
#include "Classes/Components/Guild/management/CGuildManagerLayer.h"

#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/management/CEntrustAlertPopupLayer.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

// Each action holds on to its member, not to his row: the list may give that to another in the meantime.

using namespace Office;

namespace GuildLayer {

using MemberType = CGuildMemberData::EType;

CGuildMemberNode::EViewState CGuildManagerLayer::rowState() const {
    using enum CGuildMemberNode::EViewState;
    return view_ == View::Requests ? JoinRequests : Management;
}

RefPtr<CGuildMemberNode> CGuildManagerLayer::createGuildMemberNode() {
    // Both answers share one handler and differ only in the value captured here. The member is
    // read from the row at the moment of the touch, not when the row is made.
    auto answering = [this](ApplicantAnswer answer) -> CGuildMemberNode::RowCallback {
        return {this, [this, answer](CGuildMemberNode* row) {
                    sendRequestResultToServer(row->getGuildMemberData(), answer);
                }};
    };
    RefPtr<CGuildMemberNode> row = CGuildMemberLayer::createGuildMemberNode();
    row->entrustCallback = {this, &CGuildManagerLayer::didReceiveEntrustCallback};
    row->entrustCancelCallback = {this, &CGuildManagerLayer::didReceiveEntrustCancelCallback};
    row->throwOutCallback = {this, &CGuildManagerLayer::didReceiveThrowOutCallback};
    row->agreeCallback = answering(ApplicantAnswer::Accept);
    row->rejectCallback = answering(ApplicantAnswer::Refuse);
    return row;
}

bool CGuildManagerLayer::isActive(const CGuildMemberData& member) const {
    // The master's row is never active here; for the others the base class decides.
    return member.memberType != MemberType::Master && CGuildMemberLayer::isActive(member);
}

// ---- Ranks

void CGuildManagerLayer::didReceiveEntrustCallback(CGuildMemberNode* row) {
    // Ranks are the master's business, so a sub-master is stopped before any popup opens.
    // Expelling has no such check.
    if (!checkMaster()) return;
    RefPtr<CGuildMemberData> member = row->getGuildMemberData();
    CEntrustAlertPopupLayer::show(member, {this, [this, member](MemberType type) { changeMemberType(member, type); }});
}

void CGuildManagerLayer::didReceiveEntrustCancelCallback(CGuildMemberNode* row) {
    if (!checkMaster()) return;
    RefPtr<CGuildMemberData> member = row->getGuildMemberData();
    auto* alert = askOnOffice("", {this, [this, member] { changeMemberType(member, MemberType::Member); }});
    alert->setTitle(localizable("Add_you_fired2"));
    // The colour is put around the quoted placeholder before the name is filled in. The name goes
    // in as literal text, so it can't carry the colour itself.
    std::string question = StringReplace(localizable("Add_you_fired"), "'%s'", "<color=0xD51818ff>'%s'</color>");
    addLargeMessage(alert, formatted(question, RichText::literal(member->player->nickName)));
}

void CGuildManagerLayer::changeMemberType(RefPtr<CGuildMemberData> member, MemberType type) {
    auto book = [member, type] {
        member->memberType = type;
        // Only a new master changes more than his own record: the player steps down to Member,
        // both as his own rank and in his member record if there is one, and the guild points at
        // the new master's account.
        if (type != MemberType::Master) return;
        setPlayerMemberType(MemberType::Member);
        if (CGuildMemberData* player = game().GetPlayerGuildMemberData()) player->memberType = MemberType::Member;
        if (CGuildData* guild = game().GetPlayerGuildData()) guild->masterId = member->player->accountId;
    };
    auto show = [this, type] {
        table_->reload(TableView::Scroll::Stay);
        // Who has handed over the guild has nothing left to manage, so the screen is left, but not
        // from within this callback.
        if (type == MemberType::Master) Director::runLater(this, [] { office().pressBack(); });
    };
    askForChange(unowned(book), {this, show})
        ->requestUpdateGuildMemberType(game().m_hGuildID, member->player->accountId, static_cast<int>(type));
}

// ---- Expelling

void CGuildManagerLayer::didReceiveThrowOutCallback(CGuildMemberNode* row) {
    RefPtr<CGuildMemberData> member = row->getGuildMemberData();
    auto* alert = askOnOffice("CGuildManagerLayer_003", {this, [this, member] { throwOut(member); }});
    alert->setTitle(localizable("CGuildManagerLayer_002"));
    RichText* question = addLargeMessage(
        alert, formatted(localizable("CGuildManagerLayer_005"), RichText::literal(member->player->nickName)));
    // Question and message move apart by the same distance: a question 60 high goes up by 60 / 2 +
    // 4 = 34, and the message down by 34.
    float apart = question->textSize().height / 2 + 4;
    question->setPosition(question->position() + Vec2{0, apart});
    alert->moveMessagePosition({0, -apart});
}

void CGuildManagerLayer::throwOut(RefPtr<CGuildMemberData> member) {
    // The captured reference keeps the member alive when the list lets go of him.
    auto book = [member] {
        member->memberType = MemberType::None;
        CGuildDataManager::getInstance()->removeGuildArmyData(member);
        game().guildMembers.remove(member);
    };
    askForChange(unowned(book), {this, [this, member] { removeGuildMemberNode(member); }})
        ->requestThrowOutGuildMember(game().m_hGuildID, member->player->accountId);
}

// ---- Requests to join. Who is accepted shows among the members when they are loaded again.

void CGuildManagerLayer::sendRequestResultToServer(RefPtr<CGuildMemberData> applicant, ApplicantAnswer answer) {
    CWebClient::ask(this, [this, applicant, answer](int result) {
        // InAnotherGuild settles the request too: the player is told, and the row goes as after a
        // normal answer. Any other error leaves the row where it is.
        if (result != 0 && result != Result::InAnotherGuild) return showServerErrorCodeMessage(result);
        if (result == Result::InAnotherGuild) tellOnOffice("CGuildManagerLayer_007");
        // The member list is out of date now. The breakup button needs all members, so it is off
        // while this is false.
        if (result == 0 && answer == ApplicantAnswer::Accept) knowsAllMembers_ = false;
        removeGuildMemberNode(applicant);
    })->requestGuildFollowerAnswer(game().m_hGuildID, applicant->player->accountId, answer);
}

}  // namespace GuildLayer
