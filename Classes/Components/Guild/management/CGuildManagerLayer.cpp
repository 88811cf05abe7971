/*
 * Runs the guild's settings beside a list that switches between members and requests to join.
 * Touches on a setting pass through bindSetting(), which finds the guild and lets only the master
 * by; a change is sent to the server and booked on the shared guild record when it agrees.
 * updateViewState() draws from that record, so the callbacks lead back to it. Entering the
 * requests pushes a back code, which has to be deleted on the way out.
 */
#include "Classes/Components/Guild/management/CGuildManagerLayer.h"

#include "Classes/Components/Guild/home/GuildCardNode.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/management/CGuildLevelUpAlertPopupLayer.h"
#include "Classes/Components/Guild/management/CGuildNameEditPopupLayer.h"
#include "Classes/Components/Guild/management/TypedWords.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

RefPtr<CGuildManagerLayer> CGuildManagerLayer::create() {
    return makeWith<CGuildManagerLayer>(&CGuildManagerLayer::init);
}

CGuildManagerLayer::CGuildManagerLayer() = default;
CGuildManagerLayer::~CGuildManagerLayer() = default;

bool CGuildManagerLayer::init() {
    if (!initWithLayout("GuildManagerLayer")) return false;
    drawSprite(this, "guild_bg.png", {.z = -2});
    card_ = GuildCardNode::addTo(this);
    addNoticeBox();

    bindSetting("FreeJoinButton", &CGuildManagerLayer::didTouchFreeJoinButton);
    bindSetting("BreakupButton", &CGuildManagerLayer::didTouchBreakupButton);
    bindSetting("GuildEmblemButton", &CGuildManagerLayer::didTouchGuildEmblemButton);
    bindSetting("GuildNameButton", &CGuildManagerLayer::didTouchGuildNameButton);
    bindSetting("GuildContentButton", &CGuildManagerLayer::didTouchGuildContentButton);
    // These two skip the check for the master, as sub-masters may use them too.
    bindButton(this, "LevelUpButton", {this, &CGuildManagerLayer::didTouchLevelUpButton});
    bindButton(this, "RequestManagerButton", {this, &CGuildManagerLayer::didTouchRequestManagerButton});
    return true;
}

void CGuildManagerLayer::updateViewState() {
    CGuildMemberLayer::updateViewState();
    bool showsMembers = view_ == View::Members;
    Layouts::part<TextWidget>(this, "PageText")->setVisible(showsMembers);
    // Says that there are no requests only when the answer has come; while it is awaited, or after
    // it has failed, the list is empty for another reason.
    Layouts::part<TextWidget>(this, "EmptyText")->setVisible(!showsMembers && knowsRequests_ && members().empty());
    Layouts::part<Button>(this, "RequestManagerButton")->setColor(showsMembers ? Color3{} : inactiveGrey);
    Layouts::part<ImageView>(this, "ListFrameImageView")
        ->setPicture(formatted("Images/GuildLayer/GuildMainLayer/%s",
                               showsMembers ? "09_a_list_edit_framebg.png" : "09_a_list_edit_request_framebg.png"));

    CGuildData* guild = game().GetPlayerGuildData();
    if (!guild) return;
    const CGuildDataManager& rules = *CGuildDataManager::getInstance();
    card_->show(*guild);
    Layouts::part<Sprite>(this, "CheckSprite")->setVisible(guild->openJoin);
    setButtonActive(Layouts::part<Button>(this, "LevelUpButton"), guild->level <= rules.getMaxGuildLevel());
    // Breaking up waits for the whole member list as well as for the consent of the rules.
    setButtonActive(Layouts::part<Button>(this, "BreakupButton"), knowsAllMembers_ && rules.isGuildBreakupEnable());
}

bool CGuildManagerLayer::checkMaster() {
    // More than a query: when it returns false the player has already been told why, so callers
    // need only stop.
    if (playerMemberType() == CGuildMemberData::EType::Master) return true;
    tellOnOffice("CGuildManagerLayer_000");
    return false;
}

// ---- Requests to join

void CGuildManagerLayer::didTouchRequestManagerButton() {
    // Switches and tests in one step. A second touch while the requests are shown would otherwise
    // ask the server again and push a second back code.
    if (std::exchange(view_, View::Requests) == View::Requests) return;
    knowsRequests_ = false;
    beginListing({.title = "09_a_list_edit_request_title.png",
                  .key = [](const CGuildMemberData& applicant) -> int { return applicant.player->userLevel; },
                  .keyPicture = "09_a_list_btn_txt07.png",
                  .timePicture = "09_a_list_btn_txt09.png"});
    CWebClient::ask(this, &CGuildManagerLayer::didLoadRequests)->requestGuildFollowerList(game().m_hGuildID);
    backKey().pushSubSeq(BackCode::GuildManagerRequest);
}

void CGuildManagerLayer::didLoadRequests(int result) {
    knowsRequests_ = result == 0;
    // After an error the list is left as it is, and `knowsRequests_` is false, so the text for an
    // empty list stays hidden.
    if (knowsRequests_) showList({game().guildFollowers.begin(), game().guildFollowers.end()});
}

