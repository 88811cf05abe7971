/*
 * Runs the screen from which a guild's raid is started: the raid's panel, the ranking, the hall of
 * fame and the notice of who is fighting. Three requests follow one another, for the raids, the
 * guild's members and the hall of fame, and a failure in one shows a message but doesn't stop the
 * next. The panel and the notice are drawn after the members' reply, since the fighter is known
 * only by his account. A start is checked against the loaded raid first and then decided by the
 * server.
 */
#include "Classes/Components/Guild/raid/CGuildRaidReadyLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/raid/CGuildRaidAwardLayer.h"
#include "Classes/Components/Guild/raid/CGuildRaidInfoNode.h"
#include "Classes/Components/Guild/raid/RaidRules.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/war/CMyRankingLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/guild/GuildViews.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

namespace {

// Serves both the checks made here and the server's answers, so the same refusal reads alike from
// either side.
void showRefusal(int result) {
    if (result == Result::NoRaidsLeft)
        tellOnOffice("CGuildWarReadyLayer_005");
    else if (result == Result::AnotherFights)
        tellOnOffice("CGuildRaidReadyLayer_003")->setTitle(localizable("CGuildRaidReadyLayer_002"));
    else
        showServerErrorCodeMessage(result);
}

}  // namespace

RefPtr<CGuildRaidReadyLayer> CGuildRaidReadyLayer::create() {
    return makeWith<CGuildRaidReadyLayer>(&CGuildRaidReadyLayer::init);
}

CGuildRaidReadyLayer::CGuildRaidReadyLayer() = default;
CGuildRaidReadyLayer::~CGuildRaidReadyLayer() = default;

bool CGuildRaidReadyLayer::init() {
    // The selected index counts from 0, the stage types from 1; the type is then fixed for the
    // life of the layer.
    stageType_ = GuildDailyDungeon::getSelectedGuildRaidIndex() + 1;
    // The three parts are made before the common set-up, which takes them as its content.
    panel_ = CGuildRaidInfoNode::create();
    hallOfFame_ = CGuildRaidAwardLayer::create();
    ranking_ = CMyRankingLayer::create(CMyRankingLayer::EViewState::GuildRaid);
    if (!initWithContent({.layout = "GuildRaidReadyLayer",
                          .panel = panel_,
                          .tabs = {ranking_, hallOfFame_},
                          .rankings = {ranking_}}))
        return false;
    // The notice pulses for as long as it lives: half a second at rest, one second down to about
    // half opacity and one second back, 2.5 seconds a round.
    Layouts::part<Node>(root(), "NoticeNode")
        ->run(act::forever(act::sequence({act::wait(0.5f), act::fadeTo(1, 127), act::fadeIn(1)})));
    // Shows the ranking from the data at hand; it is updated again once the members have been
    // loaded.
    updateRanking();
    loadWarInfoFromServer();
    return true;
}

const CGuildRaidData* CGuildRaidReadyLayer::raid() const {
    // Looked up at each call instead of being kept, as a reply may replace the data. It is null
    // when the stage has no raid, and callers must allow for that.
    return CGuildDataManager::getInstance()->getGuildRaidInfoByStageType(stageType_);
}

// ---- How the raid stands

void CGuildRaidReadyLayer::loadWarInfoFromServer() {
    CWebClient::ask(this, &CGuildRaidReadyLayer::didLoadRaids)
        .whenAnswered(restOfficeButtons())
        ->requestGetGuildRaidInfo(game().m_hGuildID);
}

void CGuildRaidReadyLayer::didLoadRaids(int result) {
    // An error is only shown. The chain goes on, so the members and the hall of fame are still
    // asked for.
    if (result != 0) showServerErrorCodeMessage(result);
    CWebClient::ask(this, &CGuildRaidReadyLayer::didLoadMembers)
        .whenAnswered(restOfficeButtons())
        ->requestGuildMemberList(game().m_hGuildID);
}

