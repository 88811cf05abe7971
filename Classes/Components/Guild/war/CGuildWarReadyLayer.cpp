/*
 * Runs the screen before a guild war: it loads the standings, starts fights and claims the last
 * war's reward. Three requests follow one another, for the war, the guilds and the members, and
 * the last answer redraws the screen through updateState. Starts and claims are first booked into
 * the game's shared state by free functions, and the layer reacts afterwards if it still exists.
 * The player's member record can be missing, so it is fetched anew and tested before use.
 */
#include "Classes/Components/Guild/war/CGuildWarReadyLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardAlertLayer.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardPopupLayer.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/war/CAllRankingLayer.h"
#include "Classes/Components/Guild/war/CGuildWarAlertLayer.h"
#include "Classes/Components/Guild/war/CMyRankingLayer.h"
#include "Classes/Components/Guild/war/GuildDailyDungeonReadyInfoNode.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/GuildReplies.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/guild/GuildViews.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/services/Settings.h"

using namespace Office;

namespace GuildLayer {

namespace {

constexpr int freeStarts = 3;
constexpr int listedGuilds = 50;

/// Each start after the free ones costs more than the one before.
int priceOfStart(const CGuildMemberData& player) {
    // After 3 starts the factor is |3 - 2| = 1, after 5 it is 3, each times the price from the
    // data manager.
    return std::abs(player.siegePlayCount - (freeStarts - 1)) *
           CGuildDataManager::getInstance()->getGuildWarNeedPrice();
}

// Takes the server's totals into the player's record and the cash. A refused start changes
// nothing, except when a reward waits: then siegeReward is set, so that the war button asks for
// the claim first.
void bookStart(int result, const GuildWarStartReply& totals) {
    CGuildMemberData* player = game().GetPlayerGuildMemberData();
    if (player && result == Result::WarRewardWaits) {
        // The server's day has begun anew.
        player->siegeReward = true;
        player->siegePoint = freeStarts;
        player->siegePlayCount = 0;
    }
    if (result != 0) return;
    if (player) {
        player->siegePoint = totals.siegePoint;
        player->siegePlayCount = totals.siegePlayCount;
    }
    SetCashAfterPaying(game(), totals.cash);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GuildWarStarted, 1);
}

/// Even a refused claim is over, or it would block every start. A server that still wants it says so at the start.
void bookClaim(int result, const GuildWarRewardReply& reward) {
    if (CGuildMemberData* player = game().GetPlayerGuildMemberData()) player->siegeReward = false;
    if (result != 0) return;
    Settings::save("LastPlaySiegeStageNumber", reward.stageNumber);
}

void announce(const GuildWarRewardReply& reward) {
    auto typeOf = [](const GuildWarRewardReply::Place& place) {
        return place.isPercent ? EWarRankType::Percent : EWarRankType::Rank;
    };
    // Guild and player are placed independently, so one can be looked up by rank and the other by
    // percent. Both types come first, then both values in the same order.
    auto rewards =
        getGuildWarRewardDataList(typeOf(reward.guild), typeOf(reward.player), reward.guild.value, reward.player.value);
    CGuildWarRewardAlertLayer::show(rewards, CGuildWarRewardAlertLayer::EViewState::GuildWar)
        ->setStageNumber(reward.stageNumber);
}

}  // namespace

RefPtr<CGuildWarReadyLayer> CGuildWarReadyLayer::create() {
    return makeWith<CGuildWarReadyLayer>(&CGuildWarReadyLayer::init);
}

CGuildWarReadyLayer::CGuildWarReadyLayer() = default;
CGuildWarReadyLayer::~CGuildWarReadyLayer() = default;

bool CGuildWarReadyLayer::init() {
    panel_ = GuildDailyDungeonReadyInfoNode::createWithStageID(GuildDailyDungeon::getCurrentStageNumber());
    if (!panel_) return false;
    panel_->rewardGetCallback = {this, &CGuildWarReadyLayer::didReceiveRewardGetCallback};
    panel_->rewardShowCallback = [] {
        CGuildWarRewardPopupLayer::show(CGuildWarRewardPopupLayer::EViewType::GuildWar);
    };
    guildRanking_ = CAllRankingLayer::create();
    memberRanking_ = CMyRankingLayer::create(CMyRankingLayer::EViewState::GuildWar);
    memberRanking_->updateState();
    if (!initWithContent({.layout = "GuildWarReadyLayer",
                          .panel = panel_,
                          .tabs = {guildRanking_, memberRanking_},
                          .rankings = {guildRanking_, memberRanking_}}))
        return false;
    loadWarInfoFromServer();
    return true;
}

// ---- How the war stands

void CGuildWarReadyLayer::loadWarInfoFromServer() {
    CWebClient::ask(this, &CGuildWarReadyLayer::didLoadWarInfo)
        .whenAnswered(restOfficeButtons())
        ->requestGetGuildSiegeInfo(game().m_hGuildID);
}