void CGuildManagerLayer::didPressBackKey() {
    // With the members already shown there is no back code to delete and nothing to load.
    if (std::exchange(view_, View::Members) == View::Members) return;
    loadGuildMemberDataFromServer();
    backKey().deleteSubSeq(BackCode::GuildManagerRequest);
}

// ---- Settings

void CGuildManagerLayer::bindSetting(std::string_view button, void (CGuildManagerLayer::*change)(CGuildData&)) {
    bindButton(this, button, {this, [this, change] {
                                  // Looked up at each touch, not when the button is bound, so a
                                  // handler gets the present guild. Without one the touch does
                                  // nothing, and not even the alert of checkMaster() appears.
                                  CGuildData* guild = game().GetPlayerGuildData();
                                  if (guild && checkMaster()) (this->*change)(*guild);
                              }});
}

void CGuildManagerLayer::didTouchFreeJoinButton(CGuildData& guild) {
    // Fixed before the request goes out, so that the server and the booking get the same value:
    // for an open guild `opens` is false, and ByRequest is asked for.
    bool opens = !guild.openJoin;
    askForChange({&guild, [&guild, opens] { guild.openJoin = opens; }}, {this, &CGuildManagerLayer::updateViewState})
        ->requestUpdateGuildJoinType(guild.guildId, opens ? GuildJoinType::Free : GuildJoinType::ByRequest);
}

void CGuildManagerLayer::didTouchBreakupButton(CGuildData& guild) {
    // Somebody might be joining at this very moment.
    if (guild.openJoin) return static_cast<void>(tellOnOffice("GUILD_MANAGER_LAYER_01"));
    askOnOffice("CGuildManagerLayer_001", [] {
        // Checked a second time because the question may have stood open for a while, and the rank
        // may have changed since the touch.
        if (checkMaster()) askForChange(partWithGuild)->requestDeactivateGuild(game().m_hGuildID);
    });
}

void CGuildManagerLayer::didTouchGuildEmblemButton(CGuildData&) {
    Director::runLater(this, [] {
        // The office may have been closed between the touch and this later call.
        if (!office().isOpen()) return;
        // The editor leads back to the members.
        backKey().deleteSubSeq(BackCode::GuildManagerRequest);
        office().showView(OfficeView::GuildEmblem);
        backKey().pushSubSeq(BackCode::GuildEmblemEditor);
    });
}

void CGuildManagerLayer::didTouchGuildNameButton(CGuildData& guild) {
    CGuildNameEditPopupLayer::show(&guild, {this, &CGuildManagerLayer::updateViewState});
}

void CGuildManagerLayer::didTouchLevelUpButton() {
    // Not bound through bindSetting(), so it has to look for the guild itself; without one no
    // popup opens.
    if (CGuildData* guild = game().GetPlayerGuildData())
        CGuildLevelUpAlertPopupLayer::show(guild, {this, &CGuildManagerLayer::updateViewState});
}

// ---- The notice. What is typed shows in its place; the guild keeps the old one until the server has agreed.

static constexpr std::string_view badNoticeMessage = "CGuildNameEditPopupLayer_002";

void CGuildManagerLayer::addNoticeBox() {
    constexpr int longestNotice = 50;
    noticeBox_ = addHiddenEditBox(Layouts::part<TextWidget>(this, "ContentText"), longestNotice);
    noticeBox_->returned = {this, &CGuildManagerLayer::editBoxReturn};
}

void CGuildManagerLayer::didTouchGuildContentButton(CGuildData& guild) {
    // The same touch may have ended the typing: until the server has answered, `guild` has the old notice.
    if (CPlatform::getInstance()->isShowing()) return;
    noticeBox_->setText(guild.notice);
    noticeBox_->openKeyboard();
}

void CGuildManagerLayer::editBoxReturn(EditBox* box, EditBox::End end) {
    CGuildData* guild = game().GetPlayerGuildData();
    const std::string& typed = box->text();
    // Nothing is sent when the box was closed by code, when there is no guild, or when the text is
    // still the old notice.
    if (end == EditBox::End::ByCode || !guild || typed == guild->notice) return updateViewState();
    // An empty notice is allowed and skips the word check; it clears the old one.
    if (!typed.empty() && CLocalizable::getInstance()->findNotWord(typed)) {
        notice(badNoticeMessage);
        return updateViewState();
    }
    // At once and whatever becomes of this screen: the touch that ends the typing may leave it.
    auto refuse = [](int result) { showRefusalOfWords(result, badNoticeMessage); };
    // The capture copies the text, so what is booked is what was sent, even if the box has changed
    // by then.
    askForChange({guild, [guild, typed] { guild->notice = typed; }}, {this, &CGuildManagerLayer::updateViewState},
                 refuse)
        .whenAnswered({this, &CGuildManagerLayer::updateViewState})
        ->requestUpdateGuildNotice(guild->guildId, typed);
}

}  // namespace GuildLayer