void CGuildRaidReadyLayer::didLoadMembers(int result) {
    // The ranking is refreshed only with a fresh list of members, but the state below is drawn in
    // both cases.
    result == 0 ? updateRanking() : showServerErrorCodeMessage(result);
    updateState();
    CWebClient::ask(this, &CGuildRaidReadyLayer::didLoadHallOfFame)
        .whenAnswered(restOfficeButtons())
        ->requestGetGuildRaidHallOfHame(stageType_);
}

void CGuildRaidReadyLayer::didLoadHallOfFame(int result, const Value& document) {
    if (result == 0) hallOfFame_->updateViewState(STRaidAwardInfo(document["hallOfHame"]));
    // That nobody has won yet is an answer, not an error: it empties the slots. Other failures
    // leave them as they were.
    if (result == Result::NobodyHasWon) hallOfFame_->updateViewState({});
}

void CGuildRaidReadyLayer::updateRanking() {
    // Zero stands for no raid.
    ranking_->setRaidID(raid() ? raid()->raidSeqId : 0);
    ranking_->updateState();
}

void CGuildRaidReadyLayer::updateState() {
    const CGuildRaidData* shown = raid();
    panel_->updateViewState(shown);
    showStartsLeft(shown ? raidPlaysLeft(*shown) : 0, tables().getGuildRaidMaxPlayCount());
    // Without a raid the button is inactive; with one it stays active even when no plays are left,
    // so that a touch can tell the reason.
    setButtonActive(Layouts::part<Button>(root(), "WarButton"), shown);
    showFighter(shown ? shown->raidPlayUserId : 0);
}

// Has three outcomes: with no account the notice is hidden, with a known member it shows his face
// and name, and with an account that is not among the members it falls back on the general text.
void CGuildRaidReadyLayer::showFighter(int64_t accountId) {
    constexpr int messageTag = 1;
    Node* notice = Layouts::part<Node>(root(), "NoticeNode");
    notice->setVisible(accountId > 0);
    // The message of the last update goes first, or the new one would lie over it; the face and
    // the general text belong to the layout and stay.
    notice->removeChildByTag(messageTag);
    const CGuildMemberData* fighter = accountId > 0 ? game().GetGuildMemberData(accountId) : nullptr;
    auto* face = Layouts::part<Sprite>(notice, "IconSprite");
    auto* anybody = Layouts::part<TextWidget>(notice, "NoticeText");
    face->setVisible(fighter);
    anybody->setVisible(!fighter);
    if (!fighter) return;

    showPortrait(face, *fighter->player);
    face->setScale(0.4f);
    std::string message =
        formatted(localizable("CGuildRaidReadyLayer_001"), RichText::literal(fighter->player->nickName));
    // The message takes the place and size of the hidden general text, and the tag lets the next
    // update find it.
    _putStrRich(notice, anybody->position().x, anybody->position().y, message, {.size = 22, .align = Align::Left},
                {anybody->width(), anybody->height()}, messageTag)
        ->layOut();
    // Comes last, after the message has been laid out, so that the notice's pulse also reaches the
    // parts just made.
    SetAllPassOpacity(notice);
}

// ---- A fight

void CGuildRaidReadyLayer::didTouchWarButton() {
    constexpr int startSound = 7;
    game().PlayEffect(startSound);
    // Without a membership record or a raid there is nothing to start, and the touch ends with its
    // sound.
    if (!game().GetPlayerGuildMemberData() || !raid()) return;
    // These two checks spare a request whose refusal is already known. The data may be out of
    // date, though, so the server's answer can still bring the same refusals.
    if (raidPlaysLeft(*raid()) <= 0) return showRefusal(Result::NoRaidsLeft);
    if (raid()->raidPlayUserId > 0) return showRefusal(Result::AnotherFights);
    startWithMercenary();
}

void CGuildRaidReadyLayer::requestStart() {
    CWebClient::ask(this, &CGuildRaidReadyLayer::didAnswerStart)->requestStartGuildRaid(stageType_);
}

void CGuildRaidReadyLayer::didAnswerStart(int result) {
    // The battle is entered only when the server has agreed; until then nothing here has changed.
    result == 0 ? enterBattle(BattleMode::GuildRaid) : showRefusal(result);
}

}  // namespace GuildLayer