void CGuildWarReadyLayer::didLoadWarInfo(int result, const Value& war) {
    if (result == 0) {
        guildRank_ = war["info"]["siegeRank"].toInt();
        guildScore_ = war["info"]["siegeScore"].toInt64();
        guildCount_ = war["siageTotalAllianceCnt"].toInt();  // the server's spelling
        panel_->setStageID(GuildDailyDungeon::getCurrentStageNumber());
        panel_->setWarStartTime(war["startHour"].toInt(), war["startMin"].toInt());
    } else {
        showServerErrorCodeMessage(result);
    }
    // Asked for after a failure too; the standings then keep their former values, at first zeros.
    CWebClient::ask(this, &CGuildWarReadyLayer::didLoadGuilds)
        .whenAnswered(restOfficeButtons())
        ->requestGetGuildSiegeRanking(1, listedGuilds);
}

void CGuildWarReadyLayer::didLoadGuilds(int result, const Value& document) {
    if (result == 0) {
        std::vector<RefPtr<CGuildData>> guilds;
        for (const Value& guild : document["ranking"].items()) guilds.push_back(make<CGuildData>(guild));
        guildRanking_->setGuildDataList(std::move(guilds));
    }
    CWebClient::ask(this, &CGuildWarReadyLayer::didLoadMembers)
        .whenAnswered(restOfficeButtons())
        ->requestGuildMemberList(game().m_hGuildID);
}

void CGuildWarReadyLayer::didLoadMembers(int result) {
    // The answer brings no list to this handler; the ranking reads the members from the game's
    // state.
    if (result == 0) memberRanking_->updateState();
    updateState();
}

void CGuildWarReadyLayer::updateState() {
    const CGuildMemberData* player = game().GetPlayerGuildMemberData();
    panel_->showGuildStanding({guildScore_, guildRank_, guildCount_});
    // During the closed hours the button stays grey, though the record still says that a reward
    // waits.
    panel_->setRewardWaiting(player && player->siegeReward && !GuildDailyDungeon::isClosedHour());
    showStartsLeft(player ? player->siegePoint : 0, freeStarts);
    // Without a member record the player's standing stays as it was last drawn, while the starts
    // show as 0/3.
    if (!player) return;
    panel_->showUserStanding(
        {player->siegeScore, player->siegeRank, GuildDailyDungeon::getGuildWarTotalPlayUserCount()});
}

// ---- A fight

void CGuildWarReadyLayer::didTouchWarButton() {
    game().PlayEffect(Effect::Button);
    // The order of the cases matters: a waiting reward stops even a player with free starts, and
    // the price is asked for once siegePoint has fallen below 1. Free and paid starts then go the
    // same way, through startWithMercenary.
    const CGuildMemberData* player = game().GetPlayerGuildMemberData();
    if (!player)
        notice("GuildDailyDungeonStageChoiceLayer_001");
    else if (player->siegeReward)
        tellOnOffice("CGuildWarReadyLayer_002");
    else if (player->siegePoint >= 1)
        startWithMercenary();
    else
        CGuildWarAlertLayer::show(priceOfStart(*player), {this, &CGuildWarReadyLayer::startWithMercenary});
}

void CGuildWarReadyLayer::requestStart() {
    // The request belongs to the game and not to the layer, so the start is booked even if the
    // screen has gone by then. The layer is held weakly and told after the booking, because
    // didAnswerStart redraws from the booked state.
    auto answered = [layer = WeakPtr<CGuildWarReadyLayer>(this)](int result, const GuildWarStartReply& totals) {
        bookStart(result, totals);
        if (layer) layer->didAnswerStart(result);
    };
    CWebClient::ask(&game(), answered)->requestStartGuildSiege(GuildDailyDungeon::getCurrentStageNumber());
}

void CGuildWarReadyLayer::didAnswerStart(int result) {
    if (result == 0) return enterBattle(BattleMode::GuildWar);
    if (result != Result::WarRewardWaits && result != Result::WarIsOver) return showServerErrorCodeMessage(result);
    // For WarRewardWaits, bookStart has just set siegeReward, so this lights the claim button
    // outside the closed hours.
    updateState();
    CPopupManager::getInstance()->showWarningPopup(
        localizable(result == Result::WarRewardWaits ? "CExploreNode_006" : "CExploreNode_007"));
}

// ---- The reward of the last war

void CGuildWarReadyLayer::didReceiveRewardGetCallback() {
    if (!game().GetPlayerGuildMemberData()) return notice("KGuildLayerDefine_023");
    auto answered = [layer = WeakPtr<CGuildWarReadyLayer>(this)](int result, const GuildWarRewardReply& reward) {
        bookClaim(result, reward);
        // With the screen gone, a granted claim still fetches the mail, but without an
        // announcement.
        if (layer)
            layer->didAnswerClaim(result, reward);
        else if (result == 0)
            CWebClient::askQuietly()->GetPostList();
    };
    CWebClient::ask(&game(), answered)->requestGetGuildSiegeReward();
}

void CGuildWarReadyLayer::didAnswerClaim(int result, const GuildWarRewardReply& reward) {
    // bookClaim has cleared siegeReward whatever the result, so the claim button turns grey before
    // an error is shown.
    updateState();
    if (result != 0) return showServerErrorCodeMessage(result);
    // The reward is captured by value, since the mail's answer comes after this call has returned.
    // It is announced only once the mail has been loaded.
    CWebClient::ask(this, [reward](int mailResult) {
        if (mailResult == 0) announce(reward);
    })->GetPostList();
}

}  // namespace GuildLayer
